#pragma once

namespace Orvessa::Keepwright::Skills {

/// The order in which effects take their steps; most are `Skill`. Quads move after the palms, so
/// that a palm's own never lag behind it.
enum class TickGroup { Palm, Dragon, Stance, Meteor, Bell, Skill, Aura };

}  // namespace Orvessa::Keepwright::Skills
