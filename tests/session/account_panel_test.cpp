/*
 * Plays the sign-in and account panel against a running server, from typed texts and pressed
 * buttons to the verdict and the player's data. OpenLogin or SignIn comes first and brings up
 * server and client; OpenAccount then needs a signed-in player. Submit and SubmitFrom wait until
 * ZARN_Login::results rises, so they suit only actions that end in a verdict, and Press or
 * PressEnterIn serve for the rest. The panel, its token and its last result are static and are
 * read directly.
 */
#include <gmock/gmock.h>

#include "data/player_text.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/text/rich_text.hpp"
#include "services/language/i18n.hpp"
#include "session/account/login.hpp"
#include "session/hooks.hpp"
#include "session/start/start_loading.hpp"
#include "session/version.hpp"
#include "tests/support/server/server_process.hpp"
#include "tests/support/server/test_client.hpp"
#include "tests/support/services/untranslated.hpp"
#include "tests/support/session/session_test.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using testing::HasSubstr;
using testing::IsEmpty;

class AccountPanel : public SessionTest {
protected:
    void OpenLogin(int port) {
        Launch(port);
        // The panel can be open before the version check is done, so both are awaited before a
        // test touches it.
        PlayUntil([] { return ZARN_Login::IsOpen() && ZarnVersion::Checked; });
    }

    void OpenLogin() {
        // The seed holds the account hero_99, with which several tests sign in.
        server.emplace(TestServer::Setup{.seeds = {"player"}});
        OpenLogin(server->Port());
    }

    static void OpenAccount() {
        ZARN_Login::state.reset();  // that of the sign-in does not have all that the panel shows
        ZARN_Login::ShowAccount();
        // As the old state was cleared, this can only end with a freshly received one.
        Await([] { return ZARN_Login::state.has_value(); });
    }

    static void Type(std::initializer_list<std::pair<const char*, std::string>> texts) {
        for (const auto& [key, text] : texts) {
            ZARN_Login::I->inputs.Find(key)->SetText(text);
        }
    }

    static void PressEnterIn(std::string_view key) {
        ZARN_Login::I->inputs.Find(key)->Focus();
        // The focus gets its frames first, so that the key stroke meets a field that has it.
        RunFrames();
        Input::InjectKeyStroke(Key::Enter);
        RunFrames();
    }
    /// Presses Enter in a field, and waits for the server's verdict.
    static bool SubmitFrom(std::string_view key) {
        return AwaitVerdict([key] { PressEnterIn(key); });
    }

    static std::string Typed(std::string_view key) { return ZARN_Login::I->inputs.V(key); }

    /// Presses the button, and waits for the server's verdict.
    static bool Submit(std::string_view button) {
        return AwaitVerdict([button] { Press(button); });
    }
    static bool AwaitVerdict(const std::function<void()>& act) {
        // Taken before the action, so that a verdict given during act() still counts as new.
        const int before = ZARN_Login::results;
        act();
        Await([&] { return ZARN_Login::results > before; });
        return ZARN_Login::lastOk;
    }

    static void PlayUntilSynced() {
        PlayUntil([] { return bool(Player::instanse); });
        // The player exists before its data does; lastUpdate keeps its default value until the
        // first sync.
        Await([] { return Player::instanse->lastUpdate != DateTime(); });
    }

    /// In both languages.
    static void Portray(const std::string& name, const std::vector<std::string>& names = {}) {
        Photograph(name);
        EXPECT_THAT(UntranslatedTexts(names), IsEmpty()) << name;
        ZARN_I18N::Set("en");
        RunFor(1);
        Photograph(name + "_en");
        // Goes back to Vietnamese because the tests compare Vietnamese texts afterwards.
        ZARN_I18N::Set("vi");
        RunFor(1);
    }
};

TEST(LoginName, LosesAccentsCaseAndGaps) {
    // A run of spaces and hyphens makes one underscore, so "a - b" becomes a_b. A typed underscore
    // is kept beside the one made from a gap, so "a_ b" becomes a__b. Gaps at the ends vanish, the
    // no-break space among them.
    const std::pair<const char*, const char*> cases[] = {
        {"  Nguyễn Văn-An ", "nguyen_van_an"}, {"Đức", "duc"}, {"a - b", "a_b"}, {"a_ b", "a__b"},
        {"\u00a0hero.99", "hero.99"},          {"", ""}};
    for (const auto& [typed, name] : cases) {
        EXPECT_EQ(LoginInputs::NormLogin(typed), name);
    }
}

TEST_F(AccountPanel, RegistersThenGoesStraightInAtTheNextLaunch) {
    OpenLogin();
    Press("Tabregister");
    // Wrong in three ways at once: the terms are not agreed to, the passwords differ and the name
    // holds a bar. The terms are complained of first, then the passwords; the bar is no error and
    // ends up as a space.
    Type({{"rlogin", "Trần Bình"}, {"rpass", "songda2026"}, {"rpass2", "other"}, {"rname", "A|B"}});
    Press("Go");
    EXPECT_EQ(TextOf("Msg"), "Cần đồng ý Điều khoản sử dụng.");
    Press("Root/Terms");
    Portray("sign_in_terms");
    EXPECT_FALSE(Showing("ButtonReject")) << "there is nothing to agree to";
    Press("ButtonAccept");
    // Closing the terms with ButtonAccept does not count as agreeing; that takes the Agree box.
    EXPECT_FALSE(ZARN_Login::I->agree);
    Press("Agree");
    Press("Go");
    EXPECT_EQ(TextOf("Msg"), "Hai lần nhập mật khẩu không khớp.");
    Portray("sign_in_register", {"Trần Bình"});

    Type({{"rpass2", "songda2026"}});
    ASSERT_TRUE(Submit("Go")) << ZARN_Login::lastMessage;
    EXPECT_EQ(ZARN_Login::state->loginName, "tran_binh");
    // After success no field may keep what was typed, the passwords above all.
    EXPECT_EQ(Typed("rlogin") + Typed("rpass") + Typed("rpass2") + Typed("rname"), "");
    RunFor(1);
    EXPECT_NEAR(StartLoading::instanse->progressBar->fillAmount, 0.9f, 0.02f);
    Photograph("sign_in_loading");
    PlayUntilSynced();
    EXPECT_EQ(Data::DecodeString(Player::instanse->data.name), "A B");
    const std::int64_t account = Player::instanse->data.id;

    // The second launch on the same server must reach the same account without opening the panel.
    Launch(server->Port());
    PlayUntilSynced();
    EXPECT_FALSE(ZARN_Login::IsOpen());
    EXPECT_EQ(Player::instanse->data.id, account);
    // Neither the password nor the token may reach the log.
    EXPECT_FALSE(logs.Has("songda2026"));
    EXPECT_FALSE(logs.Has(ZARN_Login::Token()));
}

TEST_F(AccountPanel, AWrongPasswordIsToldAndCanBeCorrected) {
    OpenLogin();
    Type({{"login", "Hero 99"}, {"pass", "wrong12345"}});
    // Going to another tab and back must keep the texts: the complaint below is about a wrong
    // password, not a missing name.
    Press("Tabrecover");
    Press("Tablogin");
    EXPECT_FALSE(Submit("Go"));
    EXPECT_EQ(TextOf("Msg"), "Sai tên đăng nhập hoặc mật khẩu.");
    EXPECT_EQ(ZARN_Login::Token(), "");
    Portray("sign_in_login");

    Press("Lang");
    RunFor(1);
    // The button names the language it leads to, so in English it reads Vietnamese.
    EXPECT_EQ(TextOf("Lang"), "Tiếng Việt");
    // Only the password is typed again, so the login name has to survive the failure and the
    // change of language.
    Type({{"pass", "matkhau123"}});
    EXPECT_TRUE(Submit("Go"));
    PlayUntilSynced();
}

TEST_F(AccountPanel, EnterSendsFormsButDeletesNoAccount) {
    OpenLogin();
    Type({{"login", "hero_99"}, {"pass", "matkhau123"}});
    PressEnterIn("pass");
    PlayUntilSynced();

    OpenAccount();
    Press("Del");
    Type({{"dpass", "matkhau123"}});
    const int before = ZARN_Login::results;
    // SubmitFrom would wait for a verdict that must not come here. Instead, time passes and the
    // panel is awaited unlocked, so that an order sent by mistake would have raised the count by
    // then.
    PressEnterIn("dpass");
    RunFor(1);
    Await([] { return !ZARN_Login::I->Locked(); });
    EXPECT_EQ(ZARN_Login::results, before);
    EXPECT_TRUE(ZARN_Login::IsOpen());
}

TEST_F(AccountPanel, RecoversAPasswordByTheMailedCode) {
    OpenLogin();
    Press("Tabrecover");
    EXPECT_FALSE(Submit("Send"));
    EXPECT_EQ(TextOf("Msg"), "Hãy nhập tên đăng nhập.");
    Type({{"clogin", "hero_99"}});
    EXPECT_TRUE(Submit("Send"));
    // The code is read from the server's database file, so no mail has to arrive.
    Type({{"ccode", LastMailedCode(server->DatabaseFile())}, {"cpass", "moimoi456"}});
    Portray("sign_in_recover");
    EXPECT_TRUE(Submit("Go"));
    // The new password signs in at once; there is no separate step at the login tab.
    PlayUntilSynced();
    EXPECT_EQ(Data::DecodeString(Player::instanse->data.name), "Lý Thường");
}

TEST_F(AccountPanel, ReconnectsWhenTheServerIsSilentOrGone) {
    // A process of its own, because this test freezes, kills and restarts the server.
    ServerProcess process({"--seed", "player"});
    OpenLogin(process.Port());
    Type({{"login", "hero_99"}, {"pass", "matkhau123"}});

    process.SetFrozen(true);
    Press("Go");
    // While an answer is awaited, the button takes no second press.
    EXPECT_FALSE(ZARN_Login::TestClick("Go"));
    RunFor(14);
    EXPECT_EQ(TextOf("Msg"), "Đang xử lý…");
    // After 14 seconds the panel still waits and after 16 it has given up, so the limit lies
    // between the two.
    RunFor(2);
    EXPECT_THAT(TextOf("Msg"), HasSubstr("Không nhận được phản hồi"));
    RunFor(12);
    EXPECT_THAT(TextOf("Msg"), HasSubstr("tự thử lại sau 5 giây"));

    process.Kill();
    const int failures = logs.Count("noi lai THAT BAI");
    // With 5 seconds between tries, 11 seconds have room for exactly two more failures.
    RunFor(11);
    EXPECT_EQ(logs.Count("noi lai THAT BAI"), failures + 2);

    process.Start();
    PlayUntil([] { return ShowsText("Đã kết nối lại"); });
    // Nothing is typed again: the form must have kept its texts through the lost connection.
    EXPECT_TRUE(Submit("Go"));
}

TEST_F(AccountPanel, LinksChangesThePasswordAndSignsOut) {
    SignIn();
    OpenAccount();
    Press("Out");
    // An account without a login name could not be entered again, so signing out is refused until
    // it is linked.
    EXPECT_THAT(TextOf("Msg"), HasSubstr("Hãy LIÊN KẾT trước"));
    Portray("account_unlinked");

    // Linking, changing the password, confirming the mail address and pressing Rev must all leave
    // this device its token.
    const std::string token = ZARN_Login::Token();
    Type({{"klogin", "tester"}, {"kpass", "first1234"}, {"kpass2", "first1234"}});
    ASSERT_TRUE(SubmitFrom("kpass2"));
    Type({{"pold", "first1234"}, {"pnew", "second1234"}, {"pnew2", "second1234"}});
    EXPECT_TRUE(SubmitFrom("pnew2"));
    Type({{"eaddr", "tester@example.com"}});
    EXPECT_TRUE(SubmitFrom("eaddr"));
    Type({{"ecode", LastMailedCode(server->DatabaseFile())}});
    EXPECT_TRUE(Submit("ECon"));
    EXPECT_TRUE(Submit("Rev"));
    EXPECT_EQ(ZARN_Login::Token(), token);
    Portray("account_linked");

    // Left in the field unsent, to show that signing out empties it.
    Type({{"pold", "left behind"}});
    EXPECT_TRUE(Submit("Out"));
    PlayUntil([] { return StartLoading::instanse && StartLoading::instanse->ZarnNeedsInput(); });
    EXPECT_FALSE(ZARN_Login::IsOpen());
    EXPECT_EQ(Typed("pold") + ZARN_Login::Token(), "");
    EXPECT_FALSE(Preferences::Has(Player::username_key()));
}

TEST_F(AccountPanel, OffersTheLastLoginNameOnceAndForgetsWhatWasTyped) {
    OpenLogin();
    TestClient(server->Port()).Operate(AccountOperation::REGISTER, "second", "songda2026", "Hai|");
    for (const auto& [login, password] :
         {std::pair("hero_99", "matkhau123"), {"second", "songda2026"}}) {
        Type({{"login", login}, {"pass", password}});
        ASSERT_TRUE(Submit("Go")) << ZARN_Login::lastMessage;
        PlayUntilSynced();
        OpenAccount();
        Type({{"eaddr", "mine@example.com"}, {"ecode", "123456"}});
        ASSERT_TRUE(Submit("Out"));
        PlayUntil([] { return ZARN_Login::IsOpen() && ZarnVersion::Checked; });
        // The name of the account just left is offered again, while the mail address and code
        // typed in its panel are gone.
        EXPECT_EQ(Typed("login"), login);
        EXPECT_EQ(Typed("eaddr") + Typed("ecode"), "");

        // Once the offered name is deleted, a refused attempt must not put it back.
        Type({{"login", ""}});
        EXPECT_FALSE(Submit("Go"));
        EXPECT_EQ(Typed("login"), "");
    }
}

TEST_F(AccountPanel, DeletesTheAccountOnlyWithItsPassword) {
    SignIn({.seeds = {"player"}, .login = "hero_99"});
    OpenAccount();
    Press("Del");
    Type({{"dpass", "wrong12345"}});
    EXPECT_FALSE(Submit("DGo"));
    EXPECT_NE(ZARN_Login::Token(), "");
    Portray("account_delete");

    Type({{"dpass", "matkhau123"}});
    EXPECT_TRUE(Submit("DGo"));
    PlayUntil([] { return bool(Showing("Tablogin")); });
    EXPECT_TRUE(ToastLine::instance->IsShowing("Đã xoá tài khoản."));
    // Asks the server through a second client, so the account is gone there and not merely on this
    // screen.
    EXPECT_FALSE(
        TestClient(server->Port()).Operate(AccountOperation::LOGIN, "hero_99", "matkhau123").ok);
}

TEST_F(AccountPanel, LeavesForARoom) {
    SignIn();
    std::optional<SessionHooks::Room> entered;
    SessionHooks::enterRoom.Fill([&](SessionHooks::Room room) { entered = room; });
    OpenAccount();
    Press("MpTA");
    // The hook writes to a local variable, so it must be cleared before the test ends.
    SessionHooks::enterRoom.Clear();
    EXPECT_EQ(entered, SessionHooks::Room::PassDefence);
    EXPECT_FALSE(ZARN_Login::IsOpen());
}

TEST_F(AccountPanel, ShowsTheServersNamesLiterally) {
    SignIn();
    OpenAccount();
    const std::string loud = "<size=300>x";
    Receive(RequestsID::ACCOUNT, AccountOperation::STATUS,
            ZarnAuthState{
                .displayName = loud, .linked = true, .email = loud, .devices = {{.device = loud}}});
    const StyledText shown = ParseRichText(Showing("Who")->Get<Label>()->Text());
    // ParseRichText takes tags out, so a "<" among the characters is one shown as text. Three are
    // expected, one each from the name, the mail address and the device.
    EXPECT_EQ(std::ranges::count(shown.characters, U'<'), 3);
}

}  // namespace
}  // namespace Orvessa::Testing
