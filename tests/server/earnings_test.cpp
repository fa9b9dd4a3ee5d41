// What an hour of each way to earn brings, reckoned from the tables. A run prints the rows of the
// table in docs/server.md.
#include <algorithm>
#include <cstdio>
#include <map>

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "core/format.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "data/economy.hpp"
#include "server/accounts/account.hpp"
#include "server/army/rules.hpp"
#include "server/army/seeds.hpp"
#include "server/army/troops.hpp"
#include "server/bandits/defence.hpp"
#include "server/battle/raids.hpp"
#include "server/battlefield/rules.hpp"
#include "server/floors/rules.hpp"
#include "server/guildwar/boss.hpp"
#include "server/guildwar/rules.hpp"
#include "server/hero/daily.hpp"
#include "server/hero/fighter.hpp"
#include "server/hero/seeds.hpp"
#include "server/hero/strongholds.hpp"
#include "server/market/rules.hpp"
#include "server/merchants/stock.hpp"
#include "server/party/events.hpp"
#include "server/party/parties.hpp"
#include "server/rooms/rules.hpp"
#include "server/shop/shop.hpp"
#include "server/tower.hpp"
#include "server/town/storage.hpp"
#include "server/war/musters.hpp"
#include "tests/support/server/test_server.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// What the tables do not say, as measured in play.
constexpr int kRaidsAnHour = 10;  // with the search, the training and the hero's healing
// Makes 60 * 32 = 1920 kills an hour, by which the tower's silver, experience and finds are
// multiplied.
constexpr int kKillsAMinute = 32;
constexpr double kMinutesOfAWar = 8.0;     // two attacks
constexpr double kMinutesOfBandits = 2.0;  // to look, choose and watch
constexpr double kMinutesToList = 3.0;     // a few piles
constexpr double kMinutesOfQuests = 5.0;   // beyond what a player does anyway
constexpr double kMinutesOfATree = 0.2;
constexpr int kBattlefieldsAnHour = 3;  // one begins every ten minutes

// What one way brings, and the time it takes. Goods can fall below zero, as the cost of the troops
// is taken off.
struct Earnings {
    double minutes = 0.0;  ///< of the hour that the player is busy with it
    double goods = 0.0;    ///< gold and provisions
    double silver = 0.0;   ///< with what the item shop pays for the finds
    double xp = 0.0;       ///< of the hero
    double ingots = 0.0;
};

// The yields that are compared and printed. The minutes are missing because they are what the
// yields are divided by. A new yield needs its place here and in both operators below.
constexpr std::pair<double Earnings::*, const char*> kKinds[] = {{&Earnings::goods, "goods"},
                                                                 {&Earnings::silver, "silver"},
                                                                 {&Earnings::xp, "EXP"},
                                                                 {&Earnings::ingots, "ingots"}};

// The values are given by position, so they must keep the order of the fields.
Earnings operator+(const Earnings& a, const Earnings& b) {
    return {a.minutes + b.minutes, a.goods + b.goods, a.silver + b.silver, a.xp + b.xp,
            a.ingots + b.ingots};
}

// The minutes grow along with the yields, so what a way brings in a minute stays the same.
Earnings operator*(const Earnings& one, double times) {
    return {one.minutes * times, one.goods * times, one.silver * times, one.xp * times,
            one.ingots * times};
}

/// An hour of a player whose town and hero are grown.
class Hour {
public:
    // The account is made before the body runs, which then grows the town and the hero. The hero
    // takes the first route of the first sect, so every hall is measured with the same kind of
    // fighter.
    Hour(Realm& realm, int hallLevel)
        : realm_(realm), player_(CreateAccount(realm, "Tester")), hall_(hallLevel) {
        GrowAccount(realm, player_, hallLevel);
        GrowHero(realm, player_, AllSects(realm).front().routes.front().id);
    }

    /// On the computer towns of the player's hall, with all troops and without the hero.
    Earnings Raids() const {
        Earnings sum;
        // At least one computer town must have this hall level, since the number found is a
        // divisor below.
        const std::vector<Row> bots = realm_.db.Rows(
            "SELECT account FROM bots JOIN towns USING (account) WHERE hall_level = ?", hall_);
        for (const Row& bot : bots) {
            sum = sum + RaidOnBot(bot.Long("account"));
        }
        // The mean raid times the raids of an hour. Four towns give 4 raids of 6 minutes, 24 in
        // all, and 24 * 10 / 4 is 60 minutes.
        return sum * (1.0 * kRaidsAnHour / static_cast<double>(bots.size()));
    }

    /// The hardest that has fallen once already, with all troops.
    Earnings Strongholds() const {
        const std::vector<int> wins = LoadHero(realm_, player_).strongholdWins;
        // Four strongholds with a single win lead to the fourth, at index 3. Without one the first
        // is taken, so the index never falls below 0. This needs the wins to begin with the
        // easiest.
        const auto fallen = std::max<std::ptrdiff_t>(1, std::ranges::count(wins, 1));
        const Stronghold& stronghold = AllStrongholds(realm_).at(fallen - 1);
        const Reward& reward = stronghold.reward;
        // One fight, multiplied by the fights of an hour at the end. The whole army is charged
        // each time, whatever survives.
        return Earnings{.minutes = 60.0 / kRaidsAnHour,
                        .goods = reward.goods.gold + reward.goods.elixir -
                                 CostOf(TroopsOf(realm_, player_)),
                        .silver = reward.silver + WorthOf(stronghold.laterWins),
                        .xp = 1.0 * reward.xp} *
               kRaidsAnHour;
    }

    Earnings Mines() const {
        // The minute is for collecting and is counted once, however many mines there are.
        Earnings mines{.minutes = 1.0};
        for (const TownBuilding& building : LoadTown(realm_, player_).buildings) {
            const BuildingKind& kind = KindOf(realm_, building.kind);
            mines.goods += kind.IsMine() ? WholeAt(kind.hourly, building.level) : 0;
        }
        return mines;
    }

    Earnings Trees() const {
        // Counts what stands in the town now, so this is a single harvest and not an hourly yield.
        const int trees = LoadTown(realm_, player_).Count(Data::BuildingID::obstacle);
        return Earnings{.minutes = kMinutesOfATree, .ingots = kGemsOfAWildTree} * trees;
    }

    Earnings Tower() const {
        const auto& rules = realm_.tables.Get<TowerFightRules>("floors");
        const TowerFloorPlan& floor = FloorPlan();
        // The mean silver of a kill, as a multiple of the common one. With a tenth elites at 3
        // times the silver and every 50th kill a boss at 11 times, it is 1 + 0.1 * 2 + 10 / 50 =
        // 1.4. Finds and experience are not raised by it.
        const double ranks = 1.0 + rules.eliteChance * (rules.elite.silver - 1) +
                             (rules.boss.silver - 1.0) / rules.killsForBoss;
        return Earnings{.minutes = 1.0 / kKillsAMinute,
                        .silver = floor.silver * ranks + WorthOf(floor.drops),
                        .xp = 1.0 * floor.xp} *
               (60.0 * kKillsAMinute);
    }

    Earnings Idling() const {
        const TowerFloor& floor = realm_.tables.Get<TowerRules>("tower").floors.at(Floor());
        // The table's values are for a minute, hence the 60. The minutes stay 0, as the player has
        // nothing to do.
        return Earnings{.silver = 1.0 * floor.silver, .xp = 1.0 * floor.xp} * 60.0;
    }

    Earnings Bandits() const {
        const BanditRules& rules = BanditRulesOf(realm_);
        // One fight for each gap: with 900 seconds there are 4 an hour, which take 8 minutes.
        // Halls count from 1 and the gear list from 0.
        return Earnings{
                   .minutes = kMinutesOfBandits,
                   .silver = WholeAt(rules.silver, hall_) + WorthOf({rules.gear.at(hall_ - 1)})} *
               (3600.0 / rules.gapSeconds);
    }

    Earnings Quests() const {
        // The time is for all quests together. Those added in the loop bring no minutes of their
        // own.
        Earnings sum{.minutes = kMinutesOfQuests};
        for (const Quest& quest : realm_.tables.Get<DailyRules>("daily").quests) {
            const Reward& reward = quest.reward;
            const double found = quest.item.empty() ? 0.0 : WorthOf({{.key = quest.item}});
            sum = sum + Earnings{.goods = 1.0 * reward.goods.gold + reward.goods.elixir,
                                 .silver = reward.silver + found,
                                 .xp = 1.0 * reward.xp,
                                 .ingots = 1.0 * reward.goods.gems};
        }
        return sum;
    }

    /// What players pay for the finds of an hour in the tower, beyond the shop's price.
    Earnings Market() const {
        // The potion stands for all finds: its highest bid against its shop price gives the factor
        // for the rest.
        const ItemKind& any = ItemKindOf(realm_, kPotionKey);
        const double fee = MarketRulesOf(realm_).feePercent / 100.0;
        const double factor = static_cast<double>(HighestBid(any)) * (1.0 - fee) / any.price;
        const double finds = WorthOf(FloorPlan().drops) * 60.0 * kKillsAMinute;
        // Only the gain over the shop counts, since the tower already includes the shop's price. A
        // bid of twice the price and a fee of 5 percent give a factor of 1.9, so 0.9 of the finds'
        // worth is added.
        return {.minutes = kMinutesToList, .silver = finds * (factor - 1.0)};
    }

    /// A war won, and a day's share of what the week brings.
    Earnings Clan() const {
        const GuildWarRules& rules = GuildWarRulesOf(realm_);
        // Really founds a clan in the realm, although the method is const. The hall is in the name
        // because the players of all three halls share one realm and names may not repeat.
        const ClanId clan = FoundClan(realm_, player_, {.name = fmt::format("Hall {}", hall_)});
        // What the boss and all milestones bring in a week. The sum is divided by 7 below, so 700
        // silver would count as 100 for the day.
        int week = GuildBossOf(realm_, clan).silver;
        for (const Milestone& milestone : rules.milestones) {
            week += milestone.silver;
        }
        return {.minutes = kMinutesOfAWar, .silver = rules.winnerSilver + week / 7.0};
    }

    Earnings War() const {
        const Kharu::Rules& rules = WarRulesOf(realm_);
        return Match(realm_.tables.Get<EventRules>("war_queue").rewards,
                     rules.preparationSeconds + rules.battleSeconds);
    }

    Earnings Battlefield() const {
        const auto& rules = realm_.tables.Get<BattlefieldRules>("battlefield");
        return Match(realm_.tables.Get<EventRules>("battlefield_queue").rewards,
                     rules.prepareSeconds + rules.battleSeconds) *
               kBattlefieldsAnHour;
    }

    /// As many as are rewarded.
    Earnings ChestMatches() const {
        const auto& rules = realm_.tables.Get<PartyRules>("party");
        const ChestMatchRules& match = RoomRulesOf(realm_).chestMatch;
        // Two rounds, each with its preparation, and one change of sides between them: 30 and 120
        // seconds with a swap of 20 make 2 * 150 + 20 = 320.
        return Match(rules, 2 * (match.prepareSeconds + match.roundSeconds) + match.swapSeconds) *
               rules.rewardedMatches;
    }

private:
    /// Half of all matches are won. They last as long as they can.
    template <class Rewards>
    static Earnings Match(const Rewards& rewards, double seconds) {
        // Adds one win and one loss and halves the sum. The time is in both, so a match of 600
        // seconds gives 10 + 10 minutes and comes out as 10 again.
        Earnings both;
        for (const Reward& reward : {rewards.win, rewards.loss}) {
            both = both + Earnings{.minutes = seconds / 60.0,
                                   .goods = 1.0 * reward.goods.gold + reward.goods.elixir,
                                   .silver = 1.0 * reward.silver,
                                   .xp = 1.0 * reward.xp};
        }
        return both * 0.5;
    }

    Earnings RaidOnBot(AccountId bot) const {
        const std::vector<Data::Unit> troops = TroopsOf(realm_, player_);
        const Data::OpponentData town = OpponentFor(realm_, bot, Data::BattleType::normal);
        // A real battle is fought with the rules of the game, so loot and stars follow from the
        // town's layout and the troops and not from an estimate.
        Fight fight(BlankReport(player_, RaidOn(realm_, player_, town)), {.troops = troops});
        StormWithAll(fight);
        const Goods loot = fight.Looted();
        const HeroRules& rules = HeroRulesOf(realm_);
        const int stars = fight.Field().stars();
        // The army and the search are paid whatever the outcome, so a poor raid can lose goods.
        // Finds need at least one star, and experience grows with each.
        return {
            .minutes = 60.0 / kRaidsAnHour,
            .goods = loot.gold + loot.elixir - CostOf(troops) - Data::GetBattleSearchCost(hall_),
            .silver = stars > 0 ? WorthOf(rules.raidDrops) : 0.0,
            .xp = 1.0 * rules.raidXpPerStar * stars};
    }

    // The price of training every troop anew at its level, with gold and elixir added up as one.
    double CostOf(const std::vector<Data::Unit>& troops) const {
        double cost = 0.0;
        for (const Data::Unit& troop : troops) {
            const Data::ServerUnit row = TroopRow(realm_, troop.id, troop.level);
            cost += row.requiredGold + row.requiredElixir;
        }
        return cost;
    }

    // The mean worth of a list of finds: chance times shop price, added up. A chance of 0.1 at 500
    // and one of 0.02 at 1000 give 50 + 20 = 70. A find with a tier is priced by the tier, any
    // other by its own key.
    double WorthOf(const std::vector<Drop>& drops) const {
        double worth = 0.0;
        for (const Drop& drop : drops) {
            if (drop.manual) {
                continue;  // for the hero, not for the shop
            }
            worth += drop.chance * (drop.tier.empty() ? ItemKindOf(realm_, drop.key).price
                                                      : TierOf(realm_, drop.tier).price);
        }
        return worth;
    }

    /// The highest that the hero is strong enough for, from 0.
    std::size_t Floor() const {
        // With floors of strength 10, 20 and 30 a hero of 20 gets index 1: the search stops at the
        // first stronger floor, and one is taken off. The floors must be sorted by strength, and
        // the first must not ask for more than the hero has, or the index would wrap around.
        const int strength = StrengthOf(UnitOf(LoadHero(realm_, player_)));
        const std::vector<TowerFloor>& floors = realm_.tables.Get<TowerRules>("tower").floors;
        return std::ranges::upper_bound(floors, strength, {}, &TowerFloor::strength) -
               floors.begin() - 1;
    }

    const TowerFloorPlan& FloorPlan() const {
        // The index comes from the other table, so both must list the same floors in the same
        // order.
        return realm_.tables.Get<TowerFightRules>("floors").floors.at(Floor());
    }

    // Declared in the order in which the constructor needs them: the account is created in the
    // realm.
    Realm& realm_;
    AccountId player_;
    int hall_;
};

using Way = std::pair<const char*, Earnings (Hour::*)() const>;
// The order is that of the printed rows, and ExpectBalance finds the name of a result by its place
// here.
constexpr Way kWays[] = {{"raids", &Hour::Raids},
                         {"strongholds", &Hour::Strongholds},
                         {"mines", &Hour::Mines},
                         {"all wild trees, once", &Hour::Trees},
                         {"the tower, fighting", &Hour::Tower},
                         {"the tower, idling", &Hour::Idling},
                         {"bandits", &Hour::Bandits},
                         {"the day's quests", &Hour::Quests},
                         {"the market", &Hour::Market},
                         {"the clan", &Hour::Clan},
                         {"a war of ten", &Hour::War},
                         {"the battlefield", &Hour::Battlefield},
                         {"3v3", &Hour::ChestMatches}};

/// What needs no time of its own counts as a minute's work.
double InAMinute(const Earnings& way, double Earnings::* kind) {
    // Keeps ways of little or no time from being divided by almost nothing: idling has 0 minutes,
    // so its whole hour counts as the work of one.
    return way.*kind / std::max(way.minutes, 1.0);
}

/// Of the ways that keep a player busy.
double BestInAMinute(const std::vector<Earnings>& ways, double Earnings::* kind) {
    // Ways under 4 minutes do not set the mark. The market with its 3 is left out, while the
    // quests with 5 and the clan with 8 take part.
    constexpr double kBusy = 4.0;
    double best = 0.0;
    for (const Earnings& way : ways) {
        best = std::max(best, way.minutes < kBusy ? 0.0 : InAMinute(way, kind));
    }
    return best;
}

std::string TextOf(const Earnings& way) {
    std::vector<std::string> parts;
    for (const auto& [kind, name] : kKinds) {
        // Anything below 1 is left out, which also hides a loss of goods.
        if (way.*kind >= 1.0) {
            parts.push_back(fmt::format("{} {}", Grouped(RoundToInt(way.*kind)), name));
        }
    }
    return Strings::Join(parts, ", ");
}

// Expects of each way that it is worth doing for some yield and does not lead in more than two of
// the four.
void ExpectBalance(const std::vector<Earnings>& ways) {
    for (std::size_t i = 0; i < ways.size(); ++i) {
        int bestAt = 0;
        bool isWorthwhile = false;
        for (const auto& [kind, name] : kKinds) {
            const double best = BestInAMinute(ways, kind);
            const double own = InAMinute(ways[i], kind);
            // A quarter of the best is enough, in a single yield: against a best of 40 a minute,
            // 10 will do. The test for more than 0 matters where the best is 0, which every way
            // would otherwise reach.
            isWorthwhile = isWorthwhile || (own > 0.0 && own >= 0.25 * best);
            // A short way does not set the mark but can pass it, and then counts as leading too.
            bestAt += own > 0.0 && own >= best ? 1 : 0;
        }
        EXPECT_TRUE(isWorthwhile) << kWays[i].first;
        EXPECT_LE(bestAt, 2) << kWays[i].first;
    }
}

TEST(Earnings, NoWayBeatsAllOthersAndNoneIsPointless) {
    // The keys are compared as pointers and not as text. This works because both loops below take
    // the names from kWays.
    std::map<const char*, std::string> rows;
    Testing::TestServer server({.seeds = {"bots"}});
    server.Do([&](Realm& realm) {
        for (const int hall : {1, 3, 6}) {
            SCOPED_TRACE(hall);
            // A new player for each hall, in the same realm as the ones before.
            const Hour hour(realm, hall);
            std::vector<Earnings> ways;
            for (const auto& [name, reckon] : kWays) {
                ways.push_back((hour.*reckon)());
                // Each hall adds one column to every row, so the columns follow the order of the
                // halls above.
                rows[name] += fmt::format(" {} |", TextOf(ways.back()));
            }
            ExpectBalance(ways);
        }
    });
    // Goes through kWays again because the map is sorted by address, which says nothing about the
    // order wanted.
    for (const auto& [name, reckon] : kWays) {
        std::puts(fmt::format("| {} |{}", name, rows[name]).c_str());
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
