/*
 * Gives a FollowedFight the densest crowd of the moment and checks where it aims afterwards and
 * how large it takes the followed fight to be.
 */
#include <gtest/gtest.h>

#include "autopilot/scenarios/trailers.hpp"

namespace Orvessa::Keepwright {
namespace {

TEST(FollowedFight, IsLeftOnlyForOneThatIsMuchLarger) {
    struct Case {
        const char* what;
        int followed;
        std::optional<BfProbes::Crowd> densest;
        float aim;
        int cur;
    };
    const auto fight = [](float x, int count) { return BfProbes::Crowd{{x, 0, 0}, count}; };
    // The followed fight is ten strong at x 0. A crowd at 14.9 is still the same one, even when
    // smaller; at 15 it is another, taken with 15 heads but not with 14, so from half as many
    // again. With nothing followed, two are enough.
    const Case cases[] = {
        {"the same fight, which moves and shrinks", 10, fight(14.9f, 3), 14.9f, 3},
        {"another that is hardly larger", 10, fight(15, 14), 0, 10},
        {"another that is much larger", 10, fight(15, 15), 15, 15},
        {"the first", 0, fight(80, 2), 80, 2},
        {"none any more", 10, std::nullopt, 0, 0}};
    for (const Case& test : cases) {
        FollowedFight followed{.cur = test.followed};
        followed.Update(test.densest);
        EXPECT_EQ(followed.aim.x, test.aim) << test.what;
        EXPECT_EQ(followed.cur, test.cur) << test.what;
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
