// A bell of glass drops over the hero, and flashes when the hero is hurt.
#include "skills/thien_vuong/bell_guard.hpp"
#include "skills/thien_vuong/effects.hpp"
#include "skills/thien_vuong/glass_bell.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr float kLands = 0.25f;

/// Of the battle's hero; none outside of a battle.
std::optional<float> HeroHealth() {
    const Sim::Unit* hero = Stage::LiveBattle() ? Stage::HeroUnit() : nullptr;
    return hero != nullptr ? std::optional(hero->health) : std::nullopt;
}

struct BellArmour {
    BellGuard guard{};
    MA bell{};
    std::optional<float> lastHp{};
    float flash = 0;

    bool operator()(Seq& fx) {
        if (!guard.Tick(fx)) {
            return false;
        }
        if (fx.First()) {
            bell = MakeMA(fx, TvBell(), "ZARN_W3DGlassBell");
            bell.Tint({1, 0.45f, 0.2f});
            bell.Set("_RimCol", {1, 0.78f, 0.35f});
            bell.Set("_Body", 0.16f);
            bell.Set("_RimPow", 2.6f);
        }
        NoticeHits(fx.t - fx.t0);
        if (guard.at) {
            Place(fx, *guard.at);
        }
        return true;
    }

private:
    void NoticeHits(float seconds) {
        constexpr float kLeastHit = 0.5f;
        const std::optional<float> health = HeroHealth();
        if (health && lastHp && *health < *lastHp - kLeastHit) {
            flash = 1;
        }
        lastHp = health;
        flash = std::max(flash - 4 * seconds, 0.0f);
    }

    void Place(Seq& fx, Vec3 at) const {
        const float fallen = SmoothStep(0, 1, fx.t / kLands);
        bell.Place({.at = Gd(at, 1.4f * (1 - fallen)),
                    .size = 2.6f,
                    .rot = AngleAxis(30 * fx.t, kUp),
                    .feet = true});
        bell.Fade(guard.alpha * (0.85f + 0.1f * std::sin(4 * fx.t)));
        bell.Set("_Flash", flash + (fx.t < kLands ? 0 : std::exp(-6 * (fx.t - kLands))));
        if (fx.Once(kLands)) {
            fx.Sound(
                "tv_bell_armor",
                {.priority = ZarnPrio::PlayerAction, .volume = 0.7f, .at = at, .screen = false});
            fx.Kick(-kUp, 5, 0.18f);
        }
    }
};

}  // namespace

EffectStep TvcKimChung() {
    return BellArmour{};
}

}  // namespace Orvessa::Keepwright::Skills
