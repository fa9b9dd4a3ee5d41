/*
 * Logs what a town's defending hero does in a battle. The constructor finds his building by its
 * tag and keeps its index; Tick then compares his position, health and target with those of the
 * previous frame and logs the changes. LogSummary reports the totals gathered on the way. The
 * object has to be created once the battle exists, since the search is not repeated.
 */
#include "autopilot/scenarios/game_loop/defender_watch.hpp"

#include "autopilot/steps/battle_probes.hpp"
#include "data/constants.hpp"

namespace Orvessa::Keepwright {
namespace {

std::string Tenths(float value) {
    return Format::Number(value, "0.0");
}

std::string KindOfUnit(const Battle& battle, int unit) {
    return InRange(unit, battle._units) ? Data::ToString(battle._units[unit].unit.id) : "?";
}

}  // namespace

DefenderWatch::DefenderWatch(Autopilot& run) : run_(run) {
    const auto battle = Probe::Sim();
    // Ends at the first match; buildings without the tag leave the index at -1.
    for (int i = 0; battle && index_ < 0 && i < Count(battle->_buildings); ++i) {
        const Data::Building& record = battle->_buildings[i].building;
        index_ = record.zarnTag == Data::BuildingTag::kDefendingMaster ? i : -1;
    }
    const Battle::Building* defender = Defender();
    if (defender == nullptr) {
        run_.L("nhan vat thu trong tran: khong");
        return;
    }
    lastHealth_ = defender->health;
    run_.L("nhan vat thu trong tran: co (leash {}, toc {})",
           Format::Number(defender->building.zarnLeash),
           Format::Number(defender->building.zarnMoveSpeed));
}

const Battle::Building* DefenderWatch::Defender() const {
    const auto battle = Probe::Sim();
    // An index of -1 is out of range and gives null, which the constructor and Tick take as "no
    // defender".
    return battle && InRange(index_, battle->_buildings) ? &battle->_buildings[index_] : nullptr;
}

bool DefenderWatch::Tick(float elapsed) {
    constexpr float kStrayed = 1.5f;  // cells
    const Battle::Building* defender = Defender();
    if (defender == nullptr) {
        return false;
    }
    const float strayed =
        defender->worldCenterPosition.DistanceTo(defender->zarnHome) / Data::gridCellSize;
    // The maximum also grows after a defender's fall, while `leaves` asks for a living one.
    farthest_ = std::max(farthest_, strayed);
    const bool leaves = !hasMoved_ && strayed > kStrayed && defender->health > 0;
    if (leaves) {
        hasMoved_ = true;
        run_.L("NHAN VAT THU ROI CHO CANH {} o luc {}s | muc tieu {}", Tenths(strayed),
               Tenths(elapsed), defender->target);
    }
    if (defender->health > 0) {
        // Safe to dereference, as Defender() returned a building of this battle above.
        NoteTarget(*Probe::Sim(), *defender, strayed, elapsed);
    } else if (lastHealth_ > 0) {
        run_.L("NHAN VAT THU bi ha luc {}s", Tenths(elapsed));
    }
    lastHealth_ = defender->health;
    return leaves;
}

void DefenderWatch::NoteTarget(const Battle& battle, const Battle::Building& defender,
                               float strayed, float elapsed) {
    // Having no target is ignored and not remembered, so 4, -1, 7 counts as one change.
    if (defender.target < 0 || defender.target == lastTarget_) {
        return;
    }
    // The first pick comes while `lastTarget_` is -1 and adds nothing.
    retargets_ += lastTarget_ >= 0 ? 1 : 0;
    targets_.insert(defender.target);
    run_.L("NHAN VAT THU {} muc tieu -> #{} ({}) luc {}s | cach cho canh {} o",
           lastTarget_ >= 0 ? "DOI" : "CHON", defender.target, KindOfUnit(battle, defender.target),
           Tenths(elapsed), Tenths(strayed));
    lastTarget_ = defender.target;
}

void DefenderWatch::LogSummary() const {
    run_.L("NHAN VAT THU di xa cho canh toi da {} o | doi muc tieu {} lan | {} muc tieu khac nhau",
           Tenths(farthest_), retargets_, targets_.size());
}

}  // namespace Orvessa::Keepwright
