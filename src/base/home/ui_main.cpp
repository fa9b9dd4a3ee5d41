/*
 * Runs the home screen and keeps the buildings on its grid in line with the server's records.
 * OnCreated publishes the instance and connects it to the session, whose events then drive
 * ShowResources, ShowPlayer and DataSynced; Start connects the buttons. SetStatus shows or hides
 * the screen and sets `_active`, without which Update does nothing. On a sync, each record passes
 * through Match, which finds, adopts or creates its building, then through TakeRecordsSize and
 * Complete, and at the end unlisted buildings are destroyed.
 */
#include "base/home/ui_main.hpp"

#include <unordered_set>

#include "base/building/floating_widgets.hpp"
#include "base/home/town_answers.hpp"
#include "base/hooks.hpp"
#include "base/ui_build.hpp"
#include "base/ui_shop.hpp"
#include "base/upgrade/added_buildings.hpp"
#include "base/upgrade/progression.hpp"
#include "data/economy.hpp"
#include "data/player_text.hpp"
#include "services/audio/sound_manager.hpp"
#include "services/language/i18n.hpp"
#include "services/language/localization_vi.hpp"
#include "session/player.hpp"
#include "stage/room.hpp"
#include "stage/stage.hpp"
#include "ui/toast.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;

// The casts come before the division, so 50 of 200 gives 0.25 and not 0. A whole below 1 gives 0
// instead of dividing by zero. Nothing caps the result: 150 of 100 gives 1.5.
float Share(int amount, int whole) {
    return whole < 1 ? 0.0f : static_cast<float>(amount) / static_cast<float>(whole);
}

void PlayHomeMusic() {
    const Handle<SoundManager> sound = SoundManager::instanse;
    // Start() and each return to the home screen come through here; the clip test keeps music that
    // is already set from starting over.
    if (sound && sound->musicSource->Clip() != sound->mainMusic) {
        sound->PlayMusic(sound->mainMusic);
    }
}

/// A building that the player placed takes the record that confirms it, whatever its level: the
/// server lists a new construction at level 0.
Handle<Building> Adopt(BuildGrid& grid, const Data::Building& record, Int2 cell) {
    const Handle<Building> building = grid.GetBuilding(record.id, cell.x, cell.y);
    if (building) {
        grid.RemoveUnidentifiedBuilding(building);
        grid.buildings.push_back(building);
        // From here on the building is known by the server's ID, so later syncs reach it through
        // the first branch of Match() and never adopt it twice.
        building->databaseID = record.databaseID;
        building->ForceData(record);
    }
    return building;
}

Handle<Building> Create(const UI_Main& home, const Data::Building& record, Int2 cell) {
    const BuildingPrefab prefab = home.GetBuildingPrefab(record.id);
    // Happens when the server has no level 1 row for the kind or no template fits it. The empty
    // handle makes DataSynced() pass over the record.
    if (!prefab) {
        Log::Warning("No template for the building kind {}.", Data::ToString(record.id));
        return {};
    }
    const Handle<Building> building = prefab.building->Instantiate();
    // The template's size may differ from the server's, so the row's size is set before the
    // building takes its place on the grid.
    building->SetSize(prefab.row->rows, prefab.row->columns);
    building->databaseID = record.databaseID;
    building->PlacedOnGrid(cell.x, cell.y);
    building->ShowBase(false);
    building->ForceData(record);
    home._grid->buildings.push_back(building);
    return building;
}

/// The server answers in turn. So when a sync comes that was asked for after a move, the answer to
/// the move has gone with its connection, and the record says what has become of it.
void SettleLostMove(Building& building, const Data::Building& record) {
    // The record's cell wins whether the move went through or not: it holds the new cell if the
    // server took the move, else the old one. Clearing the flag ends the wait for an answer.
    const Int2 cell = Building::GetBuildingPosition(record, TownLayout::kCurrent);
    building.PlacedOnGrid(cell.x, cell.y, /*notMovingIntended=*/true);
    building.waitingReplaceResponse = false;
}

// The order matters: a known ID, then a building the player placed on that cell, then a new
// object. Only a known building can have a move under way, so the lost answer is dealt with in
// that branch alone.
Handle<Building> Match(const UI_Main& home, const Data::Building& record) {
    if (const Handle<Building> known = home._grid->GetBuilding(record.databaseID)) {
        known->SetData(record);
        // A move made at second 5 with the last sync sent at second 3 is left waiting, as its
        // answer may still come. With a sync sent at second 8 it is settled from the record. Equal
        // times keep waiting.
        if (known->waitingReplaceResponse && known->lastMove < Player::instanse->lastUpdateSent) {
            SettleLostMove(*known, record);
        }
        return known;
    }
    const Int2 cell = Building::GetBuildingPosition(record, TownLayout::kCurrent);
    const Handle<Building> adopted = Adopt(*home._grid, record, cell);
    return adopted ? adopted : Create(home, record, cell);
}

Handle<UI_Button> CollectTemplate(const UI_Main& home, BuildingID mine) {
    if (mine == BuildingID::goldmine) {
        return home.buttonCollectGold;
    }
    // Any kind other than gold or elixir falls to the dark button, so this is only meaningful for
    // kinds that pass IsMine().
    return mine == BuildingID::elixirmine ? home.buttonCollectElixir : home.buttonCollectDarkElixir;
}

/// Gives it the widgets that it lacks, hidden like their templates.
void Complete(const UI_Main& home, Building& building) {
    if (!building.buildBar) {
        building.buildBar = home.barBuild->GetNode()->Copy(home.buttonsParent)->Get<UI_Bar>();
    }
    // The button is copied and connected once per mine; later syncs find it present and skip the
    // block, so clicks are not connected twice.
    if (IsMine(building.id) && !building.collectButton) {
        const Handle<Node> bubble = CollectTemplate(home, building.id);
        building.collectButton = bubble->Copy(home.buttonsParent)->Get<UI_Button>();
        building.collectButton->button->clicked.Connect(&building, &Building::Collect);
    }
}

void TakeRecordsSize(Building& building) {
    const Data::Building& record = building.data();
    // Both sides must be above 0 before the record's size counts, so a record without a size keeps
    // the one set from the server's row. SetSize() is called only on a real difference.
    if (record.rows > 0 && record.columns > 0 &&
        (record.rows != building.rows() || record.columns != building.columns())) {
        building.SetSize(record.rows, record.columns);
    }
}

void RemoveUnlisted(BuildGrid& grid, const std::vector<Data::Building>& records) {
    std::unordered_set<std::int64_t> listed;
    for (const Data::Building& record : records) {
        listed.insert(record.databaseID);
    }
    // The ID is read from the building's data, which Match() has refreshed for each listed one.
    // Buildings in the unidentified list are not touched, so a fresh placement outlives a sync
    // that does not list it yet.
    std::erase_if(grid.buildings, [&](const Handle<Building>& building) {
        if (building && listed.contains(building->data().databaseID)) {
            return false;
        }
        Destroy(Handle<Node>(building));
        return true;
    });
}

}  // namespace

void UI_Main::OnCreated() {
    // Set before FollowSession() below, because handlers connected there reach the grid through
    // this pointer.
    instanse = this;
    _elements->SetActive(true);
    Stage::SetShowing(Stage::View::Home, true);
    // The bars start empty, so no fill from the layout shows before the first figures arrive.
    for (const Handle<Image>& bar : {_goldBar, _elixirBar, _darkBar, _gemsBar, _xpBar}) {
        bar->fillAmount = 0;
    }
    FollowSession(*this);
}

void UI_Main::OnDestroyed() {
    Stage::SetShowing(Stage::View::Home, false);
}

void UI_Main::Start() {
    // Connects with `this` as the receiver, so each handler runs on this screen.
    const auto bind = [this](Handle<Button> button, void (UI_Main::*handler)()) {
        button->clicked.Connect(this, handler);
    };
    bind(_shopButton, &UI_Main::ShopButtonClicked);
    bind(_addShieldButton, &UI_Main::AddShield);
    bind(_battleButton, &UI_Main::BattleButtonClicked);
    bind(_chatButton, &UI_Main::ChatButtonClicked);
    bind(_settingsButton, &UI_Main::SettingsButtonClicked);
    bind(_rankingButton, &UI_Main::RankingButtonClicked);
    bind(_battleReportsButton, &UI_Main::BattleReportsButtonClicked);
    bind(_addGemsButton, &UI_Main::AddGems);
    bind(_buyResourceButton, &UI_Main::BuyResource);
    for (const Handle<Button>& button : resourceAddButtons) {
        bind(button, &UI_Main::BuyResource);
    }
    bind(addSilverButton, &UI_Main::AddSilver);
    PlayHomeMusic();
}

void UI_Main::Update() {
    // Skips the work while the screen is hidden or no player exists yet.
    if (!_active || !Player::instanse) {
        return;
    }
    const Data::Player& account = Player::instanse->data;
    // Time left is measured against the account's own nowTime and not the device clock. With 90.5
    // seconds left the text is made from 90; at 0 or less it reads as none.
    const double shielded = (account.shield - account.nowTime).TotalSeconds();
    _shieldText->SetText(shielded > 0 ? Tools::SecondsToTimeFormat(std::floor(shielded))
                                      : LocalizationVI::Line("None"));
}

// Showing asks for a sync at once, so the town catches up with what changed while it was hidden.
// Hiding runs OnLeave() first, while the screen still counts as active.
void UI_Main::SetStatus(bool status) {
    if (status) {
        PlayHomeMusic();
        Player::RushSync();
    } else {
        OnLeave();
    }
    _active = status;
    _elements->SetActive(status);
    Stage::SetShowing(Stage::View::Home, status);
}

void UI_Main::OnLeave() {
    // An unfinished placement must not outlast the screen it belongs to. UI_Build::instanse has to
    // exist whenever the home screen is hidden.
    UI_Build::instanse->Cancel();
}

void UI_Main::ChangeUnreadBattleReports(int count) {
    _battleReportsNew->SetActive(count > 0);
}

BuildingPrefab UI_Main::GetBuildingPrefab(Data::BuildingID id) const {
    // The row is required even when a template exists, since Create() takes the building's size
    // from it. Level 1 is used whatever level the building has.
    const Data::ServerBuilding* row = Player::instanse->GetServerBuilding(id, 1);
    if (row == nullptr) {
        return {};
    }
    for (const Handle<Building>& prefab : _buildingPrefabs) {
        if (prefab->id == id) {
            return {prefab, row};
        }
    }
    // Reached only when no template in the list has this kind. Kinds that IsZarn() rejects give an
    // empty prefab, as does a failed Template() call.
    const Handle<Building> madeUp =
        ZARN_Buildings::IsZarn(id) ? ZARN_Buildings::Template(_buildingPrefabs, id) : nullptr;
    return madeUp ? BuildingPrefab{madeUp, row} : BuildingPrefab{};
}

void UI_Main::ShowResources() {
    const Player& player = *Player::instanse;
    _goldText->SetText(WrittenNumber(player.gold));
    _elixirText->SetText(WrittenNumber(player.elixir));
    _darkText->SetText(WrittenNumber(player.darkElixir));
    _gemsText->SetText(WrittenNumber(player.data.gems));
    // The bars show the share of the storage limit; a limit of 0, as before any storage is known,
    // leaves the bar empty.
    _goldBar->fillAmount = Share(player.gold, player.maxGold);
    _elixirBar->fillAmount = Share(player.elixir, player.maxElixir);
    _darkBar->fillAmount = Share(player.darkElixir, player.maxDarkElixir);
}

void UI_Main::ShowPlayer() {
    const Data::Player& account = Player::instanse->data;
    // The name is held encoded and has to be decoded before it is shown.
    _usernameText->SetText(Data::DecodeString(account.name));
    _trophiesText->SetText(WrittenNumber(account.trophies));
    _levelText->SetText(std::to_string(account.level));
    _xpText->SetText(std::to_string(account.xp));
    // Progress within the current level: 30 of 120 points fills a quarter.
    _xpBar->fillAmount = Share(account.xp, Data::GetNexLevelRequiredXp(account.level));
    // Raised last, so listeners find the labels already up to date.
    playerShown.Raise();
}

void UI_Main::ShopButtonClicked() {
    SoundManager::Click();
    UI_Shop::instanse->SetStatus(true);
    // Hiding the home screen also cancels a placement in progress, through OnLeave(). The battle
    // button does the same, while chat, settings, ranking and reports leave the home screen
    // active.
    SetStatus(false);
}

void UI_Main::BattleButtonClicked() {
    SoundManager::Click();
    BaseHooks::openSearch();
    SetStatus(false);
}

void UI_Main::ChatButtonClicked() {
    SoundManager::Click();
    BaseHooks::openChat();
}

void UI_Main::SettingsButtonClicked() {
    SoundManager::Click();
    BaseHooks::openSettings();
}

void UI_Main::RankingButtonClicked() {
    SoundManager::Click();
    BaseHooks::openRanking();
}

void UI_Main::BattleReportsButtonClicked() {
    SoundManager::Click();
    BaseHooks::openBattleReports();
}

void UI_Main::AddGems() {
    SoundManager::Click();
    // The same hook as in BuyResource(), told apart by the flag alone.
    BaseHooks::openPremiumShop(true);
}

void UI_Main::BuyResource() {
    SoundManager::Click();
    BaseHooks::openPremiumShop(false);
}

void UI_Main::AddSilver() {
    SoundManager::Click();
    BaseHooks::openMoneyHouse();
}

void UI_Main::AddShield() {
    SoundManager::Click();
    // Only a message is shown; no gems are taken and the shield stays as it is.
    Toast("V1 không bán Khiên bằng Kim Nguyên Bảo.");
}

Handle<Building> UI_Main::ShowBuilding(const Data::Building& record) {
    // Empty when the kind has no template, so callers must test the result.
    const Handle<Building> building = Match(*this, record);
    if (building) {
        TakeRecordsSize(*building);
    }
    return building;
}

void UI_Main::DataSynced() {
    // While the player is in the world the grid and the builder counts stay as they were; the next
    // sync after that brings them up to date.
    if (Stage::room.inWorld) {
        return;
    }
    const std::vector<Data::Building>& records = Player::instanse->data.buildings;
    // Both counts are rebuilt from zero on each sync, so a hut or a construction that is gone
    // leaves no trace in them.
    workers = 0;
    busyWorkers = 0;
    for (const Data::Building& record : records) {
        if (record.isConstructing && record.buildTime > 0) {
            ++busyWorkers;
        }
        if (const Handle<Building> building = ShowBuilding(record)) {
            Complete(*this, *building);
            // A hut counts only once it stands on the grid, whereas busy builders are counted from
            // the records alone.
            workers += record.id == BuildingID::buildershut ? 1 : 0;
        }
    }
    // Before the refresh, so that no wall stays joined to one that is gone.
    RemoveUnlisted(*_grid, records);
    _grid->RefreshBuildings();
    // With 5 huts and 2 constructions under way this reads "3/5".
    _buildersText->SetText(fmt::format("{}/{}", workers - busyWorkers, workers));
}

}  // namespace Orvessa::Keepwright
