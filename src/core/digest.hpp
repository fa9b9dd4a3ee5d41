#pragma once

#include <cstddef>

#include "core/bytes.hpp"

/// Digests, and the randomness that tokens and ids are made of.
namespace Orvessa::Digest {

Bytes Sha256(ByteView bytes);
Bytes Md5(ByteView bytes);

/// Unpredictable bytes from the system. Throws when it has none to give.
Bytes SecureRandom(std::size_t count);

}  // namespace Orvessa::Digest
