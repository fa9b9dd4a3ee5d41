/*
 * Drives the training screen in three phases and pictures what it shows. One presses the buttons
 * of the siege engines' cards, one trains two engines, and one queues a mixed army and goes on to
 * the camp and the hero's panels. Each opens UI_Train and gives it time before touching a card.
 * What came of the orders is read from Player's list of units, where `ready` parts the trained
 * from the waiting. Only the first phase waits for the town; the others expect to start there.
 */
#include "autopilot/scenarios/army/phases.hpp"
#include "autopilot/steps/army.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/widgets.hpp"
#include "core/strings.hpp"
#include "data/troop_tables.hpp"
#include "engine/scene/registry.hpp"
#include "figures/troops/npc_3d.hpp"
#include "home/flat/home_life.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "screens/hero/sect/choose_screen.hpp"
#include "screens/info/ui_info.hpp"
#include "session/player.hpp"
#include "ui/dialogs/message_box.hpp"

namespace Orvessa::Keepwright {
namespace {

using enum Data::UnitID;

// One order for each entry, in this sequence: 13 orders for nine kinds, as the barbarian stands
// here five times.
constexpr Data::UnitID kRecruits[] = {barbarian,  barbarian, barbarian, barbarian, barbarian,
                                      thuongbinh, kybinh,    ysu,       xungxa,    nothu,
                                      thichkhach, thuatsi,   daituong};

std::string SiegeEnginesText() {
    std::vector<std::string> engines;
    for (const Data::Unit& unit : Player::instanse->data.units) {
        // Having a siege record is what makes a unit an engine. One that is ready reads like
        // "siegecatapult#7 san sang".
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
        // A plus marks a unit that is ready, a minus one still in training, as in "barbarian+,
        // ysu-".
        units.push_back(Data::ToString(unit.id) + (unit.ready ? "+" : "-"));
    }
    return Strings::Join(units, ", ");
}

Steps PressEveryButton(Autopilot& run, Handle<UI_Unit> card) {
    const std::string kind = Data::ToString(card->id);
    // Hidden buttons are pressed too, and so are those that are not interactable; the log notes
    // which.
    for (const Handle<Button>& button : card->GetNode()->GetAllInTree<Button>(Inactive::Include)) {
        const std::string name = button->GetNode()->Name();
        run.L("BAM {} nut {} (tuong tac {})", kind, name, Format::Bool(button->interactable));
        PointerClick(button);
        co_await Seconds(2);
        // Reached only if the game has outlived the press, so a press without this line names the
        // button that stopped it.
        run.L("  -> van chay sau 2 s");
        co_await run.Shot(fmt::format("TS_{}_{}", kind, name));
        // Whatever the press has opened is closed, so that the next one starts from the card
        // again.
        MessageBox::Close();
        UI_Info::instanse->ZarnClose();
        co_await Seconds(0.5f);
    }
}

Steps ShootCamp(Autopilot& run) {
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
    // The preview acts on the screen that the loop opened last, so "choose" has to remain the last
    // row.
    ZARN_SliceUI::I->Panel<ChooseScreen>().PreviewSect("SECT_03");
    co_await Seconds(1.5f);
    co_await run.Shot("NS_05_CHOOSE_TV");
    ZARN_SliceUI::I->OpenSect();
    co_await Seconds(1);
}

}  // namespace

Steps RunTrainSiege(Autopilot& run) {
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
}

Steps TrainSiegeEngines(Autopilot& run) {
    const std::vector engines{siegecatapult, siegeballista};
    UI_Train::instanse->Open();
    co_await Seconds(1.5f);
    for (const Data::UnitID kind : engines) {
        co_await QueueTroop(run, kind);
    }
    co_await run.Shot("00_SIEGE_TRAIN");

    const int waited = co_await WaitUntilTrained(engines, /*limit=*/120);
    run.L("SAN SANG sau {}s: {}", waited, SiegeEnginesText());
    co_await run.Shot("00b_SIEGE_READY");
    UI_Train::instanse->Close();
    // Only the catapult decides; a missing ballista shows in the log alone. An earlier failure is
    // kept.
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

    // Two of the nine kinds are waited for, so others may still carry a minus in the log.
    const int waited = co_await WaitUntilTrained({xungxa, daituong}, /*limit=*/300);
    run.L("QUAN sau {}s: {}", waited, ArmyText());
    UI_Train::instanse->Close();
    co_await Seconds(1);
    co_await ShootCamp(run);
    co_await TourHeroPanels(run);
}

}  // namespace Orvessa::Keepwright
