/*
 * Runs the client's session against a test server, a raw socket or hand-fed messages, and checks
 * signing in, syncing, the figures taken from a synced town and the dialogs shown on failure. A
 * session test launches or signs in first, then runs frames until the state it wants is reached,
 * and only then looks at Player::instanse or the screen. Syncs are counted by their log lines.
 */
#include <gmock/gmock.h>

#include "core/clock.hpp"
#include "data/player_text.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/preferences.hpp"
#include "server/accounts/account.hpp"
#include "services/language/language.hpp"
#include "session/account/login.hpp"
#include "session/events.hpp"
#include "session/hooks.hpp"
#include "session/start/start_loading.hpp"
#include "session/version.hpp"
#include "stage/stage.hpp"
#include "tests/support/net/raw_server.hpp"
#include "tests/support/server/server_process.hpp"
#include "tests/support/server/test_client.hpp"
#include "tests/support/session/session_test.hpp"
#include "ui/dialogs/conn_dialog.hpp"
#include "ui/dialogs/message_box.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using Data::BuildingID;
using testing::ElementsAre;
using testing::HasSubstr;

// Remembers the two static limits at construction and puts them back at the end, so that a test
// which shortens one to force a timeout does not shorten it for the next.
class Session : public SessionTest {
protected:
    ~Session() override {
        Player::silenceLimit = silenceLimit_;
        StartLoading::greetingLimit = greetingLimit_;
    }

    // Depends on the exact text of the log line: if that is reworded, the count stays at 0.
    int SyncsSent() const { return logs.Count("Request Sent."); }

    /// Passes time, but never while a sync is on its way.
    static void Play(float seconds) {
        for (int frame = RoundToInt(seconds / kFrameSeconds); frame > 0; --frame) {
            RunFrames();
            Await([] { return !Player::instanse->updating; });
        }
    }

    // Fetches a token through a separate client and stores it as the saved key, so that the game
    // signs in as a returning player. Callers run their frames after this, when the key is in
    // place.
    void LaunchAs(int port, std::string_view login) {
        Launch(port);
        Preferences::SetString(
            Player::password_key(),
            TestClient(port).Operate(AccountOperation::LOGIN, login, "matkhau123").token);
    }

    // A default lastUpdate means that no sync has been read yet. The null check lets this be
    // polled while there is no player, as during a launch.
    static bool IsSynced() {
        return Player::instanse && Player::instanse->lastUpdate != DateTime();
    }

private:
    const double silenceLimit_ = Player::silenceLimit;
    const double greetingLimit_ = StartLoading::greetingLimit;
};

TEST_F(Session, SyncsTwiceAtOnceThenEveryFiveSecondsButNotInBattle) {
    server.emplace(TestServer::Setup{.seeds = {"player"}});
    LaunchAs(server->Port(), "hero_99");
    PlayUntil([] { return bool(Player::instanse); });
    Await([&] { return SyncsSent() == 2 && !Player::instanse->updating; });
    // 4.8 s fall short of the five-second interval. The 5.6 s that follow bring the total to 10.4
    // and pass two intervals, hence 4 syncs.
    Play(4.8f);
    EXPECT_EQ(SyncsSent(), 2);
    Play(5.6f);
    EXPECT_EQ(SyncsSent(), 4);

    const Handle<Player> session = Player::instanse;
    // 20 s would hold four more syncs. None goes out, yet nowTime moves on by the same 20 s, so it
    // does not depend on answers.
    session->inBattle = true;
    const DateTime before = session->data.nowTime;
    RunFor(20);
    EXPECT_EQ(SyncsSent(), 4);
    EXPECT_NEAR((session->data.nowTime - before).TotalSeconds(), 20, 0.01);

    ASSERT_NE(session->GetServerBuilding(BuildingID::goldmine, 2), nullptr);
    EXPECT_EQ(session->GetServerBuilding(BuildingID::goldmine, 2)->id, "goldmine");
    EXPECT_EQ(session->GetServerBuilding(BuildingID::goldmine, 99), nullptr);
    EXPECT_TRUE(ZarnVersion::Checked && ZarnVersion::Match);
    EXPECT_TRUE(logs.Has("CLIENT_MARKER_HASH aac26ff0080ee000 (96 chieu)"));
}

TEST_F(Session, SavesTheKeyOfADeviceAccountAtOnce) {
    const TemporaryFolder folder;
    // Opened before signing in, so that the token is written to this folder and can be read from
    // it again below.
    Preferences::Open(folder / "preferences");
    SignIn();
    const std::string token = Preferences::GetString(Player::password_key());
    Preferences::Open(folder / "preferences");  // as after a kill
    EXPECT_EQ(Preferences::GetString(Player::password_key()), token);
    EXPECT_FALSE(token.empty());
}

TEST_F(Session, CountsStoresButNotMinesAndRedrawsWhatIsOnShow) {
    SignIn();
    const Data::Player town{
        .gems = 10,
        .buildings = {{.id = BuildingID::townhall,
                       .level = 3,
                       .goldStorage = 100,
                       .elixirStorage = 900,
                       .darkStorage = -5,
                       .goldCapacity = 500,
                       .elixirCapacity = 500,
                       .darkCapacity = 50},
                      {.id = BuildingID::goldstorage, .goldStorage = 200, .goldCapacity = 1000},
                      {.id = BuildingID::goldmine, .goldStorage = 70, .goldCapacity = 70},
                      {.id = BuildingID::barracks, .level = 4}}};
    const Subscriber screens;
    std::vector<std::string> redrawn;
    SessionEvents::townSynced.Connect(&screens, [&] { redrawn.emplace_back("town"); });
    SessionEvents::trainSynced.Connect(&screens, [&] { redrawn.emplace_back("train"); });
    SessionHooks::unconfirmedCosts.Fill(
        [] { return SessionHooks::Costs{.gold = 400, .elixir = 20, .gems = 3}; });
    const Player& session = *Player::instanse;

    Stage::SetOpen(Stage::Panel::Train, true);
    Receive(RequestsID::SYNC, 1, town);
    // Gold is 100 in the hall and 200 in the storage, without the mine's 70; the capacity is 500 +
    // 1000. Elixir of 900 is cut to its capacity of 500, and the dark elixir of -5 is raised to 0.
    EXPECT_EQ(std::tuple(session.gold, session.maxGold, session.elixir, session.darkElixir),
              std::tuple(300, 1500, 500, 0));
    EXPECT_EQ(std::pair(session.townHallLevel, session.barracksLevel), std::pair(3, 4));

    Stage::SetShowing(Stage::View::Home, true);
    Receive(RequestsID::SYNC, 1, town);
    // With Home on show the unconfirmed costs are taken off: 300 - 400 stops at 0, 500 - 20 leaves
    // 480 and 10 - 3 leaves 7 gems. The first sync left them out.
    EXPECT_EQ(std::tuple(session.gold, session.elixir, session.data.gems), std::tuple(0, 480, 7));
    // Two syncs raise each event once in all, although the train panel stays open through both.
    EXPECT_THAT(redrawn, ElementsAre("train", "town"));

    // The stage and the hook are static state, so the test undoes its own settings before the next
    // one runs.
    Stage::SetShowing(Stage::View::Home, false);
    Stage::SetOpen(Stage::Panel::Train, false);
    SessionHooks::unconfirmedCosts.Clear();
}

TEST_F(Session, GoesOnSyncingAfterAnAnswerThatCannotBeRead) {
    SignIn();
    // Set by hand as if a sync were under way. An unreadable answer must still clear it, or the
    // session would wait for that answer and send no further sync.
    Player::instanse->updating = true;
    Receive(RequestsID::SYNC, 1, "not a record");
    expectedExceptions = 1;
    EXPECT_FALSE(Player::instanse->updating);
    AwaitSync();
}

TEST_F(Session, ABannedAccountSeesItsTownAndCanOnlyLeave) {
    server.emplace(TestServer::Setup{.seeds = {"banned"}});
    LaunchAs(server->Port(), "outlaw_1");
    PlayUntil(MessageBox::isActive);
    EXPECT_TRUE(Player::instanse->data.banned);
    RunFor(12);
    // An ordinary account syncs twice at once; this one stops after the first, and 12 s, more than
    // two intervals, add none.
    EXPECT_EQ(SyncsSent(), 1);
    Photograph("session_banned");
    Press("Button0");
    EXPECT_TRUE(Application::IsQuitting());
}

TEST_F(Session, AnExpiredVersionNeverSyncs) {
    // Hooks into the server's sign-in and replaces the versions in its answer, which makes this
    // client count as expired.
    const auto demandNewer = [](Server::Realm& realm) {
        realm.State<Server::AccountEvents>().signingIn.Add(
            [](Server::Realm&, Server::AccountId, Server::Initialization& answer) {
                answer.data.versions = {"1.0", "1.0.1"};
            });
    };
    server.emplace(TestServer::Setup{.seeds = {"player"}, .extraTopic = demandNewer});
    LaunchAs(server->Port(), "hero_99");
    PlayUntil(MessageBox::isActive);
    RunFor(12);
    EXPECT_EQ(SyncsSent(), 0);
    EXPECT_EQ(MessageBox::activeLayout(), MessageBox::kNotice);
}

TEST_F(Session, ARefusedTokenIsForgottenAndLeadsToTheLoginScreen) {
    server.emplace();
    Launch(server->Port());
    Preferences::SetString(Player::password_key(), "stale");
    PlayUntil(MessageBox::isActive);
    RunFor(1);
    // A refusal is not a lost connection: the message box is used, the connection dialog stays
    // shut, and the token is already gone before the button is pressed.
    EXPECT_FALSE(ZARN_ConnDialog::IsOpen());
    EXPECT_EQ(ZARN_Login::Token(), "");
    Press("Button0");
    PlayUntil(ZARN_Login::IsOpen);
}

TEST_F(Session, LosingTheServerOpensTheDialogWhoseRetrySignsInAgain) {
    ServerProcess process({"--seed", "player"});
    LaunchAs(process.Port(), "hero_99");
    PlayUntil(IsSynced);

    process.Kill();
    Await(ZARN_ConnDialog::IsOpen);
    EXPECT_TRUE(ShowsText("MẤT KẾT NỐI"));
    Press("Retry");
    PlayUntil([] { return ShowsText("CHƯA KẾT NỐI ĐƯỢC"); });
    Photograph("session_no_server");

    // The client still uses the port it was launched with, so the process has to come back on that
    // one for the retry to succeed.
    process.Start();
    Press("Retry");
    PlayUntil(IsSynced);

    process.SetFrozen(true);
    // A frozen process keeps its connection open and merely says nothing, so silence is the only
    // sign of the loss. The limit is lowered after the sync, when the session is up.
    Player::silenceLimit = 0.05;
    PlayUntil(ZARN_ConnDialog::IsOpen);
    EXPECT_FALSE(Player::instanse->connected);
}

TEST_F(Session, AServerThatNeverGreetsOrSendsRubbishOpensTheDialog) {
    RawServer raw;
    Launch(raw.Port());
    RunFrames(2);
    raw.Accept();
    raw.Write(Bytes(64, 0x7F));
    PlayUntil(ZARN_ConnDialog::IsOpen);

    // This time nothing is accepted or written, so only the greeting limit can end the wait. The
    // log line is counted because it tells a second opening from the first.
    StartLoading::greetingLimit = 0.05;
    Press("Retry");
    PlayUntil([&] { return logs.Count("[ZARN_CONN] hien hop") == 2; });
}

TEST_F(Session, APersianPlayerGetsTheMessageBoxInPlaceOfTheDialog) {
    // The temporary server is destroyed at the end of this statement, which leaves a port where
    // nothing listens.
    const int deadPort = RawServer().Port();
    Preferences::SetInt(Language::kPreference, static_cast<int>(Data::LanguageID::persian));
    Launch(deadPort);
    PlayUntil(MessageBox::isActive);
    EXPECT_FALSE(ZARN_ConnDialog::IsOpen());
    const Handle<StartLoading> first = StartLoading::instanse;
    Press("Button0");
    RunFrames();
    // The handle reads false once its object is gone, so the button must have discarded this
    // StartLoading instead of using it again.
    EXPECT_FALSE(first);
}

TEST_F(Session, TestModeMakesAnAccountFromAName) {
    server.emplace();
    Launch(server->Port(), {"-zarnslice"});
    PlayUntil([] { return StartLoading::instanse->ZarnNeedsInput(); });
    Press("ButtonCreate");
    const Handle<InputField> name = Showing("InputName")->Get<InputField>();
    // 21 characters are one too many, so the terms do not appear. Below, 20 with a space on either
    // side pass, since the spaces are cut off before the length is judged.
    name->SetText(std::string(21, 'a'));
    Press("ButtonConfirm");
    EXPECT_FALSE(Showing("TermsPanel"));
    Photograph("sign_in_test_mode");

    name->SetText(" " + std::string(20, 'a') + " ");
    Press("ButtonConfirm");
    Press("ButtonAccept");
    PlayUntil(IsSynced);
    EXPECT_EQ(Data::DecodeString(Player::instanse->data.name), std::string(20, 'a'));
}

TEST_F(Session, TestModeRecoversAnAccountWhileTheCodeLasts) {
    server.emplace(TestServer::Setup{.seeds = {"player"}});
    Launch(server->Port(), {"-zarnslice"});
    PlayUntil([] { return StartLoading::instanse->ZarnNeedsInput(); });
    const auto askForCode = [] {
        Press("ButtonRecover");
        Showing("InputEmail")->Get<InputField>()->SetText("hero@example.com");
        Press("ButtonConfirm");
        Await([] { return bool(Showing("InputCode")); });
        return Showing("InputCode")->Get<InputField>();
    };

    const Handle<InputField> code = askForCode();
    // 601 s outlast the code; the frames after it let the screen notice and lock the field.
    Clock::Advance(601);
    RunFrames();
    EXPECT_FALSE(code->interactable);
    Press("ButtonCancel");

    // askForCode() is evaluated before the argument of SetText, so the code read from the database
    // is the new one and not the one that ran out.
    askForCode()->SetText(LastMailedCode(server->DatabaseFile()));
    Press("ButtonConfirm");
    PlayUntil(IsSynced);
    EXPECT_EQ(Data::DecodeString(Player::instanse->data.name), "Lý Thường");
}

TEST_F(Session, AVersionMismatchShowsOneBannerUntilTheServerAgrees) {
    SignIn();
    Receive(RequestsID::VERSION, false, false, 1, "2027.01.01-1", "0123456789abcdef");
    EXPECT_THAT(ZarnVersion::BannerText(), HasSubstr("DEV: phiên bản lệch"));
    // The second flag changes the text to a request to update. The banner already shown is reused,
    // so the roots still hold just one.
    Receive(RequestsID::VERSION, false, true, 1, "2027.01.01-1", "0123456789abcdef");
    EXPECT_THAT(ZarnVersion::BannerText(), HasSubstr("hãy cập nhật"));
    EXPECT_EQ(std::ranges::count(Node::Roots(), "~ZARN_VersionBanner",
                                 [](auto root) { return root->Name(); }),
              1);
    // Samples one pixel where the banner lies: its red is above 180 while the banner shows and
    // below 100 once the first flag reports a match.
    const auto redness = [] { return Draw().At(200, 712).r; };
    Photograph("session_version_banner");
    EXPECT_GT(redness(), 180);
    Receive(RequestsID::VERSION, true, false, 1, "", "");
    EXPECT_LT(redness(), 100);
}

TEST(BuildInfo, TakesOnlyWellFormedLinesAndTheLastOfEach) {
    // The later kind line wins, with its outer spaces and \r trimmed. A space before the equals
    // sign or a second equals sign spoils a line, so commit keeps its default, "editor"; "Kind"
    // with a capital is a different key.
    const BuildInfo info =
        BuildInfo::From(ParseBuildInfo("kind=A\n kind=STORE \r\ncommit = x\ncommit=a=b\nKind=B"));
    EXPECT_EQ(std::pair(info.kind, info.commit),
              std::pair(std::string("STORE"), std::string("editor")));
}

}  // namespace
}  // namespace Orvessa::Testing
