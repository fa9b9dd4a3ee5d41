// The movement rules of the rooms.
#include <gtest/gtest.h>

#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright::ZarnMpCore {
namespace {

// One tick of walking at full tilt, 0.1188 metres.
constexpr float kStep = 3.6f * 0.033f;

// The mover is taken by value, so the caller's stays as it was. The result is the straight
// distance between start and end, whatever the direction.
float MovedBy(Mover mover, Input input, const ZarnMpGrid* grid = nullptr) {
    const MpPoint before = mover.Place();
    Step(mover, input, grid);
    return Distance(before, mover.Place());
}

/// Where nothing is in the way.
Mover InTheOpen() {
    return {.x = -8.0f, .z = 0.0f, .fx = 0.0f, .fz = 1.0f};
}

TEST(MpStep, WalksAsFarAsItsStateLetsIt) {
    // A stick pushed into the corner is cut to full tilt, so diagonals are no faster. Scroll and
    // slowing multiply: 0.1188 * 1.35 * 0.7 is about 0.1123. The counters differ at their last
    // tick: a scroll at 1 no longer speeds the hero up, while a lock at 1 still holds him and a
    // dash at 1 still carries him 0.7 metres.
    const struct {
        const char* what;
        Mover mover;
        Input input;
        float distance;
    } cases[] = {
        {"full tilt", {}, {.dx = 127}, kStep},
        {"a stick beyond full", {}, {.dx = -128, .dz = -128}, kStep},
        {"half tilt", {}, {.dz = 64}, kStep * 64 / 127},
        {"dead zone", {}, {.dx = 2}, 0},
        {"with the chest", {.carry = true}, {.dx = 127}, kStep * 0.72f},
        {"with a scroll, slowed", {.spd = 9, .slw = 9}, {.dx = 127}, kStep * 1.35f * 0.7f},
        {"whose scroll just ended", {.spd = 1}, {.dx = 127}, kStep},
        {"locked", {.lck = 1}, {.dx = 127}, 0},
        {"in a dash", {.dashT = 1}, {.dx = 127}, 0.7f},
    };
    for (const auto& c : cases) {
        // The cases are const, so each is copied before it gets its place and facing.
        Mover mover = c.mover;
        mover.x = -8.0f;
        mover.fz = 1.0f;
        EXPECT_NEAR(MovedBy(mover, c.input), c.distance, 1e-5f) << c.what;
    }
}

TEST(MpStep, ADashRunsSevenTicksWhereTheStickPoints) {
    Mover mover = InTheOpen();
    // The tick that starts the dash already moves the hero, so six more make seven: 7 * 0.7 = 4.9
    // metres. During those six the stick is at rest and attack is pressed, and neither changes the
    // way.
    EXPECT_EQ(Step(mover, {.dx = -127, .btn = Button::kDash}, nullptr), Fired::kDash);
    for (int tick = 0; tick < 6; ++tick) {
        Step(mover, {.btn = Button::kAttack}, nullptr);
    }
    EXPECT_NEAR(mover.x, -8.0f - 7 * 0.7f, 1e-4f);
    // The dash is over but its cooldown is not, so the button does nothing. The cooldown was set
    // in the first step and has run down in the seven steps since.
    EXPECT_EQ(Step(mover, {.btn = Button::kDash}, nullptr), Fired::kNothing);
    EXPECT_EQ(mover.dashCd, DASH_CD - 7);
}

TEST(MpStep, StartsTheFirstSkillThatIsReady) {
    Mover mover = InTheOpen();
    // Skill 0 is still cooling down, so the search goes on to skill 2, the next one pressed.
    mover.sk0 = 5;
    const auto both = static_cast<std::uint8_t>(Button::Skill(0) | Button::Skill(2));
    EXPECT_EQ(Step(mover, {.dx = 127, .btn = both}, nullptr), Fired::Skill(2));
    EXPECT_EQ(mover.sk2, SK_CD[2]);
    EXPECT_EQ(mover.lck, SK_LOCK[2]);
    // The stick turns the hero from +z to +x before the skill fires, but the lock holds from this
    // same tick, so he does not walk.
    EXPECT_EQ(FacingOf(mover), 90);
    EXPECT_EQ(mover.x, -8.0f);

    Mover carrier = InTheOpen();
    // With the chest in his hands a hero can neither dash nor use skills, though all of these are
    // ready and pressed. Only the attack is left.
    carrier.carry = true;
    const auto all = static_cast<std::uint8_t>(both | Button::kDash | Button::kAttack);
    EXPECT_EQ(Step(carrier, {.btn = all}, nullptr), Fired::kAttack);
}

TEST(MpStep, UsesAPotionBeforeAScroll) {
    const std::uint8_t both = Button::kPotion | Button::kScroll;
    Mover mover = {.pot = 1, .scr = 1};
    // One step uses up one item at most. The scroll gets its turn in the second step, when there
    // is no potion left, although the same buttons are held.
    Step(mover, {.btn = both}, nullptr);
    EXPECT_EQ(mover.pot, 0);
    EXPECT_EQ(mover.scr, 1);
    Step(mover, {.btn = both}, nullptr);
    EXPECT_EQ(mover.scr, 0);
    EXPECT_EQ(mover.spd, SPD_T);
}

TEST(MpCollide, KeepsOutOfRocksAndInsideTheArena) {
    // The start lies inside a rock, and the way out leads along x to 3 + 0.9 + 0.45 = 4.35.
    float x = 3.0f;
    float z = 0.0f;
    Collide(x, z);
    EXPECT_FLOAT_EQ(x, 3.0f + 0.9f + 0.45f);
    // Each axis is held inside the arena on its own, so a place far beyond a corner ends up in
    // that corner. The limits are 22 and 13 less the same 0.45 as above.
    x = 100.0f;
    z = -100.0f;
    Collide(x, z);
    EXPECT_FLOAT_EQ(x, 21.55f);
    EXPECT_FLOAT_EQ(z, -12.55f);
}

/// Metre cells, drawn with x to the right and z down.
ZarnMpGrid Draw(const std::vector<std::string>& rows) {
    // The drawing must be square, as N is the number of rows. A row that is too short makes at()
    // throw.
    ZarnMpGrid grid;
    grid.N = static_cast<int>(rows.size());
    grid.Cell = 1.0f;
    grid.B.resize(rows.size() * rows.size());
    grid.Gt.resize(grid.B.size());
    for (int z = 0; z < grid.N; ++z) {
        for (int x = 0; x < grid.N; ++x) {
            const char drawn = rows[z].at(x);
            // The grid is stored column by column while the drawing is read row by row: in a grid
            // of 7, the cell at x = 2, z = 3 has index 2 * 7 + 3 = 17.
            grid.B[x * grid.N + z] = drawn == '#';
            // Zero means no gate, so a gate holds its team's number plus one.
            grid.Gt[x * grid.N + z] = drawn == '0' ? 1 : drawn == '1' ? 2 : 0;
        }
    }
    return grid;
}

TEST(MpGrid, AHeroSlidesAlongWallsAndIsLetThroughItsOwnGate) {
    const ZarnMpGrid grid = Draw({".....",  //
                                  ".....",  //
                                  "##0##",  //
                                  ".....",  //
                                  "....."});
    // The step would be 0.12 along x and 0.16 along z. The wall begins at z = 2 and stops the z
    // part, but the x part still counts: 1 + 0.12 = 1.12.
    Mover slider = {.x = 1.0f, .z = 1.6f};
    Move(slider, {0.6f, 0.8f}, 0.2f, &grid);
    EXPECT_FLOAT_EQ(slider.x, 1.12f);
    EXPECT_FLOAT_EQ(slider.z, 1.6f);

    for (const int team : {0, 1}) {
        Mover mover = {.x = 2.5f, .z = 1.5f, .team = team};
        // Twenty moves of 0.1 would take a hero from z = 1.5 to 3.5, past the gate's far edge at
        // 3. Only team 0 gets there, as the gate is its own.
        for (int tick = 0; tick < 20; ++tick) {
            Move(mover, {0, 1}, 0.1f, &grid);
        }
        EXPECT_EQ(mover.z > 3.0f, team == 0);
    }
    // All ground outside the grid is blocked. The value 1e30 does not fit in an int, so the bounds
    // have to be judged before it is turned into a cell number.
    EXPECT_TRUE(grid.Blocked(-0.1f, 1.0f, 0));
    EXPECT_TRUE(grid.Blocked(1e30f, 1.0f, 0));
}

TEST(MpGrid, AHeroWhoWalksAcrossTheCellsSlipsPastATreeAndOneWhoWalksAlongThemStops) {
    const ZarnMpGrid grid = Draw({".......",  //
                                  ".......",  //
                                  ".......",  //
                                  "...#...",  //
                                  ".......",  //
                                  ".......",  //
                                  "......."});
    // The starts are spread sideways over the tree's whole width. At the ends, the hero who walks
    // along z has his middle a quarter of a metre beside the tree, and his body is still stopped
    // by it.
    for (float aside = -1.5f; aside < 1.5f; aside += 0.1f) {
        Mover across = {.x = 2.0f + aside, .z = 2.0f - aside};
        Mover along = {.x = 3.5f + 0.5f * aside, .z = 1.0f};
        const float x = along.x;
        // 120 ticks are over 14 metres of walking, twice the width of the grid, so whoever has not
        // come past the tree by then is stuck.
        for (int tick = 0; tick < 120; ++tick) {
            Step(across, PushStick({0.7071f, 0.7071f}), &grid);
            Step(along, {.dz = 127}, &grid);
        }
        EXPECT_GT(std::min(across.x, across.z), 6.0f) << aside;
        EXPECT_LT(along.z, 3.0f) << aside;
        // Compared exactly: a hero who walks straight at the tree must not be pushed aside at all.
        EXPECT_EQ(along.x, x) << aside;
    }
}

TEST(MpGrid, FindsTheWayRoundAndIntoABuilding) {
    const ZarnMpGrid grid = Draw({".......",  //
                                  ".......",  //
                                  "..###..",  //
                                  "..#.#..",  //
                                  "..###..",  //
                                  ".......",  //
                                  "......."});
    // Follows PathStep from point to point and counts the steps, or gives -1 where there is no way
    // or no progress. The limit of ten ends a walk that goes in circles.
    const auto walk = [&](MpPoint from, MpPoint to) {
        int steps = 0;
        while (Distance(from, to) > 0.01f && steps < 10) {
            const auto next = grid.PathStep(from, to, 0);
            if (!next || *next == from) {
                return -1;
            }
            from = *next;
            ++steps;
        }
        return steps;
    };
    // In the open the goal itself is the next point, so one step is enough. With the building in
    // between there must be a corner to turn at.
    EXPECT_EQ(walk({1, 1}, {5.5f, 1}), 1);
    EXPECT_GT(walk({3.5f, 1}, {3.5f, 6}), 1);
    // A blocked cell may be a goal, so that heroes can be sent to a building. The free cell inside
    // the ring has no way in and gives nothing.
    EXPECT_TRUE(grid.PathStep({3.5f, 1}, {3.5f, 2.5f}, 0));    // a building's cell
    EXPECT_FALSE(grid.PathStep({3.5f, 1}, {3.5f, 3.5f}, 0));   // walled in
    EXPECT_FALSE(grid.PathStep({3.5f, 1}, {3.5f, 70.0f}, 0));  // outside

    // Nobody gets stuck at a corner, wherever in his cell he stands.
    for (float x = 0.5f; x < 6.5f; x += 0.1f) {
        for (float z = 0.5f; z < 6.5f; z += 0.1f) {
            const MpPoint from{x, z};
            const auto next = grid.PathStep(from, {3.5f, 6}, 0);
            // A start that touches a wall or has no way is skipped. From all others, a body must
            // be able to go straight to the next point.
            EXPECT_TRUE(!next || grid.Hit(from, 0) || grid.Clear(from, *next, 0)) << x << "," << z;
        }
    }
}

// The gate belongs to team 1, and the hero of team 0 cannot pass it. The only hole in the wall is
// at x = 7.
TEST(MpGrid, TheWayToAGateEndsBeforeItThoughAnotherIsBroken) {
    const ZarnMpGrid grid = Draw({"#########",  //
                                  ".........",  //
                                  ".........",  //
                                  ".........",  //
                                  "###11##.#",  //
                                  "###11##.#",  //
                                  ".........",  //
                                  ".........",  //
                                  "........."});
    const MpPoint gate{4.0f, 5.2f};
    constexpr float kReach = 3.0f;
    for (const MpPoint start : {MpPoint{4.2f, 1.5f}, {0.5f, 1.5f}, {0.5f, 3.5f}}) {
        MpPoint own = start;
        for (int steps = 0; Distance(own, gate) > kReach && steps < 5; ++steps) {
            // With a reach, the way may end as soon as the gate is within 3 metres, which is
            // possible on the near side. Staying below z = 4 shows that he does not go round
            // through the hole to get closer.
            own = grid.PathStep(own, gate, 0, kReach).value();
            EXPECT_LT(own.z, 4.0f) << start.x << "," << start.z;
        }
        EXPECT_LE(Distance(own, gate), kReach);
    }
    // Without a reach the same goal leads through the hole, as this start right above it shows.
    EXPECT_GT(grid.PathStep({7.5f, 3.5f}, gate, 0)->z, 4.0f) << "to its very middle";
}

TEST(MpGrid, LeadsAHeroRoundTreesFromWhereverHeStandsInHisCell) {
    ZarnMpGrid grid = Draw({".......",  //
                            ".#.#.#.",  //
                            "..#.#..",  //
                            ".#.....",  //
                            "...#.#.",  //
                            ".#..#..",  //
                            "......."});
    grid.Cell = 0.75f;  // which leaves a body next to no room
    const MpPoint goal = grid.CentreOf(0);
    const auto arrives = [&](MpPoint from) {
        Mover mover{.x = from.x, .z = from.z};
        MpPoint next = from;
        for (int tick = 0; tick < 300 && Distance(mover.Place(), goal) > 0.3f; ++tick) {
            // The way is looked up again every ten ticks and on reaching a point. In between the
            // hero keeps his point, even if a new search from his present place would choose
            // another.
            if (tick % 10 == 0 || Distance(mover.Place(), next) < 0.1f) {
                next = grid.PathStep(mover.Place(), goal, 0).value_or(goal);
            }
            const MpPoint way = next - mover.Place();
            // Shortens the last step so that he does not run past the point: with half a step
            // left, the tilt is 0.5.
            const float tilt = std::min(way.Length() / (SPEED * DT), 1.0f);
            Step(mover, PushStick(Direction(way) * tilt), &grid);
        }
        return Distance(mover.Place(), goal) <= 0.3f;
    };
    // Tries 25 places around the centre of each of the 49 cells. Those that touch a tree or have
    // no way to the goal do not count.
    for (int cell = 0; cell < grid.N * grid.N; ++cell) {
        for (const float x : {-0.05f, -0.03f, 0.0f, 0.02f, 0.04f}) {
            for (const float z : {-0.04f, -0.02f, 0.0f, 0.03f, 0.05f}) {
                const MpPoint from = grid.CentreOf(cell) + MpPoint{x, z};
                const bool isOpen = !grid.Hit(from, 0) && grid.PathStep(from, goal, 0);
                EXPECT_TRUE(!isOpen || arrives(from)) << from.x << "," << from.z;
            }
        }
    }
}

TEST(MpBlows, ReachAsFarAsTheirShape) {
    // The hero stands at the origin with facing 0, which looks along +z. The pairs close in on the
    // limits: the attack ends between 2.35 and 2.4 metres, and skill 1 is a lane to the front
    // whose edge lies between 1.2 and 1.3 metres to the side. Skill 0 also strikes behind him.
    const struct {
        int fired;
        MpPoint foe;
        bool reaches;
    } cases[] = {
        {Fired::kAttack, {0, 2.35f}, true},     {Fired::kAttack, {0, 2.4f}, false},
        {Fired::Skill(0), {0, -3.0f}, true},    {Fired::Skill(1), {0, -0.5f}, false},
        {Fired::Skill(1), {1.2f, 5.4f}, true},  {Fired::Skill(1), {1.3f, 3.0f}, false},
        {Fired::Skill(2), {-6.9f, 0.0f}, true}, {Fired::Skill(3), {4.3f, 0.0f}, false},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(Reaches(c.fired, {}, 0, c.foe), c.reaches) << c.fired << " " << c.foe.z;
    }
}

TEST(MpSteering, PassesARockHeadOn) {
    MpPoint place = {-9.0f, 5.0f};
    const MpPoint target = {-2.0f, 5.0f};
    Mover mover = {.x = place.x, .z = place.z};
    // The way is 7 metres and 120 ticks allow about 14, which leaves room for the detour but not
    // for getting caught on the rock. The direction is worked out anew each tick from where he
    // really is.
    for (int tick = 0; tick < 120 && Distance(mover.Place(), target) > 0.3f; ++tick) {
        const MpPoint way = AvoidRocks(mover.Place(), target - mover.Place());
        Step(mover, PushStick(Direction(way)), nullptr);
    }
    EXPECT_LT(Distance(mover.Place(), target), 0.3f);
}

}  // namespace
}  // namespace Orvessa::Keepwright::ZarnMpCore
