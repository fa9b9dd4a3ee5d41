// Doors and gates that open, and those who pass them, without a scene.
#include "home/doors/action_world.hpp"
#include "home/doors/test_drive.hpp"
#include "tests/home/sample_town.hpp"
#include "tests/support/engine/scene_test.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

constexpr float kStep = 1.0f / 20;

TEST(Definitions, SkipWhatIsNoLineAndReadEachParameter) {
    const Definitions definitions(
        "# comment\nENTITY\ttoo\tshort\n"
        "ENTITY\tHOUSE\tDOOR\twood\r\n"
        "MATERIAL\tW_GATE\tstone\tstone\n"
        "ENTITY\tGATE\tDOOR\tiron\tOPEN, SHUT\tSHUT\tswing= 80\tnote=a=b\t=x\ty\tcap=two\n"
        "ENTITY\tHOUSE\tDOOR\tbamboo\n");
    // Four lines are long enough and two of them name HOUSE, which leaves 3.
    ASSERT_EQ(definitions.All().size(), 3);
    EXPECT_EQ(definitions.All()[0]->material, "bamboo") << "the later line, in the first's place";
    EXPECT_EQ(definitions.All()[0]->nav, "FREE");
    // A name may go on after the defined one: W_GATE_T3 finds W_GATE.
    EXPECT_EQ(definitions.MaterialOf("W_GATE_T3"), "stone");
    EXPECT_EQ(definitions.Get("nothing"), nullptr);
    const DefPtr gate = definitions.Get("GATE");
    EXPECT_EQ(gate->afford, (std::set<std::string>{"OPEN", "SHUT"}));
    EXPECT_EQ(gate->F("swing", 95), 80);
    // The text "two" is no number, so the fallback given to F comes back.
    EXPECT_EQ(gate->F("cap", 2), 2);
    EXPECT_EQ(gate->S("note", ""), "a=b");
    // What remains is swing, note and cap: "=x" has no name and "y" has no equals sign. The value
    // of note keeps its second sign, as only the first one splits.
    EXPECT_EQ(gate->p.size(), 3);
}

class DoorsTest : public SceneTest {
protected:
    DoorsTest()
        : crowd(SampleTown::Complete().Crowd({.guards = 0, .archers = 0, .sparrers = false})) {
        crowd.doors = std::make_shared<ZARN_ActionWorld>();
    }

    static DefPtr Wooden(std::map<std::string, std::string> parameters = {}) {
        return std::make_shared<const Def>(Def{.p = std::move(parameters)});
    }

    /// In the wall's gate, across the way out of the town.
    Door& AddGate(const DefPtr& def) {
        // The opening covers x 22 to 23 and y 7.95 to 9.05, a little deeper than its cell. The
        // town must have a GATE, as the result of First is dereferenced.
        return crowd.doors->Add({.def = def,
                                 .site = *crowd.town.First("GATE"),
                                 .center = {22.5f, 8.5f},
                                 .halfW = 0.5f,
                                 .halfD = 0.55f,
                                 .leafLen = 0.5f});
    }

    Door& AddHouseDoor(const SitePtr& house) {
        // With halfD equal to the shift of the centre, the passage begins exactly at the facade
        // and goes 0.6 in, while people come from the side of smaller y.
        return crowd.doors->Add({.def = Wooden(),
                                 .site = *house,
                                 .building = true,
                                 .center = house->door + Vec2(0, 0.3f),
                                 .halfW = 0.4f,
                                 .halfD = 0.3f,
                                 .facade = house->door,
                                 .sill = 0.2f});
    }

    void Pass(float seconds, const std::function<void()>& each = [] {}) {
        // No AlertWatch runs here, so a test sets crowd.Level itself.
        for (float left = seconds; left > 0; left -= kStep) {
            crowd.now += kStep;
            LiveOn(crowd, kStep);
            each();
        }
    }

    Crowd crowd;
};

TEST_F(DoorsTest, LetOneAtATimeIntoAHouseAndCloseBehindThem) {
    const SitePtr house = crowd.town.First("HOUSE");
    const Door& door = AddHouseDoor(house);
    crowd.civs.resize(3);
    for (Civ& civ : crowd.civs) {
        civ.home = house;
        civ.pos = house->doorOut + Vec2(0.4f * static_cast<float>(civ.id), -1);
        crowd.Go(civ, St::RETURN_HOME, house->doorOut);
    }
    std::size_t most = 0;
    float highest = 0;
    // Taken at each step, because someone in the doorway for only a moment would be missed by a
    // look at the end.
    Pass(20, [&] {
        most = std::max(most, door.inside.size());
        highest = std::max(highest, crowd.civs[0].height);
    });
    EXPECT_EQ(most, 1u);
    EXPECT_FLOAT_EQ(highest, door.sill) << "a step up";
    EXPECT_GE(door.counts.passes, 3);
    EXPECT_EQ(door.counts.maxQueue, 1) << "without those who come out again";
    EXPECT_EQ(door.counts.violations, 0);

    // With nobody left to pass, the door has to shut by itself; the angle shows that the leaf is
    // fully home.
    crowd.civs.clear();
    Pass(5);
    EXPECT_EQ(door.st, DS::CLOSED);
    EXPECT_EQ(door.ang, 0);
}

TEST_F(DoorsTest, NobodyWalksThroughAShutGate) {
    LaunchWith({"-zarnawtest", "5"});
    const Door& gate = AddGate(Wooden());
    crowd.test = std::make_shared<TestDrive>();
    Pass(240);
    // Without this the next check would prove little, since there are no violations either when
    // nobody walks.
    EXPECT_GE(gate.counts.passes, 20);
    EXPECT_EQ(gate.counts.violations, 0) << crowd.doors->Stat();
    EXPECT_GE(crowd.test->TestTrips, 20);
}

TEST_F(DoorsTest, ThoseWhoDieOrTurnAwayKeepNobodyWaiting) {
    const Door& gate = AddGate(Wooden());
    crowd.civs.resize(2);
    for (Civ& civ : crowd.civs) {
        // They stand in line at y 10.5 and 11.5, with the gate at 8.5 between them and the goal at
        // 4.5.
        civ.pos = {22.5f, 10.5f + static_cast<float>(civ.id)};
        crowd.Go(civ, St::TRAVEL_TO_WORK, {22.5f, 4.5f});
    }
    Pass(0.3f);
    ASSERT_EQ(gate.PlaceOf(0), 0);
    // Drop gives up the place at the head of the line, so that the one behind can go through; that
    // is the single pass expected below.
    crowd.doors->Drop(crowd.civs[0]);
    crowd.civs[0].deadT = crowd.now;
    Pass(6);
    EXPECT_EQ(gate.counts.passes, 1);
}

TEST_F(DoorsTest, InDangerThoseAtHomeLetOthersIn) {
    const SitePtr house = crowd.town.First("HOUSE");
    const Door& door = AddHouseDoor(house);
    crowd.civs.resize(2);
    Civ& resident = crowd.civs[0];
    resident.home = house;
    resident.st = St::HOME;
    // A stay of no length makes the resident ask for the door at once, so that they hold the first
    // place when danger comes.
    resident.dur = 0;
    resident.awInside = resident.hidden = true;
    Pass(0.1f);
    ASSERT_EQ(door.PlaceOf(resident.id), 0) << "about to leave";

    crowd.Level = Alert::EVACUATE;
    Civ& neighbour = crowd.civs[1];
    neighbour.pos = house->doorOut + Vec2(0, -1);
    neighbour.shelter = house;
    crowd.Go(neighbour, St::FLEE, house->doorOut);
    Pass(15);
    EXPECT_EQ(neighbour.st, St::SHELTERED);
    EXPECT_EQ(resident.st, St::HOME);
}

TEST_F(DoorsTest, ALockedGateIsWalkedRoundUnlessOneHasTheKey) {
    AddGate(Wooden({{"lockOn", "SUSPICIOUS"}, {"key", "PORTER"}}));
    crowd.Level = Alert::SUSPICIOUS;
    // One step at the new level before anyone plans a way, so that the gate can lock first.
    Pass(kStep);
    Civ& worker = crowd.civs[0];
    Civ& porter = crowd.civs[3];
    for (Civ* civ : {&worker, &porter}) {
        civ->pos = {22.5f, 12.5f};
        crowd.Go(*civ, St::TRAVEL_TO_WORK, {22.5f, 4.5f});
    }
    // A path of one point, the place where the worker stands, means that no way was found.
    EXPECT_EQ(worker.path, (std::vector{Vec2(22.5f, 12.5f)})) << "there is no other way out";
    EXPECT_GT(porter.path.size(), 1u);
}

}  // namespace
}  // namespace Orvessa::Testing
