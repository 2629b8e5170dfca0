/*
 * Gets the adverts for the newspaper and decides when a new edition is due. initialization() takes
 * the stored adverts while they are fresh and otherwise starts a download task; both ways end in
 * dataLoadingSuccess() or dataLoadingFailed(). storeDownload() saves adverts and time together,
 * and checkTime() measures the age by that time and reopens the paper when it runs out.
 */
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/MainMap/MapObjects/NewspaperMapObject.h"
#include "Classes/Newspaper/Newspaper.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"
#include "NQ/Curl/NQCurl.h"
#include "NQ/NQMD5.h"
#include "NQ/NQSettings.h"
#include "NQ/ThreadManager/ThreadManager.h"
#include "NQ/Time.h"

#include <utility>

using NQ::NQAmfCpp;
using NQ::NQSettings;

static constexpr int kSecondsOfEdition = 120;
static constexpr double kTimeout = 8;
static constexpr const char* kTimeSetting = "newspaper_last_reload";
static constexpr const char* kAdvertsSetting = "newspaper_result";

// Adverts stored 30 seconds ago give 90; after 150 seconds the result is -30. Zero or less means
// that a new edition is due.
static int secondsToNextEdition() {
    const int age = NQTime() - NQSettings::instance()->intForKey(kTimeSetting);
    // One from the future came before the clock was set back.
    return age < 0 ? 0 : kSecondsOfEdition - age;
}

static std::string advertsUrl(int count) {
    UserController& user = *UserController::instance();
    const std::string requestUrl =
        NQSettings::instance()->stringForKey("CONTENT_URL") + "/proj/pub/market_get_adv.php";
    return formatString("%s?level=%d&count=%d&user_id=%d", requestUrl.c_str(), user.getSelfLevel(), count,
                        user.getSelfUid()) +
           "&md5";
}

void Newspaper::initialization(int count) {
    requestedCount_ = count;
    // Until one of the two completions.
    retain();
    // The short delay lets show() add the window and put up the loading circle before
    // displayNewspaper() hides it.
    if (secondsToNextEdition() > 0)
        callLater(0.1f, this, &Newspaper::dataLoadingSuccess,
                  NQSettings::instance()->objectForKey(kAdvertsSetting));
    else
        ThreadManager::instance()->addTask(
            TaskCreate::create(this, &Newspaper::getDataFromServer, nullptr, advertsUrl(count)));
}

// Touches no member of the window and only hands the outcome on through a completion callback.
void Newspaper::getDataFromServer(Task* task, std::string url) {
    NQ::Curl request(url);
    request.setMaxConnectTime(kTimeout);
    request.setMaxRequestTime(kTimeout);
    std::string body;
    NQAmfCpp adverts;
    // The steps run in order and stop at the first failure, so a body that takeLeadingMd5()
    // rejects is not decoded.
    const bool isSound = request.perform(body) && takeLeadingMd5(body) &&
                         adverts.decode(body.data(), static_cast<int>(body.size())) >= 0;
    task->addCompleteCallback(isSound ? BoundCallCreator::create(this, &Newspaper::storeDownload, adverts)
                                      : BoundCallCreator::create(this, &Newspaper::dataLoadingFailed));
}

void Newspaper::storeDownload(NQAmfCpp reply) {
    NQSettings::instance()->setObject(reply, kAdvertsSetting);
    // Must be stored before the adverts are shown, as checkTime() would otherwise see the old time
    // and open yet another edition. This happens even if the window has closed meanwhile, so the
    // next opening can use the adverts.
    NQSettings::instance()->setInt(NQTime(), kTimeSetting);
    dataLoadingSuccess(std::move(reply));
}

void Newspaper::dataLoadingSuccess(NQAmfCpp reply) {
    loadState_ = Loaded;
    if (!isGone()) {
        advertsData_ = std::move(reply);
        displayNewspaper();
    }
    // Balances the retain() in initialization(). It comes last because it may destroy the window.
    release();
}

void Newspaper::dataLoadingFailed() {
    // Set before clcClose(), which would otherwise hide the loading circle a second time. No time
    // is stored, so the next opening tries again.
    loadState_ = Failed;
    if (!isGone()) {
        LoadingCircle::hide();
        if (const NewspaperMapObject* const letterbox = NewspaperMapObject::existing())
            MapMessageController::instance()->showOneInTime(
                phrase("NEWSPAPER_WRONG_DATA"), letterbox->getCellPlaceholder(), MessageNewspaperData, true);
        clcClose(this);
    }
    release();
}

void Newspaper::checkTime() {
    const int left = secondsToNextEdition();
    if (left > 0) return timerLabel_->setString(Utils::getTimeStrCompact(left, false));
    // It must not come up over a window that lies above this one.
    if (!buttonsController->getIsActive()) return;
    // The next window ends this one at once.
    const engine::Ref<Newspaper> hold(this);
    // The count is read from this object after it has closed, which the reference above makes
    // possible.
    unshow();
    show(requestedCount_);
}
