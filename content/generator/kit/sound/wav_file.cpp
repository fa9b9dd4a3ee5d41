// Waves as the bytes of a WAV file.
#include <algorithm>
#include <cstdio>
#include <stdexcept>

#include <sndfile.h>

#include "content/generator/kit/sound/wave.hpp"

namespace Orvessa::Keepwright::Content::Sound {
namespace {

/// A file in memory, with the operations that libsndfile writes through.
struct MemoryFile {
    Bytes bytes;
    sf_count_t position = 0;

    // The callbacks are static because libsndfile takes plain function pointers; `self` is the
    // pointer that was given to `sf_open_virtual`.
    static MemoryFile& From(void* self) { return *static_cast<MemoryFile*>(self); }
    static sf_count_t Length(void* self) { return std::ssize(From(self).bytes); }
    static sf_count_t Tell(void* self) { return From(self).position; }

    static sf_count_t Seek(sf_count_t offset, int whence, void* self) {
        const sf_count_t origin = whence == SEEK_CUR   ? Tell(self)
                                  : whence == SEEK_END ? Length(self)
                                                       : 0;
        return From(self).position = origin + offset;
    }

    static sf_count_t Write(const void* data, sf_count_t count, void* self) {
        MemoryFile& file = From(self);
        // The writer goes back to complete the header once the sizes are known, so a write in the
        // middle must not shorten the file: 44 bytes at position 0 of 100 leave 100.
        file.bytes.resize(std::max(Length(self), file.position + count));
        std::copy_n(static_cast<const std::uint8_t*>(data), count,
                    file.bytes.begin() + file.position);
        file.position += count;
        return count;
    }
};

// Puts the samples of one moment side by side, as WAV stores them: left 0, right 0, left 1, right
// 1. Needs at least one channel, and none shorter than the first.
Wave Interleaved(std::span<const Wave> channels) {
    Wave samples;
    samples.reserve(channels.size() * channels.front().size());
    for (std::size_t frame = 0; frame < channels.front().size(); ++frame) {
        for (const Wave& channel : channels) {
            // Mixes may pass full scale, which 16-bit samples cannot hold.
            samples.push_back(std::clamp(channel[frame], -1.0f, 1.0f));
        }
    }
    return samples;
}

}  // namespace

Bytes EncodeWav(std::span<const Wave> channels) {
    const Wave samples = Interleaved(channels);
    MemoryFile file;
    // No read callback is set, since the file is opened only for writing.
    SF_VIRTUAL_IO operations{.get_filelen = MemoryFile::Length,
                             .seek = MemoryFile::Seek,
                             .write = MemoryFile::Write,
                             .tell = MemoryFile::Tell};
    SF_INFO format{.samplerate = kSampleRate,
                   .channels = static_cast<int>(channels.size()),
                   .format = SF_FORMAT_WAV | SF_FORMAT_PCM_16};
    SNDFILE* writer = sf_open_virtual(&operations, SFM_WRITE, &format, &file);
    if (writer == nullptr) {
        throw std::runtime_error("cannot encode a sound");
    }
    // The count is of single samples over all channels, not of frames.
    sf_write_float(writer, samples.data(), std::ssize(samples));
    // Closing finishes the header through the callbacks, so it must come before the bytes are
    // moved out.
    sf_close(writer);
    return std::move(file.bytes);
}

}  // namespace Orvessa::Keepwright::Content::Sound
