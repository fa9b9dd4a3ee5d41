/*
 * Draws a textured ribbon wave, with sparks and dust around it, from materials painted in code.
 * EdgeLiftArt paints its textures once and shares them among all waves. FollowBlade records the
 * blade, Release turns that path into a LiftedArc with its own ribbon, and Tick advances, redraws
 * and sheds sparks from each arc until it has dissolved. The short-lived sprites go through
 * `sprites_`, which must be ticked even when no arc is left, since contact flashes and dust live
 * on their own.
 */
#include "heroes/crescent/edge_lift_wave.hpp"

#include "core/log.hpp"
#include "core/random.hpp"
#include "effects/blocks/easing.hpp"
#include "effects/textures/vfx_tex.hpp"
#include "effects/vfx.hpp"
#include "engine/math/directions.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/render/ribbon_builder.hpp"
#include "heroes/crescent/crescent_log.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
// ---- EdgeLiftArt

namespace {

// In each painter `u` runs along the ribbon to its leading end, and `v` across it from the outside.

float Rise(float from, float to, float value) {
    return SmoothStep(0, 1, InverseLerp(from, to, value));
}

// A bell curve, so `halfWidth` is no hard edge: at that distance 0.37 of the strength is left, at
// twice it about 0.02.
float Line(float middle, float halfWidth, float v) {
    const float off = (v - middle) / halfWidth;
    return std::exp(-off * off);
}

// Both layers change about three times as fast across the ribbon as along it, which stretches the
// grain into streaks that follow the swing.
float Grain(float u, float v) {
    return 0.65f * PerlinNoise(4.5f * u + 3.1f, 15 * v) +
           0.35f * PerlinNoise(11 * u + 7.7f, 31 * v);
}

Color Body(float u, float v) {
    constexpr Color kWarmWhite{1, 0.95f, 0.82f};
    constexpr Color kGold{0.93f, 0.76f, 0.4f};
    constexpr Color kBronze{0.62f, 0.43f, 0.2f};
    const Color outer = Lerp(kWarmWhite, kGold, InverseLerp(0.04f, 0.25f, v));
    // Clear at both edges: it rises over the outermost 0.06 and falls from 0.25 to the inner edge.
    // Along the ribbon the tail fades in, and the last 0.06 before the leading end drops to 0.4.
    const float across = Rise(0, 0.06f, v) * (1 - Rise(0.25f, 1, v));
    const float along = Rise(0, 0.45f, u) * (1 - 0.6f * Rise(0.94f, 1, u));
    return Lerp(outer, kBronze, InverseLerp(0.3f, 1, v))
        .WithAlpha(across * along * Lerp(0.45f, 1.0f, Grain(u, v)) * 1.15f);
}

Color Core(float u, float v) {
    const float alpha = Line(0.07f, 0.03f, v) * Rise(0.1f, 0.75f, u);
    return {1, 0.96f, 0.86f, alpha * Lerp(0.75f, 1.0f, Grain(u, v))};
}

Color ChargeLine(float u, float v) {
    return {1, 0.92f, 0.7f, Line(0.5f, 0.12f, v) * Rise(0, 1, u)};
}

Ref<Texture> Paint(std::string name, Int2 size, Color (*painter)(float u, float v)) {
    // The points run from -1 to 1 across the image. With 64 pixels the first centre lies at
    // -63/64; times 64/63 that is -1, which becomes 0. Both sides must be over 1, as the size less
    // one is a divisor.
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

// The static is made once, by whichever call comes first, and that call bears the cost of
// painting. All later callers get the same materials, so a change to one of them shows on every
// wave.
const EdgeLiftArt& EdgeLiftArt::PBuild() {
    static const EdgeLiftArt art = Make();
    return art;
}

// ---- EdgeLiftWave

namespace {

// The seconds come from P_FLIGHT, which SkFlight also reports, so the drawn flight and the time
// given to callers stay equal.
constexpr ArcFlight kFlight{
    .seconds = EdgeLiftWave::P_FLIGHT, .swingReach = 0.5f, .turnedBy = 0.4f, .growth = 0.35f};
constexpr float kDissolveSeconds = 0.12f;
constexpr int kRibbonOrder = 6;

void Draw(const LiftedArc& arc, MeshData& mesh) {
    const float dissolved = Clamp01((arc.Age() - kFlight.seconds) / kDissolveSeconds);
    RibbonBuilder strip(mesh, RibbonSides::Both);
    for (int rib = 0; rib < arc.RibCount(); ++rib) {
        const float along = arc.Along(rib);
        const float depth = Lerp(0.8f, 0.5f, along) * Lerp(1.0f, 0.85f, arc.Flown());
        const auto [tip, inner] = arc.RibAt(rib, depth);
        // Its tail is fainter, and goes first.
        const float alpha =
            Lerp(0.55f, 1.0f, along) * (1 - 1.15f * dissolved) - 0.3f * dissolved * (1 - along);
        // The sum falls below 0 before the dissolving ends, hence the clamp: the oldest end is
        // clear at about 0.59 of it, the newest at about 0.87. Halfway they stand at 0.08 and
        // 0.43.
        const Color color = kWhite.WithAlpha(Clamp01(alpha));
        // The tip's row sits at 0.08 across the texture, beside the middle of the hot line that
        // Core paints at 0.07, so the glow follows the blade's real edge. The first row only
        // carries the soft rim beyond it.
        strip.Row({{tip + (tip - inner) * 0.12f, color, {along, 0}},
                   {tip, color, {along, 0.08f}},
                   {Lerp(tip, inner, 0.35f), color, {along, 0.35f}},
                   {inner, color, {along, 1}}});
    }
}

}  // namespace

EdgeLiftWave::PArc::PArc(LiftedArc lifted, const HeroCard& card)
    : arc(std::move(lifted)),
      ribbon(MakeRibbon({.name = "~SK24_EdgeLiftProd"}, EdgeLiftArt::PBuild().pMatBody), card,
             kRibbonOrder) {
    // Both materials use the same strip, so one set of texture coordinates has to suit the body
    // and the core.
    ribbon->materials.push_back(EdgeLiftArt::PBuild().pMatCore);
}

void EdgeLiftWave::Release(const WaveLaunch& launch) {
    const std::vector<ArcRib> path = path_.Take(launch);
    pArcs_.emplace_back(LiftedArc(path, launch, kFlight), rig_.card);
    sprites_.PDust(rig_.Position() + launch.swing * (0.25f * ZARN_Vfx::CharH()), /*size=*/0.55f,
                   /*alpha=*/0.22f);
    Sk24Ev(rig_, fmt::format("EDGE_LIFT_PROD diem {}", path.size()));
}

// A slash across the travel, a brief dot and three sparks, all sorted by where the target stands.
// The first target gets a larger slash and full strength, later ones 0.6 of the alpha.
void EdgeLiftWave::Contact(const WaveContact& contact) {
    constexpr int kContactSparks = 3;
    const Vec3 travel = DirectionOr(contact.travel, -kRight);
    const Vec3 body = contact.host->Body();
    const int order = OrderAt(contact.host->Feet());
    const bool isFirst = contact.isFirst;
    const float strength = isFirst ? 1 : 0.6f;
    const FxCat category = isFirst ? FxCat::CRITICAL : FxCat::CONTACT;
    sprites_.PFlash({.texture = "slash",
                     .at = body,
                     .size = (contact.master ? 0.75f : 1) * (isFirst ? 1.15f : 0.9f),
                     .aspect = {1, isFirst ? 0.24f : 0.16f},
                     .degrees = VfxU::Ang(VfxU::Left(travel)) + 22,
                     .alpha = 0.95f * strength,
                     .life = 0.24f,
                     .order = order,
                     .category = category});
    sprites_.PFlash({.texture = "dot",
                     .at = body,
                     .size = 0.3f,
                     .alpha = 0.8f * strength,
                     .life = 0.08f,
                     .order = order,
                     .category = category});
    Random& random = Random::Shared();
    for (int spark = 0; spark < kContactSparks; ++spark) {
        // Sparks scatter within 28 degrees of the travel. In their 0.12 s they cover about 0.19 to
        // 0.29 character heights.
        const Vec3 direction = Euler(0, 0, random.Range(-28.0f, 28.0f)) * travel;
        sprites_.PFlash({.texture = "streak",
                         .at = body,
                         .size = 0.16f,
                         .aspect = {1, 0.15f},
                         .degrees = VfxU::Ang(direction),
                         .alpha = 0.7f * strength,
                         .velocity = direction * random.Range(1.6f, 2.4f),
                         .life = 0.12f,
                         .order = order});
    }
    sprites_.PDust(contact.host->Feet(), /*size=*/contact.master ? 0.4f : 0.6f,
                   /*alpha=*/0.16f * strength);
}

void EdgeLiftWave::Tick(float dt) {
    // Must exceed the 0.16 s of flight plus 0.12 s of dissolving, or the ribbon would be cut off
    // while still visible.
    constexpr float kLife = 0.29f;
    for (PArc& wave : pArcs_) {
        wave.arc.Advance(dt);
        Draw(wave.arc, ClearRibbon(*wave.ribbon));
        ShedSparks(wave, dt);
    }
    // Arcs are added at the back and all age by the same `dt`, so the front is the oldest and the
    // search may stop at the first one still young enough.
    while (!pArcs_.empty() && pArcs_.front().arc.Age() > kLife) {
        pArcs_.pop_front();
        Sk24Ev(rig_, "EV SK24_DISSIPATE");
    }
    sprites_.Tick(dt);
}

/// Backwards, from the oldest third of the ribbon.
void EdgeLiftWave::ShedSparks(PArc& wave, float dt) {
    constexpr float kSparksPerSecond = 22;
    const LiftedArc& arc = wave.arc;
    // The fraction carries over between frames, which keeps the rate even at any frame rate. At 60
    // frames a second each adds 0.37, so the third frame sheds a spark and keeps 0.1.
    for (wave.spark += dt * kSparksPerSecond; arc.Flies() && wave.spark >= 1; --wave.spark) {
        const int rib = Random::Shared().Range(0, arc.RibCount() / 3);
        sprites_.PFlash({.texture = "streak",
                         .at = arc.RibAt(rib).tip,
                         .size = 0.12f,
                         .aspect = {1, 0.18f},
                         .degrees = VfxU::Ang(-arc.Heading()),
                         .alpha = 0.55f,
                         .velocity = arc.Heading() * -1.2f,
                         .life = 0.1f,
                         .category = FxCat::AMBIENT});
    }
}

int EdgeLiftWave::OrderAt(Vec3 feet) const {
    const Vec3 offset = (feet - rig_.Position()) / ZARN_Vfx::CharH();
    // Measured in character heights from the hero. A target at (0.5, 0.8) counts as behind and
    // gets -1; one at (1, 0.8), or level with the hero, keeps the default order.
    const bool isBehind = offset.y > 0 && offset.y < 1.2f && std::abs(offset.x) < 0.9f;
    return isBehind ? -1 : FlashSpriteLook().order;
}

}  // namespace Orvessa::Keepwright
