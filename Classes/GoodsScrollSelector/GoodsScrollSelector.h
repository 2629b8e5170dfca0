#pragma once

#include "Classes/GoodsScrollSelector/GoodsScrollButton.h"
#include "EngineExtensions/ScrollView2/VerticalAutoPaveScrollView.h"

#include <map>
#include <source_location>

// Lets the player choose one of his products. They stand in the order of the levels that they open at.
class GoodsScrollSelector : public VerticalAutoPaveScrollView {
public:
    // The selector is called with the GoodsScrollButton that was chosen.
    static GoodsScrollSelector* create(engine::Size size, engine::Object* target, NodeSelector selector);
    template <class Class, StrangerTo<Class> Target>
    static void create(engine::Size, Target*, void (Class::*)(Node*)) = delete;
    bool initGoodsScrollSelector(engine::Size size, engine::Object* target, NodeSelector selector);

    // What the player has in that storage, or in all storages when none is named.
    void fillFromUsersStorage(const std::string& storageType);
    // What both the player and the owner of the farm on screen can have there; each with the count -1.
    void fillFromNeighbourStorage(const std::string& storageType);
    // Counts by product.
    void setContents(const std::map<int, int>& products);

    // Chooses the product of a GoodsScrollButton.
    void onGoodsSelected(Node* node);

    // Not kept alive: null once it is gone.
    virtual engine::Object* getTarget() const { return target_.get(); }
    virtual void setTarget(engine::Object* target) { target_ = target; }
    virtual NodeSelector getSelector() const { return selector_; }
    virtual void setSelector(NodeSelector selector) { selector_ = selector; }
    virtual NodeSelector getTouchSelector() const { return touchSelector_; }
    virtual void setTouchSelector(NodeSelector selector) { touchSelector_ = selector; }

    // All that follows holds from the next filling on.
    virtual bool getShowRare() const { return showRare_; }
    virtual void setShowRare(bool show) { showRare_ = show; }
    // Products that the player has none of.
    virtual bool getShowZero() const { return showZero_; }
    virtual void setShowZero(bool show) { showZero_ = show; }
    // While off, products can't be tapped.
    void setSelectable(bool selectable) { selectable_ = selectable; }
    // Whether holding a product tells about it.
    void setShowHint(bool show) { showHint_ = show; }
    bool selectFirst = true;
    bool showCount = true;

private:
    enum class Farm { Own, Visited };
    void fill(const std::string& storageType, Farm farm, const std::source_location& caller);

    engine::WeakRef<engine::Object> target_;
    NodeSelector selector_;
    NodeSelector touchSelector_;
    bool showRare_ = true;
    bool showZero_ = false;
    bool selectable_ = true;
    bool showHint_ = false;
    engine::WeakRef<GoodsScrollButton> selectedButton_;
};
