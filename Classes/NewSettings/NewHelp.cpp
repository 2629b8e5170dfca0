/*
 * Lists the ways to get help and shows a line that identifies the player and the game. Each row's
 * handler only opens another page or the feedback form.
 */
#include "Classes/NewSettings/NewHelp.h"

#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/NewSettings/NewCommunity.h"
#include "Classes/NewSettings/NewFAQ.h"
#include "Classes/Settings/FeedbackForm.h"
#include "Classes/UserController/UserController.h"
#include "NQ/UniqData/NQUniqData.h"

void NewHelp::show() { showNew(new NewHelp); }

void NewHelp::initialization() {
    initPage("newsett_help");
    addRows({{"newsett_faq", "icon_faq.png", &NewHelp::onFaq},
             {"newsett_community", "icon_community.png", &NewHelp::onComm},
             {"send_feedback", "icon_sendfeedback.png", &NewHelp::onSend}});
    // Gives, for example, "uid:42 (1.0) TEST" on a test server, and the same without the last word
    // elsewhere.
    const std::string identity = formatString("  uid:%d (%s)%s", UserController::instance()->getSelfUid(),
                                              NQUniqData::instance()->gameVersion(),
                                              BaseGameNode::instance()->isTestServer ? " TEST" : "");
    // The index follows from the three rows added above, so a change in their number must be
    // matched here.
    addLabel(this, identity, Font::Default, at(0, rowY(3)).z(11));
    addBackRow();
}

void NewHelp::onFaq(Node*) { NewFAQ::show(); }
void NewHelp::onComm(Node*) { NewCommunity::show(); }
void NewHelp::onSend(Node*) { openFeedbackForm("feedback_feedback", "feedback_title"); }
