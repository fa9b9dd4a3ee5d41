/*
 * Counts live components and assets by class, so that a test can compare the maps from before and
 * after some work.
 */
#include "tests/support/engine/census.hpp"

#include <typeinfo>

#include "engine/assets/asset.hpp"
#include "engine/scene/registry.hpp"

namespace Orvessa::Testing {

std::map<std::string, int> Census() {
    std::map<std::string, int> counts;
    // On a reference to a polymorphic object `typeid` gives its actual class, not the base that
    // the handle names.
    const auto count = [&](const auto& object) { ++counts[typeid(object).name()]; };
    for (const Handle<Component>& component : FindAll<Component>(Inactive::Include)) {
        count(*component);
    }
    for (const Ref<Asset>& asset : Asset::All<Asset>()) {
        count(*asset);
    }
    return counts;
}

}  // namespace Orvessa::Testing
