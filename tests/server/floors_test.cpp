// Fights on the tower's floors, with a hero who attacks whatever is nearest.
#include <gtest/gtest.h>

#include "core/random.hpp"
#include "data/hero_state.hpp"
#include "net/wire/rooms/requests.hpp"
#include "server/floors/floor_fight.hpp"
#include "server/hero/fighter.hpp"
#include "server/hero/health.hpp"
#include "server/hero/luck.hpp"
#include "server/hero/seeds.hpp"
#include "server/rooms/identity.hpp"
#include "server/rooms/rooms.hpp"
#include "server/town/plans.hpp"
#include "server/town/storage.hpp"
#include "sim/rooms/mp_core.hpp"
#include "sim/rooms/self_help.hpp"
#include "tests/support/server/distant_player.hpp"
#include "tests/support/server/hero_player.hpp"
#include "tests/support/server/room_guest.hpp"
#include "tests/support/server/server_process.hpp"
#include "tests/support/server/test_client.hpp"

namespace Orvessa::Keepwright::Server {
using namespace ZarnMpCore;
namespace {

// The link's number has to be the same when the hero joins and when a test reports the link as
// lost.
constexpr int kPeer = 77;

/// A visit of one account, tick by tick.
class Visit {
public:
    // Builds the room without any network: the factory registered as "ttt" makes the mode for this
    // account and floor. The seed is fixed so that runs can be compared, and the 60 seconds of
    // grace matter to the test of the lost link. The account is expected first and then joins with
    // its own strength.
    Visit(Realm& realm, AccountId account, int floor)
        : realm_(realm),
          account_(account),
          room_(realm.State<RoomModes>().byName.at("ttt")(realm, KeyOf(account, floor)),
                {.seed = 5, .graceTicks = ToTicks(60.0)}) {
        room_.Expect(realm, account);
        room_.Join(IdentityOf(realm, account, HeroStrength::Own), kPeer);
    }

    // Floor 1 and account 42 give the instance "ttt1_42". A client asks for the same room with the
    // text "ttt1_42@ttt".
    static RoomKey KeyOf(AccountId account, int floor) {
        return {
            .instance = fmt::format("ttt{}_{}", floor, account), .mode = "ttt", .inWorld = true};
    }

    // Moves the room on by one step: one input goes in, the room advances, its deeds are carried
    // out, and then the tail is read. Without an argument the hero presses nothing.
    void Tick(Input input = {}) {
        room_.SeatOf(account_)->inputs.Take(
            {.seq = ++seq_, .dx = input.dx, .dz = input.dz, .btn = input.btn});
        room_.Advance();
        // Advancing only collects the deeds. They change the realm here, so a test that skipped
        // this loop would find none of their effects in storage.
        for (const auto& deed : room_.TakeDeeds()) {
            deed(realm_);
        }
        // The cast to a reference throws if the room's mode is not a floor fight, so a wrong mode
        // cannot pass unnoticed.
        tail = dynamic_cast<const FloorFight&>(room_.Mode()).Tail();
        for (const TowerEvent& event : tail.events) {
            // The counts add up over the whole visit unless a test clears them, while the other
            // map keeps just the newest event of each kind. Two hits for 10 and 12 leave a count
            // of 2 and the event with 12.
            ++events[event.kind];
            last[event.kind] = event;
            if (event.kind == TowerCodes::MONSTER_DIED) {
                // Its client buries only monsters that it still knows.
                const auto dead = std::ranges::find(tail.monsters, event.id, &TowerMonster::id);
                EXPECT_TRUE(dead != tail.monsters.end() && dead->health == 0);
            }
        }
        found.insert(found.end(), tail.loot.begin(), tail.loot.end());
    }

    /// Fights by itself, as the button for it does, until the floor ends or so long.
    void Attack(double seconds) {
        // The phase is checked before each tick, so a floor that has ended gets no more input. A
        // later call goes on with the same fight: 120 seconds and then 180 make a visit of 300.
        for (int i = 0; i < ToTicks(seconds) && tail.state.tttPhase != TowerCodes::ENDED; ++i) {
            Input input = Chase();
            // A skill is added just when the chase already presses something, so none is spent
            // while the hero is still walking.
            if (input.btn != 0) {
                input.btn |= ReadySkill();
            }
            Tick(input);
        }
    }

    /// What a player does who attacks by himself.
    Input Chase() const {
        return Testing::AttackNearest(tail, Hero().Place(), room_.TheField().Grid());
    }

    // The command is answered in the events of a tick, so one idle tick follows at once and the
    // answer can then be read from the newest events.
    void Buy(TowerCodes::Command what) {
        room_.Command(*room_.SeatOf(account_), {.operation = what});
        Tick();
    }

    const RoomHero& Hero() const { return room_.TheField().heroes.front(); }
    Room& TheRoom() { return room_; }

    TowerTail tail;
    std::map<int, int> events;
    std::map<int, TowerEvent> last;
    std::vector<TowerLoot> found;

private:
    /// Skills that help the hero wait until he needs them.
    std::uint8_t ReadySkill() const {
        // Health is given as a share of the full amount, so 1 means unhurt.
        const MpSelf self{.health = static_cast<float>(Hero().health) / HP, .isEngaged = true};
        // The lowest slot that is ready wins. A skill that helps is passed over while it is not
        // worth casting, so it does not block the attacks in the slots after it. If nothing fits,
        // 0 adds no button.
        for (int slot = 0; slot < Hero().who.KnownSkills(); ++slot) {
            const RoomSkill& skill = Hero().who.skills[slot];
            if (Cd(Hero().mover, slot) == 0 &&
                (!skill.Helps() || IsWorthCastingOnSelf(self, skill.cast))) {
                return Button::Skill(slot);
            }
        }
        return 0;
    }

    Realm& realm_;
    AccountId account_;
    Room room_;
    // Raised before use, so the first input carries 1 and each tick sends a higher number than the
    // one before.
    int seq_ = 0;
};

class TowerFloors : public testing::Test {
protected:
    /// Visits a floor on the server's thread.
    void Go(int floor, const std::function<void(Realm&, Visit&)>& play) {
        // The tests read their captured variables right after this returns, so the work has to be
        // finished by then. Luck is set anew for each visit, which makes its draws independent of
        // earlier visits. The visit ends with the call, and what a later one finds comes from the
        // realm.
        server.Do([&](Realm& realm) {
            LuckOf(realm) = Random(3);
            Visit visit(realm, player.Account(), floor);
            play(realm, visit);
        });
    }

    // Uses up the account's time second by second until free and paid time together come to 3.
    void LeaveThreeSeconds() {
        server.Do([&](Realm& realm) {
            Idling time(realm, player.Account());
            while (time.TimeToPlay().free + time.TimeToPlay().paid > 3) {
                // While any free time is left, the paid hour has to be whole. Spending a paid
                // second too early would show here as 3599 beside free time that is not 0.
                EXPECT_TRUE(time.TimeToPlay().free == 0 || time.TimeToPlay().paid == 3600);
                time.SpendTimeToPlay();
            }
        });
    }

    // The player is made from the server, so the server has to be declared first. It is then also
    // destroyed last.
    Testing::TestServer server;
    Testing::HeroPlayer player{server};
};

TEST_F(TowerFloors, ANewcomerWhoAttacksByItselfLivesOnTheFirstAndEarnsTheTask) {
    // Taken before the visit, so that the differences below are what the floor has given.
    const ZarnState before = player.State();
    Go(1, [](Realm&, Visit& visit) {
        visit.Attack(120);
        EXPECT_GT(visit.tail.state.tttKills, 22);
        visit.Attack(180);
        EXPECT_NE(visit.tail.state.tttPhase, TowerCodes::ENDED);
        EXPECT_EQ(visit.events[TowerCodes::HERO_DOWN], 0);
    });
    const ZarnState after = player.State();
    EXPECT_TRUE(after.newbieTttDone);
    EXPECT_GT(after.silver, before.silver);
    EXPECT_GT(after.items.size(), before.items.size());
    server.Do([&](Realm& realm) {
        const ZarnTowerState today = Idling(realm, player.Account()).State();
        // The day's tally is compared with the purse itself, so silver that is paid but not
        // counted, or counted but not paid, fails here.
        EXPECT_EQ(today.silverToday, after.silver - before.silver);
        EXPECT_GT(today.xpToday, 0);
    });
}

// Three visits build on each other. The newcomer is refused on floor 10, the same hero at level 60
// is let in and falls, and the injury from that fall then closes even floor 1 to him.
TEST_F(TowerFloors, AHeroWhoIsTooWeakForAFloorIsSentHomeAndALittleStrongerOneFalls) {
    const auto climb = [](Visit& visit) {
        visit.Attack(300);
        EXPECT_EQ(visit.tail.state.tttPhase, TowerCodes::ENDED);
    };
    Go(10, [&](Realm&, Visit& visit) {
        climb(visit);
        // Here -1 goes with a refusal for weakness. The countdown of a floor whose time runs out
        // gives a number above 0 in the same place.
        EXPECT_EQ(visit.last[TowerCodes::REFUSED].c, -1);
        EXPECT_EQ(visit.last[TowerCodes::REFUSED].b, 2800) << "what the floor asks for";
        EXPECT_EQ(visit.last[TowerCodes::OVER].b, TowerCodes::WEAK);
    });
    player.ArrangeHero([](Hero& hero) { hero.level = 60; });
    Go(10, [&](Realm&, Visit& visit) {
        climb(visit);
        EXPECT_EQ(visit.last[TowerCodes::HERO_DOWN].b, TowerCodes::LAST_REVIVAL);
        EXPECT_EQ(visit.last[TowerCodes::OVER].b, TowerCodes::HERO_FELL);
    });
    // The fall has outlived its visit as time still to be spent healing, and this is what ends the
    // next visit on its first tick.
    EXPECT_GT(player.State().heroKoSec, 0);
    Go(1, [](Realm&, Visit& visit) {
        visit.Tick();
        EXPECT_EQ(visit.last[TowerCodes::OVER].b, TowerCodes::HEALING);
    });
}

/// As strong as the floor asks, with the skills of his level.
void GrowFor(Realm& realm, AccountId account, std::string_view route, int strength) {
    // Loads the hero afresh at each call, because the edits below go to storage and a copy kept
    // from before would never change.
    const auto isEnough = [&] { return StrengthOf(UnitOf(LoadHero(realm, account))) >= strength; };
    constexpr int kHighestHall = 15;
    // The first round runs even for a hero who is strong enough already, so that he gets the
    // route. Each further hall rebuilds the town and grows the hero again, and after hall 15 the
    // search gives up with an exception rather than running on.
    for (int hall = 1; hall == 1 || !isEnough(); ++hall) {
        if (hall > kHighestHall) {
            throw std::invalid_argument(fmt::format("{} never reaches {}", route, strength));
        }
        EditTown(realm, account, [hall](Town& town) { LayOutGrownTown(town, hall); });
        GrowHero(realm, account, route);
    }
    // Growing by whole halls can overshoot, so levels are taken off until the hero is just too
    // weak, and one is given back below. If level 40 is enough and 39 is not, the loop stops at 39
    // and he ends at 40.
    while (isEnough()) {
        EditHero(realm, account, [](Hero& hero) { --hero.level; });
    }
    EditHero(realm, account, [](Hero& hero) {
        ++hero.level;
        for (const std::string& id : hero.loadout.active) {
            // Entries of the loadout for which no skill is found are passed over.
            if (const Skill* skill = FindSkill(hero.realm, id)) {
                // Follows the final level, since the lost one has been given back by now. Level 60
                // gives 1 + 60 / 8 = 8, as the division drops the rest.
                hero.SetLevel(*skill, 1 + hero.level / 8);
            }
        }
    });
}

TEST_F(TowerFloors, AHeroOfAFloorsStrengthHoldsOutForTenMinutes) {
    // The first entry names the tuple, and the entries in plain braces take their type from it.
    // The strength for floor 10 is the 2800 that its refusal asks for.
    for (const auto& [floor, strength, route] :
         {std::tuple(3, 650, "SECT_12_R2"), {6, 1050, "SECT_08_R1"}, {10, 2800, "SECT_03_R1"}}) {
        // A new hero for each floor, so that no injury, spent time or route is carried over from
        // the last one.
        Testing::HeroPlayer climber{server};
        server.Do([&](Realm& realm) {
            GrowFor(realm, climber.Account(), route, strength);
            Provisions{.potions = 3}.Store(realm, climber.Account());
            LuckOf(realm) = Random(3);
            Visit visit(realm, climber.Account(), floor);
            visit.Attack(600);
            // More than 220 kills in 600 seconds is about one every 2.7 seconds, so a hero who
            // merely survives does not pass.
            EXPECT_GT(visit.tail.state.tttKills, 220) << floor;
            EXPECT_LE(visit.events[TowerCodes::HERO_DOWN], 2) << floor;  // one fall, one revival
        });
    }
}

TEST_F(TowerFloors, ASkillDoesWhatItsCardSays) {
    server.Do([&](Realm& realm) { GrowFor(realm, player.Account(), "SECT_06_R2", 950); });
    // Read after the hero has grown, so that damage and slots are those he fights with.
    const ZarnState state = player.State();
    Go(5, [&](Realm&, Visit& visit) {
        const auto wait = [&visit] {
            for (int i = 0; i < 12; ++i) {
                visit.Tick();
            }
        };
        // Waits on both sides of the press, with the counts cleared in between, so that they
        // belong to this skill alone. The newest events are not cleared, so a count has to show
        // that a kind has happened before its values mean anything.
        const auto press = [&](int slot) {
            wait();  // the last blow has landed
            visit.events.clear();
            visit.Tick({.btn = Button::Skill(slot)});
            wait();
        };
        // Chases until the hero has lost some health, which shows that monsters have reached him
        // and a blow can land.
        while (visit.tail.state.tttPhase != TowerCodes::FIGHTING || visit.Hero().health == HP) {
            visit.Tick(visit.Chase());
        }
        const Data::ZarnHeroSlot& strike = state.hero->zarnSlots.at(0);
        press(0);
        ASSERT_GT(visit.events[TowerCodes::MONSTER_HIT] + visit.events[TowerCodes::MONSTER_CRIT],
                  0);
        // The card's damage times the slot's factor, give or take 1 for rounding. With 100 damage
        // and a factor of 2 a usual hit is 200 and a critical one 300.
        const int usual = RoundToInt(state.hero->damage * strike.mult);
        // At least one of the two kinds has occurred, so without a usual hit there was a critical
        // one.
        const bool isCrit = visit.events[TowerCodes::MONSTER_HIT] == 0;
        EXPECT_NEAR(visit.last[isCrit ? TowerCodes::MONSTER_CRIT : TowerCodes::MONSTER_HIT].c,
                    isCrit ? 1.5 * usual : usual, 1);
        // Makes sure that the skill slows at all. With a duration of 0 the two checks below would
        // have nothing to show.
        ASSERT_GT(strike.slowSec, 0.0f);
        EXPECT_EQ(visit.last[TowerCodes::MONSTER_STATUS].b, MpCodes::ST_SLOW);
        EXPECT_EQ(visit.last[TowerCodes::MONSTER_STATUS].c, ToTicks(strike.slowSec));

        const Data::ZarnHeroSlot& shield = state.hero->zarnSlots.at(1);
        ASSERT_GT(shield.shieldPct, 0.0f);
        press(1);
        EXPECT_EQ(visit.events[TowerCodes::MONSTER_HIT], 0);
        // The 12 idle ticks after the press have already run off the cooldown, so it is a little
        // shorter than the card says. One of 200 ticks may read about 188, which the margin of 15
        // allows.
        EXPECT_NEAR(Cd(visit.Hero().mover, 1), ToTicks(shield.cooldown), 15);
        EXPECT_GT(visit.Hero().help.shield, 0.1f);
    });
}

TEST_F(TowerFloors, AurasThatPoisonHarmWhoStandsNear) {
    // A hero who stands still, in the middle of what he has drawn to himself.
    const auto stand = [this](std::string_view route) {
        Testing::HeroPlayer climber{server};
        std::map<int, int> events;
        server.Do([&](Realm& realm) {
            GrowFor(realm, climber.Account(), route, 2000);
            LuckOf(realm) = Random(3);
            Visit visit(realm, climber.Account(), 5);
            // The hero first has to draw monsters to himself, and his first loss of health shows
            // that they are near.
            while (visit.tail.state.tttPhase != TowerCodes::FIGHTING || visit.Hero().health == HP) {
                visit.Tick(visit.Chase());
            }
            // The hero presses nothing for six seconds. The first one is thrown away with the
            // blows still under way, so the hits counted come from the last five and are not from
            // his own attacks.
            for (int tick = 0; tick < ToTicks(6.0); ++tick) {
                if (tick == ToTicks(1.0)) {
                    visit.events.clear();  // his last blow has landed
                }
                visit.Tick();
            }
            events = visit.events;
        });
        return events;
    };
    EXPECT_GT(stand("SECT_05_R1")[TowerCodes::MONSTER_HIT], 2);
    EXPECT_EQ(stand("SECT_08_R1")[TowerCodes::MONSTER_HIT], 0) << "his aura gives strength";
}

TEST_F(TowerFloors, FreeTimeGoesBeforePaidTimeAndTheLastSecondBeginsACountdown) {
    LeaveThreeSeconds();
    Go(1, [](Realm&, Visit& visit) {
        // Eight seconds outlast the three that are left, so the fight is now in its countdown.
        // Paid time is 0 as well, since both kinds were used up.
        visit.Attack(8);
        EXPECT_EQ(visit.tail.state.tttPhase, TowerCodes::COUNTDOWN);
        EXPECT_EQ(visit.tail.state.tttPaid, 0);
        EXPECT_GT(visit.last[TowerCodes::REFUSED].c, 0);
        visit.Attack(12);
        EXPECT_EQ(visit.last[TowerCodes::OVER].b, TowerCodes::TIME_IS_UP);
    });
    Go(1, [](Realm&, Visit& visit) {
        // With no time left, a new visit is over on its first tick and gets no countdown of its
        // own.
        visit.Tick();
        EXPECT_EQ(visit.tail.state.tttPhase, TowerCodes::ENDED);
        EXPECT_TRUE(visit.last.contains(TowerCodes::REFUSED)) << "which tells of the token";
    });
    server.SkipSeconds(24 * 3600);
    Go(1, [](Realm&, Visit& visit) {
        visit.Tick();
        // A day later the free two hours are back, and a single tick has not yet cost a second of
        // them.
        EXPECT_EQ(visit.tail.state.tttFree, 7200);
    });
}

TEST_F(TowerFloors, TimeBoughtDuringTheCountdownLetsTheFightGoOn) {
    LeaveThreeSeconds();
    Go(1, [this](Realm& realm, Visit& visit) {
        visit.Attack(8);
        ASSERT_EQ(visit.tail.state.tttPhase, TowerCodes::COUNTDOWN);
        // The token is added in the realm while the room is running, so the room has to notice it
        // by itself. Without it, the next 12 seconds would end the visit, as the test before this
        // one shows.
        Idling(realm, player.Account()).AddToken();
        visit.Attack(12);
        EXPECT_EQ(visit.tail.state.tttPhase, TowerCodes::FIGHTING);
        EXPECT_EQ(visit.events[TowerCodes::TIME_ADDED], 1);
    });
}

TEST_F(TowerFloors, TheApothecarySellsToHeroesWhoStandNearAndCanPay) {
    // Seven silver pays for exactly one potion and one mana. The third purchase therefore fails,
    // and the purse is empty after the visit.
    player.ArrangeHero([](Hero& hero) { hero.silver = 7; });
    int potions = 0;
    Go(1, [&](Realm&, Visit& visit) {
        visit.Tick();
        potions = visit.tail.state.tttPot;
        const auto buy = [&](TowerCodes::Command what) {
            visit.Buy(what);
            // Each purchase replaces the newest answer. If none ever came, the lookup throws
            // instead of giving a false result.
            return visit.last.at(TowerCodes::BOUGHT).c;
        };
        EXPECT_EQ(buy(TowerCodes::CMD_BUY_POTION), TowerCodes::DONE);
        EXPECT_EQ(buy(TowerCodes::CMD_BUY_MANA), TowerCodes::DONE);
        const MpPoint centre = visit.Hero().Place();
        // Walks until the hero is 5.2 from where he began, for ten seconds at most, so that an
        // obstacle cannot hold the test up for ever.
        for (int i = 0; i < ToTicks(10.0) && Distance(visit.Hero().Place(), centre) < 5.2f; ++i) {
            visit.Tick(PushStick({0.48f, 0.87f}));
        }
        // Being told that he is too poor proves that he is still near enough. A few steps later
        // the same empty purse gets the other answer, so distance is judged before money.
        EXPECT_EQ(buy(TowerCodes::CMD_BUY_POTION), TowerCodes::TOO_POOR) << "behind him";
        for (int i = 0; i < ToTicks(2.0); ++i) {
            visit.Tick(PushStick({1.0f, 0.0f}));
        }
        EXPECT_EQ(buy(TowerCodes::CMD_BUY_POTION), TowerCodes::TOO_FAR);
    });
    EXPECT_EQ(player.State().silver, 0);
    Go(2, [&](Realm&, Visit& visit) {
        visit.Tick();
        // The potion bought on floor 1 is still there on another floor, so it was stored and did
        // not end with the visit.
        EXPECT_EQ(visit.tail.state.tttPot, potions + 1);
    });
}

TEST_F(TowerFloors, TheApothecaryServesAHeroWhoWaitsToStandUp) {
    player.ArrangeHero([](Hero& hero) { hero.level = 60; });
    Go(10, [&](Realm&, Visit& visit) {
        // The hero stands idle until the monsters fell him, for two minutes at most. The assertion
        // after the loop tells a fall from a timeout.
        for (int i = 0; i < ToTicks(120.0) && !visit.Hero().IsDown(); ++i) {
            visit.Tick();
        }
        ASSERT_TRUE(visit.Hero().IsDown());
        visit.Buy(TowerCodes::CMD_BUY_POTION);
        // Any answer but this one will do, since the test does not arrange for him to have the
        // money.
        EXPECT_NE(visit.last.at(TowerCodes::BOUGHT).c, TowerCodes::TOO_FAR);
    });
}

TEST_F(TowerFloors, ManaIsDrunkByAHurtHeroWhoseSkillsAreSpent) {
    // Stores three bottles, fights for a minute and gives how many are gone. If one is left, the
    // result is 2.
    const auto drunk = [this](int floor) {
        constexpr int kBottles = 3;
        server.Do(
            [&](Realm& realm) { Provisions{.mana = kBottles}.Store(realm, player.Account()); });
        int left = 0;
        Go(floor, [&](Realm&, Visit& visit) {
            for (int i = 0; i < ToTicks(60.0); ++i) {
                // Every skill as soon as it is ready.
                Input input = visit.Chase();
                // Goes through the slots in turn, one each tick, whether the skill is needed or
                // not. The usual attack would hold helping skills back, and they might then never
                // be spent.
                input.btn |= Button::Skill(i % kSlots);
                visit.Tick(input);
            }
            left = visit.tail.state.tttMana;
        });
        return kBottles - left;
    };
    EXPECT_EQ(drunk(1), 0) << "nothing hurts him there";
    EXPECT_GT(drunk(3), 0) << "with a single skill";
    player.Grow(3);
    server.Do([&](Realm& realm) { GrowHero(realm, player.Account(), "SECT_01_R1"); });
    EXPECT_GT(drunk(8), 0);
}

TEST_F(TowerFloors, ABossWhoseDeathCallsForTheNextHasASuccessor) {
    server.Do([](Realm& realm) {
        const auto& rules = realm.tables.Get<TowerFightRules>("floors");
        Monsters monsters(rules, rules.floors.front(), /*strength=*/100);
        // No arena and no room are needed here, as the test calls the monsters' own methods
        // directly.
        Field field(std::nullopt, /*seed=*/1);
        const RoomHero& hero = field.Add({}, 0);
        const auto bosses = [&] {
            return std::ranges::count_if(monsters.All(), [](const Monster& monster) {
                return monster.isBoss && monster.Lives();
            });
        };
        // Asked twice on purpose: while the first boss lives, a second call must not bring
        // another.
        monsters.Replace(field, hero, /*bossIsDue=*/true);
        monsters.Replace(field, hero, /*bossIsDue=*/true);
        ASSERT_EQ(bosses(), 1) << "one at a time";
        const auto boss = std::ranges::find_if(monsters.All(), &Monster::isBoss);
        // Monsters are looked up by a code that is their id raised by a fixed first code, so the
        // bare id would not do. Setting health to 0 fells the boss without a fight.
        monsters.Find(Monster::kFirstCode + boss->id)->health = 0.0f;
        monsters.Replace(field, hero, /*bossIsDue=*/true);
        EXPECT_EQ(bosses(), 1);
    });
}

TEST_F(TowerFloors, NoMonsterAppearsInAnObstacle) {
    Go(1, [](Realm& realm, Visit& visit) {
        const auto& rules = realm.tables.Get<TowerFightRules>("floors");
        Monsters monsters(rules, rules.floors.front(), /*strength=*/100);
        // Takes the arena of a real floor, obstacles included, but a field of its own, so the
        // visit's fight does not disturb the count.
        Field field(visit.TheRoom().TheField().arena, /*seed=*/1);
        RoomHero& hero = field.Add({}, 0);
        int inObstacles = 0;
        for (int kills = 0; kills < 1000; ++kills) {
            const int newest = monsters.All().empty() ? 0 : monsters.All().back().id;
            // One call need not bring a monster, so it is repeated until the last entry has a new
            // id. An empty list counts as id 0.
            while (monsters.All().empty() || monsters.All().back().id == newest) {
                monsters.Replace(field, hero, /*bossIsDue=*/false);
            }
            const Monster& next = monsters.All().back();
            inObstacles += field.Grid()->Hit(next.place, 1) ? 1 : 0;
            // The hero goes where he fells it.
            hero.mover.x = next.place.x;
            hero.mover.z = next.place.z;
            // Felled before the next round, so that the living do not pile up and there is room
            // for another monster.
            monsters.Find(Monster::kFirstCode + next.id)->health = 0.0f;
        }
        EXPECT_EQ(inObstacles, 0);
    });
}

TEST_F(TowerFloors, ABossLeavesSomethingWithoutLuck) {
    // With a chance of 0 no try can succeed by luck, so an item can come only from the certainty
    // set below. Both drops are the same, so it does not matter which is given.
    const Drop iron{.key = "ITEM_TINH_THIET_1", .chance = 0.0f};
    server.Do([&](Realm& realm) {
        Spoils spoils{.silver = 5, .drops = {iron, iron}, .tries = 4};
        // Without certainty the one entry is the 5 silver. With it there are two, the silver first
        // and the item last.
        EXPECT_EQ(GiveSpoils(realm, player.Account(), spoils).size(), 1u);
        spoils.isCertain = true;
        const std::vector<TowerLoot> loot = GiveSpoils(realm, player.Account(), spoils);
        ASSERT_EQ(loot.size(), 2u);
        EXPECT_EQ(loot.back().item, iron.key);
    });
}

TEST_F(TowerFloors, WhatFindsNoPlaceAmongTwoHundredWaitingThingsIsSold) {
    constexpr int kWaiting = 200;
    const Spoils spoils{.silver = 5, .drops = {{.key = "ITEM_TINH_THIET_2", .chance = 1.0f}}};
    server.Do([&](Realm& realm) {
        const auto fill = [&](int waiting) {
            EditHero(realm, player.Account(), [waiting](Hero& hero) {
                // Goes by the number of waiting things and not by the number given, so helmets
                // that find a place elsewhere do not spoil the count.
                while (Count(hero.waiting) < waiting) {
                    hero.Give("ITEM_HELM_T1");
                }
            });
        };
        // Entry 0 is the silver, so the item, or what it was sold for, is entry 1. It is returned
        // as a copy because the list is gone when the call ends.
        const auto find = [&] { return GiveSpoils(realm, player.Account(), spoils).at(1); };
        // Leaves one place free: 199 wait, the first find becomes the 200th, and the second has
        // nowhere to go.
        fill(kWaiting - 1);
        EXPECT_EQ(find().amount, TowerCodes::kWaits);
        const Hero before = LoadHero(realm, player.Account());
        const TowerLoot sold = find();
        EXPECT_EQ(sold.type, TowerCodes::SILVER);
        EXPECT_EQ(sold.amount, 20);
        const Hero after = LoadHero(realm, player.Account());
        // The find itself brings 5 and the sale 20, so the purse grows by 25. The earlier state
        // was loaded after the first find, so that one is not counted.
        EXPECT_EQ(after.silver, before.silver + 5 + 20);
        EXPECT_EQ(after.waiting, before.waiting) << "nothing that waits is ever sold";
    });
}

TEST_F(TowerFloors, TheFightWaitsForALostLink) {
    Go(1, [](Realm&, Visit& visit) {
        visit.Attack(10);
        // A copy, since each tick replaces the visit's tail.
        const TowerTail before = visit.tail;
        visit.TheRoom().LinkLost(kPeer);
        // Thirty seconds lie within the 60 of grace, so the room still holds the seat. Inputs keep
        // coming in, so a fight that stands still has been halted and is not just short of orders.
        visit.Attack(30);
        EXPECT_EQ(visit.tail.state.tttFree, before.state.tttFree);
        EXPECT_EQ(visit.tail.state.tttKills, before.state.tttKills);
        EXPECT_EQ(visit.tail.monsters.front().x, before.monsters.front().x);
    });
}

TEST_F(TowerFloors, OnlyThePlayerOfAKeyGetsIn) {
    const AccountId own = player.Account();
    const auto join = [&](const std::string& key, std::string_view place = "world") {
        return Testing::JoinRoom(player, key, place).room;
    };
    for (const std::string& key :
         {fmt::format("ttt0_{}@ttt", own), fmt::format("ttt11_{}@ttt", own),
          fmt::format("ttt1_{}@ttt", own + 1), fmt::format("ttt1_{}x@ttt", own),
          std::string("ttt1@ttt"), std::string("ttt99999999999999_1@ttt")}) {
        EXPECT_EQ(join(key), 0) << key;
    }
    EXPECT_EQ(join(fmt::format("ttt1_{}@ttt", own), "lab"), 0);
    // The same player and key get in once the place is right, so the refusals above come from what
    // was wrong with each request.
    EXPECT_GT(join(fmt::format("ttt1_{}@ttt", own)), 0);
}

using Testing::TestClient;

/// Fights until that much silver has been shown as found, and gives how much it is.
int FindSilver(TestClient& client, int wanted) {
    int silver = 0;
    for (int seq = 1; silver < wanted; ++seq) {
        Packet snapshot = client.Receive(RequestsID::ROOM_SNAP);
        const RoomOwnState own = ReadOwnState(snapshot);
        Testing::SkipToTails(snapshot);
        EXPECT_EQ(snapshot.ReadByte(), MpCodes::TAIL_OWN_STATUS);
        ReadLayout<RoomOwnStatus>(snapshot);
        EXPECT_EQ(snapshot.ReadByte(), TowerCodes::TAIL);
        const TowerTail floor = ReadTowerTail(snapshot);
        for (const TowerLoot& loot : floor.loot) {
            silver += loot.type == TowerCodes::SILVER ? loot.amount : 0;
        }
        const ZarnMpCore::Input input = Testing::AttackNearest(floor, own.mover.Place());
        Packet message(RequestsID::ROOM_INPUT);
        WriteLayout(message,
                    RoomInput{.seq = seq, .dx = input.dx, .dz = input.dz, .btn = input.btn});
        client.SendMessage(std::move(message));
    }
    return silver;
}

TEST(TowerKill, LosesNothingThatThePlayerHasSeen) {
    Testing::ServerProcess process({"--clock-rate", "10"});
    TestClient client(process.Port());
    const Data::InitializationData account = client.SignUp();
    client.Send(RequestsID::SECTCHOOSE, "SECT_01");
    client.Receive(RequestsID::STATE);
    int silver = 0;
    for (int kill = 0; kill < 3; ++kill) {
        TestClient fighter(process.Port(), client.Device());
        ASSERT_TRUE(fighter.SignIn(account.password));
        fighter.Send(RequestsID::ROOM_JOIN, "world", "",
                     fmt::format("ttt1_{}@ttt", account.accountID), "|||", "", 0);
        // Returns as soon as a snapshot has shown the silver, and the kill follows at once. What a
        // player sees therefore has to be stored already, since the server gets no chance to save
        // on its way out.
        silver += FindSilver(fighter, 5);
        process.Kill();
        process.Start();

        TestClient later(process.Port(), client.Device());
        ASSERT_TRUE(later.SignIn(account.password));
        Packet state = later.Ask(RequestsID::STATE);
        EXPECT_GE(ReadRecord<ZarnState>(state).silver, silver);
    }
}

}  // namespace

}  // namespace Orvessa::Keepwright::Server
