// The lobby of the 3v3 matches against the real server.
#include "realtime/party/party.hpp"

#include <gtest/gtest.h>

#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "battle/ui_battle_reports.hpp"
#include "battle/ui_search.hpp"
#include "core/clock.hpp"
#include "core/strings.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/screen.hpp"
#include "engine/ui/event_system.hpp"
#include "features/market/market.hpp"
#include "features/shop/money_house.hpp"
#include "realtime/control/auto_attack.hpp"
#include "realtime/hud/chest_match_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "screens/army/ui_spell.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/clan/ui_war_layout.hpp"
#include "screens/hero/battle/room_results.hpp"
#include "screens/hero/home/loot_chest.hpp"
#include "screens/hero/slice_ui.hpp"
#include "screens/ui_players_ranking.hpp"
#include "screens/ui_settings.hpp"
#include "server/party/messages.hpp"
#include "server/rooms/arranged.hpp"
#include "session/slice_client.hpp"
#include "stage/battle_on_show.hpp"
#include "tests/support/app/game_test.hpp"
#include "tests/support/server/hero_player.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/escape_key.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

// Signs in a hero and waits until the server has told the lobby that matches are being played. The
// tests start from there, with the party's status already filled.
class PartyLobbyTest : public Testing::GameTest {
protected:
    PartyLobbyTest() {
        SignIn({.seeds = {"sect", "brisk"}, .login = "hero_99"});
        PlayUntil([] { return Party().lobby.status.window == PartyStatus::PLAYING; });
        RunFrames(2);
    }

    /// The server has put a match together for the player.
    void CallToMatch() {
        // Arranges a match that holds this one account, so that no opponents have to be found, and
        // sends the player the message that it is ready.
        server->Do([account = Player::instanse->data.id](Server::Realm& realm) {
            Server::ArrangedMatches& matches = realm.State<Server::ArrangedMatches>();
            Server::SendMatchFound(realm, account, matches.Arrange(realm, "thuai", {{account, 0}}));
        });
    }

    static ZARN_MpParty& Party() { return *ZARN_MpParty::I; }
    static const PartyStatus& Status() { return Party().lobby.status; }
};

TEST_F(PartyLobbyTest, CallsOnceADayWhileTheServerIsOpenWhateverTheOwnClockSays) {
    const auto hears = [](std::string_view part) {
        return Strings::Contains(ToastLine::instance->toastText->Text(), part);
    };
    // Writes the status by hand, as if the server had sent it. The time 12:34 serves as a mark by
    // which a new call can be told from the one heard after signing in.
    const auto tell = [](PartyStatus::Window window, const char* closes) {
        PartyStatus& status = Party().lobby.status;
        status.window = window;
        status.opn = "12:34";
        status.cls = closes;
    };
    // Today's call has to be heard first and the line has to be free again, or its text could be
    // mistaken for the one under test.
    PlayUntil([&] { return hears("báo danh từ") && ToastLine::IsFree(); });
    Clock::MoveCalendar(24 * 3600);
    // The own clock says that a new day has begun, but the server is closed, so no call may come.
    // The status is set before each frame, so that a real answer from the server does not stand in
    // its place for long.
    for (int frame = 0; frame < 30; ++frame) {
        tell(PartyStatus::CLOSED, /*closes=*/"24:00");
        RunFrames();
        EXPECT_FALSE(hears("12:34"));
    }
    // Sets the status again on each look and waits for the call, which is due as soon as the
    // server takes entries.
    PlayUntil([&] {
        tell(PartyStatus::REGISTERING, /*closes=*/"00:00");
        return hears("12:34");
    });
}

TEST_F(PartyLobbyTest, FormsAPartySearchesAndComesBackToItsMatch) {
    PhotographBoth("party_icon");
    // The place of the view before the match, to which it must return after leaving.
    const Vec3 view = CameraController::instanse->_root->Position();
    Press("TAIcon/Btn");
    Press("~KeepName");
    // Enter with no name typed has to bring the hint and not send an invitation.
    Input::InjectKeyStroke(Key::Enter);
    RunFrames(2);
    EXPECT_TRUE(ShowsText("Hãy gõ tên người chơi."));
    Testing::HeroPlayer guest(*server);
    Party().lobby.invitation = {};
    Press("Mk");
    PlayUntil([] { return Status().leader; });
    ZARN_MpParty::InviteFriend(guest.Account());
    Packet invitation = guest.Receive(RequestsID::PARTY);
    // Other answers about the party can arrive first. The loop reads the kind of each packet and
    // drops it until the invitation comes, which leaves the reader just behind the kind, where the
    // layout begins.
    while (invitation.ReadInt() != PartyAnswer::INVITATION) {
        invitation = guest.Receive(RequestsID::PARTY);
    }
    guest.Send(RequestsID::PARTY, PartyRequest::ACCEPT,
               ReadLayout<PartyInvitation>(invitation).invitePid);
    PlayUntil([] { return Status().members.size() == 2; });
    RunFrames(2);
    PhotographBoth("party");

    Press("Q");
    PlayUntil([] { return Status().queued; });
    // Moves the server's clock on, so that the test does not have to sit through the search.
    server->SkipSeconds(10);
    PlayUntil([] { return ZARN_MpLab::Active() && ZARN_MpLab::I->link.joined; });
    EXPECT_TRUE(ZARN_MpLab::KeyOverride->starts_with('q'));
    PlayUntil([] { return ZARN_MpLab::ArenaReady(); });

    // Switched on only so that the last check means something: after coming back to the match it
    // must be off.
    ZARN_MpLab::I->Find<MpAutoAttack>()->ToggleAuto();
    // It goes on without him, as long as somebody plays.
    guest.Send(RequestsID::ROOM_JOIN, "world", "", *ZARN_MpLab::KeyOverride, "", "", 0);
    guest.Receive(RequestsID::ROOM_JOINED);
    ZARN_MpLab::Exit();
    PlayUntil([] { return !Status().rejoinKey.empty(); });
    EXPECT_LT(glm::distance(CameraController::instanse->_root->Position(), view), 0.1f);
    // A copy, since the status is live and may change while the player joins again.
    const std::string key = Status().rejoinKey;
    // The button that opened the party before now leads straight back into the match.
    Press("TAIcon/Btn");
    PlayUntil([] { return ZARN_MpLab::Active() && ZARN_MpLab::I->link.joined; });
    EXPECT_EQ(ZARN_MpLab::KeyOverride, key);
    EXPECT_FALSE(ZARN_MpLab::I->Find<MpAutoAttack>()->bfAuto) << "it starts off";
}

TEST_F(PartyLobbyTest, AMatchCallsThePlayerFromWhateverPageHeReads) {
    // Each entry opens one page, and the loop then runs the same round on it: a match calls, the
    // player leaves it, and the page must be gone. A further page needs only a line here.
    const std::pair<const char*, void (*)()> pages[] = {
        {"market", [] { ZARN_Market::Open(MarketTab::Buy); }},
        {"gear", [] { ZARN_SliceUI::I->OpenGear(); }},
        {"shop", [] { UI_Main::instanse->ShopButtonClicked(); }},
        {"training", [] { UI_Train::instanse->Open(); }},
        {"spells", [] { UI_Spell::instanse->SetStatus(true); }},
        {"war layout", [] { UI_WarLayout::instanse->SetStatus(true); }},
        {"reports", [] { UI_BattleReports::instanse->Open(); }},
        {"ranking", [] { UI_PlayersRanking::instanse->Open(); }},
        {"logging out",
         [] {
             UI_Settings::instanse->Open();
             UI_Settings::instanse->LogOut();
         }},
        {"money house", [] { ZARN_TienTrang::Open(); }}};
    for (const auto& [name, open] : pages) {
        open();
        RunFrames(2);
        CallToMatch();
        PlayUntil([] { return ZARN_MpLab::Active() && ZARN_MpLab::I->link.joined; });
        EXPECT_FALSE(MessageBox::isActive()) << name << " lies over the match";
        ZARN_MpLab::Exit();
        PlayUntil([] { return !ZARN_MpLab::Active(); });
        EXPECT_TRUE(ZARN_SliceUI::AtHome()) << name;
        // After a single Escape nothing may be left that still answers to the key. A page that had
        // stayed open beneath the match would show itself here.
        Input::InjectKeyStroke(Key::Escape);
        RunFrames(1);
        EXPECT_TRUE(EscapeKey::IsFree()) << name << " is still open";
    }
}

TEST_F(PartyLobbyTest, AStrongholdThatWasAskedForDoesNotOpenBehindAMatch) {
    CallToMatch();
    // Asked for while the match is already calling, so that both are under way at once. The wait
    // below needs the stage to have been noted too, or the checks could pass merely because its
    // answer was late.
    ZARN_SliceClient::OpenStage(1);
    PlayUntil([] { return ZARN_MpLab::Active() && ZARN_SliceClient::battleStage == 1; });
    EXPECT_FALSE(ZARN_SliceClient::inPve || Stage::IsShowing(Stage::View::Battle));
    PlayUntil([] { return ZARN_MpLab::ArenaReady(); });
    // A second more in the finished arena, in case the raid should open late.
    RunFor(1);
    EXPECT_FALSE(Stage::RunningBattle());
    ZARN_MpLab::Exit();
    PlayUntil([] { return ZARN_SliceUI::AtHome(); });
}

TEST_F(PartyLobbyTest, AMatchPutsOffWhatIsStillToBeRead) {
    // A notice counts as seen only if it is also the topmost thing at the middle of the screen.
    // One that still exists underneath the match is therefore not seen.
    const auto isSeen = [](std::string_view notice) {
        const Handle<Node> canvas = Showing(notice);
        const Handle<Node> top = EventSystem::TopHit(Screen::Size() / 2.0f);
        return canvas && top && top->IsInside(canvas);
    };
    const std::pair<const char*, void (*)()> notices[] = {
        {"~ZARN_RewardCanvas", [] { ZARN_RewardNotice::Push("THẮNG TRẬN\nNHẬN 50 Bạc"); }},
        {"~ZARN_LootChestUI", [] { ZARN_LootChest::TestShow({}); }}};
    for (const auto& [name, open] : notices) {
        open();
        RunFor(1);
        // Ends the test if the notice never came up, because its absence during the match would
        // then prove nothing.
        ASSERT_TRUE(isSeen(name)) << name;
        CallToMatch();
        PlayUntil([] { return ZARN_MpLab::Active(); });
        RunFrames(2);
        EXPECT_FALSE(isSeen(name)) << name << " lies over the match";
        ZARN_MpLab::Exit();
        PlayUntil([] { return !ZARN_MpLab::Active(); });
        // The notice has to return by itself once the match is left. Escape then clears it away,
        // so that it does not cover the next one.
        PlayUntil([&] { return isSeen(name); });  // it still has to be read
        Input::InjectKeyStroke(Key::Escape);
        RunFrames(2);
    }
}

TEST_F(PartyLobbyTest, WhoeverSearchesForARaidFollowsTheMatchOnceHeIsHome) {
    UI_Main::instanse->BattleButtonClicked();
    CallToMatch();
    // While he is searching he is only told to come home and is not pulled into the match. Closing
    // the search is what lets it begin.
    PlayUntil(
        [] { return ToastLine::instance->toastText->Text().find("về làng") != std::string::npos; });
    EXPECT_FALSE(ZARN_MpLab::Active());
    UI_Search::instanse->Close();
    PlayUntil([] { return ZARN_MpLab::Active(); });
    ZARN_MpLab::Exit();
    // A fresh state from the server and another second must not lead him back into the match that
    // he has just left.
    AwaitSync();
    RunFor(1);
    EXPECT_FALSE(ZARN_MpLab::Active()) << "he has left it on purpose";
}

TEST_F(PartyLobbyTest, WhoeverComesHomeTooLateIsToldThatTheMatchIsOver) {
    UI_Main::instanse->BattleButtonClicked();
    CallToMatch();
    // Gives the call time to arrive before the clock is moved. The 400 seconds then let the match
    // run out on the server while he is still searching.
    RunFor(1);
    server->SkipSeconds(400);
    UI_Search::instanse->Close();
    PlayUntil([] {
        return ToastLine::instance->toastText->Text() ==
               "Trận Thủ Ải đã kết thúc trước khi bạn về làng.";
    });
}

TEST_F(PartyLobbyTest, PractisesAMatchThroughAllItsPhases) {
    Party().Practise();
    PlayUntil([] { return ZARN_MpLab::ArenaReady(); });
    // A reference to the HUD's own member, so each look sees the match as it stands then. It can
    // be null at first, which is why the wait tests it before reading the phase.
    const auto& match = ZARN_MpLab::I->Find<MpChestMatchHud>()->ta;
    // The phases are awaited one after another, so they must be listed in the order in which the
    // match goes through them; a phase already past would be waited for in vain.
    for (const auto& [phase, name] : {std::pair(ChestMatchState::PLAYING, "match_playing"),
                                      std::pair(ChestMatchState::SWAPPING, "match_swapping"),
                                      std::pair(ChestMatchState::PREPARING, "match_preparing"),
                                      std::pair(ChestMatchState::OVER, "match_over")}) {
        PlayUntil([&] { return match && match->taPhase == phase; });
        RunFrames(2);
        PhotographBoth(name);
    }
}

TEST_F(PartyLobbyTest, APressThatSpansARebuildStillClicks) {
    Press("TAIcon/Btn");
    RunFrames(2);
    const Vec2 button = Vec2(Showing("Mk")->Get<LayoutRect>()->WorldRect().Center());
    Input::Inject(MouseButtonEvent{.down = true, .position = button});
    // Holds the button down for 1.2 seconds, long enough for the panel to be built anew under the
    // finger. No party may exist until the release, for it is the release that clicks.
    RunFor(1.2f);
    EXPECT_EQ(Status().partyId, 0);
    Input::Inject(MouseButtonEvent{.down = false, .position = button});
    PlayUntil([] { return Status().partyId > 0; });
}

}  // namespace
}  // namespace Orvessa::Keepwright
