// Lets a damage number wait for the blow that causes it.
#pragma once

#include "effects/hooks.hpp"
#include "stage/hero_figure.hpp"

namespace Orvessa::Keepwright::ZARN_TLSkillFx {

/// False when nothing was kept: the caller then acts at once.
inline bool Defer(const std::function<void()>& action) {
    return Hero() && EffectHooks::deferToContact(action);
}

}  // namespace Orvessa::Keepwright::ZARN_TLSkillFx
