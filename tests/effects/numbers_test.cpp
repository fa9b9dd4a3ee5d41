// Floating numbers, and the events that make them.
#include <gmock/gmock.h>

#include "effects/flat/kim_reflect_fx.hpp"
#include "effects/numbers/damage_feedback.hpp"
#include "effects/numbers/elem_feedback.hpp"
#include "effects/numbers/held_numbers.hpp"
#include "effects/numbers/showcase.hpp"
#include "engine/scene/registry.hpp"
#include "stage/battle_on_show.hpp"
#include "tests/support/engine/pixel_test.hpp"
#include "tests/support/launch/launch_options.hpp"
#include "tests/support/sim/builders.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using Kind = ZARN_FloatText::Kind;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

// Makes floating numbers in a scene and reads them back as texts. Each test starts with no launch
// options, and the destructor closes the battle that ShowBattle or the test itself may have put on
// the stage, so that it does not reach the next test.
class Numbers : public PixelTest {
protected:
    Numbers() { LaunchWith({}); }
    ~Numbers() override { Stage::CloseBattle(); }

    // Finds just the active texts: those that have faded wait in the pool, switched off, and do
    // not count.
    static std::vector<std::string> Showing() {
        std::vector<std::string> texts;
        for (const Handle<ZARN_FloatText>& text : FindAll<ZARN_FloatText>()) {
            texts.push_back(text->Text()->Text());
        }
        return texts;
    }

    /// One building, and one unit.
    static Battle& ShowBattle() {
        const std::shared_ptr<Battle> battle =
            Samples::StartBattle({Samples::House(Data::BuildingID::townhall, 20, 20)});
        battle->AddUnit(Samples::Bystander(), 5, 5);
        Samples::RunFrames(*battle, 2);
        Stage::ShowBattle({.battle = battle});
        // Clears what earlier hits left behind, since hits are judged against the recent ones.
        ZARN_DamageFeedback::ResetBattle();
        return *battle;
    }
};

TEST_F(Numbers, ReflectedDamageGlintsAtItsSourceAndCountsWhereItStrikes) {
    Stage::ShowBattle({.buildings = {{.id = 5, .node = Node::Create("Tower")}}});
    Stage::AddUnit({.id = 9, .node = Node::Create("Monk")});
    Stage::UnitNode(9)->SetPosition({2, 0, 0});
    // The number goes to the side that is struck. No unit 404 stands on the stage, so only the
    // first call finds a place for one.
    ZARN_KimReflectFx::OnReflect(9, 5, 30, /*toBuilding=*/true);
    ZARN_KimReflectFx::OnReflect(5, 404, 30, /*toBuilding=*/false);
    std::vector<float> glints;
    for (const Handle<ZARN_KimReflectFx>& glint : FindAll<ZARN_KimReflectFx>()) {
        glints.push_back(glint->GetNode()->Position().x);
    }
    // The monk stands at x = 2 and the tower at 0. The order in which FindAll gives the glints is
    // not relied on.
    EXPECT_THAT(glints, UnorderedElementsAre(2, 0, 0));
    EXPECT_EQ(Showing().size(), 1u);
}

TEST_F(Numbers, ABurstFillsSixSlotsAndAPauseBeginsAnew) {
    const std::int64_t key = ZARN_FloatText::KeyOf({-3, -3, 0}, {});
    const int recycles = ZARN_FloatText::SlotRecycles;
    // After slot 5 the burst starts over at 0. Pauses of 0.7 seconds are short enough to keep it
    // going.
    for (const int slot : {0, 1, 2, 3, 4, 5, 0, 1}) {
        EXPECT_EQ(ZARN_FloatText::NextSlot(key), slot);
        RunFor(0.7f);
    }
    // Another place has a burst of its own, which starts at slot 0.
    EXPECT_EQ(ZARN_FloatText::NextSlot(ZARN_FloatText::KeyOf({3, -3, 0}, {})), 0);
    RunFor(0.2f);
    // By now 0.9 seconds have passed since the last number, so the burst is over and 0 comes where
    // 2 would have followed.
    EXPECT_EQ(ZARN_FloatText::NextSlot(key), 0);
    // Only the two numbers past the sixth count as recycled, not the fresh start after the pause.
    EXPECT_EQ(ZARN_FloatText::SlotRecycles - recycles, 2);
}

TEST_F(Numbers, AnElementKeepsItsMainNumberCompanyForAWhile) {
    const Handle<Node> target = Node::Create("target");
    const auto start = [&] {
        return ZARN_FloatText::Num({.kind = Kind::Element, .text = "+9", .follow = target})
            ->GetNode()
            ->Position();
    };
    ZARN_DamageFeedback::Hit(Kind::Normal, Vec3(0), 58, "", target);
    ZARN_DamageFeedback::Heal(Vec3(0), 5, 1, target);
    // A recent main number pushes the element's number 0.3 further to the left, from -0.03 to
    // -0.33; after 1.6 seconds that has ended.
    EXPECT_LT(Distance(start(), {-0.33f, 0.2f, 0}), 1e-4f);
    RunFor(1.6f);
    EXPECT_LT(Distance(start(), {-0.03f, 0.2f, 0}), 1e-4f);
}

TEST_F(Numbers, HealsThatComeTogetherDoNotCoverEachOther) {
    std::vector<Vec3> places;
    for (int heal = 0; heal < 4; ++heal) {
        const Vec3 at = ZARN_DamageFeedback::Heal(Vec3(0), 17, 1, {})->GetNode()->Position();
        // Each heal is compared with all the earlier ones, not just the last, so two places that
        // merely take turns would be noticed.
        for (const Vec3 other : places) {
            EXPECT_GT(Distance(at, other), 0.29f);
        }
        places.push_back(at);
    }
}

TEST_F(Numbers, ANumberFollowsItsTargetAndStaysWhereThatFell) {
    const Handle<Node> target = Node::Create("target");
    // 12.5 is written without its fraction, and the suffix follows it.
    const auto number = ZARN_DamageFeedback::Hit(Kind::Normal, Vec3(0), 12.5f, "!", target);
    EXPECT_THAT(Showing(), ElementsAre("-12!"));
    target->SetPosition({10, 0, 0});
    // One frame lets the number catch up before the target is gone, so that it has a place near x
    // = 10 to stay at.
    RunFrames();
    Destroy(target);
    RunFor(0.6f);
    EXPECT_NEAR(number->GetNode()->Position().x, 9.7f, 0.17f);
    // Still opaque after 0.6 seconds, at 0.41 some 0.2 later, and no longer live after another
    // 0.2.
    EXPECT_EQ(number->Text()->color.a, 1);
    RunFor(0.2f);
    EXPECT_NEAR(number->Text()->color.a, 0.41f, 0.01f);
    RunFor(0.2f);
    EXPECT_EQ(ZARN_FloatText::Live, 0);
}

TEST_F(Numbers, ARepeatedWordShowsOnceButNumbersStack) {
    const auto spawn = [](std::string_view text, float x) {
        return ZARN_FloatText::Spawn({.at = {x, 0, 0}, .text = text, .size = 10, .scale = 0.5f});
    };
    EXPECT_TRUE(spawn("Né", 50));
    // The same word one unit away, while the first still shows, gives an empty handle.
    EXPECT_FALSE(spawn("Né", 51));
    spawn("-5", 0);
    // Each further number rises by 0.88 and changes sides: first 1.28 to the right, then 1.28 to
    // the left at 2 * 0.88 = 1.76.
    EXPECT_LT(Distance(spawn("-5", 0)->GetNode()->Position(), {1.28f, 0.88f, 0}), 1e-4f);
    EXPECT_LT(Distance(spawn("-5", 0)->GetNode()->Position(), {-1.28f, 1.76f, 0}), 1e-4f);
    RunFor(1);
    EXPECT_TRUE(spawn("Né", 51));
}

TEST_F(Numbers, ThePoolIsCappedAndHandsOutPlainTexts) {
    ZARN_FloatText::Prewarm(120);
    RunFrames();
    // 120 were asked for, but the pool stops at 96.
    EXPECT_EQ(FindAll<ZARN_FloatText>(Inactive::Include).size(), 96u);

    const auto crit = ZARN_FloatText::Num({.kind = Kind::Crit, .text = "-9"});
    RunFor(1.4f);
    const auto plain = ZARN_FloatText::Num({.text = "-1"});
    // The checks below prove something only if the plain number got the very object that the crit
    // had used, gradient and colour included.
    ASSERT_EQ(plain, crit);
    EXPECT_FALSE(plain->Text()->Gradient());
    EXPECT_EQ(plain->Text()->color, ZARN_FloatText::C_NORMAL);
    // Destroyed from outside instead of fading out; the live count must come down all the same.
    plain->GetNode()->DestroyNow();
    EXPECT_EQ(ZARN_FloatText::Live, 0);
}

TEST_F(Numbers, HitsAreClassedAgainstTheRecentOnes) {
    // The order matters, since a hit may shift the measure for the next: 53 is Small, yet 51 after
    // it is Normal. Health counts too: 100 of 400 is a quarter and makes a Skill, while 100 of 401
    // falls just short.
    const struct {
        float damage;
        Kind kind;
        bool skill = false;
        float health = 0;
    } hits[] = {{100, Kind::Normal},
                {0, Kind::Normal},
                {900, Kind::Skill, true},
                {100, Kind::Skill, false, 400},
                {100, Kind::Normal, false, 401},
                {160, Kind::Skill},
                {53, Kind::Small},
                {51, Kind::Normal}};
    ZARN_DamageFeedback::ResetBattle();
    for (const auto& hit : hits) {
        EXPECT_EQ(ZARN_DamageFeedback::Classify(hit.damage, hit.skill, hit.health), hit.kind)
            << hit.damage;
    }
    // A crit outranks a skill, however small the damage.
    EXPECT_EQ(ZARN_DamageFeedback::Classify(1, true, 0, /*crit=*/true), Kind::Crit);
    ZARN_DamageFeedback::ResetBattle();
    // With no earlier hits to compare with, even 1 is Normal.
    EXPECT_EQ(ZARN_DamageFeedback::Classify(1, false), Kind::Normal);
}

TEST_F(Numbers, DamageOverTimeIsSummedForASecond) {
    ShowBattle();
    // ShowBattle has one building, so 1 and -1 point at nothing and show nothing. Building 0
    // gathers 2 * 6.75 + 0.4 = 13.9, which is shown as 14.
    for (const int building : {0, 0, 1, -1}) {
        ZARN_DamageFeedback::OnDotTick(building, 6.75f, 2);
    }
    ZARN_DamageFeedback::OnDotTick(0, 0.4f, 3);
    RunFor(0.9f);
    ZARN_DamageFeedback::Tick();
    EXPECT_THAT(Showing(), ElementsAre());
    RunFor(0.1f);
    ZARN_DamageFeedback::Tick();
    // The second call must not show the same sum again.
    ZARN_DamageFeedback::Tick();
    ASSERT_THAT(Showing(), ElementsAre("-14"));
    EXPECT_EQ(FindFirst<WorldText>()->color, ZARN_FloatText::C_BURN);
}

TEST_F(Numbers, ElementHitsAreThrottledByDefenderAndMayBeHeld) {
    Battle& battle = ShowBattle();
    const auto consume = [&](std::vector<Battle::ZarnElemHit> hits) {
        battle.zarnElemHits = std::move(hits);
        ZARN_ElemFeedback::Consume(battle);
        EXPECT_TRUE(battle.zarnElemHits.empty());
    };
    // In turn: 0.4 is too small to show and does not use up the building's turn; a hit without rel
    // shows nothing; the 2.5 is shown; the 3 comes too soon after it on the same building; the
    // unit has a turn of its own; and there is no building 4.
    consume({{.rel = -1, .delta = -0.4f},
             {.delta = 7},
             {.rel = -1, .delta = -2.5f},
             {.rel = 1, .delta = 3},
             {.onUnit = true, .rel = 1, .delta = 9},
             {.index = 4, .rel = 1, .delta = 5}});
    // The minus here is the long sign, not the hyphen that damage numbers use.
    EXPECT_THAT(Showing(), UnorderedElementsAre("−2", "+9"));
    // Outlasts both the texts on show and the building's wait, so the next hit is free to appear.
    RunFor(0.8f);

    std::function<void()> held;
    const auto holder = [&](bool holds) {
        // A holder that declines clears held, so if it were asked after another had accepted, the
        // call of held below would throw.
        return NumberHolder{.offerExtra = [&held, holds](const HeldNumbers::Show& show) {
            held = holds ? show : nullptr;
            return holds;
        }};
    };
    // The later one is asked only when the earlier declines.
    using enum NumberHolders::Place;
    NumberHolders::Set(SectHero, holder(true));
    NumberHolders::Set(ModularHero, holder(false));
    NumberHolders::Set(Spear, {});
    consume({{.rel = 1, .delta = 3}});
    // The test has its own copy of the held show, which therefore still works when its holder is
    // gone.
    NumberHolders::Set(SectHero, {});
    EXPECT_THAT(Showing(), ElementsAre());
    held();
    EXPECT_THAT(Showing(), ElementsAre("+3"));

    RunFor(0.8f);
    // The switch hides the numbers, yet the list of hits is still emptied, as consume checks.
    LaunchWith({"-zarnelemfx", "0"});
    consume({{.rel = 1, .delta = 3}});
    EXPECT_THAT(Showing(), ElementsAre());
}

}  // namespace
}  // namespace Orvessa::Testing
