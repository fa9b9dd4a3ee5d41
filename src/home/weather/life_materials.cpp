/*
 * Paints small pictures in code and wraps them in materials for particles and beams. Four of the
 * functions keep their material in a function-local static, so the painting runs on the first call
 * and later callers share one object. Picture makes a new material at each call, so a caller that
 * needs it often has to keep the result.
 */
#include "home/weather/life_materials.hpp"

#include "engine/render/painting.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright::LifeMaterials {
namespace {

constexpr int kSide = 32;

Ref<Material> Painted(const Ref<Shader>& shader, std::string name, Ref<Texture> picture) {
    const auto material = std::make_shared<Material>(shader, std::move(name));
    material->SetMainTexture(std::move(picture));
    return material;
}

/// Pointed at both ends, with a darker vein.
Color LeafAt(Vec2 point) {
    const float aside = std::abs(point.x);
    const float grey = aside < 0.06f ? 0.75f : 1;
    // Alpha reaches 0 where y² + 1.6·|x| is 1: at |x| = 0.625 in the middle, and at x = 0 for y =
    // ±1, which makes the points.
    return {grey, grey, grey, Clamp01(4 * (1 - (point.y * point.y + 1.6f * aside)))};
}

/// The ends' cosines may fall a little below 0, which has no root.
float ShaftAt(Vec2 point) {
    const float along = std::max(std::cos(point.y * kPi / 2), 0.0f);
    // An exponent below 1 keeps the beam bright further toward its ends: a cosine of 0.5 becomes
    // about 0.62.
    return std::pow(along, 0.7f) * std::max(std::cos(point.x * kPi / 2), 0.0f);
}

}  // namespace

const Ref<Material>& Light() {
    static const Ref<Material> material =
        Painted(ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxAdd"), "LIFE_ADD",
                PaintAlpha(Int2(kSide), SoftDot));
    return material;
}

const Ref<Material>& Dot() {
    static const Ref<Material> material =
        Painted(nullptr, "LIFE_DOT", PaintAlpha(Int2(kSide), SoftDot));
    return material;
}

const Ref<Material>& Leaf() {
    static const Ref<Material> material =
        Painted(nullptr, "LIFE_LEAF", PaintColor(Int2(kSide), LeafAt));
    return material;
}

const Ref<Material>& Shaft() {
    static const Ref<Material> material =
        Painted(nullptr, "LIFE_SHAFT", PaintAlpha({16, 64}, ShaftAt));
    return material;
}

Ref<Material> Picture(std::string name, Ref<Texture> picture) {
    // Cloned first, so that the name and the texture land on a copy and not on the shared default.
    const Ref<Material> material = Material::DefaultSprite()->Clone();
    material->SetName(std::move(name));
    material->SetMainTexture(std::move(picture));
    return material;
}

}  // namespace Orvessa::Keepwright::LifeMaterials
