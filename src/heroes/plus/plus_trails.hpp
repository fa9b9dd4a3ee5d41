// What an enhanced weapon leaves behind: the ribbon of a slash, sparks, and the trail of a dart.
#pragma once

#include <span>

#include "engine/particles/particle_system.hpp"
#include "engine/particles/trail_renderer.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/ribbon_builder.hpp"
#include "heroes/plus/plus_tier.hpp"

namespace Orvessa::Keepwright {

class ZARN_Char3D;

/// The ribbon that the weapon cuts through the 3D world.
class PlusSlash {
public:
    /// Its node ends with `owner`.
    explicit PlusSlash(Handle<Node> owner) : owner_(owner) {}

    /// Gives all samples that life, and drops those beyond it.
    void Age(float seconds, float life);
    void Add(const TrailSample& sample);
    bool IsEmpty() const { return samples_.empty(); }

    void PlusTrailBuild(const PlusLook& look);
    void PlusTrailClear();

    static inline int PlusTrailFrames = 0;  ///< samples taken, by all figures

private:
    void MakeRenderer();

    Handle<Node> owner_;
    Handle<MeshRenderer> ribbon_;
    std::vector<TrailSample> samples_;
};

/// The particles of an enhanced weapon, in the 3D world: sparks, embers, and a palm's glow and
/// burst. `scale` is what a metre of the hero's room measures in the 3D world.
class PlusSparks {
public:
    /// Its nodes end with `owner`.
    explicit PlusSparks(Handle<Node> owner) : owner_(owner) {}

    /// One frame's share along a stretch of the blade. `swing` is 1 in a full swing.
    void PlusParticles(const PlusLook& look, Vec3 inner, Vec3 tip, float swing, float seconds);
    void HandGlow(const PlusLook& look, std::span<const Vec3> hands, float scale, float seconds);
    void PalmBurst(const PlusLook& look, Vec3 at, float scale);
    void Clear();

private:
    void EmitStar(const ParticleBirth& birth);
    /// Empty without its shader.
    Handle<ParticleSystem> PlusPS(const std::string& name, Ref<Texture> texture) const;

    Handle<Node> owner_;
    Handle<ParticleSystem> stars_;
    Handle<ParticleSystem> glow_;
    // Particles that are owed.
    float sparksDue_ = 0;
    float embersDue_ = 0;
    float glowDue_ = 0;
};

/// The coloured trail behind a dart thrown with an enhanced weapon, in the 2D view. Empty unless
/// the figure shows an enhancement. The caller moves the trail's node with the dart.
Handle<TrailRenderer> PlusProjStart(Handle<ZARN_Char3D> figure, Vec3 from);
/// Lets it fade, and then destroys it. An empty one is passed over.
void PlusProjEnd(Handle<TrailRenderer> trail);

}  // namespace Orvessa::Keepwright
