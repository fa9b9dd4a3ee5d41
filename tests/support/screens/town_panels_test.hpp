// Tests of the panels that open over the town.
#pragma once

#include <gmock/gmock.h>

#include "figures/install.hpp"
#include "heroes/install.hpp"
#include "screens/install.hpp"
#include "services/language/i18n.hpp"
#include "sprites/install.hpp"
#include "tests/support/base/town_test.hpp"
#include "tests/support/screens/sect_choice.hpp"
#include "tests/support/services/untranslated.hpp"

namespace Orvessa::Testing {

/// A `TownTest` with the screens installed. A test's fixture builds those that it needs.
class TownPanelsTest : public TownTest {
protected:
    virtual void BuildPanels(Handle<Node> canvas) = 0;

    void InstallModules() override {
        TownTest::InstallModules();
        Keepwright::InstallSprites();
        Keepwright::InstallFigures();
        Keepwright::InstallHeroes();
        Keepwright::InstallScreens();
    }

    void BuildScreens() override {
        TownTest::BuildScreens();
        BuildPanels(Node::FindActive("Canvas"));
    }

    void EnterTown() override { PassSectChoice(); }
};

}  // namespace Orvessa::Testing
