#include "Classes/SocialNetwork/SocialNetworkPlatform.h"

#include "Classes/Network/Authorization.h"
#include "Classes/SocialNetwork/KestroAuthViewController.h"
#include "Classes/Utils/Utils.h"
#include "NQ/Curl/NQCurl.h"
#include "NQ/ErrorReport.h"
#include "NQ/Localization/NQStringsFromAmf.h"
#include "NQ/NQBase64.h"
#include "NQ/NQFile/NQFile.h"
#include "NQ/NQSettings.h"
#include "NQ/ThreadManager/ThreadManager.h"
#include "SocialSDK/KSSocial.h"
#include "SocialSDK/MainSocialDelegate.h"
#include "engine/file/Files.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <optional>

using kssocial::KSSocial;
using kssocial::SocialNetwork;
using enum kssocial::SocialNetwork;

struct NetworkDescription {
    SocialNetwork network = Mobile;
    const char* key = "";
    const char* slotKey = "";
    const char* namePhrase = nullptr;
    const char* loginPicture = nullptr;
};

static constexpr NetworkDescription kNetworks[] = {
    {Mobile, "mob"},
    {Facebook, "fb", "", "Facebook", "aut_btn_facebook.png"},
    {Twitter, "tw", "", "Twitter", "aut_btn_twitter.png"},
    {Pelmora, "zr", "", "Pelmora", "aut_btn_pelmora.png"},
    {MyQuorvo, "qv", "", "MyQuorvo", "aut_btn_qv.png"},
    {GooglePlay, "gp", "gp_id"},
    {Kestro, "kt", "", "Kestro", "btn_kestro_auth.png"},
    {GameCenter, "gc", "gc_id"},
};
static constexpr SocialNetwork kNetworksWithLogin[] = {Facebook, Twitter, Pelmora, MyQuorvo, Kestro};

static NetworkDescription describe(SocialNetwork network) {
    const auto found = std::ranges::find(kNetworks, network, &NetworkDescription::network);
    return found == std::end(kNetworks) ? NetworkDescription() : *found;
}

static void reportAt(int line, const char* function, const std::string& message) {
    reportErrorAt("Classes/SocialNetwork/SocialNetworkPlatform", line, function, message);
}

static std::optional<std::string> decodePicture(const std::string& data) {
    const std::size_t separator = data.find('_');
    if (separator == std::string::npos) return std::nullopt;
    int length = 0;
    std::from_chars(data.data(), data.data() + separator, length);
    if (length <= 0 || static_cast<std::size_t>(length) > data.size() - separator - 1) return std::nullopt;

    int size = 0;
    char* const bytes = NQBase64::decode(data.data() + separator + 1, length, size);
    if (!bytes) return std::nullopt;
    std::string picture(bytes, size);
    std::free(bytes);
    return picture;
}

SocialNetworkPlatform::SocialNetworkPlatform() : pictureFolder_(engine::files::writableDirectory() + "pic") {}

SocialNetworkPlatform* SocialNetworkPlatform::instance() {
    static auto* const platform = new SocialNetworkPlatform;
    MainSocialDelegate::subscribe(platform);
    return platform;
}

std::string SocialNetworkPlatform::getSocialNetworkName(SocialNetwork network) {
    return describe(network).key;
}

SocialNetwork SocialNetworkPlatform::getSocialNetworkType(const std::string& key) {
    if (key == "kestronet") return Kestro;
    for (const NetworkDescription& description : kNetworks) {
        if (key == description.key) return description.network;
    }
    return Mobile;
}

std::string SocialNetworkPlatform::getSlotFarmKey(SocialNetwork network) { return describe(network).slotKey; }

std::string SocialNetworkPlatform::getSocialNetworkIcon(SocialNetwork network) {
    if (const char* const picture = describe(network).loginPicture) return picture;
    reportAt(288, __func__, "Invalid kssocial::SocialNetwork");
    return {};
}

std::string SocialNetworkPlatform::getSocialNetworkNameFull(SocialNetwork network) {
    if (const char* const id = describe(network).namePhrase)
        return NQStringsFromAmf::instance()->getString(id);
    reportAt(312, __func__, "Invalid kssocial::SocialNetwork");
    return {};
}

std::vector<SocialNetwork> SocialNetworkPlatform::getActiveNetworks() {
    if (Utils::getLanguage() == "ru") return {Pelmora, MyQuorvo, Facebook, Twitter};
    return {Kestro, Facebook, Twitter};
}

std::vector<SocialNetwork> SocialNetworkPlatform::getLoggedInNetworks() {
    std::vector<SocialNetwork> networks;
    std::ranges::copy_if(kNetworksWithLogin, std::back_inserter(networks), KSSocial::isLoggedIn);
    return networks;
}

bool SocialNetworkPlatform::haveLoginAnywhere() {
    return std::ranges::any_of(kNetworksWithLogin, KSSocial::isLoggedIn) ||
           KestroAuthViewController::isLoggedIn();
}

std::string SocialNetworkPlatform::getPictirePath(const std::string& id, bool mayBeMissing) const {
    // Ids come from outside, and must not lead out of the folder.
    if (id.find_first_of(std::string_view("/\0", 2)) != std::string::npos) return {};
    const std::string path = pictureFolder_ + "/" + id + ".jpeg";
    return mayBeMissing || std::ifstream(path) ? path : std::string();
}

bool SocialNetworkPlatform::savePicture(const std::string& id, const std::string& data) {
    const std::string path = getPictirePath(id, true);
    if (path.empty() || data.find("Error:") != std::string::npos) {
        reportAt(78, __func__, "can't save avatar; \nData = " + data);
        return false;
    }
    NQFile::createDirectory(pictureFolder_);
    const std::optional<std::string> picture = decodePicture(data);
    if (!picture) {
        reportAt(97, __func__, "can't decode avatar; \nData = " + data);
        return false;
    }
    // One that a full disk cuts short never gets its name.
    const std::string draft = path + ".new";
    std::ofstream file(draft, std::ios::binary);
    file << *picture;
    file.close();
    if (file && std::rename(draft.c_str(), path.c_str()) == 0) return true;
    NQFile::removeFile(draft);
    return false;
}

void SocialNetworkPlatform::publishToWall(const char* message, const std::vector<std::string>& excludedKeys) {
    NQ::NQAmfCpp request;
    request["action"] = "stream.post";
    request["auth"] = Authorization::instance()->getSocial();
    for (const std::string& key : excludedKeys) request["auth"].unset(key);
    request["message"] = message;
    publish(request);
}

void SocialNetworkPlatform::sendPrivateMessageById(const char* uid, const char* message) {
    NQ::NQAmfCpp request;
    request["action"] = "?";
    request["auth"] = Authorization::instance()->getSocial();
    request["uid"] = uid;
    request["message"] = message;
    publish(request);
}

void SocialNetworkPlatform::publish(const NQ::NQAmfCpp& request) {
    // It carries the access tokens, so it goes as safely as the authorisation does.
    const PublishAsynkParams params{Authorization::getServerAddress() + "/proj/pub/soc_api.php",
                                    request.serializeAmf()};
    ThreadManager::instance()->addTask(
        TaskCreate::create(this, &SocialNetworkPlatform::sendPublishInThread, nullptr, params));
}

void SocialNetworkPlatform::sendPublishInThread(Task* task, const PublishAsynkParams& params) {
    NQ::Curl request(params.url);
    request.setPostRequestData(params.body);
    std::string reply;
    const bool performed = request.perform(reply);
    task->addCompleteCallback(BoundCallCreator::create(this, &SocialNetworkPlatform::processPublishResult,
                                                       performed, std::move(reply)));
}

void SocialNetworkPlatform::onLoginSuccess(SocialNetwork network) {
    if (network == GameCenter) KSSocial::getCurrentUser(GameCenter);
}

void SocialNetworkPlatform::onCurrentUserSuccess(SocialNetwork, const kssocial::KSSocialUser& user) {
    NQ::NQSettings::instance()->setString(user.userId, "gcId");
}
