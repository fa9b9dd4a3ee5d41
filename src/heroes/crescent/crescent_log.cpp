/*
 * Writes the trace of the charged crescent and reads its launch options. Events go both to the
 * shared trace, as game time, skill time and text, and to the general log. Measurements go to the
 * trace alone, marked by a leading F, and only while the skill runs on a hero whose blade marks
 * are all there.
 */
#include "heroes/crescent/crescent_log.hpp"

#include <limits>

#include <fmt/format.h>

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "engine/scene/time.hpp"
#include "heroes/blade/blade_measure.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Number;

// Written where nothing could be measured, so that a line keeps its number of columns. A real
// distance is not negative, so -1 cannot pass for one.
constexpr float kNoDistance = -1;
constexpr float kNoAngle = -999;

// See the fields that they fill.
constexpr IntegerOption Wave{"-zarnsk24vfx", 3, 1};
constexpr IntegerOption ChargeTiming{"-zarnsk24t", 1};
constexpr NumberOption BladeTurn{"-zarnsk24roll"};
constexpr TextOption Layers{"-zarnsk24layers", "charge,proj,impact,react,audio"};

}  // namespace

void Sk24Ev(const HeroRig& rig, std::string_view text) {
    const std::string line = fmt::format("{},{},{}", Number(Time::Now(), "0.000"),
                                         Number(rig.action.sk24T, "0.000"), text);
    CrescentStats::Sk24Log.AppendLine(line);
    Log::Info("[ZARN3D] SK24 {}", line);
}

// The tip's speed is its step since prevTipRoom divided by dt, so both must span the same frame
// and dt must be above zero.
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
                    Number(BladeToNeck(rig).value_or(kNoDistance), "0.000"),
                    Number(PivotToHead(rig), "0.000"), Number(action.sk24W, "0.00")));
}

CrescentOptions CrescentOptions::Read() {
    return {.SK24VFX = Wave(), .SK24T = ChargeTiming(), .SK24ROLL = BladeTurn(), .SK24L = Layers()};
}

// Commas around both sides make whole names match: "proj" is found in ",charge,proj,", but "pro"
// is not. A space after a comma in the option would hide the name behind it.
bool CrescentOptions::SkL(std::string_view layer) const {
    return Strings::Contains("," + SK24L + ",", fmt::format(",{},", layer));
}

}  // namespace Orvessa::Keepwright
