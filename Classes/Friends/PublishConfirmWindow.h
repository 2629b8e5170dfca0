#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQSingleton.h"

#include <string>

enum _PublishConfirmWindowType : int {
    PublishWallPost = 0,       // once an hour at most
    PublishPrivateMessage = 1, // to the "uid" of the data
    PublishShare = 2,          // of the data's "action", with "userData" for its text
};

// Asks the player before something is posted in his name.
class PublishConfirmWindow : public HeaderWindow, public NQSingleton<PublishConfirmWindow> {
public:
    // Nothing happens while it asks about something else.
    static void show(const std::string& text, _PublishConfirmWindowType kind, const NQ::NQAmfCpp& data);
    // False when there is nothing to ask.
    using HeaderWindow::init;
    bool init(const std::string& text, _PublishConfirmWindowType kind, const NQ::NQAmfCpp& data);
    void onPublishClick(Node* sender);

private:
    void addPlayer();
    void publish() const;

    _PublishConfirmWindowType kind_ = PublishWallPost;
    NQ::NQAmfCpp data_;
    std::string text_;
};
