// A scripted client with a new account, for tests of the hero, and one that deals with others.
#pragma once

#include "data/hero_state.hpp"
#include "data/market_state.hpp"
#include "server/hero/hero.hpp"
#include "tests/support/server/town_player.hpp"

namespace Orvessa::Testing {

/// Has a hero, and asks for all that it can do.
class HeroPlayer : public TownPlayer {
public:
    /// Joins at once, unless the choice is empty.
    explicit HeroPlayer(TestServer& server, std::string_view sectChoice = "SECT_01",
                        std::string_view name = "Tester");

    /// Sends a request that the state answers.
    template <class... Fields>
    Keepwright::ZarnState Act(RequestsID id, const Fields&... fields) {
        Send(id, fields...);
        return NextState();
    }
    Keepwright::ZarnState State() { return Act(RequestsID::STATE); }
    Keepwright::ZarnState NextState();

    /// The next list of quests, which reaching a goal sends as well.
    Keepwright::ZarnDailyState NextDaily();
    Keepwright::ZarnDailyState Daily();
    Keepwright::ZarnDailyState Claim(std::string_view quest);

    /// Changes the hero behind the rules' back.
    void ArrangeHero(const std::function<void(Keepwright::Server::Hero&)>& change);
    /// Gives the id of the new item.
    std::int64_t Give(std::string_view key);

private:
    Keepwright::ZarnDailyState AskDaily(Keepwright::DailyOperation operation,
                                        std::string_view quest);

    TestServer& host_;
};

/// Throws when the state has no item of the key.
Keepwright::ZarnItem ItemIn(const Keepwright::ZarnState& state, std::string_view key);
/// Throws when the state does not list the skill.
Keepwright::ZarnSkillState SkillIn(const Keepwright::ZarnState& state, std::string_view id);

/// Deals with other players. Has a market building and 1000 silver. Each request gives the state
/// that answers it, whatever the server has pushed meanwhile.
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
