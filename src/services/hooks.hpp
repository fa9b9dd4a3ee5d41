#pragma once

#include "core/hook.hpp"
#include "data/kinds.hpp"
#include "engine/math/vectors.hpp"

/// What `services` asks of code that it cannot name.
namespace Orvessa::Keepwright::ServicesHooks {

/// The name that an added kind of building has in every language; empty for the others.
inline Hook<std::string(Data::BuildingID)> addedBuildingName{"services.addedBuildingName"};

/// The golden flash of reflected damage, at a point of the 2D view.
struct ReflectGlint {
    Vec3 at;
    float startSize;
    float endSize;
    float life;
    float alpha;
    float delay = 0;
};
inline Hook<void(const ReflectGlint&)> showReflectGlint{"services.showReflectGlint"};
/// Its floating number.
inline Hook<void(Vec3 at, float amount)> showReflectedDamage{"services.showReflectedDamage"};

/// Zooms the base camera in until half its view is at most that high.
inline Hook<void(float zoom)> capCameraZoom{"services.capCameraZoom"};
/// The code of the player's sect; empty without one.
inline Hook<std::string()> heroSectCode{"services.heroSectCode"};
/// How many civilians walk the town.
inline Hook<int()> civilianCount{"services.civilianCount"};

}  // namespace Orvessa::Keepwright::ServicesHooks
