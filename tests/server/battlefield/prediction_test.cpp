// The client foretells its own hero on the battlefield, too: at gates, with a scroll, with a sack.
#include <gtest/gtest.h>

#include "net/wire/battlefield/map.hpp"
#include "sim/rooms/mp_core.hpp"
#include "tests/support/server/battlefield_match.hpp"
#include "tests/support/server/distant_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kTopGate = 3;  ///< of team 0, whose tower comes first
constexpr int kTopGateOfFoe = 12;

// Server and player each have a grid of their own. A gate that falls in the match stays shut for
// the player until a tail tells him, which is what the tests measure.
class BattlefieldPrediction : public testing::Test {
protected:
    BattlefieldPrediction() {
        // Done before the player moves, so that he starts with the gates shut, as a client does
        // from the map alone.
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
        // The tails are read in the order they were written; a wrong tag ends the reading here,
        // before the rest is misread.
        ASSERT_EQ(tails.ReadByte(), MpCodes::TAIL_OWN_STATUS);
        mover.slw = ReadLayout<RoomOwnStatus>(tails).slow;
        ASSERT_EQ(tails.ReadByte(), BfCodes::TAIL_STATE);
        const BfTail tail = ReadBfTail(tails);
        mover.team = tail.state.bfTeam;
        mover.pot = tail.state.bfPot;
        mover.scr = tail.state.bfScr;
        mover.potCd = tail.state.bfPotCd;
        mover.spd = tail.state.bfSpd;
        // A tail without structures changes no gate, so the grid keeps what earlier tails said.
        for (const BfStructureState& structure :
             tail.structures.value_or(std::vector<BfStructureState>())) {
            const BfStructure& plan = match.ground.map.structures.at(structure.id);
            SetBfGate(ownGrid, CellsOfBfGate(ownGrid, match.ground.map, plan), plan.team,
                      (structure.flags & BfStructureState::DEAD) == 0);
        }
    }

    /// Through the gate and back, or against it.
    ZarnMpCore::Input PaceUpAndDown(int tick) {
        // Wanders from -0.3 to 0.3 over seven ticks, so the hero does not meet the gate at one
        // spot only. The direction turns every 70 ticks: 0 to 69 up, 70 to 139 down.
        const float aside = static_cast<float>(tick % 7 - 3) * 0.1f;
        const MpPoint way = tick / 70 % 2 == 0 ? MpPoint{aside, 1.0f} : MpPoint{aside, -1.0f};
        return ZarnMpCore::PushStick(way, buttons);
    }

    /// Takes effect on the server in the next tick.
    void Arrange(std::function<void(Field&, RoomHero&)> change) {
        // The hook replaces itself after one call, so the change is made in a single tick.
        match.happens = [this, change](Field& field) {
            change(field, field.heroes.front());
            match.happens = [](Field&) {};
        };
        // The player cannot foretell a change made on the server, so he is corrected once. After
        // 60 ticks that has passed, and the counters start from zero.
        player.Play(60);
        player.differences = 0;
        player.hero.corrections = 0;
    }

    // Four below the gate, which is inside for the own gate and outside for the foe's.
    void StandInsideGate(int id) {
        Arrange([this, id](Field&, RoomHero& hero) {
            const MpPoint gate = match.ground.map.structures.at(id).place;
            hero.mover.x = gate.x;
            hero.mover.z = gate.z - 4.0f;
        });
    }

    void ExpectAgreement() {
        player.Play(1000);
        // Without acknowledged ticks there would be nothing to differ from, and the zeros below
        // would prove nothing.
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
    // Takes the place of the fixture's controls to note how far the foretold hero gets.
    player.controls = [&](int tick) {
        farthest = std::max(farthest, player.hero.pred.z);
        return PaceUpAndDown(tick);
    };
    ExpectAgreement();
    EXPECT_GT(farthest, top + 2.0f);  // the own gate lets it out

    StandInsideGate(kTopGateOfFoe);
    // Cleared after the move, since the first half went beyond the own gate.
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
        // Opened first, because a locked building takes no harm; then it loses all the health it
        // has.
        building.isOpen = true;
        match.mode->Ground().HurtBuilding(field, building, 1, building.health);
    };
    player.Play(150);
    // The player must run against the gate until the news arrives, so differences are allowed for
    // 1000 ms and not later in the 150 ticks.
    EXPECT_LT(player.lastDifferenceMs, start + 1000);
    EXPECT_GT(player.hero.pred.z, gate.z + 3.0f);
}

TEST_F(BattlefieldPrediction, HoldsWithAScrollAndWithASack) {
    Arrange([](Field&, RoomHero& hero) { hero.mover.scr = 1; });
    buttons = ZarnMpCore::Button::kScroll;
    ExpectAgreement();
    // The scroll was spent in the prediction as well, not merely left alone by both sides.
    EXPECT_EQ(player.hero.pred.scr, 0);

    Arrange([](Field&, RoomHero& hero) { hero.mover.carry = true; });
    buttons = ZarnMpCore::Button::kDash;
    ExpectAgreement();
    // Whoever carries a sack cannot dash, though the button is held throughout.
    EXPECT_EQ(player.hero.pred.dashT, 0);
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
