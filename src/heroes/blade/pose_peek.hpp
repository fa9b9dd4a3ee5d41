// A look at another moment of the hero's attack, in the middle of a frame.
#pragma once

#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright {

/// When it ends, the mixer and every bone are as they were, with whatever layers had done to them.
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
