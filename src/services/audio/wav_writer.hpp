#pragma once

#include <filesystem>
#include <fstream>
#include <span>

namespace Orvessa::Keepwright {

/// Streams the mix into a 16-bit WAV file. The header is written last, when the length is known.
class WavWriter {
public:
    /// Samples below `floor` are held to it. Throws when the file cannot be made.
    WavWriter(const std::filesystem::path& path, std::int16_t floor);

    void Append(std::span<const float> samples);
    /// Throws when anything could not be written.
    void Finish();

    std::int64_t DataBytes() const { return bytes_; }

private:
    std::ofstream file_;
    std::int16_t floor_;
    std::int64_t bytes_ = 0;
    std::string converted_;
};

}  // namespace Orvessa::Keepwright
