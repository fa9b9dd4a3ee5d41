#include "server/accounts/mail_codes.hpp"

#include "core/files.hpp"
#include "core/log.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "data/player_text.hpp"
#include "server/accounts/passwords.hpp"
#include "server/accounts/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kCodeDigits = 6;

std::optional<Row> FindCode(Realm& realm, AccountId account, CodePurpose purpose) {
    return realm.db.FirstRow("SELECT * FROM mail_codes WHERE account = ? AND purpose = ?", account,
                             purpose);
}

double AgeOf(Realm& realm, const Row& code) {
    return (realm.clock.Now() - code.Time("sent")).TotalSeconds();
}

int SecondsLeft(Realm& realm, const Row& code) {
    const AccountRules& rules = AccountRulesOf(realm);
    const bool hasTries = code.Int("wrong_tries") < rules.codeTries;
    return hasTries ? std::max(0, CeilToInt(rules.codeSeconds - AgeOf(realm, code))) : 0;
}

/// Wrong tries outlive the code that they were for, or each new one would bring fresh guesses.
struct Tries {
    int wrong = 0;
    DateTime since;  ///< the first of them
};

Tries TriesOf(Realm& realm, const Row& code) {
    const Tries tries{.wrong = code.Int("wrong_tries"), .since = code.Time("tries_since")};
    const double age = (realm.clock.Now() - tries.since).TotalSeconds();
    return age < AccountRulesOf(realm).codeSeconds ? tries : Tries();
}

void Mail(const std::filesystem::path& file, const std::string& line) {
    if (Files::WriteText(file, Files::ReadText(file).value_or("") + line,
                         Files::Access::OwnerOnly)) {
        Log::Info("a code was written to {}", file.string());
    } else {
        Log::Error("cannot write {}", file.string());
    }
}

}  // namespace

std::filesystem::path MailFileOf(const std::filesystem::path& database) {
    return database.string() + ".mail";
}

int SendCode(Realm& realm, AccountId account, CodePurpose purpose, std::string_view email) {
    const AccountRules& rules = AccountRulesOf(realm);
    const std::optional<Row> earlier = FindCode(realm, account, purpose);
    if (earlier && AgeOf(realm, *earlier) < rules.codeResendSeconds) {
        return earlier->Text("email") == email ? SecondsLeft(realm, *earlier) : 0;
    }
    const Tries tries = earlier ? TriesOf(realm, *earlier) : Tries();
    if (tries.wrong >= rules.codeTries) {
        return 0;
    }

    const std::string code = Data::RandomCode(kCodeDigits);
    realm.db.Run("REPLACE INTO mail_codes VALUES (?, ?, ?, ?, ?, ?, ?)", account, purpose, email,
                 DigestOf(code), realm.clock.Now(), tries.wrong, tries.since);
    realm.db.AfterCommit([file = MailFileOf(realm.options.database),
                          line = fmt::format("{} {}\n", email, code)] { Mail(file, line); });
    return rules.codeSeconds;
}

std::optional<std::string> RedeemCode(Realm& realm, AccountId account, CodePurpose purpose,
                                      std::string_view code) {
    const std::optional<Row> row = FindCode(realm, account, purpose);
    if (!row || SecondsLeft(realm, *row) == 0) {
        return std::nullopt;
    }
    if (row->Text("digest") != DigestOf(Strings::Trim(code))) {
        realm.db.Run(R"(UPDATE mail_codes SET wrong_tries = wrong_tries + 1,
                            tries_since = iif(wrong_tries = 0, ?, tries_since)
                        WHERE account = ? AND purpose = ?)",
                     realm.clock.Now(), account, purpose);
        return std::nullopt;
    }
    // A new address or a recovery also voids the code that went out for the other purpose.
    realm.db.Run("DELETE FROM mail_codes WHERE account = ?", account);
    return row->Text("email");
}

}  // namespace Orvessa::Keepwright::Server
