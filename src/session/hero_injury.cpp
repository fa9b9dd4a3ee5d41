/*
 * Works out how hurt the hero is and shows it in texts and on his deploy slot. Hook must run
 * first: it notes when each state arrived and the health with which a battle began. From the last
 * state and the time since, KoLeft and PctNow compute the healing without asking the server again.
 * ConditionNow chooses between that clock and the battle's fixed start health, and the slot polls
 * it.
 */
#include "session/hero_injury.hpp"

#include <cmath>

#include "core/clock.hpp"
#include "core/numbers.hpp"
#include "data/guild_war_state.hpp"
#include "engine/scene/time.hpp"
#include "session/answers/battle.hpp"
#include "session/events.hpp"
#include "session/slice_client.hpp"
#include "stage/raid.hpp"
#include "ui/kit.hpp"
#include "ui/toast.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Keeps a share such as 0.35f, which lies just below its decimal, from losing a whole point.
constexpr float kSlack = 1e-3f;

using Injury = ZARN_HeroInjuryUI;

// The defaults describe a fit hero at full health, so an empty initializer means that nothing is
// to be shown.
struct Condition {
    bool knockedOut = false;
    float share = 1;
    bool showsClock = false;
};

Condition ConditionNow() {
    if (Stage::raid.IsRunning()) {
        const auto& hero = ZARN_SliceClient::battleHero;
        if (Injury::battleStart > 0 && hero) {
            // The share is the one he entered with and does not heal during the raid: 300 of 1200
            // health gives 0.25. The lower bound of 1 keeps a health of zero from dividing by
            // zero.
            return {.share = static_cast<float>(Injury::battleStart) /
                             static_cast<float>(std::max(hero->health, 1))};
        }
        // A start of 0, or a battle hero that is not known yet, keeps the default share of 1.
        return {.knockedOut = Injury::battleStart < 0};
    }
    const bool fightsBoss = ZARN_SliceClient::inPve && ZARN_SliceClient::battleStage == GBOSS_STAGE;
    if (Stage::guildWar.attacking || fightsBoss) {
        return {};  // a hero is always fit for the clan's battles
    }
    return {.knockedOut = Injury::KoLeft() > 0, .share = Injury::PctNow(), .showsClock = true};
}

}  // namespace

void ZARN_HeroInjuryUI::Hook() {
    ZARN_SliceClient::StateArrived.Connect([](const ZarnState&) {
        stateAt = Time::Real();
        shiftAt = Clock::Shift();
    });
    SessionEvents::synced.Connect([] {
        constexpr double kNap = 60;  // seconds, in which he may have healed
        if (Clock::Shift() - shiftAt >= kNap) {
            // Moved on before the answer comes, so that the syncs until then don't each ask for
            // the state again.
            shiftAt = Clock::Shift();
            ZARN_SliceClient::RequestState();
        }
    });
    Answers::battleStarted.Connect(
        [](const Answers::BattleStart& start) { battleStart = start.battleStart; });
}

float ZARN_HeroInjuryUI::Since() {
    return stateAt < 0 ? 0 : Time::Real() - stateAt;
}

int ZARN_HeroInjuryUI::KoLeft() {
    const auto& state = ZARN_SliceClient::state;
    // Rounded up, so he stays out until the time has fully run down: 90 seconds less 30.4 leaves
    // 59.6, shown as 60.
    return state ? std::max(0, ToInt(std::ceil(static_cast<float>(state->heroKoSec) - Since())))
                 : 0;
}

float ZARN_HeroInjuryUI::PctNow() {
    const auto& state = ZARN_SliceClient::state;
    if (!state) {
        return 1;
    }
    if (state->heroKoSec > 0) {
        // A knocked-out hero doesn't heal bit by bit: he stays at 0 and jumps to full when the
        // clock runs out.
        return KoLeft() >= 1 ? 0 : 1;
    }
    return std::min(1.0f, state->heroHpPct + Since() / FULL_SEC);
}

int ZARN_HeroInjuryUI::FullLeft() {
    const int knockedOut = KoLeft();
    // The slack keeps a tiny float excess from adding a second: 150.0001 gives 150, not 151.
    return knockedOut > 0 ? knockedOut
                          : std::max(0, ToInt(std::ceil((1 - PctNow()) * FULL_SEC - kSlack)));
}

bool ZARN_HeroInjuryUI::IsOutOfAction() {
    return ConditionNow().knockedOut;
}

std::string ZARN_HeroInjuryUI::Clock(int seconds) {
    return Tools::MinutesAndSeconds(seconds);
}

std::string ZARN_HeroInjuryUI::Line() {
    if (KoLeft() > 0) {
        return "<color=#FF6B5A>Tướng DƯỠNG THƯƠNG " + Clock(KoLeft()) +
               "</color> — chưa xuất chiến được (Thuốc Trị Thương hồi ngay: mua ở BẢO CÁC bằng "
               "Vàng, rơi khi đánh nhà / cứ điểm)";
    }
    if (PctNow() >= kWhole) {
        return "<color=#9BE37A>Tướng đầy máu</color>";
    }
    return fmt::format(
        "<color=#F2C46C>Máu tướng {}%</color> — hồi đầy sau {} (hoặc dùng Thuốc Trị Thương — mua ở "
        "BẢO CÁC)",
        Percent(PctNow()), Clock(FullLeft()));
}

void ZARN_HeroInjuryUI::KeepCurrent(Handle<Label> label, std::function<std::string()> text) {
    label->Run([label, text = std::move(text)]() -> Steps {
        // The first text is the caller's to set, as this waits before it writes. Recovery during
        // the wait still gets one last write, so the label doesn't keep an old countdown.
        while (Hurt()) {
            co_await RealSeconds(1);
            if (!ZARN_SliceClient::state) {
                co_return;  // another account has signed in
            }
            label->SetText(text());
        }
    });
}

bool ZARN_HeroInjuryUI::PrepareDeploy(Data::Unit& hero) {
    if (battleStart < 0) {
        Toast("Tướng đang DƯỠNG THƯƠNG — trận này chỉ đánh bằng quân lính.");
        return false;
    }
    hero.zarnStartHealth = battleStart;
    return true;
}

int ZARN_HeroInjuryUI::Percent(float share) {
    return ToInt(std::floor(share * 100 + kSlack));
}

void ZARN_HeroInjuryUI::DecorateSlot(Handle<Node> slot) {
    // An empty handle is ignored, and a slot that has the component already doesn't get a second
    // one.
    if (slot) {
        slot->GetOrAdd<ZARN_HeroInjurySlot>();
    }
}

void ZARN_HeroInjurySlot::Start() {
    dim = Kit::Panel(GetNode(), "~ZARN_InjDim", "zarn_white", {}, kBlack.WithAlpha(0.55f));
    // The label hangs on the slot and not on the veil, so the percentage still shows while the
    // veil is inactive.
    t = Kit::Text(GetNode(), "~ZARN_InjTxt", "", 14, kWhite, TextAlign::Center,
                  Fractions({0, 0}, {1, 0.32f}), Kit::kBold);
    t->SetAutoSize(9, 14);
    t->SetWrap(false);
    t->SetOutline(0.2f);
    Refresh();
}

void ZARN_HeroInjurySlot::Update() {
    constexpr float kRefreshSeconds = 0.5f;
    if (Time::Unscaled() >= next) {
        next = Time::Unscaled() + kRefreshSeconds;
        Refresh();
    }
}

void ZARN_HeroInjurySlot::Refresh() {
    const Condition hero = ConditionNow();
    dim->GetNode()->SetActive(hero.knockedOut);
    if (hero.knockedOut) {
        const std::string clock = hero.showsClock ? " " + Injury::Clock(Injury::KoLeft()) : "";
        t->SetText("<color=#FF6B5A>DƯỠNG THƯƠNG" + clock + "</color>");
    } else if (hero.share < Injury::kWhole) {
        // Shares from 0.995 count as whole and Percent rounds down, so a hurt hero reads 99% at
        // most.
        t->SetText(fmt::format("<color=#F2C46C>Máu {}%</color>", Injury::Percent(hero.share)));
    } else {
        t->SetText("");
    }
}

}  // namespace Orvessa::Keepwright
