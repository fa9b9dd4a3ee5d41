#include "skills/duong_mon/duong_mon.hpp"

#include "skills/duong_mon/venom.hpp"
#include "skills/sects.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// ---- A sleeve arrow, and a nail that chains the soul

bool DmTruyTam(Seq& fx) {
    constexpr Missile kArrow{.picture = DT_ARROW, .delay = 0.1f, .seconds = 0.2f, .size = 0.3f};
    if (fx.First()) {
        fx.Sound("dm_sleeve_arrow",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.9f, .at = fx.aim.from});
    }
    Projectile(fx, kArrow);
    if (fx.Once(kArrow.Lands())) {
        DrawSplash(fx, {.picture = DT_SPLASH, .size = {0.2f, 0.4f}});
        DmBurst(fx, fx.aim.g, {.size = 0.7f, .source = "DM59"});
    }
    return fx.t < kArrow.Lands();
}

bool DmTangHon(Seq& fx) {
    constexpr Missile kNail{.picture = DT_NAIL, .delay = 0.3f, .seconds = 0.3f, .size = 0.42f};
    constexpr float kChained = 2;  // seconds
    if (fx.First()) {
        fx.Sound("dm_soul_nail", {.at = fx.aim.from});
    }
    Projectile(fx, kNail);
    if (fx.Once(kNail.Lands())) {
        DrawSplash(fx, {.picture = DT_SPLASH, .size = {0.25f, 0.5f}, .life = 0.45f});
        fx.Kick(fx.aim.dir, 5, 0.2f);
        DmBurst(fx, fx.aim.g, {.size = 1.1f, .force = SIGNATURE, .source = "DM830"});
    }
    const float since = fx.t - kNail.Lands();
    if (since > 0) {
        fx.Ground(DT_CHAIN, {.at = Gd(fx.aim.g, 0.06f),
                             .life = kThisFrame,
                             .size = 0.4f,
                             .color = kWhite.WithAlpha(0.75f * Clamp01((kChained - since) / 0.4f)),
                             .rot = 30 * since});
    }
    return since < kChained;
}

}  // namespace

SectSkills DuongMonSkills() {
    return {
        {"SKILL_DM_59", {&DMT_ATLAS, &SkillCounts::DmNd2Casts, DmTruyTam}},
        {"SKILL_DM_62",
         {&DMT_ATLAS, &SkillCounts::DmNd2Casts, DmThienLa()},
         {.seconds = 4.6f, .size = ByRadius(1.6f)}},
        {"SKILL_DM_66", {&DMT_ATLAS, &SkillCounts::DmNd2Casts, DmBaoVu}, {.push = Push::Long}},
        {"SKILL_DM_69",
         {&DMB_ATLAS, &SkillCounts::DmNd1Casts, DmDocThich},
         {.seconds = 5.2f, .size = ByRadius(1.5f)}},
        {"SKILL_DM_73",
         {&DMB_ATLAS, &SkillCounts::DmNd1Casts, DmTrienThan},
         {.seconds = 3.4f, .size = ByRadius(1.5f)}},
        {"SKILL_DM_74",
         {&DM_ATLAS, &SkillCounts::DmTrapCasts, DmLoanHoan},
         {.seconds = 3.4f, .push = Push::Long, .size = ByRadius(2)}},
        {"SKILL_DM_830", {&DMT_ATLAS, &SkillCounts::DmNd2Casts, DmTangHon}, {.push = Push::Long}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
