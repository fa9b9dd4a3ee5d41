// Tests of the 3D skill effects, in the player's own town.
#pragma once

#include "skills/toolkit/aim.hpp"
#include "tests/support/heroes/hero_test.hpp"
#include "tests/support/world3d/world_test.hpp"

namespace Orvessa::Testing {

class SkillTest : public WorldTest {
protected:
    void InstallModules() override;
    /// With every switch of the effects on, and a hero who stands three cells from a building.
    void EnterTown() override;

    /// A new hero beside the hall, and a new target in its middle, where either is gone.
    void ReplaceTheFallen();

    /// Signs in with the 3D effects and what they do to the town, and with `options`.
    void EnterWithEffects(std::vector<std::string> options = {});
    /// Until no effect plays any more.
    static void AwaitTheEnd(float seconds = 10);

    Keepwright::Skills::SkillCast CastAtTarget(float cells = 0) const;

    Handle<Keepwright::ZARN_Char3D> hero;
    Handle<Node> target;
    Vec3 targetAt{0};  ///< in the 2D view
};

}  // namespace Orvessa::Testing
