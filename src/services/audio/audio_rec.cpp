#include "services/audio/audio_rec.hpp"

#include "core/format.hpp"
#include "engine/audio/audio_source.hpp"
#include "engine/scene/registry.hpp"
#include "launch/option.hpp"
#include "services/audio/wav_writer.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Records what is heard to this WAV file.
constexpr TextOption RecordingFile{"-zarnaudiorec"};

/// The longest recording.
constexpr NumberOption MostSeconds{"-zarnaudiorecsec"};

float SecondsOf(const std::vector<float>& samples) {
    return static_cast<float>(static_cast<double>(samples.size()) / (kMixChannels * kMixRate));
}

}  // namespace

void ZARN_AudioRec::EnsureFromArgs() {
    const bool wasMade = I.Id() != 0;
    if (wasMade || RecordingFile().empty()) {
        return;
    }
    if (const Handle<AudioListener> listener = FindFirst<AudioListener>()) {
        I = listener->GetNode()->Add<ZARN_AudioRec>();
    }
}

void ZARN_AudioRec::SaveNow() {
    if (I) {
        I->Save();
    }
}

void ZARN_AudioRec::OnCreated() {
    path = RecordingFile();
    maxSec = MostSeconds.Or(maxSec);
    tap_.emplace([this](std::span<const float> samples, int) { Hear(samples); });
    Log::Info("[AUDIOREC] bat dau ghi {} sr={}", path, kMixRate);
}

void ZARN_AudioRec::Hear(std::span<const float> samples) {
    if (!done) {
        buf.insert(buf.end(), samples.begin(), samples.end());
        done = SecondsOf(buf) >= maxSec;
    }
}

void ZARN_AudioRec::Update() {
    if (done) {
        Save();
    }
}

void ZARN_AudioRec::Save() {
    if (path.empty()) {
        return;
    }
    tap_.reset();
    try {
        WavWriter file(path, std::numeric_limits<std::int16_t>::min());
        file.Append(buf);
        file.Finish();
        Log::Info("[AUDIOREC] da ghi {} {} s", path, Format::Number(SecondsOf(buf), "0.0"));
    } catch (const std::exception& error) {
        Log::Error("[AUDIOREC] loi {}", error.what());
    }
    path.clear();
    buf = std::vector<float>();
}

}  // namespace Orvessa::Keepwright
