// The Plough lights up on the ground, and a golden staff falls on each of its seven stars.
#include "core/log.hpp"
#include "effects/weight/hit_stop.hpp"
#include "engine/scene/time.hpp"
#include "services/audio/music.hpp"
#include "skills/scenery/ground_marks.hpp"
#include "skills/thieu_lam/thieu_lam.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// How far the stars are spread, and how long the staffs are, in metres.
constexpr NumberOption Spread{"-zarnttscale", 1.35f};
constexpr NumberOption StaffSize{"-zarnttstaff", 4.6f};

constexpr int kStars = 7;
/// Across the line of attack, and along it.
constexpr Vec2 DIPPER[kStars] = {{0, 0},         {0, -0.55f},   {0.72f, -0.66f}, {0.82f, -0.14f},
                                 {1.28f, 0.05f}, {1.72f, 0.2f}, {2.22f, -0.02f}};

// Staff n sets out at 0.3 + 0.13 * n, the last at 1.08. It lands at 1.24, well before the flare.
constexpr Series kFalls{.from = 0.3f, .every = 0.13f, .count = kStars};
constexpr float kFall = 0.16f;  // seconds
constexpr float kFlare = 1.55f;
// The flash at `kFlare` comes 0.05 seconds earlier and announces the slam.
constexpr float kSlam = 1.6f;

// Begin fixes the seven places and makes a staff for each. MoveStaff then derives each staff's
// whole state from the time, while Land and Slam deal the blows.
struct SevenStaffs {
    std::array<Vec3, kStars> stars{};
    std::array<MA, kStars> staffs{};

    bool operator()(Seq& fx) {
        fx.BiasAt(fx.aim.g);
        if (fx.First()) {
            Begin(fx);
        }
        for (int star = 0; star < kStars; ++star) {
            MoveStaff(fx, star, fx.t - kFalls.from - kFalls.every * star);
        }
        // The series of the falls, moved by the length of one fall, so Land comes as MoveStaff
        // brings that staff down: 0.46 for the first star, 1.24 for the last.
        const Series landings{kFalls.from + kFall, kFalls.every, kStars};
        for (const int star : fx.Due(landings)) {
            // A star whose staff tests false gets no landing; the flare and the slam come all the
            // same.
            if (staffs[star]) {
                Land(fx, star);
            }
        }
        if (fx.Once(kFlare)) {
            fx.Flash({1, 0.9f, 0.6f}, 0.1f);
        }
        if (fx.Once(kSlam)) {
            Slam(fx);
        }
        return fx.t < 3.1f;
    }

private:
    void Begin(Seq& fx) {
        Log::Info("[TLWOW] THAT TINH v2 frame {}", Time::FrameCount());
        Vec3 middle(0);
        // Two passes, since the average must be known before any star can be moved. It is about
        // 0.97 across and -0.16 along, so by default the first star ends 1.3 metres to one side of
        // the target and the figure is centred on it.
        for (int star = 0; star < kStars; ++star) {
            stars[star] = fx.aim.side * DIPPER[star].x + fx.aim.dir * DIPPER[star].y;
            middle += stars[star] / static_cast<float>(kStars);
        }
        for (int star = 0; star < kStars; ++star) {
            stars[star] = fx.aim.g + (stars[star] - middle) * Spread();
            staffs[star] = TlMA(fx, "TL_STAFF");
        }
        // Must follow the loop above, as it draws from the finished `stars`.
        DrawPlough(fx);
        fx.Sound("sl_thattinh");
    }

    void DrawPlough(Seq& fx) const {
        for (const Vec3 star : stars) {
            fx.Ground(TD_GLOW, {.at = Gd(star),
                                .life = 2.6f,
                                .size = {0.25f, 0.42f},
                                .color = {1, 0.8f, 0.4f, 0.9f},
                                .fin = 0.12f,
                                .hold = 0.7f});
        }
        // Joins each star to the next with five dots, at sixths of the way; 0 and 6 are left out
        // because the stars are there. The last star isn't joined to the first.
        for (int star = 0; star + 1 < kStars; ++star) {
            for (int dot = 1; dot < 6; ++dot) {
                fx.Ground(TD_GLOW, {.at = Gd(Lerp(stars[star], stars[star + 1], dot / 6.0f)),
                                    .life = 2.4f,
                                    .size = {0.08f, 0.1f},
                                    .color = {1, 0.85f, 0.5f, 0.7f},
                                    .fin = 0.15f,
                                    .hold = 0.7f});
            }
        }
    }

    /// `since` it set out.
    void MoveStaff(const Seq& fx, int star, float since) const {
        // Until its turn a staff is neither placed nor lit.
        if (since < 0) {
            return;
        }
        const MA& staff = staffs[star];
        const float size = StaffSize() * TlK();
        const float fallen = Clamp01(since / kFall);
        // Squaring makes the fall speed up. Half the size is added so that the lower end is what
        // drops, from 7 metres up to 0.9 below the ground. At size 4.6 the height goes from 9.3 to
        // 1.4.
        const float height = 7 + size / 2 - 7.9f * fallen * fallen;
        // Neighbours lean to opposite sides by 6, and the other tilt fans out from -12 at the
        // first star to 12 at the last, so the staffs don't stand like a fence.
        staff.Place({.at = Gd(stars[star], 0) + kUp * height,
                     .size = size,
                     .rot = AngleAxis(star % 2 == 0 ? 6.0f : -6.0f, fx.aim.dir) *
                            AngleAxis(4.0f * (star - 3), fx.aim.side)});
        // Fades in by the staff's own time but out by the time of the whole effect, so all seven
        // disappear together between 2.6 and 3.
        staff.Fade(Clamp01(since / 0.08f) * Clamp01(1 - (fx.t - 2.6f) / 0.4f));
        staff.Set("_Dis", Clamp01((fx.t - 2.2f) / 0.6f));
        // Before the flare each staff glows by its own landing: 0.2 in the air, then from 1 down
        // to 0 in 0.3 seconds. After it they share one glow, from 1.3 down to 0.3.
        if (fx.t > kFlare) {
            TlBurst(staff, 0.3f + Clamp01(1 - (fx.t - kFlare) / 0.6f));
        } else {
            TlBurst(staff, since < kFall ? 0.2f : Clamp01(1 - (since - kFall) / 0.3f));
        }
    }

    // The last staff kicks twice as hard and adds a flash. Stone chips come at stars 0, 2, 4 and 6
    // only.
    void Land(Seq& fx, int star) const {
        const bool isLast = star == kStars - 1;
        const Vec3 at = stars[star];
        fx.Kick(-kUp, isLast ? 9 : 4.5f, 0.18f);
        Dust(fx, at + kUp * 0.2f, {1, 1.5f}, {0.25f, 0.7f});
        Crater(at, 1.3f, 12);
        fx.Impact(KIM, MEDIUM, at, 0.45f, "TLW36");
        if (star % 2 == 0) {
            StoneChips(at);
        }
        if (isLast) {
            fx.Flash({1, 0.88f, 0.55f}, 0.12f);
        }
    }

    // One blow at the centre for the whole figure, wider and stronger than the landings. It needs
    // nothing from the staffs.
    static void Slam(Seq& fx) {
        ZARN_MusicDuck::Duck(1.4f, 0.35f);
        fx.Kick(-kUp, 12, 0.35f);
        ZARN_HitStop::Do(0.08f);
        Crater(fx.aim.g, 2.6f, 16);
        fx.Impact(KIM, SIGNATURE, fx.aim.g, 1.2f, "TLW36B");
        BlowDust(fx, {.middle = fx.aim.g,
                      .radius = 0.9f,
                      .chipRadius = 0,
                      .life = {1.3f, 1.9f},
                      .size = {0.3f, 1},
                      .speed = 1.8f,
                      .rise = 0.3f});
        GroundFlash(fx, fx.aim.g, 0.6f, {0.6f, 2.2f}, {1, 0.78f, 0.4f, 0.75f});
    }
};

}  // namespace

EffectStep TlwThatTinh() {
    return SevenStaffs{};
}

}  // namespace Orvessa::Keepwright::Skills
