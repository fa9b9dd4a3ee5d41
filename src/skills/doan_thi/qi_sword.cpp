#include "skills/doan_thi/qi_sword.hpp"

#include "launch/option.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// For a model of the sword that points down.
constexpr NumberOption PointsDown{"-zarnqiflip", 0};

}  // namespace

QiSword::QiSword(Seq& fx, const Look& look) : color_(look.color) {
    const MeshDef* model = MeshDef::LoadMesh("DT_QISWORD");
    pointsUp_ = model != nullptr;
    body_ = MakeMA(fx, pointsUp_ ? *model : QiBlade());
    // The same for all, so that they are drawn together: each has its colour from its tint.
    body_.Set("_Rim", {0.8f, 0.9f, 1, 1});
    if (look.trailWidth > 0) {
        trail_ =
            MakeTrail(fx, look.color.WithAlpha(look.trailAlpha), look.trailWidth, look.trailLength);
    }
}

void QiSword::PlaceQi(Vec3 at, float size, Vec3 direction) const {
    const Vec3 along = Normalized(direction);
    if (along == Vec3(0)) {
        return;
    }
    const Vec3 own = PointsDown() > 0.5f ? -kUp : kUp;
    body_.Place({.at = at,
                 .size = size,
                 .rot = pointsUp_ ? FromToRotation(own, along) : LookRotation(along)});
}

void QiSword::Shine(float alpha, float glow) const {
    body_.Tint(color_.Shaded(0.7f + 0.15f * glow).WithAlpha(alpha));
}

}  // namespace Orvessa::Keepwright::Skills
