// Moves a person's limbs by what they do.
#pragma once

#include "engine/animation/animation_graph.hpp"
#include "home/villagers/civ.hpp"

namespace Orvessa::Keepwright {

/// Walking goes by the distance covered, so that feet do not slide.
class CivPoser {
public:
    /// For a capsule, which has no clips.
    CivPoser() = default;
    CivPoser(const Civ& civ, Handle<Node> model);

    void Pose(const Civ& civ, bool isMoving);

private:
    /// What can be shown: failing the wanted one, walking or standing.
    std::optional<CivClip> Shown(CivClip wanted, bool isMoving) const;
    float TimeOf(CivClip slot, const Civ& civ) const;

    Ref<BlendMixer> mixer_;
    std::array<Ref<ClipPlayer>, NCLIP> cp{};
    AnimationGraph graph_;
    float modelScale_ = 1;
};

}  // namespace Orvessa::Keepwright
