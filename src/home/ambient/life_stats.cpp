/*
 * Formats the town's vegetation count and six static counters into one report line, matching
 * arguments to placeholders by position.
 */
#include "home/ambient/life_stats.hpp"

#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {

std::string ZARN_LifeStats::Describe() {
    return fmt::format(
        "cay 3D {} | co {} | khoi {} | dan an com {} | dan nghi/lau mo hoi {} | dao cu {} | chim "
        "{}",
        ZARN_W3DCity::Current().counts.StatVeg, Flags, Smokes, Eaters, Resters, Props, Birds);
}

}  // namespace Orvessa::Keepwright
