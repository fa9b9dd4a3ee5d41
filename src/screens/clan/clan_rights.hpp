// What the clan screen offers a player of a given rank. The server checks every deed again.
#pragma once

#include <span>

#include "data/clan.hpp"
#include "data/player.hpp"

namespace Orvessa::Keepwright {

/// The signed-in account, as of the last sync.
const Data::Player& Me();

bool IsInClan(const Data::Player& player);
/// `ranks` is one of the lists `Data::clanRanksWith...`.
bool HasRight(const Data::Player& player, std::span<const int> ranks);

/// The buttons on a member's row.
struct MemberActions {
    bool shown = false;
    bool kick = false;
    bool promote = false;
    bool demote = false;

    bool operator==(const MemberActions&) const = default;
};

MemberActions ActionsOn(const Data::ClanMember& member, const Data::Player& player);

}  // namespace Orvessa::Keepwright
