/*
 * Puts a glowing bell over one hero for a stretch of the fight's time and makes it flash, spark
 * and ring when that hero is hurt. A combat event or a direct call announces the guard and then
 * raises the bell. The running effect owns the shared Guard, while the outside functions reach it
 * through a weak pointer, so the guard is gone once the effect is. A new cast during a running
 * guard rewrites its hero and end time, and the effect picks this up on its next frame.
 */
#include "skills/thieu_lam/golden_bell.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "effects/numbers/float_text.hpp"
#include "engine/scene/time.hpp"
#include "heroes/look/model_parts.hpp"
#include "services/audio/audio_mix.hpp"
#include "sim/state/hero_rules.hpp"
#include "skills/quads/live_quads.hpp"
#include "skills/skill_bench.hpp"
#include "skills/thieu_lam/thieu_lam.hpp"
#include "skills/toolkit/mesh_actor.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/fight_time.hpp"
#include "world3d/fx_ground.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// There is one at a time. It may be handed to another hero.
struct Guard {
    // Runs when the last owner lets go, so the hero does not keep the aura's glow however the
    // effect ends.
    ~Guard() { Glow(0); }

    void Glow(float strength) const {
        if (kcHero) {
            SetAuraGlow(kcHero->Rig().model, {1, 0.72f, 0.3f}, strength);
        }
    }
    // Empty when the hero is gone or has no flat position; callers then skip what they would draw.
    std::optional<Vec3> Feet() const {
        return kcHero ? FxGround::ToFlat(kcHero->GetNode()->Position()) : std::nullopt;
    }
    // Negative once the guard has run out.
    float Left() const { return kcUntil - Stage::FightTime(); }

    Handle<ZARN_Char3D> kcHero{};
    float kcUntil = 0;  ///< in the fight's time
    // In Time::Now(), not the fight's time. The start value lies before the clock's zero, so a
    // fresh bell neither flashes nor holds back its first ring.
    float kcLastHit = -9;
};
/// The guard belongs to the bell's effect, and so ends with it.
std::weak_ptr<Guard> current;

// Draws from the shared Guard each frame and keeps no hero or end time of its own, which is what
// lets a new cast move or renew it.
struct GoldenBell {
    std::shared_ptr<Guard> guard;
    MA bell{};

    bool operator()(Seq& fx) {
        if (fx.First()) {
            bell = MakeMA(fx, "KC_BELL", "ZARN_W3DGlassBell");
            bell.Tint({1, 0.72f, 0.3f});
            bell.Set("_RimCol", {1, 0.8f, 0.4f});
            bell.Set("_Body", 0.3f);
        }
        if (!guard->kcHero || guard->Left() < 0) {
            return false;
        }
        const std::optional<Vec3> at = guard->Feet();
        // A hero without a position for a moment does not end the guard.
        if (!at) {
            return true;
        }
        fx.BiasAt(*at);
        // In over 0.25 s, out over the guard's last 0.4 s. A renewal during the fade raises the
        // time left and so brings the bell back to full.
        const float shown = Clamp01(4 * fx.t) * Clamp01(guard->Left() / 0.4f);
        guard->Glow((0.22f + 0.08f * std::sin(4 * fx.t)) * shown);
        DrawBell(fx, *at, shown);
        DrawGround(fx, *at, shown);
        return true;
    }

private:
    void DrawBell(Seq& fx, Vec3 at, float shown) const {
        const float pulse = 0.85f + 0.15f * std::sin(5 * fx.t);
        // 1 at the blow and 0 after 0.25 s. KimChungHit keeps the same gap between rings, so one
        // flash is over before the next begins.
        const float flash = Clamp01(1 - 4 * (Time::Now() - guard->kcLastHit));
        // The glass mesh is preferred; without it a flat picture stands in, and changes to the
        // struck one while the flash is above 0.05.
        if (bell) {
            bell.Place({.at = Gd(at, 0),
                        .size = 2.7f + 0.06f * flash,
                        .rot = AngleAxis(45 * fx.t, kUp),
                        .feet = true});
            bell.Fade(0.4f * pulse * shown);
            bell.Set("_Flash", flash);
            return;
        }
        fx.Bill(flash > 0.05f ? KC_BELLHIT : KC_BELL,
                {.at = Gd(at, 0.7f),
                 .life = kThisFrame,
                 .size = 0.5f + 0.04f * flash,
                 .color = {1, 0.88f, 0.55f, shown * (0.38f * pulse + 0.4f * flash)}});
    }

    static void DrawGround(Seq& fx, Vec3 at, float shown) {
        fx.Ground(KC_RING, {.at = Gd(at),
                            .life = kThisFrame,
                            .size = 0.52f,
                            .color = {1, 0.85f, 0.45f, 0.45f * shown},
                            .rot = 35 * fx.t});
        // Runes rise on their own for 0.9 s, while the ring beneath is redrawn every frame.
        if (fx.Every(0.3f)) {
            constexpr Roll kAside{-0.45f, 0.45f};
            fx.Bill(KC_RUNES, {.at = at + Vec3(kAside(), Roll(0.1f, 0.5f)(), kAside()),
                               .life = 0.9f,
                               .size = {0.08f, 0.12f},
                               .color = {1, 0.9f, 0.55f, 0.7f * shown},
                               .fin = 0.2f,
                               .v = kUp * 0.5f});
        }
    }
};

// Added straight to the live quads, not through an effect, so it plays for every accepted cast,
// even one that only renews the bell.
void BurstUp(Vec3 feet) {
    LiveQuads::Add(FK::BILL, KC_PILLAR,
                   {.at = Gd(feet, 1),
                    .life = 0.5f,
                    .size = {0.4f, 0.6f},
                    .color = {1, 0.85f, 0.5f, 0.35f},
                    .fin = 0.15f});
    LiveQuads::Add(FK::BILL, KC_LOTUS,
                   {.at = Gd(feet, 0.2f),
                    .life = 0.7f,
                    .size = {0.15f, 0.3f},
                    .color = {1, 0.9f, 0.6f, 0.45f},
                    .fin = 0.2f,
                    .v = kUp * 0.4f});
}

/// Raises the bell, or hands the one that is up to this hero until the new time.
void KimChung(Handle<ZARN_Char3D> hero, float seconds) {
    const std::optional<Aim> aim =
        hero ? Aim::Of({.hero = hero, .to2 = hero->GetNode()->Position()}) : std::nullopt;
    if (!aim || !ZARN_SkillBench::On() || AtlasSheet::Of(KC_ATLAS) == nullptr) {
        return;
    }
    ++ZARN_SkillBench::counts.KimChungCasts;
    BurstUp(aim->from);
    // Holding the guard here keeps it alive while it is being handed over.
    std::shared_ptr<Guard> guard = current.lock();
    const bool isNew = !guard;
    if (isNew) {
        guard = std::make_shared<Guard>();
        current = guard;
    } else if (guard->kcHero != hero) {
        // The glow must go out before kcHero changes, since Glow reaches only the hero now stored.
        guard->Glow(0);
    }
    guard->kcHero = hero;
    // The new time replaces the old and is not added: a cast of 3 s with 5 s left leaves 3 s.
    guard->kcUntil = Stage::FightTime() + seconds;
    // A running effect already reads this guard; playing another would draw two bells over one
    // hero.
    if (isNew) {
        ZARN_SkillBench::Play(*aim, GoldenBell{.guard = guard}, TickGroup::Stance);
        ZARN_AudioMix::Event("sl_temple", hero->GetNode()->Position(), ZarnPrio::PlayerAction,
                             0.5f);
    }
}

/// On the side of the bell, where the blow has struck it.
void SparkOnBell(Vec3 feet) {
    // One random direction sets both the point of the blow and the flight of the sparks, so they
    // fly away from the bell.
    const Vec3 outward = Compass(kAnyAngle());
    const Vec3 at = feet + outward * 0.45f + kUp * Roll(0.6f, 1.3f)();
    LiveQuads::Add(FK::BILL, KC_SPARK,
                   {.at = at,
                    .life = 0.18f,
                    .size = {0.12f, 0.26f},
                    .color = {1, 0.95f, 0.75f},
                    .fin = 0.03f,
                    .rot = kAnyAngle});
    LiveQuads::Add(FK::BILL, KC_SHOCK,
                   {.at = at,
                    .life = 0.22f,
                    .size = {0.08f, 0.3f},
                    .color = {1, 0.85f, 0.5f, 0.8f},
                    .fin = 0.04f});
    for (int spark = 0; spark < 2; ++spark) {
        // Mostly outward, with a random scatter of up to 0.4 before the speed is applied.
        LiveQuads::Add(FK::BILL, KC_GLOW,
                       {.at = at,
                        .life = 0.3f,
                        .size = {0.04f, 0.07f},
                        .color = {1, 0.9f, 0.55f, 0.9f},
                        .fin = 0.05f,
                        .v = (outward + InBall() * 0.4f) * 2.2f});
    }
}

}  // namespace

// The title and the sound come first and do not depend on the bell: they also play when KimChung
// declines to raise one.
void AlahanStart(Handle<Node> unit, float seconds) {
    constexpr float kShortest = 0.5f;
    if (!unit) {
        return;
    }
    ZARN_FloatText::Spawn({.at = unit->Position() + kUp * 1.9f,
                           .text = "A LA HÁN THẦN CÔNG",
                           .color = {1, 0.85f, 0.4f},
                           .size = 14,
                           .scale = 0.45f});
    Log::Info("[ALAHAN] BAT {} s | frame {}", Format::Number(seconds, "0.0"), Time::FrameCount());
    ZARN_AudioMix::Event("sl_alahan_on", unit->Position(), ZarnPrio::PlayerAction, 0.9f,
                         /*delay=*/0, /*screen=*/true);
    KimChung(unit->Get<ZARN_Char3D>(), std::max(seconds, kShortest));
}

// Returns whether the event was of this kind, not whether a bell was shown; a missing unit still
// counts as taken.
bool ShowGoldenBell(const CombatEvent& event) {
    if (event.kind != Sim::HeroEvent::kGoldenBell) {
        return false;
    }
    AlahanStart(Stage::UnitNodeAt(event.index), event.value);
    return true;
}

bool KimChungOn() {
    const std::shared_ptr<Guard> guard = current.lock();
    // Also checks the time, because the guard can outlast its end until the effect's next frame.
    return guard && guard->kcHero && guard->Left() > 0;
}

void KimChungHit() {
    constexpr float kLeastGap = 0.25f;
    constexpr int kMostLogged = 20;
    const std::shared_ptr<Guard> guard = current.lock();
    // Drops blows that come within 0.25 s of the last ring, so a hail of hits does not pile up
    // sounds and sparks.
    if (!KimChungOn() || Time::Now() - guard->kcLastHit < kLeastGap) {
        return;
    }
    const std::optional<Vec3> feet = guard->Feet();
    if (!feet) {
        return;
    }
    // Set only once the feet are known, so a blow that could not be shown does not silence the
    // next. The bell's flash is timed from this value too.
    guard->kcLastHit = Time::Now();
    const int hits = ++ZARN_SkillBench::counts.KimChungReflects;
    // Every ring is counted, but only the first twenty are logged.
    if (hits <= kMostLogged) {
        Log::Info("[ALAHAN] chuong trung don #{} frame {}", hits, Time::FrameCount());
    }
    SparkOnBell(*feet);
    ZARN_AudioMix::Event("sl_bell_boong", guard->kcHero->GetNode()->Position(),
                         ZarnPrio::PlayerHitConfirm, 0.55f, /*delay=*/0, /*screen=*/true);
}

}  // namespace Orvessa::Keepwright::Skills
