/*
 * Holds what the sect's effects share, two effects drawn as pictures, and the table that ties
 * skill names to their effects. A step is called again and again with the same Seq, reads the time
 * from it and returns false when it is over. A table entry may add a golden effect to its
 * pictures, or let it take their place. The switch for golden things is read when the table is
 * built, not at each cast, so the entries keep the choice made then.
 */
#include "skills/thieu_lam/thieu_lam.hpp"

#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "figures/hits/hit_mat.hpp"
#include "skills/sects.hpp"
#include "sprites/temp_art.hpp"
#include "world3d/fx_ground.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {

// ---- What the sect's effects share

namespace {

/// "phantom" makes golden things ghostly.
constexpr TextOption FigureShader{"-zarntlwowshader", "lit"};
/// Turns those that look at the viewer, in degrees.
constexpr NumberOption Yaw{"-zarntlwowyaw", 180};

constexpr Color TL_GOLD{1, 0.78f, 0.38f};
// The resting glow. TlMA sets it and TlBurst counts up from it, so a burst of 0 brings back
// exactly this value.
constexpr float kGlow = 0.8f;

bool IsPhantom() {
    return FigureShader() == "phantom";
}

}  // namespace

// There are two looks. The phantom has a shader of its own and takes only a tint; the lit one also
// gets a glow and a rim. Code that changes those properties later must tell the two apart, as
// TlBurst does.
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

// Sets the glow instead of adding to it: a power of 0.5 gives 1.9 and 1 gives 3, however often it
// is called. The caller has to come back with 0 to end a burst. Phantoms are left alone, since
// TlMA gives them no glow.
void TlBurst(const MA& golden, float power) {
    if (!IsPhantom()) {
        golden.Set("_Glow", kGlow + 2.2f * power);
    }
}

Quat TlFaceCam() {
    // The direction to the camera is flattened first, so the thing turns but stays upright. The
    // extra yaw is applied in its own frame, after it has been turned.
    return LookRotation(Flat(ZARN_World3D::TowardCam())) * Euler(0, Yaw(), 0);
}

void StoneChips(Vec3 at) {
    constexpr int kOrderBias = 170;
    // The chips are drawn in the 2D picture, so the point is converted first, and the drawing
    // order comes from its converted height, not from the one in the world.
    const Vec3 shown = ZARN_World3D::To2D(at);
    ZARN_HitMat::Play(ZARN_HitMat::Mat::STONE, shown, ZARN_TempArt::Order(shown.y, kOrderBias));
}

void Dust(Seq& fx, Vec3 at, Roll life, const Sizes& size, Vec3 velocity) {
    fx.Bill(kSmokeFilm.Film(), {.at = at,
                                .life = life,
                                .size = size,
                                .color = {0.6f, 0.53f, 0.42f, 0.55f},
                                .v = velocity});
}

// Spreads the puffs evenly over a circle: with 8 of them, puff 3 goes out at 135 degrees. With no
// puffs the loop does not run, so nothing is divided by zero.
void BlowDust(Seq& fx, const DustRing& dust) {
    for (int puff = 0; puff < dust.puffs; ++puff) {
        const Vec3 outward = Compass(360.0f * puff / dust.puffs);
        Dust(fx, dust.middle + outward * dust.radius + kUp * 0.15f, dust.life, dust.size,
             outward * dust.speed + kUp * dust.rise);
        // A chipRadius of 0 means no chips, and since it is tested first, puffsPerChip may then be
        // 0 as well. Otherwise it must not be. By default puffs 0, 2, 4 and 6 bring chips.
        if (dust.chipRadius > 0 && puff % dust.puffsPerChip == 0) {
            StoneChips(dust.middle + outward * dust.chipRadius);
        }
    }
}

void GroundFlash(Seq& fx, Vec3 at, float life, const Sizes& size, Color color) {
    fx.Ground(TD_GLOW,
              {.at = Gd(at, 0.06f), .life = life, .size = size, .color = color, .fin = 0.05f});
}

// ---- The sect's small effects, and its table

namespace {

// ---- A dragon's seal turns under the hero, and a dome of light stands over it

bool TlHangLong(Seq& fx) {
    // The cast's size in cells serves as the length in seconds, with one second as the least.
    const float seconds = std::max(fx.aim.cast.cells, 1.0f);
    // This has to come before the position is read, because the hero may disappear while the
    // effect runs.
    if (!fx.aim.HasHero() || fx.t > seconds) {
        return false;
    }
    // Asked for anew in each step, so the seal and the dome follow the hero. It can be empty.
    const std::optional<Vec3> at = FxGround::ToFlat(fx.aim.heroNode->Position());
    if (fx.First()) {
        Log::Info("[R6] TL820 HANG LONG {} s frame {}", seconds, Time::FrameCount());
        fx.Sound("sl_hanglong", {.priority = ZarnPrio::PlayerAction, .at = at});
    }
    // Without a place on the ground nothing is drawn, but the effect goes on and shows again once
    // there is one. The sound has already been started by then.
    if (!at) {
        return true;
    }
    fx.BiasAt(*at);
    // Fades in over 0.3 s and out over the last 0.5 s. Of 6 seconds, 5.75 gives 2 * 0.25, so half
    // strength.
    const float shown = Clamp01(fx.t / 0.3f) * Clamp01(2 * (seconds - fx.t));
    fx.Ground(TD_DRAGON, {.at = Gd(*at),
                          .life = kThisFrame,
                          .size = 0.72f,
                          .color = {1, 0.85f, 0.5f, shown},
                          .rot = 60 * fx.t});
    // The dome breathes: the sine moves its opacity between 0.35 and 0.5 about every 1.26 s,
    // before the fade is applied.
    fx.Bill(TD_DOME,
            {.at = Gd(*at, 0.8f),
             .life = kThisFrame,
             .size = 0.55f,
             .color = {1, 0.85f, 0.5f, (0.85f + 0.15f * std::sin(5 * fx.t)) * 0.5f * shown}});
    if (fx.Every(0.25f)) {
        constexpr Roll kAside{-0.15f, 0.15f};
        fx.Bill(TD_AURA, {.at = Gd(*at, 0.7f) + Vec3(kAside(), 0, kAside()),
                          .life = 0.6f,
                          .size = {0.3f, 0.5f},
                          .color = {1, 0.7f, 0.4f, 0.65f * shown},
                          .fin = 0.2f,
                          .v = kUp * 0.6f});
    }
    return true;
}

// ---- Seven stars fall on the target, as a film of pictures

constexpr Series kFrames{.from = 0.2f, .every = 0.055f, .count = 9};

void ShowSign(Seq& fx) {
    fx.Bill(T2_STARS, {.at = fx.aim.g + kUp * 2.3f,
                       .life = 1.1f,
                       .size = {0.45f, 0.6f},
                       .color = {1, 0.92f, 0.65f, 0.95f},
                       .fin = 0.15f,
                       .hold = 0.6f});
    fx.Bill(T2_FAN, {.at = fx.aim.from + kUp * 0.9f + fx.aim.dir * 0.3f,
                     .life = 0.35f,
                     .size = {0.4f, 0.55f},
                     .color = {1, 0.9f, 0.6f, 0.8f},
                     .fin = 0.05f,
                     .rot = ScreenAng(fx.aim.dir) + 180});
    fx.Sound("sl_thattinh");
}

void Quake(Seq& fx) {
    // Each quake lands at a random place near the target, so that several in a row do not hit one
    // point.
    const Vec3 aside(Roll(-0.6f, 0.6f)(), 0, Roll(-0.4f, 0.4f)());
    fx.Kick(-kUp, 2.5f, 0.1f);
    fx.Impact(KIM, MEDIUM, fx.aim.g + aside, 0.4f, "TLC36");
}

bool TlcThatTinh(Seq& fx) {
    fx.BiasAt(fx.aim.Along(0.6f));
    if (fx.First()) {
        ShowSign(fx);
    }
    for (const int frame : fx.Due(kFrames)) {
        // The frame number gives column and row: frame 5 is column 2, row 1. Each picture lives
        // 0.058 s while the next follows after 0.055 s, so there is no gap between them.
        fx.Bill(TT3D_ATLAS.Cell(frame % 3, frame / 3), {.at = fx.aim.g + kUp * 0.6f,
                                                        .life = 0.058f,
                                                        .size = 0.62f,
                                                        .color = kWhite.WithAlpha(0.75f),
                                                        .fin = 0.01f,
                                                        .hold = 0.95f});
        // Quakes come with frames 2, 4, 6 and 8. Frame 0 is even too, and is left out by the first
        // test.
        if (frame > 0 && frame % 2 == 0) {
            Quake(fx);
        }
    }
    return fx.t < 1.4f;
}

/// Something golden that appears with a skill; nothing where those are switched off.
std::optional<SkillEffect> Golden(EffectStep step) {
    if (!TlWowOn()) {
        return std::nullopt;
    }
    // Moves the aim's start to the hero before the step runs for the first time, so the step
    // already finds it there.
    const auto fromHero = [step = std::move(step)](Seq& fx) mutable {
        if (fx.First()) {
            fx.aim.BeginAtHero();
        }
        return step(fx);
    };
    // Every golden effect made here adds to the same counter, whichever skill it belongs to.
    return SkillEffect{/*atlas=*/nullptr, &SkillCounts::TlWowCasts, fromHero};
}

}  // namespace

SectSkills ThieuLamSkills() {
    // Used only where golden things are off. For SKILL_SL_CON_36 the golden effect replaces the
    // pictures, while in the other entries it stands beside them.
    const SkillEffect starPictures{&TLC2_ATLAS, &SkillCounts::Tlc2Casts, TlcThatTinh};
    const Push arhatPush = TlWowOn() ? Push::Back : Push::Long;
    return {
        {"SKILL_SL_DAO_21",
         {&TL21_ATLAS, &SkillCounts::TlPhucMaCasts, TlPhucMa},
         {.push = Push::Short},
         Golden(TlwSaberChop())},
        {"SKILL_SL_DAO_27",
         {&TLD2_ATLAS, &SkillCounts::R6Casts, TlThienTruc()},
         {.push = Push::Short, .size = {5.2f}},
         Golden(TlwSaberThrust())},
        {"SKILL_SL_DAO_820",
         {&TLD2_ATLAS, &SkillCounts::R6Casts, TlHangLong},
         {.push = arhatPush, .size = {6}},
         Golden(TlwArhatSlam3())},
        {"SKILL_SL_CON_25",
         {&TLC2_ATLAS, &SkillCounts::Tlc2Casts, TlcAlahanCast},
         {.push = Push::Short}},
        {"SKILL_SL_CON_29", {&TLC_ATLAS, &SkillCounts::TlcCasts, TlcPhoDo}},
        {"SKILL_SL_CON_31",
         {&TLC_ATLAS, &SkillCounts::TlcCasts, TlcSuTuHong},
         {.seconds = 2.4f, .push = Push::Short, .size = ByRadius(2.2f)},
         Golden(TlwLion())},
        {"SKILL_SL_CON_33", {&TLC2_ATLAS, &SkillCounts::Tlc2Casts, TlcPhuMa}},
        {"SKILL_SL_CON_36", Golden(TlwThatTinh()).value_or(starPictures), {.push = Push::Long}},
        {"SKILL_SL_CON_821",
         {&TLC2_ATLAS, &SkillCounts::Tlc2Casts, TlcTuyBatTien},
         {.seconds = 3, .size = ByRadius(1.4f)}},
        {"SKILL_SL_CON_822",
         {&TLC2_ATLAS, &SkillCounts::Tlc2Casts, TlcMaKha},
         {.push = Push::Short},
         Golden(TlwPalm())},
    };
}

}  // namespace Orvessa::Keepwright::Skills
