// The moment at which the modular hero's blade lands.
#pragma once

#include "engine/particles/particle_system.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "heroes/blade/blade_measure.hpp"
#include "heroes/blade/slice_target.hpp"
#include "heroes/blade/training_dummy.hpp"

namespace Orvessa::Keepwright {

/// What a blow and a footfall throw up in the hero's room. Before `Setup` its systems are empty,
/// and it does nothing.
class SliceDebris {
public:
    void Setup(Handle<Node> room);

    /// Chips of the target's colours, and puffs.
    void Throw(const IZarnHitTarget& target, Vec3 at, Vec3 swingDir, ZarnHitTier tier);
    void KickUpDust(Vec3 onGround);

    /// Chips and puffs hang in the air until `Resume`, unless the hold is too short to see.
    void Freeze(float hold);
    void Resume();

    /// The living particles of all three.
    int ParticleCount() const;

    Handle<ParticleSystem> slChips;
    Handle<ParticleSystem> slPuff;
    Handle<ParticleSystem> slGroundDust;

private:
    bool slPausedFx_ = false;
};

/// The short jolt of the main camera as the blade lands.
class SliceKick {
public:
    /// Against the way that the swing runs in the picture of the room's camera.
    void Start(const Camera& roomCamera, Vec3 at, Vec3 swingDir, float pixels);
    /// Moves the main camera for this frame's drawing only.
    void Tick(float seconds);

private:
    std::optional<float> slCamT_;  ///< its age, while it runs
    Vec3 slCamDir_{0};
    float slCamPx_ = 0;
};

// ---- The streak of light where the blade lands

struct FlashLook {
    Vec2 size{0};  ///< along and across the swing
    float life = 0;
};

/// Before `Setup` it does nothing.
class SliceFlash {
public:
    void Setup(Handle<Node> room);

    /// Facing the camera and a little toward it, lying along the swing. Without a texture it keeps
    /// the one that it has.
    void Show(const Camera& camera, Vec3 at, Vec3 swingDir, const FlashLook& look,
              Ref<Texture> texture = nullptr);
    void Fade(float seconds);

    void LogState() const;

private:
    static constexpr float kIdle = 99;

    Handle<MeshRenderer> slFlash_;
    float slFlashAge_ = kIdle;
    float slFlashLife_ = 0.06f;
};

class SliceContact {
public:
    SliceContact(const SliceSwing& swing, SliceTarget& target);

    /// `velocity` is that of the blade's tip.
    void OnContact(const SlHit& hit, Vec3 velocity);
    void OnHoldEnd(const SlHit& hit);
    /// Flash and debris wait for the end of a hold.
    void Tick(const SliceFrame& frame);

    SliceDebris debris;

private:
    BladeTouch Touch() const;
    void LogContact(const SlHit& hit, Vec3 velocity, float gap) const;
    void ShowPlain(const SlHit& hit, Vec3 at, Vec3 swingDir);
    void ShowMx(const SlHit& hit, Vec3 at, Vec3 swingDir);
    void Kick(Vec3 at, Vec3 swingDir, float pixels);

    const SliceSwing& swing_;
    HeroRig& rig_;
    SliceTarget& target_;
    SliceFlash flash_;
    SliceKick kick_;
};

}  // namespace Orvessa::Keepwright
