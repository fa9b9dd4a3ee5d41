#pragma once

#include <string_view>

#include "engine/audio/audio_source.hpp"

namespace Orvessa::Keepwright {

enum class ZarnBus { Master, Music, UI, Combat, Skills, Ambience, Voice, Wildlife };

/// The volume of each kind of sound, kept in the preferences.
class ZARN_AudioBus {
public:
    /// Reads the stored volumes, once. Everything else calls it.
    static void Load();
    /// Drops what `SetTemp` changed.
    static void Reload();

    /// What is heard: the bus's volume times the master's, or 0 when the player muted it.
    static float V(ZarnBus bus);
    /// The bus's own volume.
    static float Raw(ZarnBus bus);
    /// Held to 0..1, and stored unless in test mode.
    static void Set(ZarnBus bus, float volume);
    /// For this run only.
    static void SetTemp(ZarnBus bus, float volume);

    /// As the sound manager has it; in a scene without one, as the player has chosen.
    static bool SfxMuted();
    static bool MusicMuted();

    /// The bus of a sound set, by its name.
    static ZarnBus OfSet(std::string_view set);

    /// Keeps a long-lived source at `baseVol` times its bus, for as long as it lives.
    static void Track(Handle<AudioSource> source, ZarnBus bus, float baseVol);
    static void SetBase(Handle<AudioSource> source, float baseVol);
};

}  // namespace Orvessa::Keepwright
