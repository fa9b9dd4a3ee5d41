// Trades between two players who are both there: from the invitation to the handshake.
#pragma once

#include "data/market_state.hpp"
#include "server/ledger/holds.hpp"
#include "server/ledger/orders.hpp"

namespace Orvessa::Keepwright::Server {

struct TradeSide {
    AccountId account = 0;
    Bundle offer;  ///< stays with its owner until both have confirmed
    bool locked = false;
    bool confirmed = false;

    bool operator==(const TradeSide&) const = default;
};
RECORD(TradeSide, account, offer, locked, confirmed);

/// What is stored of a trade.
struct TradeRecord {
    TradeSide host;  ///< who has invited
    TradeSide guest;
    bool open = false;  ///< the guest has accepted
    DateTime invited;
    DateTime locked;  ///< when the second of the two locked

    bool operator==(const TradeRecord&) const = default;
};
RECORD(TradeRecord, host, guest, open, invited, locked);

struct Trade : TradeRecord {
    std::int64_t id = 0;

    TradeSide& SideOf(AccountId account) { return host.account == account ? host : guest; }
    TradeSide& PartnerOf(AccountId account) { return host.account == account ? guest : host; }
    bool AreBothLocked() const { return host.locked && guest.locked; }
    /// The goods have changed hands, and the trade is over.
    bool IsSettled() const { return host.confirmed && guest.confirmed; }
    /// After any change of the goods.
    void Unlock();
};

/// server/tables/trade.json.
struct TradeRules {
    int countdownSeconds = 0;    ///< between the second lock and the first confirmation
    int inviteSeconds = 0;       ///< after which an invitation lapses
    int inviteAgainSeconds = 0;  ///< that a host waits before he repeats one that came to nothing
};
RECORD(TradeRules, countdownSeconds, inviteSeconds, inviteAgainSeconds);

const TradeRules& TradeRulesOf(Realm& realm);

/// The trade or invitation that the player takes part in. A player has one at a time.
std::optional<Trade> FindTrade(Realm& realm, AccountId account);
std::vector<Trade> AllTrades(Realm& realm);
void StoreTrade(Realm& realm, const Trade& trade);
void DeleteTrade(Realm& realm, const Trade& trade);
/// The trade begins with the host's invitation to the guest.
void AddTrade(Realm& realm, AccountId host, AccountId guest);

/// Ends an invitation that came to nothing. Its guest can still invite its host at once. The host
/// has to wait, but only for a moment after he has taken back a first one himself.
void DeleteInvitation(Realm& realm, const Trade& invitation, bool isTakenBack);
/// Until the host may invite the guest again; 0 when he may.
int SecondsToInvite(Realm& realm, AccountId host, AccountId guest);
/// From now on, either may invite the other.
void AllowInvitations(Realm& realm, const Trade& accepted);

/// Until both may confirm; below 0 before both have locked.
double SecondsToConfirm(Realm& realm, const Trade& trade);

void AddTradeSchema(Realm& realm);

ZarnTradeState TradeFor(Realm& realm, AccountId player,
                        const std::optional<OrderResult>& outcome = std::nullopt);

/// Shows it to a player who did not ask, and is online.
void PushTrade(Realm& realm, AccountId player,
               const std::optional<OrderResult>& outcome = std::nullopt);
void PushGift(Realm& realm, AccountId player, std::string notice);

}  // namespace Orvessa::Keepwright::Server
