/*
 * Stores passwords as salted scrypt hashes and answers tries at them, with a lock after too many
 * wrong ones. LinkAccount writes the login and goes on to SetPassword, which stores a new hash and
 * clears both try counters. TryPassword reads the account's row, looks at the lock before the
 * password, and writes the counter that belongs to the guesser.
 */
#include "server/accounts/passwords.hpp"

#include <stdexcept>

#include <fmt/format.h>
#include <openssl/crypto.h>
#include <openssl/evp.h>

#include "core/digest.hpp"
#include "core/numbers.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "server/accounts/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr std::size_t kSaltBytes = 16;
constexpr std::size_t kHashBytes = 32;
constexpr std::size_t kTokenBytes = 32;
constexpr std::uint64_t kBlockSize = 8;
constexpr std::uint64_t kLanes = 1;
// With blocks of 8 and one lane, scrypt needs about 1 KiB for each unit of cost: 16 MiB for 16384,
// 128 MiB for 131072. A cost of 262144 goes over this limit, and Scrypt throws.
constexpr std::uint64_t kMaxMemoryBytes = 256 * 1024 * 1024;

std::string Scrypt(std::string_view password, std::string_view salt, int cost) {
    Bytes hash(kHashBytes);
    if (EVP_PBE_scrypt(password.data(), password.size(), AsBytes(salt).data(), salt.size(), cost,
                       kBlockSize, kLanes, kMaxMemoryBytes, hash.data(), hash.size()) != 1) {
        throw std::runtime_error("scrypt failed");
    }
    return fmt::format("{}${}${}", cost, salt, ToHex(hash));
}

/// "cost$salt$hash": scrypt, with a fresh salt.
std::string HashPassword(std::string_view password, int cost) {
    return Scrypt(password, ToHex(Digest::SecureRandom(kSaltBytes)), cost);
}

bool PasswordMatches(std::string_view password, std::string_view stored) {
    const std::vector<std::string> pieces = Strings::Split(stored, '$');
    const std::optional<int> cost = Parse::Int(pieces.front());
    if (pieces.size() != 3 || !cost) {
        return false;
    }
    const std::string given = Scrypt(password, pieces[1], *cost);
    // CRYPTO_memcmp reads the same number of bytes from both, so the sizes must be compared first.
    return given.size() == stored.size() &&
           CRYPTO_memcmp(given.data(), stored.data(), given.size()) == 0;
}

/// The columns that count the wrong tries.
struct TryCount {
    const char* wrongTries;
    const char* lockedUntil;
    Sql set;
};
constexpr TryCount kOfStrangers{
    .wrongTries = "wrong_tries",
    .lockedUntil = "locked_until",
    .set = "UPDATE accounts SET wrong_tries = ?, locked_until = ? WHERE id = ?"};
constexpr TryCount kOfOwner{
    .wrongTries = "own_wrong_tries",
    .lockedUntil = "own_locked_until",
    .set = "UPDATE accounts SET own_wrong_tries = ?, own_locked_until = ? WHERE id = ?"};

}  // namespace

void LinkAccount(Realm& realm, AccountId id, std::string_view login, std::string_view password) {
    realm.db.Run("UPDATE accounts SET login = ? WHERE id = ?", login, id);
    SetPassword(realm, id, password);
}

void SetPassword(Realm& realm, AccountId id, std::string_view password) {
    realm.db.Run("UPDATE accounts SET password_hash = ? WHERE id = ?",
                 HashPassword(password, AccountRulesOf(realm).scryptCost), id);
    realm.db.Run(kOfStrangers.set, 0, DateTime(), id);
    realm.db.Run(kOfOwner.set, 0, DateTime(), id);
}

PasswordVerdict TryPassword(Realm& realm, AccountId id, std::string_view password,
                            Guesser guesser) {
    const TryCount& count = guesser == Guesser::Owner ? kOfOwner : kOfStrangers;
    const Row row = realm.db.FirstRow("SELECT * FROM accounts WHERE id = ?", id).value();
    const DateTime now = realm.clock.Now();
    // During a lock even the right password is refused, and a try neither counts nor makes the
    // lock longer. Rounding up keeps the answer above 0 to the end: 0.2 seconds left gives 1.
    if (const DateTime end = row.Time(count.lockedUntil); end > now) {
        return {.lockSeconds = CeilToInt((end - now).TotalSeconds())};
    }
    if (PasswordMatches(password, row.Text("password_hash"))) {
        // Only this guesser's counter is cleared; the other keeps its tries and its lock.
        realm.db.Run(count.set, 0, DateTime(), id);
        return {.right = true};
    }

    const AccountRules& rules = AccountRulesOf(realm);
    const int wrongTries = row.Int(count.wrongTries) + 1;
    if (wrongTries < rules.passwordTries) {
        realm.db.Run(count.set, wrongTries, DateTime(), id);
        return {};
    }
    // The count goes back to 0 as the lock is set, so a full set of tries follows it. With
    // passwordTries at 5, the first four wrong tries are stored as counts and the fifth locks.
    realm.db.Run(count.set, 0, now.AddSeconds(rules.lockSeconds), id);
    return {.lockSeconds = rules.lockSeconds};
}

std::string NewToken() {
    return ToHex(Digest::SecureRandom(kTokenBytes));
}

std::string DigestOf(std::string_view secret) {
    return ToHex(Digest::Sha256(AsBytes(secret)));
}

}  // namespace Orvessa::Keepwright::Server
