/*
 * Points an arrow at the own hero's present goal at each HUD refresh, in rooms with a chest.
 * RefreshHud decides whether an arrow is due at all; ObjArrow then picks one target from the match
 * state, the own hero's predicted carrying and the chest's state.
 */
#include "realtime/hud/chest_arrow.hpp"

#include "launch/option.hpp"
#include "realtime/hud/chest_match_hud.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/marks/objective_arrow.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/floor.hpp"

namespace Orvessa::Keepwright {
namespace {

/// An arrow leads to the chest, its carrier or home.
constexpr OnUnlessZero LeadsTheWay{"-zarnmparrow"};

}  // namespace

void MpChestArrow::RefreshHud() {
    const bool hasChest = !lab.fightsMonsters && !lab.Find<MpHud>()->modeWritesLines;
    if (hasChest && lab.link.joined && !lab.hero.myDead && LeadsTheWay()) {
        ObjArrow();
    }
}

void MpChestArrow::ObjArrow() const {
    const std::optional<ChestMatchState>& match = lab.Find<MpChestMatchHud>()->ta;
    // Compares phases by their order, so SWAPPING and all values above it show no arrow.
    if (match && match->taPhase >= ChestMatchState::SWAPPING) {
        return;
    }
    MpObjectiveArrow& arrow = *lab.Find<MpObjectiveArrow>();
    const RoomObjective& chest = lab.entities.objective;
    // Carrying comes first: the way home matters more than where the chest is reported to be.
    if (lab.hero.pred.carry) {
        arrow.ObjArrowAt(InRoom(lab.HomeOf(lab.link.myTeam)), "VỀ CỜ");
    } else if (chest.state == MpCodes::CHEST_LIES) {
        const bool defends = match && match->taAtt != lab.link.myTeam;
        arrow.ObjArrowAt({chest.x, 0.0f, chest.z}, defends ? "GIỮ KHO" : "RƯƠNG");
    } else if (const Ent* carrier = lab.entities.Find(chest.carrier);
               chest.state == MpCodes::CHEST_CARRIED && carrier != nullptr &&
               carrier->ent != lab.link.myEnt) {
        arrow.ObjArrowAt(carrier->vis, carrier->team == lab.link.myTeam ? "HỘ TỐNG" : "CHẶN");
    }
}

}  // namespace Orvessa::Keepwright
