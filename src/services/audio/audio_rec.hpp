#pragma once

#include <atomic>
#include <optional>
#include <vector>

#include "engine/audio/mixer.hpp"
#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

/// Keeps what is heard in memory, and writes one WAV file when the time is up or the recorder goes.
class ZARN_AudioRec : public Component {
public:
    static inline Handle<ZARN_AudioRec> I;

    /// Starts the run's one recorder, if it is asked for and the scene has a listener.
    static void EnsureFromArgs();
    static void SaveNow();

private:
    void OnCreated() override;
    void Update() override;
    void OnDestroyed() override { Save(); }
    void Hear(std::span<const float> samples);
    void Save();

    std::string path;  ///< empty once saved
    float maxSec = 60;
    std::vector<float> buf;  ///< the audio thread's, for as long as the tap lives
    std::atomic<bool> done = false;
    std::optional<AudioTap> tap_;
};

}  // namespace Orvessa::Keepwright
