// A golden figure with bones, which its effect poses and lights in every frame.
#pragma once

#include "skills/toolkit/prop.hpp"

namespace Orvessa::Keepwright::Skills {

class Avatar {
public:
    /// Without its model it does nothing.
    static Avatar Make(Seq& fx, const std::string& name);

    explicit operator bool() const { return static_cast<bool>(figure_); }

    /// Poses it at a time of its clip; held to the clip's ends.
    void Sample(float seconds);
    /// On its feet, and so many metres tall.
    void Place(Vec3 feet, float size, const Quat& rotation) const;

    struct Shine {
        float fade = 0;
        float glow = 0.35f;
        float dissolved = 0;
    };
    void Look(const Shine& shine) const;

    /// Of the model, as its clip begins.
    float Height() const { return h; }
    /// Where the hips are at a time of the clip, in the model's own space. It stays posed there.
    Vec3 HipsAt(float seconds);

private:
    SkA figure_;
    Ref<AnimationClip> clip;  ///< null for a model without any
    float h = 1;
};

}  // namespace Orvessa::Keepwright::Skills
