/*
 * Holds the one battle on show in file-level state, which the screen writes and the rest of the
 * game reads. ShowBattle stores it and raises battleShown, AddUnit and SetHeroNode fill in figures
 * as they appear, and CloseBattle clears all of it.
 */
#include "stage/battle_on_show.hpp"

#include <algorithm>
#include <utility>

#include "stage/fight_end.hpp"

namespace Orvessa::Keepwright::Stage {
namespace {

BattleShow current;
std::vector<BattlePiece> units;
Handle<Node> hero;
bool isOnShow = false;
int serial = 0;

template <class Key>
Handle<Node> NodeWith(const std::vector<BattlePiece>& pieces, Key BattlePiece::* field, Key key) {
    const auto piece = std::ranges::find(pieces, key, field);
    return piece == pieces.end() ? Handle<Node>() : piece->node;
}

}  // namespace

void ShowBattle(BattleShow show) {
    // Must come before BeginFight: an EndFight after it would mark this frame's new effects as
    // left behind, and EndWithFight would destroy them at once.
    CloseBattle();
    BeginFight();
    current = std::move(show);
    isOnShow = true;
    ++serial;
    battleShown.Raise();
}

void CloseBattle() {
    // Lowered before the signal, so a listener that closes the battle again does not raise it
    // twice.
    const bool wasOnShow = std::exchange(isOnShow, false);
    if (wasOnShow) {
        battleClosed.Raise();
    }
    current = {};
    units.clear();
    hero = {};
    if (wasOnShow) {
        // Comes last, so listeners of fightEnded no longer find the old battle here.
        EndFight();
    }
}

void AddUnit(const BattlePiece& unit) {
    // Also drops units whose nodes are gone, which keeps the list from growing through a long
    // fight.
    std::erase_if(units, [&](const BattlePiece& old) { return old.id == unit.id || !old.node; });
    units.push_back(unit);
}

void SetHeroNode(Handle<Node> node) {
    hero = node;
}

const std::shared_ptr<Battle>& RunningBattle() {
    return current.battle;
}

std::shared_ptr<Battle> LiveBattle() {
    return current.isReplay ? nullptr : current.battle;
}

bool IsReplay() {
    return current.isReplay;
}

bool IsOwnTown() {
    return current.isOwnTown;
}

int battleSerial() {
    return serial;
}

Vec3 SimToWorld(Sim::BattleVector2 point) {
    return current.simToWorld ? current.simToWorld(point) : Vec3(0.0f);
}

const Sim::Unit* HeroUnit() {
    const int index = current.battle ? current.battle->ZarnHeroIndex() : -1;
    return index < 0 ? nullptr : &current.battle->_units[index];
}

Handle<Node> HeroNode() {
    return hero;
}

const std::vector<BattlePiece>& Units() {
    return units;
}

const std::vector<BattlePiece>& Buildings() {
    return current.buildings;
}

Handle<Node> UnitNode(std::int64_t id) {
    return NodeWith(units, &BattlePiece::id, id);
}

Handle<Node> UnitNodeAt(int index) {
    return NodeWith(units, &BattlePiece::index, index);
}

Handle<Node> BuildingNode(std::int64_t id) {
    return NodeWith(current.buildings, &BattlePiece::id, id);
}

Handle<Node> BuildingNodeAt(int index) {
    return NodeWith(current.buildings, &BattlePiece::index, index);
}

}  // namespace Orvessa::Keepwright::Stage
