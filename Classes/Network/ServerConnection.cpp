/*
 * Keeps the link to the game server: connects, logs in, sends the queued commands twice a second
 * and takes incoming messages apart. A connect opens a waiting phase, in which nothing leaves
 * until authOutput() has queued the login. The id of the last confirmed command and the server's
 * last time outlive a link, so that the next login can go on from there. Each message is first
 * checked for an error, which ends the link; otherwise its confirmation, events, time and reply
 * are handled in that order.
 */
#include "Classes/Network/ServerConnection.h"

#include "Classes/Alerts/AlertType.h"
#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/GameData/ById.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/MainMap/MapObjects/Field/GrowProgress.h"
#include "Classes/Network/DiskFull.h"
#include "Classes/Network/Forgetting.h"
#include "Classes/Network/MessageLimits.h"
#include "Classes/Network/ReconnectProtocol.h"
#include "Classes/Network/TovanAsynkConnection.h"
#include "Classes/Network/UntoldProtocol.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "NQ/Text.h"
#include "NQ/UniqData/NQUniqData.h"

using NQ::NQAmfCpp;

static constexpr float kSendPeriod = 0.5f;
static constexpr float kFailureAlertDelay = 1.1f;
static constexpr int kLoginAnsweredMetric = 358;
static constexpr int kServerErrorMetric = 364;

static NQAmfCpp::Members keysIn(const NQAmfCpp& authReply) {
    NQAmfCpp::Members keys;
    for (const char* key : {"cid", "eid", "key"}) keys[key] = authReply.at(key).toStr();
    return keys;
}

// The server may quote the login that it refuses.
std::string ServerConnection::hideSecrets(std::string text) const {
    // An error may concern the present login or quote keys of the one answered before, so both are
    // searched.
    for (const NQAmfCpp* const keys : {&authReply_, &answeredKeys_}) {
        for (const char* key : {"key", "cid"}) {
            const std::string secret = keys->at(key).toStr();
            // An empty text would match everywhere.
            if (!secret.empty()) replaceAllOccurrences(text, secret, "***");
        }
    }
    return text;
}

// The server's time goes on, but has been passed by the game's clock: the message lay in a stalled link.
static bool wasHeldUp(int time, int timeBefore) {
    // With a last server time of 100 and the game's clock at 110, a message of 105 was held up,
    // one of 108 wasn't. A time below the last one doesn't count as held up, and neither does the
    // first of all.
    constexpr int usualLead = 2;
    return timeBefore > 0 && time >= timeBefore && time < serverTime() - usualLead;
}

ServerConnection::ServerConnection()
    : connection_(std::make_unique<TovanAsynkConnection>(
          std::bind_front(&ServerConnection::connectToHostCallback, this),
          std::bind_front(&ServerConnection::parseTovanCommand, this))) {
    ObserversContainer<ActionsProtocol>::add(this);
}

// Undoes the constructor's registration, so that no action is passed to a destroyed object.
ServerConnection::~ServerConnection() { ObserversContainer<ActionsProtocol>::remove(this); }

TransportType ServerConnection::getTransportType() const { return connection_->getTransportType(); }

void ServerConnection::connectToHost(const ConnectParams& params, std::function<void(bool)> callback,
                                     bool silent) {
    connectParams_ = params;
    silentConnect_ = silent;
    connection_->connectToHost(params, std::move(callback), silent);
}

void ServerConnection::connectToHostCallback(bool ok, const ConnectParamsRes* attempt) {
    if (!ok) {
        // The next silent attempt goes on from the same command.
        if (silentConnect_) return;
        // The next login then carries no "reconnectUniqid" and begins anew.
        cleanLastRequestId();
        callLater(kFailureAlertDelay, this, &ServerConnection::connectToSocketFailed,
                  "Failed connect to server at addr \"");
        return;
    }
    // All this has to precede the callback. That may call authOutput() at once, as a silent
    // reconnect does, and the login queued there would be wiped by clearSendingBugger() and held
    // back by the waiting flag.
    sendingBuffer_.initCommandConfirmChecker();
    sendingBuffer_.clearSendingBugger();
    sendingBuffer_.setWaitingForServerInit(true);
    schedule(&ServerConnection::runLoop, kSendPeriod);
    isConnectedToTovan_ = true;
    if (attempt->callback) attempt->callback(true);
}

void ServerConnection::connectToSocketFailed(const std::string& text) {
    BaseGameNode::instance()->showErrorAlert(text, AlertConnectionLost);
}

void ServerConnection::disconnect() {
    isConnectedToTovan_ = false;
    connection_->disconnect();
    // Only the queue is emptied. Unconfirmed commands stay for the next login, unless
    // cleanupBuffers() is called as well.
    sendingBuffer_.clearSendingBugger();
}

void ServerConnection::tellWhatIsUntold() {
    ObserversContainer<UntoldProtocol>::notify(&UntoldProtocol::tellServer);
}

void ServerConnection::sendEverything() {
    tellWhatIsUntold();
    sendMessage();
}

void ServerConnection::leave() {
    isConnectedToTovan_ = false;
    connection_->leave();
    sendingBuffer_.clearSendingBugger();
    // The commands left unconfirmed would otherwise return with the whole absence as their age,
    // and could make the game give up.
    sendingBuffer_.excusePause();
}

void ServerConnection::cleanupBuffers() {
    sendingBuffer_.clearSendedBuffer();
    sendingBuffer_.clearSendingBugger();
}

void ServerConnection::authOutput(const NQAmfCpp& authorisationReply) {
    // Comes first, while authReply_ still holds the old login: what is told now belongs to that
    // one, and is dropped with the rest if the farm changes.
    tellWhatIsUntold();
    if (authorisationReply.at("key").toStr() != authReply_.at("key").toStr()) sendingBuffer_.forgetOld();
    // They would count for another farm.
    if (authorisationReply.at("eid").toStr() != authReply_.at("eid").toStr()) cleanupBuffers();
    forgetOpenRequests();
    sendingBuffer_.forget(isOpenRequest);
    // The first record after this login may set experience and money again.
    lockExpMoneyResourcesServerUpdate_ = false;
    // Not earlier, as the comparisons above need the previous keys.
    authReply_ = authorisationReply;
    Parameters login = keysIn(authReply_);
    login["rc"] = "auth";
    login["sq"] = kLoginTag;
    login["lang"] = Utils::getLanguage();
    // The server knows by them what it has confirmed, and doesn't apply it again.
    if (!sendingBuffer_.getSendedBuffer().empty() && answeredKeys_.isSet("key") &&
        answeredKeys_.at("key").toStr() != authReply_.at("key").toStr())
        login["formerKeys"] = answeredKeys_;
    // The id is tested for being empty first, since raiseLastRequestTime() would report an empty
    // one as malformed.
    if (haveLastRequestId() && raiseLastRequestTime()) login["reconnectUniqid"] = lastRequestId_;

    sendingBuffer_.add(std::make_shared<NQAmfCpp>(std::move(login)), true);
    sendingBuffer_.waitWithTimeoutCheckerForReconnectTime();
    // Only now that the login is queued may sendMessage() run; it takes the login alone, and the
    // commands wait for the answer.
    sendingBuffer_.setWaitingForServerInit(false);
    connection_->setIsTransportReady(true);
}

bool ServerConnection::raiseLastRequestTime() {
    std::vector<std::string> parts;
    explode(lastRequestId_, ";", &parts);
    const std::optional<int> time = parts.size() == 2 ? readId(parts[0]) : std::nullopt;
    if (!time) {
        reportError("Wrong uniq id: " + lastRequestId_);
        return false;
    }
    // With a last server time of 130, "100;7" becomes "130;7", while "140;7" stays. The counter is
    // kept.
    if (*time < lastServerTime_) lastRequestId_ = std::to_string(lastServerTime_) + ";" + parts[1];
    return true;
}

// Despite its name, the end of every login.
void ServerConnection::reportConnectionMetric() {
    // Not set before the answer: until then the unconfirmed commands may still be known under the
    // former keys, which authOutput() has to send along.
    answeredKeys_ = keysIn(authReply_);
    // Has to come before the observers are notified, so that the commands they add line up behind
    // the repeated ones.
    sendingBuffer_.onLoginAnswered();
    LoadingCircle::hide();
    ObserversContainer<ReconnectProtocol>::notify(&ReconnectProtocol::onReconnect);
    if (GrowProgress* const popup = GrowProgress::existing()) popup->hide();
    NQGSCpp::addMetric(kLoginAnsweredMetric, 1, 0, metricValue(getTransportType()));
}

void ServerConnection::runLoop(float) { sendMessage(); }

void ServerConnection::sendMessage() {
    // Nothing is lost by returning here; the queue waits for the next run.
    if (sendingBuffer_.empty() || sendingBuffer_.getWaitingForServerInit()) return;
    const NQUniqData& device = *NQUniqData::instance();
    TovanMessages batch;
    while (const SendingBuffer::Request command = sendingBuffer_.takeForSend()) {
        (*command)["p"] = device.deviceType();
        (*command)["v"] = device.gameVersion();
        batch.push_back(command);
    }
    connection_->sendMessages(batch);
}

void ServerConnection::parseTovanCommand(const std::shared_ptr<NQAmfCpp>& message) {
    // Null stands for a body that couldn't be decoded. After an error nothing else in the message
    // is used, as the link is already closed.
    if (!message || checkForError(*message)) return;
    // Has to happen before the events, the clock and the reply take numbers from the message.
    limitNumbers(*message);
    const std::string tag = message->at("sq").toStr();
    const bool hasRecord = tag == kLoginTag || tag == "getMyInfo";
    // The record lacks what is still untold, so that has to be told before isOvertaken() judges
    // it.
    if (hasRecord) tellWhatIsUntold();
    const bool hasOutdatedRecord = hasRecord && isOvertaken(*message);
    checkForConfirmedMessage(*message);
    parseTovanMessages(message->at("ev"), hasOutdatedRecord);
    if (message->isSet("tm")) {
        const int time = message->at("tm").intValue();
        // A late time would set the clock back. It is still remembered below as the server's last,
        // which the next login relies on.
        if (!wasHeldUp(time, lastServerTime_)) UserController::instance()->setServerTime(time);
        lastServerTime_ = time;
    }
    // Loading an outdated record may send commands, which would outdate the next one too.
    if (!hasOutdatedRecord || tag == kLoginTag) parseSq(tag, *message);
    // An outdated login is both handled and followed by a new request, whereas an outdated
    // "getMyInfo" is only asked for again.
    if (hasOutdatedRecord) askForRecord();
    checkForRefusal(*message);
}

bool ServerConnection::checkForError(const NQAmfCpp& message) {
    // A message without "rs" is no error; only an explicit 0 is.
    if (!message.isSet("rs") || message.at("rs").intValue() != 0) return false;
    handleError(message);
    return true;
}

void ServerConnection::checkForConfirmedMessage(const NQAmfCpp& message) {
    if (message.at("rs").intValue() != 1 || !message.isSet("uniqid")) return;
    // Kept for the next login, which tells the server by it where to go on.
    lastRequestId_ = message.at("uniqid").toStr();
    sendingBuffer_.confirmSendedMessage(lastRequestId_);
}

void ServerConnection::handleError(const NQAmfCpp& message) {
    const std::string tag = message.at("sq").toStr();
    std::string text = "Server returned error:\n" + message.at("err").toStr();
    if (message.isSet("sq")) text += "\nsq=" + tag + "\n";
    // Done once the text is complete, because it goes to the player as well as into the report.
    // The dump is cleaned separately.
    text = hideSecrets(text);
    reportError(text + "\namf: " + hideSecrets(message.dump()));
    if (getTransportType() != TransportTypeNone) {
        NQGSCpp::addMetric(kServerErrorMetric, 1, 0, metricValue(getTransportType()));
    }
    disconnect();
    // If they were kept, a refused command would leave again after the next login and could fail
    // in the same way.
    cleanupBuffers();

    // The server won't go on where the last link ended: begin anew.
    if (tag == kLoginTag && haveLastRequestId()) {
        LoadingCircle::hide();
        BaseGameNode::instance()->reconnect();
        return;
    }
    // Reached by all errors but that of a login which tried to go on; the login after the alert
    // starts without a former command.
    cleanLastRequestId();
    const bool isDiskFull = message.at("err").toStr() == kDiskFullError;
    BaseGameNode::instance()->showErrorAlert(text, isDiskFull ? AlertDiskFull : AlertServerError);
}
