/*
 * Plays the hero's side of the game as a scripted client: states, daily quests, and trade in its
 * several forms. Requests are paired with the next message of the same id, and `Trader` drops
 * older ones first where they could be mistaken for the answer. What a test needs beforehand is
 * put into the realm through `ArrangeHero`. `ItemIn` and `SkillIn` then find single entries in a
 * received state.
 */
#include "tests/support/server/hero_player.hpp"

#include <algorithm>
#include <stdexcept>

namespace Orvessa::Testing {
using namespace Keepwright;

HeroPlayer::HeroPlayer(TestServer& server, std::string_view sectChoice, std::string_view name)
    : TownPlayer(server, name), host_(server) {
    // With an empty choice nothing is sent, and the sect is left to the test.
    if (!sectChoice.empty()) {
        Act(RequestsID::SECTCHOOSE, sectChoice);
    }
}

ZarnState HeroPlayer::NextState() {
    Packet answer = Receive(RequestsID::STATE);
    return ReadRecord<ZarnState>(answer);
}

ZarnDailyState HeroPlayer::NextDaily() {
    Packet answer = Receive(RequestsID::DAILY);
    // The number ahead of the record is read only to get past it.
    answer.ReadInt();
    return ReadRecord<ZarnDailyState>(answer);
}

ZarnDailyState HeroPlayer::Daily() {
    return AskDaily(DailyOperation::State, "");
}

ZarnDailyState HeroPlayer::Claim(std::string_view quest) {
    return AskDaily(DailyOperation::Claim, quest);
}

ZarnDailyState HeroPlayer::AskDaily(DailyOperation operation, std::string_view quest) {
    Send(RequestsID::DAILY, operation, quest);
    // Takes the next daily message, whichever it is, so earlier ones should have been read by
    // then.
    return NextDaily();
}

void HeroPlayer::ArrangeHero(const std::function<void(Server::Hero&)>& change) {
    // The change is made to the server's hero; a `ZarnState` that the test already holds stays as
    // it was.
    host_.Do([&](Server::Realm& realm) { Server::EditHero(realm, Account(), change); });
}

std::int64_t HeroPlayer::Give(std::string_view key) {
    std::int64_t id = 0;
    // Only the id is carried out of the edit, not the item itself.
    ArrangeHero([&](Server::Hero& hero) { id = hero.Give(key).id; });
    return id;
}

ZarnItem ItemIn(const ZarnState& state, std::string_view key) {
    // The first item with the key wins, even if there are several. Having none throws, so a test
    // can't go on with an empty item.
    for (const ZarnItem& item : state.items) {
        if (item.key == key) {
            return item;
        }
    }
    throw std::out_of_range("no item " + std::string(key));
}

ZarnSkillState SkillIn(const ZarnState& state, std::string_view id) {
    for (const ZarnSkillState& skill : state.skills) {
        // The id is looked up through `def`, which must be set for each skill that is passed on
        // the way.
        if (skill.def->id == id) {
            return skill;
        }
    }
    throw std::out_of_range("no skill " + std::string(id));
}

Trader::Trader(TestServer& server, std::string_view name) : HeroPlayer(server, "SECT_01", name) {
    constexpr int kSilver = 1000;
    constexpr Server::Cell kFreeCell{27, 14};
    // The building and the silver are put in directly, so a test can begin trading without earning
    // them.
    Arrange([&](Server::Town& town) { town.Add(Data::BuildingID::cho, 1, kFreeCell); });
    ArrangeHero([&](Server::Hero& hero) { hero.silver = kSilver; });
}

void Trader::Forget(RequestsID id) {
    // `Receive` is called only while a message is there, so this doesn't wait for new ones.
    while (HasReceived(id)) {
        Receive(id);
    }
}

ZarnState Trader::State() {
    // States also come without being asked for by this call. Dropping them first keeps an old one
    // from being returned as the present state.
    Forget(RequestsID::STATE);
    return HeroPlayer::State();
}

template <class State, class Operation>
State Trader::AskFor(RequestsID id, Operation operation, std::string_view a, std::string_view b,
                     std::string_view c) {
    // Must come before the request, or it could drop the answer as well.
    Forget(id);
    Packet answer = Ask(id, operation, a, b, c);
    answer.ReadInt();
    return ReadRecord<State>(answer);
}

ZarnMarketState Trader::Market(MarketOperation operation, std::string_view a, std::string_view b,
                               std::string_view c, std::string_view clientId) {
    // Sends `clientId` as one argument more than `AskFor` takes. Market messages received earlier
    // are not dropped here.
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
    // Asks the server for its state at each call, so the answer reflects trades made since the
    // last one.
    return std::ranges::count(State().items, itemId, &ZarnItem::id) > 0;
}

}  // namespace Orvessa::Testing
