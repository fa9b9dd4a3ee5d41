/*
 * Owns the music and effect sources, loads the basic clips and plays sounds either directly or as
 * named sets with variants. OnCreated builds the sources, loads the clips and then applies the
 * stored mute settings. PlaySound swaps certain clips for sets and hands those to PlayZarn, which
 * limits repeats, picks a variant and plays it at its bus volume. SoundSets keeps loaded sets for
 * later calls.
 */
#include "services/audio/sound_manager.hpp"

#include <fmt/format.h>

#include "core/random.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/time.hpp"
#include "services/audio/audio_bus.hpp"
#include "services/audio/audio_mix.hpp"
#include "services/audio/music.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kMostVariants = 8;
constexpr char kSingleClipMark = '@';

// Numbers start at _01 and must have no gap: with _01, _02 and _04 present, only the first two
// load.
SoundSets::Clips LoadVariants(const std::string& stem) {
    SoundSets::Clips clips;
    for (int index = 1; index <= kMostVariants; ++index) {
        Ref<AudioClip> clip = ZARN_Res::Load<AudioClip>(fmt::format("{}_{:02}", stem, index));
        if (!clip) {
            break;
        }
        clips.push_back(std::move(clip));
    }
    return clips;
}

// A leading "@" names one clip in ZARN_SFX. Other names are sets of variants, and ZARN_SFX3 is
// searched only when ZARN_SFX2 has none, so the two folders never mix.
SoundSets::Clips LoadSet(const std::string& name) {
    if (name.starts_with(kSingleClipMark)) {
        const Ref<AudioClip> clip = ZARN_Res::Load<AudioClip>("ZARN_SFX/" + name.substr(1));
        return clip ? SoundSets::Clips{clip} : SoundSets::Clips{};
    }
    const SoundSets::Clips clips = LoadVariants("ZARN_SFX2/" + name);
    return clips.empty() ? LoadVariants("ZARN_SFX3/" + name) : clips;
}

/// The music's own volume, before buses and ducking: it lies under the effects.
constexpr float kMusicVolume = 0.5f;

// Names a clip by its member, because the clips are loaded at run time while the table is
// constant.
struct Replacement {
    Ref<AudioClip> SoundManager::* clip;
    const char* set;
    float volume;
    float minGap;
};

constexpr Replacement kReplacements[] = {
    {.clip = &SoundManager::buttonClickSound, .set = "ui_tap", .volume = 0.7f, .minGap = 0.04f},
    {.clip = &SoundManager::buildStart, .set = "bld_upgrade_start", .volume = 0.9f, .minGap = 0.3f},
};

std::string_view SwitchText(bool muted) {
    return muted ? "TAT (cai dat nguoi choi)" : "BAT";
}

std::string NameOf(const Ref<AudioClip>& clip) {
    return clip ? clip->Name() : "KHONG CO";
}

}  // namespace

const SoundSets::Clips& SoundSets::Of(const std::string& name) {
    const auto known = sets_.find(name);
    // An empty result is stored as well, so a missing set is searched for only once.
    return known != sets_.end() ? known->second : sets_[name] = LoadSet(name);
}

std::string SoundSets::TracePath(std::string_view name, const AudioClip& clip) {
    return (name.starts_with(kSingleClipMark) ? "ZARN_SFX/" : "ZARN_SFX2/") + clip.Name();
}

void SoundManager::Create() {
    Node::Create("SoundManager")->Add<SoundManager>();
}

void SoundManager::Click() {
    if (instanse) {
        instanse->PlaySound(instanse->buttonClickSound);
    }
}

void SoundManager::OnCreated() {
    // Makes this object reachable for the static callers, which do nothing while it is null.
    instanse = this;
    musicSource = GetNode()->Add<AudioSource>();
    musicSource->SetLoop(true);
    // ZARN_MusicDuck takes this volume as its base when it first sees the source, so it has to be
    // set here, before any update.
    musicSource->SetVolume(kMusicVolume);
    soundSource = GetNode()->Add<AudioSource>();
    LoadClips();
    SetMusicMute(Preferences::GetInt(kMusicMute) == 1);
    SetSoundMute(Preferences::GetInt(kSoundMute) == 1);
    Log::Info("[PROFILE] AUDIO am thanh={} nhac={} nhac nen={} / tran={}", SwitchText(soundMute()),
              SwitchText(musicMute()), NameOf(mainMusic), NameOf(battleMusic));
}

void SoundManager::LoadClips() {
    mainMusic = ZARN_Res::Load<AudioClip>("Template/mainMusic");
    battleMusic = ZARN_Res::Load<AudioClip>("Template/battleMusic");
    buttonClickSound = ZARN_Res::Load<AudioClip>("Template/buttonClickSound");
    goldCollect = ZARN_Res::Load<AudioClip>("Template/goldCollect");
    elixirCollect = ZARN_Res::Load<AudioClip>("Template/elixirCollect");
    buildStart = ZARN_Res::Load<AudioClip>("Template/buildStart");
    placeUnitSound = ZARN_Res::Load<AudioClip>("Template/placeUnitSound");
}

void SoundManager::PlayMusic(const Ref<AudioClip>& clip) {
    // The null test keeps a null clip from counting as battle when battleMusic failed to load.
    if (ZARN_Music::Intercept(clip && clip == battleMusic)) {
        musicSource->Stop();
    } else if (clip) {
        // A null clip never gets here, so asking for it leaves the current music playing.
        musicSource->SetClip(clip);
        musicSource->Seek(0);
        musicSource->Play();
    }
}

void SoundManager::PlaySound(const Ref<AudioClip>& clip) {
    if (!clip) {
        return;
    }
    for (const Replacement& replacement : kReplacements) {
        // `clip` is not null here, so a member that failed to load cannot match. The button click
        // becomes ui_tap at 0.7, at most once in 0.04 s.
        if (clip == this->*replacement.clip) {
            PlayZarn(replacement.set, replacement.volume, replacement.minGap);
            return;
        }
    }
    soundSource->PlayOneShot(clip, ZARN_AudioBus::V(ZarnBus::UI));
}

void SoundManager::PlayZarn(const std::string& set, float volume, float minGap) {
    const auto last = zarnLast.find(set);
    // Unscaled time keeps the gap the same when the game is slowed or paused. A set that has not
    // played yet has no entry and passes.
    if (last != zarnLast.end() && Time::Unscaled() - last->second < minGap) {
        return;
    }
    const SoundSets::Clips& clips = zarnSets.Of(set);
    if (clips.empty()) {
        return;
    }
    // Noted only once a clip is sure to play, so refused calls do not stretch the gap: with a gap
    // of 0.04, calls at 0, 0.03 and 0.05 s play the first and third.
    zarnLast[set] = Time::Unscaled();
    const Ref<AudioClip>& clip = clips[Random::Shared().Range(0, Count(clips))];
    soundSource->PlayOneShot(clip, ZARN_AudioBus::V(ZARN_AudioBus::OfSet(set)) * volume);
    ZARN_AudioMix::Trace(SoundSets::TracePath(set, *clip), volume, 1);
}

}  // namespace Orvessa::Keepwright
