// What the combat HUD offers to the layers that draw a hero's skills. See docs/combat.md.
#pragma once

#include "core/hook.hpp"
#include "core/signal.hpp"
#include "data/hero_slot.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// A cast of the player's hero. Any of its nodes may be missing.
struct HeroCast {
    int slot = 0;
    Data::ZarnHeroSlot skill{};
    Handle<Node> figure{};
    Handle<Node> building{};
    Handle<Node> ally{};
    Vec3 origin{0};  ///< both in the 2D world
    Vec3 point{0};
};

/// Something that happened to a unit or a building; `kind` is a `Sim::HeroEvent`.
struct CombatEvent {
    int kind = 0;
    int index = 0;
    float value = 0;
};

namespace CombatHooks {

/// The place in both chains of the plain presentation, which takes all that is left to it.
inline constexpr int kPlainShow = 1000;
inline HookChain<const HeroCast&> showCast{"combat.showCast"};
inline HookChain<const CombatEvent&> showEvent{"combat.showEvent"};

/// For whoever counts them: a cast has been shown, and the cast of that slot has landed.
inline Signal<> castShown;
inline Signal<int> castLanded;

}  // namespace CombatHooks

}  // namespace Orvessa::Keepwright
