/*
 * Plays the hero by simulated input and reports how the game answers. ManualTaps takes control,
 * presses each filled skill slot until the server accepts or the attempts run out, and then gives
 * control back. ToggleTest presses the mode toggle in three ways and tallies whether the mode
 * flipped, while LoadoutShot pictures the loadout panel. The checks share one pattern: read the
 * state, send the input, wait, and compare.
 */
#include "autopilot/scenarios/combat/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/hud.hpp"
#include "autopilot/steps/learning.hpp"
#include "autopilot/steps/tally.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kAttempts = 3;
constexpr float kReadyPatience = 22;
// The slot is added to these bases, so slot 2 taps with finger 602 and its badge with 672, both
// apart from the mode finger 651.
constexpr int kFirstSkillFinger = 600;
constexpr int kFirstBadgeFinger = 670;
constexpr int kModeFinger = 651;

bool HeroIsThere() {
    return Stage::HeroNode() && Probe::HeroU() != nullptr;
}

void LogModes(Autopilot& run) {
    const Battle& battle = Probe::NeedSim(run);
    const auto flag = [&](int slot) { return battle.ZarnAutoFlag(slot) ? "BAT" : "TAT"; };
    run.L("CHE DO: {} | tu dung o: {}", Probe::HeroIsManual() ? "TU DIEU KHIEN" : "VAN TU DONG",
          JoinEach(std::array{kO1, kO2, kO3, kO4}, ",", flag));
}

// Compares two snapshots of growing counters, and the order of the tests decides: if both an
// acceptance and a rejection came in between, the answer is OK. When no counter moved, it says
// that no answer came.
std::string Verdict(const Combat::CommandCounters& before, const Combat::CommandCounters& now) {
    if (now.acksOk > before.acksOk) {
        return "OK";
    }
    if (now.acksReject > before.acksReject) {
        return fmt::format("TU CHOI ({})", now.lastReject);
    }
    if (now.localRejects > before.localRejects) {
        return fmt::format("HUD CHAN ({})", now.lastReject);
    }
    return "KHONG CO";
}

/// Gives whether the server accepted the press.
StepsOf<bool> PressOnce(Autopilot& run, int slot, Data::ZarnHeroSlot skill, int attempt) {
    // Also stops waiting when the hero is gone, as the slot might then not become ready for the
    // full 22 seconds.
    co_await UntilOrAfter(kReadyPatience, [slot] { return IsReady(slot) || !Probe::HeroU(); });
    co_await Seconds(0.3f);
    // Button state, counters and cast count are read before the tap, because the lines below judge
    // the press by what changed since.
    const Combat::BtnState state = ZARN_CombatHud::TestState(slot);
    const Combat::CommandCounters before = HudCounters();
    const int casts = Probe::C(slot);
    co_await TapAt(kFirstSkillFinger + slot, TestPort::ButtonScreen(slot));
    co_await UntilAnswered(before);
    co_await WaitCastResolved(run, slot, 3, casts);

    const Combat::CommandCounters now = HudCounters();
    run.L(
        "BAM TAY o{} {} | nut {} | lenh gui {} | server ACK {} | ra chieu {} | lan {} | hoi chieu "
        "{}s | {}",
        slot + 1, skill.skillId, StateName(state), now.cmdsSent - before.cmdsSent,
        Verdict(before, now), Probe::C(slot) > casts ? "CO" : "KHONG", attempt,
        Format::Number(skill.cooldown), CoStat());
    // Acceptance by the server decides; whether a cast was seen is only logged.
    co_return now.acksOk > before.acksOk;
}

// Tries at most three times, and returns without a failure if none was accepted.
Steps PressUntilAccepted(Autopilot& run, int slot, Data::ZarnHeroSlot skill) {
    for (int attempt = 1; attempt <= kAttempts; ++attempt) {
        if (co_await PressOnce(run, slot, skill, attempt)) {
            co_return;
        }
        co_await Seconds(1.5f);
    }
}

Steps GiveControlBack(Autopilot& run, Data::Unit hero) {
    for (const int slot : FilledSlots(hero)) {
        // A tap flips the badge, so slots already on automatic are left alone; the mode toggle
        // below is guarded in the same way.
        if (!Probe::NeedSim(run).ZarnAutoFlag(slot)) {
            co_await TapAt(kFirstBadgeFinger + slot, TestPort::AutoBadgeScreen(slot));
            co_await Seconds(0.2f);
        }
    }
    if (Probe::HeroIsManual()) {
        co_await TapAt(kModeFinger, TestPort::ToggleScreen());
    }
}

Steps Frames(int count) {
    for (int frame = 0; frame < count; ++frame) {
        co_await NextFrame();
    }
}

/// Passes when the mode comes to differ from `before`.
Steps JudgeFlip(Autopilot& run, Tally& flips, std::string_view name, bool before) {
    // Gives the press time to take effect; `before` has to be read by the caller, ahead of the
    // press being judged.
    co_await Seconds(0.6f);
    const bool after = Probe::HeroIsManual();
    run.L("{}: manual {} -> {} {}", name, Format::Bool(before), Format::Bool(after),
          flips.Count(after != before));
}

Steps PressWithinOneFrame(Autopilot& run, Tally& flips, Vec2 toggle) {
    const bool before = Probe::HeroIsManual();
    // Press and release arrive in a single call, with no frame between them.
    TestPort::SimMouse(/*down=*/true, /*up=*/true, toggle);
    co_await JudgeFlip(run, flips, "TOGGLE_SAMEFRAME (nhan+nha cung khung)", before);
}

Steps PressAfterLostRelease(Autopilot& run, Tally& flips, Vec2 toggle) {
    TestPort::SimMouse(/*down=*/true, /*up=*/false, toggle);
    co_await Frames(3);
    // Read after the first press, so that only the second one is judged: if the first had turned
    // manual on, the second must turn it off to pass.
    const bool before = Probe::HeroIsManual();
    TestPort::SimMouse(/*down=*/true, /*up=*/false, toggle);
    co_await Frames(2);
    TestPort::SimMouse(/*down=*/false, /*up=*/true, toggle);
    co_await JudgeFlip(run, flips, "TOGGLE_AFTER_LOST_RELEASE (bam lai sau khi mat nha)", before);
}

Steps PressHoldRelease(Autopilot& run, Tally& flips, Vec2 toggle) {
    constexpr int kFramesHeld = 2;
    const bool before = Probe::HeroIsManual();
    TestPort::SimMouse(/*down=*/true, /*up=*/false, toggle);
    co_await NextFrame();
    for (int frame = 0; frame < kFramesHeld; ++frame) {
        // Neither flag is set while the button is held; with two such frames, the release comes
        // three frames after the press.
        TestPort::SimMouse(/*down=*/false, /*up=*/false, toggle);
        co_await NextFrame();
    }
    TestPort::SimMouse(/*down=*/false, /*up=*/true, toggle);
    co_await JudgeFlip(run, flips, "TOGGLE_NORMAL (nhan-giu-nha)", before);
}

}  // namespace

Steps ManualTaps(Autopilot& run, Data::Unit hero) {
    if (!HeroIsThere()) {
        run.L("BAM TAY: khong co nhan vat");
        co_return;
    }
    // Control is taken before the first press, so that casts come from the taps and not from the
    // automatic play.
    co_await TakeFullControl(run, hero);
    co_await Seconds(2);
    LogModes(run);
    for (const int slot : FilledSlots(hero)) {
        // Checked again for each slot, since the hero can fall between presses.
        if (HeroIsThere()) {
            co_await PressUntilAccepted(run, slot, hero.zarnSlots[slot]);
        }
    }
    if (HeroIsThere()) {
        co_await GiveControlBack(run, hero);
    }
}

Steps ToggleTest(Autopilot& run, Data::Unit /*hero*/) {
    co_await Seconds(2);
    // One screen position is read up front and used for the three presses, which run in turn and
    // count into the same tally.
    const Vec2 toggle = TestPort::ToggleScreen();
    Tally flips(run);
    co_await PressWithinOneFrame(run, flips, toggle);
    co_await PressAfterLostRelease(run, flips, toggle);
    co_await PressHoldRelease(run, flips, toggle);
    run.L("TOGGLE_RESULT {}", flips.Counts());
}

// The panel gets 1.2 seconds after opening before its text and picture are taken.
Steps LoadoutShot(Autopilot& run) {
    co_await OpenLoadoutPanel(run, "O VO CONG");
    co_await Seconds(1.2f);
    run.L("LOADOUT: {}", LoadoutStr());
    co_await run.Shot(TaggedName("loadout"));
}

}  // namespace Orvessa::Keepwright
