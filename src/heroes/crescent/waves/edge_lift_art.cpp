/*
 * Paints three textures pixel by pixel from formulas and puts them into the materials for the
 * flying edge and the charge line. `Make` builds the set once, and `PBuild` hands the same set to
 * later callers, so a change to one of its materials reaches whoever holds it. `Paint` turns a
 * painter's colour for a place on the ribbon into a texture.
 */
#include "heroes/crescent/waves/edge_lift_art.hpp"

#include "core/log.hpp"
#include "effects/textures/vfx_tex.hpp"
#include "engine/render/painting.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

// In each painter `u` runs along the ribbon to its leading end, and `v` across it from the outside.

float Rise(float from, float to, float value) {
    return SmoothStep(0, 1, InverseLerp(from, to, value));
}

float Line(float middle, float halfWidth, float v) {
    // A bell curve: 1 at the middle, about 0.37 one half width away and 0.02 at two.
    const float off = (v - middle) / halfWidth;
    return std::exp(-off * off);
}

float Grain(float u, float v) {
    // The weights add up to 1. The noise changes faster along `v` than along `u`, which draws the
    // grain out into streaks along the ribbon.
    return 0.65f * PerlinNoise(4.5f * u + 3.1f, 15 * v) +
           0.35f * PerlinNoise(11 * u + 7.7f, 31 * v);
}

Color Body(float u, float v) {
    constexpr Color kWarmWhite{1, 0.95f, 0.82f};
    constexpr Color kGold{0.93f, 0.76f, 0.4f};
    constexpr Color kBronze{0.62f, 0.43f, 0.2f};
    const Color outer = Lerp(kWarmWhite, kGold, InverseLerp(0.04f, 0.25f, v));
    const float across = Rise(0, 0.06f, v) * (1 - Rise(0.25f, 1, v));
    // Fades in over the first 45% from the tail; the last 6% at the leading end falls to 0.4
    // rather than to nothing.
    const float along = Rise(0, 0.45f, u) * (1 - 0.6f * Rise(0.94f, 1, u));
    return Lerp(outer, kBronze, InverseLerp(0.3f, 1, v))
        .WithAlpha(across * along * Lerp(0.45f, 1.0f, Grain(u, v)) * 1.15f);
}

Color Core(float u, float v) {
    // The line lies at `v` 0.07, next to the 0.08 that `EdgeLiftWave` gives the blade's tip, so
    // moving one calls for moving the other.
    const float alpha = Line(0.07f, 0.03f, v) * Rise(0.1f, 0.75f, u);
    return {1, 0.96f, 0.86f, alpha * Lerp(0.75f, 1.0f, Grain(u, v))};
}

Color ChargeLine(float u, float v) {
    return {1, 0.92f, 0.7f, Line(0.5f, 0.12f, v) * Rise(0, 1, u)};
}

Ref<Texture> Paint(std::string name, Int2 size, Color (*painter)(float u, float v)) {
    const Ref<Texture> texture = PaintColor(size, [&](Vec2 point) {
        // 0 and 1 at the centres of the outermost pixels, so that the edges are clear.
        const Vec2 place = (point * Vec2(size) / Vec2(size - 1) + 1.0f) / 2.0f;
        return painter(place.x, place.y);
    });
    texture->SetName(std::move(name));
    return texture;
}

EdgeLiftArt Make() {
    constexpr Int2 kRibbonSize{256, 64};
    const auto material = [](Ref<Shader> shader, std::string name) {
        return std::make_shared<Material>(std::move(shader), std::move(name));
    };
    const EdgeLiftArt art{
        .pMatBody = material(ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_VfxErode"), "SK24_EdgeBody"),
        .pMatCore = material(ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_VfxAdd"), "SK24_EdgeCore"),
        .pMatCharge = material(nullptr, "SK24_Charge")};
    art.pMatBody->SetMainTexture(Paint("SK24_EdgeBody", kRibbonSize, Body));
    art.pMatBody->SetTexture("_Noise", ZARN_VfxTex::Get("noise"));
    art.pMatBody->SetFloat("_Soft", 0.22f);
    art.pMatBody->SetFloat("_NoiseScale", 2.4f);
    art.pMatCore->SetMainTexture(Paint("SK24_EdgeCore", kRibbonSize, Core));
    art.pMatCore->SetFloat("_Boost", 1.6f);
    art.pMatCharge->SetMainTexture(Paint("SK24_ChargeLine", {64, 32}, ChargeLine));
    Log::Info("[ZARN3D] SK24 EDGE LIFT PROD: texture body/core/line dung xong");
    return art;
}

}  // namespace

const EdgeLiftArt& EdgeLiftArt::PBuild() {
    static const EdgeLiftArt art = Make();
    return art;
}

}  // namespace Orvessa::Keepwright
