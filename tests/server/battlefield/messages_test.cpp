// The messages of the battlefield, as both ends read them.
#include <limits>

#include <gtest/gtest.h>

#include "net/wire/battlefield/gates.hpp"
#include "net/wire/battlefield/tail.hpp"
#include "sim/rooms/mp_core.hpp"
#include "tests/support/core/hex.hpp"
#include "tests/support/server/battlefield_match.hpp"
#include "tests/support/server/distant_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

BfMap SmallMap() {
    BfMap map{.bfSize = 10, .bfL = 8.0f, .bfW = 8.0f, .bfMatchS = 900};
    map.bfGates = {{.cell = 9, .owner = 1}, {.cell = 9999, .owner = 1}, {.cell = -1, .owner = 2}};
    map.structures = {{.id = 4, .kind = BfCodes::BB_GATE, .place = {1.5f, 1.5f}, .r = 1.0f}};
    map.bfLanes[5] = {{1.0f, 2.0f}, {3.0f, 4.0f}};
    map.bfClumps = {{.x = -2, .z = 3, .width = 1, .depth = 1}};
    map.camps[1].bfGenPost = {7.0f, 8.0f};
    return map;
}

BfMap Reread(const BfMap& map, int bytesCut = 0) {
    Packet packet;
    WriteBfMap(packet, map);
    Bytes bytes = packet.ToArray();
    bytes.resize(bytes.size() - bytesCut);
    Packet cut(std::move(bytes));
    BfMap read = ReadBfMap(cut);
    EXPECT_EQ(cut.UnreadLength(), 0);
    return read;
}

TEST(BattlefieldMessages, TheMapKeepsWhatItSays) {
    const BfMap map = Reread(SmallMap());
    EXPECT_EQ(map.bfSize, 10);
    EXPECT_EQ(map.structures.at(0).place, (MpPoint{1.5f, 1.5f}));
    EXPECT_EQ(map.bfLanes[BfMap::LaneOf(1, 2)], (BfRoute{{1.0f, 2.0f}, {3.0f, 4.0f}}));
    EXPECT_EQ(map.bfClumps.at(0).x, -2);
    EXPECT_EQ(map.camps[1].bfGenPost, (MpPoint{7.0f, 8.0f}));
    EXPECT_EQ(map.bfMatchS, 900);
}

TEST(BattlefieldMessages, AMapMustMakeSense) {
    EXPECT_THROW(Reread(SmallMap(), 1), PacketError);
    for (const auto& spoil : std::initializer_list<void (*)(BfMap&)>{
             [](BfMap& map) { map.bfSize = 0; }, [](BfMap& map) { map.bfL = -1.0f; },
             [](BfMap& map) { map.bfW = std::numeric_limits<float>::quiet_NaN(); },
             [](BfMap& map) { map.bfW = 9000.0f; }, [](BfMap& map) { map.bfMatchS = -1; },
             [](BfMap& map) { map.bfGates[0].owner = 3; },
             [](BfMap& map) { map.structures[0].team = 2; },
             [](BfMap& map) { map.structures[0].r = 0.0f; },
             [](BfMap& map) { map.structures[0].maxHp = -5; },
             [](BfMap& map) { map.bfClumps[0].depth = 0; },
             [](BfMap& map) { map.camps[0].bfSpawn.x = std::numeric_limits<float>::infinity(); }}) {
        BfMap spoilt = SmallMap();
        spoil(spoilt);
        EXPECT_THROW(Reread(spoilt), PacketError);
    }
    Packet greedy(Testing::Hex("0A 00 00 00 00 00 00 41 00 00 00 41 FF FF FF 7F"));
    EXPECT_THROW(ReadBfMap(greedy), PacketError);  // two thousand million gates
}

TEST(BattlefieldMessages, AGateOpensAndClosesItsOwnCellsWithinTheGrid) {
    const BfMap map = SmallMap();
    ZarnMpGrid grid;
    grid.N = 8;
    grid.Cell = 1.0f;
    grid.B.resize(64);
    CloseBfGates(grid, map);
    const std::vector<int> cells = CellsOfBfGate(grid, map, map.structures[0]);
    EXPECT_EQ(cells, std::vector{9});
    EXPECT_TRUE(grid.Cb(9, 1));
    EXPECT_FALSE(grid.Cb(9, 0));
    SetBfGate(grid, cells, 0, /*stands=*/false);
    EXPECT_FALSE(grid.Cb(9, 1));
    SetBfGate(grid, cells, 0, /*stands=*/true);
    EXPECT_TRUE(grid.Cb(9, 1));
}

TEST(BattlefieldMessages, TheTailLiesOnTheWireFieldByField) {
    BfTail tail;
    tail.state.bfLeft = 258;
    tail.npcs = {{.id = 2, .kindAndTeam = BfCodes::BK_GEN | BfNpcState::kTeamBit, .x = -20}};
    tail.events = {{.type = BfCodes::BE_KILL, .a = 3, .b = 4}};
    Packet packet;
    WriteBfTail(packet, tail);
    EXPECT_EQ(packet.ToArray(),
              Testing::Hex("00 02 01 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 "
                           "00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 "
                           "00 01 01 00 02 00 19 EC FF 00 00 00 00 00 "
                           "00 00 00 01 12 03 00 04 00 00 00 00 00 00 00"));
    const BfTail read = ReadBfTail(packet);
    EXPECT_FALSE(read.structures);
    EXPECT_EQ(read.npcs->at(0).Kind(), BfCodes::BK_GEN);
    EXPECT_EQ(read.npcs->at(0).Team(), 1);
    EXPECT_EQ(FromBfUnits(read.npcs->at(0).x), -1.0f);
    EXPECT_EQ(packet.UnreadLength(), 0);

    Packet odd;
    tail.state.bfTeam = 2;
    WriteBfTail(odd, tail);
    EXPECT_THROW(ReadBfTail(odd), PacketError);
}

constexpr int kTopGate = 3;  ///< of team 0, whose tower comes first
constexpr int kTopGateOfFoe = 12;

class BattlefieldPrediction : public testing::Test {
protected:
    BattlefieldPrediction() {
        CloseBfGates(ownGrid, match.ground.map);
        player.grid = &ownGrid;
        player.readTails = [this](Packet& tails, ZarnMpCore::Mover& mover) {
            ReadTails(tails, mover);
        };
        player.controls = [this](int tick) { return PaceUpAndDown(tick); };
        player.snapshotLoss = 0.05f;
    }

    /// As the client does.
    void ReadTails(Packet& tails, ZarnMpCore::Mover& mover) {
        ASSERT_EQ(tails.ReadByte(), MpCodes::TAIL_OWN_STATUS);
        mover.slw = ReadLayout<RoomOwnStatus>(tails).slow;
        ASSERT_EQ(tails.ReadByte(), BfCodes::TAIL_STATE);
        const BfTail tail = ReadBfTail(tails);
        mover.team = tail.state.bfTeam;
        mover.pot = tail.state.bfPot;
        mover.scr = tail.state.bfScr;
        mover.potCd = tail.state.bfPotCd;
        mover.spd = tail.state.bfSpd;
        for (const BfStructureState& structure :
             tail.structures.value_or(std::vector<BfStructureState>())) {
            const BfStructure& plan = match.ground.map.structures.at(structure.id);
            SetBfGate(ownGrid, CellsOfBfGate(ownGrid, match.ground.map, plan), plan.team,
                      (structure.flags & BfStructureState::DEAD) == 0);
        }
    }

    /// Through the gate and back, or against it.
    ZarnMpCore::Input PaceUpAndDown(int tick) {
        const float aside = static_cast<float>(tick % 7 - 3) * 0.1f;
        const MpPoint way = tick / 70 % 2 == 0 ? MpPoint{aside, 1.0f} : MpPoint{aside, -1.0f};
        return ZarnMpCore::PushStick(way, buttons);
    }

    /// Takes effect on the server in the next tick.
    void Arrange(std::function<void(Field&, RoomHero&)> change) {
        match.happens = [this, change](Field& field) {
            change(field, field.heroes.front());
            match.happens = [](Field&) {};
        };
        player.Play(60);
        player.differences = 0;
        player.hero.corrections = 0;
    }

    void StandInsideGate(int id) {
        Arrange([this, id](Field&, RoomHero& hero) {
            const MpPoint gate = match.ground.map.structures.at(id).place;
            hero.mover.x = gate.x;
            hero.mover.z = gate.z - 4.0f;
        });
    }

    void ExpectAgreement() {
        player.Play(1000);
        EXPECT_GT(player.acknowledged, 500);
        EXPECT_EQ(player.differences, 0);
        EXPECT_EQ(player.hero.corrections, 0);
    }

    Testing::BattlefieldMatch match{1, Testing::BattlefieldTables::Quiet()};
    ZarnMpGrid ownGrid = match.ground.arena.grid;
    Testing::DistantPlayer player{*match.room, 5};
    std::uint8_t buttons = 0;
};

TEST_F(BattlefieldPrediction, HoldsAtBothGates) {
    const float top = match.ground.map.structures.at(kTopGate).place.z;
    StandInsideGate(kTopGate);
    float farthest = 0.0f;
    player.controls = [&](int tick) {
        farthest = std::max(farthest, player.hero.pred.z);
        return PaceUpAndDown(tick);
    };
    ExpectAgreement();
    EXPECT_GT(farthest, top + 2.0f);  // the own gate lets it out

    StandInsideGate(kTopGateOfFoe);
    farthest = 0.0f;
    ExpectAgreement();
    EXPECT_LT(farthest, top);
}

TEST_F(BattlefieldPrediction, AgreesAgainWithinASecondOfAFallenGate) {
    const MpPoint gate = match.ground.map.structures.at(kTopGateOfFoe).place;
    StandInsideGate(kTopGateOfFoe);
    player.controls = [](int) { return ZarnMpCore::Input{.dz = 127}; };
    player.Play(60);
    EXPECT_LT(player.hero.pred.z, gate.z);

    const int start = player.nowMs;
    match.happens = [this](Field& field) {
        BfBuilding& building = match.mode->Ground().buildings.at(kTopGateOfFoe);
        building.isOpen = true;
        match.mode->Ground().HurtBuilding(field, building, 1, building.health);
    };
    player.Play(150);
    EXPECT_LT(player.lastDifferenceMs, start + 1000);
    EXPECT_GT(player.hero.pred.z, gate.z + 3.0f);
}

TEST_F(BattlefieldPrediction, HoldsWithAScrollAndWithASack) {
    Arrange([](Field&, RoomHero& hero) { hero.mover.scr = 1; });
    buttons = ZarnMpCore::Button::kScroll;
    ExpectAgreement();
    EXPECT_EQ(player.hero.pred.scr, 0);

    Arrange([](Field&, RoomHero& hero) { hero.mover.carry = true; });
    buttons = ZarnMpCore::Button::kDash;
    ExpectAgreement();
    EXPECT_EQ(player.hero.pred.dashT, 0);
}

}  // namespace

}  // namespace Orvessa::Keepwright::Server
