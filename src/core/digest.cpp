/*
 * Wraps OpenSSL's hashing and its random generator. Bytes in memory are hashed in one call that
 * throws on failure, while a file is fed through a context in pieces and gives an empty result
 * instead, which callers have to check for.
 */
#include "core/digest.hpp"

#include <fstream>
#include <memory>
#include <stdexcept>

#include <openssl/evp.h>
#include <openssl/rand.h>

namespace Orvessa::Digest {
namespace {

Bytes DigestOf(ByteView bytes, const EVP_MD* kind) {
    // OpenSSL is not told the buffer's size, so it must fit the kind: 32 bytes for SHA-256, 16 for
    // MD5.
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

Bytes Sha256OfFile(const std::filesystem::path& file) {
    constexpr std::size_t kPieceBytes = 64 << 10;
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(),
                                                                          &EVP_MD_CTX_free);
    EVP_DigestInit(context.get(), EVP_sha256());
    std::ifstream stream(file, std::ios::binary);
    std::string piece(kPieceBytes, '\0');
    while (stream) {
        stream.read(piece.data(), std::ssize(piece));
        // The last read usually comes up short and fails the stream, yet its bytes count, so they
        // are added before the loop tests again.
        EVP_DigestUpdate(context.get(), piece.data(), stream.gcount());
    }
    Bytes digest(EVP_MD_get_size(EVP_sha256()));
    // Only a read that reached the end counts; a file that did not open never sets eof.
    return stream.eof() && EVP_DigestFinal(context.get(), digest.data(), nullptr) == 1 ? digest
                                                                                       : Bytes();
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
