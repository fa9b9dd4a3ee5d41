// What the client knows of the 3v3 matches, the own party and its search, and how it words that.
#pragma once

#include <map>

#include "core/date_time.hpp"
#include "net/wire/rooms/party.hpp"

namespace Orvessa::Keepwright {

struct PartyLobby {
    PartyStatus status = {.reg = "20:45", .opn = "21:00", .cls = "21:40"};
    double waitAt = 0.0;  ///< of `Clock::Seconds`, when the status came
    PartyInvitation invitation;
    std::map<std::string, double> announcedAt;  ///< likewise, by host, when he was last announced
    int rewardN = -1;  ///< rewarded matches today; below 0 until the server tells
    int rewardCap = 5;

    bool HasInvitation() const { return invitation.invitePid > 0; }
    bool IsInParty() const { return status.partyId > 0; }
    bool MaySearch() const { return !IsInParty() || status.leader; }

    /// However often a host invites, the player is told once a minute.
    bool ShouldAnnounce(const std::string& host, double clockSeconds);

    /// Whether a time of the day lies between the beginning of registration and the end.
    bool IsOpenAt(DateTime local) const;
    /// Seconds for which the party has searched.
    int WaitedAt(double clockSeconds) const;

    // ---- In rich text

    std::string DescribeWindow() const;
    std::string DescribeSearch(double clockSeconds) const;
    std::string DescribeMember(int slot) const;
    std::string SearchWord() const;
};

}  // namespace Orvessa::Keepwright
