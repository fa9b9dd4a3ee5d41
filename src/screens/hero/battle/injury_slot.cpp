// The overlay on the hero's slot of the deploy bar.
#include "data/guild_war_state.hpp"
#include "engine/scene/time.hpp"
#include "screens/hero/battle/hero_injury.hpp"
#include "session/slice_client.hpp"
#include "stage/raid.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

using Injury = ZARN_HeroInjuryUI;

// Its defaults describe a fit hero, so a branch of ConditionNow names only what differs.
struct Condition {
    bool knockedOut = false;
    float share = 1;
    bool showsClock = false;
};

// A running raid is asked first and judges by the health the hero began with; the slot's countdown
// and recovering health count only outside of one.
Condition ConditionNow() {
    if (Stage::raid.IsRunning()) {
        const auto& hero = ZARN_SliceClient::battleHero;
        if (Injury::battleStart > 0 && hero) {
            // A start of 300 with a health of 1200 gives 0.25. The floor of 1 keeps a health of
            // zero from being a divisor.
            return {.share = static_cast<float>(Injury::battleStart) /
                             static_cast<float>(std::max(hero->health, 1))};
        }
        // Below zero means knocked out. Zero, or a start above it without a hero, leaves the share
        // at 1, so the slot stays blank.
        return {.knockedOut = Injury::battleStart < 0};
    }
    const bool fightsBoss = ZARN_SliceClient::inPve && ZARN_SliceClient::battleStage == GBOSS_STAGE;
    if (Stage::guildWar.attacking || fightsBoss) {
        return {};  // A hero is always fit there.
    }
    return {.knockedOut = Injury::KoLeft() > 0, .share = Injury::PctNow(), .showsClock = true};
}

}  // namespace

// A null slot is passed over, and decorating a slot twice still leaves one overlay on it.
void ZARN_HeroInjuryUI::DecorateSlot(Handle<Node> slot) {
    if (slot) {
        slot->GetOrAdd<ZARN_HeroInjurySlot>();
    }
}

void ZARN_HeroInjurySlot::Start() {
    dim = Kit::Panel(GetNode(), "~ZARN_InjDim", "zarn_white", {}, kBlack.WithAlpha(0.55f));
    // At the top, since the card writes its count at the bottom.
    t = Kit::Text(GetNode(), "~ZARN_InjTxt", "", 18, kWhite, TextAlign::Top,
                  Fractions({0, 0.4f}, {1, 0.96f}), Kit::kBold);
    t->SetAutoSize(9, 18);
    t->SetOutline(0.2f);
    Refresh();
}

void ZARN_HeroInjurySlot::Update() {
    constexpr float kRefreshSeconds = 0.5f;
    // Unscaled time keeps the countdown going while game time is paused.
    if (Time::Unscaled() >= next) {
        next = Time::Unscaled() + kRefreshSeconds;
        Refresh();
    }
}

// Needs `dim` and `t`, so Start makes both before it calls this. A knockout outranks a low share:
// its words replace the percentage.
void ZARN_HeroInjurySlot::Refresh() {
    const Condition hero = ConditionNow();
    dim->GetNode()->SetActive(hero.knockedOut);
    if (hero.knockedOut) {
        const std::string clock = hero.showsClock ? " " + Injury::Clock(Injury::KoLeft()) : "";
        t->SetText("<color=#FF6B5A>DƯỠNG THƯƠNG" + clock + "</color>");
    } else if (hero.share < Injury::kWhole) {
        t->SetText(fmt::format("<color=#F2C46C>Máu {}%</color>", Injury::Percent(hero.share)));
    } else {
        t->SetText("");
    }
}

}  // namespace Orvessa::Keepwright
