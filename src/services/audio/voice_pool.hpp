#pragma once

#include <array>

#include "engine/audio/audio_source.hpp"
#include "services/audio/event_rules.hpp"

namespace Orvessa::Keepwright {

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
