/*
 * Decodes a sound file held in memory into interleaved 16-bit samples through libsndfile.
 * MemoryFile plays the part of the file: its callbacks recover it from the void pointer and share
 * one read position. FromFile opens a handle on it, ReadSamples pulls float frames until none are
 * left, and the constructor checks the format and counts the frames.
 */
#include "engine/audio/audio_clip.hpp"

#include <algorithm>
#include <stdexcept>

#include <sndfile.hh>

#include "core/numbers.hpp"

namespace Orvessa {
namespace {

/// Bytes in memory, as libsndfile wants to see a file.
struct MemoryFile {
    std::string_view bytes;
    sf_count_t position = 0;

    static MemoryFile& Of(void* file) { return *static_cast<MemoryFile*>(file); }
    static sf_count_t Length(void* file) { return std::ssize(Of(file).bytes); }
    static sf_count_t Tell(void* file) { return Of(file).position; }

    static sf_count_t Seek(sf_count_t offset, int whence, void* file) {
        const sf_count_t length = Length(file);
        const sf_count_t from = whence == SEEK_END ? length : whence == SEEK_CUR ? Tell(file) : 0;
        // A target outside the bytes stops at the nearer end: in 100 bytes, 10 past SEEK_END gives
        // 100, and -50 from position 20 gives 0. Read relies on this, because `copy` throws when
        // it starts beyond the end.
        return Of(file).position = from + std::clamp(offset, -from, length - from);
    }

    static sf_count_t Read(void* into, sf_count_t wanted, void* file) {
        const auto count = static_cast<sf_count_t>(
            Of(file).bytes.copy(static_cast<char*>(into), wanted, Tell(file)));
        Of(file).position += count;
        return count;
    }
};

/// The library's own conversion wraps round where a compressed sound overshoots.
std::int16_t ToSixteenBits(float sample) {
    // Full scale itself does not fit: 1.0 becomes 32768 and is held to 32767, while -1.0 fits
    // exactly.
    return static_cast<std::int16_t>(
        Clamp(ToInt(sample * AudioClip::kFullScale), INT16_MIN, INT16_MAX));
}

/// In pieces, because a damaged header can claim any length.
std::vector<std::int16_t> ReadSamples(SndfileHandle& sound, sf_count_t fileSize) {
    constexpr sf_count_t kPieceFrames = 4096;
    std::vector<std::int16_t> samples;
    // The claimed length only sizes the reservation, capped at one sample per byte of the file. A
    // stereo file of 1000 bytes that claims a million frames reserves 1000 samples; a well
    // compressed one simply grows past that.
    samples.reserve(std::clamp<sf_count_t>(sound.frames(), 0, fileSize / sound.channels()) *
                    sound.channels());
    std::vector<float> piece(kPieceFrames * sound.channels());
    // The last piece may be short, so only the frames that were really read are converted.
    for (sf_count_t frames = 0; (frames = sound.readf(piece.data(), kPieceFrames)) > 0;) {
        std::transform(piece.begin(), piece.begin() + frames * sound.channels(),
                       std::back_inserter(samples), ToSixteenBits);
    }
    samples.shrink_to_fit();
    return samples;
}

}  // namespace

AudioClip::AudioClip(std::vector<std::int16_t> samples, int channels, int sampleRate)
    : samples_(std::move(samples)), channels_(channels), sampleRate_(sampleRate) {
    if (channels < 1 || sampleRate < 1) {
        throw std::invalid_argument("a sound needs a channel and a sample rate");
    }
    // Whole frames only: 7 stereo samples make 3 frames. The division must stay below the check
    // for zero channels.
    frames_ = samples_.size() / channels;
}

Ref<AudioClip> AudioClip::FromFile(const ResourceFile& file) {
    MemoryFile memory{.bytes = file.bytes};
    SF_VIRTUAL_IO access{.get_filelen = &MemoryFile::Length,
                         .seek = &MemoryFile::Seek,
                         .read = &MemoryFile::Read,
                         .tell = &MemoryFile::Tell};
    // The handle keeps a pointer to `memory`, which is declared first so that it is still there
    // when the handle closes.
    SndfileHandle sound(access, &memory);
    if (sound.rawHandle() == nullptr) {
        throw std::runtime_error(sound.strError());
    }
    return std::make_shared<AudioClip>(ReadSamples(sound, std::ssize(file.bytes)), sound.channels(),
                                       sound.samplerate());
}

}  // namespace Orvessa
