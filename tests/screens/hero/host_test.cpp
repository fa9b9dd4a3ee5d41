/*
 * Checks what the hero screens and the town around them make of each new state: announcements,
 * level texts, redrawn panels, healing, the battle strip, goal cards and scrolling strips. Enter
 * signs a prepared hero in, and after that a test either changes the held state with Pretend or
 * changes the town with EditOnServer and waits for a sync. The screens are then read back by node
 * name. Time is moved by hand through Clock where wounds are concerned. Stage, hooks and the held
 * state are shared by all of these screens, so the order of changes within a test matters, and a
 * hook that refers to a local is cleared before the test ends.
 */
#include "base/upgrade/ui_building_upgrade.hpp"
#include "core/clock.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/scroll_view.hpp"
#include "screens/hero/battle/battle_strip.hpp"
#include "screens/hero/gear/gear_screen.hpp"
#include "screens/hero/hero_art.hpp"
#include "screens/hero/panel_parts.hpp"
#include "screens/hooks.hpp"
#include "server/town/town.hpp"
#include "session/answers/battle.hpp"
#include "session/events.hpp"
#include "session/hero_injury.hpp"
#include "stage/raid.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "tests/support/screens/hero_screens_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using testing::HasSubstr;
using HeroHost = HeroScreensTest;
using Injury = ZARN_HeroInjuryUI;

TEST_F(HeroHost, AnnouncesWhatAStateBrings) {
    Enter({"sect"});
    EXPECT_EQ(Announced(), "") << "the first state is no news";
    // The rows build on one another, since each changes the state left by the row before:
    // experience 30 and then 40 announces +10, not +40. A sect's rise takes the place of the plain
    // level message, SHOP_CLOSED leaves the previous text standing, and a code that is not known
    // is shown whole, while INV_FULL loses its code. The last row shows a level and a message
    // joined on two lines.
    const struct {
        std::function<void(ZarnState&)> change;
        const char* expected;
    } cases[] = {
        {[](ZarnState& s) { s.heroXp = 30; }, "Kinh nghiệm nhân vật +30  (30 / 128)"},
        {[](ZarnState& s) { s.heroXp = 40; }, "Kinh nghiệm nhân vật +10  (40 / 128)"},
        {[](ZarnState& s) { s.heroXp = 50, s.heroCap = s.heroLevel; },
         "Kinh nghiệm nhân vật +10  (50 / 128)"},
        {[](ZarnState& s) { s.heroLevel = 2; }, "NHÂN VẬT LÊN CẤP 2!"},
        {[](ZarnState& s) { s.skills[1].learned = true; }, "LĨNH HỘI VÕ CÔNG MỚI: PHÁ GIỚI TRẢM\n"},
        {[](ZarnState& s) { s.heroLevel = 3, s.message = "SECTUP_OK"; }, "MÔN PHÁI THĂNG CẤP 1!"},
        {[](ZarnState& s) { s.skills[2].learned = true, s.message = "LEARN_OK đã học"; }, "ĐÃ HỌC"},
        {[](ZarnState& s) { s.message = "INV_FULL Túi đầy"; }, "Túi đầy"},
        {[](ZarnState& s) { s.message = "SHOP_CLOSED"; }, "Túi đầy"},
        {[](ZarnState& s) { s.message = "ODD_CODE stays"; }, "ODD_CODE stays"},
        {[](ZarnState& s) { s.heroLevel = 4, s.message = "Nhặt được: Kiếm."; },
         "NHÂN VẬT LÊN CẤP 4!\nNhặt được: Kiếm."},
    };
    for (const auto& c : cases) {
        Pretend(c.change);
        // Just the beginning is compared, because an announcement may go on after the expected
        // words, as the one for a new skill does after its line break.
        EXPECT_THAT(Announced(), testing::StartsWith(c.expected));
    }
    // Unlike SHOP_CLOSED above, BUY_OK leaves no earlier text on show.
    Pretend([](ZarnState& state) { state.message = "BUY_OK"; });
    EXPECT_EQ(Announced(), "");
    // A copy is needed, as the next change empties the list in the state. Two of these skills are
    // learned, so their return would be announced if a skill absent from the previous state
    // counted as newly learned.
    const std::vector<ZarnSkillState> skills = State().skills;
    Pretend([](ZarnState& state) { state.skills.clear(); });  // of another route
    Pretend([&](ZarnState& state) { state.skills = skills; });
    EXPECT_EQ(Announced(), "") << "the old route's skills are not new";
}

TEST_F(HeroHost, TheTownSaysWhatTheHeroNeedsForTheNextLevel) {
    Enter({"sect"});
    // Below the cap the numbers are shown, and at the cap the town hall is named instead. Level 30
    // of 30 is at its cap too, so the highest level has to be told apart from an ordinary cap.
    const struct {
        int level;
        int cap;
        const char* text;
    } cases[] = {{4, 5, "Cấp 4 · 1.234/5.678 KN"},
                 {5, 5, "Cấp 5 (nâng Nhà Chính)"},
                 {30, 30, "Cấp 30 (tối đa)"}};
    for (const auto& c : cases) {
        Pretend([&](ZarnState& state) {
            state.heroLevel = c.level;
            state.heroCap = c.cap;
            state.heroXp = 1234;
            state.heroXpNeed = 5678;
        });
        EXPECT_EQ(UI_Main::instanse->_xpText->Text(), c.text);
    }
}

TEST_F(HeroHost, APanelIsDrawnAnewOnlyAfterAPress) {
    Enter({"sect"});
    OpenPanel("gear");
    // The handle turns false once its node is destroyed, which is how the test notices a redraw.
    const Handle<Node> close = Showing("Close");
    const Vec2 beside{1, 1};
    // The new state arrives between press and release. A redraw at that moment would destroy the
    // node under the pointer, and the release would have no button left to click.
    const auto holdDuringAState = [](Vec2 at) {
        PressMouse(at);
        Pretend([](ZarnState& state) { ++state.silver; });
        ReleaseMouse(at);
        RunFrames();
    };
    holdDuringAState(beside);
    EXPECT_FALSE(close) << "the panel shows the new state";
    // The button is looked up again because the first press ended in a redraw and the old handle
    // is empty.
    holdDuringAState(CenterOf(Showing("Close")));
    EXPECT_EQ(Host().OpenPanelName(), "") << "the pressed button was still there to click";
}

TEST_F(HeroHost, AnotherAccountGetsItsOwnStateAndNothingIsAnnounced) {
    Enter({"veteran"});
    const int level = State().heroLevel;
    // The choice of blue lives in the screen, not in the state, so it has to be reset separately
    // when the account changes.
    Host().Panel<GearScreen>().quickSale.blue = true;
    OpenPanel("sect");
    // Level and skills are lowered so that the state fetched later looks like a rise. If the two
    // were compared, a new level would be announced.
    Pretend([](ZarnState& state) {
        state.heroLevel = 1, state.skills.resize(1);
        state.heroHpPct = 0.4f;
    });

    // The state is dropped while the panel is still open, and more than one second passes, so its
    // countdown has to tick with no state to read.
    ZARN_SliceClient::Forget();
    RunFor(1.1f);  // the open panel counts the seconds of his recovery
    Host().ClosePanel(/*restoreHome=*/true);
    SessionEvents::accountChanged.Raise();
    SessionEvents::signedIn.Raise();
    // Signing in fetches the state from the server, which brings back the level that Pretend had
    // lowered.
    Await([] { return Held::state != nullptr; });
    EXPECT_EQ(State().heroLevel, level);
    EXPECT_EQ(Announced(), "");
    EXPECT_FALSE(Host().Panel<GearScreen>().quickSale.blue) << "he has not offered his blue gear";
}

TEST_F(HeroHost, IdsThatLeaveTheirFolderHaveNoPicture) {
    // The same picture is found through its proper folder first, so the refusal on the next line
    // is due to the id and not to a missing file.
    ASSERT_TRUE(HeroArt::Picture("ZARN_UI2/", "ui2_btn"));
    EXPECT_FALSE(HeroArt::Picture("", "ZARN_UI2/ui2_btn"));
    EXPECT_FALSE(HeroArt::ZarnIcon("../ZARN_UI2/ui2_btn"));
    // The length is given by hand: 15 characters, the zero and the x make 17. Without it the view
    // would end at the zero and hold an ordinary id.
    EXPECT_FALSE(HeroArt::ZarnIcon(std::string_view("SKILL_SL_DAO_21\0x", 17)));
    EXPECT_EQ(HeroArt::SealPath("SECT_.."), "");
    EXPECT_EQ(HeroArt::SealPath("SECT_1"), "");
}

TEST_F(HeroHost, WoundsHealOnTheClientsClock) {
    Enter({"sect"});
    Pretend([](ZarnState& state) { state.heroHpPct = 0.4f; });
    // From 40% to 60% in 60 seconds is 20% a minute, so the remaining 40% takes the two minutes in
    // the text.
    Clock::Advance(60);
    RunFrames();
    EXPECT_THAT(Injury::Line(), HasSubstr("Máu tướng 60%</color> — hồi đầy sau 2:00"));
    EXPECT_THAT(Injury::Line(), HasSubstr("mua ở BẢO CÁC"));

    const Handle<Node> slot = AddRect(Kit::MakeCanvas("Bar", 1), "Slot");
    Injury::DecorateSlot(slot);
    Pretend([](ZarnState& state) { state.heroKoSec = 90; });
    // Of 90 seconds 59.8 are left, and the text rounds them up to 1:00.
    Clock::Advance(30.2);
    RunFrames();
    EXPECT_TRUE(Showing("~ZARN_InjDim"));
    EXPECT_THAT(TextOf("~ZARN_InjTxt"), HasSubstr("DƯỠNG THƯƠNG 1:00"));
    // Now 90.2 seconds have passed since the hero was put out of action, just over the 90 he
    // needed.
    Clock::Advance(60);
    RunFrames();
    EXPECT_FALSE(Injury::Hurt());
    EXPECT_FALSE(Showing("~ZARN_InjDim"));

    Data::Unit hero;
    Answers::battleStarted.Raise({.battleStart = -1});
    // The hook does two things in one call: it answers whether the hero must stay at home, and if
    // he may go it writes his starting health into the unit. A start of -1 refuses him, while 350
    // lets him go with 350.
    EXPECT_TRUE(Stage::RaidHooks::refusesHero(hero));
    Answers::battleStarted.Raise({.battleStart = 350});
    EXPECT_FALSE(Stage::RaidHooks::refusesHero(hero));
    EXPECT_EQ(hero.zarnStartHealth, 350);
}

TEST_F(HeroHost, TheServerIsAskedHowTheHeroIsOnceTheMachineHasSlept) {
    Enter({"sect"});
    Pretend([](ZarnState& state) { state.heroKoSec = 290; });
    // A sync is let through first, so that it is not counted among the states that follow the
    // sleep.
    AwaitSync();
    EXPECT_TRUE(Injury::IsOutOfAction());
    // Eight hours are 28800 seconds, far beyond the 290 he needed. The calendar alone is moved, as
    // when a machine sleeps.
    Clock::MoveCalendar(8 * 3600);
    const int version = Held::stateVersion;
    AwaitSync();
    Await([] { return !Injury::IsOutOfAction(); });
    // One more sync gives a second, needless request the time to show up in the version.
    AwaitSync();
    EXPECT_EQ(Held::stateVersion, version + 1) << "asked once";
}

TEST_F(HeroHost, TheStripAccompaniesOnlyStrongholdBattles) {
    Enter({"sect"});
    Held::battleStage = 1;
    Stage::raid.type = Data::BattleType::quest;
    Stage::RaidEvents::displayed.Raise();
    // The strip shows 2.5 damage as 2 and adds both skills, 1 + 2, to ×3. The last skill carries
    // the present time, so its name is shown at first and fades from the text after a while.
    BattleStrip::instance->tally = {.heroDamageShown = 2.5f,
                                    .heroSkillShown = 1,
                                    .heroSkill2Shown = 2,
                                    .lastSkillT = Time::Now(),
                                    .lastSkillText = "Trảm"};
    RunFrames();
    EXPECT_EQ(TextOf("HudStage"), "CỨ ĐIỂM 1  ·  Trại Sơn Tặc");
    EXPECT_THAT(TextOf("HudDmg"), HasSubstr("Vừa ra:  Trảm"));
    PlayUntil([] { return !ShowsText("Vừa ra"); });
    EXPECT_EQ(TextOf("HudDmg"), "Sát thương (tạm tính): 2   ·   chiêu ×3");

    // The test leaves battleStage at 1, so the strip has to disappear because the raid itself is
    // no longer a quest.
    Stage::raid = {};
    Stage::RaidEvents::displayed.Raise();
    EXPECT_FALSE(Showing("HudDmg"));
}

TEST_F(HeroHost, TheHomeCardsLeadToTheTowerAndTheTownHall) {
    Enter({"sect"}, {"-zarnnextgoal", "1"});
    std::string room;
    HeroHooks::enterWorldRoom.Fill([&](const std::string& key) { room = key; });
    // The same button is pressed twice, first with a recovering hero and then with a healthy one.
    // Just the second press may reach the hook and fill in the room.
    Pretend([](ZarnState& state) { state.heroKoSec = 600; });
    Press("R/Go");
    EXPECT_THAT(Announced(), HasSubstr("DƯỠNG THƯƠNG"));
    EXPECT_EQ(room, "") << "the tower sends home a hero who recovers";
    Pretend([](ZarnState& state) { state.heroKoSec = 0; });
    Press("R/Go");
    EXPECT_EQ(room, fmt::format("ttt1_{}@ttt", Player::instanse->data.id));
    Pretend([](ZarnState& state) { state.newbieTttDone = true; });
    EXPECT_FALSE(Showing("R/Go"));
    HeroHooks::enterWorldRoom.Clear();

    Click(Showing("Bg2"));
    RunFrames(3);
    // The upgrade dialog opens for the selected building, so the rest would mean nothing with
    // another one selected.
    ASSERT_EQ(Building::selectedInstanse, First(Data::BuildingID::townhall));
    // The price is 1000, hence the missing 700 with 300 in stock.
    Player::instanse->gold = 300;
    UI_BuildingUpgrade::instanse->Open();
    EXPECT_EQ(TextOf("Gold/~ZarnLbl"), "Vàng · THIẾU 700");
    EXPECT_EQ(UI_BuildingUpgrade::instanse->reqGold->Text(), "1.000  <size=75%>(có 300)</size>");
}

TEST_F(HeroHost, TheGoalsCardIsReadyOnlyWhenTheHallCanBeUpgraded) {
    using enum Data::BuildingID;
    Enter({"sect"}, {"-zarnnextgoal", "1"});
    // Sets the level of each building of one kind and leaves the others as they are.
    const auto setLevel = [](Server::Town& town, Data::BuildingID kind, int level) {
        for (Server::TownBuilding& building : town.buildings) {
            building.level = building.kind == kind ? level : building.level;
        }
    };
    // The rows change the same town one after another, so each starts from what the row before
    // left there.
    const struct {
        const char* name;
        const char* text;
        std::function<void(Server::Town&)> change;
    } cases[] = {
        {"ready", "ĐỦ — BẤM ĐỂ NÂNG NHÀ CHÍNH 2",
         [](Server::Town& town) { town.stock.gold = 1500; }},
        {"short", "· còn thiếu 700 Vàng", [](Server::Town& town) { town.stock.gold = 300; }},
        {"storage", "· phải có Kho Vàng cấp 2",
         [&](Server::Town& town) {
             // With the hall at 2 even full stores do not pay for the next level, so the card asks
             // for a bigger store and not for more gold.
             setLevel(town, townhall, 2);
             town.stock = town.Capacity();
         }},
        {"builders", "· thợ xây đều đang bận",
         [&](Server::Town& town) {
             for (const auto kind : {goldstorage, elixirstorage, barracks, armycamp}) {
                 setLevel(town, kind, 4);
             }
             // The stock is filled after the levels have risen, so that it is measured by the
             // larger stores.
             town.stock = town.Capacity();
             // One job of an hour is enough to keep the builders busy here.
             town.buildings.back().work =
                 Server::Work{.end = town.time.AddSeconds(3600), .seconds = 3600};
         }},
        {"missing", "· phải có Trụ Tên cấp 3",
         [&](Server::Town& town) {
             // Nothing here ends the job from the row before, so the missing tower has to be named
             // ahead of the busy builders.
             setLevel(town, townhall, 3);
             setLevel(town, goldstorage, 5);
             setLevel(town, elixirstorage, 5);
         }},
    };
    for (const auto& c : cases) {
        EditOnServer(c.change);
        AwaitSync();
        PlayUntil([&] { return ShowsText(c.text); });
        PhotographBoth(fmt::format("goal_{}", c.name));
        // The dialog is opened on the hall for each case, so that its button can be compared with
        // the card. The two must agree: the button works in the first case and in no other.
        Building::selectedInstanse = First(townhall);
        UI_BuildingUpgrade::instanse->Open();
        EXPECT_EQ(UI_BuildingUpgrade::instanse->_upgradeButton->interactable,
                  std::string_view(c.name) == "ready");
        UI_BuildingUpgrade::instanse->Close2();
        First(townhall)->Deselected();
    }
    // The town is still in the last case, where a tower is missing, and the card leads to the hall
    // all the same.
    Click(Showing("Bg2"));
    RunFrames(3);
    EXPECT_EQ(Building::selectedInstanse, First(townhall)) << "whatever else has to rise";
}

TEST_F(HeroHost, ACardStripStartsOnItsFocusAndStepsByCards) {
    Enter({"sect"});
    const Handle<Node> root = Kit::Root(Kit::MakeCanvas("Cards", 9000));
    const Edges view{0, 200, 1000, 600};
    // The content is a single unit wider than the view of 1000, too little for the strip to show a
    // bar.
    ZARN_CardStrip::Make(root, "Few", view, {.contentW = 1001, .step = 500});
    EXPECT_FALSE(Showing("FewBar"));

    // Content of 3000 in a view of 1000 leaves 2000 to scroll. Centring 1500 starts at 1000, which
    // is 0.5. One step of 800 leads to 1800, or 0.9, and the next would reach 2600 but stops at
    // the end.
    ZARN_CardStrip::Make(root, "Many", view, {.contentW = 3000, .step = 800, .focusX = 1500});
    const auto position = [] {
        return Showing("ManyView")->Get<ScrollView>()->Position(kHorizontal);
    };
    EXPECT_FLOAT_EQ(position(), 0.5f);
    Press("ManyNext");
    EXPECT_FLOAT_EQ(position(), 0.9f);
    Press("ManyNext");
    EXPECT_FLOAT_EQ(position(), 1);
}

TEST_F(HeroHost, TheStrongholdsStayWhereTheyWereScrolledUntilTheirPageCloses) {
    Enter({"sect"});
    const auto position = [] {
        return Showing("PveView")->Get<ScrollView>()->Position(kHorizontal);
    };
    ZARN_SliceUI::I->Open("pve");
    const float first = position();
    Press("PveNext");
    const float scrolled = position();
    EXPECT_GT(scrolled, first);
    // A rebuild makes the page anew, so the position has to be carried over from the old strip.
    // Closing the page drops it, and the next opening starts where the first did.
    ZARN_SliceUI::I->Rebuild("pve");
    EXPECT_FLOAT_EQ(position(), scrolled) << "news rebuilds it";
    ZARN_SliceUI::I->ClosePanel(/*restoreHome=*/true);
    ZARN_SliceUI::I->Open("pve");
    EXPECT_FLOAT_EQ(position(), first);
}

}  // namespace
}  // namespace Orvessa::Testing
