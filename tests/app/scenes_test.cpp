// The start scene and the game scene of the whole program, against the real server.
#include "core/files.hpp"
#include "engine/assets/resources.hpp"
#include "services/audio/audio_rec.hpp"
#include "tests/support/app/game_test.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/launch/launch_options.hpp"
#include "ui/dialogs/loading.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

/// Restarts from inside a frame, as a button does.
class Restarter : public Component {
    // Start is called by the running frame loop, so the scenes are torn down while one of their
    // own components is still executing.
    void Start() override { Player::RestartGame(); }
};

TEST_F(GameTest, ARestartBuildsBothScenesAgainAndSignsTheSameAccountIn) {
    SignIn();
    const Handle<Player> first = Player::instanse;
    const std::int64_t account = first->data.id;

    Node::Create("Restarter")->Add<Restarter>();
    // The old handle turns false once its player is destroyed. Only then is the new player asked
    // for, and its id is read last, as it may not exist yet.
    PlayUntil([&] { return !first && Player::instanse && Player::instanse->data.id == account; });
    EXPECT_EQ(logs.Errors(), std::vector<std::string>());
}

TEST_F(GameTest, TheBusyOverlaySpinsUntilItIsClosed) {
    SignIn();
    Loading::Open();
    const Handle<Image> spinner = Showing("Spinner")->Get<Image>();
    // The spinner turns by changing its sprite, so four frames later a different one must be in
    // place.
    const Ref<Sprite> before = spinner->sprite;
    RunFrames(4);
    EXPECT_NE(spinner->sprite, before);
    Photograph("busy_overlay");
    Loading::Close();
    EXPECT_FALSE(Showing("Spinner"));
}

TEST_F(GameTest, MusicIsHeardAtHome) {
    SignIn();
    const TemporaryFolder folder;
    LaunchWith({"-zarnaudiorec", (folder / "home.wav").string()});
    // The options arrive after sign-in, so the recorder is started by hand.
    ZARN_AudioRec::EnsureFromArgs();
    RunFor(3);
    // Must come before the file is read, as value() needs a file that exists.
    ZARN_AudioRec::SaveNow();

    const Ref<AudioClip> heard =
        AudioClip::FromFile({.path = "home",
                             .extension = ".wav",
                             .bytes = Files::ReadText(folder / "home.wav").value(),
                             .source = Resources::BuiltIn()});
    float peak = 0;
    for (std::size_t frame = 0; frame < heard->Frames(); ++frame) {
        // Looks for the highest sample of the first channel. Silence would leave the peak at 0.
        peak = std::max(peak, heard->Sample(frame, 0));
    }
    EXPECT_GT(peak, 0.03f);
}

}  // namespace
}  // namespace Orvessa::Testing
