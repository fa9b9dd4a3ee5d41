/*
 * Sends account operations to a test server and checks the reply codes, the tokens, the mailed
 * codes and the files left behind. A token comes from operations such as LOGIN or REGISTER, and
 * SignIn then presents it to sign the connection in. In the fixture one device is signed in to the
 * seeded account while a second plays the stranger or the guest. Locks and code lifetimes are
 * tested by moving the server's clock, and mailed codes are read back from the server's side. The
 * tests at the end cover renaming, linking an address and logging out through game requests.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/files.hpp"
#include "core/strings.hpp"
#include "data/player_text.hpp"
#include "server/accounts/mail_codes.hpp"
#include "tests/support/core/log_capture.hpp"
#include "tests/support/server/test_client.hpp"
#include "tests/support/server/test_server.hpp"
#include "tests/support/server/town_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Testing::TestClient;
using enum AccountOperation;

constexpr std::string_view kPassword = "matkhau123";
constexpr std::string_view kNewPassword = "mật khẩu 456";

/// The seeded account "hero_99", signed in on `client`; and a second device, not signed in.
class AccountOperations : public testing::Test {
protected:
    // LOGIN trades the password for a token, and SignIn then presents that token on the same
    // connection; the token is returned so that tests can check later whether it still works.
    static std::string LogIn(TestClient& device) {
        const std::string given = device.Operate(LOGIN, "hero_99", kPassword).token;
        EXPECT_TRUE(device.SignIn(given));
        return given;
    }

    // Tries the token on a connection of its own, so that neither client nor other changes its
    // sign-in.
    bool Works(const std::string& someToken) {
        return TestClient(server.Port()).SignIn(someToken).has_value();
    }

    // Returns the last code mailed to anybody, or an empty string if there is none.
    std::string MailedCode() {
        server.Do([](Realm&) {});  // lets the last request's effects finish
        return Testing::LastMailedCode(server.DatabaseFile());
    }

    // Members are built in this order: the clients need the server's port, and the token needs a
    // working client.
    Testing::LogCapture logs;
    Testing::TestServer server{{.seeds = {"player"}}};
    TestClient client{server.Port(), "device-000001"};
    TestClient other{server.Port(), "device-000002"};
    std::string token = LogIn(client);
};

// The name and the address share one field, split by a bar. Case and doubled spaces do not make a
// taken name new, and look-alike or invisible characters are refused outright. As for passwords,
// "passwo1" with 7 characters is too short, while "password" lacks a digit and "12345678" a
// letter.
TEST_F(AccountOperations, RegisteringChecksEveryField) {
    const struct {
        std::string login;
        std::string password;
        std::string nameAndEmail;
        std::string code;
    } cases[] = {
        {"abc", "password1", "Mai|", "BAD_LOGIN_NAME"},
        {"Mai_1", "password1", "Mai|", "BAD_LOGIN_NAME"},
        {"hero_99", "password1", "Mai|", "LOGIN_TAKEN"},
        {"mai.1", "passwo1", "Mai|", "WEAK_PASSWORD"},
        {"mai.1", "password", "Mai|", "WEAK_PASSWORD"},
        {"mai.1", "12345678", "Mai|", "WEAK_PASSWORD"},
        {"mai.1", "password1", " M |", "BAD_NAME"},
        {"mai.1", "password1", "M\nai|", "BAD_NAME"},
        {"mai.1", "password1", "Đồ Ngu|", "RUDE_NAME"},
        {"mai.1", "password1", "LÝ THƯỜNG|", "NAME_TAKEN"},
        {"mai.1", "password1", "Lý  Thường|", "NAME_TAKEN"},
        {"mai.1", "password1", "Lý Thường\u034f|", "BAD_NAME"},
        {"mai.1", "password1", "Lý Thườn\u0261|", "BAD_NAME"},  // another g
        {"mai.1", "password1", "Mai|no address", "BAD_EMAIL"},
    };
    for (const auto& c : cases) {
        const ZarnAuthState state = other.Operate(REGISTER, c.login, c.password, c.nameAndEmail);
        EXPECT_EQ(state.code, c.code);
        EXPECT_TRUE(state.hasResult && !state.ok && state.token.empty()) << c.code;
    }

    const ZarnAuthState state = other.Operate(REGISTER, "mai.1", "password1", "Mai|m@example.com");
    EXPECT_TRUE(state.ok && state.linked && !state.emailVerified);
    EXPECT_EQ(state.displayName, "Mai");
    EXPECT_EQ(state.email, "m@example.com");
    EXPECT_EQ(other.SignIn(state.token).value().accountID, state.accountId);
}

// The reply to a wrong password has the same code as that to an unknown login, and names no
// account id. Four wrong tries pass, the fifth starts a lock of 60 seconds, and an empty password
// before them does not count.
TEST_F(AccountOperations, WrongPasswordsTellNothingAndLockTheAccountForAMinute) {
    EXPECT_EQ(other.Operate(LOGIN, "nobody", kPassword).code, "WRONG_LOGIN");
    EXPECT_EQ(other.Operate(LOGIN, " ", kPassword).code, "NO_LOGIN_NAME");
    EXPECT_EQ(other.Operate(LOGIN, "hero_99", "").code, "NO_PASSWORD") << "and is no guess";
    for (int i = 0; i < 4; ++i) {
        const ZarnAuthState state = other.Operate(LOGIN, "hero_99", "wrong");
        EXPECT_EQ(state.code, "WRONG_LOGIN");
        EXPECT_EQ(state.accountId, 0);
    }
    EXPECT_EQ(other.Operate(LOGIN, "hero_99", "wrong").lockSeconds, 60);
    EXPECT_EQ(other.Operate(LOGIN, "hero_99", kPassword).code, "LOCKED");
    server.SkipSeconds(60);
    EXPECT_TRUE(other.Operate(LOGIN, "hero_99", kPassword).ok);
}

// Failed tries count apart for a device that has been signed in to the account and for strangers.
// So other's five failures lock other but not client, and the code client asked for survives
// other's requests.
TEST_F(AccountOperations, StrangersLockOnlyEachOtherOut) {
    client.Operate(LOGOUT, token);
    for (TestClient* sender : {&other, &client}) {
        sender->Operate(RECOVER_SEND, "hero_99");
    }
    const std::string code = MailedCode();
    server.SkipSeconds(30);
    for (int i = 0; i < 5; ++i) {
        other.Operate(LOGIN, "hero_99", "wrong");
        other.Operate(RECOVER_SEND, "hero_99");
        other.Operate(RECOVER_CONFIRM, "hero_99", "wrong", kNewPassword);
    }
    EXPECT_EQ(other.Operate(LOGIN, "hero_99", kPassword).code, "LOCKED");
    EXPECT_EQ(other.Operate(RECOVER_CONFIRM, "hero_99", code, kNewPassword).code, "WRONG_CODE");

    EXPECT_TRUE(client.Operate(LOGIN, "hero_99", kPassword).ok);
    EXPECT_TRUE(client.Operate(RECOVER_CONFIRM, "hero_99", code, kNewPassword).ok);
    for (int i = 0; i < 5; ++i) {
        client.Operate(LOGIN, "hero_99", "wrong");
    }
    EXPECT_EQ(client.Operate(LOGIN, "hero_99", kNewPassword).code, "LOCKED");
}

// Signing in twice on one device keeps a single session, so two more logins of other beside that
// of client make 2.
TEST_F(AccountOperations, ListsOneSessionADeviceAndRevokesTheOthers) {
    LogIn(other);
    const std::string otherToken = LogIn(other);
    const ZarnAuthState status = client.Operate(STATUS);
    EXPECT_FALSE(status.hasResult);
    ASSERT_EQ(status.sessions, 2);
    // The list shows just the end of the device id; other comes first here, and client, which
    // asks, is marked as current.
    EXPECT_EQ(status.devices.at(1).device, "…000001");
    EXPECT_TRUE(status.devices.at(1).current && !status.devices.at(0).current);

    EXPECT_EQ(client.Operate(REVOKE_OTHERS, token).sessions, 1);
    EXPECT_TRUE(other.WaitUntilDropped());
    EXPECT_FALSE(Works(otherToken));
    EXPECT_TRUE(Works(token));
}

TEST_F(AccountOperations, ATokenInTheRequestNeverStandsForASignIn) {
    // The token sent along is valid, but for hero_99. It must not count on a connection without a
    // sign-in, nor on one signed in to another account.
    for (const bool signedIn : {false, true}) {
        if (signedIn) {
            other.SignUp();
        }
        EXPECT_EQ(other.Operate(LOGOUT, token).code, "NOT_SIGNED_IN");
        EXPECT_EQ(other.Operate(REVOKE_OTHERS, token).code, "NOT_SIGNED_IN");
        EXPECT_EQ(other.Operate(CHANGEPASS, kPassword, kNewPassword, token).code, "NOT_SIGNED_IN");
        EXPECT_EQ(other.Operate(DELETE, kPassword, token, "XOA").code, "NOT_SIGNED_IN");
    }
    EXPECT_EQ(other.Operate(static_cast<AccountOperation>(13)).code, "BAD_OP");
}

TEST_F(AccountOperations, ANewPasswordNeedsTheOldAndSignsTheOtherDevicesOut) {
    const std::string otherToken = LogIn(other);
    EXPECT_EQ(client.Operate(CHANGEPASS, "wrong", kNewPassword, token).code, "WRONG_PASSWORD");
    EXPECT_EQ(client.Operate(CHANGEPASS, kPassword, "weak", token).code, "WEAK_PASSWORD");
    EXPECT_TRUE(client.Operate(CHANGEPASS, kPassword, kNewPassword, token).ok);
    EXPECT_FALSE(Works(otherToken));
    EXPECT_TRUE(Works(token));
    EXPECT_FALSE(client.Operate(LOGIN, "hero_99", kPassword).ok);
    EXPECT_TRUE(client.Operate(LOGIN, "hero_99", kNewPassword).ok);
}

// A guest holds a token but no login. LINK gives the same account a login and a password, so after
// logging out LOGIN can return to the same accountID.
TEST_F(AccountOperations, ADeviceAccountCanSignOutOnlyOnceItIsLinked) {
    const auto guest = other.SignUp();
    EXPECT_EQ(other.Operate(LOGOUT, guest.password).code, "NOT_LINKED");
    EXPECT_EQ(other.Operate(LINK, "hero_99", kPassword).code, "LOGIN_TAKEN");
    EXPECT_TRUE(other.Operate(LINK, "guest", kPassword).linked);
    EXPECT_EQ(other.Operate(LINK, "thief", kNewPassword).code, "ALREADY_LINKED");

    EXPECT_TRUE(other.Operate(LOGOUT, guest.password).ok);
    EXPECT_FALSE(Works(guest.password));
    EXPECT_EQ(other.Operate(STATUS).code, "NOT_SIGNED_IN");
    EXPECT_EQ(other.Operate(LOGIN, "guest", kPassword).accountId, guest.accountID);
}

TEST_F(AccountOperations, OnlyAVerifiedAddressRecoversAPassword) {
    const std::string first = other.Operate(REGISTER, "mai.1", kPassword, "Mai|m@x.vn").token;
    other.SignIn(first);
    other.Operate(RECOVER_SEND, "mai.1");
    EXPECT_EQ(MailedCode(), "");
    EXPECT_EQ(other.Operate(RECOVER_SEND, "").code, "NO_LOGIN_NAME");
    EXPECT_EQ(other.Operate(RECOVER_CONFIRM, "", "123456", kNewPassword).code, "NO_LOGIN_NAME");

    EXPECT_EQ(other.Operate(EMAIL_SEND, "hero@example.com").code, "EMAIL_TAKEN");
    EXPECT_TRUE(other.Operate(EMAIL_SEND, "m@x.vn").ok);
    // A code mailed to verify an address is no good for recovery; it serves just the purpose it
    // was asked for.
    EXPECT_EQ(other.Operate(RECOVER_CONFIRM, "mai.1", MailedCode(), kNewPassword).code,
              "WRONG_CODE");
    EXPECT_EQ(other.Operate(EMAIL_CONFIRM, "wrong").code, "WRONG_CODE");
    EXPECT_TRUE(other.Operate(EMAIL_CONFIRM, MailedCode()).emailVerified);

    client.Operate(RECOVER_SEND, "mai.1");
    // A weak password does not use up the code, as the next line confirms with the same one.
    EXPECT_EQ(client.Operate(RECOVER_CONFIRM, "mai.1", MailedCode(), "weak").code, "WEAK_PASSWORD");
    EXPECT_TRUE(Works(client.Operate(RECOVER_CONFIRM, "mai.1", MailedCode(), kNewPassword).token));
    EXPECT_FALSE(Works(first));
    EXPECT_TRUE(client.Operate(LOGIN, "mai.1", kNewPassword).ok);
}

// Tries are counted across codes: five wrong guesses block the newer code too, and the block is
// gone after a further 600 seconds. A code itself is dead at 600 seconds.
TEST_F(AccountOperations, ACodeDiesOfAgeAndOfGuessing) {
    const auto recover = [&](const std::string& code) {
        return other.Operate(RECOVER_CONFIRM, "hero_99", code, kNewPassword).ok;
    };
    other.Operate(RECOVER_SEND, "hero_99");
    server.SkipSeconds(600);
    EXPECT_FALSE(recover(MailedCode()));

    other.Operate(RECOVER_SEND, "hero_99");
    for (int i = 0; i < 5; ++i) {
        recover("guess");
    }
    other.Operate(RECOVER_SEND, "hero_99");  // too soon to bring fresh tries
    EXPECT_FALSE(recover(MailedCode()));

    server.SkipSeconds(30);
    other.Operate(RECOVER_SEND, "hero_99");  // nor does a new code
    EXPECT_FALSE(recover(MailedCode()));

    server.SkipSeconds(600);
    other.Operate(RECOVER_SEND, "hero_99");
    EXPECT_TRUE(recover(MailedCode()));
}

TEST_F(AccountOperations, AnotherAddressBringsNeitherACodeAtOnceNorFreshTries) {
    EXPECT_TRUE(client.Operate(EMAIL_SEND, "one@x.vn").ok);
    const std::string code = MailedCode();
    EXPECT_EQ(client.Operate(EMAIL_SEND, "two@x.vn").code, "CODE_TOO_SOON");
    EXPECT_EQ(MailedCode(), code);
    for (int i = 0; i < 4; ++i) {
        client.Operate(EMAIL_CONFIRM, "guess");
    }
    server.SkipSeconds(30);
    EXPECT_TRUE(client.Operate(EMAIL_SEND, "two@x.vn").ok);
    // Four guesses against the first code and this one against the second make five, so the right
    // code comes too late.
    client.Operate(EMAIL_CONFIRM, "guess");
    EXPECT_EQ(client.Operate(EMAIL_CONFIRM, MailedCode()).code, "WRONG_CODE");
}

TEST_F(AccountOperations, DeletingTakesItsCodesOutOfTheMailFileAndLeavesThoseOfOthers) {
    client.Operate(RECOVER_SEND, "hero_99");
    // Both accounts use the same address, so the lines have to be removed by account and not by
    // address. One line remains, holding the other account's id, address and code.
    client.Operate(EMAIL_SEND, "m@x.vn");
    other.SignIn(other.Operate(REGISTER, "mai.1", kPassword, "Mai|").token);
    const AccountId mai = other.Operate(EMAIL_SEND, "m@x.vn").accountId;
    const std::string code = MailedCode();
    EXPECT_TRUE(client.Operate(DELETE, kPassword, token).ok);
    server.Do([](Realm&) {});
    EXPECT_EQ(Files::ReadText(MailFileOf(server.DatabaseFile())),
              fmt::format("{} m@x.vn {}\n", mai, code));
}

// With a password set, the password decides and the word is not needed; a guest without one has to
// give the word, and " xoá " passes despite its spaces, case and accent.
TEST_F(AccountOperations, DeletingTakesThePasswordOrElseTheWordAndFreesTheNames) {
    EXPECT_EQ(client.Operate(DELETE, "wrong", token, "XOA").code, "WRONG_PASSWORD");
    EXPECT_EQ(client.Operate(DELETE, kPassword, token).code, "ACCOUNT_DELETED");
    EXPECT_FALSE(Works(token));
    EXPECT_TRUE(client.Operate(REGISTER, "hero_99", kPassword, "Lý Thường|").ok);

    const auto guest = other.SignUp();
    EXPECT_EQ(other.Operate(DELETE, "", guest.password, "yes").code, "WRONG_WORD");
    EXPECT_EQ(other.Operate(DELETE, "", guest.password, " xoá ").code, "ACCOUNT_DELETED");
    // The new account gets a higher id instead of the deleted one.
    EXPECT_GT(other.SignUp().accountID, guest.accountID);
}

TEST_F(AccountOperations, NoSecretReachesTheLogOrTheDatabaseAndTheFilesArePrivate) {
    // This wrong password also has to stay out of the log and the files, just like the right one.
    other.Operate(LOGIN, "hero_99", kNewPassword);
    other.Operate(RECOVER_SEND, "hero_99");
    EXPECT_THAT(MailedCode(), testing::MatchesRegex("[0-9]{6}"));
    EXPECT_FALSE(logs.Has(MailedCode()));

    using std::filesystem::perms;
    for (const auto& file :
         std::filesystem::directory_iterator(server.DatabaseFile().parent_path())) {
        EXPECT_EQ(file.status().permissions(), perms::owner_read | perms::owner_write) << file;
        const std::string content = Files::ReadText(file).value();
        for (const std::string_view secret : {kPassword, kNewPassword, std::string_view(token)}) {
            EXPECT_FALSE(Strings::Contains(content, secret)) << file;
            EXPECT_FALSE(logs.Has(secret));
        }
    }
}

using Testing::TestServer;
using Testing::TownPlayer;

TEST(AccountSettings, ANewNameMustBeFreeAndPolite) {
    TestServer server({.seeds = {"player"}});
    TownPlayer player(server, "Dã Tượng");
    // Status 0 is an unusable name, 1 success, 2 taken and 3 rude. The player may respell his own
    // name, and "Đồ Nguyên" passes although it begins with the letters of the rude "Đồ Ngu".
    const struct {
        const char* name;
        int status;
    } cases[] = {{" ", 0}, {"LÝ THƯỜNG", 2}, {"Tên Đồ Ngu", 3}, {"dã tượng", 1}, {"Đồ Nguyên", 1}};
    for (const auto& c : cases) {
        EXPECT_EQ(player.Status(RequestsID::RENAME, Data::EncodeString(c.name)), c.status)
            << c.name;
    }
    EXPECT_EQ(Data::DecodeString(player.Sync().name), "Đồ Nguyên");
}

TEST(AccountSettings, ACodeLinksOnlyTheAddressItWentToAndALogOutEndsTheToken) {
    TestServer server({.seeds = {"player"}});
    TownPlayer player(server);
    EXPECT_EQ(player.Status(RequestsID::EMAILCODE, "", "no address"), 0);
    EXPECT_EQ(player.Status(RequestsID::EMAILCODE, "", "hero@example.com"), 3);
    ASSERT_EQ(player.Status(RequestsID::EMAILCODE, "", "mine@example.com"), 1);
    const std::string code = Testing::LastMailedCode(server.DatabaseFile());
    EXPECT_EQ(player.Status(RequestsID::EMAILCONFIRM, "", "mine@example.com", "wrong"), 0);
    // The address in the request does not count: the one linked is the address the code was mailed
    // to.
    EXPECT_EQ(player.Status(RequestsID::EMAILCONFIRM, "", "other@example.com", code), 1);
    EXPECT_EQ(player.Sync().email, "mine@example.com");

    player.Send(RequestsID::LOGOUT, player.Device());
    EXPECT_FALSE(player.SignIn(player.Tables().password));
}

}  // namespace

}  // namespace Orvessa::Keepwright::Server
