/*
 * Makes the stored text of a password and checks a typed password against it, and makes random
 * tokens and their digests. Nothing here touches the database; callers keep the results.
 */
#include "server/accounts/secrets.hpp"

#include <stdexcept>

#include <fmt/format.h>
#include <openssl/crypto.h>
#include <openssl/evp.h>

#include "core/digest.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr std::size_t kSaltBytes = 16;
constexpr std::size_t kHashBytes = 32;
constexpr std::size_t kTokenBytes = 32;
constexpr std::uint64_t kBlockSize = 8;
constexpr std::uint64_t kLanes = 1;
constexpr std::uint64_t kMaxMemoryBytes = 256 * 1024 * 1024;

// The salt is used as its hex text, 32 characters for 16 bytes, so PasswordMatches can pass back
// the middle piece undecoded.
std::string Scrypt(std::string_view password, std::string_view salt, int cost) {
    Bytes hash(kHashBytes);
    if (EVP_PBE_scrypt(password.data(), password.size(), AsBytes(salt).data(), salt.size(), cost,
                       kBlockSize, kLanes, kMaxMemoryBytes, hash.data(), hash.size()) != 1) {
        throw std::runtime_error("scrypt failed");
    }
    return fmt::format("{}${}${}", cost, salt, ToHex(hash));
}

}  // namespace

std::string HashPassword(std::string_view password, int cost) {
    return Scrypt(password, ToHex(Digest::SecureRandom(kSaltBytes)), cost);
}

bool PasswordMatches(std::string_view password, std::string_view stored) {
    const std::vector<std::string> pieces = Strings::Split(stored, '$');
    const std::optional<int> cost = Parse::Int(pieces.front());
    if (pieces.size() != 3 || !cost) {
        return false;
    }
    // The cost comes from the stored text, so hashes made with an earlier cost still match.
    const std::string given = Scrypt(password, pieces[1], *cost);
    return given.size() == stored.size() &&
           CRYPTO_memcmp(given.data(), stored.data(), given.size()) == 0;
}

std::string NewToken() {
    return ToHex(Digest::SecureRandom(kTokenBytes));
}

// There is no salt here: equal secrets must give equal digests, or a stored one could not be
// looked up.
std::string DigestOf(std::string_view secret) {
    return ToHex(Digest::Sha256(AsBytes(secret)));
}

}  // namespace Orvessa::Keepwright::Server
