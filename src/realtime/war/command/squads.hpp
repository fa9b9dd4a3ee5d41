// The squads of a war and what the player may add to them, as the server last told.
#pragma once

#include <map>
#include <span>
#include <string>

#include "core/even_walk.hpp"
#include "net/wire/rooms/war.hpp"
#include "sim/war_units.hpp"

namespace Orvessa::Keepwright {

/// A squad that the player commands.
struct WarOwnSquad {
    int sid = 0;
    int kind = 0;  ///< an index of `KV_UNITS`
    int men = 0;
    MpPoint at;
    WarSquadState state;
};

struct WarSquads {
    std::vector<WarOverviewTail::Squad> kvSq;  ///< of both sides
    std::vector<WarOwnSquad> kvSqMine;
    std::vector<MpPoint> kvSpots;  ///< where it is fought

    int kvGold = -1;   ///< for the war; below 0 until it is known, when the town's stands in
    int kvCap = -1;    ///< of troops; there is none below 1
    int kvSqMax = 24;  ///< of squads

    void KvReadMini(const WarOverviewTail& tail);
    void KvReadArmyInfo(const WarArmyTail& tail);

    /// Null when the player has no such squad.
    const WarOwnSquad* Mine(int sid) const;
    /// Nothing for a squad of which the server does not tell.
    std::optional<MpPoint> PlaceOf(int sid) const;
    /// 0 for a squad that is not the player's.
    int KvUtOf(int sid) const;
    /// The nearest that is closer than `radius`, or null.
    const WarOwnSquad* KvOwnSquadNear(MpPoint at, float radius) const;
    /// All the player's troops.
    int KvAlive() const;
    /// "12/90", or "12" without a cap.
    std::string TroopsText() const;
};

/// Where something is drawn of which the server tells only twice a second.
class WarWalk {
public:
    MpPoint Follow(MpPoint told, float seconds);

private:
    EvenWalk<MpPoint> walk_;
};

class WarSquadWalks {
public:
    /// The squads as they are drawn after a frame of so many seconds.
    WarSquads Follow(WarSquads told, float seconds);

private:
    std::map<int, WarWalk> kvSqTagPos;  ///< by squad
};

/// What decides whether the player can buy troops.
struct WarShop {
    std::span<const int> trades;  ///< what the village's standing buildings train
    int townGold = 0;             ///< pays until the war's own gold is known
    bool isAllys = false;         ///< the player's own village has fallen
};

struct WarPurchase {
    bool made = false;  ///< the server is to be told
    std::string told;   ///< to the player
};

/// Takes the price of one squad at once; the next overview has the true gold. `kind` is an index of
/// `KV_UNITS`.
WarPurchase KvBuyUnit(WarSquads& squads, int kind, const WarShop& shop);

/// Why a village without barracks sells nothing.
inline constexpr std::string_view kTrainsNothing =
    "Làng chưa có nhà làm lính (Doanh Trại / Xưởng / Trại Quân)";

/// All kinds that these buildings train, each once and in their order.
std::vector<int> KvTradesOf(std::span<const Data::BuildingID> buildings);

/// A rich text: the shop's heading, then gold and troops.
std::string KvBuyTitleText(std::string_view heading, const WarSquads& squads);

}  // namespace Orvessa::Keepwright
