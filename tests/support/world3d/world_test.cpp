/*
 * Adds the sprites and the 3D world to the town's modules, and waits half a second on entering.
 */
#include "tests/support/world3d/world_test.hpp"

#include "sprites/install.hpp"
#include "world3d/install.hpp"

namespace Orvessa::Testing {

void WorldTest::InstallModules() {
    TownTest::InstallModules();
    Keepwright::InstallSprites();
    Keepwright::InstallWorld3D();
}

void WorldTest::EnterTown() {
    RunFor(0.5f);
}

}  // namespace Orvessa::Testing
