// Whom the heroes of a room can aim at.
#pragma once

#include <functional>
#include <map>
#include <optional>
#include <span>
#include <vector>

#include "realtime/entities/entity.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// The heroes among them. It goes by the places in which they are drawn, so that what the player
/// sees is what is aimed at.
namespace MpTargeting {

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

/// Where an act goes. `toEnemy` is the way to the nearest. A dash, a skill that strikes along a
/// line and an act without an enemy go where the hero faces.
Vec3 WayOf(int fired, int degrees, Vec3 toEnemy);

/// How the stick is pushed to walk to a place, and not past it in a frame of that many seconds.
Vec2 StickTo(MpPoint own, MpPoint place, float frameSeconds);

/// How far off a target can be for a skill of the slot to be aimed at it.
float AimReachOf(int slot);
/// Whether something `fired` from there would strike now.
bool ViewHit(const Ents& ents, int team, int fired, Vec3 from, int degrees);

}  // namespace MpTargeting

/// Which of the targets the own hero aims at, and which one a tap means.
namespace MpTargetChoice {

/// A hero within sight before a creature, and that before a structure; of a kind, the nearest. Null
/// when nothing is near enough.
const MpTarget* Nearest(std::span<const MpTarget> targets, Vec3 from);

/// How far from its middle a blow strikes it.
float ReachOf(const MpTarget& target);
/// A blow from so far away strikes it.
bool IsInReach(const MpTarget& target, float distance);
/// Where a hero who comes from there strikes it.
MpPoint PlaceBefore(const MpTarget& target, MpPoint hero);

/// Those for whom the hero need not leave its post: none is farther from it, or from the hero, than
/// `chase`. One who stands before the hero is always among them.
std::vector<MpTarget> NearPost(std::vector<MpTarget> targets, MpPoint hero, MpPoint post);

/// The nearest of any kind whose edge is within reach. Null when there is none.
const MpTarget* NearestOfAll(std::span<const MpTarget> targets, Vec3 from, float reach);

/// The target under a tap, or null. `screenOf` gives the screen's point so many metres above a
/// place of the room, with a z below 0 behind the camera. The tap lies on the name or the health
/// bar of `labelled`, a code, and means him unless it is in the middle of somebody else.
using ScreenOf = std::function<Vec3(Vec3 at, float up)>;
const MpTarget* Picked(std::span<const MpTarget> targets, Vec2 tap, float screenHeight,
                       const ScreenOf& screenOf, int labelled = MpTargetCode::kNone);

}  // namespace MpTargetChoice

/// Whom a hero's skill can be aimed at, heroes and others alike.
namespace MpFoes {

/// The living foes that are no heroes come first.
std::vector<MpTarget> Foes(ZARN_MpLab& lab, const Ent& hero);

/// The foes within a radius of a point, the nearest first.
std::vector<MpTarget> Within(std::vector<MpTarget> foes, Vec3 at, float radius);

/// The middle of the foes; nothing for nobody.
std::optional<Vec3> MiddleOf(const std::vector<MpTarget>& foes);

/// Where the hero has just walked to, of length 1; nothing when it stands: when the last two
/// snapshots are no farther apart than that many metres.
std::optional<Vec3> WalksToward(const Ent& hero, float stands = 0.001f);

/// Where an act goes that has no target: to a monster within reach, or else the way that is `told`,
/// or straight ahead of a walking hero.
std::optional<Vec3> FreeAim(ZARN_MpLab& lab, const Ent& hero, float range, Vec3 told = Vec3(0.0f));

}  // namespace MpFoes

}  // namespace Orvessa::Keepwright
