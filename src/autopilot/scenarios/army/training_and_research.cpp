/*
 * Plays through the training screen, the academy, the hero's panels and the daily quests, with a
 * picture and a log line at each stage. TourTroopLab depends on its order: a kind is learned
 * before it is trained, and the academy built before research starts. Answers arrive in the shared
 * states of ZARN_TroopLab and ZARN_Daily, which can be empty; a step that sends a request notes
 * the Results counter first and waits for it to change. The other three phases train engines and a
 * mixed army and read the outcome from Player's units. Shortfalls are mostly just logged, but a
 * missing kybinh card or catapult fails the run.
 */
#include <algorithm>

#include "autopilot/scenarios/army/phases.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/army.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/verdict.hpp"
#include "autopilot/steps/widgets.hpp"
#include "core/strings.hpp"
#include "data/troop_tables.hpp"
#include "engine/scene/registry.hpp"
#include "figures/troops/npc_3d.hpp"
#include "home/flat/home_life.hpp"
#include "launch/option.hpp"
#include "screens/army/troop_lab.hpp"
#include "screens/army/ui_research.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/hero/daily.hpp"
#include "screens/hero/sect/choose_screen.hpp"
#include "screens/hero/slice_ui.hpp"
#include "screens/ui_info.hpp"
#include "session/player.hpp"
#include "ui/dialogs/message_box.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Pictures the details of every troop.
constexpr OnWhenOne PicturesAllTroops{"-zarninfoall"};

/// Pictures the town twice, to show what sways in the wind.
constexpr OnWhenOne PicturesSway{"-zarnswaypair"};

using enum Data::UnitID;

constexpr Data::BuildingID kAcademy = Data::BuildingID::laboratory;
constexpr Data::UnitID kInfoSeries[] = {
    barbarian, archer, siegecatapult, siegeballista, khienbinh,  phathanh, thuongbinh,
    kybinh,    ysu,    xungxa,        nothu,         thichkhach, thuatsi,  daituong};

Steps ShowLockedKinds(Autopilot& run) {
    UI_Train::instanse->Open();
    co_await Seconds(2.5f);
    // The state is empty until there is an answer. If none comes within the limit, the tour goes
    // on and the log says so.
    co_await AwaitAnswer([] { return ZARN_TroopLab::state.has_value(); }, 2.5f);
    if (const auto& state = ZARN_TroopLab::state) {
        run.L("TROOPLAB trang thai: da hoc [{}] MH {} trai {} vien {}",
              Strings::Join(state->learned, ","), state->townHall, state->barracks, state->lab);
    } else {
        run.L("TROOPLAB trang thai: CHUA CO");
    }
    co_await run.Shot("TL_00_TRAIN_LOCKED");
}

Steps ShowInfoPanels(Autopilot& run) {
    co_await ShootUnitInfo(run, thuongbinh, /*pause=*/1.2f, "TL_00b_INFO_TRAIT");
    UI_Info::instanse->ZarnClose();
    co_await Seconds(0.5f);
    // The whole series is run only on request, as its pauses add up: 14 kinds at 0.8 and 0.3 s
    // make about 15 s.
    if (!PicturesAllTroops()) {
        co_return;
    }
    for (const Data::UnitID kind : kInfoSeries) {
        co_await ShootUnitInfo(run, kind, /*pause=*/0.8f, "INFO_" + Data::ToString(kind));
        UI_Info::instanse->ZarnClose();
        co_await Seconds(0.3f);
    }
}

// Called before learning and again after it, so that the two lines show whether the card has left
// its learning mode.
void LogCard(Autopilot& run, std::string_view what, const UI_Unit& card) {
    run.L("the {}: learnMode={} chu={}", what, Format::Bool(card.learnMode),
          card._resourceText->Text());
}

Steps LearnRiders(Autopilot& run, Handle<UI_Unit> card) {
    LogCard(run, "kybinh", *card);
    // Noted before the click, so that even an immediate answer is seen as a change. Taken
    // afterwards, the count could already include it, and the wait would run to its limit.
    const int answers = ZARN_TroopLab::Results;
    card->Clicked();
    co_await AwaitAnswer([answers] { return ZARN_TroopLab::Results != answers; }, 8);
    // After a wait that ran out, this may still be the state from before the click; "?" means that
    // there is none at all.
    const auto& state = ZARN_TroopLab::state;
    run.L("HOC kybinh -> {}",
          state ? fmt::format("{} | {}", Format::Bool(state->ok), state->message) : "?");
    co_await Seconds(2);
    // The cards are refreshed before TrainRider clicks the same one, since its click first learns
    // the kind and then trains it.
    UI_Train::instanse->ZarnRefreshUnits();
    co_await Seconds(0.5f);
    co_await run.Shot("TL_01_LEARNED");
}

Steps TrainRider(Autopilot& run, Handle<UI_Unit> card) {
    // Counts units in training as well, as `ready` is not looked at. An accepted order is
    // therefore enough to go from 2 to 3.
    const auto riders = [] {
        return std::ranges::count(Player::instanse->data.units, kybinh, &Data::Unit::id);
    };
    LogCard(run, "kybinh sau hoc", *card);
    const auto before = riders();
    card->Clicked();
    co_await Seconds(3);
    // Player's list is counted again only after the sync, which is to bring the new unit into it.
    co_await SyncAndPause(2);
    run.L("LUYEN kybinh: {} -> {}", before, riders());
    // Merely a warning: too few resources or too little room would have the same effect, and
    // neither fails the run.
    if (riders() <= before) {
        run.L("CANH BAO: luyen kybinh khong tang (co the thieu tai nguyen / suc chua)");
    }
    co_await run.Shot("TL_02_TRAINED");
}

Steps BuildAcademy(Autopilot& run) {
    // The panel is pictured before the building step and closed again; StartResearches pictures it
    // once more afterwards, for comparison.
    UI_Research::instanse->SetStatus(true);
    co_await Seconds(1.5f);
    co_await run.Shot("TL_03_LAB_PANEL");
    UI_Research::instanse->SetStatus(false);

    co_await BuildBuilding(run, kAcademy);
    co_await Seconds(4);
    ZARN_TroopLab::Ask(/*force=*/true);
    co_await Seconds(1.5f);
    // -1 stands for no state yet, which keeps it apart from a level of 0.
    const auto level = [] { return ZARN_TroopLab::state ? ZARN_TroopLab::state->lab : -1; };
    // Waits until the troop lab reports the same level as the building's data, so that the log
    // does not show the one from before the building. At the limit, the level is logged as it is.
    co_await AwaitAnswer([=] { return level() == DataLevel(kAcademy); }, 1.5f);
    run.L("VIEN cap {}", level());
}

Steps ShootAcademy(Autopilot& run, Handle<Building> academy) {
    co_await Seconds(2);
    co_await LookAt(run, academy, /*zoom=*/4.2f, /*settle=*/2);
    co_await run.Shot("TL_04b_LAB_3D");
    if (PicturesSway()) {
        // The camera is set once for both pictures. Between them lie 0.45 s and no change of view,
        // so what differs is what has moved.
        co_await Cam(run, Cell(2, 2), /*zoom=*/6, /*settle=*/0.5f);
        co_await Seconds(1);
        co_await run.Shot("SW_A");
        co_await Seconds(0.45f);
        co_await run.Shot("SW_B");
    }
}

Steps StartResearches(Autopilot& run) {
    UI_Research::instanse->SetStatus(true);
    co_await Seconds(2);
    co_await run.Shot("TL_04_LAB_BUILT");
    const Handle<UI_ResearchUnit> first = ResearchCardOf(barbarian);
    run.L("nghien cuu dao binh: nut={} thoi gian={}", Format::Bool(TakesTaps(first)),
          first ? first->_reqTimeText->Text() : "?");
    // The card is clicked even if the log has just said that it takes no taps; without a card, the
    // step goes on to the second research.
    if (first) {
        first->Clicked();
    }
    co_await Seconds(3);
    co_await SyncAndPause(2);
    co_await run.Shot("TL_05_RESEARCHING");

    // Tried while the first research may still be running. The picture comes 1.2 s after the
    // click, to catch a brief reaction, and the card's time is read only after the sync.
    if (const Handle<UI_ResearchUnit> second = ResearchCardOf(archer)) {
        second->Clicked();
        co_await Seconds(1.2f);
        co_await run.Shot("TL_05b_SECOND_RESEARCH");
        co_await Seconds(2);
        co_await SyncAndPause(2);
        run.L("nghien cuu cung thu (lan 2): {}", second->_reqTimeText->Text());
    }
    UI_Research::instanse->SetStatus(false);
}

/// Only here: the server's research runs on.
Steps EndResearchEarly(Autopilot& run) {
    // The research has to be pictured at the building before its end is moved below, as it would
    // no longer be running afterwards.
    if (const Handle<Building> academy = HomeBuilding(kAcademy)) {
        co_await Seconds(3);
        co_await LookAt(run, academy, /*zoom=*/3.2f, /*settle=*/1.5f);
        co_await Seconds(1.5f);
        co_await run.Shot("TL_05d_LAB_RESEARCH_FX");
    }
    for (Data::Research& research : Player::instanse->initializationData.research) {
        // Only a running research of the barbarian is touched; others keep their times.
        if (research.type == Data::ResearchType::unit && research.globalID == "barbarian" &&
            research.researching) {
            // One second before the present, so the game finds the research due at its next look:
            // at 12:00:00, the end becomes 11:59:59. The record is changed in place, hence the
            // reference in the loop.
            research.end = Player::instanse->data.nowTime.AddSeconds(-1);
        }
    }
    co_await Seconds(1.6f);
    co_await run.Shot("TL_05c_DONE_TOAST");
}

Steps ShowHeroLevel(Autopilot& run) {
    ZARN_SliceUI::I->OpenSect();
    co_await Seconds(2);
    co_await run.Shot("TL_06_SECT_HEROLV");
    // Without a state, the log gets "?" in place of level, experience and cap.
    const auto state = Autopilot::S();
    run.L("CAP NHAN VAT: {}", state ? fmt::format("{} xp {}/{} tran {}", state->heroLevel,
                                                  state->heroXp, state->heroXpNeed, state->heroCap)
                                    : "?");
}

Steps ClaimQuest(Autopilot& run) {
    ZARN_SliceUI::I->OpenDaily();
    co_await Seconds(2.5f);
    co_await AwaitAnswer([] { return ZARN_Daily::state.has_value(); }, 2.5f);
    co_await run.Shot("TL_07_DAILY");
    // With nothing to claim, the request, the wait and the second picture are all left out, and
    // the panel is just closed.
    if (ZARN_Daily::Claimable() > 0) {
        // As in LearnRiders, the counter is read before the request that will change it.
        const int answers = ZARN_Daily::Results;
        ZARN_Daily::Claim("COLLECT");
        co_await AwaitAnswer([answers] { return ZARN_Daily::Results != answers; }, 6);
        co_await Seconds(1);
        run.L("NHAN THUONG: {}", ZARN_Daily::state ? ZARN_Daily::state->message : "");
        co_await run.Shot("TL_08_DAILY_CLAIMED");
    }
    // The town is restored because the tour goes on to a building there.
    ZARN_SliceUI::I->ClosePanel(/*restoreHome=*/true);
    co_await Seconds(0.8f);
}

void LogQuests(Autopilot& run) {
    const auto& daily = ZARN_Daily::state;
    if (!daily) {
        run.L("NHIEM VU: chua co trang thai");
        return;
    }
    // The lists run in parallel: entry i of each belongs to the same quest. One with 3 of 5 done
    // reads "3/5", and a claimed one ends in "da nhan".
    for (std::size_t i = 0; i < daily->ids.size(); ++i) {
        run.L("NHIEM VU {} {}/{}{}", daily->ids[i], daily->progress.at(i), daily->goal.at(i),
              daily->claimed.at(i) ? " da nhan" : "");
    }
}

// The five barbarians come first and the eight other kinds follow once each; TrainEveryKind queues
// them in this order.
constexpr Data::UnitID kRecruits[] = {barbarian,  barbarian, barbarian, barbarian, barbarian,
                                      thuongbinh, kybinh,    ysu,       xungxa,    nothu,
                                      thichkhach, thuatsi,   daituong};

std::string SiegeEnginesText() {
    std::vector<std::string> engines;
    for (const Data::Unit& unit : Player::instanse->data.units) {
        // Kinds without a siege record are passed over, so an army without engines gives an empty
        // text.
        if (Data::ZarnSiege(unit.id) != nullptr) {
            engines.push_back(fmt::format("{}#{} {}", Data::ToString(unit.id), unit.databaseID,
                                          unit.ready ? "san sang" : "cho"));
        }
    }
    return Strings::Join(engines, ", ");
}

std::string ArmyText() {
    std::vector<std::string> units;
    for (const Data::Unit& unit : Player::instanse->data.units) {
        // The sign is the state of training: plus for ready, minus for not yet.
        units.push_back(Data::ToString(unit.id) + (unit.ready ? "+" : "-"));
    }
    return Strings::Join(units, ", ");
}

Steps PressEveryButton(Autopilot& run, Handle<UI_Unit> card) {
    const std::string kind = Data::ToString(card->id);
    // The search includes inactive nodes, and a button that is not interactable is pressed all the
    // same.
    for (const Handle<Button>& button : card->GetNode()->GetAllInTree<Button>(Inactive::Include)) {
        const std::string name = button->GetNode()->Name();
        run.L("BAM {} nut {} (tuong tac {})", kind, name, Format::Bool(button->interactable));
        PointerClick(button);
        co_await Seconds(2);
        // This line is the proof that the game has survived the press; the log's last "BAM"
        // without it points to the culprit.
        run.L("  -> van chay sau 2 s");
        co_await run.Shot(fmt::format("TS_{}_{}", kind, name));
        // Both kinds of window are closed after each press, since any button may have opened
        // either.
        MessageBox::Close();
        UI_Info::instanse->ZarnClose();
        co_await Seconds(0.5f);
    }
}

Steps ShootCamp(Autopilot& run) {
    // A town without a camp loses this picture and its log line, and the phase goes on to the
    // panels.
    if (const Handle<Building> camp = HomeBuilding(Data::BuildingID::armycamp)) {
        co_await Seconds(3);
        co_await LookAt(run, camp, /*zoom=*/4.2f, /*settle=*/2);
        co_await run.Shot("NS_06_CAMP_3D");
        run.L("TRAI QUAN: linh {} | 3D {}", ZARN_HomeLife::campSoldiers, ZARN_Npc3D::All().size());
    }
}

Steps TourHeroPanels(Autopilot& run) {
    constexpr std::pair<const char*, const char*> kPanels[] = {
        {"army", "NS_02_ARMY_PANEL"},
        {"sect", "NS_03_SECT_CHANGE_ROUTE"},
        {"choose", "NS_04_CHOOSE_SECT"},
    };
    for (const auto& [panel, shot] : kPanels) {
        ZARN_SliceUI::I->Open(panel);
        co_await Seconds(2);
        co_await run.Shot(shot);
    }
    // Needs the choice of sects on show, which the loop leaves open as its last panel.
    ZARN_SliceUI::I->Panel<ChooseScreen>().PreviewSect("SECT_03");
    co_await Seconds(1.5f);
    co_await run.Shot("NS_05_CHOOSE_TV");
    ZARN_SliceUI::I->OpenSect();
    co_await Seconds(1);
}

}  // namespace

Steps TourTroopLab(Autopilot& run) {
    co_await ShowLockedKinds(run);
    co_await ShowInfoPanels(run);
    // One card serves both steps. Without it the run is marked as failed, yet the academy and the
    // quests are still toured.
    if (const Handle<UI_Unit> riders = TrainingCard(kybinh)) {
        co_await LearnRiders(run, riders);
        co_await TrainRider(run, riders);
    } else {
        run.Fail("KHONG CO THE kybinh");
    }
    UI_Train::instanse->Close();
    co_await Seconds(1);

    co_await BuildAcademy(run);
    // If the building did not come about, only its pictures are skipped; the research panel is
    // opened in either case.
    if (const Handle<Building> academy = HomeBuilding(kAcademy)) {
        co_await ShootAcademy(run, academy);
    }
    co_await StartResearches(run);
    co_await EndResearchEarly(run);
    co_await ShowHeroLevel(run);
    co_await ClaimQuest(run);
    // Looked up again, for the academy has not been held on to since the pictures above.
    if (const Handle<Building> academy = HomeBuilding(kAcademy)) {
        co_await OpenUpgradePanel(academy);
        co_await Seconds(1.2f);
        co_await run.Shot("TL_09_LAB_UPGRADE");
    }
    LogQuests(run);
}

Steps RunTrainSiege(Autopilot& run) {
    // The training screen belongs to the town, so nothing is opened before the town is there.
    co_await run.Require(Autopilot::Home, 20, "ve thanh");
    co_await Seconds(3);
    UI_Train::instanse->Open();
    co_await Seconds(2.5f);
    co_await run.Shot("TS_00_TRAIN");
    for (const Handle<UI_Unit>& card : FindAll<UI_Unit>(Inactive::Include)) {
        if (Data::ZarnSiege(card->id) != nullptr) {
            co_await PressEveryButton(run, card);
        }
    }
    // The row of this phase leaves the verdict to the phase itself, so it is given here, after the
    // last card.
    LogVerdict(run);
}

Steps TrainSiegeEngines(Autopilot& run) {
    const std::vector engines{siegecatapult, siegeballista};
    UI_Train::instanse->Open();
    co_await Seconds(1.5f);
    for (const Data::UnitID kind : engines) {
        co_await QueueTroop(run, kind);
    }
    co_await run.Shot("00_SIEGE_TRAIN");

    // The same list that was queued is waited for, up to the limit. The result is logged either
    // way, with the state of each engine.
    const int waited = co_await WaitUntilTrained(engines, /*limit=*/120);
    run.L("SAN SANG sau {}s: {}", waited, SiegeEnginesText());
    co_await run.Shot("00b_SIEGE_READY");
    UI_Train::instanse->Close();
    // The catapult alone decides between success and failure, and a failure from before is never
    // cleared.
    run.failed = run.failed || !HasReady(siegecatapult);
}

Steps TrainEveryKind(Autopilot& run) {
    UI_Train::instanse->Open();
    co_await Seconds(1.5f);
    co_await run.Shot("NS_00_TRAIN_LIST");
    for (const Data::UnitID kind : kRecruits) {
        co_await QueueTroop(run, kind);
    }
    co_await run.Shot("NS_01_TRAIN_QUEUED");
    co_await ShootUnitInfo(run, kybinh, /*pause=*/1, "NS_01b_INFO_kybinh");
    co_await ShootUnitInfo(run, thuatsi, /*pause=*/1, "NS_01b_INFO_thuatsi");
    co_await ShootUnitInfo(run, daituong, /*pause=*/1, "NS_01b_INFO_DAITUONG");
    UI_Info::instanse->ZarnClose();

    // The wait is for xungxa and daituong, not for the whole queue, so the log may list others as
    // unfinished.
    const int waited = co_await WaitUntilTrained({xungxa, daituong}, /*limit=*/300);
    run.L("QUAN sau {}s: {}", waited, ArmyText());
    UI_Train::instanse->Close();
    co_await Seconds(1);
    co_await ShootCamp(run);
    co_await TourHeroPanels(run);
}

}  // namespace Orvessa::Keepwright
