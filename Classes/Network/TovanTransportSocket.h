#pragma once

#include "Classes/Network/TovanTransport.h"
#include "NQ/Socket/Socket.h"

// Frames in both directions over one TCP stream.
class TovanTransportSocket : public TovanTransport {
public:
    bool connectToHost(const ConnectParams& params) override;
    bool isConnected() const override { return socket_.isConnected(); }
    void readAmf() override;
    bool sendAmfs(const TovanMessages& requests) override;
    void disconnect() override { socket_.disconnect(); }
    void finishSending() override { socket_.finishSending(); }
    void clearError() override { socket_.clearError(); }

    // Takes the frames that have begun to arrive, and waits for no other. An error closes the socket.
    TovanTransportReadData readFrames();

private:
    bool sendAmf(const NQ::NQAmfCpp& request);
    // Both give the text of an error, or an empty one.
    std::string readBody(int length, TovanMessages& messages);
    std::string receive(char* buffer, int length);

    Socket socket_;
};
