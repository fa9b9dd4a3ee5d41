#include "skills/nga_mi/palm_numbers.hpp"

#include "engine/scene/time.hpp"
#include "heroes/figure/hero_models.hpp"
#include "skills/particles/particle_files.hpp"
#include "stage/runner.hpp"

namespace Orvessa::Keepwright::PalmNumbers {
namespace {

constexpr float kContact = 0.8666667f;  // seconds after the cast

float contactAt = -9;  ///< of the last palm, in game time
/// The simulation strikes a moment before the hero lets the palm go.
HeldNumbers early;

/// The runner drops what waits when the battle closes.
void ShowAfter(float seconds, const HeldNumbers::Show& show) {
    ZARN_TLSkillFx::Runner::After(seconds, show);
}

bool Offer(const HeroNumber& number) {
    constexpr float kNow = 0.01f;
    if (!number.isSkill || !ZARN_Char3D::NmMotion2()) {
        return false;
    }
    const float wait = contactAt - Time::Now();
    if (wait > kNow && wait <= kContact) {
        ShowAfter(wait, number.show);
        return true;
    }
    const bool isEarly = number.skillId == kPalm && ZARN_EfkNC::On("nm96");
    if (isEarly) {
        early.Hold(number.show);
    }
    return isEarly;
}

/// Shows the numbers whose palm does not come.
void ShowOverdue() {
    constexpr float kLongestWait = 0.4f;
    if (early.OldestAge() > kLongestWait) {
        early.Release([](const HeldNumbers::Show& show, float /*held*/) { show(); });
    }
}

}  // namespace

void PalmStarted() {
    contactAt = Time::Now() + kContact;
    early.Release([](const HeldNumbers::Show& show, float /*held*/) { ShowAfter(kContact, show); });
}

NumberHolder Holder() {
    return {.offer = Offer, .tick = ShowOverdue, .clear = [] { early.Clear(); }};
}

}  // namespace Orvessa::Keepwright::PalmNumbers
