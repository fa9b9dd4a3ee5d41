// What a raid asks of the combat feedback and the 3D town.
#pragma once

#include <optional>
#include <string>

#include "base/building/building.hpp"
#include "core/hook.hpp"
#include "data/kinds.hpp"
#include "engine/render/sprite_renderer.hpp"

namespace Orvessa::Keepwright::RaidFeedback {

// The handle type that dressShot returns: an abstract component, so code that fires the hook can
// drive a shot's look through Tick and Detach without knowing the concrete class.
class Dressing : public Component {
public:
    virtual void Tick(Vec3 heading, int order) = 0;
    virtual void Detach(Vec3 at) = 0;
};

inline Hook<void(Handle<Building>, bool, float)> hitStatus{"battle.hitStatus"};
// Answers only yes or no, unlike dressShot, so the caller gets nothing to tick or detach.
inline Hook<bool(Handle<Node>, Handle<SpriteRenderer>)> dressOrb{"battle.dressOrb"};
inline Hook<Handle<Dressing>(Handle<Node>, Data::UnitID, Handle<SpriteRenderer>)> dressShot{
    "battle.dressShot"};
inline Hook<void(Vec3, float)> ignite{"battle.ignite"};
inline Hook<void(Vec3, float)> douse{"battle.douse"};
inline Hook<bool(Int2)> hasSiteAt{"battle.hasSiteAt"};

}  // namespace Orvessa::Keepwright::RaidFeedback
