/*
 * Runs the client inside the test's process and steers it frame by frame. `SignIn` starts the
 * server, has `Launch` load the start scene, and waits for the `Player`, its first data and one
 * more sync. Waiting comes in layers: `Await` pumps frames on a stopped clock, `PlayUntil` also
 * moves the clock, and `AwaitSync` counts applied syncs. Widgets are found by the end of their
 * path among the active nodes. Modules are installed once for all tests of a process, so the
 * constructor resets the state that outlives a test.
 */
#include "tests/support/session/session_test.hpp"

#include <limits>
#include <mutex>
#include <stdexcept>

#include <gmock/gmock.h>

#include "core/clock.hpp"
#include "core/strings.hpp"
#include "data/player_text.hpp"
#include "engine/assets/resources.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/ui/label.hpp"
#include "launch/install.hpp"
#include "net/install.hpp"
#include "services/install.hpp"
#include "services/language/i18n.hpp"
#include "session/account/login.hpp"
#include "session/events.hpp"
#include "session/install.hpp"
#include "session/slice_client.hpp"
#include "session/start/start_loading.hpp"
#include "session/version.hpp"
#include "tests/support/engine/seen.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "tests/support/server/test_client.hpp"
#include "tests/support/services/untranslated.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/install.hpp"

namespace Orvessa::Testing {

using namespace Keepwright;

namespace {

/// The town tells fresh records from stale ones by time stamps. On a stopped clock, an answer and
/// the request that follows it in the same frame would share one.
class ClockNudge : public Component {
    // The lowest order there is, so that time moves ahead of the other components' updates.
    int ExecutionOrder() const override { return std::numeric_limits<int>::min(); }
    // A thousand frames add up to one millisecond: enough to tell stamps apart, too little to set
    // off timers.
    void Update() override { Clock::Advance(/*seconds=*/1e-6); }
};

// Keeps the order of the tree, on which `Showing` relies when it takes the last match.
std::vector<Handle<Node>> ActiveNodes() {
    std::vector<Handle<Node>> nodes;
    for (const Handle<Node>& root : Node::Roots()) {
        if (root->ActiveSelf()) {
            std::ranges::copy(root->Tree(Inactive::Skip), std::back_inserter(nodes));
        }
    }
    return nodes;
}

Handle<Node> Required(Handle<Node> node, std::string_view path) {
    if (!node) {
        throw std::runtime_error(fmt::format("nothing named {} is showing", path));
    }
    return node;
}

}  // namespace

SessionTest::SessionTest() : PixelTest(1280, 720) {
    Resources::SetFolder(ContentFolder());
    // A token stored by an earlier test would sign this one in to the wrong account.
    Preferences::DeleteAll();
    // A first run would ask for the language.
    ZARN_I18N::Set("vi");
    ZARN_SliceClient::Forget();
    ZARN_Login::state.reset();
    ZarnVersion::Checked = false;
    ZarnVersion::Match = true;
}

void SessionTest::TearDown() {
    for (const std::string& line : log_.Lines(Log::Level::Warning)) {
        EXPECT_FALSE(line.starts_with("[BENCH] seq loi") || line.starts_with("[TLSKILL]")) << line;
    }
}

void SessionTest::InstallModules() {
    InstallLaunch();
    InstallNet();
    InstallServices();
    InstallUi();
    InstallSession();
}

void SessionTest::DefineScenes() {
    Scenes::Define(kStartScene, "Start", [] {
        StartLoading::Build();
        BuildMessageBox();
    });
    Scenes::Define(kGameScene, "Game", [this] {
        Node::Create("Player")->Add<Player>();
        BuildScreens();
        BuildMessageBox();
    });
}

void SessionTest::Launch(int port, std::vector<std::string> options) {
    Scenes::DestroyEverything();
    // One light at every hour. What a test asks for itself comes first, and counts.
    options.insert(options.end(), {"-zarnweather", "clear"});
    LaunchAgainst(port, std::move(options));
    // The flag is shared by all fixtures of the process. The first to launch decides through its
    // override which modules there are.
    static std::once_flag installed;
    std::call_once(installed, [this] { InstallModules(); });
    DefineScenes();
    // The scene changes at `ApplyChange` below, between the two events: what listens to `starting`
    // runs before it, what listens to `started` after.
    Scenes::Load(kStartScene);

    Application::starting.Raise();
    Scenes::ApplyChange();
    Application::started.Raise();
    // Has to outlive the change from the start scene to the game scene.
    Node::Create("ClockNudge")->Add<ClockNudge>()->GetNode()->KeepAcrossScenes();
}

void SessionTest::SignIn(Start start) {
    server.emplace(TestServer::Setup{.seeds = start.seeds, .extraTopic = start.extraTopic});
    std::string token;
    if (start.login.empty()) {
        start.options.emplace_back("-zarnslice");
    } else {
        // Signs in beside the game just to get a token. This connection closes at the end of the
        // block, before the game starts.
        TestClient client(server->Port());
        token = client.Operate(AccountOperation::LOGIN, start.login, start.password).token;
    }
    Launch(start.relayPort != 0 ? start.relayPort : server->Port(), start.options);
    Preferences::SetString(Player::password_key(), token);
    Preferences::SetString(Player::username_key(), Data::EncodeString("Tester"));

    StartLoading::instanse->minLoadTime = 0;
    // Without a token the start screen stops for input, which is answered here. With one this step
    // falls away.
    if (token.empty()) {
        PlayUntil([] { return StartLoading::instanse->ZarnNeedsInput(); });
        StartLoading::instanse->ZarnAuthenticate();
    }
    PlayUntil([] { return bool(Player::instanse); });
    // The player exists before its data does; until then `lastUpdate` has its default value.
    Await([] { return Player::instanse->lastUpdate != DateTime(); });
    AwaitSync();
    EnterTown();
}

void SessionTest::Await(const std::function<bool()>& condition) {
    if (!PumpUntil(condition)) {
        throw std::runtime_error("what the test waited for did not happen");
    }
}

void SessionTest::PlayUntil(const std::function<bool()>& condition) {
    Await([&] {
        // Asked before the clock moves, so no time passes once the condition holds.
        if (condition()) {
            return true;
        }
        Clock::Advance(kFrameSeconds);
        return false;
    });
}

void SessionTest::AwaitSync() {
    // A sync already under way was sent before this call and does not count. Its answer takes 2
    // down to 1, and only the next one reaches 0.
    int owed = Player::instanse->updating ? 2 : 1;
    // Declared after `owed` and so destroyed before it, as the handler refers to that number.
    const Subscriber counter;
    SessionEvents::synced.Connect(&counter, [&] { --owed; });
    Player::RushSync();
    // An answer that came in between may have called for one more.
    Await([&] { return owed <= 0 && !Player::instanse->updating && Player::instanse->timer > 0; });
}

Handle<Node> SessionTest::Showing(std::string_view path) {
    // The leading slash makes whole names match: "Close" does not find "ButtonClose".
    const std::string end = fmt::format("/{}", path);
    Handle<Node> last;
    for (const Handle<Node>& node : ActiveNodes()) {
        // The name is compared first, which spares most nodes the building of a path.
        if (end.ends_with(node->Name()) && ("/" + node->Path()).ends_with(end)) {
            last = node;
        }
    }
    return last;
}

void SessionTest::Press(std::string_view path) {
    // What was built a moment ago is laid out first.
    RunFrames();
    Click(Required(Showing(path), path));
}

std::string SessionTest::TextOf(std::string_view path) {
    return Seen(Required(Showing(path), path)->GetInTree<Label>()->Text());
}

bool SessionTest::ShowsText(std::string_view part) {
    return std::ranges::any_of(ActiveNodes(), [&](const Handle<Node>& node) {
        const Handle<Label> label = node->Get<Label>();
        // Both sides go through `Seen`, so that they are compared in the same form.
        return label && Strings::Contains(Seen(label->Text()), Seen(part));
    });
}

void SessionTest::Photograph(std::string_view name) {
    KeepPicture(Draw(), name);
}

void SessionTest::PhotographBoth(const std::string& name) {
    // Vietnamese comes last, so the test goes on in the language that the constructor set.
    for (const char* language : {"en", "vi"}) {
        ZARN_I18N::Set(language);
        // Lets the labels take on the new language before they are checked and drawn.
        RunFrames(2);
        EXPECT_THAT(UntranslatedTexts({"Tiếng Việt"}), testing::IsEmpty())
            << name << " " << language;
        Photograph(name + "_" + language);
    }
}

}  // namespace Orvessa::Testing
