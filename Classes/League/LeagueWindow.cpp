/*
 * Shows the rating window: the leagues' icons on the left, and a board with the rows of one league
 * or of the friends. Opening it starts a download if one is due, and the board is filled at once
 * or when leaguesDidUpdate comes. updateBoard and showFriendsLeague each build a list of rows,
 * captions included, and hand it to showItems, which throws the old items away and makes new ones.
 * shownLeague_ tells which board is on view. When the time runs out, updateTime closes the window
 * through clcClose, which stops the listening first.
 */
#include "Classes/League/LeagueWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Friends/ChoiceNetworkWindow.h"
#include "Classes/League/LeagueInfoWindow.h"
#include "Classes/League/LeagueItem.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/SocialNetwork/SocialNetworkPlatform.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/User.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"

#include <algorithm>
#include <cmath>
#include <utility>

using engine::Sprite;

static constexpr int kTagOfNoLeague = 100;
static constexpr int kTextZOrder = 50;
static constexpr float kSecondsBeforeCircle = 0.1f;
static constexpr float kSecondsToWaitForFriends = 8;

static float rowHeight() { return byDevice(90); }
static int tagOf(LeagueType league) { return kTagOfNoLeague + static_cast<int>(league); }

static std::string pictureOf(LeagueType league) {
    if (league == LeagueType::Gold) return "league_gold";
    if (league == LeagueType::Silver) return "league_silver";
    return league == LeagueType::Bronze ? "league_bronze" : "btn_friends_rating";
}

// Its caption, and no more than so many of its last rows.
static void appendLeague(LeagueRows& list, const LeagueTables& tables, LeagueType league,
                         std::size_t most = SIZE_MAX) {
    // The caption comes even when the league has no table yet.
    list.emplace_back(league);
    const auto table = tables.find(league);
    if (table == tables.end()) return;
    const LeagueRows& rows = table->second;
    // The last rows are those nearest to the league below. With 50 rows and a limit of 3 these are
    // positions 48 to 50; the default limit takes the whole table.
    list.insert(list.end(), rows.end() - std::min(most, rows.size()), rows.end());
}

void LeagueWindow::show(RatingType type) {
    if (existing()) return;
    LeagueWindow* const window = instance();
    window->initInterface(type);
    showOrDiscard(window);
}

void LeagueWindow::initInterface(RatingType type) {
    setRatingType(type);
    setCascadeOpacityEnabled(true);
    batch_ = addBatch(this, "Interface", 10);
    addFrame();
    updateLeaguePanel();
    // The icons must exist by now, because the arrow finds its place by looking up an icon's tag.
    updateArrowPosition(LeagueType::Bronze);

    const LeagueVariablesData& variables = LeagueUtils::instance()->getVariables(type);
    if (!variables.loading) updateLeagueAmfs(type);
    // The reference shows what updateLeagueAmfs has just changed, so a download begun a line above
    // is waited for. The circle comes a little late, and leaguesDidUpdate cancels it if the tables
    // are faster.
    if (variables.loading) {
        callLater(kSecondsBeforeCircle, this, &LeagueWindow::showLoadingCircle, true);
    } else {
        updateBoard();
    }
    // A rating past its lock time can still be opened: updateTime would close the window if it
    // were given 0 or less, so it isn't called.
    if (const int left = LeagueUtils::getLockTimeRatingWeek(type) - serverTime(); left > 0)
        updateTime(left, type);
}

void LeagueWindow::addFrame() {
    const float margin = marginOfFrame(batch_);
    const float planks = byDevice(1500);
    // Made first at a makeshift position, because its width is needed for that of the window; it
    // is moved once the planks are laid out.
    ScaleButton* const info =
        silent(addButton(this, &LeagueWindow::onInfo, batch_, "league_info_btn.png", at(0, 0)));
    // Of the six margins two are at the window's edges, one widens the timer's plank, and three
    // part the timer, the info button, the title and the close button.
    const float width = 6 * margin + planks + info->getWidth() + closeButtonWidth(batch_);
    const float height = byDevice(1120);
    const float panelWidth = 0.18f * width;
    const float left = margin - width / 2;
    const float top = height / 2 - margin;
    iconGap_ = 3 * margin;

    const auto timerPlank = FarmHeaderBase::createAtBatch(batch_, margin + panelWidth);
    const auto titlePlank = FarmHeaderBase::createAtBatch(batch_, planks - panelWidth);
    const float plankHeight = titlePlank->getContentSize().height;
    const float plankY = top - plankHeight / 2;
    const float infoX = left + panelWidth + 2 * margin;
    const float titleX = infoX + info->getWidth() + margin + (planks - panelWidth) / 2;
    const float timerX = left + (margin + panelWidth) / 2;
    placePlank(*timerPlank, at(timerX, plankY));
    placePlank(*titlePlank, at(titleX, plankY));
    timerLabel_ = addLabel(this, "", Font::Default, at(timerX, plankY).z(kTextZOrder));
    addLabel(this, phrase(getRatingType() == RatingType::Week ? "LegueWindowTitle" : "egg_rating_title"),
             Font::Caption, at(titleX, plankY).z(kTextZOrder));
    info->setPosition({infoX + info->getWidth() / 2, plankY});
    addCloseButton(this, batch_, at(-left, top).anchor(1, 1));

    arrow_ = addPicture(batch_, "league_arrow_left_yellow.png", at(0, 0));
    circle_ = addPicture(this, batch_, "league_circle_gold.png", at(0, 0).z(Skin::kFrameZOrder));
    const float boardLeft = left + panelWidth + 0.44f * arrow_->getContentSize().width;
    // Of the three margins one is below the board, one between it and the planks, and one above
    // the planks.
    const float boardHeight = height - plankHeight - 3 * margin;
    panel_ = {left, -top, panelWidth, boardHeight};
    board_ = {boardLeft, -top, -left - boardLeft, boardHeight};
    addSkin(this, Skin::Base, width, height, at(0, 0).z(Skin::kBaseZOrder));
    addSkin(this, Skin::Frame, board_.size.width, boardHeight, at(middleOf(board_)).z(Skin::kFrameZOrder));
    setWindowRect({-width / 2, -height / 2, width, height});
}

// --- The leagues' icons ---

void LeagueWindow::updateLeaguePanel() {
    const HtmlLabel* const caption = addLabel(this, phrase("League"), Font::Default,
                                              at(middleOf(panel_).x, panel_.maxY()).anchor(0.5f, 1));
    float top = panel_.maxY() - caption->getRealLabelHeight();
    std::vector leagues{LeagueType::Gold, LeagueType::Silver, LeagueType::Bronze};
    if (getRatingType() == RatingType::Week) leagues.push_back(LeagueType::Friends);
    for (const LeagueType league : leagues) {
        ScaleButton* const icon =
            ScaleButton::create(createLeagueIcon(league), this, &LeagueWindow::onLeagueClick);
        // The top edge wanders downwards. From 500, with a gap of 30 and icons 100 high, it goes
        // to 485, puts the first centre at 435 and ends at 385, so the second centre is at 320.
        top -= iconGap_ / 2;
        addTo(buttonsController, icon, at(middleOf(panel_).x, top - icon->getHeight() / 2))
            ->setTag(tagOf(league));
        top -= icon->getHeight();
    }
}

Sprite* LeagueWindow::createLeagueIcon(LeagueType league) {
    Sprite* const base = makePicture(batch_, "league_circle.png");
    base->setCascadeOpacityEnabled(true);
    const engine::Point centre = middleOf(base);
    addPicture(base, batch_, pictureOf(league) + ".png", at(centre));
    // The friends' rating gets no picture of a reward.
    if (league == LeagueType::Friends) return base;
    if (getRatingType() == RatingType::Week) {
        addPicture(base, batch_, pictureOf(league) + "_brolle.png", at(centre));
    } else if (Sprite* const egg = LeagueUtils::getEggResourceSprite(this)) {
        addTo(base, egg, at(centre + engine::Point{byDevice(-4), byDevice(4)}))->setScale(0.8f);
    }
    return base;
}

void LeagueWindow::updateArrowPosition(LeagueType league) {
    // A player without a league is shown the Bronze one. updateBoard reads the result back from
    // shownLeague_ to choose its table.
    shownLeague_ = league == LeagueType::None ? LeagueType::Bronze : league;
    const AButton* const icon = buttonsController->getButtonByTag(tagOf(shownLeague_));
    circle_->setPosition(icon ? icon->getPosition() : engine::Point{});
    arrow_->setPosition({board_.minX() + byDevice(6), circle_->getPosition().y});
}

void LeagueWindow::onLeagueClick(Node* icon) {
    const bool areFriendsShown = shownLeague_ == LeagueType::Friends;
    if (icon->getTag() == tagOf(LeagueType::Friends)) {
        if (!areFriendsShown) updateFriends();
    } else if (areFriendsShown) {
        // Whichever league's icon was clicked, this goes back to the player's own league. While
        // that is on view already, such a click does nothing.
        updateBoard();
    }
}

// --- Waiting for the tables ---

void LeagueWindow::updateLeagueAmfs(RatingType type) {
    LeagueUtils& leagues = *LeagueUtils::instance();
    // The flag is cleared before the download starts, so that a file that fails can set it again
    // and a second call doesn't load twice.
    if (std::exchange(leagues.getVariables(type).needsReload, false)) leagues.loadLeagueAmfs(type);
}

void LeagueWindow::showLoadingCircle(bool isShown) {
    // Remembers the state, so that each showing is matched by one hiding, however often either is
    // asked for.
    if (std::exchange(isCircleShown_, isShown) == isShown) return;
    isShown ? LoadingCircle::show() : LoadingCircle::hide();
}

// The message doesn't say which rating it is about, so its tables are ignored and updateBoard
// takes those of the window's own rating.
void LeagueWindow::leaguesDidUpdate(const LeagueTables&) {
    cancelCalls(this, &LeagueWindow::showLoadingCircle);
    updateBoard();
    showLoadingCircle(false);
}

// --- What the board shows ---

void LeagueWindow::updateBoard() {
    const RatingType type = getRatingType();
    // This has to come before the league and the place are asked for, as it may move the player to
    // another place or league.
    const LeagueTables& tables = LeagueUtils::instance()->updateLeaguesData(type);
    updateArrowPosition(LeagueUtils::getCurrentLeague(type));

    LeagueRows list;
    const NQ::NQAmfCpp settings = LeagueUtils::getRatingSettings(type);
    const int place = LeagueUtils::getUserPlaceInLeague(type);
    // Near the top of his league he also sees the end of the next better one. With settings of 10
    // and 3, place 7 in Silver lists the last 3 rows of Gold above those of Silver. Gold has no
    // better league, and place 0 means that he is in none.
    if (place >= 1 && place <= settings.at("userPlaceForShowNextLeague").intValue() &&
        shownLeague_ != LeagueType::Gold) {
        appendLeague(list, tables, static_cast<LeagueType>(static_cast<int>(shownLeague_) - 1),
                     std::max(settings.at("nextLeagueShowedUserCount").intValue(), 1));
    }
    appendLeague(list, tables, shownLeague_);
    const LeagueData& standing = user().getLeagueData(type);
    showItems(list, standing.place, standing.value);
}

void LeagueWindow::updateFriends() {
    // Leaving before the arrow is moved keeps the league's board and its icon together.
    if (!SocialNetworkPlatform::haveLoginAnywhere()) {
        WindowManager::instance()->addWindow(ChoiceNetworkWindow::instance());
        return;
    }
    updateArrowPosition(LeagueType::Friends);
    // Friends are requested once in the window's life; later visits show at once what is known by
    // then.
    if (std::exchange(areFriendsRequested_, true)) return showFriendsLeague();
    showLoadingCircle(true);
    // A request that fails is never answered. Those who are known already are shown then.
    callLater(kSecondsToWaitForFriends, this, &LeagueWindow::endWaitForFriends);
    // Comes last, so that even an immediate answer finds the circle there to take away.
    user().requestFriends();
}

void LeagueWindow::endWaitForFriends() {
    // The circle tells whether the wait is still on: updateFriend hides it when the answer comes.
    if (isCircleShown_) updateFriend(PersonalTypeFriend);
}

void LeagueWindow::updateFriend(_PersonalType) {
    // An answer that comes after he has gone back to a league must not replace that league's rows.
    if (shownLeague_ != LeagueType::Friends) return;
    showLoadingCircle(false);
    showFriendsLeague();
}

void LeagueWindow::showFriendsLeague() {
    const int uid = user().getSelfUid();
    const int points = user().getLeagueData(RatingType::Week).value;
    // This is a copy, so the own row and the caption added below don't get into the stored table.
    LeagueRows rows =
        LeagueUtils::instance()->getVariables(RatingType::Week).getLeaguesMap()[LeagueType::Friends];
    rows.push_back(LeagueUtils::createLeagueUserData(uid, points, LeagueType::Friends));
    // A stable sort leaves the own row, which was added last, behind friends with equal points: 50
    // points against 80 and 50 give place 3.
    std::ranges::stable_sort(rows, compareLeagueItemsByRating);
    int position = 0;
    for (LeagueUserData& row : rows) row.position = ++position;
    // The search can't fail, as the own row was just added. The caption is put in only afterwards,
    // so that it doesn't take position 1.
    const int place = std::ranges::find(rows, uid, &LeagueUserData::id)->position;
    rows.emplace(rows.begin(), LeagueType::Friends);
    showItems(rows, place, points);
}

// --- The rows ---

void LeagueWindow::showItems(const LeagueRows& rows, int place, int points) {
    removeItems();
    const float width = board_.size.width;
    // A player without a place has no row in the list, so his row is pinned below it and the list
    // gets shorter by that much.
    const float height = board_.size.height - (place < 1 ? pinOwnRow(points) : 0);
    // The rows slide out of sight inside the frame's line.
    const float line = byDevice(8);
    scroll_ = addTo(this, ScrollView2::create({width, height - 2 * line}, ScrollVertical),
                    at(middleOf(board_).x, board_.maxY() - height / 2));
    scroll_->setDelegate(this);
    scroll_->setIsScrollOptimizeEnabled(false);

    // Stays 0 when his row isn't in the list, and scrollToRow then leaves the list at its top.
    // Captions count as rows here.
    int ownIndex = 0;
    for (int i = 0; i < std::ssize(rows); ++i) {
        items_.push_back(makeItem(rows[i]));
        scroll_->addChildAtPos(items_.back(), {width / 2, (i + 0.5f) * rowHeight()});
        if (rows[i].id == user().getSelfUid()) ownIndex = i;
    }
    // scrollToRow works with this size, so it has to be set before.
    scroll_->setContentSize({width, rows.size() * rowHeight()});
    scrollToRow(ownIndex);
    // Called by hand because scrollToRow may return without moving anything, and rows out of view
    // must be hidden from the start.
    scrollViewDidScroll(scroll_, scroll_->getContentOffset());
}

void LeagueWindow::removeItems() {
    // Observers are taken off while the items still exist. The items are children of the scroll
    // view and go away with it.
    for (LeagueItem* const item : std::exchange(items_, {})) removeButtonStateObserver(item);
    if (scroll_) {
        removeButtonStateObserver(scroll_);
        std::exchange(scroll_, nullptr)->removeFromParent();
    }
    // The line is made together with the pinned row, so one test serves for both.
    if (pinnedItem_) {
        removeButtonStateObserver(pinnedItem_);
        std::exchange(pinnedItem_, nullptr)->removeFromParent();
        std::exchange(bottomLine_, nullptr)->removeFromParent();
    }
}

LeagueItem* LeagueWindow::makeItem(const LeagueUserData& row) {
    LeagueItem* const item =
        LeagueItem::createWithParams(row, {board_.size.width, rowHeight()}, getRatingType());
    addButtonStateObserver(item);
    // Rows made while the window's buttons are switched off must not react either.
    if (!buttonsController->getIsActive()) item->disableButtons();
    return item;
}

float LeagueWindow::pinOwnRow(int points) {
    LeagueUserData own = LeagueUtils::createLeagueUserData(user().getSelfUid(), points, LeagueType::None);
    // createLeagueUserData has made it a row of the friends, which this one is not.
    own.league = LeagueType::None;
    const float top = board_.minY() + byDevice(8) + rowHeight();
    pinnedItem_ = addTo(this, makeItem(own), at(middleOf(board_).x, top - rowHeight() / 2));
    bottomLine_ = addPicture(batch_, "league_bottom_line.png", at(middleOf(board_).x, top).anchor(0.5f, 0));
    // The height of the row and its line. Taken off the board, it lets the list end just where the
    // line's picture begins.
    return rowHeight() + bottomLine_->getContentSize().height;
}

void LeagueWindow::scrollToRow(int index) {
    const float view = std::trunc(scroll_->getViewSize().height);
    const float rowsInView = view / rowHeight();
    // Nothing to do when all rows fit, or when his row is in the upper half of the first view
    // anyway.
    if (items_.size() <= rowsInView || index <= rowsInView / 2) return;
    const float below = std::trunc(scroll_->getContentSize().height) - index * rowHeight();
    // Brings the row's upper edge to the middle of the view, but not past the end of the list.
    // With 100 rows of 90 and a view of 900, index 50 gives 4500 + 450, an offset of -4950. Index
    // 99 would give 540, so the 900 of the view is taken and the last ten rows fill it.
    scroll_->setContentOffset({0, -std::max(view, std::trunc(below + std::trunc(view / 2)))});
}

void LeagueWindow::scrollViewDidScroll(ScrollView2* view, engine::Point offset) {
    // The edges of the view in the rows' coordinates, where y falls from 0 at the top of the list.
    // Offset -4950 with a content of 9000 and a view of 900 gives -4050 and -4950. Rows that
    // merely touch an edge stay visible.
    const float top = -offset.y - view->getContentSize().height;
    const float bottom = top - view->getViewSize().height;
    for (LeagueItem* const item : items_) {
        const float y = item->getPosition().y;
        item->setVisible(y - rowHeight() / 2 <= top && bottom <= y + rowHeight() / 2);
    }
}

// --- The rest ---

void LeagueWindow::updateTime(int secondsLeft, const RatingType&) {
    if (secondsLeft > 0) {
        timerLabel_->setString(inlinePicture("timer_icon.png") +
                               Utils::getTimeStrCompact(secondsLeft, false));
        // Back to full size first, or a short text would keep the scale of a longer one before it.
        timerLabel_->setScale(1);
        return shrinkToFit(timerLabel_, 0.85f * panel_.size.width);
    }
    // The waiting calls are cancelled first, as the closing is itself such a call. The delay keeps
    // the window from closing inside the call that brought the time.
    cancelCalls(this);
    callLater(0.01f, this, &LeagueWindow::clcClose, nullptr);
}

void LeagueWindow::onInfo(Node*) {
    LeagueInfoWindow* const info = LeagueInfoWindow::instance();
    info->initialization(getRatingType());
    WindowManager::instance()->addWindow(info);
}

void LeagueWindow::clcClose(Node* sender) {
    // Nothing may disturb it while it fades, and nobody else would take its circle away.
    tablesListening_.leave();
    timerListening_.leave();
    friendsListening_.leave();
    // A circle that is still due would otherwise appear after the one on view has been hidden.
    cancelCalls(this, &LeagueWindow::showLoadingCircle);
    showLoadingCircle(false);
    FarmWindow::clcClose(sender);
}
