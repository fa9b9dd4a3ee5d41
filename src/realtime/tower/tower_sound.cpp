/*
 * Switches the music, or all other sounds, by overriding the volumes of their buses for a while.
 * The first bus of a group tells whether the group is on, and TttMute then sets every bus of it to
 * the opposite. Restore reloads the stored volumes if the mark TttMuted is set.
 */
#include <vector>

#include "engine/platform/preferences.hpp"
#include "realtime/tower/tower_hud.hpp"
#include "services/audio/audio_bus.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright::TowerSound {
namespace {

constexpr float kInaudible = 0.001f;

bool TttMuted = false;

struct Bus {
    ZarnBus bus;
    const char* stored;  ///< the preference that has its volume
};

/// The first of them decides.
const std::vector<Bus>& BusesOf(bool music) {
    static const std::vector<Bus> kMusic = {{ZarnBus::Music, "zarn_vol_music"}};
    static const std::vector<Bus> kSounds = {{ZarnBus::Combat, "zarn_vol_combat"},
                                             {ZarnBus::Skills, "zarn_vol_skills"},
                                             {ZarnBus::UI, "zarn_vol_ui"},
                                             {ZarnBus::Voice, "zarn_vol_voice"},
                                             {ZarnBus::Ambience, "zarn_vol_ambience"},
                                             {ZarnBus::Wildlife, "zarn_vol_wildlife"}};
    return music ? kMusic : kSounds;
}

// A stored 0 or a missing value gives 1, so that switching on can be heard; 0.4 stays 0.4.
float StoredVolume(const Bus& bus) {
    const float volume = Preferences::GetFloat(bus.stored, 1.0f);
    return volume > kInaudible ? volume : 1.0f;
}

}  // namespace

bool IsOn(bool music) {
    return ZARN_AudioBus::Raw(BusesOf(music).front().bus) > kInaudible;
}

void TttMute(bool music) {
    // Taken before the loop, as the loop overrides the volume that IsOn reads.
    const bool wasOn = IsOn(music);
    for (const Bus& bus : BusesOf(music)) {
        ZARN_AudioBus::SetTemp(bus.bus, wasOn ? 0.0f : StoredVolume(bus));
    }
    TttMuted = TttMuted || wasOn;
    Toast(std::string(music ? "Nhạc nền " : "Tiếng hiệu ứng ") + (wasOn ? "ĐÃ TẮT" : "ĐÃ BẬT"));
}

void Restore() {
    // Clears the mark along with the reload, so a repeated call does nothing.
    if (std::exchange(TttMuted, false)) {
        ZARN_AudioBus::Reload();
    }
}

}  // namespace Orvessa::Keepwright::TowerSound
