// What the scenes of several skills share.
#pragma once

#include "devtools/effect_lab/skill_scripts.hpp"
#include "effects/vfx.hpp"

namespace Orvessa::Keepwright {

/// Starts the recording of a take, in seconds of game time.
void Film(Lab& lab, const LabTake& take, float seconds);

/// Missiles of the older form, side by side.
struct LabVolley {
    std::string_view visual;
    float pixelsPerFrame = 0;
    int count = 1;
    float apart = 0;  ///< in characters' heights
};

/// Sends them off, and gives the seconds that they fly.
float Shoot(Lab& lab, const LabVolley& volley, Vec3 from, Vec3 to);

/// The hit of the older form, on a place.
void Land(Lab& lab, std::string_view visual, Vec3 at);

/// The colours of the older form for what befalls a target.
namespace LabTints {
inline constexpr Color GREEN3{0.55f, 1, 0.55f};  // poison
inline constexpr Color CYAN{0.55f, 1, 1};        // cold, and a struck area
inline constexpr Color GOLD{1, 0.9f, 0.45f};     // burns
}  // namespace LabTints

using LabTargets = std::vector<Handle<ZARN_VfxHost>>;

/// Colours them for some seconds of game time.
Steps TintFor(LabTargets targets, Color color, float seconds);

}  // namespace Orvessa::Keepwright
