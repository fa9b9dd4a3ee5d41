// Tests of the whole game.
#pragma once

#include "app/install.hpp"
#include "tests/support/screens/sect_choice.hpp"
#include "tests/support/session/session_test.hpp"

namespace Orvessa::Testing {

/// A `Base` with every module installed, and with the program's own scenes.
template <class Base>
class WithWholeGame : public Base {
protected:
    void InstallModules() override { Keepwright::InstallGame(); }
    /// `InstallGame` has defined them.
    void DefineScenes() override {}
    void EnterTown() override {
        PassSectChoice();
        Base::RunFor(0.4f);  // the loading cover fades
    }
};

class GameTest : public WithWholeGame<SessionTest> {};

}  // namespace Orvessa::Testing
