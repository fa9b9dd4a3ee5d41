/*
 * Plays out on screen what the simulation reports of a defending building: its attack, its being
 * hit and its fall. The building's `ZARN_GuardSkin` leads to the figure, which may be a 3D body or
 * a flat sprite on the `ds` node; a building without a skin gets only the effects that need none.
 * Attacks also feed the battle's tally.
 */
#include "battle/presentation/building_reactions.hpp"

#include "battle/presentation/battle_sounds.hpp"
#include "battle/presentation/hooks.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "battle/presentation/unit_figures.hpp"
#include "figures/hits/hit_mat.hpp"
#include "figures/troops/npc_3d.hpp"
#include "heroes/blade/building_contact.hpp"
#include "stage/battle_on_show.hpp"
#include "ui/toast.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::BuildingReactions {
namespace {

constexpr Color kMasterDownInk{1, 0.8f, 0.4f, 1};

}  // namespace

void OnBuildingAttack(Handle<Building> attacker, Handle<BattleUnit> target) {
    // Comes before the skin is looked up, so that buildings without one are heard too.
    BattleSounds::BuildingAttack(*attacker, target);
    const Handle<ZARN_GuardSkin> skin = attacker->GetNode()->Get<ZARN_GuardSkin>();
    if (!skin) {
        return;
    }
    BattleTally& tally = ZARN_SliceBattle::tally;
    ++(skin->IsMaster() ? tally.masterAttacks : tally.guardAttacks);
    // With the target gone, the figure aims one unit below its own place.
    skin->Attack(target ? target->GetNode()->Position() : attacker->GetNode()->Position() - kUp);
    if (target && target->GetNode() == Stage::HeroNode() && !Stage::IsReplay()) {
        RaidLayers::probeHeroAttacked(attacker);
    }
}

void OnBuildingDamaged(Handle<Building> building) {
    // A recent blade contact on this building suppresses the general hit effect; the figure
    // flinches either way.
    if (!BuildingContact::RecentBladeContact(building->databaseID)) {
        ZARN_HitMat::BuildingHit(building);
    }
    if (const Handle<ZARN_GuardSkin> skin = building->GetNode()->Get<ZARN_GuardSkin>()) {
        if (const auto figure = skin->ds->GetNode()->Get<ZARN_Npc3D>()) {
            figure->Hit();
        }
    }
}

void OnBuildingDestroyed(Handle<Building> building) {
    const Handle<ZARN_GuardSkin> skin = building->GetNode()->Get<ZARN_GuardSkin>();
    if (!skin) {
        return;
    }
    const Handle<Node> body = skin->ds;
    if (const auto figure = body->Get<ZARN_Npc3D>()) {
        // The corpse is made from the figure, so this must come before hiding it.
        ZARN_Npc3D::SpawnCorpse(figure);
        // The sprite's death is played only when there is neither a 3D body nor a 3D world on
        // show.
        figure->Hide();
    } else if (!ZARN_World3D::Shown()) {
        UnitFigures::SpawnDeath(skin->visual, body->Position(), skin->Dir(), skin->scaleMul);
    }
    const Data::Building& record = building->data();
    if (record.zarnTag == Data::BuildingTag::kDefendingMaster) {
        const std::string who =
            record.zarnOwner.empty() ? "CHƯỞNG MÔN PHÒNG THỦ" : "NHÂN VẬT CHỦ THÀNH";
        Announce(who + " ĐÃ BỊ HẠ", kMasterDownInk);
        // The skin goes with the building's node, so the shared handle is emptied here.
        ZARN_SliceBattle::masterSkin = {};
    }
}

}  // namespace Orvessa::Keepwright::BuildingReactions
