// The gzip form in which record text travels. May run on any thread.
#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>

#include "core/bytes.hpp"
#include "data/record_error.hpp"

namespace Orvessa::Keepwright::Data {

Bytes Compress(std::string_view text);

/// Throws `RecordError` unless the bytes begin with a whole gzip stream that inflates to at most
/// `mostBytes`. Bytes that are not UTF-8 are replaced later, when a string field is read.
std::string Decompress(ByteView bytes, std::size_t mostBytes = kMaxPayloadBytes);

/// Fills the buffer as far as it can and returns the byte count; 0 is the end of the stream.
using ByteSource = std::function<std::size_t(std::span<std::uint8_t> buffer)>;
using ByteSink = std::function<void(ByteView bytes)>;

/// Copies a stream to its end, 4096 bytes at a time.
void CopyTo(const ByteSource& source, const ByteSink& target);

}  // namespace Orvessa::Keepwright::Data
