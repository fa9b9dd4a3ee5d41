/*
 * Captures the mix through audio taps and turns float samples into 16-bit PCM WAV files. One
 * recorder gathers samples in memory and converts them when it saves, while the other converts and
 * writes each block as it arrives. Both use the same writer, which puts down a header for zero
 * bytes, appends samples, and finally overwrites the header with the true length, so Finish has to
 * follow the last Append. Both drop their tap before they complete the file, because the tap's
 * callback uses the same data.
 */
#include "services/audio/audio_rec.hpp"

#include "core/format.hpp"
#include "core/numbers.hpp"
#include "engine/audio/audio_source.hpp"
#include "engine/audio/voice.hpp"
#include "engine/scene/registry.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kFullScale = 32767;
constexpr int kSampleBytes = 2;

// Shifting puts the low byte first whatever the byte order of the machine: 0x1234 is stored as 34,
// then 12.
template <class Number>
void AppendLittleEndian(std::string& bytes, Number value) {
    for (std::size_t index = 0; index < sizeof(Number); ++index) {
        bytes.push_back(static_cast<char>(value >> (8 * index)));
    }
}

std::string Header(std::int64_t dataBytes) {
    // The RIFF size leaves out its own field and the "RIFF" tag, 8 of the header's 44 bytes. With
    // 1000 data bytes it holds 1036.
    constexpr int kRestOfHeader = 36;
    constexpr int kFormatBytes = 16;
    constexpr int kPcm = 1;
    std::string header = "RIFF";
    AppendLittleEndian(header, static_cast<std::uint32_t>(dataBytes + kRestOfHeader));
    header += "WAVEfmt ";
    AppendLittleEndian<std::uint32_t>(header, kFormatBytes);
    AppendLittleEndian<std::uint16_t>(header, kPcm);
    AppendLittleEndian<std::uint16_t>(header, kMixChannels);
    AppendLittleEndian<std::uint32_t>(header, kMixRate);
    AppendLittleEndian<std::uint32_t>(header, kMixRate * kMixChannels * kSampleBytes);
    AppendLittleEndian<std::uint16_t>(header, kMixChannels * kSampleBytes);
    AppendLittleEndian<std::uint16_t>(header, kSampleBytes * 8);
    header += "data";
    AppendLittleEndian(header, static_cast<std::uint32_t>(dataBytes));
    return header;
}

/// Records what is heard to this WAV file.
constexpr TextOption RecordingFile{"-zarnaudiorec"};

/// The longest recording.
constexpr NumberOption MostSeconds{"-zarnaudiorecsec"};

float SecondsOf(const std::vector<float>& samples) {
    return static_cast<float>(static_cast<double>(samples.size()) / (kMixChannels * kMixRate));
}

}  // namespace

WavWriter::WavWriter(const std::filesystem::path& path, std::int16_t floor)
    : file_(path, std::ios::binary), floor_(floor) {
    // This header has the same length as the final one, so Finish can overwrite it in place
    // without touching the samples.
    if (!(file_ << Header(0))) {
        throw std::runtime_error("cannot create " + path.string());
    }
}

void WavWriter::Append(std::span<const float> samples) {
    converted_.clear();
    for (const float sample : samples) {
        // A sample of 1.5 is held to 32767, and one of -1.5 to the floor, instead of wrapping
        // round to the other sign.
        const int level = ToInt(Clamp(sample * kFullScale, floor_, kFullScale));
        AppendLittleEndian(converted_, static_cast<std::uint16_t>(level));
    }
    file_ << converted_;
    bytes_ += std::ssize(converted_);
}

void WavWriter::Finish() {
    // A stream that failed in an earlier Append stays failed, so that error also surfaces here.
    // The flush brings out errors of data still buffered.
    if (!(file_.seekp(0) << Header(bytes_) << std::flush)) {
        throw std::runtime_error("cannot write the recording");
    }
}

void ZARN_AudioRec::EnsureFromArgs() {
    const bool wasMade = I.Id() != 0;
    if (wasMade || RecordingFile().empty()) {
        return;
    }
    // Without a listener `I` stays unset, so a later call can try again.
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
    // The limit is set before the tap opens, because Hear compares against it.
    maxSec = MostSeconds.Or(maxSec);
    tap_.emplace([this](std::span<const float> samples, int) { Hear(samples); });
    Log::Info("[AUDIOREC] bat dau ghi {} sr={}", path, kMixRate);
}

// Keeps whole blocks, so the recording may run past the limit by part of a block. It just raises
// the flag; Update does the saving.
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
    // From here on the audio thread no longer adds to `buf`.
    tap_.reset();
    try {
        WavWriter file(path, std::numeric_limits<std::int16_t>::min());
        file.Append(buf);
        file.Finish();
        Log::Info("[AUDIOREC] da ghi {} {} s", path, Format::Number(SecondsOf(buf), "0.0"));
    } catch (const std::exception& error) {
        Log::Error("[AUDIOREC] loi {}", error.what());
    }
    // Cleared after a failed write too, so later calls from Update, SaveNow or OnDestroyed return
    // at the top. Assigning a new vector also gives the memory back, which clear() would not.
    path.clear();
    buf = std::vector<float>();
}

void ZARN_RecAudioTap::Open(const std::filesystem::path& path) {
    tap_.reset();
    file_.emplace(path, -std::numeric_limits<std::int16_t>::max());
}

void ZARN_RecAudioTap::Listen() {
    // Needs an earlier Open, since the callback writes straight into `file_`.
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
    // Emptied before Destroy, so that the Close made by OnDestroyed returns at once.
    file_.reset();
    Destroy();
}

}  // namespace Orvessa::Keepwright
