#include <gmock/gmock.h>

#include "core/hook.hpp"
#include "tests/support/app/game_test.hpp"

namespace Orvessa::Testing {
namespace {

/// Each is a layer that is not built yet. Whoever fills one takes its line out.
constexpr std::string_view kStillEmpty[] = {
    "x",
};

TEST_F(GameTest, LeavesOnlyTheKnownHooksEmpty) {
    SignIn();
    EXPECT_THAT(Hooks::Empty(), testing::IsSubsetOf(kStillEmpty)) << "a hook was forgotten";
    EXPECT_THAT(kStillEmpty, testing::IsSubsetOf(Hooks::Empty())) << "the list is out of date";
}

}  // namespace
}  // namespace Orvessa::Testing
