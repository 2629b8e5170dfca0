#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "NQ/AMF/NQAmfCpp.h"

#include <map>
#include <vector>

struct UnlockedItem;

// Celebrates a new level. Closing it pays the rewards.
class LevelUp : public HeaderWindow {
public:
    static bool isShown();
    // Before the farm is loaded anew: it comes with the rewards of the open window and of the levels that
    // wait. Of a record that comes during play only the goods are taken.
    static void forgetRewards();
    static void forgetGoods();

    // Amounts by money type, and counts by resource id.
    void initLevelUp(int level, const std::map<int, int>& money, const std::map<int, int>& goods);

    void windowOpened() override;
    void clcClose(Node* sender) override;
    void parentClcClose(Node* sender) { HeaderWindow::clcClose(sender); }
    void safeRemove() override;

    // The answer of the game services: a code that comes with this level.
    void createPromoCodeCallback(const NQ::NQAmfCpp& result);
    void expandOnPromo();
    void onPromoInfo(Node* sender);

private:
    void askForPromoCode();
    void addRewardsLine();
    void addUnlockedItems(const std::vector<UnlockedItem>& items);
    void flyRewards();
    float plankHeight() const { return header->getContentSize().height; }

    int level_ = 0;
    bool isPaid_ = false;
    std::map<int, int> money_;
    std::map<int, int> goods_;
    // Its pictures are those of the money, then those of the goods. Null without rewards.
    HtmlLabel* rewardsLine_ = nullptr;
    AButton* okButton_ = nullptr;

    std::string promoTitle_;
    int promoLevel_ = -1; // for none
    HtmlLabel* promoLine_ = nullptr;
    // Itself until the answer comes: a code must be stored even if the window was closed meanwhile.
    engine::Ref<LevelUp> keptForPromo_;
};
