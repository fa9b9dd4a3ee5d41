/*
 * Buys manuals, learns skills from them, and raises the sect and its skills through the panels'
 * own buttons. The steps note what holds now, press, and then wait for the state that shows the
 * result. BuyAndLearn chains buying and learning, and SectUpTo2 wraps RaiseSect in opening and
 * closing the panel. Each wait for a result is fatal, so one that times out fails the run.
 */
#include "autopilot/steps/learning.hpp"

#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/army.hpp"
#include "autopilot/steps/bag.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "core/strings.hpp"
#include "screens/hero/sect/library_screen.hpp"
#include "screens/hero/sect/sect_screen.hpp"
#include "screens/hero/slice_ui.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kAnswerLimit = 10;

bool Holds(const std::string& key) {
    return InvFind([&](const ZarnItem& item) { return item.key == key; }).has_value();
}

LibraryScreen& Library() {
    return ZARN_SliceUI::I->Panel<LibraryScreen>();
}

}  // namespace

Steps BuyManual(Autopilot& run, std::string manualKey, std::string click, std::string wait) {
    // Made before the click, so that the state already present cannot pass for the answer.
    const NewerState answered;
    run.Click(Library().buyButtons[manualKey], click);
    const auto isSold = [&] { return answered() && Holds(manualKey); };
    co_await run.Wait(isSold, kAnswerLimit, wait, /*fatal=*/true);
}

Steps LearnKey(Autopilot& run, std::string manualKey, std::string shot) {
    co_await OpenPanel(run, LibraryScreen::kName);
    // This is a copy of the item, so its id and skill can still be read in the wait below, when
    // the item itself has left the bag.
    const std::optional<ZarnItem> manual =
        InvFind([&](const ZarnItem& item) { return item.key == manualKey; });
    if (!manual) {
        run.Fail("khong co bi kip {}", manualKey);
        co_return;
    }
    run.L("bi kip {}#{} canLearn={} [{}]", manualKey, manual->id, Format::Bool(manual->canLearn),
          Strings::Join(manual->learnBlockers, "; "));

    const NewerState answered;
    run.Click(Library().learnButtons[manual->id], "HOC " + manualKey);
    // The captures by reference hold because the coroutine's frame keeps these locals alive until
    // the wait has ended.
    const auto isLearned = [&] {
        return answered() && KnowsSkill(manual->teachesSkill) && !BagHolds(manual->id);
    };
    co_await run.Wait(isLearned, kAnswerLimit,
                      fmt::format("server mo {} + tieu hao bi kip", manual->teachesSkill),
                      /*fatal=*/true);
    co_await Seconds(0.6f);
    if (!shot.empty()) {
        co_await run.Shot(shot);
    }
    run.L("SAU KHI HOC {}: {}", manual->teachesSkill, S3());
    co_await Seconds(2);
}

Steps BuyAndLearn(Autopilot& run, std::string manualKey, std::string shotBuy,
                  std::string shotLearn) {
    co_await OpenPanel(run, LibraryScreen::kName);
    co_await BuyManual(run, manualKey, "MUA " + manualKey, "server ban bi kip " + manualKey);
    // The pause is kept even when no picture is asked for, so the timing does not depend on
    // `shotBuy`.
    co_await Seconds(2.6f);
    if (!shotBuy.empty()) {
        co_await run.Shot(shotBuy);
    }
    co_await LearnKey(run, manualKey, shotLearn);
}

Steps RaiseSect(Autopilot& run) {
    const int level = Autopilot::S()->sectLevel;
    run.Click(ZARN_SliceUI::I->Panel<SectScreen>().btnSectUp, "NANG CAP MON PHAI");
    // The level alone is enough here, since the old state cannot show it: from level 1, the wait
    // ends at exactly 2.
    co_await run.Wait([level] { return Autopilot::S()->sectLevel == level + 1; }, 10,
                      "server nang mon phai", /*fatal=*/true);
}

Steps RaiseSkill(Autopilot& run, std::string skillId, std::string click, std::string wait) {
    // Read before the click, as the target is counted from it. A skill that is yet to be learned
    // reads as 1, so its wait is for 2.
    const int level = SkillLevel(skillId);
    const NewerState answered;
    run.Click(ZARN_SliceUI::I->Panel<SectScreen>().skillUpButtons[skillId], click);
    const auto isRaised = [&] { return answered() && SkillLevel(skillId) == level + 1; };
    co_await run.Wait(isRaised, 10, wait, /*fatal=*/true);
}

Steps SectUpTo2(Autopilot& run) {
    co_await OpenPanel(run, SectScreen::kName);
    // A sect beyond level 1 is left as it is, so the step may be run again; the panel is closed in
    // either case.
    if (Autopilot::S()->sectLevel == 1) {
        co_await RaiseSect(run);
    }
    co_await CloseToHome(run);
}

Steps OpenLoadoutPanel(Autopilot& run, std::string what) {
    ZARN_SliceUI::I->OpenSect();
    // The sect panel gets a second to open before its button is pressed.
    co_await Seconds(1);
    run.Click(ZARN_SliceUI::I->Panel<SectScreen>().btnLoadout, what);
    co_await run.Wait([] { return IsPanelOpen("loadout"); }, 5, "bang o vo cong", /*fatal=*/true);
}

}  // namespace Orvessa::Keepwright
