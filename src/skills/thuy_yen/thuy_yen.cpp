/*
 * Draws the sect's shared ice looks, plays the skill with two crescents and builds the table of
 * all the sect's skills. The table ties each skill's key to its pictures, a counter, the step that
 * plays it and its settings. A step gets the Seq, compares its times with fixed moments and hands
 * over pictures, sounds and impacts, then tells by its result whether it goes on. The shared
 * functions serve such steps and keep nothing between calls.
 */
#include "skills/thuy_yen/thuy_yen.hpp"

#include "skills/sects.hpp"

namespace Orvessa::Keepwright::Skills {

// ---- What the sect's effects share

void TyBurst(Seq& fx, Vec3 at, float size, Color color) {
    // Multiplied into the caller's color, this pulls it towards blue and thins it: the red of
    // kFrost goes from 0.7 to 0.385, while its blue stays at 1.
    constexpr Color kColder{0.55f, 0.8f, 1, 0.45f};
    fx.Bill(kIceBurstFilm.Film(), {.at = at,
                                   .life = 0.55f,
                                   .size = {0.48f * size, 0.6f * size},
                                   .color = color * kColder,
                                   .fin = 0.01f,
                                   .hold = 0.85f,
                                   .rot = {-20, 20}});
}

void TySlash(Seq& fx, Vec3 at, const SlashLook& look) {
    fx.Bill(kIceSlashFilm.Film(), {.at = at,
                                   .life = look.life,
                                   .size = {look.size, 1.05f * look.size},
                                   .color = look.color,
                                   .fin = 0.01f,
                                   .hold = 0.9f,
                                   .rot = look.rot,
                                   .flipX = look.flipX});
}

void Freeze(Seq& fx, Vec3 at, const FrozenPatch& patch) {
    fx.Ground(YD_CRATER, {.at = Gd(at),
                          .life = patch.life,
                          .size = patch.size,
                          .color = {0.55f, 0.8f, 1, patch.alpha},
                          .alpha = true,
                          .fin = patch.fin,
                          .hold = patch.hold,
                          .rot = kAnyAngle});
}

std::ranges::iota_view<int, int> Passed(const Seq& fx, int marks,
                                        const std::function<float(float time)>& front) {
    const auto count = [&](float time) {
        // Adding 1 makes mark 0 count as soon as the share reaches 0. With 6 marks, a share of 0.5
        // gives 4, for marks 0 to 3. The clamp lets a front start below 0 or overshoot 1.
        return std::clamp(FloorToInt(front(time) * marks) + 1, 0, marks);
    };
    // The front must not run backwards between the two times, as a range may not start after its
    // end. If both counts are equal, the range is empty and the caller's loop does nothing.
    return {fx.First() ? 0 : count(fx.t0), count(fx.t)};
}

// ---- The sect's small effects, and its table

namespace {

// ---- Two crescents cut the air, each in a shower of petals

void Slash(Seq& fx, int number, float length) {
    // The first crescent lies at 0.45 of the length and the second at 0.65.
    const Vec3 at = fx.aim.from + fx.aim.dir * ((0.45f + 0.2f * number) * length) + kUp * 0.8f;
    // The second is the mirror image of the first.
    TySlash(fx, at,
            {.size = 0.55f * length / SZ(),
             .rot = ScreenAng(fx.aim.dir) + 20 + 180.0f * number,
             .color = {0.8f, 0.93f, 1},
             .life = 0.32f,
             .flipX = number == 1});
    for (int petal = 0; petal < 6; ++petal) {
        fx.Bill(kOnePetal, {.at = at + InBall() * 0.3f,
                            .life = 0.7f,
                            .size = {0.05f, 0.1f},
                            .color = {1, 0.85f, 0.92f, 0.8f},
                            .alpha = true,
                            .fin = 0.1f,
                            .spin = 300,
                            .v = fx.aim.dir * Roll(1, 2.5f)() + InBall() * 0.6f});
    }
    fx.Sound("ty_saber_slash", {.priority = ZarnPrio::PlayerAction, .volume = 0.85f});
}

void Burst(Seq& fx, Vec3 end) {
    fx.Bill(YD_PETAL, {.at = end + kUp * 0.7f,
                       .life = 0.7f,
                       .size = {0.2f, 0.5f},
                       .color = kPetal.WithAlpha(0.85f),
                       .alpha = true,
                       .fin = 0.05f});
    TyBurst(fx, end + kUp * 0.55f, 0.45f);
    Freeze(fx, end, {.size = {0.2f, 0.3f}, .life = 1.6f, .fin = 0.05f, .hold = 0.5f});
    fx.Impact(BANG, MEDIUM, end, 0.7f, "TY120");
}

bool TyPhongHoa(Seq& fx) {
    const float length = fx.aim.Metres(2);
    fx.BiasAt(fx.aim.from + fx.aim.dir * (0.5f * length));
    // The slashes come at 0.08 and 0.28, and the burst at 0.34 follows right after the second.
    for (const int slash : fx.Due({.from = 0.08f, .every = 0.2f, .count = 2})) {
        Slash(fx, slash, length);
    }
    if (fx.Once(0.34f)) {
        Burst(fx, fx.aim.from + fx.aim.dir * length);
    }
    return fx.t < 1.8f;
}

}  // namespace

// Where a name is followed by brackets, the call makes an object that carries its state between
// frames. A bare name is a plain function that works from the Seq alone. Where seconds is given
// for a step defined here or in its sister files, it equals the time at which that step ends, such
// as 1.8 for TyPhongHoa and 3 for TyBangTam, so change the two together.
SectSkills ThuyYenSkills() {
    return {
        {"SKILL_TY_111",
         {&TYK_ATLAS, &SkillCounts::Ty2Casts, TyPhongQuyen},
         {.seconds = 1.6f, .size = {6}}},
        {"SKILL_TY_114",
         {&TYK_ATLAS, &SkillCounts::Ty2Casts, TyBichHai()},
         {.seconds = 2.4f, .push = Push::Long, .size = {5}}},
        {"SKILL_TY_117",
         {&TY_ATLAS, &SkillCounts::TyFairyCasts, TyBangTam()},
         {.seconds = 3, .push = Push::Long, .size = {6.4f}}},
        {"SKILL_TY_120",
         {&TYD_ATLAS, &SkillCounts::Ty2Casts, TyPhongHoa},
         {.seconds = 1.8f, .size = {3.4f}}},
        {"SKILL_TY_122",
         {&TYD_ATLAS, &SkillCounts::Ty2Casts, TyNguTuyet},
         {.seconds = 1.5f, .size = {5}}},
        {"SKILL_TY_123", {&TYD_ATLAS, &SkillCounts::Ty2Casts, TyMucDa()}, {.size = ByRadius(1.6f)}},
        {"SKILL_TY_125",
         {&TYD_ATLAS, &SkillCounts::Ty2Casts, TyBangTung},
         {.push = Push::Long, .size = {5.2f}}},
        {"SKILL_TY_839",
         {&TYK_ATLAS, &SkillCounts::Ty2Casts, TyThapDien},
         {.seconds = 2, .size = {6}}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
