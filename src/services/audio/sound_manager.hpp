#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/audio/audio_clip.hpp"
#include "engine/audio/audio_source.hpp"

namespace Orvessa::Keepwright {

/// The clips of named sound sets. Each name is looked up once, also when it has none.
class SoundSets {
public:
    using Clips = std::vector<Ref<AudioClip>>;

    /// The variants `<name>_01` onwards, up to the first gap. "@name" is one clip of ZARN_SFX/.
    const Clips& Of(const std::string& name);

    /// The path under which the audio trace lists a clip of that set.
    static std::string TracePath(std::string_view name, const AudioClip& clip);

private:
    std::map<std::string, Clips> sets_;
};

/// The scene's player of interface sounds and music, and the holder of the two mute switches.
class SoundManager : public Component {
public:
    static inline Handle<SoundManager> instanse;

    // The preferences in which the player's switches are kept: 1 is mute.
    static constexpr const char* kMusicMute = "music_mute";
    static constexpr const char* kSoundMute = "sound_mute";

    /// Adds the manager to the scene that is being built.
    static void Create();
    /// The sound of a button; nothing in a scene without a manager.
    static void Click();

    /// Setting a switch takes effect at once, and is not stored.
    bool musicMute() const { return musicSource->IsMuted(); }
    bool soundMute() const { return soundSource->IsMuted(); }
    void SetMusicMute(bool muted) { musicSource->SetMuted(muted); }
    void SetSoundMute(bool muted) { soundSource->SetMuted(muted); }

    /// `mainMusic` or `battleMusic`. As a rule `ZARN_Music` plays its own piece in their place.
    void PlayMusic(const Ref<AudioClip>& clip);
    void PlaySound(const Ref<AudioClip>& clip);
    /// A random clip of a sound set, unless the set played less than `minGap` seconds ago.
    void PlayZarn(const std::string& set, float volume, float minGap);

    Handle<AudioSource> musicSource;
    Handle<AudioSource> soundSource;
    Ref<AudioClip> mainMusic;
    Ref<AudioClip> battleMusic;
    Ref<AudioClip> buttonClickSound;
    Ref<AudioClip> goldCollect;
    Ref<AudioClip> elixirCollect;
    Ref<AudioClip> buildStart;
    Ref<AudioClip> placeUnitSound;

private:
    void OnCreated() override;
    void LoadClips();

    SoundSets zarnSets;
    std::map<std::string, float> zarnLast;  ///< when each set last played, in unscaled time
};

}  // namespace Orvessa::Keepwright
