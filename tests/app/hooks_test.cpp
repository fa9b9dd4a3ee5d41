/*
 * Signs in and expects the list of empty hooks to be blank; joined into one text, it names them
 * when the test fails.
 */
#include <fmt/ranges.h>

#include "core/hook.hpp"
#include "tests/support/app/game_test.hpp"

namespace Orvessa::Testing {
namespace {

TEST_F(GameTest, LeavesNoHookEmpty) {
    SignIn();
    EXPECT_EQ(fmt::format("{}", fmt::join(Hooks::Empty(), " ")), "");
}

}  // namespace
}  // namespace Orvessa::Testing
