// Who can be struck, where, and what it does.
#pragma once

#include "server/war/simulation/war.hpp"

namespace Orvessa::Keepwright::Server::Kharu {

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

}  // namespace Orvessa::Keepwright::Server::Kharu
