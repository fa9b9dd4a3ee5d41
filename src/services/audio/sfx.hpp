#pragma once

#include <string>

#include "engine/math/vectors.hpp"
#include "services/audio/event_rules.hpp"

namespace Orvessa::Keepwright {

/// The short ways to make a sound. Each is silent when its player is absent or switched off.
class ZARN_Sfx {
public:
    /// An interface sound, unless the set played less than `minGap` seconds ago.
    static void Ui(const std::string& set, float volume, float minGap);
    /// At a point of the 2D view.
    static void At2D(const std::string& set, Vec3 at, ZarnPrio priority, float volume,
                     float delay = 0);
    /// At a point of the 3D world.
    static void At3D(const std::string& set, Vec3 at, ZarnPrio priority, float volume,
                     float delay = 0);
};

}  // namespace Orvessa::Keepwright
