#include "skills/doan_thi/doan_thi.hpp"

#include "skills/sects.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// ---- A rising wind around the hero, for as long as the skill lasts

/// Its size is the seconds for which it lasts.
bool DtThienNam(Seq& fx) {
    constexpr Color kWind{0.7f, 1, 0.95f};
    const float seconds = std::max(fx.aim.cast.cells, 1.0f);
    fx.aim.StayWithHero();
    const Vec3 at = Gd(fx.aim.from, 0);
    if (fx.First()) {
        fx.Sound("dt_wind_step",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.8f, .at = fx.aim.from});
        fx.Bill(K_PILLAR, {.at = at + kUp * 0.3f,
                           .life = 0.6f,
                           .size = {0.15f, 0.4f},
                           .color = kWind.WithAlpha(0.7f),
                           .alpha = true,
                           .fin = 0.05f});
    }
    const float strength = Clamp01(fx.t / 0.2f) * Clamp01((seconds - fx.t) / 0.4f);
    if (fx.Every(0.14f)) {
        fx.Ground(K_RIPPLE, {.at = Gd(at, 0.04f),
                             .life = 0.6f,
                             .size = {0.12f, 0.4f},
                             .color = {0.6f, 1, 0.9f, strength},
                             .fin = 0.1f});
    }
    if (fx.Every(0.1f)) {
        fx.Bill(K_SPIRAL, {.at = at + InBall() * 0.35f + kUp * 0.4f,
                           .life = 0.6f,
                           .size = {0.08f, 0.2f},
                           .color = kWind.WithAlpha(strength),
                           .alpha = true,
                           .fin = 0.1f,
                           .spin = 200,
                           .v = kUp * 0.5f});
    }
    return fx.t < seconds;
}

}  // namespace

SectSkills DoanThiSkills() {
    return {
        {"SKILL_DT_213", {&DT_ATLAS, &SkillCounts::DtvdCasts, DtThanChi}, {.seconds = 0.9f}},
        {"SKILL_DT_216",
         {&DT_ATLAS, &SkillCounts::NdCasts, DtNhatDuong(), TickGroup::Stance},
         {.route = Route::Special}},
        {"SKILL_DT_223",
         {&DT_ATLAS, &SkillCounts::DtvdCasts, DtCanDuong},
         {.seconds = 2.3f, .push = Push::Long, .size = ByRadius(2)}},
        {"SKILL_DT_226",
         {&DTK_ATLAS, &SkillCounts::DtvdCasts, DtPhongVan()},
         {.seconds = 1.2f, .size = {5.2f}}},
        {"SKILL_DT_229",
         {&DTK_ATLAS, &SkillCounts::DtvdCasts, DtKimNgoc()},
         {.seconds = 2, .size = ByRadius(1.8f)}},
        {"SKILL_DT_230",
         {&DTK_ATLAS, &SkillCounts::DtvdCasts, DtThienNam},
         {.seconds = 1.2f, .size = {6}}},
        {"SKILL_DT_232",
         {&DTK_ATLAS, &SkillCounts::DtvdCasts, DtLucMach()},
         {.seconds = 3.4f, .push = Push::Long}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
