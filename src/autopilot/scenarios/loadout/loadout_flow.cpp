/*
 * Drives the loadout panel and checks the slots against the state that the server sends back. The
 * main flow fills the four active slots in a known order, makes requests that should change
 * nothing, and then swaps twice, so that one comparison at the end covers both the swaps and the
 * refusals. A request is followed by a wait for a newer state, because the next step reads the
 * slots from it. Further phases join a sect, picture the battle controls with two fingers down,
 * and log the slots after a server restart.
 */
#include <algorithm>

#include "autopilot/scenarios/loadout/phases.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/hud.hpp"
#include "autopilot/steps/learning.hpp"
#include "autopilot/steps/login.hpp"
#include "engine/platform/screen.hpp"
#include "launch/option.hpp"
#include "screens/hero/sect/loadout_screen.hpp"
#include "screens/hero/slice_ui.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr const char* kActive = "ACTIVE";
constexpr const char* kSkillA = "SKILL_SL_DAO_21";
constexpr const char* kSkillB = "SKILL_SL_DAO_24";
constexpr const char* kSkillC = "SKILL_SL_DAO_1241";
constexpr const char* kSkillD = "SKILL_SL_DAO_26";
constexpr const char* kPassive = "SKILL_SL_DAO_22";

constexpr std::array kFirstOrder = {kSkillA, kSkillB, kSkillC, kSkillD};
// What SwapTwice makes of ABCD: swapping slots 0 and 3 gives DBCA, then 2 and 3 gives DBAC.
constexpr std::array kLastOrder = {kSkillD, kSkillB, kSkillA, kSkillC};

// The slot counts from 0, while the logged text counts from 1, so slot 9 is called 10 there.
struct BadRequest {
    int slot = 0;
    const char* skillId = "";
    const char* what = "";
};

// The requests assume the order ABCD: skill A already stands in slot 0, so asking for it in slot 1
// makes a duplicate. Slot 9 lies past the last active slot, 3.
constexpr BadRequest kBadRequests[] = {
    {.slot = 1, .skillId = kSkillA, .what = "server tra loi (trung)"},
    {.slot = 1, .skillId = "SKILL_KHONG_CO", .what = "server tra loi (khong ton tai)"},
    {.slot = 9, .skillId = kSkillA, .what = "server tra loi (o 10)"}};

LoadoutScreen& Panel() {
    return ZARN_SliceUI::I->Panel<LoadoutScreen>();
}

/// Without four active slots the run ends as failed.
std::vector<std::string> ActiveSkills(Autopilot& run) {
    const auto state = Autopilot::S();
    // The copy below takes kActiveSlots entries from the front, so a shorter or absent list must
    // not get past this check.
    if (!state->loadout || Count(state->loadout->active) < LoadoutScreen::kActiveSlots) {
        run.Abort("SAI: loadout khong du 4 o chu dong: {}", LoadoutStr());
    }
    const std::vector<std::string>& active = state->loadout->active;
    return {active.begin(), active.begin() + LoadoutScreen::kActiveSlots};
}

void LogLearned(Autopilot& run) {
    std::vector<std::string> learned;
    for (const ZarnSkillState& skill : Autopilot::S()->skills) {
        if (skill.learned && skill.def) {
            learned.push_back(fmt::format("{} {} Lv{} tm={}", skill.def->id, skill.def->Class(),
                                          skill.level, skill.def->targetMode));
        }
    }
    run.L("VO CONG DA HOC: {}", Strings::Join(learned, ", "));
}

void LogOrder(Autopilot& run, std::string_view order) {
    const auto state = Autopilot::S();
    run.L("{} (server): {} | HUD se la: {}", order, LoadoutStr(),
          state->hero ? JoinEach(state->hero->zarnSlots, " | ", &Data::ZarnHeroSlot::name) : "-");
}

/// Await it in the frame of the request.
Steps NextState(Autopilot& run, std::string what) {
    const NewerState answered;
    co_await run.Wait(answered, 8, std::move(what), /*fatal=*/true);
}

/// Sets the skill from the list, or swaps it over from the slot in which it stands.
Steps PutInSlot(Autopilot& run, std::string skillId, int slot) {
    const std::vector<std::string> active = ActiveSkills(run);
    // No request goes out when the skill is already in place, so there would be no answer to wait
    // for.
    if (active[slot] == skillId) {
        co_return;
    }
    // The distance from the start is the slot's number. With {B, A, C, D} and A wanted in slot 0,
    // slot 1 is tapped first and slot 0 second, which swaps them.
    if (const auto found = std::ranges::find(active, skillId); found != active.end()) {
        Panel().LoadoutTapSlot(kActive, static_cast<int>(found - active.begin()));
    } else {
        Panel().LoadoutSelect(skillId);
    }
    co_await Seconds(0.3f);
    // Both branches end in this tap. It makes the request, so the wait follows with no pause
    // between.
    Panel().LoadoutTapSlot(kActive, slot);
    co_await NextState(run, fmt::format("server luu o {}", slot + 1));
    co_await Seconds(0.4f);
}

// Goes around the panel's own checks and waits for an answer, which a refused request must bring
// too.
Steps SendPastThePanel(Autopilot& run, BadRequest request) {
    ZARN_SliceClient::Loadout(kActive, ZARN_SliceClient::LOADOUT_SET, request.slot, -1,
                              request.skillId);
    co_await NextState(run, request.what);
}

/// The panel refuses it, and so does the server.
Steps OfferPassiveSkill(Autopilot& run) {
    Panel().LoadoutSelect(kPassive);
    co_await Seconds(0.5f);
    // A tap that the panel refuses brings no new state, so a fixed pause stands in for the wait.
    Panel().LoadoutTapSlot(kActive, 0);
    co_await Seconds(0.6f);

    Panel().LoadoutSelect(kPassive);
    co_await SendPastThePanel(
        run, {.slot = 0, .skillId = kPassive, .what = "server tra loi (bi dong vao o chu dong)"});
    run.L("SERVER: {} | loadout {}", Autopilot::S()->message, LoadoutStr());
    co_await Seconds(0.6f);
    co_await run.Shot("01b_LOADOUT_REJECT_PASSIVE");
}

Steps SwapTwice(Autopilot& run) {
    // Twice, which leaves nothing selected and no slot picked.
    Panel().LoadoutSelect(kPassive);
    Panel().LoadoutSelect(kPassive);
    // With nothing selected, the first tap picks a slot and the second names the one to swap with.
    Panel().LoadoutTapSlot(kActive, 0);
    co_await Seconds(0.5f);
    co_await run.Shot("01c_LOADOUT_PICK_SLOT");
    Panel().LoadoutTapSlot(kActive, 3);
    co_await NextState(run, "server doi O1<->O4");
    co_await Seconds(0.4f);

    // The order is now DBCA; this swap turns it into DBAC.
    Panel().LoadoutTapSlot(kActive, 2);
    co_await Seconds(0.3f);
    Panel().LoadoutTapSlot(kActive, 3);
    co_await NextState(run, "server doi O3<->O4");
    co_await Seconds(0.8f);
}

/// The name of the layout's picture.
constexpr TextOption PictureName{"-zarnshot", "LAYOUT"};

// How far the two fingers are dragged, in pixels of the canvas.
constexpr Vec2 kStickDrag{63, 45};
constexpr Vec2 kSkillDrag{-110, 40};

void LogLayout(Autopilot& run, Vec2 stick) {
    const auto number = [](float value) { return Format::Number(value, "0.00"); };
    const Rect safe = Screen::SafeArea();
    run.L(
        "MAN HINH {}x{} (ti le {}) safe (x:{}, y:{}, width:{}, height:{}) scale {} | nut1 {} nut4 "
        "{} can {} doi che do {}",
        Screen::Width(), Screen::Height(), number(Screen::Size().x / Screen::Size().y),
        number(safe.x), number(safe.y), number(safe.width), number(safe.height),
        number(ZARN_CombatHud::Scale()), Format::Vector(TestPort::ButtonScreen(kO1)),
        Format::Vector(TestPort::ButtonScreen(kO4)), Format::Vector(stick),
        Format::Vector(TestPort::ToggleScreen()));
}

}  // namespace

Steps LoadoutFlow(Autopilot& run) {
    LogLearned(run);
    run.L("LOADOUT BAN DAU (server): {}", LoadoutStr());
    co_await OpenLoadoutPanel(run, "O VO CONG (tu Vo Duong)");
    co_await Seconds(1);
    // Filling from the left keeps what is done: the slots before this one already hold other
    // skills, so a swap takes from the right.
    for (int slot = 0; slot < Count(kFirstOrder); ++slot) {
        co_await PutInSlot(run, kFirstOrder[slot], slot);
    }
    LogOrder(run, "ABCD");
    co_await Seconds(0.8f);
    co_await run.Shot("01_LOADOUT_ABCD");

    co_await OfferPassiveSkill(run);
    // The order must still be ABCD after these, or the comparison with kLastOrder fails.
    for (const BadRequest& request : kBadRequests) {
        co_await SendPastThePanel(run, request);
        run.L("SERVER: {}", Autopilot::S()->message);
    }
    co_await SwapTwice(run);

    LogOrder(run, "DBAC");
    if (std::ranges::equal(ActiveSkills(run), kLastOrder)) {
        run.L("KIEM TRA DBAC: PASS");
    } else {
        run.Fail("KIEM TRA DBAC: FAIL");
    }
    co_await run.Shot("02_LOADOUT_DBAC");
    run.Click(ZARN_SliceUI::I->btnClose, "DONG");
    co_await run.Wait(Autopilot::Home, 10, "ve thanh", /*fatal=*/true);
}

Steps LayoutShots(Autopilot& run) {
    co_await StartHeroBattle(run, /*stage=*/1, /*decoys=*/0);
    if (run.failed) {
        co_return;
    }
    co_await Seconds(1.2f);
    co_await TapToManual(run, "TU DIEU KHIEN");

    // Separate numbers keep the two fingers apart while both are down.
    const Finger left(301);
    const Finger right(302);
    const Vec2 stick = TestPort::JoyScreen();
    co_await left.Press(stick);
    left.MoveTo(stick + kStickDrag * ZARN_CombatHud::Scale());
    const Vec2 button = TestPort::ButtonScreen(kO4);
    co_await right.Press(button);
    co_await right.HoldAt(button + kSkillDrag * ZARN_CombatHud::Scale(), /*seconds=*/0.5f);
    co_await Seconds(0.3f);
    // Both fingers must still be down here, or the picture would show the controls at rest.
    LogLayout(run, stick);
    co_await run.Shot(PictureName());

    co_await right.Release(button);
    co_await left.Release(stick);
    co_await Seconds(0.3f);
    co_await EndBattle(run, "BO CUC");
}

Steps JoinFirstSect(Autopilot& run) {
    co_await ChooseFirstSect(run, "SECT_01");
}

Steps ShowKeptSlots(Autopilot& run) {
    run.L("SAU KHOI DONG LAI SERVER: loadout (server) = {}", LoadoutStr());
    co_await OpenLoadoutPanel(run, "O VO CONG");
    co_await Seconds(1.2f);
    co_await run.Shot("16_RESTART_PERSISTENCE");
    const auto state = Autopilot::S();
    // The hero is dereferenced in the last line, so a state without one must stop here.
    if (!state->hero) {
        run.Abort("SAI: khong co nhan vat");
    }
    const auto describe = [](const auto& skill) { return skill.skillId + " " + skill.name; };
    run.L("HUD SAU KHOI DONG: {}", JoinEach(state->hero->zarnSlots, " | ", describe));
}

}  // namespace Orvessa::Keepwright
