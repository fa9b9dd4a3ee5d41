// The rules of the battlefield, each with only what it needs on the field.
#include <gtest/gtest.h>

#include "server/battlefield/ledger.hpp"
#include "tests/support/server/battlefield_match.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Testing::BattlefieldMatch;
using Testing::BattlefieldTables;

// Runs a match of two heroes whose field each test arranges by hand. Open comes first, as it
// builds the match and fills in the field pointer; the other helpers then write straight into the
// live state, and the ticks of Play let the rules react to it.
class BattlefieldRulesTest : public testing::Test {
protected:
    // The happens hook is what fills in field, so it is set before the heroes join and the two
    // ticks run. Opening again replaces the match but keeps the events collected so far.
    void Open(BattlefieldTables tables = BattlefieldTables::Quiet()) {
        match = std::make_unique<BattlefieldMatch>(1, std::move(tables));
        match->happens = [this](Field& open) { field = &open; };
        match->room->Join({.account = 1}, 1);
        match->room->Join({.account = 2}, 2);
        Play(2);
    }
    void Play(int ticks) {
        for (int i = 0; i < ticks; ++i) {
            match->Advance();
            // LastEvents holds just the latest tick, so it is copied after each one.
            const std::vector<BfEvent>& now = match->mode->LastEvents();
            events.insert(events.end(), now.begin(), now.end());
        }
    }
    void Command(AccountId account, BfCodes::Command operation, int value) {
        match->room->Command(*match->room->SeatOf(account),
                             {.operation = operation, .value = value});
    }

    RoomHero& Hero(int ent) { return *field->Find(ent); }
    void Put(int ent, MpPoint place) {
        Hero(ent).mover.x = place.x;
        Hero(ent).mover.z = place.z;
    }
    // Clears what an earlier swing may have left, then plays one tick past ATK_HIT_T so that the
    // blow has landed on return.
    void Attack(int ent) {
        Hero(ent).mover.atkCd = 0;
        Hero(ent).mover.lck = 0;
        Hero(ent).busyTicks = 0;
        field->Step(Hero(ent), {.btn = ZarnMpCore::Button::kAttack});
        Play(ZarnMpCore::ATK_HIT_T + 1);
    }
    Battleground& Ground() { return match->mode->Ground(); }
    // Takes the first match in list order, whatever its lane; the pair of kind and team must
    // exist.
    BfBuilding& Building(int kind, int team) {
        return *std::ranges::find_if(Ground().buildings, [&](const BfBuilding& building) {
            return building.plan.kind == kind && building.plan.team == team;
        });
    }
    // A blow on a closed building does nothing, so it is opened by hand before hero 1 takes off
    // all its remaining health.
    void Break(BfBuilding& building) {
        building.isOpen = true;
        Ground().HurtBuilding(*field, building, 1, building.health);
    }
    // Searches from the newest event back. The pointer leads into events, so it may not outlive
    // the next Play.
    const BfEvent* Last(BfCodes::Event type) const {
        const auto found = std::ranges::find(events.rbegin(), events.rend(), type, &BfEvent::type);
        return found != events.rend() ? &*found : nullptr;
    }

    std::unique_ptr<BattlefieldMatch> match;
    Field* field = nullptr;  ///< hero 1 is of team 0, and hero 2 of team 1
    std::vector<BfEvent> events;
};

TEST_F(BattlefieldRulesTest, EqualsShareTheLowerTitle) {
    BattlefieldTables tables = BattlefieldTables::Quiet();
    // One entry of 1 leaves one place for title 0. A tie gives it to nobody and both rows read 1;
    // with 5 glory against 0 the rows read 0 and 1.
    tables.rules.glory.titleRanks = {1};
    Open(tables);
    BfLedger ledger(0);
    const auto titles = [&] {
        const std::vector<BfGloryRow> board = ledger.Board(Ground(), *field);
        return std::vector<int>{board.at(0).title, board.at(1).title};
    };
    EXPECT_EQ(titles(), (std::vector{1, 1}));
    ledger.Of(2).glory = 5;
    EXPECT_EQ(titles(), (std::vector{0, 1}));
}

TEST_F(BattlefieldRulesTest, TheShopSellsOnlyAtHomeAndForSupplies) {
    Open();
    const auto buy = [&](int item) {
        // Without this Last could return the answer to an earlier purchase; an item that draws no
        // answer, such as 99, gives nullopt.
        events.clear();
        Command(1, BfCodes::CMD_BUY, item);
        Play(1);
        const BfEvent* answer = Last(BfCodes::BE_BUY);
        return answer != nullptr ? std::optional<int>(answer->value) : std::nullopt;
    };
    EXPECT_EQ(buy(BfCodes::POTION), BfCodes::TOO_POOR);
    EXPECT_EQ(buy(BfCodes::SCROLL), BfCodes::BOUGHT);
    EXPECT_EQ(buy(BfCodes::SCROLL), BfCodes::FULL);
    EXPECT_EQ(buy(99), std::nullopt);
    Put(1, {40.0f, 46.5f});
    EXPECT_EQ(buy(BfCodes::POTION), BfCodes::NOT_AT_HOME);
    EXPECT_EQ(Hero(1).mover.scr, 1);
    EXPECT_EQ(Hero(1).mover.pot, 1) << "with which everybody begins";
}

TEST_F(BattlefieldRulesTest, AStandInSpendsNothingOfAPlayer) {
    BattlefieldTables tables = BattlefieldTables::Quiet();
    // Enough to shop with, so an unchanged stock can't come from an empty purse.
    tables.rules.heroes.supplies = 1000;
    Open(tables);
    match->room->LinkLost(1);
    Hero(1).health = 10;
    const MpPoint home = Hero(1).Place();
    Play(300);
    EXPECT_TRUE(Hero(1).isBot);
    EXPECT_EQ(Hero(1).mover.scr, 0);
    EXPECT_EQ(Hero(1).mover.pot, 1);
    EXPECT_GT(Distance(Hero(1).Place(), home), 8.0f) << "weak as he is, he goes to fight";
}

TEST_F(BattlefieldRulesTest, APotionHealsAndManaHalvesTheCooldowns) {
    BattlefieldTables tables = BattlefieldTables::Quiet();
    tables.rules.heroes.supplies = 1000;
    Open(tables);
    Command(1, BfCodes::CMD_BUY, BfCodes::POTION);
    Command(1, BfCodes::CMD_BUY, BfCodes::MANA);
    Hero(1).health = 10;
    field->Step(Hero(1), {.btn = ZarnMpCore::Button::kPotion});
    Play(1);
    EXPECT_EQ(Hero(1).health, 10 + tables.rules.heroes.health / 2);

    Hero(1).mover.sk3 = 400;
    Command(1, BfCodes::CMD_MANA, 0);
    // He has one mana, so the second use does nothing: 400 is halved to 200 and not to 100. No
    // tick runs in between that could count the cooldown down.
    Command(1, BfCodes::CMD_MANA, 0);
    EXPECT_EQ(Hero(1).mover.sk3, 200);
}

TEST_F(BattlefieldRulesTest, TheLockDecidesWhomABlowHits) {
    Open();
    // A copy, whose health stays what it was before the blows. Cart and hero 2 are both one unit
    // from hero 1, so distance can't choose between them.
    const BfSoldier soldier = Ground().Enlist(BfCodes::BK_CART, 1, 0, {60.0f, 46.5f});
    Put(1, {61.0f, 46.5f});
    Put(2, {62.0f, 46.5f});
    Play(1);
    Attack(1);
    EXPECT_LT(Hero(2).health, Hero(2).maxHealth);
    EXPECT_EQ(Ground().FindSoldier(soldier.id)->health, soldier.health);

    Hero(1).lock = soldier.Code();
    Attack(1);
    EXPECT_LT(Ground().FindSoldier(soldier.id)->health, soldier.health);
}

TEST_F(BattlefieldRulesTest, EachStructureOpensTheNext) {
    Open();
    BfBuilding& tower = Building(BfCodes::BB_OUTER, 1);
    BfBuilding& gate = Building(BfCodes::BB_GATE, 1);
    BfBuilding& hall = Building(BfCodes::BB_HALL, 1);
    Put(1, gate.plan.place + MpPoint{0.0f, 1.8f});
    Attack(1);
    EXPECT_EQ(gate.health, gate.plan.maxHp);
    ASSERT_NE(Last(BfCodes::BE_LOCKED), nullptr);
    EXPECT_EQ(Last(BfCodes::BE_LOCKED)->b, gate.Code());

    Break(tower);
    Play(1);
    EXPECT_TRUE(gate.isOpen);
    EXPECT_FALSE(hall.isOpen);
    // The gate's fall opens the inner structure, while the hall stays shut until the general has
    // fallen too.
    Break(gate);
    Play(1);
    EXPECT_TRUE(Building(BfCodes::BB_INNER, 1).isOpen);
    EXPECT_FALSE(hall.isOpen);

    const auto general = std::ranges::find_if(Ground().soldiers, [](const BfSoldier& soldier) {
        return soldier.kind == BfCodes::BK_GEN && soldier.team == 1;
    });
    Ground().HurtSoldier(*general, 1, general->health);
    Play(1);
    EXPECT_TRUE(hall.isOpen);
    // After 180 seconds the general is back, which shuts the hall again.
    Play(ToTicks(180.0));
    EXPECT_FALSE(hall.isOpen);
    EXPECT_NE(Last(BfCodes::BE_GBACK), nullptr);

    // Break opens the hall by hand, so the general need not fall a second time.
    Break(hall);
    Play(1);
    EXPECT_TRUE(match->mode->IsOver());
    EXPECT_EQ(match->mode->Result().winner, 0);
}

TEST_F(BattlefieldRulesTest, AFallenStructurePaysOnlyItsFoes) {
    Open();
    BfBuilding& tower = Building(BfCodes::BB_OUTER, 1);
    Break(tower);
    Play(1);
    const int points = Ground().rules.structures.Of(tower.plan.kind).points;
    // Both heroes are told of the fall, but the points reach only hero 1; hero 2, whose team owned
    // the tower, reads 0.
    for (const auto& [viewer, expected] : {std::pair(1, points), {2, 0}}) {
        Packet tails;
        match->mode->WriteTails(*field, Hero(viewer), tails);
        tails.ReadByte();
        const std::vector<BfEvent> told = ReadBfTail(tails).events;
        const auto fall = std::ranges::find(told, BfCodes::BE_BDOWN, &BfEvent::type);
        ASSERT_NE(fall, told.end());
        EXPECT_EQ(fall->value, expected) << "as hero " << viewer << " reads it";
    }
}

/// He stands where a blow just reaches the building, on the side away from the defender's home.
TEST_F(BattlefieldRulesTest, DefendersMeetWhoeverStrikesTheirGateOrHall) {
    constexpr int kMiddle = 1;
    const auto inMiddle = [this](int kind) -> BfBuilding& {
        return *std::ranges::find_if(Ground().buildings, [kind](const BfBuilding& building) {
            return building.plan.kind == kind && building.plan.team == 1 &&
                   building.plan.lane == kMiddle;
        });
    };
    for (const int kind : {BfCodes::BB_GATE, BfCodes::BB_HALL}) {
        Open();
        Break(inMiddle(BfCodes::BB_OUTER));
        if (kind == BfCodes::BB_HALL) {
            Break(inMiddle(BfCodes::BB_GATE));
            // Picked by team alone; if his fall did not open the hall, the check of isOpen below
            // would fail.
            BfSoldier& general = *std::ranges::find_if(
                Ground().soldiers, [](const BfSoldier& soldier) { return soldier.team == 1; });
            Ground().HurtSoldier(general, 1, general.health);
        }
        const BfBuilding& building = inMiddle(kind);
        const MpPoint place = building.plan.place - MpPoint{building.plan.r + 1.5f, 0.0f};
        match->room->LinkLost(2);
        const int health = Hero(1).health;
        for (int tick = 0; tick < ToTicks(20.0) && Hero(1).health == health; ++tick) {
            // Put back in each tick, so that nothing can move him off the spot before the defender
            // comes.
            Put(1, place);
            Play(1);
        }
        EXPECT_TRUE(building.isOpen);
        EXPECT_LT(Hero(1).health, health) << kind << ": the defender is at " << Hero(2).Place().x;
    }
}

TEST_F(BattlefieldRulesTest, ABotFightsUnderATowerOnlyBesideSoldiers) {
    for (const bool hasSoldier : {false, true}) {
        Open();
        const BfBuilding& tower = Building(BfCodes::BB_OUTER, 1);
        // The bot starts 5 units from the tower and its foe stands at 3. Without a soldier it must
        // draw back to 8 or more.
        const MpPoint before = tower.plan.place - MpPoint{5.0f, 0.0f};
        Put(1, before);
        Put(2, before + MpPoint{2.0f, 0.0f});
        if (hasSoldier) {
            const BfRoute& lane = match->ground.map.bfLanes[BfMap::LaneOf(0, 0)];
            // He starts beside the tower and not at the head of the lane, so his next waypoint is
            // set by hand to the last.
            Ground().Enlist(BfCodes::BK_MELEE, 0, 0, before).next = lane.size() - 1;
        }
        match->room->LinkLost(1);
        Play(ToTicks(5.0));
        EXPECT_EQ(Distance(Hero(1).Place(), tower.plan.place) < 8.0f, hasSoldier);
    }
}

TEST_F(BattlefieldRulesTest, NobodyStrikesAGeneralBehindHisGates) {
    Open();
    const BfSoldier& general = *std::ranges::find_if(Ground().soldiers, [](const auto& soldier) {
        return soldier.kind == BfCodes::BK_GEN && soldier.team == 1;
    });
    const auto canStrike = [&] {
        // Gives the list of foes time to follow a change at the gates.
        Play(2);
        return std::ranges::count(Ground().FoesOf(0), general.Code(), &RoomTarget::code) == 1;
    };
    EXPECT_FALSE(canStrike());
    Break(Building(BfCodes::BB_GATE, 1));
    EXPECT_TRUE(canStrike());
}

TEST_F(BattlefieldRulesTest, AGeneralWhoHasFallenStrikesNobody) {
    for (const bool falls : {false, true}) {
        Open();
        BfSoldier& general = *std::ranges::find_if(Ground().soldiers, [](const auto& soldier) {
            return soldier.kind == BfCodes::BK_GEN && soldier.team == 1;
        });
        Put(1, general.place + MpPoint{1.0f, 0.0f});
        Play(1);
        Hero(1).health = Hero(1).maxHealth;
        // Ready to strike in the very next tick, with the hero at full health again, so only the
        // general's fall in between can spare him.
        general.coolTicks = 0;
        if (falls) {
            Ground().HurtSoldier(general, 1, general.health);
        }
        Play(1);
        EXPECT_EQ(Hero(1).health == Hero(1).maxHealth, falls);
    }
}

TEST_F(BattlefieldRulesTest, SoldiersPassByAHeroWhoHasLeft) {
    for (const bool hasLeft : {false, true}) {
        Open();
        const MpPoint place = match->ground.map.bfLanes[BfMap::LaneOf(0, 1)][1];
        // The id is kept and not a reference, since the list of soldiers can change while ticks
        // run.
        const int id = Ground().Enlist(BfCodes::BK_MELEE, 0, 1, place).id;
        Ground().FindSoldier(id)->next = 1;
        Put(2, place + MpPoint{2.0f, 0.0f});
        if (hasLeft) {
            match->room->StepOut(2);
        }
        Play(ToTicks(10.0));
        EXPECT_EQ(Distance(Ground().FindSoldier(id)->place, Hero(2).Place()) > 5.0f, hasLeft);
    }
}

TEST_F(BattlefieldRulesTest, ABlowUnderWayFellsNobodyAfterTheEnd) {
    constexpr int kNever = 99;
    // The hall falls 0 to 3 ticks into the swing. The 99 is never reached in 8 ticks, and that
    // round proves that the blow would otherwise kill.
    for (const int endsAfter : {0, 1, 2, 3, kNever}) {
        Open();
        Put(2, {60, 46});
        Put(1, {60, 45});
        Hero(2).health = 1;
        // Attack would play on until the hit and leave no time to end the match in mid-swing.
        field->Step(Hero(1), {.btn = ZarnMpCore::Button::kAttack});
        for (int tick = 0; tick < 8; ++tick) {
            if (tick == endsAfter) {
                Break(Building(BfCodes::BB_HALL, 1));
            }
            Play(1);
        }
        EXPECT_EQ(match->mode->IsOver(), endsAfter != kNever);
        EXPECT_EQ(Hero(2).IsDown(), endsAfter == kNever) << endsAfter;
    }
}

/// The client lets a soldier swing when his act turns 1.
TEST_F(BattlefieldRulesTest, ASoldierSwingsWithEachBlow) {
    Open();
    const MpPoint place = match->ground.map.bfLanes[BfMap::LaneOf(0, 1)][1];
    BfSoldier& soldier = Ground().Enlist(BfCodes::BK_MELEE, 0, 1, place);
    soldier.next = 1;
    const int id = soldier.id;
    Put(2, place + MpPoint{1.0f, 0.0f});
    events.clear();

    int swings = 0;
    int act = 0;
    for (int tick = 0; tick < ToTicks(9.5); ++tick) {
        Play(1);
        Packet tails;
        match->mode->WriteTails(*field, Hero(1), tails);
        tails.ReadByte();  // the tag
        const BfTail tail = ReadBfTail(tails);
        for (const BfNpcState& told : *tail.npcs) {
            if (told.id == id) {
                // Counts turns to 1 and not ticks spent there: 0, 1, 1, 0, 1 makes two swings.
                swings += told.act == 1 && act != 1 ? 1 : 0;
                act = told.act;
            }
        }
    }
    // Keeps the next check from passing on no swings and no blows at all.
    EXPECT_GT(swings, 8);
    EXPECT_EQ(swings, std::ranges::count(events, BfCodes::BE_HURT, &BfEvent::type));
}

TEST_F(BattlefieldRulesTest, ASlamIsAnnouncedAndCanBeDodged) {
    Open();
    const MpPoint post = match->ground.map.camps[1].bfGenPost;
    const auto standThere = [&](bool dodges) {
        Hero(1).health = Hero(1).maxHealth;
        events.clear();
        while (Last(BfCodes::BE_GTELE) == nullptr) {
            // Healed in each tick so that he still stands when the warning comes, however long it
            // takes.
            Hero(1).health = Hero(1).maxHealth;
            Put(1, post + MpPoint{-4.0f, 0.0f});
            Play(1);
        }
        int ticks = 0;
        while (Last(BfCodes::BE_GSLAM) == nullptr) {
            Put(1, dodges ? MpPoint{90.0f, 46.5f} : post + MpPoint{-4.0f, 0.0f});
            // Leaves only the tick of the slam in events when the loop ends, so that an earlier
            // hurt isn't taken for it.
            events.clear();
            Play(1);
            ++ticks;
        }
        EXPECT_EQ(ticks, ToTicks(1.2));
        return std::ranges::any_of(events, [&](const BfEvent& event) {
            return event.type == BfCodes::BE_HURT &&
                   event.value == match->tables.rules.general.slamDamage;
        });
    };
    EXPECT_TRUE(standThere(false));
    EXPECT_FALSE(standThere(true));
}

TEST_F(BattlefieldRulesTest, WhoeverATowerFellsIsAnnouncedWithoutAKiller) {
    BattlefieldTables tables = BattlefieldTables::Quiet();
    // One shot fells a hero in full health, so one firing interval is enough.
    tables.rules.structures.tower.strength.damage = tables.rules.heroes.health;
    Open(tables);
    Put(1, Building(BfCodes::BB_OUTER, 1).plan.place + MpPoint{0.0f, 4.0f});
    Play(ToTicks(tables.rules.structures.tower.strength.everySeconds) + 1);
    const BfEvent* kill = Last(BfCodes::BE_KILL);
    ASSERT_NE(kill, nullptr);
    // a is the killer, and 0 means nobody.
    EXPECT_EQ(kill->a, 0);
    EXPECT_EQ(kill->b, 1);
}

TEST_F(BattlefieldRulesTest, WhoeverSoldiersFellCountsForTheLastStrikerWhoStillStands) {
    Open();
    for (const bool stands : {true, false}) {
        BfLedger ledger(0);
        // Hero 2 struck hero 1 just now. The death below names no killer, so the kill can come
        // only from this entry.
        ledger.Of(1).blows[2] = Ground().tick;
        Hero(2).downTicks = stands ? 0 : 100;
        field->events = {{.kind = MpCodes::EV_DEATH, .target = 1}};
        ledger.Advance(Ground(), *field);
        EXPECT_EQ(ledger.Of(2).kills, stands ? 1 : 0);
    }
}

TEST_F(BattlefieldRulesTest, CartsPayOnArrivalAndLeaveSacksWhenDestroyed) {
    BattlefieldTables tables = BattlefieldTables::Quiet();
    tables.rules.carts.firstSeconds = 0.1;
    Open(tables);
    Play(10);
    const auto cart = std::ranges::find_if(Ground().soldiers, [](const BfSoldier& soldier) {
        return soldier.kind == BfCodes::BK_CART && soldier.team == 1;
    });
    const MpPoint wreck = cart->place;
    Ground().HurtSoldier(*cart, 1, cart->health);
    Play(1);
    EXPECT_EQ(Ground().teams[0].points, 30);

    // The sack lies somewhere around the wreck, so he tries up to twelve spots on a circle of 1.6
    // units.
    for (int degrees = 0; !Hero(1).mover.carry && degrees < 360; degrees += 30) {
        Put(1, wreck + ZarnMpCore::DirectionOf(degrees) * 1.6f);
        Play(1);
    }
    EXPECT_TRUE(Hero(1).mover.carry);
    const MpPoint place = Hero(1).Place();
    Ground().HurtHero(*field, Hero(1), Hero(1).health);
    Play(1);
    EXPECT_FALSE(Hero(1).mover.carry);  // it lies there
    field->Revive(Hero(1));
    Put(1, place);
    Play(1);
    EXPECT_TRUE(Hero(1).mover.carry);
    Put(1, match->ground.map.camps[0].bfKho);
    Play(1);
    EXPECT_FALSE(Hero(1).mover.carry);
    EXPECT_EQ(Ground().teams[0].deliveries, 1);

    Play(ToTicks(90.0));  // the other cart arrives
    // 30 for the wreck, sackPoints for the delivery and 50 for the arrival of the own cart.
    EXPECT_EQ(Ground().teams[0].points, 30 + tables.rules.carts.sackPoints + 50);
}

TEST_F(BattlefieldRulesTest, SnapshotsTellAllToNewcomersAndCarryOverWhatDoesNotFit) {
    Open();
    // The size of the letter to a peer, or 0 without one. Asking changes what the next letter
    // holds, so one call is thrown away below to be rid of the names.
    const auto tailFor = [&](int peer) {
        for (Room::Letter& letter : match->room->Snapshots({})) {
            if (letter.peer == peer) {
                return letter.message.ToArray().size();
            }
        }
        return std::size_t{0};
    };
    tailFor(1);  // with the names
    Play(1);
    const std::size_t usual = tailFor(1);
    // The peer counts as a newcomer again and is sent the full state.
    match->room->Joined(*match->room->SeatOf(1));
    Play(1);
    EXPECT_GT(tailFor(1), usual + 18 * 6);  // all structures, at least

    // One tick carries at most 255 events; of 300 the other 45 wait for the next.
    for (int i = 0; i < 300; ++i) {
        Ground().Announce(BfCodes::BE_POT, 0, 0, 0);
    }
    Play(1);
    EXPECT_EQ(match->mode->LastEvents().size(), 255U);
    Play(1);
    EXPECT_EQ(match->mode->LastEvents().size(), 45U);
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
