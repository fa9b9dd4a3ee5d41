/*
 * Plays the first phases of a new account: sect, wall, two battles, skill, stats, manuals and a
 * look after a restart. The phases are coroutines that drive the UI, wait, log and take shots.
 * Autopilot::S() is the state they share, and it is read anew after a wait, since an answer from
 * the server may have changed it. A broken precondition ends the run through Abort, while a wrong
 * result in the stats or the manuals sets run.failed and lets the run go on.
 */
#include "autopilot/scenarios/first_hour.hpp"

#include <algorithm>

#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/fight.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/learning.hpp"
#include "autopilot/steps/login.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/building/building.hpp"
#include "base/home/ui_main.hpp"
#include "core/strings.hpp"
#include "home/buildings/wall_autotile.hpp"
#include "screens/hero/gear/hero_stats_ui.hpp"
#include "screens/hero/sect/library_screen.hpp"
#include "screens/hero/slice_ui.hpp"

namespace Orvessa::Keepwright {
namespace {

bool IsChoosingSect() {
    return IsPanelOpen("choose");
}

/// 0 for a hero without skills.
int FirstSkillLevel() {
    const auto state = Autopilot::S();
    return state->skills.empty() ? 0 : state->skills.front().level;
}

Data::Unit HeldHero(Autopilot& run) {
    const auto state = Autopilot::S();
    if (!state->hero) {
        run.Abort("SAI: khong co Chuong Mon");
    }
    // Abort is relied on not to come back, for an empty hero could not be dereferenced here.
    return *state->hero;
}

Steps RaiseFirstSkill(Autopilot& run) {
    const auto state = Autopilot::S();
    if (state->skills.empty() || !state->skills.front().def) {
        run.Abort("SAI: khong co chieu de nang");
    }
    const std::string id = state->skills.front().def->id;
    co_await RaiseSkill(run, id, "NANG CHIEU", "server nang chieu");
    // Read after the raise, so that the log shows the values that go with the new level.
    const Data::Unit hero = HeldHero(run);
    run.L("chieu {} Lv{} | Chuong Mon hoi {}s x{} lan {}", id, FirstSkillLevel(),
          Format::Number(hero.zarnSkillCooldown), Format::Number(hero.zarnSkillMult),
          Format::Number(hero.zarnSkillSplash));
}

/// It would raise a skill that the hero has.
bool RaisesSkill(const ZarnItem& manual) {
    // A manual that can be learned but has no hint is usable without counting as a raise.
    return manual.canLearn && !manual.learnHint.empty();
}

bool IsOnlyForSale(const ZarnItem& manual) {
    // Goes by the wording: the joined blockers must contain this word, so another wording would
    // change the count in the log.
    return !manual.canLearn && Strings::Contains(Strings::Join(manual.learnBlockers, " "), "Chợ");
}

void LogManuals(Autopilot& run, const std::vector<ZarnItem>& manuals) {
    for (const ZarnItem& manual : manuals) {
        run.L("BIKIP {} {} [{}]", manual.key, manual.canLearn ? "DUNG_DUOC" : "KHOA",
              manual.canLearn ? manual.learnHint : Strings::Join(manual.learnBlockers, "; "));
    }
    // The raising manuals are among the usable ones, and those for sale among the locked, so the
    // numbers are not meant to add up to the total.
    run.L("BIKIP tong {} | dung duoc {} (luyen +1: {}) | phai/nhanh khac (ban Cho) {}",
          manuals.size(), std::ranges::count_if(manuals, &ZarnItem::canLearn),
          std::ranges::count_if(manuals, RaisesSkill),
          std::ranges::count_if(manuals, IsOnlyForSale));
}

Steps TurnPage(Autopilot& run) {
    const Handle<Button> next = FindButton("ManNext");
    run.L("chia trang: nut SAU {}", next ? "CO" : "KHONG");
    if (!next) {
        // ViewManuals comes here only with more manuals than one page holds, so a missing button
        // is a failure.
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
    // TurnPage may have left the library on its second page, so one step back is tried first.
    if (const Handle<Button> back = FindButton("ManPrev")) {
        run.Click(back, "TRUOC");
        co_await Seconds(1);
    }
    const auto& buttons = ZARN_SliceUI::I->Panel<LibraryScreen>().learnButtons;
    // Keeps at() below from throwing when this page has no button for the manual; the phase then
    // ends without a failure.
    if (!buttons.contains(manual.id)) {
        run.L("sach luyen o trang khac -> bo qua bam");
        co_return;
    }
    // Made before the click, so that an answer which comes at once still counts as newer.
    const NewerState answered;
    run.Click(buttons.at(manual.id), "LUYEN " + manual.key);
    co_await run.Wait(answered, 10, "server luyen bi kip", /*fatal=*/true);

    const int after = SkillLevel(manual.teachesSkill);
    // Exactly one level: from 3 only 4 passes, and both 3 and 5 are wrong.
    const bool rose = after == before + 1;
    run.L("LUYEN {} cap {} -> {} {}", manual.teachesSkill, before, after, rose ? "OK" : "SAI");
    run.failed = run.failed || !rose;
    co_await Seconds(1.5f);
    co_await run.Shot("BK_03_LUYEN");
}

}  // namespace

Steps CreateHero(Autopilot& run) {
    co_await run.Wait(IsChoosingSect, 10, "man chon mon phai hien ra", /*fatal=*/true);
    co_await Seconds(1);
    co_await run.Shot("00_CHOOSE_SECT");
    JoinSect(run, "SECT_01");
    // Joining is only asked for above; what counts is the state that confirms it, and the hero is
    // read after that.
    co_await run.Wait([] { return Autopilot::S()->sectChosen; }, 10, "server luu sectId",
                      /*fatal=*/true);
    const Data::Unit hero = HeldHero(run);
    run.L("server: sectId={} Chuong Mon {} Cong {}", Autopilot::S()->sectId, hero.zarnVisual,
          Format::Number(hero.damage));
    co_await run.Wait(Autopilot::Home, 10, "ve thanh", /*fatal=*/true);
    co_await Seconds(2.5f);
    co_await run.Shot("00b_HOME_SECT_01");
}

Steps MoveHomeWall(Autopilot& run) {
    constexpr Int2 kFrom{11, 36};
    constexpr Int2 kTo{12, 36};
    run.L("khong hoi lai chon phai: {}", Format::Bool(!IsChoosingSect()));
    co_await Cam(run, Cell(9, 34), /*zoom=*/2.6f, /*settle=*/2);
    co_await run.Shot("12_HOME_WALLS");

    const Handle<Building> wall = UI_Main::instanse->_grid->GetBuildingAt(kFrom);
    // A home laid out otherwise ends the run here, before anything is dragged.
    if (!wall || wall->id != Data::BuildingID::wall) {
        run.Abort("khong tim thay tuong (11,36)");
    }
    // rebuilds is a running total, so its value before the drag is needed for the difference that
    // is logged.
    const int rebuilds = ZARN_WallAutotile::rebuilds;
    wall->Selected();
    wall->StartMovingOnGrid();
    wall->UpdateGridPosition(Cell(kFrom.x, kFrom.y), Cell(kTo.x, kTo.y));
    wall->SaveLocation(/*resetIfNot=*/true);
    run.L("keo tuong (11,36) -> (12,36), gui REPLACE");
    // A move that was refused, here or there, ends the waiting too: so look where the wall is.
    const auto isMoved = [=] {
        // Both cells lie in row 36, so x alone tells the move: 12 instead of 11.
        return wall && !wall->waitingReplaceResponse && wall->originalX() == kTo.x;
    };
    co_await run.Wait(isMoved, 10, "server chap nhan di chuyen", /*fatal=*/true);
    co_await Seconds(1.2f);
    run.L("so o tuong dung lai sau khi keo: {}", ZARN_WallAutotile::rebuilds - rebuilds);
    co_await run.Shot("13_HOME_WALLS_AFTER_MOVE");
}

Steps FirstBattle(Autopilot& run) {
    const std::string armour = "ITEM_ARMOR_T1";
    co_await Fight(run, {.stage = 1, .tag = "LV1", .wallShots = true, .fullShots = true});
    co_await LootAndBag(run, "CD1");
    // Drops vary, so neither an empty one nor one without armour fails the run.
    if (run.lastNoDrop) {
        co_return;
    }
    if (std::ranges::count(Autopilot::S()->items, armour, &ZarnItem::key) == 0) {
        run.L("tran nay roi do khac (khong co giap) -> bo qua buoc mac giap");
        co_return;
    }
    co_await EquipKey(run, armour);
    co_await run.Shot("14_EQUIPPED_ARMOR");
    co_await CloseToHome(run);
}

Steps RaiseSectAndSkill(Autopilot& run) {
    ZARN_SliceUI::I->OpenSect();
    co_await Seconds(1.5f);
    co_await run.Shot("15_SECT_SKILL_LV1");
    co_await RaiseSect(run);
    co_await Seconds(1.2f);
    co_await RaiseFirstSkill(run);
    co_await Seconds(2.4f);
    co_await run.Shot("16_SKILL_LV2");
    run.Click(ZARN_SliceUI::I->btnClose, "DONG");
}

Steps SecondBattle(Autopilot& run) {
    co_await Fight(run, {.stage = 2, .tag = "LV2"});
}

Steps ViewHeroStats(Autopilot& run) {
    constexpr int kFewestLines = 12;
    co_await OpenPanel(run, "gear");
    co_await Seconds(1.5f);
    co_await run.Shot("HS_01_GEAR");
    const Handle<Button> button = FindButton("StatsBtn");
    if (!button) {
        run.Abort("khong thay nut THUOC TINH");
    }
    run.Click(button, "THUOC TINH");
    co_await Seconds(1.2f);

    const std::vector<ZarnStatLine> lines = Autopilot::S()->heroStats;
    for (const ZarnStatLine& line : lines) {
        run.L("STAT [{}] {} = {}{}", line.group, line.name, line.value,
              line.note.empty() ? "" : " (" + line.note + ")");
    }
    run.L("STAT tong {} dong | bang mo {}", lines.size(), Format::Bool(ZARN_HeroStatsUI::IsOpen()));
    // Eleven lines or a closed sheet fail the run, but the shot below is still taken to show the
    // state.
    if (std::ssize(lines) < kFewestLines || !ZARN_HeroStatsUI::IsOpen()) {
        run.failed = true;
    }
    co_await run.Shot("HS_02_STATS");
    ZARN_HeroStatsUI::Close();
}

Steps VerifyRestart(Autopilot& run) {
    // Only logged: nothing here fails the run if a value differs from before.
    run.L("sau khoi dong lai: sectId={} cap {} chieu Lv{} | man chon phai hien = {}",
          Autopilot::S()->sectId, Autopilot::S()->sectLevel, FirstSkillLevel(),
          Format::Bool(IsChoosingSect()));
    co_await Seconds(1);
    co_await run.Shot("17_RESTART_HOME");
}

Steps ViewManuals(Autopilot& run) {
    constexpr int kManualsOnAPage = 3;
    co_await OpenPanel(run, LibraryScreen::kName);
    co_await Seconds(1.5f);
    std::vector<ZarnItem> manuals = Autopilot::S()->items;
    std::erase_if(manuals, [](const ZarnItem& item) { return item.kind != "manual"; });
    LogManuals(run, manuals);
    co_await run.Shot("BK_01_TANGKINH");

    // Three manuals fit on one page; the fourth brings the second page and its button.
    if (std::ssize(manuals) > kManualsOnAPage) {
        co_await TurnPage(run);
    }
    // Takes the first manual that would raise a skill; without one nothing is studied, and that is
    // no failure.
    if (const auto manual = std::ranges::find_if(manuals, RaisesSkill); manual != manuals.end()) {
        co_await Study(run, *manual);
    }
}

}  // namespace Orvessa::Keepwright
