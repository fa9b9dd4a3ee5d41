/*
 * Reads and changes the rows of the accounts table for the rest of the server. Lookups of a single
 * account turn an optional row into an optional `Account`, while searches by name give lists of
 * ids. A name is stored twice, as typed and in lower case, and the searches use only the
 * lower-case column, so both must be written together. A typed name is tried whole first, then
 * without accents, and last as a beginning. Creating and deleting raise events that other topics
 * listen to.
 */
#include "server/accounts/account.hpp"

#include "core/log.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "server/accounts/mail_codes.hpp"
#include "server/accounts/passwords.hpp"
#include "server/accounts/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// A missing row passes through as no account, so the finders can hand over the result of
// `FirstRow` unchecked. The row needs all the columns read here, hence `SELECT *` in the callers.
std::optional<Account> AccountOf(const std::optional<Row>& row) {
    if (!row) {
        return std::nullopt;
    }
    return Account{.id = row->Long("id"),
                   .name = row->Text("name"),
                   .login = row->Text("login"),
                   .email = row->Text("email"),
                   .emailVerified = row->Bool("email_verified"),
                   .banned = row->Bool("banned")};
}

// Only the stored names lose their accents, not `plainName`. Typing "lan" therefore finds "Lân",
// but typing "lân" finds nobody here. The stripping happens outside SQL, which is why every
// account is read.
std::vector<AccountId> FindAccountsByPlainName(Realm& realm, std::string_view plainName) {
    std::vector<AccountId> accounts;
    for (const Row& row : realm.db.Rows("SELECT id, lower_name FROM accounts ORDER BY id")) {
        if (WithoutAccents(row.Text("lower_name")) == plainName) {
            accounts.push_back(row.Long("id"));
        }
    }
    return accounts;
}

/// Nobody when it begins several names.
std::vector<AccountId> FindAccountsByBeginning(Realm& realm, std::string_view beginning) {
    std::vector<AccountId> exact;
    std::vector<AccountId> plain;
    for (const Row& row : realm.db.Rows("SELECT id, lower_name FROM accounts ORDER BY id")) {
        const std::string name = row.Text("lower_name");
        if (name.starts_with(beginning)) {
            exact.push_back(row.Long("id"));
        } else if (WithoutAccents(name).starts_with(beginning)) {
            plain.push_back(row.Long("id"));
        }
    }
    // Names that begin exactly as typed outrank those that do so only without accents. For "lan",
    // one "lan anh" beside one "lân vy" gives "lan anh"; two exact matches give nobody.
    const std::vector<AccountId>& found = exact.empty() ? plain : exact;
    return found.size() == 1 ? found : std::vector<AccountId>();
}

/// Oldest first, in any case. Accents may be left out of a name that nobody has without them.
std::vector<AccountId> FindAccountsByName(Realm& realm, std::string_view name) {
    // Composing comes first so that a letter typed as a base and a separate accent equals the same
    // letter typed as one character.
    const std::string typed = Unicode::ToLower(Unicode::Compose(name));
    std::vector<AccountId> accounts;
    for (const Row& row :
         realm.db.Rows("SELECT id FROM accounts WHERE lower_name = ? ORDER BY id", typed)) {
        accounts.push_back(row.Long("id"));
    }
    return accounts.empty() ? FindAccountsByPlainName(realm, typed) : accounts;
}

}  // namespace

std::optional<Account> FindAccount(Realm& realm, AccountId id) {
    return AccountOf(realm.db.FirstRow("SELECT * FROM accounts WHERE id = ?", id));
}

std::string NameOf(Realm& realm, AccountId id) {
    return FindAccount(realm, id).value().name;
}

std::optional<Account> FindAccountByLogin(Realm& realm, std::string_view login) {
    return AccountOf(realm.db.FirstRow("SELECT * FROM accounts WHERE login = ?", login));
}

std::optional<Account> FindAccountByVerifiedEmail(Realm& realm, std::string_view email) {
    return AccountOf(
        realm.db.FirstRow("SELECT * FROM accounts WHERE email = ? AND email_verified", email));
}

std::vector<AccountId> FindAccountsByTypedName(Realm& realm, std::string_view typed) {
    constexpr int kLongestTyped = 16;
    const std::string name = Unicode::Compose(Strings::Trim(typed));
    std::vector<AccountId> accounts = FindAccountsByName(realm, name);
    // A full field has one letter less when it ended in a blank.
    const int letters = Unicode::Length(name);
    // With 14 letters or fewer the field still had room, so the name counts as complete and must
    // not match a longer one. The beginning is lowered here because `FindAccountsByBeginning`
    // compares it as it is.
    if (accounts.empty() && (letters == kLongestTyped || letters == kLongestTyped - 1)) {
        accounts = FindAccountsByBeginning(realm, Unicode::ToLower(name));
    }
    return accounts;
}

bool IsNameTaken(Realm& realm, std::string_view name, AccountId apartFrom) {
    // Ids start at 1, so an `apartFrom` of 0 leaves nobody out. A player's own id lets them change
    // just the case of their name.
    return realm.db
        .FirstRow("SELECT 1 FROM accounts WHERE lower_name = ? AND id != ?", Unicode::ToLower(name),
                  apartFrom)
        .has_value();
}

std::string FreeName(Realm& realm, const std::string& name) {
    std::string free = name;
    for (int number = 2; IsNameTaken(realm, free); ++number) {
        const std::string ending = fmt::format(" {}", number);
        // The name is cut by the length of the ending, so the sum stays within `kLongestName`: "
        // 2" costs two letters, " 10" three. Each round cuts the original `name` again, or the
        // numbers would pile up. Trimming avoids a double blank when the cut falls right behind a
        // word.
        free = Strings::Trim(Unicode::Truncate(name, kLongestName - Count(ending)));
        free += ending;
    }
    return free;
}

bool IsEmailTaken(Realm& realm, std::string_view email, AccountId apartFrom) {
    const auto owner = FindAccountByVerifiedEmail(realm, email);
    // The address that `apartFrom` has verified itself does not count as taken.
    return owner && owner->id != apartFrom;
}

bool HasDeviceAnAccount(Realm& realm, std::string_view device) {
    return realm.db.FirstRow("SELECT 1 FROM accounts WHERE device_digest = ?", DigestOf(device))
        .has_value();
}

AccountId CreateAccount(Realm& realm, std::string_view name, std::string_view device) {
    const AccountId id =
        realm.db.Insert("INSERT INTO accounts (name, lower_name, device_digest) VALUES (?, ?, ?)",
                        name, Unicode::ToLower(name), DigestOf(device));
    // The row is inserted before the event, so listeners can already refer to the account. The log
    // line waits for the commit and is not written for a creation that is rolled back.
    realm.State<AccountEvents>().created.Raise(realm, id);
    realm.db.AfterCommit([id] { Log::Info("account {} created", id); });
    return id;
}

void DeleteAccount(Realm& realm, AccountId id) {
    realm.State<AccountEvents>().deleting.Raise(realm, id);
    // The mail file lies outside the database, so deleting the row does not cascade to its lines.
    ForgetMail(realm, id);
    realm.db.Run("DELETE FROM accounts WHERE id = ?", id);
    realm.db.AfterCommit([id] { Log::Info("account {} deleted", id); });
}

void SetName(Realm& realm, AccountId id, std::string_view name) {
    realm.db.Run("UPDATE accounts SET name = ?, lower_name = ? WHERE id = ?", name,
                 Unicode::ToLower(name), id);
}

void SetBanned(Realm& realm, AccountId id, bool banned) {
    realm.db.Run("UPDATE accounts SET banned = ? WHERE id = ?", banned, id);
}

void SetEmail(Realm& realm, AccountId id, std::string_view email, bool verified) {
    // The flag is written with the address each time, so a new address cannot inherit the
    // verification of the old one.
    realm.db.Run("UPDATE accounts SET email = ?, email_verified = ? WHERE id = ?", email, verified,
                 id);
}

}  // namespace Orvessa::Keepwright::Server
