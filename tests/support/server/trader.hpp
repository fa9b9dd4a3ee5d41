// A scripted client that deals with other players.
#pragma once

#include "data/market_state.hpp"
#include "tests/support/server/hero_player.hpp"

namespace Orvessa::Testing {

/// Has a market building and 1000 silver. Each request gives the state that answers it, whatever
/// the server has pushed meanwhile.
class Trader : public HeroPlayer {
public:
    explicit Trader(TestServer& server, std::string_view name = "Trader");

    /// Without a client id, the order is a new one.
    Keepwright::ZarnMarketState Market(Keepwright::MarketOperation operation, std::string_view a,
                                       std::string_view b = "", std::string_view c = "",
                                       std::string_view clientId = "");
    Keepwright::ZarnTradeState Trade(Keepwright::TradeOperation operation, std::string_view a = "",
                                     std::string_view b = "", std::string_view c = "");
    Keepwright::ZarnRaoState Board(Keepwright::AdsOperation operation, std::string_view a = "",
                                   std::string_view b = "", std::string_view c = "");
    Keepwright::ZarnPmState Mail(Keepwright::MailOperation operation, std::string_view a = "",
                                 std::string_view b = "", std::string_view c = "");

    /// As it is now, whatever was pushed before.
    Keepwright::ZarnState State();
    std::string Id() const { return std::to_string(Account()); }
    /// Waiting items do not count.
    bool Has(std::int64_t itemId);
    int Silver() { return State().silver; }

private:
    void Forget(RequestsID id);
    template <class State, class Operation>
    State AskFor(RequestsID id, Operation operation, std::string_view a, std::string_view b,
                 std::string_view c);
};

}  // namespace Orvessa::Testing
