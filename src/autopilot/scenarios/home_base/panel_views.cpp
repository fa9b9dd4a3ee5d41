// Views of the panels that teach troops and upgrade buildings.
#include "autopilot/scenarios/home_base/phases.hpp"
#include "autopilot/steps/army.hpp"
#include "autopilot/steps/arrival.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/tally.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/upgrade/ui_building_upgrade.hpp"
#include "core/strings.hpp"
#include "screens/army/ui_research.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/hero/home/upgrade_clarity.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

using enum Data::BuildingID;

/// A tap on the card says what is short.
Steps ShowShortage(Autopilot& run) {
    const Handle<UI_Unit> card = TrainingCard(Data::UnitID::siegecatapult);
    if (!card) {
        run.Abort("SAI: the Xe Ban Da: KHONG CO");
    }
    const std::string price = card->_resourceText->Text();
    run.L("TG the Xe Ban Da: {} | Vang {} Luong {}", price, Player::instanse->gold,
          Player::instanse->elixir);
    // Taps only if the label starts with this word and has the colour for a shortage. In other
    // cases the card is left alone and the second picture is not taken.
    if (price.starts_with("HỌC") && card->_resourceText->color == kShortOfResources) {
        card->Clicked();
        co_await Seconds(0.6f);
        co_await run.Shot("TG_02_THIEU_TIEN");
    }
}

// Gives the player a sect if there is none yet; one already chosen is kept. The panel is then
// closed with the home view restored, so that the upgrade panels open over the town.
Steps JoinAnySect() {
    if (!Autopilot::S()->sectId.empty()) {
        co_return;
    }
    ZARN_SliceClient::ChooseSect("SECT_02|SECT_02_R1");
    co_await Seconds(3);
    ZARN_SliceUI::I->ClosePanel(/*restoreHome=*/true);
    co_await Seconds(1);
}

/// Gives whether the town has one.
StepsOf<bool> ShowPreview(Autopilot& run, Data::BuildingID id) {
    const std::string kind = Data::ToString(id);
    const Handle<Building> building = HomeBuilding(id);
    if (!building) {
        run.L("UPG {}: khong co", kind);
        co_return false;
    }
    // Set by hand in place of a tap on the building, and before Open, so that the panel has its
    // building when it comes up.
    Building::selectedInstanse = building;
    UI_BuildingUpgrade::instanse->Open();
    co_await Seconds(1);
    run.L("UPG {} cap {} | {}", kind, building->level(),
          Strings::Replace(AllText("~ZARN_UpgradePreview"), "\n", "/"));
    co_await run.Shot("UPG_" + kind);
    UI_BuildingUpgrade::instanse->Close();
    co_await Seconds(0.5f);
    co_return true;
}

/// What the panel says to a town whose hall is too low for the mine's next level.
Steps ShowRefusal(Autopilot& run, Tally& tally) {
    // A made-up case: a mine of level 2 that wants level 3 under a hall of level 1, whatever the
    // real town has.
    constexpr int kMineLevel = 2;
    constexpr int kLowHall = 1;
    Building::selectedInstanse = NeedBuilding(run, elixirmine);
    const Handle<UI_BuildingUpgrade> panel = UI_BuildingUpgrade::instanse;
    panel->Open();
    co_await Seconds(0.5f);
    const Data::Building mine{.id = elixirmine, .level = kMineLevel};
    // Applied once the panel is open, so that the made-up case replaces what the panel showed for
    // the real mine.
    ZARN_UpgradeClarity::Apply(
        mine, Player::instanse->GetServerBuilding(elixirmine, kMineLevel + 1), kLowHall, *panel);
    // The text is read only after this pause, so a refusal that the panel soon writes over would
    // not pass.
    co_await Seconds(1.5f);
    const std::string text = panel->_townHallRequiredText->Text();
    // The requirement must be on show, begin in Vietnamese and hold no English name of the hall.
    tally.Check(panel->_townHallRequiredPanel->ActiveInHierarchy() &&
                    text.starts_with("Cần Nhà Chính") && !Strings::Contains(text, "Town Hall"),
                fmt::format("UPG RED (sau 1,5 s): '{}'", text));
    co_await run.Shot("UPG_RED");
    panel->Close();
}

}  // namespace

// Takes pictures and keeps no tally. The training panel is closed before the research panel opens,
// so each is seen alone.
Steps TroopGuideV1(Autopilot& run) {
    co_await ArriveInTown(run, /*pause=*/4);
    UI_Train::instanse->Open();
    co_await Seconds(2.5f);
    co_await run.Shot("TG_01_HUAN_LUYEN");
    co_await ShowShortage(run);
    UI_Train::instanse->Close();
    co_await Seconds(1);

    UI_Research::instanse->SetStatus(true);
    co_await Seconds(2);
    co_await run.Shot("TG_03_BINH_PHAP_VIEN");
    UI_Research::instanse->SetStatus(false);
}

Steps UpgPanelV1(Autopilot& run) {
    constexpr int kFewestPanels = 3;
    Tally tally(run);
    co_await ArriveInTown(run, /*pause=*/3);
    co_await JoinAnySect();
    int opened = 0;
    for (const Data::BuildingID kind : {elixirstorage, elixirmine, goldmine, townhall}) {
        // Adds 1 for each kind that the town has; a missing one adds 0 and does not stop the loop.
        opened += co_await ShowPreview(run, kind) ? 1 : 0;
    }
    co_await ShowRefusal(run, tally);
    // Three of the four kinds are enough, so a town that lacks one storage or mine can still pass
    // this check. ShowRefusal above asks for the elixir mine in any case.
    tally.Check(opened >= kFewestPanels, fmt::format("UPG da mo {} khung", opened));
    co_await tally.End();
}

}  // namespace Orvessa::Keepwright
