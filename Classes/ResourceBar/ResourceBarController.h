#pragma once

#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "engine/geometry/Geometry.h"

#include <map>
#include <string>

class Batch;
class HtmlLabel;
class ResourceBar;

enum BarType : int { SiloBar = 0, BarnBar = 1 };

// The storages' gauges on the heads-up interface. Each shows for a moment when goods fly into its storage.
class ResourceBarController : public CallerProtocol {
public:
    // The gauges go into the group and their labels into its parent; both must outlast the controller's
    // calls.
    void addBars(Batch* group, engine::Point point);

    // Goods that are stored already arrive after so many seconds, and are counted then.
    void update(BarType type, int count, float delay);
    // So many goods have arrived.
    void update(BarType type, int count);
    // For a farm that is loaded anew: their arrival may have been cancelled with all other calls.
    void forgetFlyingGoods();
    // Reads the storages anew, without showing anything.
    void sync();
    void sync(BarType type);
    // Fades it in and out again.
    void show(BarType type);

private:
    struct Gauge {
        ResourceBar* bar = nullptr;
        HtmlLabel* caption = nullptr;
        HtmlLabel* value = nullptr;
        int count = 0;
        int capacity = 0;
        int flying = 0; // stored, but not yet counted
    };

    void addBar(Batch* group, BarType type, const std::string& caption, engine::Point point);
    void updateLabels(BarType type);
    const ResourceBar* getAnotherBar(BarType type) const;

    std::map<BarType, Gauge> gauges_;
    engine::Point basePosition_; // a gauge stands a row lower while the other one is here
};
