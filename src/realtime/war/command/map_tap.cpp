/*
 * Gives a tap on the war's map its meaning from distances and the current selection. The general
 * is tested first and the player's squads second; only when neither claims the tap does the
 * selection decide between sending the general, sending armies and looking for a shop.
 */
#include "realtime/war/command/map_tap.hpp"

namespace Orvessa::Keepwright {
namespace {

WarTap OnVillage(MpPoint point, std::span<const WarTapGround::Building> buildings) {
    WarTap tap;
    // Shrinks with each living building that is nearer, so the nearest one wins; on a tie the
    // earlier one stays.
    float nearest = 4.5f;  // metres
    for (std::size_t i = 0; i < buildings.size(); ++i) {
        const float distance = Distance(point, buildings[i].at);
        if (!buildings[i].dead && distance < nearest) {
            nearest = distance;
            tap = {.meaning = WarTap::OpenShop, .building = i};
        }
    }
    return tap;
}

}  // namespace

WarTap KvOnTap(MpPoint point, const WarArmies& armies, const WarSquads& squads,
               const WarTapGround& ground) {
    constexpr float kGeneral = 2.6f;  // metres, as all here
    constexpr float kSquadBesideHim = 2.0f;
    constexpr float kSquad = 5.0f;
    if (Distance(point, ground.general) < kGeneral &&
        squads.KvOwnSquadNear(point, kSquadBesideHim) == nullptr) {
        return {.meaning = WarTap::SelectGeneral};
    }
    if (const WarOwnSquad* squad = squads.KvOwnSquadNear(point, kSquad)) {
        // A squad without an army claims nothing, so the tap can still send somebody or open a
        // shop.
        if (const KvArmy* army = armies.KvArmyOf(squad->sid)) {
            return {.meaning = WarTap::SelectArmy, .army = army->id};
        }
    }
    if (ground.kvHeroSel) {
        return {.meaning = WarTap::SendGeneral};
    }
    return armies.KvSelCount() > 0 ? WarTap{.meaning = WarTap::SendArmies}
                                   : OnVillage(point, ground.buildings);
}

}  // namespace Orvessa::Keepwright
