// Whom a hero's skill can be aimed at, heroes and others alike.
#pragma once

#include <optional>
#include <vector>

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright::MpFoes {

/// The living foes that are no heroes come first.
std::vector<MpTarget> Foes(ZARN_MpLab& lab, const Ent& hero);

/// Those within a radius of a point, the nearest first.
std::vector<MpTarget> Within(std::vector<MpTarget> foes, Vec3 at, float radius);

/// Their middle; nothing for nobody.
std::optional<Vec3> MiddleOf(const std::vector<MpTarget>& foes);

/// Where the hero has just walked to, of length 1; nothing when it stands: when the last two
/// snapshots are no farther apart than that many metres.
std::optional<Vec3> WalksToward(const Ent& hero, float stands = 0.001f);

/// Where an act goes that has no target: to a monster within reach, or straight ahead of a walking
/// hero.
std::optional<Vec3> FreeAim(ZARN_MpLab& lab, const Ent& hero, float range);

}  // namespace Orvessa::Keepwright::MpFoes
