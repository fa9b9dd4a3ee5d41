// What the rooms ask of code above them.
#pragma once

#include "core/hook.hpp"
#include "net/wire/packet.hpp"

namespace Orvessa::Keepwright {

namespace RealtimeHooks {

/// The state of the 10v10 queues, as the server tells it: `PARTY`, read up to its fields.
inline Hook<void(Packet&)> battlefieldQueue{"realtime.battlefieldQueue"};
inline Hook<void(Packet&)> warQueue{"realtime.warQueue"};

}  // namespace RealtimeHooks
}  // namespace Orvessa::Keepwright
