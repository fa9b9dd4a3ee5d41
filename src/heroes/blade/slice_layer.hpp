// Presents the core attack of the modular hero: its sounds, its trail and the landing of its blade.
// See docs/heroes/blade.md.
#pragma once

#include <optional>

#include "engine/particles/particle_system.hpp"
#include "engine/render/ribbon_builder.hpp"
#include "heroes/blade/room_fx.hpp"
#include "heroes/blade/slice_contact.hpp"
#include "heroes/blade/slice_swing.hpp"

namespace Orvessa::Keepwright {

/// The short ribbon behind the edge of the modular hero's weapon. It does nothing without the
/// sub-layer "trail".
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

/// Plays the sounds of a swing: through the mixer, or else as plain clips.
class SliceSounds {
public:
    /// Makes the players of the plain clips; without them only the mixer sounds.
    void Setup(Handle<Node> room);

    void PlaySfx(const HeroRig& rig, const std::string& name, float volume);

private:
    std::optional<PlainClips> slAud_;
};

class SliceLayer {
public:
    /// The blades that have landed, of all figures.
    static inline int SlVisualContacts = 0;

    explicit SliceLayer(HeroRig& rig);
    SliceLayer(const SliceLayer&) = delete;

    /// After the pose, for a figure with a core sequence.
    void SliceTick(float dt);

    /// Whether the sub-layer is on; see `SliceOptions`.
    bool SL(std::string_view word) const { return swing_.SL(word); }
    void PlaySfx(const std::string& name, float volume);

    const SliceEvents& Events() const { return swing_.events; }
    const SliceTrail& Trail() const { return trail_; }
    SliceDebris& Debris() { return contact_.debris; }
    /// Null without the sub-layer "contact".
    IZarnHitTarget* Target() { return target_.Get(); }

private:
    void Rearm();
    Vec3 TakeTipVelocity(float dt);
    void PlayDueSounds(float time);
    void AdvanceHit(SlHit& hit, const SliceFrame& frame);
    void FollowFeet(float time);
    void LogRow(const SliceFrame& frame) const;

    HeroRig& rig_;
    SliceSwing swing_;
    SliceTrail trail_;
    SliceTarget target_;
    SliceContact contact_;
    SliceSounds sounds_;

    float slPrevT_ = HeroAction::kNone;
    std::optional<Vec3> slPrevTip_;
};

}  // namespace Orvessa::Keepwright
