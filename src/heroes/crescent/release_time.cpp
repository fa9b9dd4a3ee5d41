/*
 * Derives the release time from the swing itself. It poses the figure at steps of 1/48 s through
 * the clip and finds the step in which the tip mark moves farthest. The result is clamped to two
 * frames either side of the authored time, which is also the answer when the tip has no mark.
 */
#include "heroes/crescent/release_time.hpp"

#include "core/format.hpp"
#include "heroes/blade/pose_peek.hpp"
#include "heroes/crescent/crescent_log.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kSampleStep = 1.0f / 48;
constexpr float kFirstSample = 0.3f;
constexpr float kFirstJudged = 0.4f;
constexpr float kLastSample = 1.35f;
constexpr float kEarliest = 0.8333334f;
constexpr float kLatest = 1;

float FastestTipTime(HeroRig& rig) {
    PosePeek peek(rig);
    float fastestAt = SK_RELEASE_AUTHORED;
    float longestStep = -1;
    Vec3 before{0};
    for (float time = kFirstSample; time <= kLastSample; time += kSampleStep) {
        peek.ShowInput(HeroSlot::SK24, time);
        const Vec3 tip = rig.marks.mTip->Position();
        const float step = Distance(tip, std::exchange(before, tip));
        // The first step is measured from the origin, not from a pose, so judging waits until 0.4
        // s. The time is set back by half a step because the distance belongs to the span between
        // two samples.
        if (time >= kFirstJudged && step > longestStep) {
            longestStep = step;
            fastestAt = time - kSampleStep / 2;
        }
    }
    return fastestAt;
}

}  // namespace

float Sk24DeriveRelease(HeroRig& rig) {
    using Format::Number;
    if (!rig.marks.mTip) {
        Sk24Ev(rig, "EV SK24_RELEASE_DERIVE bo qua (chua co MARK)");
        return SK_RELEASE_AUTHORED;
    }
    const float fastest = FastestTipTime(rig);
    const float release = Clamp(fastest, kEarliest, kLatest);
    Sk24Ev(rig, fmt::format(
                    "EV SK24_RELEASE_DERIVE dinh toc mui t={} (f{}) -> dung t={} | mốc duyệt f23",
                    Number(fastest, "0.000"), Number(SkillFrameAt(fastest), "0.0"),
                    Number(release, "0.000")));
    return release;
}

}  // namespace Orvessa::Keepwright
