/*
 * Buys manuals in the library and learns from them, and judges success by the server's state. Each
 * press is preceded by a note of the state's version, and followed by a wait for a higher one in
 * which the bag or the skills show the change. LearnKey opens the library itself, so it can be
 * used alone or as the second half of BuyAndLearn.
 */
#include "autopilot/steps/manuals.hpp"

#include "autopilot/steps/bag.hpp"
#include "autopilot/steps/garrison.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "core/strings.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "screens/hero/sect/library_screen.hpp"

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
    // Read before the click: at version 7, only a state numbered 8 or higher counts as the answer.
    const int version = ZARN_SliceClient::stateVersion;
    run.Click(Library().buyButtons[manualKey], click);
    const auto isSold = [&] {
        return ZARN_SliceClient::stateVersion > version && Holds(manualKey);
    };
    co_await run.Wait(isSold, kAnswerLimit, wait, /*fatal=*/true);
}

Steps LearnKey(Autopilot& run, std::string manualKey, std::string shot) {
    co_await OpenPanel(run, LibraryScreen::kName);
    // Held by value, because the wait below still needs the id and the skill's name after the
    // server has used the item up.
    const std::optional<ZarnItem> manual =
        InvFind([&](const ZarnItem& item) { return item.key == manualKey; });
    if (!manual) {
        run.Fail("khong co bi kip {}", manualKey);
        co_return;
    }
    run.L("bi kip {}#{} canLearn={} [{}]", manualKey, manual->id, Format::Bool(manual->canLearn),
          Strings::Join(manual->learnBlockers, "; "));

    const int version = ZARN_SliceClient::stateVersion;
    run.Click(Library().learnButtons[manual->id], "HOC " + manualKey);
    // Both effects have to show in a newer state: the skill is known and this item is gone. The
    // item is looked for by its id, so a second copy of the manual does not hold up the wait.
    const auto isLearned = [&] {
        return ZARN_SliceClient::stateVersion > version && KnowsSkill(manual->teachesSkill) &&
               !BagHolds(manual->id);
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
    co_await Seconds(2.6f);
    if (!shotBuy.empty()) {
        co_await run.Shot(shotBuy);
    }
    // The library is still open from above, so OpenPanel inside this step has nothing to open.
    co_await LearnKey(run, manualKey, shotLearn);
}

}  // namespace Orvessa::Keepwright
