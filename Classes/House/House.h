#pragma once

#include "Classes/FarmWindow/FarmWindow.h"
#include "EngineExtensions/ScrollView2/ScrollView2Protocol.h"
#include "NQ/NQSingleton.h"

#include <deque>
#include <map>
#include <string>
#include <vector>

class AchievItem;
class Batch;
class HtmlLabel;
struct TAch;

// The farmhouse from within: the list of achievements, where their rewards are claimed.
class House : public FarmWindow, public NQSingleton<House>, public ScrollView2Protocol {
public:
    House();

    // Renews the heading and the rows, and scrolls to the first reward that waits.
    void updateRaiting();
    void onFilterAchievements(Node* checkBox);
    // These two keep the filter for the next time; the back key doesn't.
    void onClose(Node* sender);
    void clickOutsideWindow() override { onClose(this); }

    void scrollViewDidScroll(ScrollView2* view, engine::Point offset) override;

private:
    // The check box of a category.
    struct FilterNode {
        Node* button;
        Node* tick;
        std::string code;
    };

    void initInterface();
    void initFilterButtons(engine::Size window, float margin);
    void createAchievementsList();
    void initAchievements();

    // Indexes are those of the shown achievements.
    int firstClaimable() const;
    void showAchievementsNodes(int index);
    void scrollToNew(int index);
    void assign(AchievItem* row, int index);

    Batch* batch_ = nullptr;
    Batch* medals_ = nullptr;
    ScrollView2* list_ = nullptr;
    HtmlLabel* receivedLabel_ = nullptr;
    HtmlLabel* ratingLabel_ = nullptr;

    std::vector<FilterNode> filterNodes_;
    std::map<std::string, bool> isShownByCode_;
    std::vector<TAch*> shown_;
    // The few rows that there are, from the top. They show the achievements from `first_` on.
    std::deque<AchievItem*> rows_;
    int first_ = 0;
};
