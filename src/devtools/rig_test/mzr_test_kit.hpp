// What the general's rig test puts on its stage.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/record.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// One picture of a template, with its middle so far above the ground.
struct KitPicture {
    std::string name{};
    std::string path{};
    float width = 0;  ///< in world units; the picture's own when 0
    float height = 0;
};
RECORD(KitPicture, name, path, width, height);

using KitTemplate = std::vector<KitPicture>;

struct ZARN_MzrTestKit {
    KitTemplate soldier{};  ///< becomes the general
    KitTemplate targetTower{};
    KitTemplate sideBuilding{};
    KitTemplate mateUnit{};

    /// Nothing when the content has none.
    static std::optional<ZARN_MzrTestKit> Load();
};
RECORD(ZARN_MzrTestKit, soldier, targetTower, sideBuilding, mateUnit);

/// A new node at that place, with the template's pictures below it.
Handle<Node> Instantiate(const KitTemplate& pattern, Vec3 at);

/// The same as part of the scenery, sorted so. Of its pictures one facing stays, the first that
/// has a number for a name, and what belongs to neither, but nothing that lies on the ground.
Handle<Node> Prop(const KitTemplate& pattern, Vec3 at, int order);

}  // namespace Orvessa::Keepwright
