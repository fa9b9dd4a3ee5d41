// The content file that says which skin each kind of building shows at each level.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/kinds.hpp"
#include "data/record.hpp"

namespace Orvessa::Keepwright {

/// One look of one kind of building.
struct TierRow {
    std::string building;  ///< the name of a `Data::BuildingID`
    std::string visual;    ///< the name of the look
    std::string asset;     ///< its frame set; for a wall, its family of them
    std::string status;
    std::string sect;  ///< empty for every sect
    std::string gate;  ///< the family of a wall's gates; empty for the wall's own
    int level = 0;     ///< the lowest that it applies to
    int tier = 0;
    float width = 1;  ///< a factor
};
RECORD(TierRow, building, visual, asset, status, sect, gate, level, tier, width);

/// A prop or an actor that dresses the home. Places are in cells.
struct HomeDress {
    std::string k = "prop";  ///< "actor", "anim", or a still prop
    std::string a;           ///< its frame set
    std::string act = "st01";
    float x = 0;
    float y = 0;
    float s = 1;  ///< scale
    float fps = 8;
    float speed = 0.6f;
    float dx = 0;  ///< where an actor faces at first, on the screen
    float dy = -1;
    int bias = 0;             ///< of its sorting order
    std::vector<float> path;  ///< an actor's closed walk, as pairs of x and y
};
RECORD(HomeDress, k, a, act, x, y, s, fps, speed, dx, dy, bias, path);

/// A patch that is painted into the home's ground, in cells.
struct GroundRect {
    std::string m = "pave";  ///< "dirt", "shade", "clear", or else paving
    float x = 0;
    float y = 0;
    float w = 0;
    float h = 0;
    float v = 1;  ///< strength
    float soft = 0.12f;
};
RECORD(GroundRect, m, x, y, w, h, v, soft);

struct MapJ {
    int version = 0;
    std::optional<std::vector<TierRow>> rows;
    bool anchorFix = false;  ///< skins sit by their width, and the hall's ground follows its skin
    float homeActorScale = 0;
    bool wallDbLevel = false;  ///< walls keep their own level under a preview level
    int homeWorkers = 0;
    std::vector<HomeDress> dressing;
    std::vector<GroundRect> ground;
};
RECORD(MapJ, version, rows, anchorFix, homeActorScale, wallDbLevel, homeWorkers, dressing, ground);

class TierMap {
public:
    /// A text that does not parse gives a map without rows, and a warning.
    explicit TierMap(std::string_view json);

    /// Null only for a kind that has no rows.
    const TierRow* Resolve(Data::BuildingID kind, int level, std::string_view sect) const;
    const MapJ& File() const { return file_; }

private:
    MapJ file_;
    std::map<Data::BuildingID, std::vector<TierRow>> byBuilding;  ///< by rising level
};

}  // namespace Orvessa::Keepwright
