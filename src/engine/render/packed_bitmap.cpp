/*
 * Keeps a picture as file bytes and decodes them on demand. The constructor finds damage early: a
 * PNG passes by its checksums alone, which spares a decode, and other bytes are decoded once as a
 * test. Unpack answers a failed decode with a picture of the expected size.
 */
#include "engine/render/packed_bitmap.hpp"

#include <stdexcept>

#include <zlib.h>

#include "core/bytes.hpp"
#include "core/log.hpp"

namespace Orvessa {
namespace {

constexpr std::string_view kPngSignature = "\x89PNG\r\n\x1a\n";
constexpr std::size_t kWord = 4;

std::uint32_t BigEndianWord(std::string_view bytes) {
    std::uint32_t word = 0;
    for (const std::uint8_t byte : AsBytes(bytes.substr(0, kWord))) {
        word = word << 8 | byte;
    }
    return word;
}

/// Whether its chunks (length, type, data, checksum) are intact up to the last one.
bool IsWholePng(std::string_view bytes) {
    if (!bytes.starts_with(kPngSignature)) {
        return false;
    }
    bytes.remove_prefix(kPngSignature.size());
    // The size test comes first so that the subtraction cannot wrap. A chunk with 13 bytes of data
    // needs 25 bytes in all.
    while (bytes.size() >= 3 * kWord && BigEndianWord(bytes) <= bytes.size() - 3 * kWord) {
        // The checksum covers the type and the data but not the length.
        const std::string_view chunk = bytes.substr(kWord, kWord + BigEndianWord(bytes));
        bytes.remove_prefix(kWord + chunk.size());
        if (crc32_z(0, AsBytes(chunk).data(), chunk.size()) != BigEndianWord(bytes)) {
            return false;
        }
        if (chunk.starts_with("IEND")) {
            return true;
        }
        bytes.remove_prefix(kWord);
    }
    return false;
}

}  // namespace

// The area is read from bytes_, so that member has to stay declared before area_.
PackedBitmap::PackedBitmap(std::string bytes)
    : bytes_(std::move(bytes)), area_(Bitmap::AreaOfFile(bytes_)) {
    // Of any other file, only the decoder can tell.
    if (!IsWholePng(bytes_)) {
        Bitmap::Decode(bytes_);
    }
}

Bitmap PackedBitmap::Unpack() const {
    try {
        return Bitmap::Decode(bytes_);
    } catch (const std::runtime_error& error) {
        Log::Warning("[ASSET] a picture of {}x{}: {}", Width(), Height(), error.what());
        return {Width(), Height()};
    }
}

}  // namespace Orvessa
