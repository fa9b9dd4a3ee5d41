// Tests that play the game against the development server.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "net/wire/message.hpp"
#include "session/player.hpp"
#include "tests/support/core/log_capture.hpp"
#include "tests/support/engine/pixel_test.hpp"
#include "tests/support/net/network.hpp"
#include "tests/support/server/test_server.hpp"

namespace Orvessa::Testing {

/// The modules up to `session` in this process, at 1280 x 720, on a stopped clock, with the server
/// on a thread beside them. A higher module's tests add their own by overriding; `GameTest` has
/// them all. A call that cannot do its job throws, which fails the test.
///
///     TEST_F(TownTest, CollectsGold) {
///         SignIn({.seeds = {"full_mines"}});
///         Press("Button_Collect");
///         AwaitSync();
///         Photograph("collected");
///     }
class SessionTest : public PixelTest {
protected:
    struct Start {
        std::vector<std::string> seeds{};
        std::vector<std::string> options{};  ///< launch options
        /// The seeded account to sign in to. Empty makes a new account, in test mode.
        std::string login{};
        std::string password = "matkhau123";
        Keepwright::Server::Topic extraTopic{};
        int relayPort = 0;  ///< where the game connects; 0 is the server itself
    };

    SessionTest();
    /// An effect that throws only ends early, and but for the log nobody would know.
    void TearDown() override;

    /// Once in a process, with the launch options of its first test.
    virtual void InstallModules();
    /// Beside the session and the message box.
    virtual void BuildScreens() {}
    /// Defines the two scenes.
    virtual void DefineScenes();
    /// The last step of `SignIn`: for whatever stands between a player and the town.
    virtual void EnterTown() {}

    /// Starts the server and the game, and plays until the first two syncs have been applied.
    void SignIn(Start start);
    void SignIn() { SignIn(Start{}); }
    /// Starts the game as the program does, against any port. Preferences stay over a second call.
    void Launch(int port, std::vector<std::string> options = {});

    /// Runs frames without passing time, until the network has brought the condition about.
    static void Await(const std::function<bool()>& condition);
    /// `Await` while time passes, at the pace of about twenty to one.
    static void PlayUntil(const std::function<bool()>& condition);
    /// Until a sync that was sent after this call has been applied, and no other is to follow soon.
    static void AwaitSync();

    /// Hands the session an answer as if the server had sent it.
    template <class... Fields>
    static void Receive(Keepwright::RequestsID id, const Fields&... fields) {
        Keepwright::Packet packet = Keepwright::MakeMessage(id, fields...);
        Keepwright::Player::instanse->ReceivedPaket(packet);
    }

    /// The last active node whose path ends so: "ButtonClose", "Shop/Elements/Panel/ButtonClose".
    /// Empty when there is none.
    static Handle<Node> Showing(std::string_view path);
    /// Clicks the middle of that widget with the mouse, and so whatever covers it.
    static void Press(std::string_view path);
    /// Of the label on that node, or of the first below it.
    static std::string TextOf(std::string_view path);
    /// Whether any active label holds that text.
    static bool ShowsText(std::string_view part);
    /// Leaves build/<preset>/pictures/<name>.png.
    static void Photograph(std::string_view name);
    /// Leaves one in each language, and expects that all on show has its English.
    static void PhotographBoth(const std::string& name);

    std::optional<TestServer> server;

private:
    LogCapture log_;
};

}  // namespace Orvessa::Testing
