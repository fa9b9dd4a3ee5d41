/*
 * Keeps one volume for each bus in `vol`, read from the preferences on first use, and works out
 * from it, the master and the mute switches what is heard. One-off sounds ask `V` when they start;
 * long-lived sources are handed to `Track`, and a persistent component then rescales them each
 * frame. Changes by `Set` or `SetTemp` therefore reach tracked sources without any call to them.
 */
#include "services/audio/audio_bus.hpp"

#include <algorithm>
#include <array>

#include "core/strings.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/scene/registry.hpp"
#include "launch/device.hpp"
#include "services/audio/sound_manager.hpp"

namespace Orvessa::Keepwright {
namespace {

// Serves both as the level that counts as silent and as the smallest change worth writing to a
// source.
constexpr float kInaudible = 0.001f;

struct BusDefault {
    const char* name;
    float volume;
};

/// In the order of `ZarnBus`.
constexpr auto DEF = std::to_array<BusDefault>({
    {"master", 1},
    {"music", 0.8f},
    {"ui", 1},
    {"combat", 1},
    {"skills", 1},
    {"ambience", 0.85f},
    {"voice", 1},
    {"wildlife", 0.8f},
});

std::array<float, DEF.size()> vol;
bool loaded = false;

std::string VolumeKey(std::size_t bus) {
    return std::string("zarn_vol_") + DEF.at(bus).name;
}

/// Muting once stored a volume of 0, with the level before it under a key of its own.
void UndoStoredMute(std::size_t bus) {
    const std::string key = "zarn_mute_prev_" + std::to_string(bus);
    // Only a silent bus is restored: with 0 stored and 0.6 under the old key it returns to 0.6,
    // and with nothing audible there either it takes its default.
    if (Preferences::Has(key) && vol[bus] < kInaudible) {
        const float before = Preferences::GetFloat(key, DEF[bus].volume);
        vol[bus] = before > kInaudible ? before : DEF[bus].volume;
        Preferences::SetFloat(VolumeKey(bus), vol[bus]);
    }
    // Deleted whether or not it was used, so a volume of 0 that the player sets later is not
    // undone at the next load.
    Preferences::Delete(key);
}

/// Rescales the tracked sources in every frame.
class Updater : public Component {
public:
    struct Tr {
        Handle<AudioSource> source;
        ZarnBus bus;
        float baseVol;

        float Volume() const { return baseVol * ZARN_AudioBus::V(bus); }
    };

    std::vector<Tr> tracked;

private:
    void LateUpdate() override {
        // Sources that are gone must leave the list first, because the loop below dereferences
        // every entry.
        std::erase_if(tracked, [](const Tr& entry) { return !entry.source; });
        for (const Tr& entry : tracked) {
            if (std::abs(entry.source->Volume() - entry.Volume()) > kInaudible) {
                entry.source->SetVolume(entry.Volume());
            }
        }
    }
};

Handle<Updater> up;

}  // namespace

void ZARN_AudioBus::Load() {
    // Sets the flag and tests its old value in one step, so the preferences are read once until
    // `Reload` clears it.
    if (std::exchange(loaded, true)) {
        return;
    }
    for (std::size_t bus = 0; bus < DEF.size(); ++bus) {
        vol[bus] = Preferences::GetFloat(VolumeKey(bus), DEF[bus].volume);
        UndoStoredMute(bus);
    }
}

void ZARN_AudioBus::Reload() {
    loaded = false;
    Load();
}

float ZARN_AudioBus::V(ZarnBus bus) {
    // The master is not multiplied by itself, which would turn 0.5 into 0.25, and neither mute
    // switch applies to it.
    if (bus == ZarnBus::Master) {
        return Raw(bus);
    }
    const bool muted = bus == ZarnBus::Music ? MusicMuted() : SfxMuted();
    return muted ? 0 : Raw(ZarnBus::Master) * Raw(bus);
}

float ZARN_AudioBus::Raw(ZarnBus bus) {
    Load();
    return vol.at(static_cast<std::size_t>(bus));
}

void ZARN_AudioBus::Set(ZarnBus bus, float volume) {
    SetTemp(bus, volume);
    if (!ZARN_Device::TestMode()) {
        // Stores what `SetTemp` kept, not the argument, so 1.4 is written as 1.
        Preferences::SetFloat(VolumeKey(static_cast<std::size_t>(bus)), Raw(bus));
    }
}

void ZARN_AudioBus::SetTemp(ZarnBus bus, float volume) {
    Load();
    vol.at(static_cast<std::size_t>(bus)) = Clamp01(volume);
}

bool ZARN_AudioBus::SfxMuted() {
    return SoundManager::instanse ? SoundManager::instanse->soundMute()
                                  : Preferences::GetInt(SoundManager::kSoundMute) == 1;
}

bool ZARN_AudioBus::MusicMuted() {
    return SoundManager::instanse ? SoundManager::instanse->musicMute()
                                  : Preferences::GetInt(SoundManager::kMusicMute) == 1;
}

// The order of the tests decides: a name with "effort" in it is a voice even if it starts with
// "sl_", and a name that matches nothing falls to combat.
ZarnBus ZARN_AudioBus::OfSet(std::string_view set) {
    using Strings::StartsWithAny;
    if (StartsWithAny(set, {"ui_", "eco_", "mk_", "guild_"})) {
        return ZarnBus::UI;
    }
    if (StartsWithAny(set, {"amb_", "rain", "wind", "thunder", "fire_burn", "steam"})) {
        return ZarnBus::Ambience;
    }
    if (set.starts_with("wl_")) {
        return ZarnBus::Wildlife;
    }
    if (StartsWithAny(set, {"hero_hurt", "hero_death", "troop_hurt", "war_cry"}) ||
        Strings::Contains(set, "effort")) {
        return ZarnBus::Voice;
    }
    const bool isSkill =
        StartsWithAny(set, {"elem_", "sl_", "sk24_", "nm_", "dm_", "cb_", "tv_", "nd_", "ty_",
                            "dt_", "vd_", "cl_", "mg_", "tn_", "kim_"});
    return isSkill ? ZarnBus::Skills : ZarnBus::Combat;
}

void ZARN_AudioBus::Track(Handle<AudioSource> source, ZarnBus bus, float baseVol) {
    if (!source) {
        return;
    }
    // The updater is made with the first tracked source, which is why `SetBase` has to check for
    // it.
    if (!up) {
        up = CreatePersistent<Updater>("~ZARN_AudioBus");
    }
    // Adds an entry without looking for an earlier one, so a source should be tracked once; two
    // entries would each write their own volume in every frame.
    up->tracked.push_back({.source = source, .bus = bus, .baseVol = baseVol});
    source->SetVolume(up->tracked.back().Volume());
}

void ZARN_AudioBus::SetBase(Handle<AudioSource> source, float baseVol) {
    if (!up || !source) {
        return;
    }
    // A source that was never tracked is left alone.
    const auto entry = std::ranges::find(up->tracked, source, &Updater::Tr::source);
    if (entry != up->tracked.end()) {
        entry->baseVol = baseVol;
        source->SetVolume(entry->Volume());
    }
}

}  // namespace Orvessa::Keepwright
