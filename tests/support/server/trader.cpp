/*
 * Wraps the dealings between players so that each call returns the decoded state. A pushed state
 * can wait under the same id as an answer, so `State` and `AskFor` first drop what has piled up
 * there and then ask. `Market` asks directly, and sends a client id along.
 */
#include "tests/support/server/trader.hpp"

#include <algorithm>

namespace Orvessa::Testing {

using namespace Keepwright;

Trader::Trader(TestServer& server, std::string_view name) : HeroPlayer(server, "SECT_01", name) {
    constexpr int kSilver = 1000;
    constexpr Server::Cell kFreeCell{27, 14};
    Arrange([&](Server::Town& town) { town.Add(Data::BuildingID::cho, 1, kFreeCell); });
    ArrangeHero([&](Server::Hero& hero) { hero.silver = kSilver; });
}

void Trader::Forget(RequestsID id) {
    // Takes only what has already arrived, and so does nothing when none is waiting.
    while (HasReceived(id)) {
        Receive(id);
    }
}

ZarnState Trader::State() {
    Forget(RequestsID::STATE);
    return HeroPlayer::State();
}

template <class State, class Operation>
State Trader::AskFor(RequestsID id, Operation operation, std::string_view a, std::string_view b,
                     std::string_view c) {
    Forget(id);
    Packet answer = Ask(id, operation, a, b, c);
    // A number precedes the state in the packet and has to be read to get at it.
    answer.ReadInt();
    return ReadRecord<State>(answer);
}

ZarnMarketState Trader::Market(MarketOperation operation, std::string_view a, std::string_view b,
                               std::string_view c, std::string_view clientId) {
    Packet answer = Ask(RequestsID::MARKET, operation, a, b, c, clientId);
    answer.ReadInt();
    return ReadRecord<ZarnMarketState>(answer);
}

ZarnTradeState Trader::Trade(TradeOperation operation, std::string_view a, std::string_view b,
                             std::string_view c) {
    return AskFor<ZarnTradeState>(RequestsID::TRADE, operation, a, b, c);
}

ZarnRaoState Trader::Board(AdsOperation operation, std::string_view a, std::string_view b,
                           std::string_view c) {
    return AskFor<ZarnRaoState>(RequestsID::RAO, operation, a, b, c);
}

ZarnPmState Trader::Mail(MailOperation operation, std::string_view a, std::string_view b,
                         std::string_view c) {
    return AskFor<ZarnPmState>(RequestsID::PM, operation, a, b, c);
}

bool Trader::Has(std::int64_t itemId) {
    // Counts in a newly requested state, so an item that was just traded away is no longer found.
    return std::ranges::count(State().items, itemId, &ZarnItem::id) > 0;
}

}  // namespace Orvessa::Testing
