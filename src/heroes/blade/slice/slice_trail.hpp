// The short ribbon behind the edge of the modular hero's weapon.
#pragma once

#include "engine/particles/particle_system.hpp"
#include "engine/render/ribbon_builder.hpp"
#include "engine/render/trail_samples.hpp"
#include "heroes/blade/slice/slice_swing.hpp"

namespace Orvessa::Keepwright {

/// It does nothing without the sub-layer "trail".
class SliceTrail {
public:
    explicit SliceTrail(const SliceSwing& swing);

    /// For a new attack.
    void Rearm() { slSparkN_ = 0; }
    /// It stands still in a hold.
    void TrailTick(const SliceFrame& frame);

    /// Oldest first, in the room.
    std::span<const TrailSample> Samples() const { return samples_; }
    int VertexCount() const { return ribbon_ ? ribbon_->mesh->VertexCount() : 0; }
    void LogState(const SlHit& hit) const;

private:
    /// The MX layer draws the samples in a style of its own.
    bool HasAccent() const { return accent_ != '0'; }
    /// The last hit whose swing is under way, if any.
    const SlHit* SwingAt(float time) const;
    void Record(const SliceFrame& frame, const SlHit& hit);
    /// Two more poses since the last frame keep a fast swing round at a low frame rate.
    void RecordBetweenFrames(const SliceFrame& frame, TrailSample like);
    void RecordPose(TrailSample like);
    void ThrowSpark(Vec3 tipVelocity);
    void BuildRibbon(MeshData& mesh) const;

    const SliceSwing& swing_;
    HeroRig& rig_;
    const bool isMx_;
    const char accent_;
    const float keep_;  ///< seconds that a sample of the first hit lives

    Handle<MeshRenderer> ribbon_;
    std::vector<TrailSample> samples_;
    Handle<ParticleSystem> slSparks_;
    int slSparkN_ = 0;  ///< in this attack
};

}  // namespace Orvessa::Keepwright
