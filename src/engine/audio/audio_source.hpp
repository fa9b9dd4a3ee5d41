#pragma once

#include <vector>

#include "core/numbers.hpp"
#include "engine/audio/mixer.hpp"
#include "engine/scene/component.hpp"

namespace Orvessa {

/// Plays clips, without a place in the world. It falls silent when it is disabled or destroyed.
/// Volume, pitch, pan and mute also reach what is already playing.
class AudioSource : public Component {
public:
    const Ref<AudioClip>& Clip() const { return clip_; }
    /// Another clip stops the one that plays.
    void SetClip(Ref<AudioClip> clip);

    /// 0..1.
    float Volume() const { return settings_.volume; }
    void SetVolume(float volume);
    float Pitch() const { return settings_.pitch; }
    void SetPitch(float pitch);
    /// -1 is left, 1 right.
    float Pan() const { return settings_.pan; }
    void SetPan(float pan);
    bool Loops() const { return settings_.loop; }
    void SetLoop(bool loop);
    /// A muted source goes on playing, unheard.
    bool IsMuted() const { return muted_; }
    void SetMuted(bool muted);

    /// Plays the clip from its start, or from where `Seek` put it while it was stopped.
    void Play() { PlayScheduled(0); }
    /// Starts exactly at `clockSeconds` of `Mixer::Clock`, and counts as playing until then.
    void PlayScheduled(double clockSeconds);
    /// Plays another clip once, over whatever this source is playing.
    void PlayOneShot(Ref<AudioClip> clip, float volumeScale = 1);
    /// One-shots too.
    void Stop();
    /// The clip or a one-shot.
    bool IsPlaying() const;

    /// In seconds from the start of the clip.
    float Position() const;
    void Seek(float seconds);

private:
    struct OneShot {
        VoiceId voice = 0;
        float volumeScale = 1;
    };

    void OnDisabled() override { Stop(); }

    VoiceSettings ClipSettings() const;
    VoiceSettings OneShotSettings(float volumeScale) const;
    void AdjustVoices();

    Ref<AudioClip> clip_;
    VoiceSettings settings_;
    bool muted_ = false;
    float startPosition_ = 0;
    VoiceId voice_ = 0;
    std::vector<OneShot> oneShots_;
};

/// Marks the node that stands for the player's ears, which is where recorders attach themselves.
/// No sound has a place in the world, so the mix is the same with or without one.
class AudioListener : public Component {
public:
    /// Of everything that is heard, 0..1.
    static float Volume() { return Mixer::Main().volume; }
    static void SetVolume(float volume) { Mixer::Main().volume = Clamp01(volume); }
};

}  // namespace Orvessa
