// The base of every pooled effect.
#pragma once

#include "effects/blocks/easing.hpp"
#include "effects/blocks/layer.hpp"
#include "effects/blocks/particles.hpp"
#include "effects/profiles.hpp"
#include "effects/vfx_host.hpp"

namespace Orvessa::Keepwright {

/// It builds its layers and particles once, draws each frame from its age, and goes back to the
/// pool when it is done. It runs on game time.
class ZARN_VfxModule : public Component, public VfxEasing {
public:
    bool Alive() const { return alive_; }
    const std::string& Key() const { return key_; }
    int ParticleCount() const;

    /// Ends the run, if there is one, and hands the module back.
    void Release();

protected:
    /// Makes the layers and particles, once.
    virtual void Build() = 0;
    virtual void Tick(float dt) = 0;
    /// Its time is over and its last particle has died.
    virtual bool Done() const;
    /// Puts away what is neither a layer nor a particle set.
    virtual void OnRelease() {}

    /// Starts a run. Without a profile the palette is the neutral one.
    void Begin(VfxProfile profile, float scale, float duration);

    // These make what `Release` switches off again.
    VfxLayer L(const VfxLayerLook& look);
    template <int kCount>
    std::array<VfxLayer, kCount> Layers(const VfxLayerLook& look) {
        std::array<VfxLayer, kCount> layers;
        std::ranges::generate(layers, [&] { return L(look); });
        return layers;
    }
    VfxParticles PS(const VfxParticlesLook& look);
    /// Each particle runs through the flipbook once.
    VfxParticles PS(const VfxFlipbook& book, VfxParticlesLook look);
    void HideLayers();

    // From size units to world units.
    Vec2 Size(float width, float height) const { return {width * S, height * S}; }
    Vec2 Size(float side) const { return Size(side, side); }
    /// A circle on the ground, as the view sees it.
    Vec2 Flat(float width) const { return Size(width, width / 2); }
    Vec3 Offset(float x, float y) const { return {x * S, y * S, 0}; }
    Vec3 Up(float y) const { return Offset(0, y); }
    /// A point of an ellipse with these radii.
    Vec3 Around(float radians, Vec2 radii) const {
        return Offset(std::cos(radians) * radii.x, std::sin(radians) * radii.y);
    }
    /// A point of that ellipse folded onto its upper half: for what is thrown up and to all sides.
    Vec3 Fountain(float radians, Vec2 radii) const {
        return Offset(std::cos(radians) * radii.x, std::abs(std::sin(radians)) * radii.y);
    }

    /// From 0 to 1 in `over` seconds, beginning at the age `after`.
    struct Ramp {
        float after = 0;
        float over = 1;
    };
    float Rising(Ramp ramp) const { return E01((t - ramp.after) / ramp.over); }
    float Falling(Ramp ramp) const { return 1 - Rising(ramp); }

    float t = 0;    ///< the run's age
    float dur = 1;  ///< its nominal length
    VfxProfile P;
    VfxPalette pal{};
    float S = 1;  ///< the size unit: a character's height times the run's scale

private:
    friend class ZARN_VfxPool;

    void Update() final;
    void OnDestroyed() final;

    std::string key_;
    bool alive_ = false;
    std::vector<VfxParticles> parts_;
    std::vector<VfxLayer> layers_;
};

}  // namespace Orvessa::Keepwright
