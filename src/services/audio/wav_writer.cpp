/*
 * Writes float samples as 16-bit PCM behind a WAV header. The constructor puts down a header for
 * zero bytes to reserve its place, Append adds samples and counts their bytes, and Finish writes
 * the header again over the first with the real sizes. Nothing may be appended after Finish,
 * because the write position then stands just behind the header.
 */
#include "services/audio/wav_writer.hpp"

#include "core/numbers.hpp"
#include "engine/audio/voice.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kFullScale = 32767;
constexpr int kSampleBytes = 2;

template <class Number>
void AppendLittleEndian(std::string& bytes, Number value) {
    for (std::size_t index = 0; index < sizeof(Number); ++index) {
        bytes.push_back(static_cast<char>(value >> (8 * index)));
    }
}

std::string Header(std::int64_t dataBytes) {
    // The RIFF size leaves out its own tag and size field: 44 header bytes less 8 are 36.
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

}  // namespace

WavWriter::WavWriter(const std::filesystem::path& path, std::int16_t floor)
    : file_(path, std::ios::binary), floor_(floor) {
    if (!(file_ << Header(0))) {
        throw std::runtime_error("cannot create " + path.string());
    }
}

void WavWriter::Append(std::span<const float> samples) {
    converted_.clear();
    for (const float sample : samples) {
        const int level = ToInt(Clamp(sample * kFullScale, floor_, kFullScale));
        // The cast keeps the two's complement bits: a level of -2 becomes 65534 and is stored as
        // FE FF.
        AppendLittleEndian(converted_, static_cast<std::uint16_t>(level));
    }
    file_ << converted_;
    bytes_ += std::ssize(converted_);
}

void WavWriter::Finish() {
    // A stream that failed once stays failed, so an error in an earlier Append is reported here as
    // well.
    if (!(file_.seekp(0) << Header(bytes_) << std::flush)) {
        throw std::runtime_error("cannot write the recording");
    }
}

}  // namespace Orvessa::Keepwright
