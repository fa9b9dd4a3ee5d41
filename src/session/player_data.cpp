// What the session makes of the account's record and of the server's tables.
#include <algorithm>
#include <limits>

#include "session/events.hpp"
#include "session/hooks.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;
using Stage::Panel;
using Stage::View;

/// Summed wide: the amounts come from outside.
struct Stock {
    std::int64_t amount = 0;
    std::int64_t capacity = 0;

    void Add(int stored, int room) {
        amount += stored;
        capacity += room;
    }
};

int Narrow(std::int64_t value) {
    return static_cast<int>(std::clamp<std::int64_t>(value, 0, std::numeric_limits<int>::max()));
}

}  // namespace

void Player::SyncData(Data::Player player) {
    data = std::move(player);
    NoteAccount();
    if (Stage::IsShowing(View::Home)) {
        SessionHooks::maybeShowFirstNotice();
    }
    CountResources();
    ClampResources();
    UpdateResourcesUI();
    SessionEvents::profileChanged.Raise();
    RedrawScreens();
    SessionEvents::synced.Raise();
}

void Player::NoteAccount() {
    const std::int64_t last = std::exchange(lastAccount_, data.id);
    if (last != 0 && last != data.id) {
        ZARN_SliceClient::Forget();
        SessionEvents::accountChanged.Raise();
    }
}

void Player::CountResources() {
    Stock goldStock;
    Stock elixirStock;
    Stock darkStock;
    for (const Data::Building& building : data.buildings) {
        const bool isTownHall = building.id == BuildingID::townhall;
        if (isTownHall || building.id == BuildingID::goldstorage) {
            goldStock.Add(building.goldStorage, building.goldCapacity);
        }
        if (isTownHall || building.id == BuildingID::elixirstorage) {
            elixirStock.Add(building.elixirStorage, building.elixirCapacity);
        }
        if (isTownHall || building.id == BuildingID::darkelixirstorage) {
            darkStock.Add(building.darkStorage, building.darkCapacity);
        }
        switch (building.id) {
            case BuildingID::townhall:
                townHallLevel = building.level;
                break;
            case BuildingID::barracks:
                barracksLevel = building.level;
                break;
            case BuildingID::darkbarracks:
                darkBarracksLevel = building.level;
                break;
            case BuildingID::spellfactory:
                spellFactoryLevel = building.level;
                break;
            case BuildingID::darkspellfactory:
                darkSpellFactoryLevel = building.level;
                break;
            default:
                break;
        }
    }
    gold = Narrow(goldStock.amount);
    maxGold = Narrow(goldStock.capacity);
    elixir = Narrow(elixirStock.amount);
    maxElixir = Narrow(elixirStock.capacity);
    darkElixir = Narrow(darkStock.amount);
    maxDarkElixir = Narrow(darkStock.capacity);
}

void Player::ClampResources() {
    gold = std::clamp(gold, 0, maxGold);
    elixir = std::clamp(elixir, 0, maxElixir);
    darkElixir = std::clamp(darkElixir, 0, maxDarkElixir);
}

void Player::RedrawScreens() {
    if (Stage::IsShowing(View::Home) && !Stage::AnyShowing({View::WarLayout, View::Scout})) {
        SessionEvents::townSynced.Raise();
        SubtractUnconfirmedCosts();
    } else if (Stage::IsShowing(View::WarLayout)) {
        SessionEvents::warLayoutSynced.Raise();
    } else if (Stage::IsOpen(Panel::Train)) {
        SessionEvents::trainSynced.Raise();
    } else if (Stage::IsOpen(Panel::Spell)) {
        SessionEvents::spellSynced.Raise();
    }
    if (Stage::IsOpen(Panel::Store)) {
        SessionEvents::storeSynced.Raise();
    }
}

void Player::SubtractUnconfirmedCosts() {
    const SessionHooks::Costs costs = SessionHooks::unconfirmedCosts();
    if (costs.gold == 0 && costs.elixir == 0 && costs.darkElixir == 0 && costs.gems == 0) {
        return;
    }
    gold -= costs.gold;
    elixir -= costs.elixir;
    darkElixir -= costs.darkElixir;
    data.gems -= costs.gems;
    ClampResources();
    UpdateResourcesUI();
}

void Player::UpdateResourcesUI() const {
    SessionEvents::resourcesChanged.Raise();
}

void Player::SetUnreadBattleReports(int count) {
    unreadBattleReports = count;
    SessionEvents::unreadReportsChanged.Raise(count);
}

const Data::ServerBuilding* Player::GetServerBuilding(BuildingID id, int level) const {
    const auto name = Data::ToString(id);
    for (const Data::ServerBuilding& row : initializationData.serverBuildings) {
        if (row.level == level && row.id == name) {
            return &row;
        }
    }
    return nullptr;
}

void Player::AssignServerSpell(Data::Spell& spell) const {
    for (const Data::ServerSpell& row : initializationData.serverSpells) {
        if (row.id == spell.id && row.level == spell.level) {
            spell.server = row;
            return;
        }
    }
}

}  // namespace Orvessa::Keepwright
