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

/// A resource, which its own stores and the town hall hold.
struct Stock {
    // Pointers to members: the first two name the totals in Player, the last two the amounts in
    // each building, and `store` the kind of building that counts beside the town hall.
    int Player::* amount;
    int Player::* most;
    BuildingID store;
    int Data::Building::* held;
    int Data::Building::* room;
};

constexpr Stock kStocks[] = {
    {&Player::gold, &Player::maxGold, BuildingID::goldstorage, &Data::Building::goldStorage,
     &Data::Building::goldCapacity},
    {&Player::elixir, &Player::maxElixir, BuildingID::elixirstorage, &Data::Building::elixirStorage,
     &Data::Building::elixirCapacity},
    {&Player::darkElixir, &Player::maxDarkElixir, BuildingID::darkelixirstorage,
     &Data::Building::darkStorage, &Data::Building::darkCapacity},
};

// Pairs a kind of building with the Player field that receives its level.
constexpr std::pair<BuildingID, int Player::*> kLevels[] = {
    {BuildingID::townhall, &Player::townHallLevel},
    {BuildingID::barracks, &Player::barracksLevel},
    {BuildingID::darkbarracks, &Player::darkBarracksLevel},
    {BuildingID::spellfactory, &Player::spellFactoryLevel},
    {BuildingID::darkspellfactory, &Player::darkSpellFactoryLevel},
};

// Clamps before the cast, so a sum beyond the range of int stops at its largest value instead of
// wrapping, and a negative one becomes 0.
int Narrow(std::int64_t value) {
    return static_cast<int>(std::clamp<std::int64_t>(value, 0, std::numeric_limits<int>::max()));
}

}  // namespace

void Player::SyncData(Data::Player player) {
    data = std::move(player);
    // Needs the new record in place, as it reads `data.id`, and comes before the events below, so
    // that every OfAccount value is emptied before their listeners store anything for the new
    // account.
    NoteAccount();
    if (Stage::IsShowing(View::Home)) {
        SessionHooks::maybeShowFirstNotice();
    }
    CountResources();
    ClampResources();
    UpdateResourcesUI();
    SessionEvents::profileChanged.Raise();
    RedrawScreens();
    // Raised last, when totals, levels and open screens already match the new record.
    SessionEvents::synced.Raise();
}

void Player::NoteAccount() {
    const std::int64_t last = std::exchange(lastAccount_, data.id);
    // Zero stands for no account seen so far, so the first record after the program starts raises
    // nothing.
    if (last != 0 && last != data.id) {
        ZARN_SliceClient::Forget();
        SessionEvents::accountChanged.Raise();
    }
}

void Player::CountResources() {
    for (const Stock& stock : kStocks) {
        // Summed wide: the amounts come from outside.
        std::int64_t held = 0;
        // `room` is summed over the same buildings as `held`, so the amount and its limit always
        // describe the same set.
        std::int64_t room = 0;
        for (const Data::Building& building : data.buildings) {
            if (building.id == BuildingID::townhall || building.id == stock.store) {
                held += building.*stock.held;
                room += building.*stock.room;
            }
        }
        this->*stock.amount = Narrow(held);
        this->*stock.most = Narrow(room);
    }
    // One pass fills all the levels. If a kind occurs more than once, the last one in the list
    // counts.
    for (const Data::Building& building : data.buildings) {
        for (const auto& [kind, level] : kLevels) {
            if (building.id == kind) {
                this->*level = building.level;
            }
        }
    }
}

// Serves two cases: an amount above its room, such as 1,200 of 1,000, falls to 1,000, and one that
// unconfirmed costs have pushed to -200 rises to 0.
void Player::ClampResources() {
    gold = std::clamp(gold, 0, maxGold);
    elixir = std::clamp(elixir, 0, maxElixir);
    darkElixir = std::clamp(darkElixir, 0, maxDarkElixir);
}

void Player::RedrawScreens() {
    // The first branch that fits is the one taken. The town counts as showing only when neither
    // the war layout nor a scouted town is up, and only there are unconfirmed costs subtracted.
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
    // Asked after townSynced has run, so the hook answers for the town as its listeners have left
    // it.
    const SessionHooks::Costs costs = SessionHooks::unconfirmedCosts();
    if (costs.gold == 0 && costs.elixir == 0 && costs.darkElixir == 0 && costs.gems == 0) {
        return;
    }
    gold -= costs.gold;
    elixir -= costs.elixir;
    darkElixir -= costs.darkElixir;
    data.gems -= costs.gems;
    ClampResources();
    // SyncData has already announced the totals without these costs, so they are announced a
    // second time.
    UpdateResourcesUI();
}

void Player::UpdateResourcesUI() const {
    SessionEvents::resourcesChanged.Raise();
}

void Player::SetUnreadBattleReports(int count) {
    unreadBattleReports = count;
    SessionEvents::unreadReportsChanged.Raise(count);
}

// Returns a pointer into initializationData, which the next sign-in replaces.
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
            // The row is copied, so the spell does not depend on the table afterwards.
            spell.server = row;
            return;
        }
    }
}

}  // namespace Orvessa::Keepwright
