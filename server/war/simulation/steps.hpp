// What the files of the simulation, each with one concern, ask of each other.
#pragma once

#include "server/war/simulation/war.hpp"

namespace Orvessa::Keepwright::Server::Kharu {

// ---- Damage

/// Whether the target is still there to be struck.
bool IsGood(const War& war, const Target& target);
/// The point of the target that is nearest to a place.
MpPoint NearestPoint(const War& war, const Target& target, MpPoint from);

/// How the news name a village's hall.
int HallCodeOf(const War& war, int village);

Target SoldierAt(const War& war, int slot);

/// Who strikes. Only a general is named in the news; a tower belongs to no lord.
struct Striker {
    int team = 0;
    int lord = Squad::kNobody;
    int ent = 0;
};

void Hurt(War& war, const Target& target, float damage, const Striker& striker);
/// Hurts every enemy on foot near a place.
void HurtAround(War& war, MpPoint at, float reach, float damage, const Striker& striker);

/// Takes the fallen off the field.
void Bury(War& war);

// ---- Marching

/// Squads ask the `WayFinder` by their number. These are the names of others who do: a soldier that
/// has lost its squad's way, and a general.
constexpr int StragglerOf(int slot) {
    return -1 - slot;
}
constexpr int kFirstGeneral = 1 << 20;
constexpr int GeneralOf(int lord) {
    return kFirstGeneral + lord;
}

/// Sets out the men of a new squad side by side, as far as there is room.
void FormUp(War& war, int squad);

/// Takes a soldier off the field, and its errands with it.
void TakeOff(War& war, int slot);

/// Gives the ways that have been found to those who asked.
void TakeWays(War& war);

bool IsMarching(const War& war, const Squad& squad);

/// Has the squads of a lord that go to one place together keep the pace of the slowest, and wait
/// for those behind.
void KeepTogether(War& war, int lord);

/// Walks toward a place at some metres a second, along whatever is in the way. Gives the house that
/// stops it, if any does.
int Walk(const War& war, Soldier& soldier, float speed, MpPoint to, float seconds);

/// Goes on along the squad's way. Gives the wall that has to be broken first, if any.
int FollowWay(War& war, int slot, float seconds);

/// Has a squad look for the way to a place, or to some metres from it. Its order stays as it was.
void LookForAWay(War& war, int squad, MpPoint to, float near = 0.0f);

// ---- Tasks

/// Gives a squad a new order, whoever commands it: to attack there, or, if it `holds`, to stand
/// there.
void SendTo(War& war, int squad, MpPoint to, bool holds = false);

/// Whether a soldier is on its way out of a fight: it then turns round for nobody.
bool IsLeaving(const Squad& squad, const Soldier& soldier);

/// Whether a soldier who sees an enemy fights him, even if it has to go there.
bool GoesAfter(const War& war, const Squad& squad, const Soldier& soldier, const Target& enemy);

/// Whether somebody has left a fight and is so far from it that pursuers give up.
bool HasGotAway(const War& war, const Target& enemy);

/// Tells a squad what to do next, once it has come to its post or is rid of the enemy.
void FollowUp(const War& war, Squad& squad);

/// Has an idle squad join a comrade's fight, or return from there. If it needs neither, it is free
/// to take down houses, unless it is to stand where it is.
bool HelpsOrReturns(War& war, int squad);

// ---- Fighting

/// Blows and wounds become a thing of the past, also when the war is over.
void PassTime(Troops& troops, float seconds);

void MoveSoldiers(War& war, float seconds);

/// Metres at which a squad's men can strike.
float ReachOf(const Squad& squad);

// ---- Sieges

/// The enemy on foot who is nearest to a place, within some metres of it.
Target EnemyNear(const War& war, MpPoint place, int team, float reach, float blindReach = 0.0f);

/// Gives every idle squad a comrade's fight or the next house. A garrison defends its hall instead.
void LookForWork(War& war, float seconds);

void ShootFromTowers(War& war, float seconds);

// ---- Supply carts

/// Chooses where they drive, once the villages stand.
void PlanCarts(War& war);

void DriveCarts(War& war);

// ---- Lords without a person

inline bool IsAwaited(const War& war, int lord) {
    return war.seconds < war.lords[lord].awaitedUntil;
}

void CommandForBots(War& war);
/// Has every general that the computer plays go with its army, and at whoever is near.
void LeadGenerals(War& war);

}  // namespace Orvessa::Keepwright::Server::Kharu
