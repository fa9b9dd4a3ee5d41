// Tests of the life in the player's own town.
#pragma once

#include "home/install.hpp"
#include "tests/support/world3d/world_test.hpp"

namespace Orvessa::Testing {

class HomeTest : public WorldTest {
protected:
    void InstallModules() override {
        WorldTest::InstallModules();
        Keepwright::InstallHome();
    }
};

}  // namespace Orvessa::Testing
