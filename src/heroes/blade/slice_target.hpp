// The dummy in the hero's room: where it stands, and when the blade really reaches it.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "heroes/blade/held_blade.hpp"
#include "heroes/blade/slice_swing.hpp"
#include "heroes/blade/training_dummy.hpp"

namespace Orvessa::Keepwright {

// ---- Finds where a target would have to stand for every hit of a sequence to cross its chest

/// The blade in one pose of a clip, in metres from the hero's feet along the world's axes.
struct BladePose {
    float frame = 0;
    BladeEnds blade;  ///< from the root marker to the tip
};

/// The poses around one hit, in the order of their frames.
struct SampledSwing {
    float hitFrame = 0;  ///< as the sequence has it
    std::vector<BladePose> poses;
};

/// A point of the blade at some frame.
struct BladePass {
    float frame = 0;
    Vec3 point{0};
};

struct TargetStand {
    Vec3 at{0};       ///< on the ground, from the hero's feet
    float raise = 0;  ///< of the target's body
    float cost = 0;
    std::vector<BladePass> passes;  ///< for each swing, where it comes nearest
};

/// The best place in front of the hero, who faces the level direction `forward`. Nothing when some
/// swing never passes at the height of a chest.
std::optional<TargetStand> FindStand(std::span<const SampledSwing> swings, Vec3 forward);

/// Blows are measured against it even while it is hidden.
class SliceTarget {
public:
    explicit SliceTarget(SliceSwing& swing);

    /// Samples the contacts once, and keeps the dummy in front of the hero; only between attacks.
    void Prepare(const SliceFrame& frame);

    /// For a blow. The hero turns to its foe as it swings, and a dummy that nobody sees goes along.
    void FollowIfHidden();

    /// Null without the sub-layer "contact".
    IZarnHitTarget* Get() { return slDevDummy_ ? &*slDevDummy_ : nullptr; }
    /// Null too until it has been put in front of the hero.
    IZarnHitTarget* Placed() { return isPlaced_ && slDummyLocal_ ? Get() : nullptr; }
    /// Null too while it is hidden: only one that is seen answers a blow.
    IZarnHitTarget* Shown() { return swing_.SL("target") ? Get() : nullptr; }

private:
    /// Also moves each hit of the sequence to the moment when the blade is nearest.
    void SampleContacts();
    std::vector<SampledSwing> SampleSwings() const;
    void MoveHit(const SlHit& hit, const BladePass& pass, const TargetStand& stand) const;
    void PlaceDummy();

    SliceSwing& swing_;
    HeroRig& rig_;
    const bool isPlaced_;  ///< once its place is known
    std::optional<ZarnTrainingDummy> slDevDummy_;
    std::optional<Vec3> slDummyLocal_;  ///< metres from the hero, along the model's own axes
    int slFrames_ = 0;
    bool slSampled_ = false;
};

}  // namespace Orvessa::Keepwright
