// Tests that play in the 3D view of a town.
#pragma once

#include "tests/support/base/town_test.hpp"

namespace Orvessa::Testing {

/// A `TownTest` with the 3D world. After `SignIn` the scene is built and the cover has faded.
class WorldTest : public TownTest {
protected:
    void InstallModules() override;
    void EnterTown() override;
};

}  // namespace Orvessa::Testing
