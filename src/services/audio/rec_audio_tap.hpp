#pragma once

#include <optional>

#include "engine/audio/mixer.hpp"
#include "engine/scene/component.hpp"
#include "services/audio/wav_writer.hpp"

namespace Orvessa::Keepwright {

/// Streams everything that is heard into a WAV file, for recordings of any length.
class ZARN_RecAudioTap : public Component {
public:
    /// Throws when the file cannot be made.
    void Open(const std::filesystem::path& path);
    /// From now on the open file takes what is heard.
    void Listen();
    /// Completes the file and removes this component. Nothing without an open file.
    void Close();

private:
    void OnDestroyed() override { Close(); }

    std::optional<WavWriter> file_;  ///< the audio thread's, for as long as the tap lives
    std::optional<AudioTap> tap_;
};

}  // namespace Orvessa::Keepwright
