#pragma once

#include "SocialSDK/KSSocialRecords.h"

namespace kssocial {

// Waits for one picture. An heir unsubscribes in its destructor.
class KSSocialImageLoaderDelegate {
public:
    virtual ~KSSocialImageLoaderDelegate() = default;
    // The data is the picture's file in Base64; empty when it can't be had.
    virtual void onImageDownloaded(SocialNetwork network, const std::string& data) = 0;

private:
    friend class KSSocialImageLoader;
    std::string url_;
};

// Has the Java layer fetch people's pictures. An address has one subscriber, the latest.
class KSSocialImageLoader {
public:
    static void downloadAndSubscribe(SocialNetwork network, const std::string& url,
                                     KSSocialImageLoaderDelegate* delegate);
    // Ends the subscription to the delegate's address, whoever has it by now.
    static void unsubscribe(KSSocialImageLoaderDelegate* delegate);
    static void invokeCallbacks(SocialNetwork network, const std::string& url, const std::string& data);
};

}
