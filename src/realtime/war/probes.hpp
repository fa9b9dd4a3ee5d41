// What scenarios ask of a war, and how they play it. Without a room there is nothing, and nothing
// happens. The war must have begun.
#pragma once

#include <optional>
#include <string>

#include "engine/math/vectors.hpp"

/// Points are in metres of the map.
namespace Orvessa::Keepwright::KvProbes {

// ---- Armies

/// "2 dao: [Đạo 0 · Dự bị doi=3] [Đạo 1 · Hỗn hợp doi=2 CHON]"
std::string KvArmyDesc();
void KvTestSelectAll(bool on);
/// Selects only the first army, and halves it.
void KvTestSplitFirst();
/// Selects only the army of the first own squad.
void KvTestSelectFirst();
/// Opens the organiser, and moves so many squads of a kind from the reserve.
void KvTestOrg(int kind, int squads);
void KvTestOrgClose();

// ---- Orders

void KvTestCommand(Vec3 point);
/// False without an own squad.
bool KvTestOrderFirst(Vec3 point);
/// All armies go to what lies behind the nearest wall of an enemy, which is given.
std::optional<Vec3> KvTestAttackEnemyPlot();

// ---- Buying

int KvMineCount();
std::optional<Vec3> KvFirstMinePos();
/// Has the gold for it.
void KvTestBuy(int kind);
/// The shop of the first own building that trains troops.
void KvTestOpenBuyFirst();

// ---- The general and other heroes

void KvTestHeroGo(Vec3 point);
std::optional<Vec3> KvTestHeroPos();
/// The view goes beside an ally's hero; gives where he is.
std::optional<Vec3> KvTestViewProxyHero();
/// The view goes to a hero with a light figure, of the own side if there is one.
std::string KvTestCenterProxy();
/// How many heroes have a full figure, a light one, and none.
std::string KvProxyInfo();

// ---- What the player sees

/// How many villages and buildings stand there, and how many of those are damaged or gone:
/// "lang 20 nha 812 bi_thuong 14 sup 3"
std::string KvBldInfo();
/// The view goes to the nearest enemy squad, which is marked.
void KvTestAimNearestEnemy();
/// Fills the chat; `quick` opens the ready phrases.
void KvTestChat(bool quick);

}  // namespace Orvessa::Keepwright::KvProbes
