// What the rooms ask of code above them.
#pragma once

#include <vector>

#include "core/hook.hpp"
#include "net/wire/packet.hpp"
#include "skills/voz_eved/dragon/dragons.hpp"

namespace Orvessa::Keepwright {

struct SwordRain {
    Handle<ZARN_Char3D> hero{};
    std::vector<Skills::FanTarget> targets{};
    float radius = 0;  ///< in metres of the 3D world
};

namespace RealtimeHooks {

/// The great sword rain of the sect VD, on many targets.
inline Hook<void(const SwordRain&)> rainSwords{"realtime.rainSwords"};

/// The state of the 10v10 queues, as the server tells it: `PARTY`, read up to its fields.
inline Hook<void(Packet&)> battlefieldQueue{"realtime.battlefieldQueue"};
inline Hook<void(Packet&)> warQueue{"realtime.warQueue"};

}  // namespace RealtimeHooks
}  // namespace Orvessa::Keepwright
