// Presents the core attack of the modular hero: its sounds, its trail and the landing of its blade.
// See docs/heroes/blade.md.
#pragma once

#include <optional>

#include "heroes/blade/plain_clips.hpp"
#include "heroes/blade/slice/slice_contact.hpp"
#include "heroes/blade/slice/slice_trail.hpp"

namespace Orvessa::Keepwright {

class SliceSounds {
public:
    /// Makes the players of the plain clips; without them only the mixer sounds.
    void Setup(Handle<Node> room);

    /// `at` is the figure's place in the 2D view. `attackTime` is only for the log.
    void PlaySfx(const std::string& name, float volume, Vec3 at, float attackTime);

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
