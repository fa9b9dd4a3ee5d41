// How far each element has got at one building or tree.
#pragma once

#include "engine/math/vectors.hpp"
#include "world3d/impact.hpp"

namespace Orvessa::Keepwright::Skills {

/// What stands there.
enum class SceneryKind { Stone, Wood, Tree };

/// Each level runs from 0 to 1, and fades by itself.
struct WrLevels {
    /// A blow of that weight.
    void WrApplyElement(WorldImpact::El element, float weight, SceneryKind kind);
    /// Fire would raise steam.
    bool IsDamp() const { return frost > 0.1f || wet > 0.2f; }
    /// The building's damage keeps so many cracks open.
    void CrackAtLeast(float level);
    /// True when a drop falls from melting frost.
    bool Fade(float seconds);

    /// As the town's shaders take them: frost, poison, wetness or (below 0) dust, and cracks.
    Vec4 React() const { return {frost, poison, dust > wet ? -dust : wet, crack}; }

    float scorch = 0;
    float frost = 0;
    float poison = 0;
    float wet = 0;
    float crack = 0;
    float dust = 0;

    float frostHold = 0;  ///< seconds until the frost begins to melt
    float tHit = 0;       ///< seconds since the last blow
    float crackHp = 0;    ///< what damage keeps open

private:
    bool Melt(float seconds);
};

}  // namespace Orvessa::Keepwright::Skills
