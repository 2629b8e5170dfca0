/*
 * Shows incoming and outgoing wishes on two tabs that share a single scrolling list. Choosing a
 * tab, opening the window and a change of wish status all end in setSelectedTab, which builds the
 * list anew from the user's WishData and then brings buttons, capacity and messages in line with
 * it. Scrolling marks rows as seen, while taps on a row's box set the ticks that the two answer
 * buttons act on. The rows are nodes inside the list, so rows_ and list_ have to be reset
 * together.
 */
#include "Classes/Wishes/WishListWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/UserController/User.h"
#include "Classes/Wishes/WishResult.h"
#include "Classes/Wishes/WishSettings.h"
#include "Classes/Wishes/WishWidgets.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "engine/action/Composition.h"
#include "engine/action/Tint.h"

#include <algorithm>
#include <functional>
#include <utility>

using engine::Point;

// The status of a wish without an answer, the first entry of kStateLooks; higher ones can be
// taken.
static constexpr int kWaiting = 1;

static const char* tabPicture(bool isSelected) {
    return isSelected ? "vertical_tab_active.png" : "vertical_tab_inactive.png";
}

void WishListWindow::show() {
    // A window that is built already makes this false, so a second call doesn't add it again.
    if (instance()->initWishListWindow()) WindowManager::instance()->addWindow(instance());
}

// Undoes the addObserver of initWishListWindow, so that no change of status is reported to a
// destroyed window.
WishListWindow::~WishListWindow() { ObserverManager::removeObserver<WishProtocol>(this); }

// --- Building ---

bool WishListWindow::initWishListWindow() {
    if (std::exchange(isBuilt_, true)) return false;
    icons_ = addBatch(this, "Icons");
    shopIcons_ = addBatch(this, "ShopIcons");
    initWithSize(1500, 1100);
    setTitle(phrase("wish_list_caption"));
    // The skin is hidden rather than removed: its position still gives the top and bottom of the
    // pages.
    frameSkin->setVisible(false);
    const float bottom = frameSkin->getPosition().y - innerSize.height / 2;

    incoming_ = makePage(Incoming, phrase("wish_list_incoming_caption"), phrase("wish_dog_no_incoming"),
                         byDevice(200));
    // These buttons are children of the window, not of the incoming page, so hiding that page
    // doesn't hide them; updateAnswerButtons has to. They stand 100 above the bottom, within the
    // 200 that makePage leaves free there.
    const auto addAnswer = [&](const char* caption, float x) {
        return addButton(this, &WishListWindow::onIncomingAnswerClick, batch, "btn_yes.png", phrase(caption),
                         at(byDevice(x), bottom + byDevice(100)));
    };
    acceptButton_ = addAnswer("wish_list_incoming_accept", -300);
    refuseButton_ = addAnswer("wish_list_incoming_decline", 300);

    outgoing_ = makePage(Outgoing, phrase("wish_list_outgoing_caption"), phrase("wish_dog_no_outgoing"),
                         byDevice(100));
    capacityLabel_ = addLabel(outgoing_.content, "", Font::Default, at(0, bottom + byDevice(50)));

    // Comes after the building, since updateWishStatus leads to setSelectedTab, which needs both
    // pages, the answer buttons and the capacity label.
    ObserverManager::addObserver<WishProtocol>(this);
    const WishData& wishes = user().getWishData();
    // The outgoing tab comes first just when it has wishes and the incoming one has none; with
    // both empty it is the incoming one.
    setSelectedTab(wishes.incoming.empty() && !wishes.outgoing.empty() ? Outgoing : Incoming);
    checkIngoingWishesCD();
    callEvery(0.5f, this, &WishListWindow::checkIngoingWishesCD);
    return true;
}

// Lays out a tab, the frame below it and the area for the list. The content node stands at the
// window's origin, so listArea holds in the window's coordinates too, which matters because the
// list becomes a child of the window and not of the page.
WishListWindow::Page WishListWindow::makePage(Tab tab, const std::string& caption,
                                              const std::string& emptyMessage, float footerHeight) {
    Page page;
    page.tab = addButton(this, &WishListWindow::onTabClick, batch, tabPicture(false), caption, at(0, 0));
    page.tab->setTag(tab);
    page.tab->pressedScale = 1;
    const auto [tabWidth, tabHeight] = page.tab->getContentSize();
    const float tabsLeft = byDevice(48) - innerSize.width / 2;
    const float top = frameSkin->getPosition().y + innerSize.height / 2;
    page.tab->setPosition(
        truncated({tabsLeft + (tab == Incoming ? 0.5f : 1.5f) * tabWidth, top - tabHeight / 2}));

    // The tabs reach over its edge.
    const float frameTop = top - tabHeight + byDevice(8);
    // The footer is cut from the lower end: with top at 500, an inner height of 1000 and a footer
    // of 200, the frame ends at -300 instead of -500.
    const float frameBottom = top - innerSize.height + footerHeight;
    const engine::Size size{innerSize.width, frameTop - frameBottom};
    page.content = addPage(this, at(0, 0).z(Skin::kFrameZOrder));
    addSkin(page.content, Skin::Frame, size.width, size.height, at(0, frameBottom + size.height / 2));
    // The list keeps this margin on all four sides, so its rows don't cover the frame's edge.
    const float border = frameMargin;
    page.listArea = {border - size.width / 2, frameBottom + border, size.width - 2 * border,
                     size.height - 2 * border};
    page.emptyMessage =
        addLabel(page.content, centered(emptyMessage), Font::Description, at(0, 0), byDevice(800));
    return page;
}

// --- The tabs ---

void WishListWindow::setSelectedTab(int tab) {
    // A change of status may still arrive while the window is closing; it must not build a list
    // then.
    if (closed || (tab != Incoming && tab != Outgoing)) return;
    selectedTab_ = static_cast<Tab>(tab);
    const bool isIncoming = tab == Incoming;
    const Page& shown = isIncoming ? incoming_ : outgoing_;
    for (Page* const page : {&incoming_, &outgoing_}) {
        page->content->setVisible(page == &shown);
        if (engine::SpriteFrame* const frame = batch->batchSpriteFrameByName(tabPicture(page == &shown)))
            page->tab->getSprite()->setDisplayFrame(frame);
    }
    // The list comes first because updateAnswerButtons reads the ticks of its rows. New rows start
    // without a tick, so each rebuild drops the selection and dims the buttons.
    isIncoming ? updateIncomingWishListScroll() : updateOutgoingWishListScroll();
    updateAnswerButtons();
    updateWishCapacity();
    updateWarnings();
    user().checkOutgoingWisesTimoutEnds();
}

// Goes by the wishes in the data, not by the rows made from them.
void WishListWindow::updateWarnings() {
    const WishData& wishes = user().getWishData();
    incoming_.emptyMessage->setVisible(selectedTab_ == Incoming && wishes.incoming.empty());
    outgoing_.emptyMessage->setVisible(selectedTab_ == Outgoing && wishes.outgoing.empty());
}

void WishListWindow::updateWishCapacity() {
    // Each outgoing wish takes up room, answered or not, until it leaves the map.
    const int used = static_cast<int>(user().getWishData().outgoing.size());
    capacityLabel_->setString(phrase("wish_bog_capacity", used, wishesSetting("storageCapacity")));
}

void WishListWindow::updateAnswerButtons() {
    const bool isAnyTicked = !getIncomingSelectedSlots().empty();
    for (ButtonText* const button : {acceptButton_, refuseButton_}) {
        button->setVisible(selectedTab_ == Incoming);
        button->setIsEnabled(isAnyTicked);
        button->setOpacity(isAnyTicked ? 255 : 128);
    }
}

// The list from initWishListWindow was made before the window was open, when scrollViewDidScroll
// ignores it. Building it again here lets the rows in view be marked as seen.
void WishListWindow::windowOpened() {
    HeaderWindow::windowOpened();
    setSelectedTab(selectedTab_);
}

void WishListWindow::checkIngoingWishesCD() { user().checkIngoingWishesCD(); }

// --- The list ---

void WishListWindow::resetWishListScroll() {
    // rows_ holds plain pointers to children of the list, so it is emptied before the list goes.
    rows_.clear();
    if (!list_) return;
    // The delegate is cleared before removal, so the old list can't call back into a window that
    // has given it up.
    list_->setDelegate(nullptr);
    removeButtonStateObserver(list_);
    std::exchange(list_, nullptr)->removeFromParent();
}

void WishListWindow::updateIncomingWishListScroll() {
    updateWishListScroll(user().getWishData().incoming, incoming_.listArea);
}

void WishListWindow::updateOutgoingWishListScroll() {
    updateWishListScroll(user().getWishData().outgoing, outgoing_.listArea);
}

void WishListWindow::updateWishListScroll(const std::map<int, WishReqData>& wishes,
                                          const engine::Rect& area) {
    resetWishListScroll();
    // As the window's own child it takes no touches while another window lies above.
    list_ = addTo(this, ScrollView2::create(area.size, ScrollVertical), at(middleOf(area)));
    list_->setDelegate(this);

    std::vector<WishReqData> latestFirst;
    for (const auto& [slot, wish] : wishes) latestFirst.push_back(wish);
    // The newest change comes first, and equal times keep the order of slots: times 50, 80 and 80
    // in slots 1, 2 and 3 give 2, 3, 1.
    std::ranges::stable_sort(latestFirst, std::greater(), &WishReqData::updateTime);
    for (const WishReqData& wish : latestFirst)
        selectedTab_ == Incoming ? createIncomingWishListItem(wish) : createOutgoingWishListItem(wish);

    // Summed over the rows that exist, as a wish whose good has no picture gets none and must
    // leave no gap.
    float height = 0;
    for (const WishListBoxItem* const row : rows_) height += row->getContentSize().height;
    list_->setContentSize({area.size.width, height});
    // Called by hand, because rows that are in view from the start would otherwise wait for the
    // first scroll to be marked.
    scrollViewDidScroll(list_, {});
}

void WishListWindow::scrollViewDidScroll(ScrollView2*, Point) {
    // The list is built anew when the window has opened, and would have lost its badges unseen.
    if (!getIsOpened()) return;
    // Lets a row count as whole when up to one unit is cut off at either edge, so fractions in the
    // offset don't matter.
    constexpr float slack = 1;
    const float viewTop = list_->getContentOffset().y + list_->getContentSize().height;
    const float viewBottom = viewTop + list_->getViewSize().height;
    // Depths grow downwards from the content's top. A row 300 high at depth 150 needs the view to
    // reach from 1 to 299; in a view from 0 to 400 the next one, at 450, is not whole.
    for (WishListBoxItem* const row : rows_) {
        const float depth = -row->getPosition().y;
        const float half = row->getContentSize().height / 2 - slack;
        if (depth - half >= viewTop && depth + half <= viewBottom) hideNewLabel(*row);
    }
}

void WishListWindow::hideNewLabel(WishListBoxItem& row) {
    // The exchange makes the fading and the report happen once per row, however often it is
    // scrolled. It changes the row's own copy of the wish; the call below passes the news on.
    if (std::exchange(row.wish.seen, true)) return;
    row.badge->runAction(engine::Sequence::create({engine::Delay::create(1), engine::FadeOut::create(0.3f)}));
    GameLogic::instance()->markWishesChangeSeen(selectedTab_ == Outgoing, row.wish.slot);
}

// --- Taps ---

std::set<int> WishListWindow::getIncomingSelectedSlots() const {
    // The visible ticks are the selection itself; it is stored nowhere else. Outgoing rows have no
    // tick, so on their tab the set is empty.
    std::set<int> slots;
    for (const WishListBoxItem* const row : rows_)
        if (row->tick && row->tick->isVisible()) slots.insert(row->wish.slot);
    return slots;
}

void WishListWindow::onIncomimgWishCheck(Node* box) {
    for (WishListBoxItem* const row : rows_)
        if (row->tick && row->wish.slot == box->getTag()) row->tick->setVisible(!row->tick->isVisible());
    updateAnswerButtons();
}

void WishListWindow::onIncomingAnswerClick(Node* button) {
    // A set of its own, so it stays whole even if answering leads to a rebuild that discards the
    // rows.
    const std::set<int> slots = getIncomingSelectedSlots();
    if (slots.empty()) return;
    if (button == acceptButton_)
        GameLogic::instance()->approveUserWishes(slots, DropController::coordFromWindowNode(button));
    else
        GameLogic::instance()->refuseUserWishes(slots);
}

void WishListWindow::onOutgoingTakeWish(Node* button) {
    const int slot = button->getTag();
    // The status is asked for at the tap, as it may differ from the one the row was built with. 0,
    // for no wish, is turned away as well.
    if (user().getOutogingWishStatus(slot) <= kWaiting) return;
    // The button goes with its wish.
    takeWishResult(user().getWishData().getOutgoingWish(slot), DropController::coordFromWindowNode(button));
}

void WishListWindow::onAvatarClick(Node* avatar) { GameLogic::instance()->visitFriend(avatar->getTag()); }
