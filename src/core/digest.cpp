#include "core/digest.hpp"

#include <stdexcept>

#include <openssl/evp.h>
#include <openssl/rand.h>

namespace Orvessa::Digest {
namespace {

Bytes DigestOf(ByteView bytes, const EVP_MD* kind) {
    Bytes digest(EVP_MD_get_size(kind));
    if (EVP_Digest(bytes.data(), bytes.size(), digest.data(), nullptr, kind, nullptr) != 1) {
        throw std::runtime_error("the digest is not available");
    }
    return digest;
}

}  // namespace

Bytes Sha256(ByteView bytes) {
    return DigestOf(bytes, EVP_sha256());
}

Bytes Md5(ByteView bytes) {
    return DigestOf(bytes, EVP_md5());
}

Bytes SecureRandom(std::size_t count) {
    Bytes bytes(count);
    if (RAND_bytes(bytes.data(), static_cast<int>(count)) != 1) {
        throw std::runtime_error("the system has no randomness to give");
    }
    return bytes;
}

}  // namespace Orvessa::Digest
