/*
 * Plants a side's flag, red for the foe's.
 */
#include "realtime/battlefield/scene/props.hpp"

#include "home/ambient/flags.hpp"

namespace Orvessa::Keepwright {

Handle<Node> AddBfFlag(Handle<Node> root, const BfFlag& flag) {
    const Handle<Node> pole = MpKit::BfLife(
        root, {.asset = "W_FLAG_A", .height = flag.height, .at = flag.at, .yaw = flag.yaw});
    if (pole) {
        // The phase comes from the place, so a flag built again there gets the same one.
        const float phase = std::fmod(std::abs(flag.at.x + flag.at.z), 2 * kPi);
        Flags::Paint(pole, /*isRed=*/!flag.isOwn, phase);
    }
    return pole;
}

}  // namespace Orvessa::Keepwright
