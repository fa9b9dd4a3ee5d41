// Measures the modular hero's swing: how the blade lies, now or at another moment.
#pragma once

#include "heroes/blade/training_dummy.hpp"
#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright {

/// Where a blade comes closest to a target.
struct BladeTouch {
    Vec3 point{0};  ///< on the blade
    float gap = 0;  ///< metres from there to the body; below 0 inside it
};

/// The point from `root` to `tip` that is nearest to the target's axis, at a height that it has.
BladeTouch NearestTouch(Vec3 root, Vec3 tip, const IZarnHitTarget& target);

/// Degrees about the blade, from where its edge points to where it moves: 0 is a clean cut.
/// Nothing for a still blade, or without its marks.
std::optional<float> EdgeToVelocity(const HeroMarks& marks, Vec3 velocity);

/// Metres from the blade to the line between the hero's own neck and head. Nothing without a neck.
std::optional<float> BladeToNeck(const HeroRig& rig);

/// Metres from where the weapon turns in the hand to the head; -1 without either.
float PivotToHead(const HeroRig& rig);

/// A look at another moment of the hero's attack, in the middle of a frame. When it ends, the mixer
/// and every bone are as they were, with whatever layers had done to them.
class PosePeek {
public:
    explicit PosePeek(HeroRig& rig);
    ~PosePeek();

    // Both show the core clips alone, with the weapon at rest in the hand.
    void ShowSequence(float time);
    void ShowFrame(int coreClip, float frame);
    /// Shows one input of the mixer alone.
    void ShowInput(int input, float time);

private:
    struct BonePose {
        Handle<Node> bone;
        Vec3 position;
        Quat rotation;
        Vec3 scale;
    };

    void Show(const CoreSequence::Mix& mix);
    void ClearWeights();
    void Evaluate();

    HeroRig& rig_;
    const HeroGraph::Borrowed mixer_;
    const std::array<float, CoreSequence::kClips> coreW_;
    std::vector<BonePose> bones_;
};

}  // namespace Orvessa::Keepwright
