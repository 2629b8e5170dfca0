// This file is compiled with access to private members, so that the game need not show its lists to anybody.
#include "driver/Census.h"

#include "Classes/GameData/StatisticsManager.h"
#include "Classes/LoadingScreen/ProgressDispatcher.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "EngineExtensions/CallerManager/CallerManager.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQGSCpp/NQGSProtocol.h"
#include "NQ/ObserversContainer.h"
#include "engine/base/Living.h"
#include "engine/graphics/TextureCache.h"
#include "engine/input/KeyDispatcher.h"
#include "engine/input/TouchDispatcher.h"

#include <cxxabi.h>

#include <cstdlib>
#include <filesystem>
#include <memory>
#include <typeinfo>

using engine::Node;

// The interfaces that are told through an ObserversContainer.
template <class... Interfaces>
struct List {};
using Heard = List<class ActionsProtocol, class BrillianceFactoryProtocol, class CollectionsProtocol,
                   class CourierProtocol, class ExpProtocol, class FriendsProtocol, class GuestProtocol,
                   class LeagueProtocol, class LeagueTimerProtocol, class LevelProtocol,
                   class MinigameProtocol, class MoneyProtocol, class OrdersProtocol, class ReconnectProtocol,
                   class ResourceProtocol, class TrainProtocol, class TutorialProtocol, class WishProtocol>;

namespace driver {

// The demangler returns a buffer from malloc, so the pointer frees it with std::free. On failure
// it returns null, and the mangled name serves as the kind instead.
static std::string nameOf(const std::type_info& type) {
    const std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
    return name ? name.get() : type.name();
}

// The grid makes a cell when somebody first asks for it, and keeps it.
static bool isOfTheGrid(const Node& node) {
    // The comparison is by address: a cell with valid coordinates that the grid does not hold
    // itself is still counted. Coordinates start at kFirstCell, and the grid's indices at zero,
    // hence the subtraction.
    const auto* const cell = dynamic_cast<const CellPlaceholder*>(&node);
    return cell && cell == MainMapModel::instance()->cells_.get(cell->getX() - MainMapModel::kFirstCell,
                                                                cell->getY() - MainMapModel::kFirstCell);
}

// The map object or window that it is part of; else the top of its tree.
static const Node& ownerOf(const Node& node) {
    // The climb ends at the nearest object or window, so a node deep inside a window is counted
    // for that window and not for the scene's root.
    const bool isWhole = dynamic_cast<const BaseMapObject*>(&node) || dynamic_cast<const Window*>(&node);
    return isWhole || !node.getParent() ? node : ownerOf(*node.getParent());
}

// The scene is asked about first, so that a map object that has left it is not told as being on
// the map. A window in the scene gets no ending.
static const char* placeOf(const Node& owner) {
    if (!owner.isInScene()) return kOutsideTheScene;
    return dynamic_cast<const BaseMapObject*>(&owner) ? kOnTheMap : "";
}

// The ending describes the owner and comes last, because isLeak() looks for it at the end of the
// kind. A Batch in a Shop that is detached becomes "node Batch in Shop outside the scene".
static void countNode(Census& census, const Node& node) {
    if (isOfTheGrid(node)) return;
    const Node& owner = ownerOf(node);
    ++census["node " + nameOf(typeid(node)) + (&owner == &node ? "" : " in " + nameOf(typeid(owner))) +
             placeOf(owner)];
}

// Only the file name is kept, so equal names from different folders share a count, as do all
// textures that the cache has no path for.
static void countTexture(Census& census, const engine::Texture& texture) {
    const std::filesystem::path path = engine::TextureCache::instance().pathOf(&texture);
    ++census["texture " + (path.empty() ? "outside the cache" : path.filename().string())];
}

// A call without an owner can't be attributed and is left out. Only owners that are map objects
// get a place.
static void countCalls(Census& census) {
    for (const BoundCallPtr& call : CallerManager::instance()->queue_) {
        const CallerProtocol* const owner = call->getOwner();
        if (!owner) continue;
        const auto* const object = dynamic_cast<const BaseMapObject*>(owner);
        ++census["call of " + nameOf(typeid(*owner)) + (object ? placeOf(*object) : "")];
    }
}

// The list is an empty value that carries the interfaces as types, and the fold below counts the
// observers of each in turn.
template <class... Interfaces>
static void countListeners(Census& census, List<Interfaces...>) {
    // Adding instead of assigning lets containers with the same element type share one kind. An
    // empty container still leaves an entry of zero.
    const auto count = [&]<class Listeners>(const Listeners& listeners) {
        census["listener " + nameOf(typeid(typename Listeners::value_type))] +=
            static_cast<int>(listeners.size());
    };
    (count(ObserversContainer<Interfaces>::observers), ...);
    count(Observer<NQGSProtocol>::observers);
    count(Observer<NQGSProtocol>::addingQueue);
    count(StatisticsManager::instance()->observers_);
    count(ProgressDispatcher::instance()->observers_);
    count(WindowManager::instance()->delegates_);
    count(engine::TouchDispatcher::instance().registrations_);
    count(engine::KeyDispatcher::instance().receivers_);
}

Census takeCensus() {
    Census census;
    // One pass serves nodes and textures alike; living objects of other types are passed over.
    for (const engine::Object* const object : engine::living::all()) {
        if (const auto* const node = dynamic_cast<const Node*>(object)) countNode(census, *node);
        if (const auto* const texture = dynamic_cast<const engine::Texture*>(object))
            countTexture(census, *texture);
    }
    countCalls(census);
    countListeners(census, Heard());
    return census;
}

}
