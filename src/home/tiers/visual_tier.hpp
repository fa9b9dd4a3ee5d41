// Which look a building shows.
#pragma once

#include "base/building/building.hpp"
#include "home/tiers/tier_map.hpp"

namespace Orvessa::Keepwright {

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
