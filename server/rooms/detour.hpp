// Gets a bot away from where it does not get on.
#pragma once

#include <optional>

#include "core/random.hpp"
#include "sim/rooms/mp_point.hpp"

namespace Orvessa::Keepwright::Server {

class Detour {
public:
    /// Where to walk instead for a while. Ask it in every tick in which the bot means to walk.
    std::optional<MpPoint> Way(Random& random, MpPoint place);

private:
    MpPoint checkedPlace_;  ///< where it was when it last looked whether it gets on
    int checkTicks_ = 0;
    int ticks_ = 0;  ///< that the detour still lasts
    MpPoint way_;
};

}  // namespace Orvessa::Keepwright::Server
