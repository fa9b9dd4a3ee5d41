// What a clan lets a player do, and what he is told of a clan's deed. The server checks every deed
// again.
#pragma once

#include <span>

#include "data/clan.hpp"
#include "data/player.hpp"
#include "net/wire/clan.hpp"
#include "screens/parts/prompts.hpp"

namespace Orvessa::Keepwright {

/// The signed-in account, as of the last sync.
const Data::Player& MyAccount();

bool IsInClan(const Data::Player& player);
/// `ranks` is one of the lists `Data::clanRanksWith...`.
bool HasRight(const Data::Player& player, std::span<const int> ranks);

/// The buttons on a member's row, which other members of the clan have.
struct MemberActions {
    bool shown = false;
    bool kick = false;
    bool promote = false;
    bool demote = false;

    bool operator==(const MemberActions&) const = default;
};

MemberActions ActionsOn(const Data::ClanMember& member, const Data::Player& player);

/// Why the player's rank allows none of them; empty when it does not stand in their way.
std::string RankObstacle(const Data::ClanMember& member, const Data::Player& player);

// ---- What a clan asks of those who would join it

/// Throws for a type that this version does not know.
std::string JoinTypeText(Data::ClanJoinType type);

/// A line for each term.
std::string JoinTermsText(const Data::Clan& clan);

/// What the player is told of a clan's deed, above all when the server does not do it at once.
namespace ClanNotices {

inline constexpr Wording kOneClanADay{"You can only join a clan every 24 hours.",
                                      "شما فقط یک بار در هر 24 ساعت میتوانید عضو قبیله شوید."};

void Created(int silver);
void Joined();
void Left();

// Each takes any status but that of success.
void NotCreated(CharterStatus status);
void NotEdited(CharterStatus status);
void NotJoined(JoinStatus status);
void NotLeft(LeaveStatus status);

void NameTooShort();

}  // namespace ClanNotices
}  // namespace Orvessa::Keepwright
