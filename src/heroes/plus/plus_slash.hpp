// The ribbon that an enhanced weapon cuts through the 3D world.
#pragma once

#include "engine/render/mesh_renderer.hpp"
#include "engine/render/trail_samples.hpp"
#include "heroes/plus/plus_tier.hpp"

namespace Orvessa::Keepwright {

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

}  // namespace Orvessa::Keepwright
