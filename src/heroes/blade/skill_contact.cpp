/*
 * Chooses the times anew at each call: NATIVE outranks NIGHT, and night model "3" differs from
 * other night models only in SK_C.
 */
#include "heroes/blade/skill_contact.hpp"

#include "heroes/figure/hero_switches.hpp"

namespace Orvessa::Keepwright {

std::array<float, 3> SK_CONTACT() {
    if (HeroSwitches::NATIVE()) {
        return {0.625f, 0.625f, 0.625f};
    }
    if (HeroSwitches::NIGHT()) {
        const bool isQuick = HeroSwitches::NightModel() == "3";
        return {0.9f, 1.2333333f, isQuick ? 0.43333334f : 0.93333334f};
    }
    return {1.2f, 1.6666666f, 0.93333334f};
}

}  // namespace Orvessa::Keepwright
