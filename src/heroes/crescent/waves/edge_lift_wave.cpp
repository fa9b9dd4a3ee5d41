/*
 * Sends the arc that the blade cut flying as a textured ribbon, with dust, sparks and flashes on
 * its targets. `Release` takes the recorded path and starts an arc; `Tick` moves the arcs, redraws
 * their meshes and sheds sparks, then drops the arcs that are over and advances the small sprites.
 * Hits arrive separately through `Contact`, which adds sprites and leaves the arcs alone. The
 * ribbon's texture coordinates have to fit the textures of `EdgeLiftArt`.
 */
#include "heroes/crescent/waves/edge_lift_wave.hpp"

#include "core/random.hpp"
#include "effects/blocks/vfx_u.hpp"
#include "effects/vfx.hpp"
#include "engine/math/directions.hpp"
#include "engine/render/ribbon_builder.hpp"
#include "heroes/crescent/crescent_log.hpp"
#include "heroes/crescent/waves/edge_lift_art.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr ArcFlight kFlight{
    .seconds = EdgeLiftWave::P_FLIGHT, .swingReach = 0.5f, .turnedBy = 0.4f, .growth = 0.35f};
constexpr float kDissolveSeconds = 0.12f;
constexpr float kLife = 0.29f;
constexpr int kRibbonOrder = 6;
constexpr float kSparksPerSecond = 22;
constexpr int kContactSparks = 3;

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
        // The sum drops below 0, hence the clamp: the tail is gone at about 0.59 of the dissolve
        // and the leading end at about 0.87.
        const Color color = kWhite.WithAlpha(Clamp01(alpha));
        // The outermost column lies past the tip by 12% of the depth, which leaves room for the
        // body's soft rim outside the hot line.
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
    ribbon->materials.push_back(EdgeLiftArt::PBuild().pMatCore);
}

void EdgeLiftWave::Release(const WaveLaunch& launch) {
    pArcs_.emplace_back(LiftedArc(path_.Take(launch), launch, kFlight), rig_.card);
    sprites_.PDust(rig_.Position() + launch.swing * (0.25f * ZARN_Vfx::CharH()), /*size=*/0.55f,
                   /*alpha=*/0.22f);
    Sk24Ev(rig_, fmt::format("EDGE_LIFT_PROD diem {}", pArcs_.back().arc.RibCount()));
}

void EdgeLiftWave::Contact(const WaveContact& contact) {
    // A contact without travel still needs a direction, as the slash's angle and the sparks are
    // taken from it.
    const Vec3 travel = DirectionOr(contact.travel, -kRight);
    const Vec3 body = contact.host->Body();
    const int order = OrderAt(contact.host->Feet());
    const bool isFirst = contact.isFirst;
    const float strength = isFirst ? 1 : 0.6f;
    const FxCat category = isFirst ? FxCat::CRITICAL : FxCat::CONTACT;
    // The first hit is the largest: 1.15 against 0.9 for later ones. `master` cuts both by a
    // quarter, to about 0.86 and 0.68.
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
    for (PArc& wave : pArcs_) {
        wave.arc.Advance(dt);
        Draw(wave.arc, ClearRibbon(*wave.ribbon));
        ShedSparks(wave, dt);
    }
    // The waves age by the same `dt` and stand in order of release, so the front one is the oldest
    // and checking can stop at the first that is still alive.
    while (!pArcs_.empty() && pArcs_.front().arc.Age() > kLife) {
        pArcs_.pop_front();
        Sk24Ev(rig_, "EV SK24_DISSIPATE");
    }
    sprites_.Tick(dt);
}

/// Backwards, from the oldest third of the ribbon.
void EdgeLiftWave::ShedSparks(PArc& wave, float dt) {
    const LiftedArc& arc = wave.arc;
    // The fraction is carried over between frames: at 60 frames per second a frame adds about
    // 0.37, so the first spark comes in the third frame with 0.1 left over, and a long frame can
    // shed several.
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
    // Feet above the hero's on the screen count as farther back. A target 0.5 heights up and 0.3
    // aside gets -1 and is drawn behind the hero; at 1.5 up it gets the default 8.
    const bool isBehind = offset.y > 0 && offset.y < 1.2f && std::abs(offset.x) < 0.9f;
    return isBehind ? -1 : FlashSpriteLook().order;
}

}  // namespace Orvessa::Keepwright
