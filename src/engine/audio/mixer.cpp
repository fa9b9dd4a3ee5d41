/*
 * Sums the playing voices, then applies the gain, the limiter and the taps in that order. The main
 * thread changes voices under `voiceLock_`, which Mix holds only while it sums and clears them, so
 * neither the limiter nor a slow tap delays those calls. Stopped voices move to a second list,
 * where they fade without an id.
 */
#include "engine/audio/mixer.hpp"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/log.hpp"
#include "core/numbers.hpp"

namespace Orvessa {

void Limiter::Pass(std::span<float> mix) {
    for (std::size_t frame = 0; frame < mix.size() / kMixChannels; ++frame) {
        const int inBlock = frame_ % kBlockFrames;
        if (inBlock == 0) {
            BeginBlock();
        }
        // Adding 1 makes the block's last frame reach `to_` exactly, where the next block's ramp
        // takes over.
        const float gain = LerpUnclamped(from_, to_, (inBlock + 1.0f) / kBlockFrames);
        for (int channel = 0; channel < kMixChannels; ++channel) {
            float& sample = mix[frame * kMixChannels + channel];
            peak_ = std::max(peak_, std::abs(sample));
            sample = gain * std::exchange(delayed_[frame_ * kMixChannels + channel], sample);
        }
        frame_ = (frame_ + 1) % kDelayFrames;
    }
}

void Limiter::BeginBlock() {
    constexpr float kRisePerBlock = 0.007f;  // back to full in a fifth of a second from one half
    // A peak of 1.78 needs a gain of 0.5. Anything at or below the ceiling, silence included,
    // gives 1 and no division by zero.
    const float needed = kCeiling / std::max(peak_, kCeiling);
    from_ = to_;
    // The gain may fall within one block but rises by at most 0.007 in each, so loudness returns
    // without pumping.
    to_ = std::min({needed, lastNeeded_, from_ + kRisePerBlock});
    lastNeeded_ = needed;
    peak_ = 0;
}

Mixer& Mixer::Main() {
    // Never destroyed: sources and taps held in statics still call it after `main`.
    static Mixer& mixer = *new Mixer;
    return mixer;
}

VoiceId Mixer::Play(Voice voice) {
    const std::scoped_lock lock(voiceLock_);
    // Counting up before use makes the first id 1 and leaves 0 free to mean none.
    voices_.emplace(++lastId_, std::move(voice));
    return lastId_;
}

void Mixer::Stop(VoiceId id) {
    const std::scoped_lock lock(voiceLock_);
    // Taking the voice out of the map ends its id at once; a second Stop finds nothing and cannot
    // restart the fade.
    if (auto voice = voices_.extract(id)) {
        voice.mapped().RingOut();
        ringingOut_.push_back(std::move(voice.mapped()));
    }
}

void Mixer::Adjust(VoiceId id, const VoiceSettings& settings) {
    const std::scoped_lock lock(voiceLock_);
    if (const auto voice = voices_.find(id); voice != voices_.end()) {
        voice->second.settings = settings;
    }
}

void Mixer::Seek(VoiceId id, double seconds) {
    const std::scoped_lock lock(voiceLock_);
    if (const auto voice = voices_.find(id); voice != voices_.end()) {
        voice->second.Seek(seconds);
    }
}

std::optional<double> Mixer::Position(VoiceId id) const {
    const std::scoped_lock lock(voiceLock_);
    const auto voice = voices_.find(id);
    // A voice with an empty clip is over from the start but stays in the map until the next Mix,
    // so being found is not enough.
    if (voice == voices_.end() || voice->second.IsOver()) {
        return std::nullopt;
    }
    return voice->second.Position();
}

void Mixer::Mix(std::span<float> mix) {
    std::ranges::fill(mix, 0.0f);
    {
        const std::scoped_lock lock(voiceLock_);
        for (auto& [id, voice] : voices_) {
            voice.AddTo(mix, mixedFrames_);
        }
        for (Voice& voice : ringingOut_) {
            voice.AddTo(mix, mixedFrames_);
        }
        std::erase_if(voices_, [](const auto& entry) { return entry.second.IsOver(); });
        std::erase_if(ringingOut_, &Voice::IsOver);
        // The clock moves only after every voice has used it, since start frames are measured from
        // the first frame of this buffer.
        mixedFrames_ += std::ssize(mix) / kMixChannels;
    }
    const float gain = volume * kGain;
    for (float& sample : mix) {
        sample *= gain;
    }
    // The limiter comes after the gain, so its ceiling holds for what is finally heard, whatever
    // the volume.
    limiter_.Pass(mix);
    const std::scoped_lock lock(tapLock_);
    for (const AudioTap* tap : taps_) {
        Guarded([&] { tap->listener_(mix, kMixChannels); });
    }
}

AudioTap::AudioTap(Listener listener, Mixer& mixer)
    : listener_(std::move(listener)), mixer_(mixer) {
    const std::scoped_lock lock(mixer_.tapLock_);
    mixer_.taps_.push_back(this);
}

AudioTap::~AudioTap() {
    // Mix holds this lock while it calls listeners, so a listener must not create or destroy a tap
    // of the same mixer.
    const std::scoped_lock lock(mixer_.tapLock_);
    std::erase(mixer_.taps_, this);
}

}  // namespace Orvessa
