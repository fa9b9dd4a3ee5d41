// Thousands of random orders, after each of which everything is where the journal says.
#include "tests/support/server/books.hpp"

#include <gtest/gtest.h>

#include "core/log.hpp"
#include "core/random.hpp"
#include "data/forge_state.hpp"
#include "data/market_state.hpp"
#include "data/premium_state.hpp"
#include "server/accounts/account.hpp"
#include "server/frame/game_server.hpp"
#include "server/hero/luck.hpp"
#include "server/mail/offers.hpp"
#include "server/market/deals.hpp"
#include "server/market/partners.hpp"
#include "server/topics.hpp"
#include "server/town/storage.hpp"
#include "server/trade/steps.hpp"
#include "tests/support/core/folders.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Testing::Books;

constexpr int kPlayers = 5;
// For each seed; the four seeds make 6000 orders together.
constexpr int kOrders = 1500;
// Few keys, so that requests and the items in the bags often concern the same kind.
constexpr std::string_view kKeys[] = {"ITEM_DAO_BLUE", "ITEM_RING_T1", "ITEM_ARMOR_PURPLE",
                                      "ITEM_TINH_THIET_1", "ITEM_HO_PHU"};

/// Draws orders that are mostly sensible, and otherwise anything.
class Crowd {
public:
    // Must run inside a transaction, which the caller opens, because the players are created here.
    // The seed feeds both the crowd's dice and the realm's own luck, so that the outcome of an
    // order hangs on the seed too and not only its choice.
    Crowd(Realm& realm, std::uint64_t seed) : realm_(realm), dice_(seed) {
        LuckOf(realm) = Random(seed);
        for (int player = 0; player < kPlayers; ++player) {
            players_.push_back(Settle(player));
        }
        // The players have no client connected. Being in this set is what ComeOrGo takes from them
        // and gives back.
        realm.State<Company>().bots.insert(players_.begin(), players_.end());
    }

    // Of a hundred draws about 2 pass time, 1 lets a player come or go, 15 repeat an old order and
    // 82 make a new one. Before anything has been sent, the share of the repeats goes to new
    // orders. The clock moves in a transaction of its own, so it stays moved when the order is
    // refused.
    void SendOne() {
        realm_.Transact([&] { realm_.clock.Skip(1); });
        const int luck = dice_.Range(0, 100);
        if (luck < 2) {
            PassTime();
        } else if (luck < 3) {
            ComeOrGo(AnyPlayer());
        } else if (luck < 18 && !sent_.empty()) {
            // The same packet with the same client id, whether it was carried out or refused the
            // first time. If a repeat were carried out twice, the books would show it.
            Send(sent_[dice_.Range(0, static_cast<int>(sent_.size()))]);  // a replay
        } else {
            sent_.push_back(Draw());
            Send(sent_.back());
        }
    }

private:
    struct Sent {
        AccountId player = 0;
        Packet packet;
    };

    template <class Choices>
    auto Any(const Choices& choices) {
        // Range leaves out its upper bound, so the last step reaches the last element and not the
        // end. The choices must not be empty, which callers with a list that can be empty check
        // first.
        return *std::next(std::begin(choices),
                          dice_.Range(0, static_cast<int>(std::size(choices))));
    }

    AccountId Settle(int number) {
        const AccountId player = CreateAccount(realm_, fmt::format("Người {}", number));
        EditTown(realm_, player, [](Town& town) {
            town.Add(Data::BuildingID::cho, 9, {27, 14});
            town.stock.gems = 5000;
        });
        EditHero(realm_, player, [&](Hero& hero) {
            // The first player stands 50 below the fullest purse, so that nearly any payment to
            // him runs into the limit.
            hero.silver = number == 0 ? static_cast<int>(kFullestPurse) - 50 : 5000;
            const int items = number == 1 ? 45 : 8;  // one bag is full, and some items wait
            for (int item = 0; item < items; ++item) {
                hero.Give(Any(kKeys));
            }
        });
        return player;
    }

    AccountId AnyPlayer() { return players_.empty() ? 0 : Any(players_); }
    std::string AnyId(Sql sql) {
        const std::vector<Row> rows = realm_.db.Rows(sql);
        // The query has to name its column "id". With no rows, and otherwise one time in ten, a
        // number from -2 to 39 is taken, which may or may not belong to something.
        return rows.empty() || dice_.Chance(0.1f) ? std::to_string(dice_.Range(-2, 40))
                                                  : std::to_string(Any(rows).Long("id"));
    }
    std::string AnyItem(AccountId owner) {
        // Now and then the item is looked for in the bag of any player, so that somebody names
        // what is not his. An empty bag gives "0".
        const Hero hero = LoadHero(realm_, dice_.Chance(0.05f) ? AnyPlayer() : owner);
        return hero.items.empty() ? "0" : std::to_string(Any(hero.items).id);
    }
    std::string AnyItems(AccountId owner) {
        std::string items = AnyItem(owner);
        // Adds none, one or two, so the list has one to three ids. Each is drawn by itself, and
        // the same item can stand in it twice.
        for (int more = dice_.Range(0, 3); more > 0; --more) {
            items += "," + AnyItem(owner);
        }
        return items;
    }
    std::string AnyAmount() {
        // A negative, a zero, two that are no numbers, one too long for 64 bits, and one that fits
        // into 32 bits although twice as much would not.
        constexpr std::string_view kOdd[] = {"-5",        "0", "x", "", "9999999999999999999",
                                             "2000000001"};
        return dice_.Chance(0.1f) ? std::string(Any(kOdd)) : std::to_string(dice_.Range(1, 1500));
    }
    std::string AnyCurrency() {
        // Repeated entries are weights: three in seven for "bac", two for "knb", one each for the
        // others.
        constexpr std::string_view kCodes[] = {"bac", "bac", "bac", "knb", "knb", "vang", ""};
        return std::string(Any(kCodes));
    }

    Sent Draw() {
        const AccountId player = AnyPlayer();
        const std::string other = std::to_string(AnyPlayer());
        // Draws 0 to 4, so the market gets two parts in five, and the shops, trades and letters
        // one each.
        switch (dice_.Range(0, 5)) {
            case 0:
                return {player, DrawShop(player)};
            case 1:
            case 2:
                return {player, DrawMarket(player)};
            case 3: {
                // Replaces the drawn player by one who is in a trade, since five players drawn
                // freely would seldom bring one to its end.
                const AccountId trader = AnyTrader();
                return {trader, DrawTrade(trader, other)};
            }
            default:
                return {player, DrawMail(player, other)};
        }
    }

    Packet DrawMarket(AccountId player) {
        const auto operation = static_cast<MarketOperation>(dice_.Range(1, 9));
        std::string a = AnyId("SELECT hold AS id FROM listings");
        std::string b = AnyCurrency();
        if (operation == MarketOperation::List) {
            a = AnyItem(player);
        } else if (operation == MarketOperation::Refresh) {
            b = "vukhi";
        } else if (operation == MarketOperation::Request) {
            // A request names a kind of item by its key, where the other operations name a hold or
            // an item by its id.
            a = Any(kKeys);
        } else if (operation >= MarketOperation::Fill) {
            a = AnyId("SELECT hold AS id FROM buy_requests");
            b = AnyItem(player);
        }
        // Every new order counts up, so only a replay brings a client id a second time.
        return MakeMessage(RequestsID::MARKET, operation, a, b, AnyAmount(),
                           std::to_string(++orders_));
    }

    /// Who is in a trade already, if anybody is.
    AccountId AnyTrader() {
        const std::vector<Trade> trades = AllTrades(realm_);
        if (trades.empty()) {
            return AnyPlayer();
        }
        const Trade trade = Any(trades);
        // Either side with equal chance, because a trade needs steps from both.
        return dice_.Chance(0.5f) ? trade.host.account : trade.guest.account;
    }

    /// Mostly the next step toward a handshake.
    TradeOperation NextStep(AccountId player) {
        using enum TradeOperation;
        const std::optional<Trade> trade = FindTrade(realm_, player);
        // Breaks the usual course in about one of seven steps, with any operation from 1 to 9.
        // Otherwise the trade's state decides: none leads to Invite, one not yet open to Accept,
        // one locked by both to Confirm, and any other to Offer or Lock.
        if (dice_.Chance(0.15f)) {
            return static_cast<TradeOperation>(dice_.Range(1, 10));
        }
        if (!trade || !trade->open) {
            return trade ? Accept : Invite;
        }
        if (trade->AreBothLocked()) {
            return Confirm;
        }
        return dice_.Chance(0.4f) ? Offer : Lock;
    }

    Packet DrawTrade(AccountId player, const std::string& other) {
        const TradeOperation operation = NextStep(player);
        // An offer carries its items in the first field, where the other steps have a flag or the
        // partner's id.
        if (operation == TradeOperation::Offer) {
            return MakeMessage(RequestsID::TRADE, operation, AnyItems(player), AnyAmount(),
                               AnyAmount());
        }
        const std::string a = operation == TradeOperation::Lock ? "1" : other;
        return MakeMessage(RequestsID::TRADE, operation, a, AnyItems(player),
                           AnyAmount() + ":" + AnyAmount());
    }

    Packet DrawMail(AccountId player, const std::string& other) {
        const auto operation = static_cast<MailOperation>(dice_.Range(4, 9));
        if (operation == MailOperation::Have) {
            return MakeMessage(RequestsID::PM, operation, other, AnyItem(player), "");
        }
        if (operation == MailOperation::Offer) {
            return DrawOffer(player, other);
        }
        // The rest act on an existing offer, so the id mostly comes from those still at status 0.
        return MakeMessage(RequestsID::PM, operation,
                           AnyId("SELECT id FROM offers WHERE status = 0"), "", "");
    }

    /// Mostly for what the player has been shown.
    Packet DrawOffer(AccountId player, const std::string& other) {
        const std::vector<Row> shown = realm_.db.Rows(
            "SELECT sender, item ->> '$.id' AS item FROM messages WHERE receiver = ? AND item IS "
            "NOT NULL",
            player);
        std::string seller = other;
        std::string item = AnyItem(Parse::Int64(other).value());
        if (!shown.empty() && dice_.Chance(0.8f)) {
            // Sender and item come from the same letter, so that they belong together. The letter
            // may be old, and the item may have left the sender since.
            const Row row = Any(shown);
            seller = std::to_string(row.Long("sender"));
            item = std::to_string(row.Long("item"));
        }
        return MakeMessage(RequestsID::PM, MailOperation::Offer, seller, item,
                           AnyCurrency() + ":" + AnyAmount());
    }

    /// Of the shops, and of the forge.
    Packet DrawShop(AccountId player) {
        constexpr std::string_view kGoods[] = {"KNB_HOPHU", "GOLD_THUOC", "KNB_MONTH",
                                               "KNB_TAYTUY"};
        // Counted up even for the orders that do not send it. That leaves gaps, which do no harm,
        // as the ids only have to differ.
        const std::string clientId = std::to_string(++orders_);
        switch (dice_.Range(0, 6)) {
            case 0:
                return MakeMessage(RequestsID::BAOCAC, dice_.Range(2, 5), Any(kGoods), clientId);
            case 1:
                // The code stays the same while the client id is new, so a second try is a new
                // order and not a replay.
                return MakeMessage(RequestsID::REDEEM, 1, "ZARN-CHAO-BANM-OI26", clientId);
            case 2:
                // The amount runs from -5 to 59, so zero and negative ones are tried too.
                return MakeMessage(RequestsID::TIENTRANG, dice_.Range(2, 5), dice_.Range(-5, 60),
                                   ++orders_);
            case 3:
                return MakeMessage(RequestsID::TREE, TreeOperation::Chop, AnyTree(player), 0, 0);
            case 4:
                return MakeMessage(RequestsID::FORGE, ForgeOperation::Merge,
                                   std::int64_t{dice_.Range(1, 9)}, "", 1);
            default:
                return MakeMessage(RequestsID::FORGE, ForgeOperation::Enhance,
                                   Parse::Int64(AnyItem(player)).value(), "1:1", 0);
        }
    }

    std::int64_t AnyTree(AccountId player) {
        for (const TownBuilding& building : LoadTown(realm_, player).buildings) {
            // The first one found is enough. Without any, 0 is returned and the order is sent all
            // the same.
            if (building.kind == Data::BuildingID::obstacle) {
                return building.id;
            }
        }
        return 0;
    }

    void PassTime() {
        realm_.Transact([&] {
            // The jump and the three clean-ups share one transaction, so the books are never
            // compared between them.
            realm_.clock.Skip(dice_.Range(1, 30'000));
            EndStaleTrades(realm_);
            EndExpired(realm_);
            ExpireOffers(realm_);
        });
    }

    void ComeOrGo(AccountId player) {
        std::set<AccountId>& there = realm_.State<Company>().bots;
        // Nothing erased means that the player was away, so now he comes.
        if (there.erase(player) == 0) {
            there.insert(player);
        }
    }

    /// As the gateway does it: what throws changes nothing.
    void Send(const Sent& sent) {
        // The request gets its own copy of the packet, because reading moves through it and the
        // stored one must stay unread for a replay.
        Request request{.realm = realm_, .packet = sent.packet, .account = sent.player};
        request.id = static_cast<RequestsID>(request.packet.ReadInt());
        // Guarded stands outside the transaction, so that an exception has left it before being
        // caught. Caught inside, it would look like success and half an order would be kept.
        Guarded([&] { realm_.Transact([&] { realm_.router.Dispatch(request); }); });
    }

    Realm& realm_;
    Random dice_;
    std::vector<AccountId> players_;
    std::vector<Sent> sent_;
    int orders_ = 0;
};

/// By the seed of the orders.
class LedgerBooks : public testing::TestWithParam<int> {};
// The upper bound is left out, so the seeds are 1 to 4.
INSTANTIATE_TEST_SUITE_P(Crowds, LedgerBooks, testing::Range(1, 5));

TEST_P(LedgerBooks, AgreeWithTheJournalAfterEachOfThousandsOfRandomOrders) {
    const Testing::TemporaryFolder folder;
    // The orders go straight to the router and not over the network, so the port does not matter.
    GameServer server(
        {.port = 0, .database = folder / "server.db", .tables = Testing::ServerTablesFolder()},
        AllTopics());
    Realm& realm = server.TheRealm();
    // Optional, because the crowd must be built inside a transaction and live on after it.
    std::optional<Crowd> crowd;
    realm.Transact([&] { crowd.emplace(realm, GetParam()); });
    // Opened after the crowd has settled, so that the goods and money given to the players belong
    // to the starting state.
    Books books(realm);
    for (int order = 0; order < kOrders; ++order) {
        crowd->SendOne();
        // Stops at the first difference, which would otherwise show again after each later order.
        // The seed and this number tell where to look.
        ASSERT_EQ(books.Found(), books.Expected()) << "after order " << order;
    }
    // The crowd has not only been refused.
    for (const Cause cause : {Cause::play, Cause::sale, Cause::trade, Cause::offer, Cause::refund,
                              Cause::forge, Cause::shop}) {
        EXPECT_TRUE(
            realm.db.FirstRow("SELECT 1 FROM journal WHERE cause = ?", Data::ToString(cause)))
            << Data::ToString(cause);
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
