/*
 * Chooses which buttons the option bar offers for the selected building, prices them and carries
 * out a press. SetStatus has ChoosePanels set the panels before it shows the bar, and Update
 * repeats that as soon as the building no longer matches the snapshot in `chosenFor_`. The pricing
 * helpers fill the labels and leave in `canDo` whether the price can be paid, which Press reads
 * later for a boost. An instant finish changes the building here and then sends its request;
 * removal and boost just send theirs.
 */
#include "base/options/ui_building_options.hpp"

#include "base/building/building.hpp"
#include "base/camera/camera_controller.hpp"
#include "base/home/town_queries.hpp"
#include "base/hooks.hpp"
#include "base/options/ui_selected_building.hpp"
#include "base/upgrade/extra_options.hpp"
#include "base/upgrade/ui_building_upgrade.hpp"
#include "base/widgets/price_label.hpp"
#include "data/economy.hpp"
#include "services/audio/sound_manager.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "ui/template_parts.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;

const Data::Player& Account() {
    return Player::instanse->data;
}

// Prices the seconds that are left, held between 1 and the full build time. With a `buildTime` of
// 600, a remainder of -5 counts as 1 second and one of 630 as 600. Below a `buildTime` of 1 there
// is no such range, and the remainder is passed on as it is.
int InstantPrice(const Data::Building& record) {
    int remaining = ToInt((record.constructionTime - Account().nowTime).TotalSeconds());
    if (record.buildTime >= 1) {
        remaining = Clamp(remaining, 1, record.buildTime);
    }
    return Data::ZarnInstantCost(remaining, record.buildTime);
}

// Works out the price again at the moment of the press, since it depends on the time left and the
// label may be older. With too few gems nothing happens, though Press still reports the press as
// handled.
void FinishNow(Building& building) {
    // The work may have ended by itself since the bar opened.
    if (!building.isCons() || Account().gems < InstantPrice(building.data())) {
        return;
    }
    SoundManager::Click();
    building.isCons() = false;
    ++building.level();
    building.AdjustUI(true);
    building.lastChange = Clock::Now();
    Requests::InstantBuild(building.databaseID);
}

// The step is written on both sides of the call, so it reads "train.Open" for as long as the hook
// runs.
void OpenTraining() {
    CameraController::zarnClickStep = "train.Open";
    BaseHooks::openTrain();
    CameraController::zarnClickStep = "train.opened";
}

}  // namespace

void UI_BuildingOptions::OnCreated() {
    instanse = this;
    _elements->SetActive(false);
    ToastLine::KeepAboveButtons(false);
}

// Update compares just these values. Anything else that should make an open bar choose its panels
// again has to be added here.
UI_BuildingOptions::State UI_BuildingOptions::StateOf(const Building& building) {
    const Data::Building& record = building.data();
    return {record.level, record.isConstructing, building.HasPendingChange()};
}

void UI_BuildingOptions::Update() {
    const Handle<Building> selected = Building::selectedInstanse;
    // The selection is tested before it is dereferenced. SetStatus stores the new state through
    // ChoosePanels, so one change refreshes the bar once and not in every frame.
    if (selected && _elements->ActiveSelf() && StateOf(*selected) != chosenFor_) {
        UI_SelectedBuilding::instance->WriteName();
        SetStatus(true);
    }
}

// Without a selection, `true` still shows the bar, with its panels as they were last chosen.
// Hiding does not pass through ChoosePanels, so the tree card has to be closed here.
void UI_BuildingOptions::SetStatus(bool status) {
    if (!status) {
        BaseHooks::hideTreeCard();
    } else if (Building::selectedInstanse) {
        ChoosePanels(*Building::selectedInstanse);
    }
    ShowIfPresent(_elements, status);
    ToastLine::KeepAboveButtons(status);
    ExtraOptions::OnOptions(*this, status);
}

void UI_BuildingOptions::ChoosePanels(const Building& building) {
    using namespace BaseHooks;
    chosenFor_ = StateOf(building);
    const BuildingID kind = building.id;
    const Data::Building& record = building.data();
    const bool home = Stage::IsShowing(Stage::View::Home);
    const bool settled = home && !building.HasPendingChange();
    // The level decides, not the construction flag: a barracks of level 2 that is being upgraded
    // keeps its training button, while a new one at level 0 has none.
    const bool working = home && record.level > 0;
    const bool upgradable = kind != BuildingID::buildershut && kind != BuildingID::obstacle;
    const bool trains = kind == BuildingID::armycamp || kind == BuildingID::barracks;

    infoPanel->SetActive(home);
    upgradePanel->SetActive(settled && !record.isConstructing && upgradable);
    // Pricing stands first because it also writes the label; after `settled` it could be skipped.
    instantPanel->SetActive(PriceInstantFinish(building) && settled);
    // An obstacle is removed from its card.
    removePanel->SetActive(false);
    if (kind == BuildingID::obstacle && working && !record.isConstructing) {
        PriceRemoval(building);
        showTreeCard(Building::selectedInstanse);
    } else {
        hideTreeCard();
    }
    // Comes after PriceRemoval, as both write `canDo`; for a mine of level 1 or more the boost has
    // the last word.
    boostPanel->SetActive(PriceBoost(building));
    trainPanel->SetActive(working && settled && trains);
    clanPanel->SetActive(working && kind == BuildingID::clancastle);
    spellPanel->SetActive(working && kind == BuildingID::spellfactory);
    researchPanel->SetActive(working && kind == BuildingID::laboratory);
}

bool UI_BuildingOptions::PriceInstantFinish(const Building& building) {
    if (!building.data().isConstructing) {
        return false;
    }
    const int price = InstantPrice(building.data());
    ShowPrice(*instantCost, price, Account().gems >= price);
    BaseHooks::showPremiumIcons(instantPanel);
    return price > 0;
}

// Without a server row for this level no price is written and `canDo` stays true.
void UI_BuildingOptions::PriceRemoval(const Building& building) {
    canDo = true;
    if (const auto* row = Player::instanse->GetServerBuilding(building.id, building.data().level)) {
        const ShownCost cost = ShownCost::Of(Price::ToMake(*row));
        removeCostIcon->sprite = Template::Art(cost.icon);
        canDo = ShowPrice(*removeCost, cost.amount, cost.held >= cost.amount);
    }
}

// The result says whether the panel shows, `canDo` whether the boost can be paid. A boost that is
// too dear therefore stays visible with its price, while one that is still running hides the
// panel.
bool UI_BuildingOptions::PriceBoost(const Building& building) {
    const Data::Building& record = building.data();
    if (!IsMine(building.id) || record.level < 1) {
        return false;
    }
    const int price = Data::GetBoostResourcesCost(building.id, record.level);
    canDo = ShowPrice(*boostCost, price, Account().gems >= price);
    return record.boost < Account().nowTime;
}

// True means that the press belonged to this bar, even if it had no effect. `building` must not be
// null for the instant, info, removal and boost buttons, which dereference it.
bool UI_BuildingOptions::Press(Handle<Node> node, Handle<Building> building) {
    const Handle<Button> button = node ? node->Get<Button>() : nullptr;
    // Kept out of the table because FinishNow makes its own click, and only when the purchase goes
    // through.
    if (button == instantButton) {
        FinishNow(*building);
        return true;
    }
    if (button == boostButton && !canDo) {
        return true;
    }
    // The lambdas capture by reference, which holds because the table does not outlive this call.
    // `std::cref` refers to the hook itself instead of copying it.
    const std::pair<Handle<Button>, std::function<void()>> actions[] = {
        {infoButton, [&] { BaseHooks::openBuildingInfo(building->id, building->level()); }},
        {upgradeButton, [] { UI_BuildingUpgrade::instanse->Open(); }},
        {trainButton, OpenTraining},
        {clanButton, std::cref(BaseHooks::openClan)},
        {spellButton, std::cref(BaseHooks::openSpells)},
        {researchButton, std::cref(BaseHooks::openResearch)},
        {removeButton, [&] { Requests::Upgrade(building->databaseID); }},
        {boostButton, [&] { Requests::Boost(building->databaseID); }},
    };
    for (const auto& [candidate, act] : actions) {
        if (candidate == button) {
            act();
            SoundManager::Click();
            return true;
        }
    }
    return false;
}

}  // namespace Orvessa::Keepwright
