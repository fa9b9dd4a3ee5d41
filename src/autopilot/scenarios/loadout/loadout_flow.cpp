#include <algorithm>

#include "autopilot/scenarios/loadout/phases.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/loadout.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "screens/hero/sect/loadout_screen.hpp"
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
constexpr std::array kLastOrder = {kSkillD, kSkillB, kSkillA, kSkillC};

struct BadRequest {
    int slot = 0;
    const char* skillId = "";
    const char* what = "";
};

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
    const int version = ZARN_SliceClient::stateVersion;
    co_await run.Wait([version] { return ZARN_SliceClient::stateVersion != version; }, 8,
                      std::move(what), /*fatal=*/true);
}

/// Sets the skill from the list, or swaps it over from the slot in which it stands.
Steps PutInSlot(Autopilot& run, std::string skillId, int slot) {
    const std::vector<std::string> active = ActiveSkills(run);
    if (active[slot] == skillId) {
        co_return;
    }
    if (const auto found = std::ranges::find(active, skillId); found != active.end()) {
        Panel().LoadoutTapSlot(kActive, static_cast<int>(found - active.begin()));
    } else {
        Panel().LoadoutSelect(skillId);
    }
    co_await Seconds(0.3f);
    Panel().LoadoutTapSlot(kActive, slot);
    co_await NextState(run, fmt::format("server luu o {}", slot + 1));
    co_await Seconds(0.4f);
}

Steps SendPastThePanel(Autopilot& run, BadRequest request) {
    ZARN_SliceClient::Loadout(kActive, ZARN_SliceClient::LOADOUT_SET, request.slot, -1,
                              request.skillId);
    co_await NextState(run, request.what);
}

/// The panel refuses it, and so does the server.
Steps OfferPassiveSkill(Autopilot& run) {
    Panel().LoadoutSelect(kPassive);
    co_await Seconds(0.5f);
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
    Panel().LoadoutTapSlot(kActive, 0);
    co_await Seconds(0.5f);
    co_await run.Shot("01c_LOADOUT_PICK_SLOT");
    Panel().LoadoutTapSlot(kActive, 3);
    co_await NextState(run, "server doi O1<->O4");
    co_await Seconds(0.4f);

    Panel().LoadoutTapSlot(kActive, 2);
    co_await Seconds(0.3f);
    Panel().LoadoutTapSlot(kActive, 3);
    co_await NextState(run, "server doi O3<->O4");
    co_await Seconds(0.8f);
}

}  // namespace

Steps LoadoutFlow(Autopilot& run) {
    LogLearned(run);
    run.L("LOADOUT BAN DAU (server): {}", LoadoutStr());
    co_await OpenLoadoutPanel(run, "O VO CONG (tu Vo Duong)");
    co_await Seconds(1);
    for (int slot = 0; slot < Count(kFirstOrder); ++slot) {
        co_await PutInSlot(run, kFirstOrder[slot], slot);
    }
    LogOrder(run, "ABCD");
    co_await Seconds(0.8f);
    co_await run.Shot("01_LOADOUT_ABCD");

    co_await OfferPassiveSkill(run);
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

}  // namespace Orvessa::Keepwright
