#include <set>

#include "core/hook.hpp"
#include "tests/support/app/game_test.hpp"

namespace Orvessa::Testing {
namespace {

/// Each stands for a layer that is not built yet. Sorted, one a line.
const std::set<std::string_view> kStillEmpty = {
    // clang-format off
    "launch.qualityReport",
    "services.activateLocalContent",
    "services.addedBuildingName",
    "services.showReflectGlint",
    "services.showReflectedDamage",
    "session.applyElementProfile",
    "session.enterRoom",
    "session.maybeShowFirstNotice",
    "session.openStronghold",
    "session.roomTakesDisconnect",
    "session.roomTakesScout",
    "session.settleMovedBuilding",
    "session.unconfirmedCosts",
    "ui.addedBuildingIcon",
    "ui.animateSeal",
    "ui.buildingIcon3D",
    "ui.homeScreen",
    "ui.sectSealPath",
    "ui.troopFigureKind",
    "ui.troopStandingFrame",
    "ui.visualTierIcon",
    // clang-format on
};

TEST_F(GameTest, LeavesOnlyTheKnownHooksEmpty) {
    SignIn();
    std::set<std::string_view> listed = kStillEmpty;
    for (const std::string_view hook : Hooks::Empty()) {
        if (listed.erase(hook) == 0) {
            ADD_FAILURE() << "empty, but not listed: " << hook;
        }
    }
    for (const std::string_view hook : listed) {
        ADD_FAILURE() << "listed, but filled or gone: " << hook;
    }
}

}  // namespace
}  // namespace Orvessa::Testing
