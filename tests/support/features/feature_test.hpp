// Tests of the screens of the module `features`, against the real server.
#pragma once

#include "features/install.hpp"
#include "tests/support/screens/hero_screens_test.hpp"

namespace Orvessa::Testing {

/// A town with the hero screens and the features over it. `Enter` signs in, past the sect choice.
class FeatureTest : public HeroScreensTest {
protected:
    void InstallModules() override {
        HeroScreensTest::InstallModules();
        Keepwright::InstallFeatures();
    }
    void EnterTown() override { PassSectChoice(); }
};

}  // namespace Orvessa::Testing
