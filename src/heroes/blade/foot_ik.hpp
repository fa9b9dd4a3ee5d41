// The feet in a core attack: they step where a cross-fade would slide them, and land with a thud.
#pragma once

#include <array>
#include <functional>
#include <optional>

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

// ---- Turns the two bones of a limb so that its end reaches a point

/// Thigh, shin and foot; or arm, forearm and hand.
struct Limb {
    /// "Left" or "Right". Bones that the model lacks stay empty.
    static Limb Leg(Handle<Node> model, const std::string& side);
    static Limb Arm(Handle<Node> model, const std::string& side);

    bool IsWhole() const { return upper && middle && end; }
    float UpperLength() const { return Distance(upper->Position(), middle->Position()); }
    float LowerLength() const { return Distance(middle->Position(), end->Position()); }

    Handle<Node> upper;
    Handle<Node> middle;
    Handle<Node> end;
};

/// The foot keeps its world rotation, and stops short of a target that it cannot reach.
void SolveLeg(const Limb& leg, Vec3 target);

/// The bend stays in its present plane.
void TwoBoneIK(const Limb& limb, Vec3 target);

class FootIk {
public:
    explicit FootIk(HeroRig& rig);

    // The slice layer calls both in each frame. `time` is that of the attack, below 0 without one.
    /// Steps through the sequence's first frozen cross-fade, if that is asked for.
    void TransitionIK(float time);
    /// Calls `landed` for each foot that comes down in an attack, with "L" or "R" and its place.
    void FeetTick(float time, const std::function<void(std::string_view, Vec3)>& landed);

private:
    static constexpr int kBothAtOnce = 2;

    /// One foot's way through the cross-fade.
    struct Step {
        float Travel() const;

        Vec3 from{0};
        Vec3 to{0};
    };
    using StepPair = std::array<Step, 2>;  ///< left, right

    StepPair LookAhead(float fadeEnd, float fadeLength) const;
    void Stride(float progress) const;
    /// True as it lands.
    bool FootCheck(bool& raised, float height) const;

    HeroRig& rig_;
    const int FOOTIK;  ///< 0 is off; but for `kBothAtOnce`, one foot follows the other
    const std::array<Limb, 2> legs_;
    std::optional<StepPair> steps_;  ///< during the cross-fade

    std::optional<float> fBase_;  ///< the lowest that a foot has stood between attacks
    bool fRaisedL_ = false;
    bool fRaisedR_ = false;
};

}  // namespace Orvessa::Keepwright
