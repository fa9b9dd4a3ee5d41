#include "server/accounts/mail_codes.hpp"

#include "core/files.hpp"
#include "core/log.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "data/player_text.hpp"
#include "server/accounts/rules.hpp"
#include "server/accounts/secrets.hpp"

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
    if (earlier && earlier->Text("email") == email &&
        AgeOf(realm, *earlier) < rules.codeResendSeconds) {
        return SecondsLeft(realm, *earlier);
    }

    const std::string code = Data::RandomCode(kCodeDigits);
    realm.db.Run(
        "REPLACE INTO mail_codes (account, purpose, email, digest, sent) VALUES (?, ?, ?, ?, ?)",
        account, purpose, email, DigestOf(code), realm.clock.Now());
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
        realm.db.Run(
            "UPDATE mail_codes SET wrong_tries = wrong_tries + 1 WHERE account = ? AND purpose = ?",
            account, purpose);
        return std::nullopt;
    }
    // A new address or a recovery also voids the code that went out for the other purpose.
    realm.db.Run("DELETE FROM mail_codes WHERE account = ?", account);
    return row->Text("email");
}

}  // namespace Orvessa::Keepwright::Server
