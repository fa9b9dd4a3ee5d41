// The jade serpent's model.
#pragma once

#include "skills/toolkit/prop.hpp"

namespace Orvessa::Keepwright::Skills {

/// How the serpent stands in one frame.
struct SerpentPose {
    Vec3 at{0};
    float pitch = 0;
    float jaw = 0;  ///< 1 is shut
    float sway = 0;
    float dissolved = 0;
};

/// Without a model it does nothing.
class SerpentBody {
public:
    SerpentBody() = default;
    SerpentBody(Seq& fx, float size);

    /// It faces `ahead`, even if its model looks the other way.
    void Stand(const SerpentPose& pose, Vec3 ahead);

private:
    void Pose(const SerpentPose& pose, Vec3 ahead) const;
    void FaceAhead(const SerpentPose& pose, Vec3 ahead);
    std::optional<Vec3> MiddleOfJaw() const;

    /// A joint, and how its model holds it.
    struct Joint {
        explicit operator bool() const { return static_cast<bool>(node); }

        Handle<Node> node{};
        Quat rest{};
    };

    SkA model_;
    Joint head_;
    Joint jaw_;
    bool aimed = false;  ///< which way it looks is known
    bool looksBack_ = false;
};

}  // namespace Orvessa::Keepwright::Skills
