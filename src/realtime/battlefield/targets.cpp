/*
 * Offers the enemy's soldiers and standing structures as targets for the own hero: AddTargets
 * walks the two maps of the match and turns each entry of another team into an MpTarget through
 * one of the TargetOf overloads.
 */
#include "realtime/battlefield/targets.hpp"

#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/names.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/floor.hpp"

namespace Orvessa::Keepwright {
namespace {

std::string_view NameOf(const BfN& npc) {
    return npc.kind == BfCodes::BK_GEN    ? "ĐẠI TƯỚNG"
           : npc.kind == BfCodes::BK_CART ? "XE LƯƠNG"
                                          : "LÍNH";
}

MpTarget TargetOf(const BfN& npc) {
    constexpr float kReach = 2.0f;
    constexpr float kReachOfGeneral = 2.6f;  // he is tall and broad
    // Soldiers count from CODE_NPC and structures from CODE_BLD, so that an equal id in both maps
    // doesn't give the same code.
    return {.code = BfCodes::CODE_NPC + npc.id,
            .at = npc.vis,
            .reach = npc.kind == BfCodes::BK_GEN ? kReachOfGeneral : kReach,
            .name = NameOf(npc)};
}

/// A locked one can be chosen, so that the player learns why it takes no harm.
MpTarget TargetOf(const BfB& structure) {
    // Sight drops to 0 while a structure can't be attacked, but it stays in the list.
    constexpr float kSight = 9.0f;
    return {.code = BfCodes::CODE_BLD + structure.id,
            .kind = MpTarget::Structure,
            .at = InRoom(structure.place),
            .radius = structure.r,
            .sight = structure.attackable ? kSight : 0.0f,
            .markWidth = 4.2f,
            .name = BfBldName(structure)};
}

}  // namespace

void MpBattlefieldTargets::AddTargets(std::vector<MpTarget>& targets) {
    const BfMatch& match = lab.Find<MpBattlefield>()->match;
    for (const auto& [id, npc] : match.bfN) {
        if (npc.team != lab.link.myTeam) {
            targets.push_back(TargetOf(npc));
        }
    }
    for (const auto& [id, structure] : match.bfB) {
        // Fallen structures can still be in the map, so they are passed over here by their flag.
        if (structure.team != lab.link.myTeam && !structure.dead) {
            targets.push_back(TargetOf(structure));
        }
    }
}

}  // namespace Orvessa::Keepwright
