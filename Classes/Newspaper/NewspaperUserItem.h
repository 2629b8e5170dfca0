#pragma once

#include "EngineExtensions/TouchDispatcherExtension/TouchDispatcherExtension.h"
#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/Accessors.h"
#include "engine/node/ColorNode.h"

#include <string>

class Batch;
class Newspaper;

// Four lines around the node's origin.
engine::Node* createBorder(Batch* batch);

// An advert in the newspaper, laid out around its origin. A tap leads to the seller's market.
class NewspaperUserItem : public engine::ColorNode, public TouchDispatcherExtension<NewspaperUserItem> {
public:
    // The group is "Interface".
    static NewspaperUserItem* createWithParams(const NQ::NQAmfCpp& advert, Batch* batch);

    // Without one it leads nowhere.
    ACCESSORS(Newspaper*, ParentNewspaper, parentNewspaper_)
    // The seller's.
    ACCESSORS(std::string, Uid, uid_)
    void selected() override;
    void click() override;
    void lost() override { setScale(1); }
    // Where a picture is missing it stops, with what it has so far.
    virtual void initialization(const NQ::NQAmfCpp& advert, Batch* batch);

    // Both reach everything on the card.
    void setOpacity(std::uint8_t opacity) override;
    void updateDisplayedOpacity(std::uint8_t parentOpacity) override;
    void onEnterScene() override;
    void onExitScene() override;

private:
    bool addGoods(const NQ::NQAmfCpp& advert);
    bool addAvatar(const NQ::NQAmfCpp& advert, Batch* batch);
    void addTexts(const NQ::NQAmfCpp& advert);

    std::string uid_;
    Newspaper* parentNewspaper_ = nullptr;
    float margin_ = 0;
};
