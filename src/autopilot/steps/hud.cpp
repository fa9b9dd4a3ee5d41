/*
 * Reads the combat HUD's counters and button states, builds casts and waits for battle steps, and
 * takes over the hero by taps. UntilAnswered and McWaitReady are built on UntilOrAfter, so they
 * also end when time runs out, and a caller that needs to know which it was has to check
 * afterwards. TakeFullControl deals with the mode first and then with the auto-cast of each filled
 * slot.
 */
#include "autopilot/steps/hud.hpp"

#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/hero_orders.hpp"
#include "engine/scene/time.hpp"
#include "sim/hero/auto_cast.hpp"

namespace Orvessa::Keepwright {

Combat::CommandCounters HudCounters() {
    return ZARN_CombatHud::I ? ZARN_CombatHud::I->controls.casts.counters
                             : Combat::CommandCounters{};
}

int HudCancels() {
    return ZARN_CombatHud::I ? ZARN_CombatHud::I->controls.aim.cancels : 0;
}

bool IsReady(int slot) {
    return ZARN_CombatHud::TestState(slot) == Combat::BtnState::READY;
}

std::vector<int> FilledSlots(const Data::Unit& hero) {
    std::vector<int> filled;
    // The smaller of the two bounds counts, so a hero with a shorter slot list is not read past
    // its end.
    for (int slot = 0; slot < std::min(Sim::kHeroSlots, Count(hero.zarnSlots)); ++slot) {
        if (!hero.zarnSlots[slot].skillId.empty()) {
            filled.push_back(slot);
        }
    }
    return filled;
}

int SlotOf(const Data::Unit& hero, std::string_view skillId) {
    const auto slot = std::ranges::find(hero.zarnSlots, skillId, &Data::ZarnHeroSlot::skillId);
    return slot == hero.zarnSlots.end() ? -1 : static_cast<int>(slot - hero.zarnSlots.begin());
}

int CrescentSlot(const Data::Unit& hero) {
    int found = -1;
    for (int slot = 0; slot < Count(hero.zarnSlots); ++slot) {
        if (hero.zarnSlots[slot].skillId == Sim::kCrescentSkill) {
            // The search goes on after a match, so a later slot replaces an earlier one: with the
            // skill in slots 0 and 2, the result is 2.
            found = slot;
        }
    }
    return found;
}

Data::ZarnCmd GroundCast(int slot, Vec2 point) {
    Data::ZarnCmd cast{.type = Data::ZarnCmdType::kCast, .slot = slot};
    Combat::SetGroundPoint(cast, point);
    return cast;
}

Wait UntilOrAfter(float seconds, Autopilot::Condition condition) {
    // The deadline is fixed when the wait is made, not when it is first polled: made at 12 with 3
    // seconds, it ends at 15.
    return Until([limit = Time::Now() + seconds, condition = std::move(condition)] {
        return Time::Now() >= limit || condition();
    });
}

Wait UntilAnswered(const Combat::CommandCounters& before) {
    return UntilOrAfter(Driver::Patience(3), [before] {
        const Combat::CommandCounters now = HudCounters();
        // A rejection is an answer too. Take `before` ahead of sending the command, or a quick
        // answer is already counted in it and goes unnoticed.
        return now.acksOk != before.acksOk || now.acksReject != before.acksReject;
    });
}

Wait McWaitReady(int slot, float max) {
    return UntilOrAfter(max, [slot] { return IsReady(slot) || Probe::McOver(); });
}

Wait CooledDown(Autopilot& run, int slot, float extra) {
    // A cooldown below zero counts as none, so `extra` is waited in full: 1.5 left and 0.2 extra
    // give 1.7, and -0.5 left gives 0.2.
    return Seconds(std::max(0.0f, Probe::NeedSim(run).ZarnCooldownLeft(slot)) + extra);
}

Steps TapToManual(Autopilot& run, std::string what) {
    co_await TapAt(106, TestPort::ToggleScreen());
    co_await run.Wait(Probe::HeroIsManual, 3, std::move(what), /*fatal=*/true);
}

Steps SwitchAutoCastsOff(Autopilot& run, Data::Unit hero) {
    constexpr int kFirstBadgeFinger = 660;
    // One that was only just deployed has no switches yet.
    co_await UntilHeroObeys();
    for (const int slot : FilledSlots(hero)) {
        if (Probe::NeedSim(run).ZarnAutoFlag(slot)) {
            // Each badge gets a finger id of its own, so slot 2 is tapped by finger 662.
            co_await TapAt(kFirstBadgeFinger + slot, TestPort::AutoBadgeScreen(slot));
            co_await Seconds(0.25f);
        }
    }
}

Steps TakeFullControl(Autopilot& run, Data::Unit hero) {
    constexpr int kModeFinger = 650;
    if (!Probe::HeroIsManual()) {
        co_await TapAt(kModeFinger, TestPort::ToggleScreen());
        co_await Seconds(0.4f);
    }
    co_await SwitchAutoCastsOff(run, std::move(hero));
}

}  // namespace Orvessa::Keepwright
