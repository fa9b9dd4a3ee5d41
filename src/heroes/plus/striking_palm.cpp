#include "heroes/plus/striking_palm.hpp"

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kShortestBladeInForeArms = 1.3f;

StrikingPalm::Arm ArmOf(const Node& model, const std::string& side) {
    return {.foreArm = model.FindDeep(side + "ForeArm"),
            .hand = model.FindDeep(side + "Hand"),
            .finger = model.FindDeep(side + "HandMiddle1")};
}

bool IsWhole(const StrikingPalm::Arm& arm) {
    return arm.foreArm && arm.hand;
}

}  // namespace

// Dereferences the model, so it must not be empty.
StrikingPalm::StrikingPalm(Handle<Node> model)
    : model_(model), right_(ArmOf(*model, "Right")), left_(ArmOf(*model, "Left")) {}

bool StrikingPalm::Outreaches(const BladeEnds& blade) const {
    return IsWhole(right_) && Distance(blade.tip, blade.butt) <
                                  kShortestBladeInForeArms *
                                      Distance(right_.hand->Position(), right_.foreArm->Position());
}

// Call it once a frame, as each call moves the stored places on. The left arm has to travel
// strictly farther to be chosen.
std::optional<BladeEnds> StrikingPalm::PalmSeg() {
    if (!IsWhole(right_)) {
        return std::nullopt;
    }
    const float rightTravel = Travel(right_);
    const Arm& arm = IsWhole(left_) && Travel(left_) > rightTravel ? left_ : right_;
    const Vec3 elbow = arm.foreArm->Position();
    const Vec3 wrist = arm.hand->Position();
    const Vec3 toFingertips =
        arm.finger ? 2.4f * (arm.finger->Position() - wrist) : 0.45f * (wrist - elbow);
    // Starts a fifth of the way from elbow to wrist and ends at twice the estimated hand length
    // past the wrist.
    return BladeEnds{.tip = wrist + 2.0f * toFingertips, .butt = Lerp(elbow, wrist, 0.2f)};
}

// The first call has no earlier place and returns 0.
float StrikingPalm::Travel(Arm& arm) const {
    const Vec3 place = model_->ToLocal(arm.hand->Position());
    return Distance(place, std::exchange(arm.lastPlace, place).value_or(place));
}

}  // namespace Orvessa::Keepwright
