/*
 * Turns an effect's bursts and rates into birth times, each a share of the current step. `Advance`
 * cuts the step wherever the duration runs out, and `time_` and `owed_` carry the position and the
 * unborn fraction into the next piece or step. `Start` clears both.
 */
#include "engine/particles/emission_clock.hpp"

namespace Orvessa {
namespace {

constexpr float kShortestDuration = 0.01f;

int CountOf(const Burst& burst, Random& random) {
    return burst.extra > 0 ? burst.count + random.Range(0, burst.extra + 1) : burst.count;
}

}  // namespace

void EmissionClock::Start() {
    running_ = true;
    time_ = 0;
    owed_ = 0;
}

void EmissionClock::Advance(const ParticleEffect& effect, float seconds, float distance,
                            Random& random, std::vector<float>& due) {
    const Emission& emission = effect.emission;
    const float duration = std::max(effect.duration, kShortestDuration);
    const float rate =
        std::max(emission.perSecond + emission.perDistance * distance / seconds, 0.f);
    const auto add = [&](float atSecond) { due.push_back(atSecond / seconds); };

    // One pass for each run of the duration that the step touches.
    for (float left = seconds; running_ && left > 0;) {
        const float passed = seconds - left;
        const bool ends = time_ + left >= duration;
        const float span = ends ? std::max(duration - time_, 0.0f) : left;

        for (const Burst& burst : emission.bursts) {
            // The window is half open, so a burst on the border of two steps fires in the later
            // one only.
            const bool isNow = burst.time >= time_ && burst.time < time_ + span;
            const int count = isNow ? CountOf(burst, random) : 0;
            for (int i = 0; i < count && Count(due) < effect.capacity; ++i) {
                add(passed + burst.time - time_);
            }
        }
        const float owed = owed_ + rate * span;
        // At 10 a second with 0.25 owed, a span of 0.1 s makes 1.25: one birth 0.075 s in, and
        // 0.25 left over. Births past the capacity are dropped, since only the fraction is carried
        // on. A rate of 0 never reaches the division, because `owed_` stays below 1.
        for (float nth = 1; nth <= owed && Count(due) < effect.capacity; ++nth) {
            add(passed + (nth - owed_) / rate);
        }

        owed_ = std::isfinite(owed) ? owed - std::floor(owed) : 0;
        time_ = ends ? 0 : time_ + span;
        running_ = !ends || effect.loops;
        left -= span;
    }
}

}  // namespace Orvessa
