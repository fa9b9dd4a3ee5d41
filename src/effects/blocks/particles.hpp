// The particles of an effect, which its module emits one by one.
#pragma once

#include "effects/blocks/easing.hpp"
#include "effects/blocks/layer.hpp"
#include "engine/particles/particle_system.hpp"

namespace Orvessa::Keepwright {

/// Factors on a particle's size, eased from one to the other.
struct VfxGrowth {
    float birth = 1;
    float death = 1;
};

struct VfxParticlesLook {
    std::string_view texture{};
    VfxBlend blend = VfxBlend::Add;
    int max = 0;
    float boost = 1;
    bool stretch = false;  ///< along the velocity
    float drag = 0;
    float gravity = 0;  ///< below 0 they rise
    VfxFade fade{};
    VfxGrowth size{};
    int sheet = 1;  ///< above 1, each shows a random cell of a square grid
};

struct VfxSheet {
    int columns = 1;
    int rows = 1;
    bool animate = false;  ///< through all cells; else each particle keeps a random one
    float cycles = 1;      ///< in a life
};

/// One particle, in world units.
struct VfxBirth {
    Vec3 at{0};
    Vec3 velocity{0};
    float size = 0;
    float height = 0;  ///< at 0, as high as wide
    float life = 0;
    Color color = kWhite;
    float turn = 0;  ///< degrees
};

class VfxParticles {
public:
    VfxParticles() = default;
    VfxParticles(Handle<Node> parent, const VfxParticlesLook& look, std::string name = "P");

    VfxParticles& Sheet(const VfxSheet& sheet);
    void Order(int order) { ps->sortingOrder = order; }
    void Emit(const VfxBirth& birth);
    int Count() const { return ps->ParticleCount(); }
    void Clear() { ps->Clear(); }

    Handle<ParticleSystem> ps;
};

/// Turns a rate into whole births, whatever the frame rate.
class VfxRate {
public:
    void Reset() { *this = {}; }
    void Add(float births) { acc_ += births; }
    /// The number of the next birth that is due, to draw its random values by.
    std::optional<int> Take();

private:
    float acc_ = 0;
    int born_ = 0;
};

}  // namespace Orvessa::Keepwright
