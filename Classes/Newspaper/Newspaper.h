#pragma once

#include "Classes/FarmWindow/FarmWindow.h"
#include "Classes/Newspaper/NewsArticle.h"
#include "EngineExtensions/CallerManager/BoundCall.h"
#include "NQ/NQSingleton.h"

#include <string>
#include <vector>

class Batch;
class HtmlLabel;
class Task;

// An open paper whose pages are turned by swiping. Page 0 stands alone and holds the news; the others, two at
// a time, hold the adverts of other players.
class Newspaper : public FarmWindow, public NQSingleton<Newspaper> {
public:
    // With so many adverts at most.
    static void show(int count);
    Newspaper();
    void unshow();
    void clcClose(Node* sender) override;
    void safeRemove() override;

    ACCESSORS(int, realShowUserCount, realShowUserCount_)
    // The page that is open; of two pages the right one.
    ACCESSORS(int, CurrentPage, currentPage_)
    // The list of adverts.
    ACCESSORS(NQ::NQAmfCpp, Data, advertsData_)
    // Whether the finger has moved too far for a tap.
    virtual bool getIsSwipe() const { return isSwipe_; }

    // Loading the adverts. The download runs on the worker's thread.
    virtual void getDataFromServer(Task* task, std::string url);
    virtual void initialization(int count);
    void dataLoadingSuccess(NQ::NQAmfCpp reply);
    void dataLoadingFailed();
    // Counts down to the next edition, and then opens that.
    void checkTime();

    void showNextPage();
    void showPreviousPage();
    void onSocialNetworkClick(Node* button);
    // Counts down to the article's end, and then shows the next one.
    void checkNewsTime();

    void touchesBegan(const engine::TouchSet& touches) override;
    void touchesMoved(const engine::TouchSet& touches) override;
    void touchesEnded(const engine::TouchSet& touches) override;

private:
    enum LoadState : int { Loading = 0, Loaded = 1, Failed = 2 };

    bool isGone() const { return closed || getIsClosing() || getIsClosed(); }
    void storeDownload(NQ::NQAmfCpp reply);

    void displayNewspaper();
    void showCurrentPage();
    Node* addPage(bool isLeft);
    void createSlotsByParams(Node* page, const NQ::NQAmfCpp& data);
    void turnAtCorner(engine::Point finger);

    void showNews(Node* page);
    void showSocialNetworksButtons(Node* page);
    void showTimeLeft(Node* page);
    void clearNewsGraphic();

    int requestedCount_ = 0;
    NQ::NQAmfCpp advertsData_;
    LoadState loadState_ = Loading;

    int currentPage_ = 0;
    int pageCount_ = 0;
    int realShowUserCount_ = 0;
    int nextAdvertIndex_ = 0;
    bool isSwipe_ = false;
    engine::Point touchStart_;

    Batch* const interfaceBatch_;
    Batch* const pageBatch_;
    Node* timerSprite_ = nullptr;
    HtmlLabel* timerLabel_ = nullptr;
    BoundCallPtr reloadTimer_;
    BoundCallPtr newsTimer_;
    std::vector<Node*> pages_;
    Node* closeButton_ = nullptr;

    NewsArticle shownArticle_;
    // What of the news page is not on its sheet: the header, the picture and the networks' buttons.
    std::vector<Node*> newsGraphic_;
    HtmlLabel* newsTimeLabel_ = nullptr;
};
