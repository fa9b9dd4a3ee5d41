// What the hero screens work out without a screen.
#include <gmock/gmock.h>

#include "base/upgrade/upgrade_clarity.hpp"
#include "engine/platform/preferences.hpp"
#include "screens/hero/announcer.hpp"
#include "screens/hero/army_pick.hpp"
#include "screens/hero/generals.hpp"
#include "screens/hero/sect/skill_slots.hpp"

namespace Orvessa::Keepwright {
namespace {

using testing::ElementsAre;

// A code is capital letters with an underscore between them, and goes together with the space
// after it. OK has no underscore, A_1 has a digit and A_ has nothing behind it, so these stay. A
// message that is a code alone becomes empty.
TEST(HeroMessages, LoseOnlyALeadingResultCode) {
    const std::pair<const char*, const char*> cases[] = {{"INV_FULL Túi đầy", "Túi đầy"},
                                                         {"SHOP_OPEN", ""},
                                                         {"OK rồi", "OK rồi"},
                                                         {"A_1 x", "A_1 x"},
                                                         {"A_ x", "A_ x"},
                                                         {"", ""}};
    for (const auto& [message, expected] : cases) {
        EXPECT_EQ(Human(message), expected) << message;
    }
}

// A bracket goes if it opens with TEMP or DEV, along with the space before it; other brackets
// stay, and so does one that is never closed.
TEST(SkillTexts, LoseTheDesignersRemarks) {
    EXPECT_EQ(SkillSlots::WithoutRemarks("Máu +5% (TEMP a) (gốc) (DEV)"), "Máu +5% (gốc)");
    EXPECT_EQ(SkillSlots::WithoutRemarks("Công (TEMP"), "Công (TEMP");
}

// Each pair is a number of troops and the places one takes; the last argument is the room. In the
// first case three rounds of 1 + 5 fill 18 of 20, the second kind runs out, and two more of the
// first make 5 and 3. A room of 0 sets no limit, and a negative number counts as none.
TEST(AttackTeam, IsFilledOneOfEachKindInTurn) {
    using AttackTeam::Fit;
    EXPECT_THAT(Fit({{15, 1}, {3, 5}}, 20).counts, ElementsAre(5, 3));
    EXPECT_THAT(Fit({{20, 1}, {5, 4}}, 10).counts, ElementsAre(2, 2));
    EXPECT_THAT(Fit({{-3, 1}, {5, 4}}, 0).counts, ElementsAre(0, 5));
}

TEST(UpgradeClarity, TellsTimesInTwoUnitsAndFindsTheTownHall) {
    // The smaller unit is left out when it is zero, and 305 seconds lose their odd 5 although 125
    // keep theirs. 90000 is one day of 86400 and one hour of 3600.
    const std::pair<int, const char*> cases[] = {
        {0, "Xong ngay"}, {59, "59 giây"},        {60, "1 phút"},    {125, "2 phút 5 giây"},
        {305, "5 phút"},  {3660, "1 giờ 1 phút"}, {86400, "1 ngày"}, {90000, "1 ngày 1 giờ"}};
    for (const auto& [seconds, expected] : cases) {
        EXPECT_EQ(ZARN_UpgradeClarity::TimeVi(seconds), expected);
    }
    using enum Data::BuildingID;
    // The answer is the town hall level needed, or 0 if none is found.
    EXPECT_EQ(RequiredTownHall(tangkinh, 1), 2);
    EXPECT_EQ(RequiredTownHall(goldmine, 8), 5);
    EXPECT_EQ(RequiredTownHall(goldmine, 9), 0) << "named only among the first eight";
    EXPECT_EQ(RequiredTownHall(townhall, 2), 0);
}

TEST(Generals, TheChoiceIsStoredAndFallsBackToTheFirst) {
    Preferences::SetString(ZARN_Generals::PREF, "retired");
    EXPECT_EQ(ZARN_Generals::Selected().key, "velmorin");
    ZARN_Generals::Select("seloune");
    // An unknown key is ignored when chosen, so the earlier choice stands; an unknown key already
    // stored falls back to the first general.
    ZARN_Generals::Select("nobody");
    EXPECT_EQ(ZARN_Generals::Selected().unit, Data::UnitID::valkyrie);
    EXPECT_EQ(ZARN_Generals::SourceLabel(2), "THẦN THOẠI");
    EXPECT_EQ(ZARN_Generals::SourceLabel(-1), "?");
}

}  // namespace
}  // namespace Orvessa::Keepwright
