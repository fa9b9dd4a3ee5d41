// What pops up by itself: the chest, the away report, rewards, loot and results.
#include "data/guild_war_state.hpp"
#include "data/player_text.hpp"
#include "engine/input/input.hpp"
#include "screens/hero/battle/loot_screen.hpp"
#include "screens/hero/battle/result_screen.hpp"
#include "screens/hero/battle/room_results.hpp"
#include "screens/hero/battle/strongholds_screen.hpp"
#include "screens/hero/home/away_report.hpp"
#include "screens/hero/home/loot_chest.hpp"
#include "screens/hooks.hpp"
#include "services/language/i18n.hpp"
#include "session/events.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/raid.hpp"
#include "stage/room.hpp"
#include "tests/support/core/log_capture.hpp"
#include "tests/support/screens/hero_screens_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using testing::HasSubstr;

// Most notices depend on how one state differs from the one before, so the helpers either add to
// the held state or replace it as a new sign-in would.
class Notices : public HeroScreensTest {
protected:
    static void PretendNew(std::string rarity, std::string kind, int hallLevel) {
        Pretend([&](ZarnState& state) {
            state.townHallLevel = hallLevel;
            // The id grows with the list, so items added one after another get different ids and
            // each counts as new.
            state.items.push_back(
                {.id = 9000 + Count(state.items), .kind = kind, .rarity = rarity});
        });
    }

    /// As when somebody else signs in. The state is fetched anew.
    static void ChangeAccount() {
        // The old state goes first. Otherwise the wait below would be over at once, with the state
        // of the previous account still held.
        ZARN_SliceClient::Forget();
        SessionEvents::accountChanged.Raise();
        SessionEvents::signedIn.Raise();
        Await([] { return Held::state != nullptr; });
        RunFrames();
    }
};

TEST_F(Notices, TheChestOpensOnlyOnNewAndValuableGear) {
    Enter({"veteran"});
    EXPECT_FALSE(ZARN_LootChest::Showing());
    // Three refusals: blue gear is too common at hall 4, a manual is not gear whatever its colour,
    // and purple gear that arrives while the market is open is passed over.
    PretendNew("xanh", "equip", 4);
    PretendNew("cam", "manual", 3);
    HeroHooks::marketIsOpen.Fill([] { return true; });
    PretendNew("tim", "equip", 3);
    HeroHooks::marketIsOpen.Clear();
    // The market is closed again, but a state without anything new must not bring up the item that
    // was passed over.
    Pretend([](ZarnState&) {});
    EXPECT_FALSE(ZARN_LootChest::Showing());

    ZARN_I18N::Set("en");  // an open chest keeps its language
    // The same blue that was refused at hall 4 counts as valuable at hall 3. Together with the
    // orange sabre below it makes two chests, one waiting for the other.
    PretendNew("xanh", "equip", 3);
    EditHero([](Server::Hero& hero) { hero.Give("ITEM_DAO_ORANGE"); });
    // Half a second is still within the shaking, and another second brings the buttons, so Later
    // can be pressed.
    RunFor(0.5f);
    Photograph("chest_shaking");
    RunFor(1);
    Press("Later");
    RunFrames();
    EXPECT_TRUE(Showing("Chest")) << "the second has a shake of its own";
    RunFor(1.5f);
    EXPECT_THAT(TextOf("Stats"), HasSubstr("▲")) << "better than the starter sabre";
    PhotographBoth("chest_open");
    PressAndAwait("Equip");
    EXPECT_EQ(Held::Equipped("vukhi")->key, "ITEM_DAO_ORANGE");
    EXPECT_FALSE(ZARN_LootChest::I);

    const std::int64_t account = Player::instanse->data.id;
    // The ring is given on the server just before the state is fetched anew, so it comes with the
    // first state after the sign-in, where there is nothing to compare it with.
    server->Do([&](auto& realm) {
        Server::EditHero(realm, account, [](Server::Hero& hero) { hero.Give("ITEM_RING_ORANGE"); });
    });
    ChangeAccount();
    EXPECT_FALSE(ZARN_LootChest::Showing()) << "another account's first state is no news";
}

TEST_F(Notices, TheChestWaitsUntilTheBattleIsOver) {
    Enter({"sect"});
    const auto battle = std::make_shared<Battle>();
    Stage::ShowBattle({.battle = battle});
    ZARN_LootChest::TestShow({});
    RunFor(1);
    EXPECT_FALSE(ZARN_LootChest::Showing());
    // The battle is still on the stage. Its end alone is enough to let the waiting chest appear.
    battle->end = true;
    RunFrames();
    EXPECT_TRUE(ZARN_LootChest::Showing());
}

TEST_F(Notices, AnOpenChestOutlivesItsScene) {
    Enter({"sect"});
    ZARN_LootChest::TestShow({});
    RunFor(0.5f);
    ZARN_LootChest::I->GetNode()->Destroy();  // as a lost connection does
    RunFrames();
    EXPECT_FALSE(Showing("~ZARN_LootChestUI"));
    // The state holds nothing new, yet the chest is shown again. What it was showing has to be
    // kept outside the destroyed node.
    Pretend([](ZarnState&) {});
    RunFor(1.5f);
    Press("Later");
    RunFrames();
    EXPECT_FALSE(ZARN_LootChest::I);
}

TEST_F(Notices, TheTowersTaskPaysWithAChestAtEveryTownHall) {
    Enter({"sect"});
    // At hall 8 blue gear would not earn a chest by its worth, as it did not at hall 4 above, so a
    // chest that appears here comes from the task.
    const auto give = [](bool done, std::string slot) {
        Pretend([&](ZarnState& state) {
            state.townHallLevel = 8;
            state.newbieTttDone = done;
            state.items.push_back({.id = 9000 + Count(state.items),
                                   .slot = std::move(slot),
                                   .kind = "equip",
                                   .rarity = "xanh"});
        });
    };
    give(false, "vukhi");
    // The task is done now, but the item is not a weapon. The chest stays owed until a weapon
    // arrives, which happens with the next call.
    give(true, "ao");
    EXPECT_FALSE(ZARN_LootChest::I);
    give(true, "vukhi");
    EXPECT_TRUE(ZARN_LootChest::I);
    ZARN_LootChest::Forget();
    RunFrames();
    // The weapon's chest has been given once, so further weapons at the same hall bring none, even
    // after the chest was forgotten.
    give(true, "vukhi");
    give(true, "vukhi");
    EXPECT_FALSE(ZARN_LootChest::I);
}

TEST_F(Notices, TheAwayReportComesOnceForAnAccountAndAfterTheChest) {
    Enter({"sect"});
    const auto raided = [](ZarnState& state) {
        state.awayAtk = 2, state.awayGold = 12500, state.awayFoeBattle = 77;
        // The name is encoded as the server would send it. Its angle brackets have to come out as
        // harmless look-alikes, or the label would read them as markup.
        state.awayFoe = Data::EncodeString("<b>Wolf");
    };
    // The first seconds pass without a raid in the state, so the chance of this sign-in is used up
    // and the raid that follows is not reported.
    RunFor(3);
    Pretend(raided);
    EXPECT_FALSE(ZARN_AwayReport::Showing());

    ChangeAccount();
    Pretend(raided);
    ZARN_LootChest::TestShow({});
    // The report would be due by now but waits behind the chest. Escape closes the chest, and the
    // report follows.
    RunFor(3);
    EXPECT_FALSE(ZARN_AwayReport::Showing());
    Input::InjectKeyStroke(Key::Escape);
    RunFor(0.1f);
    EXPECT_THAT(TextOf("L2"), HasSubstr("12.500 Vàng"));
    EXPECT_THAT(TextOf("L3"), testing::AllOf(HasSubstr("Kẻ cướp đậm nhất"), HasSubstr("‹b›Wolf"),
                                             HasSubstr("để lấy lại!")));
    PhotographBoth("away");
    // The chest gave way to Escape, but the report stays until one of its buttons is pressed.
    Input::InjectKeyStroke(Key::Escape);
    RunFor(0.5f);
    EXPECT_TRUE(ZARN_AwayReport::Showing()) << "it wants an answer";
    Press("Later");

    SessionEvents::ended.Raise();  // a lost connection
    // The same account comes back after a lost connection with the same raid in its state, and the
    // report that was answered must not return.
    Pretend(raided);
    RunFor(3);
    EXPECT_FALSE(ZARN_AwayReport::Showing());

    Pretend([&](ZarnState& state) { raided(state), state.awayGold = 0; });
    // TestShow brings the report up without the rule of once for an account, so that its wordings
    // can be checked one after another.
    ZARN_AwayReport::TestShow();
    RunFrames();
    EXPECT_THAT(TextOf("L3"), HasSubstr("đã phá thành của bạn")) << "there is nothing to win back";

    Pretend([&](ZarnState& state) {
        // Both attacks were beaten off and nothing was lost, so the gold line turns into praise
        // and the button for revenge has no battle to lead to.
        raided(state), state.awayWin = 2, state.awayGold = state.awayFoeBattle = 0;
    });
    ZARN_AwayReport::TestShow();
    RunFrames();
    EXPECT_EQ(TextOf("L2"), "Thủ thành vững — không mất gì!");
    EXPECT_FALSE(Showing("Rev"));
}

TEST_F(Notices, ARoomShowsItsBannerAndHoldsRewardsBack) {
    Enter({"sect"});
    Stage::room.isOpen = true;
    ZARN_RewardNotice::Push("THẮNG TRẬN · NHẬN 50 Bạc (kho đầy, mất 300 Vàng)");
    ZARN_RewardNotice::Push("second");
    ZARN_ResultBanner::Show(1);
    RunFor(0.6f);
    // The banner has reached its full size after 0.6 seconds. A second call that began the
    // animation again would show up in the scale.
    ZARN_ResultBanner::Show(1);
    EXPECT_NEAR(Showing("~ZARN_ResultBanner/Banner")->LocalScale().x, 1, 0.02) << "not restarted";
    EXPECT_FALSE(Showing("Root/Msg"));
    Photograph("room_banner");

    // The raid is on show before the room is closed, so there is no moment of peace in between for
    // a reward to slip through.
    Stage::SetShowing(Stage::View::Battle, true);
    Stage::room = {};
    RunFrames();
    EXPECT_FALSE(Showing("~ZARN_ResultBanner"));
    EXPECT_FALSE(Showing("Root/Msg")) << "he has gone straight into a raid";

    Stage::SetShowing(Stage::View::Battle, false);
    RunFrames();
    // The text is cut at the first dot: what stands before it becomes the heading, what follows is
    // coloured, and the part in brackets stays outside the colour.
    EXPECT_EQ(TextOf("Root/Msg"),
              "THẮNG TRẬN\n<color=#FFD45A>NHẬN 50 Bạc</color> (kho đầy, mất 300 Vàng)");
    PhotographBoth("room_reward");
    RunFor(0.5f);
    // Rewards wait in a queue, and Ok makes room for the second.
    Press("Ok");
    RunFrames();
    EXPECT_EQ(TextOf("Root/Msg"), "second");
}

TEST_F(Notices, LootWaitsForBothTheEndAndTheResultOfABattleOrForPeace) {
    Enter({"sect"});
    ZARN_I18N::Set("en");  // an open result keeps its language
    // Loot needs both this call and a result, and they can come in either order relative to the
    // end of the battle. Here the battle is closed first, and the result arrives during the next
    // one.
    LootScreen::ShowLootWhenReady();
    Stage::battleClosed.Raise();  // he has left before the result, and fights again
    Stage::SetShowing(Stage::View::Battle, true);
    Receive(RequestsID::PVERESULT, ZarnBattleResult{.stage = 2, .stageName = "Đồn Biên"});
    RunFrames(2);
    EXPECT_FALSE(LootScreen::instance->LootVisible());
    Stage::SetShowing(Stage::View::Battle, false);
    RunFrames(2);
    EXPECT_TRUE(ShowsText("DEFEAT") && ShowsText("CLOSE"));
    EXPECT_FALSE(Showing("Res"));
    // This Escape comes too soon after the loot appeared and must not close it. The same key does
    // close it further below, once it has been on show for a while.
    Input::InjectKeyStroke(Key::Escape);
    RunFrames();
    EXPECT_TRUE(LootScreen::instance->LootVisible()) << "nobody has read it yet";
    PhotographBoth("loot_defeat");
    Stage::room.isOpen = true;
    RunFor(0.5f);
    // An open room hides the canvas and leaves the loot itself in place, so that it can come back
    // afterwards.
    EXPECT_FALSE(LootScreen::instance->btnLootOk->GetNode()->GetInParents<Canvas>()->Enabled());
    Stage::room = {};
    Stage::SetShowing(Stage::View::Battle, true);
    // Hidden is not the same as dismissed: the loot comes back as soon as this raid is off the
    // stage.
    Stage::battleShown.Raise();  // a raid that he had searched for
    EXPECT_FALSE(LootScreen::instance->LootVisible()) << "closing it would leave that raid";
    Stage::SetShowing(Stage::View::Battle, false);
    RunFor(0.5f);
    EXPECT_TRUE(LootScreen::instance->LootVisible());
    Input::InjectKeyStroke(Key::Escape);
    RunFrames();
    EXPECT_FALSE(LootScreen::instance->LootVisible());

    Held::inPve = true;
    // Without this the result of the battle before would still be there and could be shown for the
    // new one.
    Held::lastResult.reset();
    LootScreen::ShowLootWhenReady();
    EXPECT_FALSE(LootScreen::instance->LootVisible());
    Receive(RequestsID::PVERESULT, ZarnBattleResult{.victory = true});
    EXPECT_EQ(TextOf("NoItem"), "Không có trang bị.");
    // The session ends while the loot is unread. It must disappear with the connection and return
    // with the same content after the next sync, until Ok is pressed.
    SessionEvents::ended.Raise();  // a lost connection, before he has read it
    RunFrames(2);
    EXPECT_FALSE(LootScreen::instance->LootVisible());
    AwaitSync();
    RunFor(0.5f);
    EXPECT_EQ(TextOf("NoItem"), "Không có trang bị.");
    Press("Ok");
    RunFrames(2);
    EXPECT_FALSE(LootScreen::instance->LootVisible());

    Held::lastResult.reset();
    ZARN_I18N::Set("en");
    LootScreen::ShowLootWhenReady();
    // Four drops, one of them a manual, whose skill is named in English on its card. The second
    // skill has no hits set, which is why the hero's line ends with 0 for it.
    Receive(
        RequestsID::PVERESULT,
        ZarnBattleResult{
            .victory = true,
            .items = {{.name = "Giày", .slot = "giay"},
                      {.name = "Đao", .slot = "vukhi"},
                      {.name = "Mũ Trụ Thanh Đồng", .slot = "non"},
                      {.name = "Bí Kíp: Thiên Tế", .kind = "manual", .teachesName = "Thiên Tế"}},
            .heroDeployed = true,
            .heroSkillHits = 3,
            .voHocGained = 2});
    RunFrames();
    EXPECT_TRUE(ShowsText("Manual · Bolt from the Sky") && ShowsText("Put into the Bag."));
    EXPECT_THAT(TextOf("Hero"),
                testing::EndsWith("skill 1 casts: 3  ·  skill 2 casts: 0  ·  +2 Martial Points"));
    PhotographBoth("loot_manual");
}

TEST_F(Notices, TheClansBossHasACardOfItsOwn) {
    Enter({"sect"});
    ZARN_I18N::Set("en");
    Held::inPve = true;
    LootScreen::ShowLootWhenReady();
    ZarnBattleResult result{.stage = GBOSS_STAGE,
                            .stageName = "Hắc Phong Đài",
                            .victory = true,
                            .note =
                                "Boss Bang mất 49.925 máu, còn 100.075 / 150.000.\n"
                                "Quân đã dùng: 24.\n"
                                "Khi boss ngã, mỗi người góp sức nhận 150 Bạc."};
    Receive(RequestsID::PVERESULT, result);
    RunFrames();
    EXPECT_EQ(TextOf("S"), "Clan boss  ·  Black Wind Terrace");
    // The boss gives no items at once, so the server's note takes the place of the line about
    // missing gear, translated as a whole.
    EXPECT_EQ(TextOf("NoItem"), ZARN_I18N::InEnglish(result.note));
    EXPECT_FALSE(Showing("Res"));
    PhotographBoth("loot_boss");
}

TEST_F(Notices, AnEndPanelIsWordedSealedAndSweptOnce) {
    const LogCapture log;
    Enter({"sect"}, {"-zarnefkseal", "1"});
    // The panel and its labels are built by hand under the names that the result looks for, as
    // there is no raid here to bring its own.
    const Handle<Node> panel = AddRect(Kit::MakeCanvas("Raid", 1), "EndPanel");
    const auto label = [&](const char* name) { return AddWidget<Label>(panel, name); };
    const Handle<Image> star = Kit::Panel(panel, "Star1Empty", "", {});
    Stage::RaidResult result{.victory = true, .stars = 2, .percentage = 64, .trophyDelta = -7};
    result.endPanel = panel;
    result.title = label("Title"), result.trophies = label("Trophies"), result.dark = label("dark");
    Stage::RaidEvents::resultArrived.Raise(result);
    // The log line is part of what is checked.
    EXPECT_TRUE(log.Has("[ZARN_RESULT] THANG"));  // or no victory would become a usage event
    // A victory can still cost trophies, and the text uses a real minus sign instead of a hyphen.
    EXPECT_EQ(result.trophies->Text(), "Uy Danh −7");
    EXPECT_EQ(TextOf("~ZARN_ResultSummary"), "2/3 sao   ·   Phá huỷ 64%");
    // As the first child the seal is drawn behind the rest of the panel.
    EXPECT_TRUE(panel->Child(0)->Get<ZARN_ResultSeal>() && !Showing("EndPanel/dark"));
    RunFor(1);
    EXPECT_FLOAT_EQ(star->GetNode()->LocalScale().x, 0.62f);
    EXPECT_EQ(star->sprite, ZARN_Art::S("zarn_star_off"));

    // Counted before the second result, which must reuse the summary and the seal already there
    // and not add more.
    const int children = panel->ChildCount();
    const Color wonInk = result.title->color;
    // A quest that was lost hides both the seal and the trophies, and the title changes its
    // colour.
    result.victory = false, result.type = Data::BattleType::quest;
    Stage::RaidEvents::resultArrived.Raise(result);
    EXPECT_FALSE(Showing("~ZARN_ResultSeal") || Showing("EndPanel/Trophies"));
    EXPECT_EQ(panel->ChildCount(), children);
    EXPECT_NE(result.title->color, wonInk);

    ZARN_I18N::Set("en");
    // The result is raised again in another language, so the summary has to be written anew
    // although it already exists.
    Stage::RaidEvents::resultArrived.Raise(result);
    RunFrames();
    EXPECT_EQ(TextOf("~ZARN_ResultSummary"), "2/3 stars   ·   Destroyed 64%");
}

TEST(Strongholds, TheStripStartsOnTheNextToTake) {
    // An open stronghold that has not been taken comes first, here at index 2. If there is none,
    // the last one taken is used, index 1, and with nothing taken the strip starts at 0.
    const ZarnStage taken{.unlocked = true, .cleared = true};
    EXPECT_EQ(StrongholdsScreen::Focus({taken, taken, {.unlocked = true}, {}}), 2);
    EXPECT_EQ(StrongholdsScreen::Focus({taken, taken, {}}), 1);
    EXPECT_EQ(StrongholdsScreen::Focus({{}, {}}), 0);
}

}  // namespace
}  // namespace Orvessa::Testing
