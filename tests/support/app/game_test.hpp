// Tests of the whole game.
#pragma once

#include "app/install.hpp"
#include "tests/support/screens/sect_choice.hpp"
#include "tests/support/session/session_test.hpp"

namespace Orvessa::Testing {

/// A `SessionTest` with every module installed, and with the program's own scenes.
class GameTest : public SessionTest {
protected:
    void InstallModules() override { Keepwright::InstallGame(); }
    /// `InstallGame` has defined them.
    void DefineScenes() override {}
    void EnterTown() override {
        PassSectChoice();
        RunFor(0.4f);  // the loading cover fades
    }
};

}  // namespace Orvessa::Testing
