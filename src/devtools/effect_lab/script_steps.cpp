/*
 * Gives the older-form scenes their shared steps: start a recording, send missiles, show the hit,
 * colour the victims for a while. Shoot returns at once with the flight time, which the caller has
 * to wait out before calling Land.
 */
#include "devtools/effect_lab/script_steps.hpp"

namespace Orvessa::Keepwright {

void Film(Lab& lab, const LabTake& take, float seconds) {
    lab.owner.Run(lab.recorder.Rec(take.tag, seconds));
}

float Shoot(Lab& lab, const LabVolley& volley, Vec3 from, Vec3 to) {
    const float flight = Length(to - from) / LabStage::SrcSpeed(volley.pixelsPerFrame);
    // Centres the volley on the straight line: three shots get offsets -1, 0 and 1, two get -0.5
    // and 0.5.
    const float middle = static_cast<float>(volley.count - 1) / 2;
    for (int shot = 0; shot < volley.count; ++shot) {
        const float offset = static_cast<float>(shot) - middle;
        const Vec3 lift = kUp * (ZARN_Vfx::CharH() * volley.apart * offset);
        lab.stage.Src({.visual = volley.visual,
                       .action = "fly",
                       .at = from + lift,
                       .direction = to - from,
                       .moveTo = to + lift,
                       .travel = flight});
    }
    return flight;
}

void Land(Lab& lab, std::string_view visual, Vec3 at) {
    lab.stage.Src({.visual = visual, .action = "impact", .at = at});
}

Steps TintFor(LabTargets targets, Color color, float seconds) {
    for (const auto& target : targets) {
        LabStage::Tint(target, color);
    }
    // The list was taken by value, so it is still there after this wait.
    co_await Seconds(seconds);
    for (const auto& target : targets) {
        LabStage::Tint(target, kWhite);
    }
}

}  // namespace Orvessa::Keepwright
