/*
 * Puts a hero and a target into the town for tests of skill effects. Entering the town picks the
 * hall as target and remembers its place, which later casts and replacements go by.
 */
#include "tests/support/skills/skill_test.hpp"

#include "effects/install.hpp"
#include "heroes/install.hpp"
#include "skills/install.hpp"
#include "skills/skill_bench.hpp"

namespace Orvessa::Testing {

using namespace Keepwright;

void SkillTest::InstallModules() {
    WorldTest::InstallModules();
    InstallEffects();
    InstallHeroes();
    InstallSkills();
}

void SkillTest::EnterTown() {
    WorldTest::EnterTown();
    target = First(Data::BuildingID::townhall)->GetNode();
    // Kept apart from the node, so that it still holds once the target is destroyed.
    // ReplaceTheFallen reads it, so it has to be set first.
    targetAt = target->Position();
    ReplaceTheFallen();
    LookAt(CellOf(First(Data::BuildingID::townhall)));
}

// Leaves alone whatever still stands, so a test may call it between casts. The new target is a
// bare node, not a building.
void SkillTest::ReplaceTheFallen() {
    if (!hero) {
        const Int2 cell = CellOf(First(Data::BuildingID::townhall));
        const Handle<Node> unit = Node::Create("hero");
        unit->SetPosition(Grid().CellToWorld(cell.x - 3, cell.y));
        hero = ZARN_Char3D::AttachCode(unit, 1.1f, "CBC");
    }
    if (!target) {
        target = Node::Create("target");
        target->SetPosition(targetAt);
    }
}

void SkillTest::EnterWithEffects(std::vector<std::string> options) {
    options.insert(options.end(), {"-zarnbench", "1", "-zarnworldreact", "1"});
    SignIn({.options = options});
}

void SkillTest::AwaitTheEnd(float seconds) {
    EXPECT_TRUE(RunUntil([] { return !ZARN_SkillBench::IsPlaying(); }, seconds));
}

Skills::SkillCast SkillTest::CastAtTarget(float cells) const {
    return {.hero = hero, .to2 = targetAt, .target = target, .cells = cells};
}

}  // namespace Orvessa::Testing
