/*
 * Checks how a client gets into the server: the version check, sign-up, sign-in by token and
 * recovery by mailed code. Each test starts its own TestServer and talks to it through TestClient,
 * with helpers such as SignUp or with raw requests whose answers are read in wire order. Where an
 * answer proves too little, Do runs a lambda on the server's Realm.
 */
#include <gtest/gtest.h>

#include "core/clock.hpp"
#include "server/accounts/account.hpp"
#include "server/topics.hpp"
#include "tests/support/core/hex.hpp"
#include "tests/support/server/test_client.hpp"
#include "tests/support/server/test_server.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Testing::TestClient;
using Testing::TestServer;

// One differing value is enough to block a RELEASE client, here the fingerprint. A DEV client with
// another protocol or data version is neither a match nor blocked, hence 00 00.
TEST(VersionCheck, AMismatchBlocksEveryBuildButADevelopers) {
    const struct {
        int protocol;
        std::string data;
        std::string fingerprint;
        std::string kind;
        std::string verdict;  ///< match, blocked
    } cases[] = {
        {1, "2026.10.30-1", "aac26ff0080ee000", "RELEASE", "01 00"},
        {2, "2026.10.30-1", "aac26ff0080ee000", "DEV", "00 00"},
        {1, "2026.10.30-0", "aac26ff0080ee000", "DEV", "00 00"},
        {1, "2026.10.30-1", "cbf29ce484222325", "RELEASE", "00 01"},
    };
    // Expected unchanged behind each verdict: the server reports its own versions, whatever the
    // client claimed.
    const std::string ownVersions =
        "| 01 00 00 00 | 0C 00 00 00 32 30 32 36 2E 31 30 2E 33 30 2D 31"
        "| 10 00 00 00 61 61 63 32 36 66 66 30 30 38 30 65 65 30 30 30";
    TestServer server;
    TestClient client(server.Port());
    for (const auto& c : cases) {
        const Packet answer =
            client.Ask(RequestsID::VERSION, c.protocol, c.data, c.fingerprint, c.kind, "editor");
        EXPECT_EQ(answer.ToArray(),
                  Testing::Hex("03 00 00 00 | 7F 00 00 00 |" + c.verdict + ownVersions));
    }
}

TEST(SignIn, ANameMakesOneAccountADeviceAndOnlyItsTokenOpensItAgain) {
    TestServer server;
    TestClient client(server.Port(), "device-1");
    EXPECT_FALSE(client.SignIn("", " "));
    EXPECT_FALSE(client.SignIn("", std::string(21, 'a')));
    EXPECT_FALSE(client.SignIn("wrong token", "Mai"));
    const auto first = client.SignUp("Mai Lĩnh");
    EXPECT_EQ(first.versions, std::vector<std::string>{"1.0.0"});
    EXPECT_EQ(client.Operate(AccountOperation::STATUS).displayName, "Mai Lĩnh");

    // The device already has its account, so a name without the token is refused. The failed
    // attempt also ends the session that answered STATUS just above.
    EXPECT_FALSE(client.SignIn("", "Mai Lĩnh"));
    EXPECT_EQ(client.Operate(AccountOperation::STATUS).code, "NOT_SIGNED_IN");

    server.Restart();
    // This client does not name device-1, so the token has to find the account by itself. Signing
    // in must not replace the token either.
    const auto again = TestClient(server.Port()).SignIn(first.password).value();
    EXPECT_EQ(again.accountID, first.accountID);
    EXPECT_EQ(again.password, first.password);
}

// The rows build on each other, since names taken earlier on this server stay taken. Comparison
// ignores case but the typed case is kept. A numbered name still has to fit in twenty characters,
// so the long one loses its last two letters to make room for the space and the 2. Both unfit
// names get the same substitute, which is numbered like any other.
TEST(SignIn, ANewNameIsThePlayersAloneAndNotRude) {
    const struct {
        std::string typed;
        std::string given;
    } cases[] = {
        {"Mai Lĩnh", "Mai Lĩnh"},
        {"mai lĩnh", "mai lĩnh 2"},
        {"Mai Lĩnh", "Mai Lĩnh 3"},
        {"Công Tằng Tôn Nữ Mai", "Công Tằng Tôn Nữ Mai"},
        {"Công Tằng Tôn Nữ Mai", "Công Tằng Tôn Nữ M 2"},
        {"Đồ Ngu", "Hiệp Khách"},
        {"***", "Hiệp Khách 2"},
    };
    TestServer server;
    for (const auto& c : cases) {
        TestClient client(server.Port());
        client.SignUp(c.typed);
        EXPECT_EQ(client.Operate(AccountOperation::STATUS).displayName, c.given) << c.typed;
    }
}

TEST(SignIn, ABannedAccountSignsInSoThatItCanBeTold) {
    TestServer server({.seeds = {"banned"}});
    TestClient client(server.Port());
    const auto state = client.Operate(AccountOperation::LOGIN, "outlaw_1", "matkhau123");
    EXPECT_TRUE(client.SignIn(state.token));
    server.Do([&](Realm& realm) { EXPECT_TRUE(FindAccount(realm, state.accountId)->banned); });
}

TEST(SignIn, OtherTopicsTakePartAndTheirFailureUndoesTheAccount) {
    std::string heard;
    TestServer server({.extraTopic = [&](Realm& realm) {
        auto& events = realm.State<AccountEvents>();
        // The handler already finds the new account, yet throwing here must undo the sign-up and
        // leave the request unanswered.
        events.created.Add([&](Realm& created, AccountId id) {
            if (FindAccount(created, id)->name == "Unlucky") {
                throw std::runtime_error("no room for a town");
            }
            heard += "created ";
        });
        events.deleting.Add([&](Realm& at, AccountId id) { heard += FindAccount(at, id)->name; });
        // The flag travels inside the InitializationData record and the count as a separate int
        // behind it, so the reads below keep that order.
        events.signingIn.Add([](Realm&, AccountId, Initialization& initialization) {
            initialization.data.zarnSnow = true;
            initialization.unreadReports = 3;
        });
    }});
    TestClient client(server.Port());
    client.Send(RequestsID::AUTH, client.Device(), "", "Unlucky");
    EXPECT_FALSE(client.HasReceived(RequestsID::AUTH));

    // Same device as the failed attempt: a leftover account would block this sign-up.
    Packet answer = client.Ask(RequestsID::AUTH, client.Device(), "", "TWFp");
    ASSERT_EQ(answer.ReadInt(), 1);
    const auto data = ReadRecord<Data::InitializationData>(answer);
    EXPECT_TRUE(data.zarnSnow);
    EXPECT_EQ(answer.ReadInt(), 3);
    client.Operate(AccountOperation::DELETE, "", data.password, "XOA");
    server.Do([&](Realm&) { EXPECT_EQ(heard, "created Mai"); });
}

TEST(SignIn, InACrowdANewcomerWaitsAndTheOthersDoNot) {
    TestServer server({.extraTopic = InstallAccounts, .realTopics = false});
    TestClient crowd(server.Port());
    const auto signUp = [&](TestClient& client, int device) {
        client.Send(RequestsID::AUTH, fmt::format("device {}", device), "", "TWFp");
    };
    // One connection signs up 300 devices and ends as the last of them. The second to use the name
    // gets the number 2, so the 300th is Mai 300.
    for (int device = 0; device < 300; ++device) {
        signUp(crowd, device);
        ASSERT_EQ(crowd.Receive(RequestsID::AUTH).ReadInt(), 1);
    }
    TestClient newcomer(server.Port());
    signUp(newcomer, 300);
    // Sending does not wait for the server, so look until it has postponed a peer. Account 301
    // would be the newcomer's.
    for (bool waits = false; !waits;) {
        server.Do([&](Realm& realm) {
            waits = std::ranges::any_of(realm.peers.All(), [](const auto& entry) {
                return entry.second.postponedTo > 0.0;
            });
            EXPECT_FALSE(FindAccount(realm, 301));
        });
    }
    EXPECT_EQ(crowd.Operate(AccountOperation::STATUS).displayName, "Mai 300");
    // Moving the clock is enough to get the answer; the client does not ask again.
    Clock::Advance(6);
    EXPECT_EQ(newcomer.Receive(RequestsID::AUTH).ReadInt(), 1);
}

TEST(EmailRecovery, AMailedCodeBuysOneToken) {
    TestServer server({.seeds = {"player"}});
    TestClient client(server.Port());
    EXPECT_EQ(client.Ask(RequestsID::SENDCODE, "device", "nobody@example.com").ReadInt(), 0);
    Packet sent = client.Ask(RequestsID::SENDCODE, "device", "Hero@example.com");
    EXPECT_EQ(sent.ReadInt(), 1);
    EXPECT_EQ(sent.ReadInt(), 600);

    const auto confirm = [&](const std::string& code) {
        Packet answer = client.Ask(RequestsID::CONFIRMCODE, "device", "hero@example.com", code);
        const bool accepted = answer.ReadInt() == 1;
        const std::string token = answer.ReadString();
        EXPECT_EQ(accepted, !token.empty());
        return token;
    };
    const std::string code = Testing::LastMailedCode(server.DatabaseFile());
    // A wrong guess must not spend the mailed code, but a right one does, so the last call gets
    // nothing.
    EXPECT_EQ(confirm("wrong"), "");
    EXPECT_TRUE(client.SignIn(confirm(code)));
    EXPECT_EQ(client.Operate(AccountOperation::STATUS).loginName, "hero_99");
    EXPECT_EQ(confirm(code), "");
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
