// Tests of how a raid looks.
#pragma once

#include "effects/install.hpp"
#include "tests/support/battle/raid_test.hpp"
#include "world3d/install.hpp"

namespace Orvessa::Testing {

/// A `RaidTest` with the 3D world and the effects.
class PresentedRaidTest : public RaidTest {
protected:
    void InstallModules() override {
        RaidTest::InstallModules();
        Keepwright::InstallWorld3D();
        Keepwright::InstallEffects();
    }
    /// Until the world's cover has faded.
    void EnterTown() override { RunFor(0.5f); }
};

}  // namespace Orvessa::Testing
