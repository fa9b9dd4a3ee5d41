/*
 * Feeds the samples of an audio tap into a WAV file, in the order Open, Listen, Close.
 */
#include "services/audio/rec_audio_tap.hpp"

#include "core/format.hpp"

namespace Orvessa::Keepwright {

void ZARN_RecAudioTap::Open(const std::filesystem::path& path) {
    // The tap's callback writes to file_, so it must be gone before the file is replaced.
    tap_.reset();
    file_.emplace(path, -std::numeric_limits<std::int16_t>::max());
}

void ZARN_RecAudioTap::Listen() {
    tap_.emplace([this](std::span<const float> samples, int) { file_->Append(samples); });
}

void ZARN_RecAudioTap::Close() {
    if (!file_) {
        return;
    }
    tap_.reset();
    Guarded([this] {
        file_->Finish();
        Log::Info("[CONTENTREC] audio {} MB, {} Hz, {} kenh",
                  Format::Number(static_cast<double>(file_->DataBytes()) / 1e6, "0.0"), kMixRate,
                  kMixChannels);
    });
    // With file_ empty, the Close that OnDestroyed calls later returns at once.
    file_.reset();
    Destroy();
}

}  // namespace Orvessa::Keepwright
