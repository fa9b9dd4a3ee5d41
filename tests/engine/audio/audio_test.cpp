/*
 * Tests sound from single samples up to scene nodes. The mixer and limiter tests render into plain
 * buffers and compare numbers, allowing for the limiter's delay. The scene tests let frames drive
 * the main mixer without a device and listen through a tap that keeps the last sample of each mix.
 * The last test writes real sound files and loads them back as clips.
 */
#include <cmath>

#include <gmock/gmock.h>
#include <sndfile.hh>

#include "engine/assets/resources.hpp"
#include "engine/audio/audio_source.hpp"
#include "engine/scene/node.hpp"
#include "tests/support/engine/content_files.hpp"
#include "tests/support/engine/scene_test.hpp"

namespace Orvessa {
namespace {

using Samples = std::vector<float>;

// Samples, not frames, by which the limiter holds back what it is given. The mixer's output is
// late by the same amount.
constexpr int kDelay = Limiter::kDelayFrames * kMixChannels;

Ref<AudioClip> ClipOf(std::vector<std::int16_t> samples, int channels = 1, int rate = kMixRate) {
    return std::make_shared<AudioClip>(std::move(samples), channels, rate);
}

/// A second that is heard at this level.
Ref<AudioClip> SteadyClip(float level) {
    // Divided by the mixer's gain in advance, so that the gain brings the result back to the level
    // asked for.
    const auto sample = static_cast<std::int16_t>(level * AudioClip::kFullScale / Mixer::kGain);
    return ClipOf(std::vector<std::int16_t>(kMixRate, sample));
}

TEST(Mixer, RendersPitchPanLoopAndScheduleToTheSample) {
    const Ref<AudioClip> ramp = ClipOf({1, 2, 3});
    // Expected values are left and right in turn. Looping at pitch 2 reads frames 0, 2, 4 and 6 of
    // a clip of three, which wrap to 0, 2, 1 and 0 and give 1, 3, 2, 1. Pan 0.5 halves the left
    // channel only. At half the rate every second frame is a blend, and the last one is held: (0,
    // 4), (1, 2), (2, 0), (2, 0).
    const struct {
        const char* what;
        Voice voice;
        Samples expected;
    } cases[] = {
        {"plain", {ramp, {}}, {1, 1, 2, 2, 3, 3, 0, 0}},
        {"loop", {ramp, {.pitch = 2, .loop = true}}, {1, 1, 3, 3, 2, 2, 1, 1}},
        {"pan", {ramp, {.volume = 0.5f, .pan = 0.5f}}, {0.25f, 0.5f, 0.5f, 1, 0.75f, 1.5f, 0, 0}},
        {"scheduled", {ramp, {}, 3}, {0, 0, 0, 0, 0, 0, 1, 1}},
        {"slow stereo", {ClipOf({0, 4, 2, 0}, 2, kMixRate / 2), {}}, {0, 4, 1, 2, 2, 0, 2, 0}},
        {"empty", {ClipOf({}), {.loop = true}}, Samples(8)},
        {"not numbers", {ramp, {.volume = NAN, .pitch = NAN, .pan = NAN}}, Samples(8)},
    };
    for (const auto& c : cases) {
        Mixer mixer;
        mixer.Play(c.voice);
        // Filled with 9 to show that Mix overwrites what it finds. Splitting the buffer shows that
        // a voice carries on where the previous call ended.
        Samples mix(kDelay + 8, 9);
        mixer.Mix(std::span(mix).first(4));
        mixer.Mix(std::span(mix).subspan(4));
        mix.erase(mix.begin(), mix.begin() + kDelay);
        std::ranges::for_each(
            mix, [](float& sample) { sample *= AudioClip::kFullScale / Mixer::kGain; });
        EXPECT_EQ(mix, c.expected) << c.what;
    }
}

/// The largest sample, and the largest step from one to the next, of the left channel.
std::pair<float, float> PeakAndStep(const Samples& mix) {
    float peak = 0;
    float step = 0;
    // Starts at the second frame, since the first has none before it to step from; its level is
    // not counted either.
    for (std::size_t i = kMixChannels; i < mix.size(); i += kMixChannels) {
        peak = std::max(peak, std::abs(mix[i]));
        step = std::max(step, std::abs(mix[i] - mix[i - kMixChannels]));
    }
    return {peak, step};
}

TEST(Mixer, TurnsDownALoudSumSmoothlyAndLetsAStoppedVoiceRingOut) {
    const Ref<AudioClip> steady = SteadyClip(0.5f);
    Mixer mixer;
    mixer.Play({steady, {}});
    // A quarter of a second, so the four mixes of this test just use up the clip of one second.
    Samples mix(kMixChannels * kMixRate / 4);
    mixer.Mix(mix);
    EXPECT_FLOAT_EQ(mix.back(), 0.5f);

    // The start is counted on the mixer's clock, and a third of a second falls inside the second
    // quarter. The sum would be 0.5 + 4 * 0.5 = 2.5 without the limiter.
    const VoiceId loud = mixer.Play({steady, {.volume = 4}, kMixRate / 3});
    mixer.Mix(mix);
    EXPECT_NEAR(PeakAndStep(mix).first, Limiter::kCeiling, 1e-4f);

    mixer.Stop(loud);
    EXPECT_FALSE(mixer.Position(loud));
    mixer.Stop(mixer.Play({steady, {}}));  // never heard
    mixer.Mix(mix);
    // The stopped voice has no position any more but still fades out; cutting it off would show as
    // a large step.
    EXPECT_LT(PeakAndStep(mix).second, 0.01f);
    mixer.Mix(mix);
    EXPECT_FLOAT_EQ(mix.back(), 0.5f);
}

TEST(Mixer, StartsSmoothlyInTheMidstOfAClip) {
    Voice voice(SteadyClip(0.5f), {});
    // A start at full level in the middle of the clip would be a step of 0.5, so the mixer has to
    // fade it in.
    voice.Seek(0.5);
    Mixer mixer;
    mixer.Play(std::move(voice));
    Samples mix(kMixChannels * 1024);
    mixer.Mix(mix);
    EXPECT_LT(PeakAndStep(mix).second, 0.01f);
    mixer.Mix(mix);
    EXPECT_FLOAT_EQ(mix.back(), 0.5f);
}

TEST(Limiter, CatchesAPeakOfOneFrameWhereverItFalls) {
    for (const int frame : {0, 1, 127, 128, 200, 255, 300}) {
        Samples mix(kMixChannels * 1000);
        // Only the left channel of one frame is loud, and the buffer is long enough for the
        // delayed peak to come out. It must end at the ceiling, neither above it nor needlessly
        // far below.
        mix[frame * kMixChannels] = 4;
        Limiter limiter;
        limiter.Pass(mix);
        EXPECT_NEAR(PeakAndStep(mix).first, Limiter::kCeiling, 1e-4f) << frame;
    }
}

class Audio : public Testing::SceneTest {
protected:
    Audio() { source->SetClip(SteadyClip(0.25f)); }

    Handle<AudioSource> source = Node::Create("sound")->Add<AudioSource>();
    float heard = 0;
    // Declared after heard, which its callback writes to, so the tap is destroyed first.
    AudioTap tap{[this](std::span<const float> mix, int) { heard = mix.back(); }};
};

TEST_F(Audio, WithoutADeviceSoundRunsOnTheClock) {
    source->Seek(0.5f);
    source->Play();
    RunFor(0.4f);
    // 0.5 + 0.4 seconds. Another 0.2 runs past the end of the one-second clip and ends playback.
    EXPECT_NEAR(source->Position(), 0.9f, 0.001f);
    RunFor(0.2f);
    EXPECT_FALSE(source->IsPlaying());

    // While it waits for its moment the source counts as playing but is silent. After 0.4 seconds
    // it has sounded for 0.1.
    source->PlayScheduled(Mixer::Main().Clock() + 0.3);
    RunFor(0.2f);
    EXPECT_TRUE(source->IsPlaying());
    EXPECT_EQ(heard, 0);
    RunFor(0.2f);
    EXPECT_NEAR(source->Position(), 0.1f, 0.001f);
}

TEST_F(Audio, VolumesReachWhatPlaysAndDestroyingSilencesIt) {
    source->Play();
    source->PlayOneShot(source->Clip(), 0.5f);
    RunFrames(2);
    // The source gives 0.25 and the one-shot half of that again.
    EXPECT_FLOAT_EQ(heard, 0.375f);

    source->SetVolume(0.5f);
    AudioListener::SetVolume(0.5f);
    RunFrames(2);
    EXPECT_FLOAT_EQ(heard, 0.375f / 4);
    // The listener's volume is shared by the whole process and would quieten later tests.
    AudioListener::SetVolume(1);

    source->SetMuted(true);
    RunFrames(2);
    EXPECT_EQ(heard, 0);
    EXPECT_TRUE(source->IsPlaying());

    // Unmuted first, so that the silence that follows can only come from the destroyed node.
    source->SetMuted(false);
    source->GetNode()->DestroyNow();
    RunFrames(2);
    EXPECT_EQ(heard, 0);
}

TEST_F(Audio, LoadsWavAndOggAndADamagedFileIsOneLoggedMiss) {
    const Testing::TemporaryContent content(Testing::FileSet{{"broken.wav", "RIFF rubbish"}});
    // 22050 values over two channels at 22050 frames a second make half a second.
    const Samples tone(22050, 0.25f);
    for (const auto& [name, format] : {std::pair{"a.wav", SF_FORMAT_WAV | SF_FORMAT_PCM_16},
                                       std::pair{"b.ogg", SF_FORMAT_OGG | SF_FORMAT_VORBIS}}) {
        // The temporary handle closes the file at the end of the statement, so it is complete
        // before it is loaded.
        SndfileHandle(Resources::Folder() / name, SFM_WRITE, format, 2, 22050)
            .write(tone.data(), std::ssize(tone));
    }
    const std::vector<Ref<AudioClip>> clips = Resources::LoadAll<AudioClip>("");
    ASSERT_EQ(clips.size(), 2);
    for (const Ref<AudioClip>& clip : clips) {
        EXPECT_FLOAT_EQ(clip->Length(), 0.5f) << clip->Name();
        EXPECT_NEAR(clip->Sample(5000, 1), 0.25f, 0.02f) << clip->Name();
    }
    EXPECT_EQ(Resources::Load<AudioClip>("broken"), nullptr);
    // LoadAll and Load both met the damaged file, yet it is logged once.
    EXPECT_EQ(logs.Count("broken.wav is damaged"), 1);
}

}  // namespace
}  // namespace Orvessa
