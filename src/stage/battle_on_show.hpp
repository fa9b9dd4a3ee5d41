// The battle that the player watches, live or replayed, and where its pieces stand in the scene.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "core/signal.hpp"
#include "engine/scene/node.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright::Stage {

/// The scene node of one simulated unit or building.
struct BattlePiece {
    std::int64_t id = 0;  ///< its database id
    int index = -1;       ///< in the simulation's `_units` or `_buildings`
    Handle<Node> node;    ///< may have been destroyed
};

struct BattleShow {
    /// Null for a town that is only looked at: its buildings can still be listed.
    std::shared_ptr<Battle> battle;
    bool isReplay = false;
    bool isOwnTown = false;  ///< the player's, who knows each house of it
    /// Maps a point of the simulation, border included, into the 2D world.
    std::function<Vec3(Sim::BattleVector2)> simToWorld{};
    std::vector<BattlePiece> buildings{};
};

// ---- For the battle screen and the replay viewer

/// Closes what was on show, then raises `battleShown`.
void ShowBattle(BattleShow show);
/// Raises `battleClosed`, forgets every piece and ends the fight. Harmless when nothing is on show.
void CloseBattle();
/// Lists a unit that has been put on the field, in place of any other of that id.
void AddUnit(const BattlePiece& unit);
void SetHeroNode(Handle<Node> node);

// ---- For everyone

/// Null when there is none. Keep a copy, or a weak one, across frames; never a reference.
const std::shared_ptr<Battle>& RunningBattle();
/// The running battle; null also when it is a replay.
std::shared_ptr<Battle> LiveBattle();
bool IsReplay();
/// The battle is fought for the player's own town.
bool IsOwnTown();
/// Counts the battles shown, so that what belongs to an earlier one can be told apart.
int battleSerial();
/// The origin while nothing is on show.
Vec3 SimToWorld(Sim::BattleVector2 point);

/// The attacker's hero, dead or alive; null before it is deployed. Valid until the next step.
const Sim::Unit* HeroUnit();
Handle<Node> HeroNode();

const std::vector<BattlePiece>& Units();
const std::vector<BattlePiece>& Buildings();
// By database id, or by index in the simulation. Empty for what is unknown or destroyed.
Handle<Node> UnitNode(std::int64_t id);
Handle<Node> UnitNodeAt(int index);
Handle<Node> BuildingNode(std::int64_t id);
Handle<Node> BuildingNodeAt(int index);

/// Raised once the battle can be read here.
inline Signal<> battleShown;
/// Raised while it can still be read, just before it is forgotten.
inline Signal<> battleClosed;

}  // namespace Orvessa::Keepwright::Stage
