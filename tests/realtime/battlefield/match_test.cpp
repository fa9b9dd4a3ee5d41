// What the client keeps of a match, as the map and the tails tell it.
#include "realtime/battlefield/match.hpp"

#include <gtest/gtest.h>

namespace Orvessa::Keepwright {
namespace {

constexpr int kGate = 4;
constexpr int kGateCell = 9;

class BattlefieldMatch : public testing::Test {
protected:
    BattlefieldMatch() {
        // Eight cells in a row put cell 9 at column 1 of row 1, whose centre is the gate's place,
        // (1.5, 1.5).
        grid.N = 8;
        grid.Cell = 1.0f;
        grid.B.resize(64);
        // Owner 2 is team 1: the cell is closed to team 0 and open to team 1.
        map.bfGates = {{.cell = kGateCell, .owner = 2}};
        map.structures = {{.id = kGate,
                           .kind = BfCodes::BB_GATE,
                           .team = 1,
                           .place = {1.5f, 1.5f},
                           .maxHp = 700}};
        match.BfReadMap(map, 0.0f, &grid);
    }

    void Tell(const BfTail& tail, float now) { match.BfReadTail(tail, 0, now, &grid); }
    void TellGate(std::uint8_t flags, int hp) {
        // Structure 99 is not on the map, so each of these tails also tells of one the client does
        // not know.
        Tell({.structures = {{{.id = kGate, .hp = hp, .flags = flags}, {.id = 99}}}}, 0.0f);
    }
    void Happen(BfEvent event) { match.TakeLoss(event, &grid); }

    ZarnMpGrid grid;
    BfMap map;
    BfMatch match;
};

TEST_F(BattlefieldMatch, AGateOpensAsItFallsAndStaysOpenWhenTheMapComesAgain) {
    EXPECT_EQ(match.bfB.at(kGate).hp, 700);
    EXPECT_TRUE(grid.Cb(kGateCell, 0));
    EXPECT_FALSE(grid.Cb(kGateCell, 1));

    TellGate(BfStructureState::DEAD, 0);
    EXPECT_TRUE(match.bfB.at(kGate).dead);
    EXPECT_FALSE(grid.Cb(kGateCell, 0));
    // A state without DEAD makes the gate stand again, so its cell has to close again too.
    TellGate(BfStructureState::ATTACKABLE | BfStructureState::HIT, 300);
    EXPECT_TRUE(match.bfB.at(kGate).attackable);
    EXPECT_TRUE(grid.Cb(kGateCell, 0));

    // The event opens the cell at once, without waiting for a tail that says DEAD.
    Happen({.type = BfCodes::BE_BDOWN, .b = BfCodes::CODE_BLD + kGate});
    EXPECT_FALSE(grid.Cb(kGateCell, 0));
    match.BfReadMap(map, 0.0f, &grid);
    EXPECT_EQ(match.bfB.at(kGate).hp, 300) << "or the next tail would look like an attack";
    EXPECT_TRUE(match.bfB.at(kGate).dead) << "or it would stand again until the next tail";
    EXPECT_FALSE(grid.Cb(kGateCell, 0));
    // An empty map takes the structures away but must not close a cell that was opened.
    match.BfReadMap({}, 0.0f, &grid);
    EXPECT_FALSE(grid.Cb(kGateCell, 0));
    EXPECT_TRUE(match.bfB.empty());
}

TEST_F(BattlefieldMatch, ForgetsSoldiersWhoAreListedNoMore) {
    // One byte holds the kind and, in bits of their own, the team and the elite mark, which must
    // be taken off before the kind is compared.
    const std::uint8_t elite = BfCodes::BK_ELITE | BfNpcState::kTeamBit | BfNpcState::kEliteBit;
    const BfNpcState first{.id = 1, .kindAndTeam = elite, .x = 50, .z = -20, .health = 51};
    const BfNpcState second{.id = 2, .kindAndTeam = BfCodes::BK_GEN};
    Tell({.npcs = {{first, second}}}, 0.0f);
    const BfN& soldier = match.bfN.at(1);
    EXPECT_EQ(soldier.kind, BfCodes::BK_ELITE);
    EXPECT_EQ(soldier.team, 1);
    EXPECT_TRUE(soldier.elite);
    // Health is a share of 255, and 51 / 255 is 0.2. Places come in twentieths, so 50 is 2.5 and
    // -20 is -1.
    EXPECT_FLOAT_EQ(soldier.hp, 0.2f);
    EXPECT_EQ(soldier.vis, Vec3(2.5f, 0, -1));

    // Missing from one list after 0.4 seconds is too soon to be forgotten. A tail without a list
    // removes nobody, however late it comes. Only the list at 9.0 drops him.
    Tell({.npcs = {{second}}}, 0.4f);
    Tell({}, 9.0f);  // says nothing of soldiers
    EXPECT_EQ(match.bfN.size(), 2U);
    Tell({.npcs = {{second}}}, 9.0f);
    EXPECT_EQ(match.bfN.size(), 1U);
    Tell({.npcs = {{first, second}}}, 10.0f);
    // Counts a soldier who was dropped and then listed again.
    EXPECT_EQ(match.KvNpcBlinks, 1);
    // He was last listed at 10. Reading the map starts his time anew, or the first list after the
    // gap would drop him.
    match.BfReadMap(map, 30.0f, &grid);  // the link was down
    Tell({.npcs = {{second}}}, 30.1f);
    EXPECT_EQ(match.bfN.size(), 2U) << "he is listed in the next tail";

    Happen({.type = BfCodes::BE_NDIE, .b = BfCodes::CODE_NPC + 1});
    EXPECT_EQ(match.NpcOf(BfCodes::CODE_NPC + 1), nullptr);
    // The one left is of team 0, so the fall of team 1's general does not touch him.
    Happen({.type = BfCodes::BE_GDOWN, .a = 1});
    EXPECT_EQ(match.bfN.size(), 1U);
    Happen({.type = BfCodes::BE_GDOWN, .a = 0});
    EXPECT_TRUE(match.bfN.empty());
}

TEST_F(BattlefieldMatch, ANewRoomHasNewSoldiersUnderTheOldNumbers) {
    Tell({.npcs = {{{.id = 1, .kindAndTeam = BfCodes::BK_GEN}}}}, 0.0f);
    match.BfReadMap(map, 0.0f, &grid);
    // The number is known already, but kind and team have to be taken from the new state and not
    // kept from the old soldier.
    Tell({.npcs = {{{.id = 1, .kindAndTeam = BfCodes::BK_ARCHER | BfNpcState::kTeamBit}}}}, 0.1f);
    EXPECT_EQ(match.bfN.at(1).kind, BfCodes::BK_ARCHER);
    EXPECT_EQ(match.bfN.at(1).team, 1);
}

TEST_F(BattlefieldMatch, ALaneWithoutSoldiersHasNoFront) {
    Tell({.fronts = BfTail::Fronts{0, -1, 30}}, 0.0f);
    // Zero is a front like any other, and only -1 means none. 30 twentieths are 1.5.
    EXPECT_EQ(match.bfFront[0], 0.0f);
    EXPECT_EQ(match.bfFront[1], std::nullopt);
    EXPECT_EQ(match.bfFront[2], 1.5f);
    // A tail that says nothing of the fronts leaves them as they were.
    Tell({}, 0.0f);
    EXPECT_EQ(match.bfFront[2], 1.5f);
}

}  // namespace
}  // namespace Orvessa::Keepwright
