/*
 * Walks through the library of manuals. ViewManuals logs those in the state, turns a page if there
 * are more than one page holds, and has Study use the first that would raise a skill. Study checks
 * the result against the level that it read beforehand.
 */
#include <algorithm>

#include "autopilot/scenarios/first_hour/phases.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/widgets.hpp"
#include "core/strings.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "screens/hero/sect/library_screen.hpp"

namespace Orvessa::Keepwright {
namespace {

/// It would raise a skill that the hero has.
bool RaisesSkill(const ZarnItem& manual) {
    return manual.canLearn && !manual.learnHint.empty();
}

bool IsOnlyForSale(const ZarnItem& manual) {
    return !manual.canLearn && Strings::Contains(Strings::Join(manual.learnBlockers, " "), "Chợ");
}

void LogManuals(Autopilot& run, const std::vector<ZarnItem>& manuals) {
    for (const ZarnItem& manual : manuals) {
        run.L("BIKIP {} {} [{}]", manual.key, manual.canLearn ? "DUNG_DUOC" : "KHOA",
              manual.canLearn ? manual.learnHint : Strings::Join(manual.learnBlockers, "; "));
    }
    // The count of raises lies within the usable ones, and a locked manual whose blockers lack the
    // market word is in neither group.
    run.L("BIKIP tong {} | dung duoc {} (luyen +1: {}) | phai/nhanh khac (ban Cho) {}",
          manuals.size(), std::ranges::count_if(manuals, &ZarnItem::canLearn),
          std::ranges::count_if(manuals, RaisesSkill),
          std::ranges::count_if(manuals, IsOnlyForSale));
}

Steps TurnPage(Autopilot& run) {
    const Handle<Button> next = FindButton("ManNext");
    run.L("chia trang: nut SAU {}", next ? "CO" : "KHONG");
    if (!next) {
        // Called only when the manuals overflow a page, so having no button to turn it fails the
        // run.
        run.failed = true;
        co_return;
    }
    run.Click(next, "SAU");
    co_await Seconds(1.5f);
    co_await run.Shot("BK_02_TRANG2");
}

Steps Study(Autopilot& run, ZarnItem manual) {
    const int before = SkillLevel(manual.teachesSkill);
    co_await OpenPanel(run, LibraryScreen::kName);
    co_await Seconds(1);
    if (const Handle<Button> back = FindButton("ManPrev")) {
        // The manual may stand on the first page while the second is shown.
        run.Click(back, "TRUOC");
        co_await Seconds(1);
    }
    const auto& buttons = ZARN_SliceUI::I->Panel<LibraryScreen>().learnButtons;
    // A click needs the button on the page now shown; without it the manual is left alone and the
    // run does not fail.
    if (!buttons.contains(manual.id)) {
        run.L("sach luyen o trang khac -> bo qua bam");
        co_return;
    }
    // Must be read before the click. Read after it, a quick answer would already be counted, and
    // the wait would run out its 10 seconds.
    const int version = ZARN_SliceClient::stateVersion;
    run.Click(buttons.at(manual.id), "LUYEN " + manual.key);
    co_await run.Wait([version] { return ZARN_SliceClient::stateVersion > version; }, 10,
                      "server luyen bi kip", /*fatal=*/true);

    const int after = SkillLevel(manual.teachesSkill);
    // Level 2 must become 3; staying at 2 or jumping to 4 fails the run.
    const bool rose = after == before + 1;
    run.L("LUYEN {} cap {} -> {} {}", manual.teachesSkill, before, after, rose ? "OK" : "SAI");
    run.failed = run.failed || !rose;
    co_await Seconds(1.5f);
    co_await run.Shot("BK_03_LUYEN");
}

}  // namespace

Steps ViewManuals(Autopilot& run) {
    constexpr int kManualsOnAPage = 3;
    co_await OpenPanel(run, LibraryScreen::kName);
    co_await Seconds(1.5f);
    std::vector<ZarnItem> manuals = Autopilot::S()->items;
    std::erase_if(manuals, [](const ZarnItem& item) { return item.kind != "manual"; });
    LogManuals(run, manuals);
    co_await run.Shot("BK_01_TANGKINH");

    if (std::ssize(manuals) > kManualsOnAPage) {
        co_await TurnPage(run);
    }
    if (const auto manual = std::ranges::find_if(manuals, RaisesSkill); manual != manuals.end()) {
        co_await Study(run, *manual);
    }
}

}  // namespace Orvessa::Keepwright
