// The hero's panels, played by taps against the real server.
#include "core/clock.hpp"
#include "core/strings.hpp"
#include "engine/input/input.hpp"
#include "heroes/figure/hero_models.hpp"
#include "screens/hero/army_pick.hpp"
#include "screens/hero/daily.hpp"
#include "screens/hero/sect/library_screen.hpp"
#include "screens/hero/sect/loadout_screen.hpp"
#include "screens/hero/sect/skill_slots.hpp"
#include "server/army/troops.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "stage/stage.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "tests/support/net/slow_relay.hpp"
#include "tests/support/screens/hero_screens_test.hpp"
#include "ui/dialogs/confirm_box.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using testing::ElementsAre;
using testing::HasSubstr;

// Both helpers read the state as it is at the moment of the call. Active gives a reference into
// the present loadout, so a test that compares before and after must copy it first.
class HeroRound : public HeroScreensTest {
protected:
    static const std::vector<std::string>& Active() { return State().loadout->active; }
    // Returns a copy, so it has to be called again after each answer. The result of the search is
    // dereferenced unchecked: the kind must be in the army.
    static ZarnArmyRow Row(std::string_view kind) {
        return *std::ranges::find(State().army, kind, &ZarnArmyRow::unitType);
    }
};

TEST_F(HeroRound, ANewPlayerJoinsASectAndKeepsItOverARestart) {
    Enter();
    ASSERT_EQ(Host().OpenPanelName(), "choose");
    EXPECT_FALSE(Showing("Root1920/Close"));
    EXPECT_FALSE(UI_Main::instanse->isActive());

    Press("PvRoute1");
    EXPECT_EQ(HeroModels::SectCode(), "TLC") << "the picture is of the route that was picked";
    Press("ScH8");
    EXPECT_EQ(TextOf("PvName"), "Võ Đang");
    EXPECT_TRUE(Showing("PvRouteOn0")) << "another sect starts on its first route";
    Press("PvRoute1");
    // The lock is taken by hand to stand for a choice on its way to the server. While it is held
    // the join button shows "…", and it must be released before the next request is made.
    const OrderId choice{RequestsID::SECTCHOOSE};
    ASSERT_TRUE(Held::lock.Take(choice));
    RunFrames(2);
    EXPECT_EQ(TextOf("PvJoin"), "…") << "an earlier choice is still to be answered";
    Held::lock.Answered(choice);
    // No button offers this id, so the request is made directly to get the server's refusal.
    Ask([] { Held::ChooseSect("SECT_99"); });
    EXPECT_EQ(TextOf("Msg"), "Không có môn phái hoặc nhánh này.");
    PressAndAwait("PvJoin");
    // Buttons count from 0 and ids from 1: ScH8 is SECT_09, and PvRoute1 is its R2.
    EXPECT_EQ(State().routeId, "SECT_09_R2");
    PlayUntil([] { return Strings::Contains(Announced(), "LĨNH HỘI VÕ CÔNG MỚI"); });
    EXPECT_EQ(Host().OpenPanelName(), "");
    EXPECT_TRUE(Showing("BtnDaily"));
    EXPECT_THAT(UI_Main::instanse->_xpText->Text(), HasSubstr("Cấp 1 · 0/"));

    Host().OpenSect();
    Player::RestartGame();
    // The player object goes away during later frames, not within the call, and one more frame is
    // run before the screen is looked at.
    PlayUntil([] { return !Player::instanse; });
    RunFrames();
    EXPECT_FALSE(Showing("BG")) << "the panel would cover the start screen";

    // The held state is static and this is still the same process. It is dropped before the launch
    // so that the wait below is met by a state the server sent anew, which is what proves that the
    // sect was kept there.
    Held::Forget();
    Launch(server->Port(), {"-zarnslice"});
    PlayUntil([] { return Held::state != nullptr; });
    OpenPanel("sect");
    EXPECT_EQ(TextOf("SectName"), "Võ Đang");
}

TEST_F(HeroRound, SkillsAreSetSwappedAndClearedAndRefusalsLoseNothing) {
    Enter({"veteran"});
    OpenPanel("sect");
    PressAndAwait("OpenLoadout");
    // A copy, as the loadout behind Active changes with the answers. The expectations below are
    // all written as places in this first order.
    const std::vector<std::string> first = Active();

    // The first tap merely picks a slot, and the second sends the exchange, so just the second
    // waits for an answer. Slots 0 and 2 change places, 1 and 3 stay.
    Press("SlBtn_ACTIVE0");
    PressAndAwait("SlBtn_ACTIVE2");
    EXPECT_THAT(Active(), ElementsAre(first[2], first[1], first[0], first[3]));
    PressAndAwait("SlClr_ACTIVE1");
    EXPECT_EQ(TextOf("SkWh_" + first[1]), "Chưa gắn");
    // The rooms number the filled slots without gaps: with slot 1 cleared, slots 0, 2 and 3 become
    // buttons 1, 2 and 3.
    EXPECT_THAT(TextOf("RoomNote"),
                HasSubstr("Nút 1: đánh quanh mình · Nút 2: đánh một đường · Nút 3: giúp bản thân"))
        << "the rooms close the gap";
    const std::vector<std::string> kept = Active();

    LoadoutScreen& screen = Host().Panel<LoadoutScreen>();
    // A passive skill is refused without a wait for an answer, whereas the unknown skill below is
    // awaited like a request. Neither may change the slots.
    screen.LoadoutSelect("SKILL_SL_DAO_22");
    Press("SlBtn_ACTIVE1");
    EXPECT_EQ(Announced(), "Kim Cang Thể là võ công bị động — không gắn vào ô này.");
    screen.LoadoutSelect("SKILL_NONE");
    PressAndAwait("SlBtn_ACTIVE1");
    EXPECT_EQ(Announced(), "Bạn chưa học võ công này.");
    EXPECT_EQ(Active(), kept);

    // A skill that has a slot changes places with what is in the other.
    for (const char* slot : {"SlBtn_ACTIVE1", "SlBtn_ACTIVE2"}) {
        // After the first exchange this skill sits in slot 2. The first round moves it to slot 1
        // and leaves slot 2 empty, the second moves it back, so the loadout ends as it was kept.
        screen.LoadoutSelect(first[0]);
        PressAndAwait(slot);
    }
    EXPECT_EQ(Active(), kept);

    // This is the skill that lost its slot above. It returns to ACTIVE1, which the label calls
    // slot 2 because labels count from 1.
    Press("SkBtn_" + first[1]);
    PressAndAwait("SlBtn_ACTIVE1");
    EXPECT_EQ(TextOf("SkWh_" + first[1]), "Đang ở Ô 2");
    // Only the change is checked, not a fixed value, so the test does not depend on how the seed
    // sets the switch. The skill in slot 1 has to be aimed by the player, so its switch stays off.
    const bool automatic = State().loadout->activeAuto[0];
    PressAndAwait("Auto0");
    EXPECT_NE(State().loadout->activeAuto[0], automatic);
    PressAndAwait("Auto1");
    EXPECT_EQ(Announced(), "Võ công này cần bạn tự ngắm, không tự dùng được.");
    EXPECT_EQ(TextOf("Auto1"), "TỰ DÙNG: TẮT");

    // A pick moves to another kind of slot, and a second tap lets go.
    Press("SlBtn_ACTIVE0");
    Press("SlBtn_PASSIVE1");
    EXPECT_THAT(TextOf("ActHint"), HasSubstr("ĐỔI CHỖ"));
    Press("SlBtn_PASSIVE1");
    EXPECT_EQ(TextOf("ActHint"), "Chạm một ô rồi chạm ô khác để đổi chỗ.");
    Press("Root1920/Back");
    EXPECT_EQ(Host().OpenPanelName(), "sect");
}

TEST_F(HeroRound, WhatIsPressedAgainOnASlowLineMovesNoOtherSkill) {
    // The player signs in through the relay, which can hold the traffic back; the server itself is
    // not slowed.
    SlowRelay relay([this] { return server->Port(); });
    SignIn({.seeds = {"veteran"}, .login = "hero_99", .relayPort = relay.Port()});
    PlayUntil([] { return Held::state != nullptr; });
    OpenPanel("loadout");
    const std::vector<std::string> first = Active();
    const std::vector<std::string> swapped{first[2], first[1], first[0], first[3]};

    constexpr double kUntilAllIsPressed = 60;  // seconds
    relay.SetDelay(kUntilAllIsPressed);
    const int version = Held::stateVersion;
    // Six presses make three requests: slots 0 and 2 exchanged, the same exchange again, and slot
    // 0 cleared. The last press leaves slot 0 picked. All are made before an answer can change
    // what the panel shows.
    for (const char* slot : {"SlBtn_ACTIVE0", "SlBtn_ACTIVE2", "SlBtn_ACTIVE0", "SlBtn_ACTIVE2",
                             "SlClr_ACTIVE0", "SlBtn_ACTIVE0"}) {
        Press(slot);
    }
    EXPECT_THAT(TextOf("ActHint"), HasSubstr("ĐỔI CHỖ"));
    relay.SetDelay(0);
    // One new state is awaited for each of the three requests. Stopping at the first would miss
    // what the later two do.
    PlayUntil([=] { return Held::stateVersion >= version + 3; });
    RunFrames();
    // The first exchange counts and the other two requests are refused, as the slots no longer
    // hold what the player saw. Carried out blindly, the second exchange would have undone the
    // first, and the clearing would have lost a skill.
    EXPECT_EQ(Active(), swapped);
    EXPECT_EQ(TextOf("Msg"), "Ô võ công đã thay đổi, hãy xem lại.");
    EXPECT_EQ(TextOf("ActHint"), "Chạm một ô rồi chạm ô khác để đổi chỗ.")
        << "the slot that was picked holds another skill now";
}

TEST_F(HeroRound, WhoeverPressesSellAgainReadsWhatHeGotAndNoRefusal) {
    Enter({"veteran"});
    // The search result is used unchecked, so the seed must hold an item that can be sold and is
    // not worn.
    const std::int64_t item = std::ranges::find_if(State().items, [](const ZarnItem& each) {
                                  return each.sellable && !each.equipped;
                              })->id;
    const int version = Held::stateVersion;
    for (int press = 0; press < 3; ++press) {
        Held::Sell(item, /*confirm=*/true);
    }
    EXPECT_EQ(Announced(), "Máy chủ chưa trả lời.");
    // The wait is for the lock, not for an announcement, because the repeated presses have already
    // announced something of their own.
    Await([] { return !Held::lock.IsOn(); });
    EXPECT_THAT(Held::lastMessage, HasSubstr("Đã bán"));
    Ask(Held::RequestState);
    // One new state comes from the sale and one from the request just made. A repeated sale that
    // had been sent would raise the count further.
    EXPECT_EQ(Held::stateVersion, version + 2) << "the others were sent, too";
}

TEST_F(HeroRound, TheSectAndItsSkillsLevelUpAndTheRouteChangesAfterAQuestion) {
    Enter({"veteran"});
    Select(First(Data::BuildingID::voduong));
    EXPECT_FALSE(Showing("BtnDaily")) << "the options bar takes its place";
    PressAndAwait("~ZARN_BuildingAction/Button");
    PressAndAwait("SkU_SKILL_SL_DAO_21");
    EXPECT_EQ(Announced(), "VÕ CÔNG LÊN CẤP!");
    EXPECT_THAT(TextOf("SkN_SKILL_SL_DAO_21"), HasSubstr("Cấp 2 / 10"));

    // The list is put at one end before the level is raised, to show that the answer does not make
    // it jump elsewhere.
    Showing("SkView")->Get<ScrollView>()->SetPosition(kVertical, 0);
    PressAndAwait("SectUp");
    EXPECT_EQ(Announced(), "MÔN PHÁI THĂNG CẤP 6!");
    EXPECT_FALSE(CanPress("SectUp"));
    EXPECT_NEAR(Showing("SkView")->Get<ScrollView>()->Position(kVertical), 0, 0.01);

    EditHero([](Server::Hero& hero) { hero.Give("ITEM_TAY_TUY"); });
    // This press only raises the question, so no answer is awaited until Yes is pressed.
    Press("ChangeRoute");
    EXPECT_EQ(ConfirmBox::confirmTitle, "Đổi sang nhánh Côn Pháp?");
    EXPECT_THAT(UntranslatedTexts(), testing::IsEmpty());
    PressAndAwait("Yes");
    EXPECT_EQ(State().routeId, "SECT_01_R2");
}

TEST_F(HeroRound, ALibraryThatIsBeingBuiltIsNotToBeSoughtInTheShop) {
    Enter({"sect"});
    OpenPanel("tangkinh");
    EXPECT_THAT(TextOf("Hint"), HasSubstr("Cửa hàng"));
    // The building is added to the client's data alone, without the server, so the panel has to be
    // rebuilt by hand to show the other hint.
    Player::instanse->data.buildings.push_back({.id = Data::BuildingID::tangkinh});
    Host().Rebuild("tangkinh");
    EXPECT_THAT(TextOf("Hint"), HasSubstr("đang xây"));
}

TEST_F(HeroRound, ManualsAreBoughtAndLearnedButNotAnotherSects) {
    Enter({"SECT_02_R2", "veteran"});
    OpenPanel("tangkinh");
    EXPECT_FALSE(CanPress("ManL0"));
    const std::size_t items = State().items.size();
    // The button cannot be pressed, so the request is made directly with the first manual listed.
    // The unchanged number of items shows that the refusal did not use it up.
    Ask([] { Held::Learn(Host().Panel<LibraryScreen>().learnButtons.begin()->first); });
    EXPECT_THAT(Announced(), HasSubstr("phái hoặc nhánh khác"));
    EXPECT_EQ(State().items.size(), items);

    PressAndAwait("ShopBtnMANUAL_NM_103");
    EXPECT_EQ(TextOf("ManL0"), "LUYỆN") << "what can be learned comes first";
    PressAndAwait("ManL0");
    EXPECT_EQ(SkillSlots::Learned(State(), "SKILL_NM_103")->level, 2);

    Press("ManNext");
    EXPECT_EQ(TextOf("ManPg"), "2 / 2");
    // Only the client's copy of the state is emptied, while the second page is open. That page no
    // longer exists, so the empty notice must take the place of the page number.
    Pretend([](ZarnState& state) { state.items.clear(); });
    EXPECT_TRUE(Showing("BagE"));
    EXPECT_FALSE(Showing("ManPg"));
}

TEST_F(HeroRound, TroopsAreSharedBetweenTheGarrisonAndTheAttackTeam) {
    Enter({"veteran"});
    OpenPanel("army");
    const int total = Row("barbarian").total;
    EXPECT_FALSE(CanPress("RowGPbarbarian")) << "all are in the attack team";
    // A button that cannot be used still answers a tap, with the reason.
    Press("RowGPbarbarian");
    EXPECT_EQ(Announced(), "Bấm − ở Đội Công để có lính trú quân.");
    // One troop leaves the attack team and the next press puts it in the garrison. Of 10, say, 9
    // attack and 1 stays, so none is free and the team cannot grow.
    PressAndAwait("RowFMbarbarian");
    PressAndAwait("RowGPbarbarian");
    EXPECT_EQ(TextOf("RowAbarbarian"), fmt::format("×{}", total - 1));
    EXPECT_FALSE(CanPress("RowFPbarbarian"));

    // With room for 2, the team is filled in turn from the kinds: one barbarian is taken, and the
    // last kind in the list gets no place.
    Pretend([](ZarnState& state) { state.armyCarry = 2; });
    Press("FitBtn");
    EXPECT_EQ(Announced(), "Đã chia Đội Công vừa 2 / 2 chỗ");
    Await([] { return Row("barbarian").formation == 1 && State().army.back().formation == 0; });
    Press("Close");

    Stage::SetOpen(Stage::Panel::Search, true);
    EXPECT_THAT(TextOf("Hbarbarian"), HasSubstr(fmt::format("có {} (+1 trú quân)", total - 1)));
    Press("Pbarbarian");
    Await([] { return Row("barbarian").formation == 2; });
    EXPECT_EQ(TextOf("Vbarbarian"), "2");
    Press("All");
    // All means all but the garrison: the one troop put there earlier is not drawn into the
    // attack.
    Await([&] { return Row("barbarian").formation == total - 1; });
    Stage::SetOpen(Stage::Panel::Search, false);
    Ask(Held::RequestState);
    EXPECT_FALSE(ZARN_ArmyPick::Visible());
}

TEST_F(HeroRound, EachPressOnACountOfTroopsCountsHoweverFastTheyCome) {
    Enter({"veteran"});
    OpenPanel("army");
    const int total = Row("barbarian").total;
    const auto pressTwice = [](std::string_view button) {
        const Vec2 place = CenterOf(Showing(button));
        // Both clicks are injected before a frame is run, so the second comes before the panel can
        // be redrawn or an answer arrive.
        for (const bool down : {true, false, true, false}) {
            Input::Inject(MouseButtonEvent{.down = down, .position = place});
        }
        RunFrames();
    };
    pressTwice("RowFMbarbarian");
    Await([&] { return Row("barbarian").formation == total - 2; });
    pressTwice("RowGPbarbarian");
    Await([] { return Row("barbarian").garrison == 2; });
    Press("Close");

    Stage::SetOpen(Stage::Panel::Search, true);
    Press("Mbarbarian");
    // Two troops are in the garrison, so All asks for total - 2 again. It must win over the press
    // before it, whose answer may still come.
    Press("All");  // before the answer
    AwaitSync();
    EXPECT_EQ(Row("barbarian").formation, total - 2);
    pressTwice("Mbarbarian");
    Await([&] { return Row("barbarian").formation == total - 4; });
    Stage::SetOpen(Stage::Panel::Search, false);
}

TEST_F(HeroRound, TroopsTrainedSinceTheLastStateAreCounted) {
    Enter({"veteran"});
    const int total = Row("barbarian").total;
    // The troops are given on the server, past the client's own requests, so the client learns of
    // them only from what the server sends later.
    const auto train = [this] {
        server->Do([account = Player::instanse->data.id](Server::Realm& realm) {
            Server::GiveTroops(realm, account, Data::UnitID::barbarian, 5);
        });
    };
    train();
    Stage::SetOpen(Stage::Panel::Search, true);
    Await([=] { return TextOf("Hbarbarian") == fmt::format("có {}", total + 5); });
    Stage::SetOpen(Stage::Panel::Search, false);

    // Some battles begin without that page.
    Held::SetFormation("barbarian", 1);
    // The formation must be stored before more troops are trained. The total then has to reach
    // both lots of 5, this time without the page being opened.
    Await([] { return State().formationSet; });
    AwaitSync();
    train();
    AwaitSync();
    Await([=] { return Row("barbarian").total == total + 10; });
}

TEST_F(HeroRound, ADailyQuestIsFlaggedAndPaysOnce) {
    Enter({"sect"});
    Select(First(Data::BuildingID::townhall));
    Requests::Upgrade(Building::selectedInstanse->data().databaseID);
    // The options bar of a selected building hides the daily button, so the town hall is let go
    // before the button is looked for.
    Building::selectedInstanse->Deselected();
    AwaitSync();
    // The quests are asked for once a minute: too many frames to play on a busy machine.
    Clock::Advance(/*seconds=*/60);
    Await([] { return bool(Showing("DailyDot")); });
    EXPECT_EQ(TextOf("DailyDot"), "1");

    Press("BtnDaily");
    // The panel's own answers rebuild it, and must not pass for that of the claim.
    AwaitSync();
    EXPECT_FALSE(CanPress("QC0"));
    PressAndAwait("QC2");
    EXPECT_EQ(TextOf("QC2"), "ĐÃ NHẬN");
    EXPECT_EQ(State().heroXp, 40);
    EXPECT_THAT(Announced(), testing::MatchesRegex("Kinh nghiệm nhân vật \\+40 .*\nNhận được .*"));

    // The count of results is noted first, since the text of the earlier claim is still there and
    // could not show that the second was answered.
    const int results = ZARN_Daily::Results;
    ZARN_Daily::Claim("BUILD");
    Await([=] { return ZARN_Daily::Results > results; });
    EXPECT_EQ(Announced(), "Hôm nay bạn đã nhận thưởng này rồi.");
    // A state asked for anew shows the server's own figure: 40 after the first claim, and still 40
    // after the second.
    Ask(Held::RequestState);
    EXPECT_EQ(State().heroXp, 40);

    // Neither a count beyond the packet nor bytes that are no gzip replace the list.
    Receive(ZARN_Daily::ID, 1, 1'000'000);
    Receive(ZARN_Daily::ID, 1, std::string("not a record"));
    // The list of five quests from before must still be there after both broken packets.
    EXPECT_EQ(ZARN_Daily::state->ids.size(), 5u);
    Press("Close");
    EXPECT_FALSE(Showing("DailyDot"));
}

}  // namespace
}  // namespace Orvessa::Testing
