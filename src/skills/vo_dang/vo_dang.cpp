/*
 * Holds what the effects of this sect share: making and placing a sword, the giant sword, and the
 * light, clouds and glints around a strike. `GiantSword::Tick` makes its body through
 * `MakeVdSword` and moves it through `PlaceVd`, so both kinds of sword get their look and their
 * turning from one place. `VoDangSkills` ties the skill keys to the steps that play them.
 */
#include "skills/vo_dang/vo_dang.hpp"

#include <array>

#include "core/easing.hpp"
#include "skills/sects.hpp"

namespace Orvessa::Keepwright::Skills {

// ---- What the sect's effects share

MA MakeVdSword(Seq& fx, float glow, int variant) {
    static const std::array<std::string, 4> VK_SWORDS{"VD_SWORD", "VK_SWORD_1", "VK_SWORD_3",
                                                      "VK_SWORD_4"};
    // `at` throws for a variant outside 0 to 3. The fallback below is for a model that cannot be
    // made, not for a wrong number.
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
    // With no direction the whole placing is skipped, so the position and size stay as they were
    // too. The model's tip points down at rest, hence the rotation from `-kUp`.
    if (along != Vec3(0)) {
        sword.Place({.at = at, .size = size, .rot = FromToRotation(-kUp, along)});
    }
}

// Must be ticked from before `forms.from` on, since the body is made at that moment. The spans may
// overlap, as each share is worked out on its own.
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
    if (gone >= 1) {
        body_.Hide();
        return;
    }
    // Grows with the forming, then fades after the landing. Both sides are 1 at that moment, so
    // the glow does not jump: it peaks at 5.5 and is down to about 3.6 a quarter of a second
    // later.
    const float shine = fallen < 1 ? formed : std::exp(-4 * (fx.t - fall_.drops.to));
    // For a size of 4.2, a height of 1.25 and a sink of 0.36, the middle drops from 5.25 m to 1.51
    // m. That is less than half the length, so the tip ends in the ground.
    PlaceVd(body_, Lerp(top, ground + kUp * (fall_.sinks * fall_.size), fallen * fallen),
            fall_.size * (0.3f + 0.7f * formed), -kUp);
    body_.Fade(formed * (1 - gone));
    body_.Set("_Dis", 0.95f * gone);
    body_.Set("_Glow", 2.5f + 3 * shine);
}

void DrawBlast(Seq& fx, Vec3 at, const SwordBlast& blast) {
    fx.Bill(VD_BEAM, {.at = at + kUp * blast.beamHeight,
                      .life = 0.6f,
                      .size = blast.beam,
                      .color = blast.beamColor,
                      .fin = 0.02f});
    fx.Bill(VD_BURST, {.at = at + kUp * 0.6f,
                       .life = 0.6f,
                       .size = blast.burst,
                       .color = blast.burstColor,
                       .fin = 0.02f});
}

void Puffs(Seq& fx, Vec3 at, const Sizes& size, float speed) {
    for (int i = 0; i < 4; ++i) {
        const Vec3 outward = Compass(90.0f * i);
        fx.Bill(VD_CLOUD, {.at = at + outward * 0.6f + kUp * 0.3f,
                           .life = 1.4f,
                           .size = size,
                           .color = {0.85f, 0.9f, 1, 0.45f},
                           .alpha = true,
                           .fin = 0.1f,
                           .v = outward * speed + kUp * 0.3f});
    }
}

void DrawGlint(Seq& fx, Vec3 at, const Glints& look) {
    fx.Bill(VD_BLADES, {.at = at,
                        .life = look.life,
                        .size = look.size,
                        .color = look.color,
                        .fin = 0.1f,
                        .rot = kAnyAngle,
                        .spin = look.spin});
}

// ---- The sect's table

SectSkills VoDangSkills() {
    // `VdToaVong` and `VdVoNga` are steps themselves and are passed as they are. The others are
    // called here, because they return the step.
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
