// Whom the player's hero and its foes can aim at. It goes by the places in which entities are
// drawn, so that what the player sees is what is aimed at.
#pragma once

#include <map>
#include <optional>

#include "realtime/entities/entity.hpp"

namespace Orvessa::Keepwright::MpTargeting {

using Ents = std::map<int, Ent>;

// Null when nobody of another team lives. The dead count only for `NearestTo`.

const Ent* NearestEnemy(const Ents& ents, int team, Vec3 from);
/// For an entity that may not be the player's own.
const Ent* NearestTo2(const Ents& ents, const Ent& entity);

/// The way to the nearest enemy; zero when it is 6 m away or more.
Vec3 NearestEnemyDir(const Ents& ents, int team, Vec3 from);
Vec3 NearestTo(const Ents& ents, const Ent& entity);
/// 1e9 without an enemy.
float NearestEnemyVisDist(const Ents& ents, int team, Vec3 from);

/// How far off a target can be for a skill of the slot to be aimed at it.
float AimReachOf(int slot);
/// What a skill of the slot is aimed at when the player does not aim it.
std::optional<Vec3> SkillTarget(const Ents& ents, int team, int slot, Vec3 from);
/// Whether something `fired` from there would strike now.
bool ViewHit(const Ents& ents, int team, int fired, Vec3 from, int degrees);

}  // namespace Orvessa::Keepwright::MpTargeting
