// The sect's swords of light.
#pragma once

#include "skills/toolkit/live_shapes.hpp"
#include "skills/toolkit/mesh_actor.hpp"

namespace Orvessa::Keepwright::Skills {

/// Drawn in code, for content that has no sword. It points along +z.
const MeshDef& QiBlade();

/// It leaves a trail when that has a width.
class QiSword {
public:
    struct Look {
        Color color = kWhite;
        float trailWidth = 0;
        int trailLength = 0;
        float trailAlpha = 1;
    };

    QiSword() = default;
    QiSword(Seq& fx, const Look& look);

    /// In metres. Without a direction it stays as it was.
    void PlaceQi(Vec3 at, float size, Vec3 direction) const;
    /// How much of it there is, and how brightly it shines.
    void Shine(float alpha, float glow = 0.8f) const;
    void Dissolve(float share) const { body_.Set("_Dis", share); }
    void Hide() const { body_.Hide(); }
    void PushTrail(Vec3 point, float alpha = 1) { trail_.Push(point, alpha); }

private:
    Color color_ = kWhite;
    bool pointsUp_ = true;  ///< its model does
    MA body_{};
    Trail trail_{};
};

}  // namespace Orvessa::Keepwright::Skills
