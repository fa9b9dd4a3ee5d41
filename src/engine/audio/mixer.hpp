#pragma once

#include <array>
#include <atomic>
#include <functional>
#include <map>
#include <mutex>
#include <span>

#include "engine/audio/voice.hpp"

namespace Orvessa {

/// Turns loud moments down, so that no sum of voices clips. It hears them a little ahead, and so
/// can do it smoothly.
class Limiter {
public:
    /// Nothing comes out louder than this.
    static constexpr float kCeiling = 0.89f;
    /// How many frames later everything comes out.
    static constexpr int kDelayFrames = 256;

    void Pass(std::span<float> mix);

private:
    static constexpr int kBlockFrames = kDelayFrames / 2;

    void BeginBlock();

    std::array<float, kDelayFrames * kMixChannels> delayed_{};
    int frame_ = 0;         ///< in `delayed_`: the next to leave
    float peak_ = 0;        ///< so far, of the block that comes in
    float lastNeeded_ = 1;  ///< the gain that the block before needs
    /// The gains at the ends of the block that leaves.
    float from_ = 1;
    float to_ = 1;
};

class AudioTap;

/// Names a voice of the mixer. Ids are never reused, and 0 is none.
using VoiceId = std::uint64_t;

/// Adds up the playing voices and keeps the sum from clipping. `Mix` runs on the audio thread, all
/// else on the main thread. Game code plays through an `AudioSource`.
class Mixer {
public:
    /// The one that is heard.
    static Mixer& Main();

    VoiceId Play(Voice voice);
    /// These four do nothing, or give nothing, for a voice that is over. A stopped one is over at
    /// once, though its sound takes some milliseconds to die away.
    void Stop(VoiceId id);
    void Adjust(VoiceId id, const VoiceSettings& settings);
    void Seek(VoiceId id, double seconds);
    std::optional<double> Position(VoiceId id) const;

    /// Seconds of sound mixed so far: the clock for starts that must be exact to the sample.
    double Clock() const { return static_cast<double>(mixedFrames_) / kMixRate; }

    /// Voices are written and played quietly, to leave room for many at a time. Their sum is turned
    /// up by this, and the limiter sees to the moments that this makes too loud.
    static constexpr float kGain = 2;

    /// Scales the whole mix.
    std::atomic<float> volume = 1;

    /// Fills `mix` with the next frames and shows them to the taps.
    void Mix(std::span<float> mix);

private:
    friend class AudioTap;

    mutable std::mutex voiceLock_;
    std::map<VoiceId, Voice> voices_;
    std::vector<Voice> ringingOut_;
    VoiceId lastId_ = 0;
    std::atomic<std::int64_t> mixedFrames_ = 0;
    Limiter limiter_;

    /// A lock of their own, so that a tap that writes a file never holds up the game.
    std::mutex tapLock_;
    std::vector<const AudioTap*> taps_;
};

/// Hears every mixed buffer as the player does, on the audio thread, for as long as it lives.
class AudioTap {
public:
    using Listener = std::function<void(std::span<const float> samples, int channels)>;

    explicit AudioTap(Listener listener, Mixer& mixer = Mixer::Main());
    /// Waits for a call that is under way.
    ~AudioTap();
    AudioTap(const AudioTap&) = delete;
    AudioTap& operator=(const AudioTap&) = delete;

private:
    friend class Mixer;

    Listener listener_;
    Mixer& mixer_;
};

}  // namespace Orvessa
