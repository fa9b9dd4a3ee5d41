// The people of a town over time, without a scene.
#include <map>
#include <set>

#include "home/ambient/life.hpp"
#include "home/villagers/city_life.hpp"
#include "tests/home/sample_town.hpp"
#include "tests/support/engine/scene_test.hpp"
#include "tests/support/home/home_test.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

constexpr float kStep = 1.0f / 20;

class CrowdTest : public SceneTest {
protected:
    /// Lets time pass. `each` hears of every step.
    void Pass(Crowd& crowd, float seconds, const std::function<void()>& each = [] {}) {
        // A remainder shorter than a step still gets a whole one, and Pass(crowd, kStep) makes
        // exactly one step, because nothing is left after the subtraction.
        for (float left = seconds; left > 0; left -= kStep) {
            crowd.now += kStep;
            // The alert comes before the people, so that they act in this step on the level that
            // the enemies and the town's health have just given.
            watch.UpdateAlert(crowd, townHealth);
            LiveOn(crowd, kStep);
            each();
        }
    }

    AlertWatch watch;
    // Stays empty except where a test plays out damage to the town.
    std::optional<int> townHealth;
};

TEST_F(CrowdTest, IsTheSameAtEachBuildAndFitsTheTown) {
    SampleTown town = SampleTown::Complete();
    const Crowd crowd = town.Crowd();
    std::map<std::string, int> kinds;
    for (const Civ& civ : crowd.civs) {
        ++kinds[civ.kind];
        EXPECT_TRUE(crowd.town.IsFree(CellAt(civ.pos))) << civ.kind << civ.id;
    }
    // These add up to 18, and the first five kinds make up the 10 that are expected below when the
    // town isn't the player's own.
    EXPECT_EQ(kinds, (std::map<std::string, int>{{"WORKER", 3},
                                                 {"FARMER", 3},
                                                 {"BLACKSMITH", 1},
                                                 {"PORTER", 2},
                                                 {"VILLAGER", 1},
                                                 {"GUARD", 2},
                                                 {"ARCHER", 2},
                                                 {"SPARRER", 4}}));
    EXPECT_EQ(crowd.civs[1].work->type, "FARM");
    EXPECT_EQ(crowd.civs[1].deliver->type, "GRANARY");
    EXPECT_EQ(crowd.civs[4].home, crowd.civs[0].home) << "houses are shared in turn";

    // Position and speed have to come out the same from a second build, so whatever varies between
    // people must follow from the town and not from chance.
    const Crowd again = town.Crowd();
    for (int i = 0; i < Count(crowd.civs); ++i) {
        EXPECT_EQ(again.civs[i].pos, crowd.civs[i].pos);
        EXPECT_EQ(again.civs[i].speedMul, crowd.civs[i].speedMul);
    }

    town.city.Home = false;
    EXPECT_EQ(town.Crowd().civs.size(), 10) << "only villagers in another's town";
    EXPECT_TRUE(SampleTown().Crowd().civs.empty()) << "nobody without a house";
}

TEST_F(CrowdTest, NobodyGetsStuckInTenMinutesAndGoodsAreDelivered) {
    constexpr float kLongest = 45;  // seconds at one thing
    Crowd crowd = SampleTown::Complete().Crowd();
    std::map<int, St> last;
    std::map<std::string, int> delivered;
    std::set<LifeMode> pastimes;
    Pass(crowd, 600, [&] {
        for (const Civ& civ : crowd.civs) {
            // Adds 1 on the step at which someone leaves DELIVER, since the comparison is true
            // only then. The state must be stored after this line, or the two states would be
            // equal and nothing would ever count.
            delivered[civ.kind] += last[civ.id] == St::DELIVER && civ.st != St::DELIVER;
            last[civ.id] = civ.st;
            pastimes.insert(civ.lifeMode);
            // These assertions leave only the callback, so time goes on after a failure and a
            // lasting one is reported again at each step.
            ASSERT_FALSE(crowd.town.IsWallCell(CellAt(civ.pos))) << civ.kind << civ.id;
            if (!civ.IsGuard()) {
                ASSERT_LT(civ.t, kLongest) << civ.kind << civ.id << Data::ToString(civ.st);
            }
        }
    });
    for (const std::string trade : {"WORKER", "FARMER", "PORTER"}) {
        EXPECT_GE(delivered[trade], 5) << trade;
    }
    EXPECT_EQ(pastimes.size(), 4) << "meals, breaks and sparring";
    for (const Civ& civ : crowd.civs) {
        if (civ.Is("GUARD")) {
            EXPECT_GT(civ.loops, 5) << "patrols";
        }
    }
}

TEST_F(CrowdTest, ThoseShutInWithoutWorkStayWhereTheyCanGo) {
    SampleTown town = SampleTown::Complete();
    for (int i = 19; i <= 25; ++i) {
        // The four sides close a ring from (19, 18) to (25, 25), with x 20 to 24 and y 19 to 24
        // left inside.
        for (const Int2 cell : {Int2(i, 18), {i, 25}, {19, i}, {25, i}}) {
            town.AddWall(cell);
        }
    }
    Crowd crowd = town.Crowd();
    Pass(crowd, 120, [&] {
        for (const Civ& civ : crowd.civs) {
            if (civ.home->type == "HALL" && !civ.IsGuard()) {
                ASSERT_TRUE(crowd.town.AreConnected(civ.pos, civ.home->doorOut)) << civ.id;
                ASSERT_EQ(civ.work, nullptr);
            }
        }
    });
}

TEST_F(CrowdTest, TakesTheAlarmByHowNearTheEnemyIs) {
    Crowd crowd = SampleTown::Complete().Crowd({.villagers = 0, .guards = 0, .archers = 0});
    // Takes out whoever the options leave in, so that the level depends on the enemy's distance
    // alone.
    crowd.civs.clear();
    const Vec2 core = crowd.town.Core();
    const struct {
        float cells;
        Alert level;
    } cases[] = {{27, Alert::SAFE},       {25, Alert::SUSPICIOUS}, {11, Alert::ENEMY_NEAR},
                 {13, Alert::SUSPICIOUS}, {27, Alert::SAFE},       {7.9f, Alert::EVACUATE}};
    // One crowd and one watch go through the cases in turn, so levels are tested falling as well
    // as rising: 11 cells gives ENEMY_NEAR, and 13 after it goes back to SUSPICIOUS.
    for (const auto& c : cases) {
        crowd.enemies = {{.pos = core + Vec2(c.cells, 0)}};
        Pass(crowd, 0.3f);
        EXPECT_EQ(crowd.Level, c.level) << c.cells;
    }
}

TEST_F(CrowdTest, HidesFromARaidAndComesOutAgain) {
    Crowd crowd = SampleTown::Complete().Crowd();
    Pass(crowd, 60);
    // The watch has to see 1000 for a while before 998 can count as a loss. No enemy is there yet,
    // so the fall alone raises the alarm.
    townHealth = 1000;
    Pass(crowd, 1);
    townHealth = 998;
    Pass(crowd, 1);
    EXPECT_EQ(crowd.Level, Alert::EVACUATE) << "shot at from afar";

    crowd.enemies = {{.pos = {22.5f, 5.5f}}};
    Pass(crowd, 25);
    EXPECT_EQ(crowd.Level, Alert::SHELTERED);
    for (const Civ& civ : crowd.civs) {
        const bool staysOut = civ.Is("GUARD") || civ.Is("ARCHER");
        // Of 18 people the 2 GUARD and 2 ARCHER stay out, which leaves 14 to hide, SPARRER among
        // them.
        EXPECT_EQ(civ.hidden, !staysOut) << civ.kind << civ.id;
        EXPECT_FALSE(civ.deadT);
    }

    crowd.enemies.clear();
    std::vector<Alert> levels;
    Pass(crowd, 30, [&] {
        // Notes a level only when it differs from the last, so the list is the order of changes.
        // It begins with SHELTERED because nobody may come out at once.
        if (levels.empty() || levels.back() != crowd.Level) {
            levels.push_back(crowd.Level);
        }
    });
    EXPECT_EQ(levels, (std::vector{Alert::SHELTERED, Alert::SAFE_RETURN, Alert::SAFE}));
    EXPECT_TRUE(std::ranges::none_of(crowd.civs, &Civ::hidden));
    EXPECT_EQ(logs.Count("vao tru"), 10);
}

TEST_F(CrowdTest, LosesNoMoreThanSixToThoseWhoCatchThem) {
    Crowd crowd = SampleTown::Complete().Crowd({.villagers = 12});
    for (Civ& civ : crowd.civs) {
        // The reach of an enemy is expected to end between 0.84 and 0.86, so id 0 is put just
        // beyond it.
        const float reach = civ.id == 0 ? 0.86f : 0.84f;
        civ.pos = {10.5f + 2 * static_cast<float>(civ.id % 12), 35.5f};
        crowd.enemies.push_back({.pos = civ.pos + Vec2(0, reach), .kind = Data::UnitID::barbarian});
    }
    Pass(crowd, kStep);
    EXPECT_EQ(
        std::ranges::count_if(crowd.civs, [](const Civ& civ) { return civ.deadT.has_value(); }),
        AlertWatch::CIV_KILL_MAX);
    EXPECT_FALSE(crowd.civs.front().deadT) << "just out of reach";
    EXPECT_EQ(logs.Count("dan bi ha"), AlertWatch::CIV_KILL_MAX);
    // The limit holds over time and not per step: about a hundred more steps with the same enemies
    // add no death.
    Pass(crowd, 5);
    EXPECT_EQ(logs.Count("dan bi ha"), AlertWatch::CIV_KILL_MAX);
}

TEST_F(CrowdTest, PractisesTheAlarmOnce) {
    Crowd crowd = SampleTown::Complete().Crowd();
    // No enemy and no health are given, so the alarm can come only from this watch. A second round
    // within the two minutes would make the list longer.
    watch = AlertWatch(20);
    std::vector<Alert> levels;
    Pass(crowd, 120, [&] {
        if (levels.empty() || levels.back() != crowd.Level) {
            levels.push_back(crowd.Level);
        }
    });
    EXPECT_EQ(levels, (std::vector{Alert::SAFE, Alert::EVACUATE, Alert::SHELTERED,
                                   Alert::SAFE_RETURN, Alert::SAFE}));
}

TEST_F(CrowdTest, RunsToTheFarSideWithoutAShelterAndSaysSoOnce) {
    SampleTown town;
    town.Add("HOUSE", {21, 21}).Add("GATE", {22, 8});
    Crowd crowd = town.Crowd({.villagers = 2, .guards = 0, .archers = 0});
    Pass(crowd, 0.5f);
    crowd.enemies = {{.pos = crowd.civs[0].home->door + Vec2(0, -2)}};
    Pass(crowd, 10);
    EXPECT_EQ(logs.Count("DIEM TAP KET"), 2);
    for (const Civ& civ : crowd.civs) {
        EXPECT_GT(Distance(civ.pos, crowd.enemies[0].pos), 8) << civ.id;
    }
}

class CityLifeTest : public HomeTest {
protected:
    /// Waits for someone, and takes a picture of them from close by.
    static void Catch(const std::string& name, const std::function<std::optional<Vec3>()>& find) {
        constexpr float kPatience = 90;
        LookAt(CellOf(First(Data::BuildingID::townhall)), 8);
        ASSERT_TRUE(RunUntil([&] { return find().has_value(); }, kPatience)) << name;
        // The finder runs a second time here, with no frame in between, so the place is still that
        // of the person who ended the wait.
        View()._root->SetPosition(ZARN_World3D::To2D(*find()));
        View().ZarnSetZoom(2.2f);
        RunFor(0.3f);
        Photograph("townsfolk_" + name);
    }
};

TEST_F(CityLifeTest, PeopleWorkCarryEatAndRestAroundTheTown) {
    SignIn({.options = {"-zarnlifedemo", "1"}});
    EXPECT_EQ(ZARN_CityLife::Count(), 18);
    for (const std::string trade : {"WORKER", "FARMER", "PORTER"}) {
        Catch("carrying_" + trade, [&] { return ZARN_CityLife::CarryPos(trade); });
    }
    Catch("eating", [] {
        const std::optional<Vec3> eater = ZARN_CityLife::LifePos(LifeMode::Meal);
        EXPECT_EQ(ZARN_LifeStats::Eaters > 0, eater.has_value());
        return eater;
    });
    Catch("resting", [] { return ZARN_CityLife::LifePos(LifeMode::Wiping); });
    EXPECT_TRUE(Node::FindActive("~ZARN_CityCivs"));

    ZARN_World3D::SetShow(false);
    RunFrames();
    EXPECT_FALSE(Node::FindActive("~ZARN_CityCivs"));
    // Clear must empty the static counts too, or the people of this town would still be counted
    // after it is gone.
    ZARN_W3DCity::Clear();
    EXPECT_EQ(ZARN_CityLife::Count(), 0);
    EXPECT_EQ(ZARN_LifeStats::Eaters, 0);
    EXPECT_EQ(logs.Errors(), std::vector<std::string>{});
}

}  // namespace
}  // namespace Orvessa::Testing
