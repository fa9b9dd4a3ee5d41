#pragma once

#include <cstddef>
#include <filesystem>

#include "core/bytes.hpp"

/// Digests, and the randomness that tokens and ids are made of.
namespace Orvessa::Digest {

Bytes Sha256(ByteView bytes);
/// Reads the file piece by piece. Empty when it cannot be read.
Bytes Sha256OfFile(const std::filesystem::path& file);
Bytes Md5(ByteView bytes);

/// Unpredictable bytes from the system. Throws when it has none to give.
Bytes SecureRandom(std::size_t count);

}  // namespace Orvessa::Digest
