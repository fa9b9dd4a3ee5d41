// Which look a building shows.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/building/building.hpp"
#include "data/kinds.hpp"
#include "data/record.hpp"

namespace Orvessa::Keepwright {

// ---- The content file that says which skin each kind of building shows at each level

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

/// Reads the tier map at the first question, and keeps it for the process.
class ZARN_VisualTier {
public:
    using Row = TierRow;
    using Dress = HomeDress;

    static const TierMap& Ensure();

    /// Null for a kind that the map does not list.
    static const Row* Resolve(Data::BuildingID kind, int level, std::string_view sect);
    static const Row* Resolve(Data::BuildingID kind, int level);
    static bool Has(Data::BuildingID kind) { return Resolve(kind, 1) != nullptr; }
    static bool TierChanges(Data::BuildingID kind, int level, int nextLevel);
    /// The first frame of the skin, or null.
    static Ref<Sprite> Icon(Data::BuildingID kind, int level);
    static std::string WallFamily(int level);
    static std::string GateFamily(int level);

    static std::string CurrentSect();
    /// The level that test mode forces on every skin; 0 for none.
    static int PreviewLevel();
    /// Forces a level and a sect on every skin. 0 and "" give back the town's own.
    static void Preview(int level, std::string sect);
    static void OnServerSync(const std::vector<Data::Building>& buildings);
    /// At home, the level that the server last confirmed; elsewhere, that of its record.
    static int LevelOf(Handle<Building> building);
    /// The side of the skin that it shows, in cells.
    static int VisualFootprint(Handle<Building> building);

    static bool AnchorFix() { return Ensure().File().anchorFix; }
    static float HomeActorScale() { return Ensure().File().homeActorScale; }
    static int HomeWorkers() { return Ensure().File().homeWorkers; }
    static const std::vector<Dress>& Dressing() { return Ensure().File().dressing; }
    static const std::vector<GroundRect>& Ground() { return Ensure().File().ground; }

    /// The highest level of a town hall in the last sync.
    static inline int serverTownHall = 0;

    /// For tests: the file and the options are read again.
    static void Forget();
};

}  // namespace Orvessa::Keepwright
