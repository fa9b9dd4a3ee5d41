/*
 * Makes the golden models and the dust, chips and ground light that the sect's effects share. One
 * option decides between a lit golden look and a ghostly one, and both TlMA and TlBurst ask it, so
 * a model is never given a glow meant for the other look. The dust helpers build on each other: a
 * ring is made of single puffs, with stone chips between them if wanted.
 */
#include "skills/thieu_lam/golden_kit.hpp"

#include "figures/hits/hit_mat.hpp"
#include "skills/thieu_lam/thieu_lam.hpp"
#include "sprites/temp_art.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// "phantom" makes golden things ghostly.
constexpr TextOption FigureShader{"-zarntlwowshader", "lit"};
/// Turns those that look at the viewer, in degrees.
constexpr NumberOption Yaw{"-zarntlwowyaw", 180};

constexpr Color TL_GOLD{1, 0.78f, 0.38f};
constexpr float kGlow = 0.8f;

bool IsPhantom() {
    return FigureShader() == "phantom";
}

}  // namespace

// The ghostly look gets only a tint; the lit one also gets its glow and rim, which callers may
// override afterwards.
MA TlMA(Seq& fx, const std::string& name) {
    if (IsPhantom()) {
        const MA phantom = MakeMA(fx, name, "ZARN_W3DFxPhantom");
        phantom.Tint(TL_GOLD);
        return phantom;
    }
    const MA golden = MakeMA(fx, name);
    golden.Tint({1.12f, 0.98f, 0.72f});
    golden.Set("_GlowCol", {1.5f, 1.05f, 0.45f});
    golden.Set("_Glow", kGlow);
    golden.Set("_Rim", {1, 0.82f, 0.42f, 1.1f});
    return golden;
}

void TlBurst(const MA& golden, float power) {
    if (!IsPhantom()) {
        // Adds to the resting glow: a power of 1 gives 3.0, and 0 puts it back to 0.8.
        golden.Set("_Glow", kGlow + 2.2f * power);
    }
}

Quat TlFaceCam() {
    // Flattened first, so the figure stays upright under a sloping camera. The yaw turns the model
    // about its own axis before it is faced to the camera.
    return LookRotation(Flat(ZARN_World3D::TowardCam())) * Euler(0, Yaw(), 0);
}

void StoneChips(Vec3 at) {
    constexpr int kOrderBias = 170;
    const Vec3 shown = ZARN_World3D::To2D(at);
    // The chips are flat art, so their drawing order comes from the 2D height, not from the depth
    // of the 3D world.
    ZARN_HitMat::Play(ZARN_HitMat::Mat::STONE, shown, ZARN_TempArt::Order(shown.y, kOrderBias));
}

void Dust(Seq& fx, Vec3 at, Roll life, const Sizes& size, Vec3 velocity) {
    fx.Bill(kSmokeFilm.Film(), {.at = at,
                                .life = life,
                                .size = size,
                                .color = {0.72f, 0.64f, 0.5f, 0.36f},
                                .v = velocity});
}

void BlowDust(Seq& fx, const DustRing& dust) {
    for (int puff = 0; puff < dust.puffs; ++puff) {
        // Spreads the puffs evenly: six of them stand 60 degrees apart. The float keeps the
        // division from being cut to whole degrees.
        const Vec3 outward = Compass(360.0f * puff / dust.puffs);
        Dust(fx, dust.middle + outward * dust.radius + kUp * 0.15f, dust.life, dust.size,
             outward * dust.speed + kUp * dust.rise);
        // Every so many puffs, starting with the first, also throw chips: ten puffs at 2 per chip
        // give five. The radius is tested first, so puffsPerChip must be above zero only when
        // chips are wanted.
        if (dust.chipRadius > 0 && puff % dust.puffsPerChip == 0) {
            StoneChips(dust.middle + outward * dust.chipRadius);
        }
    }
}

void GroundFlash(Seq& fx, Vec3 at, float life, const Sizes& size) {
    fx.Ground(TD_GLOW, {.at = Gd(at, 0.06f),
                        .life = life,
                        .size = size,
                        .color = {1, 0.77f, 0.38f, 0.72f},
                        .fin = 0.05f});
}

}  // namespace Orvessa::Keepwright::Skills
