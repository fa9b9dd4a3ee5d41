#include "heroes/crescent/crescent_log.hpp"

#include <limits>

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "heroes/blade/slice/blade_measure.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Number;

constexpr float kNoDistance = -1;
constexpr float kNoAngle = -999;

float DistanceToSegment(Vec3 point, Vec3 from, Vec3 to) {
    const Vec3 along = to - from;
    const float share = Dot(point - from, along) / std::max(LengthSquared(along), kNoLength);
    return Distance(point, Lerp(from, to, Clamp01(share)));
}

float BladeToNeck(const HeroRig& rig) {
    constexpr int kSteps = 20;
    const Handle<Node> neck = rig.FindT("Neck");
    if (!neck) {
        return kNoDistance;
    }
    const Handle<Node> head = rig.FindT("Head") ? rig.FindT("Head") : neck;
    float nearest = std::numeric_limits<float>::max();
    for (int step = 0; step <= kSteps; ++step) {
        const Vec3 point = Lerp(rig.marks.mRoot->Position(), rig.marks.mTip->Position(),
                                static_cast<float>(step) / kSteps);
        nearest = std::min(nearest, DistanceToSegment(point, neck->Position(), head->Position()));
    }
    return nearest;
}

float PivotToHead(const HeroRig& rig) {
    const Handle<Node> pivot = rig.marks.wPivot;
    const Handle<Node> head = rig.FindT("Head");
    return pivot && head ? Distance(pivot->Position(), head->Position()) : kNoDistance;
}

}  // namespace

void Sk24Ev(const HeroRig& rig, std::string_view text) {
    const std::string line = fmt::format("{},{},{}", Number(Time::Now(), "0.000"),
                                         Number(rig.action.sk24T, "0.000"), text);
    CrescentStats::Sk24Log.AppendLine(line);
    Log::Info("[ZARN3D] SK24 {}", line);
}

void Sk24Measure(const HeroRig& rig, Vec3 prevTipRoom, float dt) {
    const HeroAction& action = rig.action;
    if (!action.Sk24Active() || !rig.marks.HasWholeBlade()) {
        return;
    }
    const Vec3 velocity = (rig.marks.mTip->Position() - prevTipRoom) / dt;
    CrescentStats::Sk24Log.AppendLine(
        fmt::format("F,{},{},{},{},{},{},{}", Number(action.sk24T, "0.000"),
                    Number(SkillFrameAt(action.sk24T), "0.0"), Number(Length(velocity), "0.00"),
                    Number(EdgeToVelocity(rig.marks, velocity).value_or(kNoAngle), "0"),
                    Number(BladeToNeck(rig), "0.000"), Number(PivotToHead(rig), "0.000"),
                    Number(action.sk24W, "0.00")));
}

}  // namespace Orvessa::Keepwright
