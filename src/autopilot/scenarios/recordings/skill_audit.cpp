/*
 * Presses the hero's skills one after another and films each press as a table of its own, with
 * effects and hits counted from the start of that film. The order comes from an option; slots that
 * are empty are passed over, and so is everything left once the hero is gone. Full control is
 * taken before the first film, so that the presses come from here.
 */
#include "autopilot/recording/filmed_table.hpp"
#include "autopilot/scenarios/recordings/opening.hpp"
#include "autopilot/scenarios/recordings/phases.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The slots to press, counted from 0, in that order.
constexpr TextOption Order{"-zarnauditorder", "2,1,3,0"};

std::vector<int> SlotsToAudit(Autopilot& run) {
    std::vector<int> slots;
    for (const std::string& word : Strings::Split(Order(), ',')) {
        const std::optional<int> slot = Parse::Int(word);
        // Valid slots run from 0 to kHeroSlots - 1, while film names and lines print slot + 1: the
        // default order 2,1,3,0 shows up as 3, 2, 4, 1.
        if (!slot || *slot < 0 || *slot >= Sim::kHeroSlots) {
            run.Abort("SAI: {} = {}", Order.word, Order());
        }
        slots.push_back(*slot);
    }
    return slots;
}

int HitsShown() {
    return ZARN_SliceBattle::tally.heroSkillShown + ZARN_SliceBattle::totals.heroSkill2Shown;
}

/// Films two seconds around a press of the slot.
Steps Audit(Autopilot& run, int slot, std::string skill) {
    constexpr int kFrames = 60;
    constexpr int kPressAt = 12;
    co_await UntilOrAfter(20, [slot] { return IsReady(slot) || !Probe::HeroU(); });

    FilmedTable film(run, fmt::format("audit_s{}_{}", slot + 1, skill),
                     "t_since_tap,sim_frame,fx_played,hit_shown,casts_slot,cast_hits", {});
    // Taken before the first frame, so the differences include what happens in the 12 frames
    // before the tap.
    const int effectsBefore = ZARN_SliceBattle::tally.fxPlayed;
    const int hitsBefore = HitsShown();
    const int shownBefore = Probe::VfxPlays();
    float pressedAt = 0;
    while (film.Count() < kFrames) {
        // The tap comes before the wait for the end of the frame, so row 12 already carries a time
        // since the tap; rows 0 to 11 carry -1.
        if (film.Count() == kPressAt) {
            TestPort::TestTap(slot);
            pressedAt = Time::Now();
        }
        co_await EndOfFrame();
        film.Add(fmt::format(
            "{},{},{},{},{},{}", Precise(film.Count() < kPressAt ? -1 : Time::Now() - pressedAt),
            SimFrame(), ZARN_SliceBattle::tally.fxPlayed - effectsBefore, HitsShown() - hitsBefore,
            Probe::Sim() ? Probe::C(slot) : -1, CastHits()));
    }
    film.End();
    run.L("AUDIT o{} {} xong | {}", slot + 1, skill, CoStat());
    run.L("AUDIT o{} hien +{}", slot + 1, Probe::VfxPlays() - shownBefore);
    co_await Seconds(1);
}

}  // namespace

Steps SkillAuditBursts(Autopilot& run, Data::Unit hero) {
    // Read before the waits, so that a wrong option is met at once.
    const std::vector<int> order = SlotsToAudit(run);
    co_await UntilHeroHits(1, 10);
    co_await Seconds(0.8f);
    co_await TakeFullControl(run, hero);
    co_await Seconds(1.5f);
    const std::vector<int> filled = FilledSlots(hero);
    for (const int slot : order) {
        if (std::ranges::count(filled, slot) > 0 && Probe::HeroU() != nullptr) {
            co_await Audit(run, slot, hero.zarnSlots[slot].skillId);
        }
    }
}

}  // namespace Orvessa::Keepwright
