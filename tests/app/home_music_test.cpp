/*
 * Records three seconds of the game at home into a wave file, reads that file back as a clip and
 * expects a sound in it. The recorder takes its path from the launch options, so these are set
 * before it is started.
 */
#include "core/files.hpp"
#include "engine/assets/resources.hpp"
#include "services/audio/audio_rec.hpp"
#include "tests/support/app/game_test.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Testing {
namespace {

TEST_F(GameTest, MusicIsHeardAtHome) {
    SignIn();
    const TemporaryFolder folder;
    LaunchWith({"-zarnaudiorec", (folder / "home.wav").string()});
    Keepwright::ZARN_AudioRec::EnsureFromArgs();
    RunFor(3);
    Keepwright::ZARN_AudioRec::SaveNow();

    const Ref<AudioClip> heard =
        AudioClip::FromFile({.path = "home",
                             .extension = ".wav",
                             .bytes = Files::ReadText(folder / "home.wav").value(),
                             .source = Resources::BuiltIn()});
    float peak = 0;
    // Looks at channel 0 alone. The peak starts at 0, so only samples above zero can raise it.
    for (std::size_t frame = 0; frame < heard->Frames(); ++frame) {
        peak = std::max(peak, heard->Sample(frame, 0));
    }
    EXPECT_GT(peak, 0.03f);
}

}  // namespace
}  // namespace Orvessa::Testing
