#pragma once

#include "core/hook.hpp"
#include "data/kinds.hpp"
#include "engine/math/vectors.hpp"

/// What `services` asks of code that it cannot name.
namespace Orvessa::Keepwright::ServicesHooks {

/// The name that an added kind of building has in every language; empty for the others.
inline Hook<std::string(Data::BuildingID)> addedBuildingName{"services.addedBuildingName"};

/// Reflected damage, at points of the 2D view: a glint where it bounced off, and a pulse where it
/// struck.
inline Hook<void(Vec3 at)> showReflectGlint{"services.showReflectGlint"};
inline Hook<void(Vec3 at, float delay)> showReflectPulse{"services.showReflectPulse"};
/// Its floating number.
inline Hook<void(Vec3 at, float amount)> showReflectedDamage{"services.showReflectedDamage"};

/// Zooms the base camera in until half its view is at most that high.
inline Hook<void(float zoom)> capCameraZoom{"services.capCameraZoom"};
/// The code of the player's sect; empty without one.
inline Hook<std::string()> heroSectCode{"services.heroSectCode"};
/// How many civilians walk the town.
inline Hook<int()> civilianCount{"services.civilianCount"};

}  // namespace Orvessa::Keepwright::ServicesHooks
