#include <set>

#include "core/hook.hpp"
#include "tests/support/app/game_test.hpp"

namespace Orvessa::Testing {
namespace {

/// Each stands for a layer that is not built yet.
const std::set<std::string_view> kStillEmpty = {};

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
