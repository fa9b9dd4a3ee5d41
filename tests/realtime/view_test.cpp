// What the room client works out for its view, without one.
#include <gtest/gtest.h>

#include "engine/text/rich_text.hpp"
#include "realtime/chat/chat_feed.hpp"
#include "realtime/figures/foes.hpp"
#include "realtime/figures/room_hero.hpp"
#include "realtime/tower/tower_hud.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace ZarnMpCore;

TEST(MpChatFeed, KeepsTheLastLinesForAWhile) {
    // A line needs to pass both limits: it shows for 7 seconds after it was added, and only while
    // it is among the last 2.
    MpChatFeed feed({.seconds = 7, .most = 2});
    feed.AddChat("A", "one", 0);
    feed.AddChat("A", "", 1);  // says nothing
    feed.AddChat("B", "<b>two", 2);
    feed.AddChat("C", "three", 4);
    // At 8.9 the lines from 2 and 4 are 6.9 and 4.9 seconds old and still show; the first of them
    // runs out at 9, the second at 11.
    const std::string both = feed.TextAt(8.9f);
    EXPECT_EQ(both.find("one"), std::string::npos);
    EXPECT_NE(both.find(Literal("<b>two")), std::string::npos);
    EXPECT_LT(both.find("two"), both.find("three"));
    EXPECT_EQ(feed.TextAt(9.1f).find("two"), std::string::npos);
    EXPECT_EQ(feed.TextAt(11.1f), "");
}

TEST(MpActClips, TakeTurnsInAttacksAndNameSkillsById) {
    // The cases share one MpActClips, so their order matters. A skill in between does not change
    // whose turn it is, and one with an empty id or past the end of the list falls back to an
    // attack clip without using up a turn.
    const std::vector<std::string> skills = {"SKILL_NM_96", "OWN", ""};
    const struct {
        int fired;
        std::string clip;
    } cases[] = {{Fired::kAttack, "ATTACK"},   {Fired::Skill(0), "SK_NM_96"},
                 {Fired::kAttack, "ATTACK2"},  {Fired::Skill(1), "SK_OWN"},
                 {Fired::Skill(2), "ATTACK2"}, {Fired::Skill(3), "ATTACK2"},
                 {Fired::kAttack, "ATTACK"}};
    MpActClips clips;
    for (const auto& c : cases) {
        EXPECT_EQ(clips.ClipFor(c.fired, skills), c.clip) << c.fired;
    }
}

TEST(MpFoes, AreFoundByTheGroundBetween) {
    const std::vector<MpTarget> foes = {
        {.code = 1, .at = {5, 0, 0}}, {.code = 2, .at = {1, 9, 0}}, {.code = 3, .at = {0, 0, 3}}};
    // Height is left out: code 2 is 9 up but only 1 away over the ground. Code 3, at exactly 3,
    // still counts.
    const std::vector<MpTarget> near = MpFoes::Within(foes, Vec3(0.0f), 3.0f);
    ASSERT_EQ(near.size(), 2u);
    EXPECT_EQ(near.front().code, 2);
    EXPECT_EQ(MpFoes::MiddleOf(near), Vec3(0.5f, 0, 1.5f));
    EXPECT_EQ(MpFoes::MiddleOf({}), std::nullopt);

    Ent walker;
    walker.buf.Add({.x = 1});
    EXPECT_EQ(MpFoes::WalksToward(walker), std::nullopt);
    walker.buf.Add({.t = 50, .x = 1, .z = 0.2f});
    EXPECT_EQ(MpFoes::WalksToward(walker), kForward);
    // Half a millimetre since the sample before is standing still, though he has come 0.2 from the
    // first one.
    walker.buf.Add({.t = 100, .x = 1.0005f, .z = 0.2f});
    EXPECT_EQ(MpFoes::WalksToward(walker), std::nullopt);
}

TEST(MpTowerHud, ShowsTheFreeTimeBeforeThePaidTime) {
    // Minutes are not carried into hours, so 3609 seconds read 60:09.
    EXPECT_EQ(MpTowerHud::TimeText({.tttFree = 75, .tttPaid = 60}), "Miễn phí còn 1:15");
    EXPECT_EQ(MpTowerHud::TimeText({.tttPaid = 3609}), "Thẻ còn 60:09");
}

}  // namespace
}  // namespace Orvessa::Keepwright
