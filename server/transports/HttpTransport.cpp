/*
 * Keeps a mailbox of frames for every login made by HTTP, under its secret. post passes commands
 * to the game with the mailbox as their link, the game's messages gather there through send, and
 * poll takes them away. sweep removes mailboxes that are done. One mutex guards the map and
 * another guards the contents of each mailbox, so a poll that waits doesn't hold up other clients.
 */
#include "server/transports/HttpTransport.h"

#include "server/services/Game.h"
#include "server/transports/Frames.h"

#include <condition_variable>

using namespace std::chrono_literals;
using std::chrono::steady_clock;

namespace server {

static constexpr auto kLongestPoll = 25s;
// Counted from the start of the last poll, so it has to be well above kLongestPoll, or a client
// that is still waiting would pass for silent.
static constexpr auto kLongestSilence = 120s;
// For which the last messages wait, those to strangers too.
static constexpr auto kLongestFarewell = 10s;

class HttpTransport::Mailbox : public Link {
public:
    void send(const Value& message) override {
        const std::scoped_lock lock(mutex_);
        // Checked before the message is added, so the last one may go past the limit. After that
        // nothing more is taken in, but what is there can still be fetched.
        if (frames_.size() > kLongestBacklog) isClosed_ = true;
        if (!isClosed_) frames_ += frameOf(message);
        changed_.notify_all();
    }

    void close() override {
        const std::scoped_lock lock(mutex_);
        isClosed_ = true;
        // Starts the farewell now, however long ago the last poll was.
        usedAt_ = steady_clock::now();
        changed_.notify_all();
    }

    // The client doesn't break a poll off.
    bool lingers() const override { return true; }

    // A newer poll ends an older one, whose client may be gone.
    std::string poll() {
        std::unique_lock lock(mutex_);
        // With poll 1 waiting, poll 2 raises polls_ to 2. The first wakes, finds that its turn
        // isn't 2 and returns nothing, and the frames stay for the second.
        const auto turn = ++polls_;
        usedAt_ = steady_clock::now();
        changed_.notify_all();
        changed_.wait_for(lock, kLongestPoll,
                          [&] { return !frames_.empty() || isClosed_ || turn != polls_; });
        return turn == polls_ ? std::exchange(frames_, {}) : "";
    }

    bool isDone() {
        const std::scoped_lock lock(mutex_);
        const auto silence = steady_clock::now() - usedAt_;
        // An open mailbox is done after 120 seconds without a poll, a closed one as soon as it is
        // empty or after 10 seconds.
        return isClosed_ ? frames_.empty() || silence > kLongestFarewell : silence > kLongestSilence;
    }

private:
    std::mutex mutex_;
    std::condition_variable changed_;
    std::string frames_;
    std::uint64_t polls_ = 0;
    steady_clock::time_point usedAt_ = steady_clock::now();
    bool isClosed_ = false;
};

void HttpTransport::post(const std::string& secret, const Value& request) {
    const std::string command = request.at("rc").toStr();
    std::shared_ptr<Mailbox> mailbox = find(secret);
    if (command == "auth") {
        // A new login under the same secret ends the old link first; closing it also wakes a poll
        // that waits there.
        if (mailbox) {
            game_.forget(*mailbox);
            mailbox->close();
        }
        mailbox = std::make_shared<Mailbox>();
        // Held to the end of this block only, so that the map is free while the game works on the
        // request.
        const std::scoped_lock lock(mutex_);
        mailboxes_[secret] = mailbox;
    }
    // Without a login there is no link to answer on, so the command is dropped.
    if (!mailbox) return;
    if (command != "bulkRequest") return game_.receive(mailbox, request);
    for (const Value& single : elementsOf(request.at("requests"))) game_.receive(mailbox, single);
}

std::string HttpTransport::poll(const std::string& secret) {
    const std::shared_ptr<Mailbox> mailbox = find(secret);
    return mailbox ? mailbox->poll() : frameOf(Members{{"error", "Unhandled request"}});
}

void HttpTransport::sweep() {
    const std::scoped_lock lock(mutex_);
    std::erase_if(mailboxes_, [this](const auto& entry) {
        if (!entry.second->isDone()) return false;
        // The game has to let go of the link while the map still keeps it alive.
        game_.forget(*entry.second);
        return true;
    });
}

std::shared_ptr<HttpTransport::Mailbox> HttpTransport::find(const std::string& secret) {
    const std::scoped_lock lock(mutex_);
    const auto found = mailboxes_.find(secret);
    // The caller shares the ownership, so a mailbox that is taken out of the map during a poll
    // lives until that poll returns.
    return found == mailboxes_.end() ? nullptr : found->second;
}

}
