// A model with bones in an effect: a flower that opens, a spider that crawls.
#pragma once

#include <memory>

#include "engine/animation/animation_graph.hpp"
#include "engine/render/assets/model.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

using SkClips = std::vector<Ref<AnimationClip>>;

/// It stands still until it is posed. Without a model it does nothing.
class SkA {
public:
    SkA() = default;
    SkA(Handle<Node> node, SkClips clips);

    explicit operator bool() const { return static_cast<bool>(go); }
    Handle<Node> GetNode() const { return go; }

    /// Poses it at a time of one of its clips, whose name may be in any case. A model with a single
    /// clip plays that, whatever the name.
    void Play(std::string_view clip, float seconds, bool loops = false);
    /// Poses it at a time of that clip.
    void Sample(const Ref<AnimationClip>& clip, float seconds, bool loops = false);
    const SkClips& Clips() const { return clips_; }
    /// How much of it there is.
    void Fade(float alpha) const;
    /// A property of its shader.
    void Set(PropertyId property, float value) const;
    void Set(PropertyId property, Color value) const;

private:
    Ref<AnimationClip> FindClip(std::string_view name) const;

    Handle<Node> go;
    SkClips clips_;
    std::shared_ptr<AnimationGraph> graph_;  ///< shared, since effects can be copied
};

/// Whether there is a model `name` in "ZARN_BENCH/".
bool HasSk(const std::string& name);
/// The model `name` of "ZARN_BENCH/", wholly in that material.
SkA MakeSk(Seq& fx, const std::string& name, const Ref<Material>& material);
/// The model `name` of "ZARN_BENCH/", with its own picture and a shader of "ZARN_World3D/".
SkA MakeSk(Seq& fx, const std::string& name, std::string_view shader = "ZARN_W3DFxLit");

}  // namespace Orvessa::Keepwright::Skills
