// Tests of the whole game that work the town and its raids with the mouse.
#pragma once

#include "app/install.hpp"
#include "tests/support/battle/raid_test.hpp"
#include "tests/support/screens/sect_choice.hpp"

namespace Orvessa::Testing {

/// A `GameTest` that can also do what `RaidTest` and `TownTest` do.
class TownGameTest : public RaidTest {
protected:
    void InstallModules() override { Keepwright::InstallGame(); }
    void DefineScenes() override {}
    void EnterTown() override {
        PassSectChoice();
        RunFor(0.4f);  // the loading cover fades
    }
};

}  // namespace Orvessa::Testing
