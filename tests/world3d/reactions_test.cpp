/*
 * Checks how the world reacts to hits: wet and frozen ground cells, the choice of an element, and
 * the impact a hero's blow sends to the scenery. The ground is static state, so its test begins
 * with Reset, and each step builds on the cells the last one left. The impact test feeds the sect
 * in through one hook and records what arrives at another.
 */
#include "services/hooks.hpp"
#include "tests/support/engine/near.hpp"
#include "tests/support/world3d/world_test.hpp"
#include "world3d/hooks.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright {
namespace {

using Surface = ZARN_RndSurface;
using El = WorldImpact::El;
using Force = WorldImpact::Force;
using Testing::WorldTest;

TEST(Surface, WaterFreezesSteamsAndDries) {
    constexpr Vec3 kSpot{-0.3f, 0.05f, -0.3f};
    Surface::Reset();
    Surface::Water(kSpot, 0.65f, 0.2f);
    EXPECT_EQ(Surface::Live(), 5);
    EXPECT_EQ(Surface::WetAt({-0.1f, 0, -0.1f}), 0.2f);
    EXPECT_TRUE(Surface::Freeze(kSpot, 1).empty());

    // Only the cell at the spot now holds enough water to freeze. The other four still hold 0.2,
    // so Freeze reports a single spot.
    Surface::Water(kSpot, 0.3f, 0.9f);
    EXPECT_EQ(Surface::Freeze(kSpot, 1), std::vector{kSpot});
    EXPECT_EQ(Surface::WetAt(kSpot), 0);
    // The four thin cells dry out within this tick and the frozen one outlasts it: 5 - 4 = 1.
    Surface::Tick(3);
    EXPECT_EQ(Surface::Live(), 1);
    EXPECT_EQ(Surface::Heat(kSpot, 1), std::vector{kSpot});
    EXPECT_TRUE(Surface::Heat(kSpot, 1).empty());

    Surface::Water(kSpot, 20, 0.8f);
    EXPECT_EQ(Surface::Live(), Surface::kMaxCells);
    EXPECT_EQ(Surface::Heat(kSpot, 20).size(), 4u);
    Surface::Tick(10);
    EXPECT_EQ(Surface::Live(), 0);
}

TEST(WorldReact, TheSectDecidesTheElementBeforeTheState) {
    // A sect outranks the name: TYD with "Hỏa" gives BANG. With no sect the name decides, and with
    // neither the result is KIM.
    const std::tuple<const char*, const char*, El> cases[] = {
        {"TYD", "Hỏa", El::BANG}, {"DM", "", El::DOC},  {"TL", "Hỏa", El::HOA},
        {"", "Thủy", El::THUY},   {"", "Thổ", El::THO}, {"", "Mộc", El::DOC},
        {"", "", El::KIM}};
    for (const auto& [sect, name, element] : cases) {
        EXPECT_EQ(ZARN_WorldReact::ElementOf(sect, name), element) << sect << name;
    }
}

TEST_F(WorldTest, AHerosHitReachesTheSceneryOnlyWhileThatIsShown) {
    SignIn();
    std::vector<WorldImpact> struck;
    // The lambda refers to the local list, so the hook must be cleared before the list goes.
    WorldHooks::strikeScenery.Fill([&](const WorldImpact& impact) {
        struck.push_back(impact);
        return WorldHooks::SceneryCounts{};
    });
    const Vec3 hero = Grid().CellToWorld(4, 6);
    const Vec3 target = Grid().CellToWorld(6, 6);
    // The splash of 1.5 counts in cells and only for the TY skill; the other cases ignore it for a
    // fixed radius.
    const struct {
        const char* sect;
        bool skill;
        Force force;
        float radius;
    } cases[] = {{"TY", true, Force::MEDIUM, 1.5f * ZARN_World3D::Mpc()},
                 {"NM", true, Force::HEAVY, 1.4f},
                 {"NM", false, Force::LIGHT, 0.6f},
                 {"TY", false, Force::LIGHT, 0}};
    for (const auto& c : cases) {
        ServicesHooks::heroSectCode.Fill([&] { return c.sect; });
        ZARN_WorldReact::HeroHit(target, hero, c.skill, /*splash=*/1.5f);
        ASSERT_FALSE(struck.empty());
        EXPECT_EQ(struck.back().force, c.force);
        EXPECT_EQ(struck.back().radius, c.radius);
        EXPECT_TRUE(Testing::IsNear(struck.back().direction, kRight));
    }
    ServicesHooks::heroSectCode.Clear();

    ZARN_World3D::SetShow(false);
    ZARN_WorldReact::Impact({});
    // Equal counts show that each HeroHit struck once and that the hidden world passed nothing on.
    EXPECT_EQ(struck.size(), std::size(cases));
    WorldHooks::strikeScenery.Clear();
}

}  // namespace
}  // namespace Orvessa::Keepwright
