// The beat of the rooms.
#pragma once

#include "core/numbers.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright::Server {

constexpr int ToTicks(double seconds) {
    return ToInt(seconds / ZarnMpCore::DT);
}

}  // namespace Orvessa::Keepwright::Server
