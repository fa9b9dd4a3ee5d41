#pragma once

#include <cstdint>
#include <string_view>

#include "core/hook.hpp"
#include "data/battle_report.hpp"

/// What `session` asks of the modules above it.
namespace Orvessa::Keepwright::SessionHooks {

struct Costs {
    int gold = 0;
    int elixir = 0;
    int darkElixir = 0;
    int gems = 0;
};
/// The summed costs of the buildings that stand on the grid but are not yet confirmed.
inline Hook<Costs()> unconfirmedCosts{"session.unconfirmedCosts"};

struct MoveAnswer {
    bool accepted = false;
    int x = 0;
    int y = 0;
    std::int64_t databaseID = 0;
};
/// Ends a moved building's wait, and puts it at (x, y) when accepted. False when the grid has no
/// such building.
inline Hook<bool(const MoveAnswer&)> settleMovedBuilding{"session.settleMovedBuilding"};

/// Opens the battle against a stronghold. False when the battle screen refuses.
inline Hook<bool(const Data::OpponentData&)> openStronghold{"session.openStronghold"};

/// At each sync while the home screen shows: the notice for first-time players.
inline Hook<void()> maybeShowFirstNotice{"session.maybeShowFirstNotice"};

/// True when the room client reconnects by itself, or keeps a scouted town for itself.
inline Hook<bool()> roomTakesDisconnect{"session.roomTakesDisconnect"};
inline Hook<bool(const Data::Player&)> roomTakesScout{"session.roomTakesScout"};

enum class Room { Practice, World, PassDefence };
/// Starts the room client, without a bot: the room buttons of the account screen.
inline Hook<void(Room)> enterRoom{"session.enterRoom"};

}  // namespace Orvessa::Keepwright::SessionHooks
