// A spider scuttles to the target, bites, and its poisoned net bursts.
#include "core/easing.hpp"
#include "launch/option.hpp"
#include "skills/duong_mon/duong_mon.hpp"
#include "skills/toolkit/prop.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// For a model that looks forward; ours has its head at the back.
constexpr OnWhenOne SpiderFwd{"-zarnspiderfwd"};

// The walk, its dust and the crawling end at this moment, and the bite begins.
constexpr float kArrives = 0.95f;
// Falls inside the bite, which runs from 0.95 to 1.7 s, so the net bursts 0.3 s after the spider
// arrives.
constexpr float kNet = 1.25f;

// The model is the one thing kept between frames. Place, pose and fading are worked out anew from
// the effect's clock, so a long frame doesn't change the path.
struct Spider {
    SkA spider{};

    bool operator()(Seq& fx) {
        fx.BiasAt(fx.aim.g);
        if (fx.First()) {
            spider = MakeSk(fx, "DM_SPIDER");
            RaiseFirstDust(fx);
            fx.Sound("dm_net_cast",
                     {.priority = ZarnPrio::PlayerAction, .volume = 0.9f, .at = fx.aim.from});
        }
        // Worked out even when the model is missing: dust, sound and the burst then still play,
        // and Pose alone does nothing.
        const Vec3 at = PlaceAt(fx);
        Pose(fx, at);
        if (fx.t < kArrives && fx.Every(0.12f)) {
            RaiseDust(fx, at);
        }
        if (fx.Once(kNet)) {
            BurstNet(fx);
        }
        // The same moment at which Gone reaches 1, so the spider has sunk fully when the effect
        // ends.
        return fx.t < 3.6f;
    }

private:
    /// It digs itself out, and in again at the end.
    static Vec3 PlaceAt(const Seq& fx) {
        const Vec3 start = fx.aim.from + fx.aim.dir * 0.45f;
        const Vec3 stop = fx.aim.g - fx.aim.dir * 0.35f;
        // Starts 0.25 deep and is up after 0.12 s. From 3 s on it sinks again, down to 0.3, which
        // puts it at a height of -0.28.
        const float below = 0.25f * (1 - Clamp01(fx.t / 0.12f)) + 0.3f * Gone(fx);
        return Gd(Lerp(start, stop, Easing::Smooth(fx.t / kArrives)), 0.02f - below);
    }

    // Shared by the sinking, the fading and the "_Dis" value, so the three run in step: 0 until 3
    // s, 0.5 at 3.3 s, 1 at 3.6 s.
    static float Gone(const Seq& fx) { return Clamp01((fx.t - 3) / 0.6f); }

    void Pose(const Seq& fx, Vec3 at) {
        if (!spider) {
            return;
        }
        spider.GetNode()->SetLocalPose(at, LookRotation(fx.aim.dir * (SpiderFwd() ? 1.0f : -1.0f)),
                                       Vec3(1.3f));
        // The bite's clip counts from the arrival, so it begins at its start whatever the walk
        // took.
        if (fx.t >= kArrives && fx.t < 1.7f) {
            spider.Play("ATTACK", 1.2f * (fx.t - kArrives));
        } else {
            // After the bite the clip is held at 0, so the legs stand still while the spider waits
            // and sinks.
            spider.Play("CRAWL", fx.t < kArrives ? 1.5f * fx.t : 0, /*loops=*/true);
        }
        spider.Fade(1 - 0.5f * Gone(fx));
        spider.Set("_Dis", Gone(fx));
    }

    static void RaiseFirstDust(Seq& fx) {
        fx.Bill(W_DUST, {.at = Gd(fx.aim.from + fx.aim.dir * 0.45f, 0.2f),
                         .life = 0.8f,
                         .size = {0.15f, 0.45f},
                         .color = {0.85f, 0.78f, 0.65f, 0.6f},
                         .alpha = true,
                         .fin = 0.06f,
                         .v = kUp * 0.3f});
    }

    static void RaiseDust(Seq& fx, Vec3 at) {
        fx.Bill(W_DUST, {.at = Gd(at, 0.12f),
                         .life = 0.6f,
                         .size = {0.08f, 0.22f},
                         .color = {0.85f, 0.78f, 0.65f, 0.5f},
                         .alpha = true,
                         .v = kUp * 0.2f});
    }

    // DmBurst reports an impact of its own, sized by the burst; the one below is added for the net
    // and grows with the radius.
    static void BurstNet(Seq& fx) {
        const float radius = fx.aim.Metres(1);
        fx.Bill(DT_MIST, {.at = Gd(fx.aim.g, 0.4f),
                          .life = 3,
                          .size = {0.4f * radius, 0.55f * radius},
                          .color = kWhite.WithAlpha(0.2f),
                          .alpha = true,
                          .fin = 0.1f,
                          .hold = 0.7f});
        fx.Kick(-kUp, 3.5f, 0.18f);
        DmBurst(fx, fx.aim.g, {.size = 1.2f, .force = HEAVY, .source = "DM62"});
        fx.Impact(DOC, HEAVY, fx.aim.g, 0.9f * radius, "DM62");
    }
};

}  // namespace

// Each call returns a fresh Spider, so two casts don't share a model.
EffectStep DmThienLa() {
    return Spider{};
}

}  // namespace Orvessa::Keepwright::Skills
