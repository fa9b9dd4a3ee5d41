/*
 * Keeps a small whirlwind at the hero's feet for a set time, tall at first and then low and faint.
 * Each call takes the hero's position, ticks the twister there and compares the place with that of
 * the call before, to trail dust and a streak of wind when the hero moves.
 */
#include "launch/option.hpp"
#include "skills/con_lon/cells.hpp"
#include "skills/con_lon/effects.hpp"
#include "skills/con_lon/envelope.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// How long it rides.
constexpr NumberOption Seconds{"-zarncl177sec", 6};

/// It stands tall around the hero before it calms down.
constexpr Envelope kTall{.from = -1, .rise = 1, .until = 0.6f, .fall = 0.4f};

void TrailBehind(Seq& fx, Vec3 foot, Vec3 way) {
    fx.Bill(kSmokeFilm.Film(), {.at = foot - way * 0.3f + kUp * 0.1f,
                                .life = 0.7f,
                                .size = {0.06f, 0.22f},
                                .color = {0.6f, 0.53f, 0.42f, 0.45f},
                                .v = kUp * 0.4f - way * 0.8f});
    fx.Stretch(CL_BLADE, {.at = foot + kUp * 0.8f,
                          .life = 0.2f,
                          .size = {0.03f, 0.04f},
                          .color = {0.9f, 1, 1, 0.45f},
                          .fin = 0.1f,
                          .d = -way,
                          .len = 0.9f});
}

}  // namespace

bool ClwThanhPhong::operator()(Seq& fx) {
    constexpr float kFade = 0.4f;
    constexpr float kLeastStep = 0.003f;
    const float end = Seconds();
    if (!fx.FollowHero()) {
        return false;
    }
    const Vec3 foot = fx.aim.from;
    if (fx.First()) {
        last_ = foot;
        twister_ = MakeTwister(fx);
        fx.Sound("cl_wind_blade", {.priority = ZarnPrio::PlayerAction, .volume = 0.8f});
    }
    // `kTall` starts its rise at -1, so it is already full at time 0; it falls between 0.6 and 1.
    // At 0.8 it is 0.5, which gives a height of 1.3 and ends the debris.
    const float tall = kTall.At(fx.t);
    twister_.TickTwister(fx, {.at = foot,
                              .height = 0.7f + 1.2f * tall,
                              .radius = 0.42f + 0.08f * tall,
                              .alpha = (0.35f + 0.45f * tall) * Clamp01((end - fx.t) / kFade),
                              .debris = tall > 0.5f});
    // The exchange runs even when nothing is trailed, so the step spans one call and no more. The
    // length test below also keeps a zero vector out of `Normalized`.
    const Vec3 step = foot - std::exchange(last_, foot);
    if (Length(step) > kLeastStep && fx.Every(0.08f)) {
        TrailBehind(fx, foot, Normalized(step));
    }
    return fx.t < end;
}

}  // namespace Orvessa::Keepwright::Skills
