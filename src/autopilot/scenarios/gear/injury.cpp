/*
 * Checks that a hero's wounds follow it into a battle and back. The account is expected to come
 * prepared, hurt or knocked out; the run reads that state in town, enters a battle, gives up after
 * a few seconds and compares the server's new state with the first reading. Check carries the
 * mode, that reading and the tally from step to step, so CheckPreparation has to come before the
 * later checks. A failed check is tallied and the run goes on, while some waits for the server are
 * fatal.
 */
#include <ranges>

#include "autopilot/scenarios/gear/phases.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/login.hpp"
#include "autopilot/steps/tally.hpp"
#include "data/constants.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "session/hero_injury.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

using Injury = ZARN_HeroInjuryUI;

/// How the account's hero has been prepared: "hurt", or knocked out.
constexpr TextOption PreparedAs{"-zarninjmode", "hurt"};
/// Ends with a healing potion.
constexpr OnWhenOne UsesPotion{"-zarninjuse"};

constexpr std::string_view kPotion = "ITEM_THUOC_TRI_THUONG";

/// A share of full health, and when the hero had it.
struct Health {
    float share = 0;
    float at = 0;

    /// How far the hero can have healed since, without any help.
    float HealedBy(float now) const { return share + (now - at) / Injury::FULL_SEC; }
};

struct Check {
    std::string mode;
    Health pctBefore;
    Tally tally;

    bool IsHurt() const { return mode == "hurt"; }
    std::string Shot(std::string_view suffix) const {
        return fmt::format("INJ_{}_{}", mode, suffix);
    }
};

std::string Share() {
    return Format::Number(Autopilot::S()->heroHpPct, "0.000");
}

Steps AskForState(Autopilot& run) {
    // Made before the request, so that a quick answer can't slip in between and be missed.
    const NewerState answered;
    ZARN_SliceClient::RequestState();
    co_await run.Wait(answered, 10, "trang thai moi", /*fatal=*/true);
}

void CheckPreparation(Autopilot& run, Check& check) {
    const auto state = Autopilot::S();
    // The later checks measure healing from this moment, in real seconds.
    check.pctBefore = {.share = state->heroHpPct, .at = Time::Real()};
    run.L("INJ truoc tran: pct {} ko {} s | day sau {} s | dong '{}'", Share(), state->heroKoSec,
          state->heroFullSec, Injury::Line());
    // The bounds themselves are out: a share of exactly 0.2 or 0.5 counts as wrongly prepared. A
    // right state adds nothing to the tally.
    if (check.IsHurt() && (state->heroHpPct <= 0.2f || state->heroHpPct >= 0.5f)) {
        check.tally.Check(false, "trang thai gieo (can ~30%)");
    } else if (check.mode == "ko" && state->heroKoSec < 1) {
        check.tally.Check(false, "trang thai gieo (can dang duong thuong)");
    }
}

Steps EnterBattle(Autopilot& run, Check& check) {
    co_await OpenStrongholds(run, 1);
    co_await Seconds(1);
    co_await run.Shot(check.Shot("PVE_LIST"));
    co_await MarchOn(run, 1);
    co_await Seconds(1.2f);
    co_await run.Shot(check.Shot("SLOT"));
    // Without a place for the hero the wait for the battle is skipped, yet HeroInjV1 goes on to
    // its entry check.
    if (!PlaceHero({22, 11})) {
        check.tally.Check(false, "khong co o nhan vat");
        co_return;
    }
    co_await run.Wait(BattleStarted, 15, "server xac nhan tran", /*fatal=*/true);
    co_await Seconds(2.5f);
}

/// -1 without the hero on the field.
double HealthOnField() {
    const Battle::Unit* hero = Probe::HeroU();
    return hero != nullptr ? hero->health : -1;
}

/// The server lets the hero in with the health that it had, and what has healed since.
bool EntersAsHurt(const Health& pctBefore, int start, int full, double onField) {
    // Fails for a hero that is at full health, has none or is missing from the field. The small
    // margins allow for rounding: after a share of 0.30, a start of 310 out of 1000 is within
    // bounds, while 260 is too low.
    constexpr float kRounding = 0.03f;
    const auto share = static_cast<float>(start) / static_cast<float>(std::max(1, full));
    return start > 0 && start < full && onField > 0 && onField <= start + 0.5 &&
           share >= pctBefore.share - kRounding &&
           share <= pctBefore.HealedBy(Time::Real()) + kRounding;
}

Steps CheckEntry(Autopilot& run, Check& check) {
    const int start = Injury::battleStart;
    // 0 without a battle hero, which EntersAsHurt turns down, as no start above 0 can be below it.
    const int full = ZARN_SliceClient::battleHero ? ZARN_SliceClient::battleHero->health : 0;
    const double onField = HealthOnField();
    run.L("INJ vao tran: server gui {} / toi da {} | tuong trong mo phong {}", start, full,
          Format::Number(onField, "0"));
    if (check.IsHurt()) {
        check.tally.Check(EntersAsHurt(check.pctBefore, start, full, onField),
                          "vao tran voi mau bi thuong");
    } else {
        check.tally.Check(start == -1 && onField < 0, "duong thuong: khong xuat tuong duoc");
    }
    co_await run.Shot(check.Shot("BATTLE"));
}

Steps CheckReturn(Autopilot& run, Check& check) {
    constexpr float kRounding = 0.02f;
    co_await AskForState(run);
    const auto state = Autopilot::S();
    run.L("INJ sau tran: pct {} ko {} s | '{}'", Share(), state->heroKoSec, Injury::Line());
    const bool isOut = state->heroKoSec > 0;
    if (check.IsHurt()) {
        const float most = check.pctBefore.HealedBy(Time::Real()) + kRounding;
        // Too much health is what fails here. Damage in the battle may lower the share, and a hero
        // that was knocked out counts as right.
        check.tally.Check(isOut || state->heroHpPct <= most, "sau tran khong hoi qua muc vao tran");
    } else {
        check.tally.Check(isOut, "van dang duong thuong (khong xuat tuong thi khong doi)");
    }
}

Steps CheckPotion(Autopilot& run, Check& check) {
    const auto before = Autopilot::S();
    // Searches from the end of the bag, so the last of several potions is used. The view looks
    // into before, which must live until the id is read.
    const auto latestFirst = before->items | std::views::reverse;
    const auto potion = std::ranges::find(latestFirst, kPotion, &ZarnItem::key);
    if (potion == latestFirst.end()) {
        check.tally.Check(false, "khong co Thuoc Tri Thuong trong tui");
        co_return;
    }
    const auto isAnswered = [] {
        const std::string& message = Autopilot::S()->message;
        return message.starts_with("USE_OK") || message.starts_with("INV_REJECT");
    };
    ZARN_SliceClient::UseItem(potion->id);
    // A refusal ends the wait as well, and then fails the check below.
    co_await run.Wait(isAnswered, 10, "dung thuoc", /*fatal=*/false);
    co_await Seconds(1);

    const auto state = Autopilot::S();
    const bool isCured =
        state->message.starts_with("USE_OK") && state->heroKoSec < 1 && state->heroHpPct >= 0.999f;
    check.tally.Check(isCured, fmt::format("dung thuoc: '{}' -> pct {} ko {}", state->message,
                                           Share(), state->heroKoSec));
    co_await run.Shot(check.Shot("SAU_THUOC"));
}

}  // namespace

Steps HeroInjV1(Autopilot& run) {
    Check check{.mode = PreparedAs(), .pctBefore = {}, .tally = Tally(run)};
    co_await ArriveInTown(run, 3);
    co_await AskForState(run);
    CheckPreparation(run, check);

    co_await EnterBattle(run, check);
    co_await CheckEntry(run, check);
    co_await Seconds(4);
    co_await GiveUpAndGoHome(run);

    co_await CheckReturn(run, check);
    // Comes last, since a cure would upset the comparison in CheckReturn.
    if (UsesPotion()) {
        co_await CheckPotion(run, check);
    }
    co_await check.tally.End();
}

}  // namespace Orvessa::Keepwright
