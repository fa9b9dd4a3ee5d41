/*
 * Plays a component's sounds as voices of the main mixer: one for the clip and a list for
 * one-shots. Setters change the stored settings, and AdjustVoices then works out each voice's own
 * settings and sends them on. Ids may outlive their voices, because the mixer ignores those it no
 * longer knows.
 */
#include "engine/audio/audio_source.hpp"

#include <algorithm>
#include <utility>

namespace Orvessa {
namespace {

bool Sounds(VoiceId voice) {
    return Mixer::Main().Position(voice).has_value();
}

}  // namespace

void AudioSource::SetClip(Ref<AudioClip> clip) {
    if (clip != clip_) {
        // Only the clip's voice stops; one-shots sound on. Setting the same clip again leaves
        // playback alone.
        Mixer::Main().Stop(voice_);
        clip_ = std::move(clip);
    }
}

void AudioSource::SetVolume(float volume) {
    settings_.volume = Clamp01(volume);
    AdjustVoices();
}

void AudioSource::SetPitch(float pitch) {
    settings_.pitch = pitch;
    AdjustVoices();
}

void AudioSource::SetPan(float pan) {
    settings_.pan = Clamp(pan, -1, 1);
    AdjustVoices();
}

void AudioSource::SetLoop(bool loop) {
    settings_.loop = loop;
    AdjustVoices();
}

void AudioSource::SetMuted(bool muted) {
    muted_ = muted;
    AdjustVoices();
}

void AudioSource::PlayScheduled(double clockSeconds) {
    Mixer::Main().Stop(voice_);
    if (clip_ && IsActive()) {
        // Rounding picks the nearest frame, so a time computed from a frame number does not land
        // one short. Play passes 0, which has already come, and so starts with the next buffer.
        Voice voice(clip_, ClipSettings(), ToInt64(Round(clockSeconds * kMixRate)));
        // A position set while stopped serves one start only; the next begins at 0 again.
        voice.Seek(std::exchange(startPosition_, 0));
        voice_ = Mixer::Main().Play(std::move(voice));
    }
}

void AudioSource::PlayOneShot(Ref<AudioClip> clip, float volumeScale) {
    // Finished one-shots are dropped here, before each new one, so the list does not grow with
    // every shot.
    std::erase_if(oneShots_, [](const OneShot& shot) { return !Sounds(shot.voice); });
    if (clip && IsActive()) {
        const VoiceId voice = Mixer::Main().Play({std::move(clip), OneShotSettings(volumeScale)});
        oneShots_.push_back({.voice = voice, .volumeScale = volumeScale});
    }
}

void AudioSource::Stop() {
    Mixer::Main().Stop(voice_);
    for (const OneShot& shot : std::exchange(oneShots_, {})) {
        Mixer::Main().Stop(shot.voice);
    }
}

bool AudioSource::IsPlaying() const {
    return Sounds(voice_) || std::ranges::any_of(oneShots_, Sounds, &OneShot::voice);
}

float AudioSource::Position() const {
    return static_cast<float>(Mixer::Main().Position(voice_).value_or(startPosition_));
}

void AudioSource::Seek(float seconds) {
    if (Sounds(voice_)) {
        Mixer::Main().Seek(voice_, seconds);
    } else {
        startPosition_ = seconds;
    }
}

VoiceSettings AudioSource::ClipSettings() const {
    VoiceSettings settings = settings_;
    // Muting sends volume 0 but keeps the stored one, so the voice moves on and unmuting restores
    // its loudness.
    settings.volume = muted_ ? 0 : settings.volume;
    return settings;
}

VoiceSettings AudioSource::OneShotSettings(float volumeScale) const {
    VoiceSettings settings = ClipSettings();
    settings.volume *= volumeScale;
    // A looping one-shot would not end by itself.
    settings.loop = false;
    return settings;
}

void AudioSource::AdjustVoices() {
    Mixer::Main().Adjust(voice_, ClipSettings());
    for (const OneShot& shot : oneShots_) {
        // The scale is kept per shot because its volume is worked out afresh: source volume 0.5
        // and scale 0.5 give 0.25.
        Mixer::Main().Adjust(shot.voice, OneShotSettings(shot.volumeScale));
    }
}

}  // namespace Orvessa
