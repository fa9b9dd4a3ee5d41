// Players who want to play 3v3 matches side by side.
#pragma once

#include <list>
#include <map>
#include <vector>

#include "net/wire/rooms/party.hpp"
#include "server/frame/realm.hpp"
#include "server/hero/rewards.hpp"

namespace Orvessa::Keepwright::Server {

struct Invitation {
    AccountId host = 0;
    DateTime sent;
};
/// By guest.
using Invitations = std::map<AccountId, Invitation>;

struct Party {
    int id = 0;
    std::vector<AccountId> members;  ///< the leader first
    Invitations invited;             ///< other parties may have invited the same guests
    bool isFormed = false;           ///< else one player searches alone, and is told of no party
    std::optional<DateTime> searchesSince;

    AccountId Leader() const { return members.front(); }
    bool IsFull() const;
};

/// Found at `realm.State<Parties>()`. They live as long as the server runs. A player is in one
/// party at most.
class Parties {
public:
    // Null when there is none. Good until the next change.
    Party* Of(AccountId account);
    Party* Find(int id);
    std::list<Party>& All() { return parties_; }

    /// The player's own party, founded if need be.
    Party& Join(AccountId account);
    /// Leaves any other, and ends all that he was invited to.
    void Join(AccountId account, Party& party);
    void Leave(AccountId account);
    /// Whether the host may call the guest now: again and again would only pester him.
    bool MayCall(AccountId host, AccountId guest, DateTime now);
    /// Ends all invitations that the player has sent, and gives them.
    Invitations TakeBackInvitations(AccountId host);

    /// Those who have been without a connection for so long. Ask regularly.
    std::vector<AccountId> AwayFor(const Realm& realm, double seconds);

private:
    std::list<Party> parties_;
    std::map<AccountId, DateTime> awaySince_;
    std::map<std::pair<AccountId, AccountId>, DateTime> calls_;  ///< by host and guest
    int lastId_ = 0;
};

struct PartyRules {
    // Times of the day where the server stands, as "HH:mm".
    std::string registers;         ///< parties can register from here on
    std::string opens;             ///< and matches begin
    std::string closes;            ///< until this
    double botAfterSeconds = 0.0;  ///< of searching
    double keptAwaySeconds = 0.0;  ///< for which a player without a connection stays in the party
    int rewardedMatches = 0;       ///< a day
    Reward win;
    Reward draw;
    Reward loss;

    PartyStatus::Window WindowAt(DateTime now) const;
};
RECORD(PartyRules, registers, opens, closes, botAfterSeconds, keptAwaySeconds, rewardedMatches, win,
       draw, loss);

inline const PartyRules& PartyRulesOf(Realm& realm) {
    return realm.tables.Get<PartyRules>("party");
}

void SendPartyStatus(Realm& realm, AccountId account);
void SendPartyStatus(Realm& realm, const Party& toAll);
/// To those who are invited, when the invitation begins or ends to be good.
void SendPartyStatus(Realm& realm, const Invitations& toInvited);

/// News of a member for all others: its sentence begins with his name.
void TellParty(Realm& realm, const Party& party, AccountId about, std::string_view news);

/// Takes a player out of the party, and tells the others.
void LeaveAndTell(Realm& realm, AccountId account);

/// For an account that is being deleted: nobody may be told its name any more.
void ForgetPlayer(Realm& realm, AccountId account);

}  // namespace Orvessa::Keepwright::Server
