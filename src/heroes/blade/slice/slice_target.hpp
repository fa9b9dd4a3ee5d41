// The dummy in the hero's room: where it stands, and when the blade really reaches it.
#pragma once

#include "heroes/blade/slice/slice_swing.hpp"
#include "heroes/blade/target/stand_search.hpp"
#include "heroes/blade/target/training_dummy.hpp"

namespace Orvessa::Keepwright {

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
