// The kinds of building that the hero's game adds to the town, and what can be done with them.
#pragma once

#include <span>
#include <string>
#include <vector>

#include "base/building/building.hpp"
#include "data/building_limits.hpp"

namespace Orvessa::Keepwright {

/// The buttons that lead here are `ExtraOptions`.
class ZARN_Buildings {
public:
    /// The added kinds, in the order of the shop.
    static constexpr Data::BuildingID IDS[] = {Data::BuildingID::voduong,
                                               Data::BuildingID::tangkinh, Data::BuildingID::donthu,
                                               Data::BuildingID::cho};

    static bool IsZarn(Data::BuildingID kind);
    /// In every language. The laboratory has one too; empty for the other kinds.
    static std::string_view Name(Data::BuildingID kind) { return Data::ZarnBuildingName(kind); }
    /// The key of the kind's placeholder look; empty without one.
    static std::string Visual(Data::BuildingID kind);
    static Ref<Sprite> OwnIcon(Data::BuildingID kind);
    static Ref<Sprite> Icon(Data::BuildingID kind);
    /// A template for an added kind without art, copied from one of `prefabs` and then kept.
    static Handle<Building> Template(std::span<const Handle<Building>> prefabs,
                                     Data::BuildingID kind);
    /// The kinds, followed by the added ones that they lack.
    static std::vector<Data::BuildingID> ExtendShop(std::vector<Data::BuildingID> kinds);

    /// The name of the screen that a kind opens for as long as the town lacks that screen's own
    /// building; otherwise empty.
    static std::string Fallback(Data::BuildingID kind);
    /// Whether the kind has a screen, and this game has that screen.
    static bool CanOpen(Data::BuildingID kind);
    static void Open(Data::BuildingID kind);

    /// Turns its door to the next side.
    static void RotateBuilding(Handle<Building> building);
    static void AskRemoveWall(std::int64_t databaseID);
    static void AskCancelBuild(std::int64_t databaseID, bool isNew);
};

}  // namespace Orvessa::Keepwright
