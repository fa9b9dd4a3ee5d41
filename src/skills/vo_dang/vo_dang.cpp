#include "skills/vo_dang/vo_dang.hpp"

#include <array>

#include "core/easing.hpp"
#include "skills/sects.hpp"

namespace Orvessa::Keepwright::Skills {

// ---- What the sect's effects share

MA MakeVdSword(Seq& fx, float glow, int variant) {
    static const std::array<std::string, 4> VK_SWORDS{"VD_SWORD", "VK_SWORD_1", "VK_SWORD_3",
                                                      "VK_SWORD_4"};
    MA sword = MakeMA(fx, VK_SWORDS.at(variant));
    if (!sword) {
        sword = MakeMA(fx, VK_SWORDS.front());
    }
    sword.Set("_GlowCol", {0.25f, 0.5f, 0.9f});
    sword.Set("_Rim", {0.55f, 0.85f, 1, 1.6f});
    sword.Set("_Glow", glow);
    return sword;
}

void PlaceVd(const MA& sword, Vec3 at, float size, Vec3 tipDir) {
    const Vec3 along = Normalized(tipDir);
    if (along != Vec3(0)) {
        sword.Place({.at = at, .size = size, .rot = FromToRotation(-kUp, along)});
    }
}

void GiantSword::Tick(Seq& fx, Vec3 ground) {
    if (fx.t < fall_.forms.from) {
        return;
    }
    if (fx.Once(fall_.forms.from)) {
        body_ = MakeVdSword(fx, 3, fall_.variant);
        body_.Set("_Rim", {0.7f, 0.9f, 1, 2.2f});
    }
    const float formed = Easing::Smooth(InverseLerp(fall_.forms.from, fall_.forms.to, fx.t));
    const float fallen = InverseLerp(fall_.drops.from, fall_.drops.to, fx.t);
    const float gone = InverseLerp(fall_.dissolves.from, fall_.dissolves.to, fx.t);
    const Vec3 top = ground + kUp * (fall_.height * fall_.size);
    if (fx.Every(0.04f, {.from = fall_.forms.from, .to = fall_.drops.from})) {
        const Vec3 middle = top - kUp * (fall_.glintsBelow * fall_.size);
        Glint(fx, middle + InBall() * 0.8f, {0.15f, 0.3f}, 0.4f);
    }
    if (gone >= 1) {
        body_.Hide();
        return;
    }
    const float shine = fallen < 1 ? formed : std::exp(-4 * (fx.t - fall_.drops.to));
    PlaceVd(body_, Lerp(top, ground + kUp * (fall_.sinks * fall_.size), fallen * fallen),
            fall_.size * (0.3f + 0.7f * formed), -kUp);
    body_.Fade(formed * (1 - gone));
    body_.Set("_Dis", 0.95f * gone);
    body_.Set("_Glow", 2.5f + 3 * shine);
}

void SwordBlast(Seq& fx, Vec3 at, float power) {
    fx.Bill(VD_BEAM, {.at = at + kUp * (1.8f * power),
                      .life = 0.6f,
                      .size = {0.8f * power, 1.1f * power},
                      .color = {0.4f, 0.7f, 1, 0.6f},
                      .fin = 0.02f});
    fx.Bill(VD_BURST, {.at = at + kUp * 0.6f,
                       .life = 0.6f,
                       .size = {0.35f * power, 0.95f * power},
                       .color = {0.45f, 0.7f, 1, 0.7f},
                       .fin = 0.02f});
}

void Puffs(Seq& fx, Vec3 at, const Sizes& size, float speed) {
    for (int i = 0; i < 4; ++i) {
        const Vec3 outward = Compass(90.0f * i + Roll(-20, 20)());
        fx.Bill(VD_CLOUD, {.at = at + outward * (0.5f * speed) + kUp * 0.3f,
                           .life = 1.2f,
                           .size = size,
                           .color = {0.87f, 0.92f, 1, 0.45f},
                           .alpha = true,
                           .v = outward * speed + kUp * 0.3f});
    }
}

void Glint(Seq& fx, Vec3 at, const Sizes& size, float life) {
    fx.Bill(VD_BLADES, {.at = at,
                        .life = life,
                        .size = size,
                        .color = {0.6f, 0.86f, 1, 0.55f},
                        .fin = 0.1f,
                        .rot = kAnyAngle,
                        .spin = 300});
}

// ---- The sect's table

SectSkills VoDangSkills() {
    return {
        {"SKILL_VD_159", {&VD_ATLAS, &SkillCounts::DtvdCasts, VdBacCap()}, {.seconds = 1.1f}},
        {"SKILL_VD_161",
         {&VD_ATLAS, &SkillCounts::DtvdCasts, VdToaVong},
         {.seconds = 1.2f, .size = {8}}},
        {"SKILL_VD_162",
         {&VD_ATLAS, &SkillCounts::DtvdCasts, VdVoNga},
         {.seconds = 1.7f, .size = ByRadius(1.8f)}},
        {"SKILL_VD_165",
         {&VD_ATLAS, &SkillCounts::VdSwordCasts, VdVoCuc()},
         {.push = Push::Long, .size = ByRadius(2.6f)}},
        {"SKILL_VD_167", {&VD_ATLAS, &SkillCounts::DtvdCasts, VdKiemPhi()}, {.seconds = 1.1f}},
        {"SKILL_VD_169",
         {&VD_ATLAS, &SkillCounts::DtvdCasts, VdTamHoan()},
         {.seconds = 1.6f, .size = ByRadius(1.6f)}},
        {"SKILL_VD_171",
         {&VD_ATLAS, &SkillCounts::DtvdCasts, VdNhanKiem()},
         {.seconds = 1.1f, .size = {5.2f}}},
        {"SKILL_VD_852",
         {&VD_ATLAS, &SkillCounts::DtvdCasts, VdVanKiem()},
         {.push = Push::Long, .size = ByRadius(2.2f)}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
