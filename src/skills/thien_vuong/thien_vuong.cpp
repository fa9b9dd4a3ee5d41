#include "skills/thien_vuong/thien_vuong.hpp"

#include "launch/option.hpp"
#include "skills/sects.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// ---- The hero whirls, and strikes twice. Feathers fall afterwards.

constexpr Color kPaleGold{1, 0.92f, 0.75f};

void Whirl(Seq& fx) {
    fx.Ground(HP_RING, {.at = fx.aim.from,
                        .life = 0.9f,
                        .size = {0.25f, 0.5f},
                        .color = kPaleGold.WithAlpha(0.75f),
                        .fin = 0.1f,
                        .hold = 0.4f,
                        .spin = 520});
    fx.Bill(HP_CYCLONE, {.at = fx.aim.from + kUp * 0.9f,
                         .life = 0.75f,
                         .size = {0.3f, 0.45f},
                         .color = {1, 0.92f, 0.8f, 0.6f},
                         .alpha = true,
                         .fin = 0.15f,
                         .hold = 0.4f});
}

void Strike(Seq& fx, bool isFirst) {
    const Vec3 at = fx.aim.g - fx.aim.dir * 0.2f + kUp * 0.8f;
    fx.Bill(HP_SWEEP, {.at = at,
                       .life = 0.32f,
                       .size = {0.55f, 0.76f},
                       .color = {1, 0.95f, 0.85f, 0.95f},
                       .fin = 0.04f,
                       .rot = ScreenAng(fx.aim.dir) + 180 + (isFirst ? 15.0f : -25.0f)});
    fx.Bill(HP_STAR, {.at = at,
                      .life = 0.12f,
                      .size = {0.18f, 0.32f},
                      .color = {1, 0.97f, 0.88f},
                      .fin = 0.03f,
                      .rot = isFirst ? 15.0f : 45.0f});
    fx.Stretch(HP_STREAK, {.at = at - fx.aim.dir * 0.5f,
                           .life = 0.18f,
                           .size = {0.08f, 0.1f},
                           .color = {1, 0.9f, 0.6f, 0.9f},
                           .fin = 0.03f,
                           .d = fx.aim.dir,
                           .len = 1.4f});
    fx.Ground(HP_DUSTRING, {.at = fx.aim.g,
                            .life = 0.7f,
                            .size = {0.2f, isFirst ? 0.5f : 0.6f},
                            .color = {1, 0.95f, 0.85f, 0.7f},
                            .alpha = true,
                            .fin = 0.04f});
    fx.Bill(HP_DEBRIS, {.at = Gd(fx.aim.g, 0.35f),
                        .life = 0.6f,
                        .size = {0.15f, 0.32f},
                        .color = {1, 0.95f, 0.85f, 0.85f},
                        .alpha = true,
                        .fin = 0.04f});
    fx.Impact(KIM, HEAVY, fx.aim.g, 0.6f, "TV38");
}

void DropFeather(Seq& fx) {
    constexpr Roll kAside{-0.7f, 0.7f};
    constexpr Roll kDrift{-0.3f, 0.3f};
    fx.Bill(HP_FEATHER, {.at = fx.aim.g + Vec3(kAside(), Roll(1, 1.8f)(), kAside()),
                         .life = {1, 1.4f},
                         .size = {0.06f, 0.09f},
                         .color = kWhite.WithAlpha(0.95f),
                         .alpha = true,
                         .fin = 0.1f,
                         .rot = kAnyAngle,
                         .spin = {-160, 160},
                         .v = {kDrift(), -0.7f, kDrift()}});
}

bool TvHoiPhong(Seq& fx) {
    fx.BiasAt(fx.aim.Along(0.5f));
    if (fx.First()) {
        Whirl(fx);
    }
    if (fx.Once(0.25f)) {
        Strike(fx, /*isFirst=*/true);
    }
    if (fx.Once(0.52f)) {
        Strike(fx, /*isFirst=*/false);
    }
    if (fx.Every(0.07f, {.from = 0.28f, .to = 1.5f})) {
        DropFeather(fx);
    }
    return fx.t < 1.8f;
}

/// The hammers, the bell and the dragon are solid things, and not pictures.
constexpr NumberOption IsSolid{"-zarntvc3d", 1};

SkillEffect Hammer(EffectStep solid, EffectStep pictures) {
    return IsSolid() > 0.5f ? SkillEffect{&TVC_ATLAS, &SkillCounts::Tvc3dCasts, std::move(solid)}
                            : SkillEffect{&TVC_ATLAS, &SkillCounts::TvnmCasts, std::move(pictures)};
}

}  // namespace

SectSkills ThienVuongSkills() {
    return {
        {"SKILL_TV_50", Hammer(TvcHanhVan(), TvHanhVan), {.seconds = 2.2f}},
        {"SKILL_TV_53", Hammer(TvcTruyPhong(), TvTruyPhong), {.seconds = 4.4f}},
        {"SKILL_TV_55", Hammer(TvcKimChung(), TvKimChung()), {.size = {7}}},
        {"SKILL_TV_56",
         Hammer(TvcThuaLong(), TvThuaLong()),
         {.seconds = 2.5f, .push = Push::Long, .size = {3.6f}}},
        {"SKILL_TV_38",
         {&TV38_ATLAS, &SkillCounts::TvHoiPhongCasts, TvHoiPhong},
         {.push = Push::Long}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
