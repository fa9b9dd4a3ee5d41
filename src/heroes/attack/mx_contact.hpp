// The moment at which the modular hero's blade meets its target.
#pragma once

#include "data/kinds.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/render/assets/mesh.hpp"
#include "engine/render/assets/texture.hpp"
#include "engine/render/ribbon_builder.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

// ---- What the great sabre knocks off a target, by what the target is made of

ENUMERATION(MxMat, FleshCloth, Wood, Stone, Metal);

MxMat MatOf(Data::BuildingID kind);

struct MxDebris {
    /// Born at a point of the room. `flat` is the swing's direction along the ground.
    void Throw(MxMat material, Vec3 at, Vec3 swing, Vec3 flat) const;

    Handle<ParticleSystem> chips;
    Handle<ParticleSystem> puffs;
    Handle<ParticleSystem> sparks;
};

/// Shows that the blade has landed: the held damage numbers appear, debris flies, and the target
/// recoils and flashes.
class MxContact {
public:
    struct Blow {
        Vec3 cp{0};      ///< the point of contact, in the room
        Vec3 dir{0};     ///< of the blade
        float hold = 0;  ///< seconds for which the swing stands still
        /// Where the debris is born; without them there is none.
        Handle<ParticleSystem> chips{};
        Handle<ParticleSystem> puffs{};
        bool doReact = false;
    };

    explicit MxContact(HeroRig& rig) : rig_(rig) {}

    /// True when it threw debris, which the caller freezes for the hold.
    bool MxRealContact(const Blow& blow);

    int SparkCount() const { return mxSparks_ ? mxSparks_->ParticleCount() : 0; }

private:
    void ThrowDebris(const Blow& blow, MxMat material);
    void Recoil(Handle<Node> target, MxMat material, float hold) const;

    HeroRig& rig_;
    Handle<ParticleSystem> mxSparks_;
};

// ---- The look of the modular hero's swing: the strip behind its blade, and the streak of its
// contact

/// A white lens, thickest in its middle.
const Ref<Texture>& MxStreak();

/// Seconds for which the trail must keep its samples, in a style of `MxOptions::MX_ACCENT`.
float MxAccentKeep(char style);

/// Adds that style's strips: a thin bright edge, a faint wide veil, or both.
void MxAccentMesh(char style, std::span<const TrailSample> samples, MeshData& mesh);

}  // namespace Orvessa::Keepwright
