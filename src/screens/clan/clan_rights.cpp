/*
 * Answers what an account's clan rank permits, both against a permission list and against another
 * member. ActionsOn combines the two: the player must outrank the member and also hold the right
 * in question. The account comes from Player::instanse, which must be set before Me is called.
 */
#include "screens/clan/clan_rights.hpp"

#include "core/lookup.hpp"
#include "data/constants.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kPlainMember = static_cast<int>(Data::ClanRank::member);
constexpr int kElder = static_cast<int>(Data::ClanRank::elder);

/// Among officers the lower number is the higher rank.
bool Outranks(int rank, int other) {
    // Equal officers do not outrank each other, and a plain member outranks nobody.
    return rank > kPlainMember && (other == kPlainMember || rank < other);
}

}  // namespace

const Data::Player& Me() {
    return Player::instanse->data;
}

bool IsInClan(const Data::Player& player) {
    return player.clanID >= 1;
}

bool HasRight(const Data::Player& player, std::span<const int> ranks) {
    return IsInClan(player) && Includes(ranks, player.clanRank);
}

MemberActions ActionsOn(const Data::ClanMember& member, const Data::Player& player) {
    if (member.id == player.id || member.clanID != player.clanID) {
        return {};
    }
    const bool above = Outranks(player.clanRank, member.rank);
    const bool kicks = above && HasRight(player, Data::clanRanksWithKickMembersPermission);
    const bool promotes = above && HasRight(player, Data::clanRanksWithPromoteMembersPermission);
    // A warID of 0 or more blocks the kick but neither change of rank.
    return {.shown = true,
            .kick = kicks && member.warID < 0,
            .promote = promotes,
            .demote = promotes && member.rank != kPlainMember && member.rank <= kElder};
}

}  // namespace Orvessa::Keepwright
