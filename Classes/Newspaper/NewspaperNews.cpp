/*
 * Fills the newspaper's news page with the first article: picture, headline, text, buttons to
 * social networks and, if the article ends, a countdown. showNews places the text by the measured
 * picture and headline, and keeps the article in shownArticle_, which the button clicks and the
 * timer read later. Pictures and buttons hang on the newspaper itself and are noted in
 * newsGraphic_, from which clearNewsGraphic removes them; the labels hang on the page.
 */
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Newspaper/NewsHelper.h"
#include "Classes/Newspaper/Newspaper.h"
#include "Classes/SocialNetwork/RegionalNetworks.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/Skins/SkinPicture.h"
#include "NQ/NQDefine.h"
#include "NQ/WebView/WebView.h"
#include "engine/file/Missing.h"

#include <cmath>
#include <map>
#include <utility>

using engine::Sprite;
using kssocial::SocialNetwork;

// The page of the news.

static const std::map<SocialNetwork, const char*> networkPictures{
    {SocialNetwork::Facebook, "btn_facebook.png"},
    {SocialNetwork::MyQuorvo, "btn_qv.png"},
    {SocialNetwork::Pelmora, "btn_pelmora.png"},
    {SocialNetwork::Kestro, "btn_kestro.png"},
};

static std::string forDevice(const std::string& big, const std::string& medium, const std::string& small) {
    return NQDefine::isBigDevice() ? big : NQDefine::isMediumDevice() ? medium : small;
}

// The name comes from outside, and must not lead out of the package.
static Sprite* packagedPicture(const std::string& name) {
    // The length 3 takes the zero character into the set; without it the string would end before
    // that character. A refused name gives null, and pictureOf then turns to the stock picture.
    if (name.empty() || name.find_first_of(std::string("/\\\0", 3)) != std::string::npos) return nullptr;
    const engine::MayBeMissing mayBeMissing;
    return Sprite::create(name);
}

static Sprite* pictureOf(const NewsArticle& article) {
    const auto& [big, medium, small] = article.picture;
    if (Sprite* const own = packagedPicture(forDevice(big, medium, small))) return own;
    // showNews reads the size of the result without a check, so null must not get out of here.
    return orEmptySprite(
        Sprite::create(forDevice("gold_milk_cow_big.jpg", "gold_milk_cow_med.jpg", "gold_milk_cow_low.jpg")));
}

static float leftEdge() { return byDevice(60); }

static HtmlLabel* addPrint(engine::Node* page, const std::string& text, const Placement& place,
                           float width = 0) {
    HtmlLabel* const label = addLabel(page, text, Font::Description, place, width);
    label->setColor(0, 0, 0);
    return label;
}

void Newspaper::showNews(Node* page) {
    Sprite* const header = orEmptySprite(
        Sprite::create(forDevice("news_header_big.png", "news_header_med.png", "news_header_low.png")));
    newsGraphic_.push_back(addTo(this, header, at(0, byDevice(462))));
    NewsHelper& news = *NewsHelper::instance();
    // Without news the page shows its header alone, and shownArticle_ keeps its former value.
    if (news.getNews().empty()) return;
    shownArticle_ = news.getNews().front();
    news.markArticleAsRead(shownArticle_);

    Sprite* const picture = pictureOf(shownArticle_);
    // The gap below the header is 1.3 * 80 = 104 units: a header 100 high at 462 puts the picture
    // at 462 - 100 - 104 = 258.
    const float pictureY = header->getPosition().y - header->getContentSize().height - 1.3f * byDevice(80);
    newsGraphic_.push_back(addTo(this, picture, at(byDevice(-10), pictureY)));

    // A taller picture pushes the text down: one 400 units high starts the headline at 560.
    const float top = byDevice(960) - picture->getContentSize().height;
    const float width = page->getContentSize().width - 2 * leftEdge();
    const HtmlLabel* const headline =
        addLabel(page, centered(shownArticle_.text), Font::Default, at(leftEdge(), top).anchor(0, 1), width);
    // Placed by the headline's real height, so a headline that wraps onto more lines moves the
    // text down.
    addPrint(page, shownArticle_.data,
             at(leftEdge(), top - headline->getContentSize().height - byDevice(40)).anchor(0, 1), width);
    showSocialNetworksButtons(page);
    // An end date of 0 means no end. With a countdown it would count as long past, and
    // checkNewsTime would turn to the current page at once.
    if (shownArticle_.endDate != 0) showTimeLeft(page);
}

void Newspaper::showSocialNetworksButtons(Node* page) {
    const std::vector<SocialNetwork> candidates = networksOfTheRegion();
    const std::vector<SocialNetwork> linked = getLinkedNetworksFromVector(shownArticle_, candidates);
    if (linked.empty()) return;
    const HtmlLabel* const caption =
        addPrint(page, phrase("news_details") + ":", at(leftEdge(), byDevice(224)).anchor(0, 0.5f));
    // Measured on the first candidate, so the spacing does not depend on which networks are
    // linked. A picture 95 wide gives 104.5, cut to 104.
    const float step = std::trunc(
        1.1f * makePicture(interfaceBatch_, networkPictures.at(candidates.front()))->getContentSize().width);
    float x = std::trunc(byDevice(-300) + caption->getContentSize().width);
    for (const SocialNetwork network : linked) {
        ScaleButton* const button = addButton(this, &Newspaper::onSocialNetworkClick, interfaceBatch_,
                                              networkPictures.at(network), at(x, byDevice(-380)));
        // onSocialNetworkClick reads the network back from this tag.
        button->setTag(static_cast<int>(network));
        button->setScale(0.8f);
        newsGraphic_.push_back(button);
        x += step;
    }
}

void Newspaper::onSocialNetworkClick(Node* button) {
    const std::string link =
        shownArticle_.getLinkForSocialNetworkType(static_cast<SocialNetwork>(button->getTag()));
    if (shownArticle_.type == 0 || link.empty()) return;
    const bool hasScheme = link.starts_with("https://") || link.find("http://") != std::string::npos;
    NQ::WebView::openExternalUrl(hasScheme ? link : "http://" + link);
}

void Newspaper::showTimeLeft(Node* page) {
    const float y = byDevice(102);
    const HtmlLabel* const caption =
        addPrint(page, phrase("news_time_left"), at(leftEdge(), y).anchor(0, 0.5f));
    // The zero is a placeholder, since checkNewsTime needs a label to write into. It is called
    // below at once, so that the real time does not wait for the timer's first second.
    newsTimeLabel_ =
        addLabel(page, Utils::getTimeStrCompact(0, false), Font::Default,
                 at(leftEdge() + caption->getContentSize().width + byDevice(40), y).anchor(0, 0.5f));
    newsTimer_ = callEvery(1, this, &Newspaper::checkNewsTime);
    checkNewsTime();
}

void Newspaper::checkNewsTime() {
    const std::int64_t left = shownArticle_.endDate - serverTime();
    // Returns before the label is touched, as the page is being shown anew. With the end at 1000,
    // time 940 leaves 60, and at 1000 the countdown is over.
    if (left < 1) return showCurrentPage();
    newsTimeLabel_->setString(Utils::getTimeStrCompact(static_cast<int>(left), false));
}

void Newspaper::clearNewsGraphic() {
    // The list is emptied before the nodes go, so a second call finds nothing to remove.
    for (Node* const node : std::exchange(newsGraphic_, {})) node->removeFromParent();
}
