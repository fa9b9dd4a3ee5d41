/*
 * Drives a raid on another player's town from the search to the way home, and the defender's
 * replays of a raid after its gear or garrison has changed. The raid looks the town over before it
 * deploys, then watches the defence and waits for the result. The replay phases change the account
 * first, then open the newest report, log the recorded defenders, watch the playback and equip a
 * weapon again. What the steps wait for and log comes from the counts that ZARN_SliceBattle keeps
 * while a battle is shown.
 */
#include "autopilot/scenarios/defence/phases.hpp"
#include "autopilot/steps/army.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/fight.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/learning.hpp"
#include "autopilot/steps/raid.hpp"
#include "base/building/building.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "battle/screen/ui_battle.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

// Given by reference, so that a condition which is polled sees the counts rise.
const BattleTally& Shown() {
    return ZARN_SliceBattle::tally;
}

int DefenderCasts() {
    return ZARN_SliceBattle::totals.defenderSkillShown;
}

// Does nothing while tangKinhLevel is zero or once the skill is known, so the phase can be run
// again on the same account.
Steps LearnFirstSkill(Autopilot& run) {
    if (Autopilot::S()->tangKinhLevel > 0 && !KnowsSkill("SKILL_SL_DAO_21")) {
        co_await BuyAndLearn(run, "MANUAL_SL_DAO_21");
        co_await CloseToHome(run);
    }
}

/// What stands in the town, each kind with its number, in the order of the grid.
std::string Census() {
    // A list of pairs rather than a map, because it keeps the order of first appearance. A grid
    // holding A, B, A gives "A=2, B=1".
    std::vector<std::pair<std::string, int>> kinds;
    for (const BuildingOnGrid& each : UI_Battle::instanse->field.buildingsOnGrid) {
        // An entry without a building is counted as "null", since there is no data to read an id
        // or a tag from.
        const std::string kind =
            each.building ? fmt::format("{}/t{}", Data::ToString(each.building->data().id),
                                        each.building->data().zarnTag)
                          : "null";
        const auto known = std::ranges::find(kinds, kind, &std::pair<std::string, int>::first);
        if (known == kinds.end()) {
            kinds.emplace_back(kind, 1);
        } else {
            ++known->second;
        }
    }
    std::vector<std::string> texts;
    for (const auto& [kind, count] : kinds) {
        texts.push_back(fmt::format("{}={}", kind, count));
    }
    return Strings::Join(texts, ", ");
}

void LogDefender(Autopilot& run, const Data::Building& figure) {
    run.L(
        "SNAPSHOT: tag {} {} | hinh {} | HP {} Cong {} | chieu1 {} (hoi {} x{}) chieu2 {} (hoi {} "
        "x{} lan {})",
        figure.zarnTag, figure.zarnOwner, figure.zarnVisual, figure.health,
        Format::Number(figure.damage), figure.zarnSkillName,
        Format::Number(figure.zarnSkillCooldown), Format::Number(figure.zarnSkillMult),
        figure.zarnSkill2Name, Format::Number(figure.zarnSkill2Cooldown),
        Format::Number(figure.zarnSkill2Mult), Format::Number(figure.zarnSkill2Splash));
}

/// Logs the defending figures, and gives the owner's; empty without one.
Handle<Building> LogDefenders(Autopilot& run) {
    // The figures with the guard id are logged one by one, but the handle is set once: the test on
    // master keeps a later figure with the owner's tag from replacing the first.
    Handle<Building> master;
    for (const BuildingOnGrid& each : UI_Battle::instanse->field.buildingsOnGrid) {
        if (each.building && each.building->data().id == Data::BuildingID::guard) {
            const Data::Building& figure = each.building->data();
            LogDefender(run, figure);
            if (!master && figure.zarnTag == Data::BuildingTag::kDefendingMaster) {
                master = each.building;
            }
        }
    }
    return master;
}

// Belongs before the first placement, so that the pictures show the garrison untouched. The close
// view needs the owner's figure; the wide one is taken with or without it.
Steps LookOverTown(Autopilot& run) {
    const std::vector<Data::Building>& town = UI_Battle::instanse->session.startbuildings;
    run.L("DIAG buildingsOnGrid: {} | startbuildings {} guard {}", Census(), town.size(),
          DefendersIn(town).size());
    if (const Handle<Building> master = LogDefenders(run)) {
        co_await Cam(run, VisualCenter(*master), /*zoom=*/1.7f, /*settle=*/1.2f);
        co_await run.Shot("09_DEFENDER_REAL_CHARACTER");
    }
    co_await Cam(run, Cell(22, 22), /*zoom=*/3.6f, /*settle=*/0.8f);
    co_await run.Shot("11a_GARRISON_BEFORE_BATTLE");
}

// The hero goes down before the troops, and the rows wait until BattleStarted holds. The two row
// counts are added up for the log; the hero is not part of that number.
Steps DeployArmy(Autopilot& run, int swordsmen, int archers) {
    if (!PlaceHero({22, 4})) {
        run.Abort("KHONG CO O NHAN VAT (PvP)");
    }
    co_await run.Require(BattleStarted, 15, "server xac nhan tran PvP");
    co_await Seconds(0.3f);
    int placed =
        co_await DeployRows(Data::UnitID::barbarian, swordsmen, {19, 3}, RowShape{.length = 8});
    // The length follows the number of archers but stays at least 1: 8 archers give 8, and none
    // give 1.
    placed += co_await DeployRows(Data::UnitID::archer, archers, {19, 1},
                                  RowShape{.length = std::max(1, archers)});
    run.L("da tha nhan vat + {} quan", placed);
}

Steps WatchDefence(Autopilot& run) {
    if (const Handle<Node> hero = Stage::HeroNode()) {
        co_await Cam(run, hero->Position(), /*zoom=*/1.8f, /*settle=*/0.3f);
        co_await run.Shot("08_ATTACKER_CHARACTER");
    }
    // Whichever strikes first, garrison or owner, ends the wait. It is not fatal, so a defence
    // that stays passive still gets its pictures.
    co_await run.Wait([] { return Shown().guardAttacks > 0 || Shown().masterAttacks > 0; }, 45,
                      "tru quan / nhan vat thu danh", /*fatal=*/false);
    co_await Cam(run, Cell(22, 20), /*zoom=*/2.6f, /*settle=*/0.3f);
    co_await run.Shot("11_GARRISON_BATTLE");

    // The present count is captured by value when the condition is made, so a cast from before
    // does not end the wait. With 2 casts already shown, it ends at the third.
    co_await run.Wait([casts = DefenderCasts()] { return DefenderCasts() > casts; }, 60,
                      "nhan vat chu thanh dung vo cong DA HOC", /*fatal=*/false);
    // Looked up afresh, because the owner's figure may have fallen by now; the camera then stays
    // on the town. The short settle keeps the picture close to the cast that was just counted.
    if (const Handle<Node> master = MasterFigure()) {
        co_await Cam(run, master->Position(), /*zoom=*/1.8f, /*settle=*/0.05f);
    }
    co_await run.Shot("12_DEFENDER_USES_LEARNED_SKILL");
    run.L("client: tru quan ban {} | thu danh {} | vo cong thu {} | chieu cong {}",
          Shown().guardAttacks, Shown().masterAttacks, DefenderCasts(), Shown().heroSkillShown);
}

Steps TakeResult(Autopilot& run) {
    // The handle is copied into the condition, so the wait keeps to the screen of this battle.
    const Handle<UI_Battle> screen = UI_Battle::instanse;
    co_await run.Wait([screen] { return screen->_endPanel->ActiveInHierarchy(); }, 170,
                      "man ket qua tran", /*fatal=*/true);
    co_await Seconds(1.5f);
    co_await run.Shot("13_RESULT");
    // The click is raised only while the button is on show. The wait for home follows in both
    // cases, and it is fatal because later phases start from there.
    if (screen->_okButton->GetNode()->ActiveInHierarchy()) {
        screen->_okButton->clicked.Raise();
    }
    co_await run.Wait(Autopilot::Home, 20, "ve thanh", /*fatal=*/true);
}

Steps LayDownWeapon(Autopilot& run) {
    co_await OpenGearPanel(run);
    co_await UnequipSlot(run, "vukhi");
    co_await CloseToHome(run);
}

// The key is taken by value, so the coroutine owns it across its waits and does not depend on how
// long the caller's string lives.
Steps TakeUp(Autopilot& run, std::string weapon) {
    co_await OpenGearPanel(run);
    co_await EquipKey(run, weapon);
    co_await CloseToHome(run);
}

Steps PostArchers(Autopilot& run, int count) {
    co_await Garrison(run, "archer", count);
    co_await CloseToHome(run);
}

/// Gives the look that the defending master is shown with; empty without one.
StepsOf<std::string> ShootMaster(Autopilot& run, float zoom, float settle, std::string shot) {
    // Checked before the skin is read: masterSkin is expected to be set whenever the figure is
    // there.
    const Handle<Node> master = MasterFigure();
    if (!master) {
        co_return "";
    }
    // Copied before the waits below, so the result is the look at the moment when the figure was
    // found, even if the figure is gone when the picture is taken.
    const std::string look = ZARN_SliceBattle::masterSkin->visual;
    co_await Cam(run, master->Position(), zoom, settle);
    co_await run.Shot(shot);
    co_return look;
}

// ---- The look

void LogFigures(Autopilot& run, const Data::BattleReport& report) {
    // Reads the recorded buildings of the report and not the town as it is now, so the lines can
    // be held against the SNAPSHOT lines of the raid itself.
    for (const Data::Building& figure : DefendersIn(report.buildings)) {
        run.L("REPLAY SNAPSHOT: tag {} {} | {} | HP {} Cong {} | {} / {}", figure.zarnTag,
              figure.zarnOwner, figure.zarnVisual, figure.health, Format::Number(figure.damage),
              figure.zarnSkillName, figure.zarnSkill2Name);
    }
}

Steps WatchLook(Autopilot& run) {
    // Needs a name although nothing reads it: a temporary would end with this statement, while
    // this lasts until the coroutine is done.
    const FixedStep frames = FightFrames();
    PlayReplay();
    co_await Seconds(9);
    co_await Cam(run, Cell(22, 20), /*zoom=*/3, /*settle=*/0.3f);
    co_await run.Shot("14_REPLAY_SNAPSHOT");
    const std::string look =
        co_await ShootMaster(run, /*zoom=*/1.7f, /*settle=*/0.2f, "14b_REPLAY_CHARACTER");
    // An empty look means that no owner's figure was found. Otherwise one line holds the replayed
    // look beside the account's present one, and after the change of gear the two should differ.
    if (!look.empty()) {
        run.L("REPLAY: nhan vat hien thi {} (hien tai cua chu thanh: {})", look,
              Autopilot::S()->heroVisual);
    }
}

// ---- The garrison

void LogGarrison(Autopilot& run, const Data::BattleReport& report) {
    // Counted by tag and not by unit: kOrdinary adds to the archers and kGarrisonMaster to the
    // swordsmen, so four of the first and one of the second are logged as "4 cung + 1 dao". The
    // owner's figure gets a line of its own. Army() at the end is the present garrison, for
    // comparison.
    int archers = 0;
    int swordsmen = 0;
    for (const Data::Building& figure : DefendersIn(report.buildings)) {
        archers += figure.zarnTag == Data::BuildingTag::kOrdinary ? 1 : 0;
        swordsmen += figure.zarnTag == Data::BuildingTag::kGarrisonMaster ? 1 : 0;
        if (figure.zarnTag == Data::BuildingTag::kDefendingMaster) {
            run.L("REPLAY nhan vat: {} HP {} Cong {} | {} / {} (hien tai: {})", figure.zarnVisual,
                  figure.health, Format::Number(figure.damage), figure.zarnSkillName,
                  figure.zarnSkill2Name, Autopilot::S()->heroVisual);
        }
    }
    run.L("REPLAY tru quan: {} cung + {} dao (hien tai: {})", archers, swordsmen, Army());
}

Steps WatchReplayedDefence(Autopilot& run) {
    const FixedStep frames = FightFrames();
    PlayReplay();
    // Not awaited, so the pictures are taken while the steps below wait and move the camera. 40 of
    // them at 0.15 make a span of about 6.
    run.Run(GifFrames(run, "gif_REPLAY", /*count=*/40, /*every=*/0.15f));
    // Made after PlayReplay, so blows holds the count at the start of the watching. A further blow
    // or a counted skill ends the wait.
    const auto fightsBack = [blows = Shown().masterAttacks] {
        return Shown().masterAttacks > blows || Shown().masterSkills > 0;
    };
    co_await run.Wait(fightsBack, 80, "nhan vat thu danh trong replay", /*fatal=*/false);
    if (const Handle<Node> master = MasterFigure()) {
        co_await Cam(run, master->Position(), /*zoom=*/2.4f, /*settle=*/0.05f);
    }
    co_await run.Shot("13_REPLAY_DEFENDER_VISIBLE");
    const std::string look =
        co_await ShootMaster(run, /*zoom=*/1.3f, /*settle=*/0.05f, "14_REPLAY_OLD_EQUIPMENT");
    if (!look.empty()) {
        run.L("REPLAY nhan vat hien thi {}", look);
    }
    co_await Seconds(5);
    run.L("replay: tru quan ban {} | thu danh {} | chieu thu {}", Shown().guardAttacks,
          Shown().masterAttacks, Shown().masterSkills);
}

}  // namespace

Steps AttackDefender(Autopilot& run) {
    const int swordsmen = RoundToInt(run.NumberOption("-zarnbarb", 16));
    const int archers = RoundToInt(run.NumberOption("-zarnarch", 8));
    // Comes before the search, because learning goes through the panels at home.
    co_await LearnFirstSkill(run);
    run.L("NGUOI DANH: {}", S3());
    co_await FindDefender(run, {.tries = 40,
                                .pause = 0.8f,
                                .notFound = "KHONG DO DUOC THANH NGUOI THU",
                                .logsEveryTry = true});
    co_await Seconds(1.5f);
    co_await LookOverTown(run);

    const FixedStep frames = FightFrames();
    co_await DeployArmy(run, swordsmen, archers);
    // Films beside the steps below instead of holding them up; 45 pictures at 0.12 span about 5.4.
    run.Run(GifFrames(run, "gif_DEFENSE_REAL_PLAYER", /*count=*/45, /*every=*/0.12f));
    co_await Seconds(1);
    co_await WatchDefence(run);
    co_await TakeResult(run);
}

Steps ReplayOldLook(Autopilot& run) {
    run.L("NGUOI THU SAU TRAN: {}", S3());
    // The weapon goes before the report is opened, so that the look now and the look in the record
    // differ.
    co_await LayDownWeapon(run);
    run.L("DA THAO VU KHI SAU TRAN: hinh hien tai {}", Autopilot::S()->heroVisual);

    // The recorded figures are logged before WatchLook starts the playback.
    LogFigures(run, co_await OpenNewestReplay(run, "KHONG CO BAO CAO TRAN"));
    co_await WatchLook(run);
    co_await LeaveReplay();
    co_await TakeUp(run, "ITEM_DAO_T1");
}

Steps ReplayOldGarrison(Autopilot& run) {
    run.L("NGUOI THU SAU TRAN: {} | {}", S3(), Army());
    co_await LayDownWeapon(run);
    // Gear and garrison both change before the replay; if the playback showed today's values, the
    // log would give it away.
    co_await PostArchers(run, 0);
    run.L("DA DOI SAU TRAN: hinh {} | {}", Autopilot::S()->heroVisual, Army());

    LogGarrison(run, co_await OpenNewestReplay(run, "KHONG CO BAO CAO"));
    co_await WatchReplayedDefence(run);
    co_await LeaveReplay();
    // A fixed weapon and four archers are set here, whatever the account had before, so a later
    // phase finds a defender that is armed again.
    co_await TakeUp(run, "ITEM_DAO_STARTER");
    co_await PostArchers(run, 4);
}

}  // namespace Orvessa::Keepwright
