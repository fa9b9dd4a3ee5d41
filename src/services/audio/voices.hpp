#pragma once

#include <array>
#include <string_view>

#include "engine/audio/audio_source.hpp"

namespace Orvessa::Keepwright {

/// What wins a voice when all are busy, lowest first.
enum class ZarnPrio {
    Ambience,
    Distant,
    Nearby,
    ImportantImpact,
    DangerEnemy,
    PlayerHitConfirm,
    PlayerAction,
};

std::string_view NameOf(ZarnPrio priority);

/// How densely one sound event may play.
struct EventLimit {
    int voices = 2;          ///< at the same time
    float interval = 0.03f;  ///< seconds between two starts
};

EventLimit LimitOf(std::string_view event);
/// 1 but for the few sets whose clips are too loud.
float GainOf(std::string_view event);

/// The fixed number of voices that sound events compete for.
class VoicePool : public Component {
public:
    static constexpr int VOICES = 14;

    struct Voice {
        Handle<AudioSource> source;
        ZarnPrio priority = ZarnPrio::Ambience;
        std::string event;
        float end = -1;  ///< in game time

        bool IsBusy() const;
    };

    /// How many voices are sounding that event.
    int CountOf(std::string_view event) const;
    /// A free voice, or else the least important one if it is below `priority`, or null.
    Voice* Find(ZarnPrio priority);
    void StopAll();

private:
    void OnCreated() override;

    std::array<Voice, VOICES> voices;
};

}  // namespace Orvessa::Keepwright
