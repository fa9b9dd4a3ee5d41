// The ground tears open from the hero towards the target, and lava erupts at the end.
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "skills/thien_nhan/thien_nhan.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr int kSegments = 8;
// The last of the eight segments opens at 0.45 + 7 * 0.056 = 0.842 s, so the eruption follows it
// by 0.076 s. Change the segment count or their spacing and this has to move too.
constexpr float kErupts = 0.918f;
constexpr Vec3 kDown = -kUp;

/// The line that tears open.
struct Fissure {
    // The line runs 0.4 m past the target, but is kept between 2.5 and 5.5 m. A target 3 m away
    // gives 3.4 m, one at 1 m gives 2.5 m, and one at 8 m gives 5.5 m, so the end isn't always
    // near the target.
    explicit Fissure(const Aim& aim)
        : from(aim.from),
          dir(aim.dir),
          side(aim.side),
          length(std::clamp(Distance(aim.from, aim.g) + 0.4f, 2.5f, 5.5f)) {}

    Vec3 At(float metres, float height) const { return Gd(from + dir * metres, height); }
    /// The middle of one of so many equal pieces.
    Vec3 Piece(int number, int count, float height) const {
        // The half puts the point in the middle of its piece. On a 4 m line cut in eight, piece 0
        // is at 0.25 m and piece 7 at 3.75 m. `count` must not be zero.
        return At((number + 0.5f) * length / count, height);
    }
    /// So that a picture's x axis runs along it.
    float Turn() const { return std::atan2(dir.z, dir.x) * kRadToDeg; }

    Vec3 from{0};
    Vec3 dir{0};
    Vec3 side{0};
    float length = 0;  ///< metres
};

struct Puff {
    float life = 1;
    Sizes size = 1;
    Color color = kWhite;
    Vec3 v{0};
    float fin = 0.1f;
};

void Smoke(Seq& fx, Vec3 at, const Puff& puff) {
    fx.Bill(L_SMOKE, {.at = at,
                      .life = puff.life,
                      .size = puff.size,
                      .color = puff.color,
                      .alpha = true,
                      .fin = puff.fin,
                      .rot = kAnyAngle,
                      .v = puff.v});
}

void Flame(Seq& fx, Vec3 at, Roll life, const Sizes& size, Color color, float fps) {
    fx.Bill(kFlameFilm.Film(), {.at = at, .life = life, .size = size, .color = color, .fps = fps});
}

// Takes the look by value, so the two settings every stone needs are added to a copy and callers
// can leave them out.
void ThrowStone(Seq& fx, QuadLook stone) {
    stone.alpha = true;
    stone.grav = true;
    fx.Bill(L_ROCKS, stone);
}

/// Thrown up, and falls again.
void Spark(Seq& fx, Vec3 at, Vec3 v) {
    fx.Bill(L_EMBER, {.at = at,
                      .life = 0.9f,
                      .size = {0.045f, 0.085f},
                      .color = {1, 0.6f, 0.3f},
                      .fin = 0.05f,
                      .v = v,
                      .grav = true});
}

/// Dust and pebbles jump along the line before it opens.
void Tremble(Seq& fx, const Fissure& line) {
    // The trailing () draws a number on the spot. Dust and pebble share this one spot, so they
    // seem to be thrown up by the same jolt.
    const Vec3 at = line.At(Roll(0.2f, line.length)(), 0.08f) + line.side * Roll(-0.3f, 0.3f)();
    Smoke(fx, at,
          {.life = 0.8f,
           .size = {0.1f, 0.28f},
           .color = {0.72f, 0.62f, 0.5f, 0.7f},
           .v = kUp * Roll(0.3f, 0.7f)(),
           .fin = 0.15f});
    ThrowStone(fx, {.at = at,
                    .life = 0.5f,
                    .size = {0.04f, 0.06f},
                    .color = {0.9f, 0.85f, 0.8f},
                    .fin = 0.02f,
                    .spin = {-500, 500},
                    .v = kUp * Roll(1.2f, 2.2f)() + line.side * Roll(-0.4f, 0.4f)()});
}

// Lays four faint cracks over the whole line at once, before the segments open one by one. They
// last 0.5 s from 0.12 s on, so they are still there when the first segment opens at 0.45 s.
void ShowFirstCracks(Seq& fx, const Fissure& line) {
    constexpr int kCracks = 4;
    for (int i = 0; i < kCracks; ++i) {
        fx.Ground(L_FISSURE,
                  {.at = line.Piece(i, kCracks, 0.043f),
                   .life = 0.5f,
                   .size = Metres(0.9f * line.length / kCracks, 1.3f * line.length / kCracks),
                   .color = {1, 0.6f, 0.5f, 0.55f},
                   .alpha = true,
                   .fin = 0.6f,
                   .rot = line.Turn()});
    }
}

// Opens one of the kSegments pieces, numbered from 0 at the hero's end, with its own stones,
// sparks, dust, flame and impact. The calls come in order of number, which makes the tear run
// outward.
void OpenSegment(Seq& fx, const Fissure& line, int number) {
    const Vec3 at = line.Piece(number, kSegments, 0.046f) + line.side * Roll(-0.07f, 0.07f)();
    const float size = line.length / kSegments;
    fx.Ground(L_FISSURE, {.at = at,
                          .life = 3 - 0.05f * number,
                          .size = Metres(0.5f * size, 1.8f * size),
                          .alpha = true,
                          .fin = 0.02f,
                          .hold = 0.72f,
                          .rot = line.Turn() + Roll(-10, 10)()});
    fx.Ground(L_GLOW, {.at = Gd(at),
                       .life = 2.7f,
                       .size = Metres(0.6f * size, 1.6f * size),
                       .color = {1, 0.32f, 0.06f, 0.5f},
                       .fin = 0.06f,
                       .hold = 0.6f});
    for (int i = 0; i < 3; ++i) {
        ThrowStone(fx, {.at = Gd(at + line.side * Roll(-0.25f, 0.25f)(), 0.12f),
                        .life = {0.7f, 1},
                        .size = {{0.09f, 0.14f}, {0.12f, 0.18f}},
                        .fin = 0.01f,
                        .spin = {-420, 420},
                        .v = kUp * Roll(2.4f, 3.8f)() + line.side * Roll(-1.2f, 1.2f)() +
                             line.dir * Roll(-0.2f, 0.6f)()});
        Spark(fx, Gd(at, 0.35f), kUp * Roll(1.8f, 3.2f)() + InBall() * 0.7f);
    }
    // One puff rolls away to each side of the line, at a speed drawn separately for each.
    for (const float side : {-1.0f, 1.0f}) {
        Smoke(fx, Gd(at, 0.15f),
              {.life = 0.8f,
               .size = {0.08f, 0.22f},
               .color = {0.6f, 0.5f, 0.42f, 0.55f},
               .v = line.side * (Roll(1.2f, 1.8f)() * side) + kUp * 0.25f,
               .fin = 0.06f});
    }
    Flame(fx, Gd(at, 0.02f), {0.55f, 0.75f}, {0.25f, {0.55f, 0.75f}}, {1, 0.82f, 0.6f}, 28);
    fx.Bill(L_ERUPT, {.at = Gd(at, 0.42f),
                      .life = 0.5f,
                      .size = {0.15f, 0.36f},
                      .color = {1, 0.78f, 0.55f},
                      .fin = 0.04f});
    // Only segments 0, 2, 4 and 6 shake the camera, so the kicks come 0.112 s apart instead of
    // 0.056 s.
    if (number % 2 == 0) {
        fx.Kick({ZARN_World3D::ScreenDir(line.dir).x, -1, 0}, 4.5f, 0.14f);
    }
    // Each segment reports its own small impact where it was drawn, sideways shift included. The
    // larger one is left to EruptAtTheEnd.
    fx.Impact(HOA, HEAVY, at, 0.45f, "TN153");
}

void FillWithLava(Seq& fx, Vec3 at) {
    fx.Ground(L_NET, {.at = Gd(at, 0.044f),
                      .life = 2.4f,
                      .size = {0.3f, 0.78f},
                      .alpha = true,
                      .fin = 0.03f,
                      .hold = 0.7f,
                      .rot = kAnyAngle});
    fx.Ground(L_POOL, {.at = Gd(at, 0.048f),
                       .life = 2.3f,
                       .size = {0.15f, 0.42f},
                       .alpha = true,
                       .fin = 0.1f,
                       .hold = 0.7f,
                       .spin = 6});
    fx.Ground(L_GLOW, {.at = at,
                       .life = 2.3f,
                       .size = {0.6f, 1.1f},
                       .color = {1, 0.32f, 0.06f, 0.55f},
                       .fin = 0.05f,
                       .hold = 0.6f});
}

void EruptAtTheEnd(Seq& fx, const Fissure& line) {
    // The end of the line, not the target itself: the two differ by 0.4 m, or by more where the
    // length was clamped.
    const Vec3 end = line.At(line.length, Aim::kGroundLift);
    Log::Info("[BENCH] TN153 DUNG NHAM NO t={} frame={}", Format::Number(fx.t, "0.00"),
              Time::FrameCount());
    fx.Impact(HOA, SIGNATURE, end, 1.2f, "TN153");
    fx.Kick(kDown, 12, 0.38f);
    fx.Bill(L_FLASH, {.at = Gd(end, 0.4f),
                      .life = 0.14f,
                      .size = {0.25f, 0.45f},
                      .color = {1, 0.95f, 0.85f},
                      .fin = 0.03f});
    FillWithLava(fx, end);
    // Stacks four fireballs into a column that narrows as it rises. The lowest starts at 0.35 m
    // and grows to 0.55; the highest starts at 1.25 m, grows only to 0.37, lasts longer at 0.79 s
    // and climbs three times as fast.
    for (int i = 0; i < 4; ++i) {
        fx.Bill(kFireballFilm.Film(), {.at = Gd(end, 0.35f + 0.3f * i),
                                       .life = 0.55f + 0.08f * i,
                                       .size = {0.25f, 0.55f - 0.06f * i},
                                       .color = {1, 0.78f, 0.55f},
                                       .v = kUp * (0.6f + 0.4f * i)});
        Flame(fx, Gd(end + InBall() * 0.35f, 0.02f), {0.8f, 1.1f}, {0.25f, {0.55f, 0.75f}},
              {1, 0.8f, 0.6f}, 26);
    }
    fx.Bill(L_ERUPT, {.at = Gd(end, 0.6f),
                      .life = 0.7f,
                      .size = {0.3f, 0.65f},
                      .color = {1, 0.8f, 0.55f},
                      .fin = 0.03f});
    for (int i = 0; i < 9; ++i) {
        ThrowStone(fx, {.at = Gd(end, 0.4f),
                        .life = {0.9f, 1.2f},
                        .size = {0.07f, 0.13f},
                        .fin = 0.01f,
                        .spin = {-400, 400},
                        .v = Compass(kAnyAngle()) * Roll(1.2f, 2.8f)() + kUp * Roll(3, 4.6f)()});
    }
    Smoke(fx, Gd(end, 1),
          {.life = 2,
           .size = {0.3f, 0.75f},
           .color = {0.16f, 0.13f, 0.12f, 0.75f},
           .v = kUp * 0.45f});
    fx.Sound("tn_meteor_impact", {.volume = 0.8f});
    fx.Sound("tn_lava_loop",
             {.priority = ZarnPrio::Nearby, .volume = 0.55f, .delay = 0.2f, .screen = false});
}

/// Here a flame, there a bubble or a wisp of smoke.
void Simmer(Seq& fx, const Fissure& line) {
    // Stays at 1 until 2.2 s and falls to 0 at 3 s; at 2.6 s it is 0.5. It dims whatever is drawn
    // below, so the last pictures are faint when the calls stop.
    const float left = 1 - Clamp01((fx.t - 2.2f) / 0.8f);
    const Vec3 at = line.At(Roll(0.3f, line.length)(), 0.02f);
    const float draw = Random::Shared().Value();
    // One draw decides among the three: 45 in 100 are flames, 30 bubbles and 25 smoke. The second
    // limit is therefore a running total, not a chance of its own.
    if (draw < 0.45f) {
        // The height shrinks with `left` but keeps at least 0.4 of its roll, so a late flame fades
        // out more than it shrinks.
        Flame(fx, at, {0.5f, 0.8f}, {0.1f, (0.4f + 0.6f * left) * Roll(0.18f, 0.3f)()},
              {1, 0.8f, 0.6f, 0.9f * left}, 24);
    } else if (draw < 0.75f) {
        fx.Bill(L_ERUPT, {.at = Gd(at, 0.22f),
                          .life = 0.4f,
                          .size = {0.05f, 0.12f},
                          .color = {1, 0.7f, 0.45f, 0.85f * left},
                          .fin = 0.05f});
    } else {
        Smoke(fx, Gd(at, 0.5f),
              {.life = 1.2f,
               .size = {0.12f, 0.3f},
               .color = {0.16f, 0.13f, 0.12f, 0.45f * left},
               .v = kUp * 0.45f,
               .fin = 0.15f});
    }
    fx.Bill(L_EMBER, {.at = Gd(at, 0.25f),
                      .life = 0.8f,
                      .size = {0.04f, 0.07f},
                      .color = {1, 0.6f, 0.3f, left},
                      .fin = 0.1f,
                      .v = kUp * Roll(0.6f, 1.2f)()});
}

}  // namespace

// Runs once a frame until it returns false at 3.3 s. The ground trembles until 0.45 s, faint
// cracks show at 0.12 s, the segments open from 0.45 to 0.842 s, the end erupts at 0.918 s, and
// the line simmers until 3 s.
bool TnLavaSplit(Seq& fx) {
    // Built anew from the aim on each call, so nothing about the line is stored between frames.
    const Fissure line(fx.aim);
    fx.BiasAt(line.At(line.length / 2, 0));
    if (fx.First()) {
        fx.Kick(kDown, 3.5f, 0.55f);
        fx.Sound("tn_lava_crack");
    }
    if (fx.t < 0.45f && fx.Every(0.022f)) {
        Tremble(fx, line);
    }
    if (fx.Once(0.12f)) {
        ShowFirstCracks(fx, line);
    }
    // A loop rather than a single test, as a frame longer than 0.056 s can have more than one
    // segment due.
    for (const int segment : fx.Due({.from = 0.45f, .every = 0.056f, .count = kSegments})) {
        OpenSegment(fx, line, segment);
    }
    if (fx.Once(kErupts)) {
        EruptAtTheEnd(fx, line);
    }
    if (fx.Every(0.08f, {.from = kErupts, .to = 3})) {
        Simmer(fx, line);
    }
    return fx.t < 3.3f;
}

}  // namespace Orvessa::Keepwright::Skills
