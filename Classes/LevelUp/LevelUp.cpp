/*
 * Builds the window for a new level, with the rewards, what the level unlocks and perhaps a promo
 * code, and pays the rewards when it goes. initLevelUp() stores what clcClose() or safeRemove()
 * pays later, and isPaid_ keeps the two from both paying. The promo code is asked for during the
 * setup, and its answer stretches the window to make room. The static forget methods reach the
 * window set up last and empty its maps, so that it stays open but has less or nothing to pay.
 */
#include "Classes/LevelUp/LevelUp.h"

#include "Classes/Bank/TapjoyPlatform.h"
#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/HintButton/HintButton.h"
#include "Classes/LevelUp/UnlockedItems.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/NewSettings/PromoCodes.h"
#include "Classes/Occasions/Occasions.h"
#include "Classes/SocialNetwork/FacebookShareController.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "EngineExtensions/Skins/GroupSprite3x.h"
#include "NQ/ErrorReport.h"
#include "NQ/FormatString.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "NQ/NQSettings.h"

using engine::Point;
using engine::Sprite;
using NQ::NQAmfCpp;
using NQ::NQSettings;

static constexpr int kHintPriority = 100;
static constexpr int kHeightWithoutItems = 600;
static constexpr std::size_t kFewestItemsThatScroll = 5;
static constexpr float kItemScale = 0.9f;
// Cells are drawn at 0.9 of their width, so this step leaves 0.19 of a width between neighbours: a
// cell 200 wide covers 180, and the next one begins at 218.
static constexpr float kItemStep = 1.09f; // in widths of the item

// Weak, so that it does not keep a closed window alive; the users must check for null.
static engine::WeakRef<LevelUp> latestWindow;

static void tellOfferWall(int level) {
    const std::string told = "TJC_REACHING_THE_5TH_LEVEL";
    // The level that counts is the 10 tested here, whatever the key says. The key is stored on the
    // device, and another one would report the action again for players already told.
    if (level != 10 || NQSettings::instance()->boolForKey(told)) return;
    TapjoyPlatform::instance()->actionComplete(TJC_LEVEL_UP);
    NQSettings::instance()->setBool(true, told);
}

// Money must come before goods here, because addRewardsLine() and flyRewards() match the inserted
// pictures to the rewards by their order alone.
static std::string rewardsText(const std::map<int, int>& money, const std::map<int, int>& goods) {
    std::string text = phrase("levelup_more") + "  ";
    for (const auto& [type, amount] : money) text += "+" + priceText(Money(amount, type)) + " ";
    text += " ";
    const int side = static_cast<int>(byDevice(100));
    for (const auto& [id, count] : goods) {
        text += formatString("+%d<img=%s batch=Icons width=%d height=%d scale=0.5> ", count, resourceIcon(id),
                             side, side);
    }
    return text;
}

static void askForRating(int level) {
    // A setting of zero or less turns the question off. The delayed call belongs to the base node
    // and not to the window, which starts to close sooner than the second is over.
    const int firstLevel = settingIn(&DataHolder::settings, "rateItLevel");
    if (firstLevel > 0 && level >= firstLevel)
        callLater(1, BaseGameNode::instance(), &BaseGameNode::showRateIt);
}

bool LevelUp::isShown() { return WindowManager::instance()->haveWindow("LevelUp"); }

void LevelUp::forgetRewards() {
    // Reading a record also takes it off the queue, which is what ends the loop.
    UserController& user = *UserController::instance();
    while (user.haveLevelupData()) user.getLevelupData();
    if (LevelUp* const window = latestWindow.get()) {
        window->money_.clear();
        window->goods_.clear();
    }
}

static void forgetGoodsOf(NQAmfCpp& levelUp) {
    // The rewards that stay are collected under their old keys, as erasing from the list while
    // walking through it would disturb the loop.
    NQAmfCpp rest = NQAmfCpp::ArrayType;
    for (const auto& [key, reward] : levelUp.at("bonus").at("items"))
        if (reward.at("name").toStr() != "changeResource") rest[key] = reward;
    levelUp["bonus"]["items"] = rest;
}

void LevelUp::forgetGoods() {
    UserController& user = *UserController::instance();
    // The queue is emptied completely before anything goes back; adding the records within the
    // first loop would keep it from ending.
    std::vector<NQAmfCpp> waiting;
    while (user.haveLevelupData()) waiting.push_back(user.getLevelupData());
    for (NQAmfCpp& levelUp : waiting) {
        forgetGoodsOf(levelUp);
        user.addLevelupData(levelUp);
    }
    if (LevelUp* const window = latestWindow.get()) window->goods_.clear();
}

void LevelUp::initLevelUp(int level, const std::map<int, int>& money, const std::map<int, int>& goods) {
    // From here on the forget methods work on this window.
    latestWindow = this;
    tellOfferWall(level);
    level_ = level;
    NQGSCpp::flurryEvent("LevelUp", {{"NewLevel", std::to_string(level)}});
    money_ = money;
    goods_ = goods;
    // level_ must be set by now, since the search for a promo code compares with it.
    askForPromoCode();

    const std::vector<UnlockedItem> items =
        makeUnlockedItems(level, addBatch(this, "ShopIcons"), addBatch(this, "Icons"), kHintPriority);
    initWithSize(1640, items.empty() ? kHeightWithoutItems : 942);
    setTitle(phrase("levelup_title"));
    const float height = getContentSize().height;
    // The middle of the star and its number: the left end of the header, at the window's upper
    // edge.
    const Placement corner = at(std::trunc(header->getContentSize().width * -0.5f), height * 0.5f);
    addPicture(batch, "huge_star.png", corner);
    addLabel(this, std::to_string(level), Font::Caption, corner);
    if (!money.empty() || !goods.empty()) addRewardsLine();
    okButton_ =
        addButton(this, &LevelUp::clcClose, batch, "settings_btn.png", phrase("levelup_butt"), at(0, 0));
    // It must not reach over the lower edge.
    okButton_->setPosition({0, height * -0.5f + 1.35f * static_cast<float>(okButton_->getHeight())});
    if (!items.empty()) addUnlockedItems(items);
}

void LevelUp::addRewardsLine() {
    // Whole units, counted up from the lower edge in heights of the header.
    const Point centre{0, std::trunc(getContentSize().height * -0.5f + 2.3f * plankHeight())};
    rewardsLine_ = addLabel(this, rewardsText(money_, goods_), Font::Default, at(centre));

    const std::vector<Sprite*> pictures = rewardsLine_->getInsertedSprites();
    // Pictures are placed from the label's left edge, hints from the window's middle. A label 400
    // wide around 0 begins at -200, so a picture at 50 gets its hint at -150.
    const float left = centre.x - rewardsLine_->getContentSize().width / 2;
    // Skips the pictures of the money: after two kinds of money the goods begin at index 2. This
    // relies on each price inserting exactly one picture.
    std::size_t index = money_.size();
    for (const auto& [id, count] : goods_) {
        // Goods without a picture get no hint, and the rest of the line stays as it is.
        if (index >= pictures.size()) return;
        const Sprite* const picture = pictures[index++];
        addTo(buttonsController, HintButton::createAsResource(picture, id, kHintPriority),
              at(left + picture->getPosition().x, centre.y));
    }
}

void LevelUp::addUnlockedItems(const std::vector<UnlockedItem>& items) {
    const auto [width, height] = getContentSize();
    const float gap = std::trunc(plankHeight() * 0.125f);
    addLabel(this, phrase("levelup_avail"), Font::Default, at(0, height * 0.5f - plankHeight()));
    frameSkin->setContentSize({width - 4 * gap, height / 2.5f});
    frameSkin->setPosition({0, 0.66f * plankHeight()});

    // Up to four items stand still in the frame; from five on they go into a scrolling view.
    if (items.size() < kFewestItemsThatScroll) {
        // The frame's origin is its middle. With a width of 1640 and a gap of 10 the frame is 1600
        // wide, and the first cell begins at -790.
        float x = std::trunc(gap - (width - 4 * gap) / 2);
        for (const auto& [cell, hint] : items) {
            addTo(frameSkin, cell, at(x, 0).anchor(0, 0.5f).z(1))->setScale(kItemScale);
            // The hint is not a child of the frame, so it needs the frame's height added. Its x
            // fits unchanged because the frame stands at x 0.
            addTo(buttonsController, hint, at(x, frameSkin->getPosition().y).anchor(0, 0.5f));
            x += kItemStep * cell->getContentSize().width;
        }
        return;
    }

    const engine::Size viewSize{width - 5 * gap, height / 2.5f - gap};
    ScrollView2* const view =
        addTo(frameSkin, ScrollView2::create(viewSize, ScrollHorizontal), at(0, 0).z(1));
    addButtonStateObserver(view);
    float x = gap;
    for (const auto& [cell, hint] : items) {
        cell->setScale(kItemScale);
        // The hint goes into the view together with its cell, or it would stay behind when the
        // player scrolls.
        for (Node* const node : std::initializer_list<Node*>{cell, hint}) {
            node->setAnchorPoint({0, 0.5f});
            view->addChildAtPos(node, {x, viewSize.height / 2});
        }
        x += kItemStep * cell->getContentSize().width;
    }
    // x already lies one step past the last cell, so the content ends with the usual space after
    // it.
    view->setContentSize({x, viewSize.height});
}

void LevelUp::windowOpened() {
    HeaderWindow::windowOpened();
    TutorialManager::instance()->closeTutorialWindows();
}

void LevelUp::clcClose(Node* sender) {
    // A second tap during the delay before closing returns here and pays nothing.
    if (std::exchange(isPaid_, true)) return;
    disableButtons();
    Occasions::instance()->endWith(this);
    FacebookShareController::instance()->share(ShareLevelUp, "", ShareAsksPlayer);
    UserController::instance()->addResources(goods_, true);
    // Without rewards there is no line, and nothing to fly.
    if (rewardsLine_) flyRewards();
    askForRating(level_);
    // The delayed call goes to parentClcClose(), because this method would return at once now that
    // isPaid_ is set.
    callLater(0.2f, this, &LevelUp::parentClcClose, sender);
}

// The server has given the rewards already: a window that is swept away pays them without a show.
void LevelUp::safeRemove() {
    // The order of the two tests matters: on a removal by the back key isPaid_ is left untouched,
    // so clcClose() can still pay.
    if (!closingByBackKey && !std::exchange(isPaid_, true)) {
        UserController& user = *UserController::instance();
        user.addResources(goods_, true);
        // Nothing flies here, so the money has to be added directly.
        for (const auto& [type, amount] : money_) user.addMoney(Money(amount, type));
    }
    HeaderWindow::safeRemove();
}

// Money is credited when it lands, so it flies even without a picture to start from.
void LevelUp::flyRewards() {
    const std::vector<Sprite*> pictures = rewardsLine_->getInsertedSprites();
    std::size_t index = 0;
    // Each call uses up one picture, so the loops below must run in the order of rewardsText(),
    // money first. When the pictures run out, the label itself is the start.
    const auto nextStart = [&] {
        const Node* const start =
            index < pictures.size() ? pictures[index++] : static_cast<Node*>(rewardsLine_);
        return MainMap::instance()->getScreenCoordsOfNodeInWindow(start);
    };
    DropController& drops = *DropController::instance();
    for (const auto& [type, amount] : money_) drops.displayDropMoney(Money(amount, type), nextStart(), 0);
    // The goods were added in clcClose() before this flight began.
    for (const auto& [id, count] : goods_) {
        drops.displayDropAnimation(DropResource, nextStart(), resourceIcon(id), count, 0, 1, {});
        if (MainMapInterface* const hud = MainMapInterface::existing())
            hud->getResourceBarController()->sync();
    }
}

void LevelUp::askForPromoCode() {
    const NQAmfCpp* const promos = DataHolder::instance()->promoCodes;
    if (!promos) {
        reportError("promoCodes == NULL!");
        return;
    }
    // The first promo for this level wins; later ones for the same level are not asked for.
    for (const auto& [key, promo] : *promos) {
        if (promo.at("level").intValue() != level_) continue;
        promoTitle_ = promo.at("title").toStr();
        promoLevel_ = promo.at("promoLevel").intValue();
        // Must be set before the request, because the callback holds only a bare pointer to the
        // window.
        keptForPromo_ = this;
        NQGSCpp::createPromoCode(promoLevel_, *this,
                                 [this](const NQAmfCpp& result) { createPromoCodeCallback(result); });
        return;
    }
}

void LevelUp::createPromoCodeCallback(const NQAmfCpp& result) {
    const bool isFailure = result.isSet("error");
    // Stored before the checks below, so that a code for another level or for a closed window is
    // kept too.
    if (!isFailure) PromoCodes::keep(result);
    // At a login, codes of other levels are asked for as well.
    if (result.isSet("promo_level") && result.at("promo_level").intValue() != promoLevel_) return;
    // Moving the reference out ends the window's hold on itself, while the local one keeps it
    // alive until this method returns. A repeated answer finds null and stops.
    const engine::Ref<LevelUp> hold = std::move(keptForPromo_);
    if (!hold || isFailure) return;

    const std::string code = result.at("promo_code").stringValue();
    if (code.empty() || closed) return;
    expandOnPromo();
    if (promoLine_) promoLine_->setString(promoTitle_ + ": " + code);
}

void LevelUp::expandOnPromo() {
    // A window 942 high grows by 188 to 1130. As it grows around its middle, its lower edge sinks
    // by 94.
    const int extra = promoLevel_ == -1 ? 0 : static_cast<int>(getContentSize().height) / 5;
    const engine::Size size{getContentSize().width, getContentSize().height + static_cast<float>(extra)};
    setContentSize(size);
    baseSkin->setContentSize(size);
    for (const engine::Ref<Node>& child : getChildren()) {
        // The contents move up by half the growth, to keep their distance from the upper edge. The
        // skin was resized instead and stays in the middle.
        if (child != baseSkin.get()) child->setPosition(child->getPosition() + Point(0, extra / 2));
    }
    // The loop has raised the button as well, so the full growth is taken off: 94 up and 188 down
    // leave it 94 lower, as far from the lower edge as before.
    okButton_->setPosition(okButton_->getPosition() - Point(0, extra));
    // Without a promo level promoLine_ stays null, which is why the callback tests it.
    if (promoLevel_ == -1) return;

    const float length = std::trunc(size.width * 4 / 5);
    const float y = size.height / -6.5f;
    GroupSprite3x* const field = addTo(this, GroupSprite3x::create("code_field_red", length), at(0, y));
    promoLine_ = addLabel(field, promoTitle_, Font::Default, at(length * 0.5f, 0));
    AButton* const info =
        addButton(this, &LevelUp::onPromoInfo, batch, "btn_info.png", at(0, 0).anchor(1, 0.5f).z(11));
    info->setScale(0.9f);
    info->setPosition({length / 2, y - 1.25f * static_cast<float>(info->getHeight())});
}

void LevelUp::onPromoInfo(Node*) { PromoCodes::show(); }
