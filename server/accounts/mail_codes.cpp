/*
 * Issues, counts and redeems the short codes that prove control of a mail address. The database
 * keeps one row per account and purpose with only the code's digest, while the plain code goes as
 * a line into a file beside the database. Wrong tries are counted apart for the owner and for
 * strangers, so neither uses up the other's. `SendCode` carries both counts into the next code,
 * and `RedeemCode` raises one of them or deletes the row. Changes to the file wait for the commit.
 */
#include "server/accounts/mail_codes.hpp"

#include "core/files.hpp"
#include "core/log.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "core/verbatim.hpp"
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

/// The columns that count the wrong tries.
struct TryCount {
    const char* wrongTries;
    const char* since;
    // Takes the present time, the account and the purpose, in this order.
    Sql addOne;
};
// SQL works out both values from the old row, so `wrong_tries = 0` is true just for the first
// wrong try. That one sets the time, and later ones keep it.
constexpr TryCount kOfStrangers{.wrongTries = "wrong_tries", .since = "tries_since", .addOne = R"(
    UPDATE mail_codes SET wrong_tries = wrong_tries + 1,
        tries_since = iif(wrong_tries = 0, ?, tries_since)
    WHERE account = ? AND purpose = ?)"};
constexpr TryCount kOfOwner{
    .wrongTries = "own_wrong_tries", .since = "own_tries_since", .addOne = R"(
    UPDATE mail_codes SET own_wrong_tries = own_wrong_tries + 1,
        own_tries_since = iif(own_wrong_tries = 0, ?, own_tries_since)
    WHERE account = ? AND purpose = ?)"};

const TryCount& CountOf(Guesser guesser) {
    return guesser == Guesser::Owner ? kOfOwner : kOfStrangers;
}

int SecondsLeft(Realm& realm, const Row& code, Guesser guesser) {
    const AccountRules& rules = AccountRulesOf(realm);
    const bool hasTries = code.Int(CountOf(guesser).wrongTries) < rules.codeTries;
    // Zero means that the code is dead, by age or by too many tries. Rounding up keeps a living
    // code from showing zero: with 600 seconds and an age of 599.6 the result is 1, and at 601
    // `max` turns -1 into 0.
    return hasTries ? std::max(0, CeilToInt(rules.codeSeconds - AgeOf(realm, code))) : 0;
}

/// Wrong tries outlive the code that they were for, or each new one would bring fresh guesses.
struct Tries {
    int wrong = 0;
    DateTime since;  ///< the first of them
};

Tries TriesOf(Realm& realm, const std::optional<Row>& code, Guesser guesser) {
    if (!code) {
        return {};
    }
    const TryCount& count = CountOf(guesser);
    const Tries tries{.wrong = code->Int(count.wrongTries), .since = code->Time(count.since)};
    const double age = (realm.clock.Now() - tries.since).TotalSeconds();
    // The span runs from the first wrong try and later ones do not extend it. Once `codeSeconds`
    // have passed, the count starts from zero.
    return age < AccountRulesOf(realm).codeSeconds ? tries : Tries();
}

/// Is it the line of a code that was sent to this account?
bool IsOf(AccountId account, std::string_view line) {
    // The blank behind the number keeps account 1 from matching the lines of account 12.
    return line.starts_with(fmt::format("{} ", account));
}

bool HoldsCode(std::string_view line, std::string_view digest) {
    // The code is the last word of its line. The file has it in plain form and the database as a
    // digest, so the word is digested to compare them.
    return DigestOf(line.substr(line.rfind(' ') + 1)) == digest;
}

template <class IsVoid>
std::string LinesLeft(const std::filesystem::path& file, IsVoid isVoid) {
    std::string kept;
    // A file that cannot be read counts as empty, so the first code creates it.
    for (const std::string& line : Strings::Words(Files::ReadText(file).value_or(""), "\n")) {
        if (!isVoid(line)) {
            kept += line + "\n";
        }
    }
    return kept;
}

bool WriteMail(const std::filesystem::path& file, const std::string& lines) {
    // The file holds codes in plain form, so only its owner may read it.
    const bool isWritten = Files::WriteText(file, lines, Files::Access::OwnerOnly);
    if (!isWritten) {
        Log::Error("cannot write {}", file.string());
    }
    return isWritten;
}

}  // namespace

std::filesystem::path MailFileOf(const std::filesystem::path& database) {
    return database.string() + ".mail";
}

std::string NameOfMailFile(Realm& realm) {
    return Verbatim(std::filesystem::absolute(MailFileOf(realm.options.database)).string());
}

int SendCode(Realm& realm, AccountId account, CodePurpose purpose, std::string_view email,
             Guesser guesser) {
    const AccountRules& rules = AccountRulesOf(realm);
    const std::optional<Row> earlier = FindCode(realm, account, purpose);
    const bool isOwner = guesser == Guesser::Owner;
    // A code that the owner asked for is kept for its whole life against requests by strangers,
    // who thus cannot replace it while the owner waits for it. In other cases it is kept just for
    // the pause between two mails.
    const int keptSeconds = earlier && earlier->Bool("for_owner") && !isOwner
                                ? rules.codeSeconds
                                : rules.codeResendSeconds;
    if (earlier && AgeOf(realm, *earlier) < keptSeconds) {
        // The code went to another address, so it must not be announced for this one.
        if (earlier->Text("email") != email) {
            return 0;
        }
        if (isOwner) {
            // The owner takes over a code that a stranger asked for, and from now on it has the
            // longer protection.
            realm.db.Run("UPDATE mail_codes SET for_owner = 1 WHERE account = ? AND purpose = ?",
                         account, purpose);
        }
        // No new code goes out; the caller learns how long the present one still works for this
        // guesser.
        return SecondsLeft(realm, *earlier, guesser);
    }
    // Both counts are read, whoever asks, because `REPLACE` drops the old row and would lose the
    // other one.
    const Tries strangers = TriesOf(realm, earlier, Guesser::Stranger);
    const Tries owners = TriesOf(realm, earlier, Guesser::Owner);
    // Only the asker's own count can block a new code, so a stranger's wrong tries do not shut out
    // the owner.
    if ((isOwner ? owners : strangers).wrong >= rules.codeTries) {
        return 0;
    }

    const std::string code = Data::RandomCode(kCodeDigits);
    realm.db.Run("REPLACE INTO mail_codes VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)", account, purpose,
                 email, DigestOf(code), realm.clock.Now(), strangers.wrong, strangers.since,
                 owners.wrong, owners.since, isOwner);
    // Runs after this function has returned, so it holds its own copies of all it needs. The line
    // of the replaced code is dropped, found by account and digest, and a code for the other
    // purpose stays.
    realm.db.AfterCommit([file = MailFileOf(realm.options.database), account,
                          line = fmt::format("{} {} {}\n", account, email, code),
                          voided = earlier ? earlier->Text("digest") : ""] {
        const auto isVoid = [&](const std::string& old) {
            return IsOf(account, old) && HoldsCode(old, voided);
        };
        if (WriteMail(file, LinesLeft(file, isVoid) + line)) {
            Log::Info("a code was written to {}", file.string());
        }
    });
    return rules.codeSeconds;
}

void ForgetMail(Realm& realm, AccountId account) {
    const std::filesystem::path file = MailFileOf(realm.options.database);
    // Without a file there is nothing to forget, and none is created.
    if (std::filesystem::exists(file)) {
        realm.db.AfterCommit([=] {
            WriteMail(file, LinesLeft(file, [=](const std::string& line) {
                          return IsOf(account, line);
                      }));
        });
    }
}

std::optional<std::string> RedeemCode(Realm& realm, AccountId account, CodePurpose purpose,
                                      std::string_view code, Guesser guesser) {
    const std::optional<Row> row = FindCode(realm, account, purpose);
    // A dead code is refused before the comparison, so even the right digits fail and no further
    // try is counted.
    if (!row || SecondsLeft(realm, *row, guesser) == 0) {
        return std::nullopt;
    }
    // Blanks around the code, as pasting may add, are not a wrong try.
    if (row->Text("digest") != DigestOf(Strings::Trim(code))) {
        realm.db.Run(CountOf(guesser).addOne, realm.clock.Now(), account, purpose);
        return std::nullopt;
    }
    // A new address or a recovery also voids the code that went out for the other purpose.
    realm.db.Run("DELETE FROM mail_codes WHERE account = ?", account);
    // The address that the code was sent to, from the row read before the deletion.
    return row->Text("email");
}

}  // namespace Orvessa::Keepwright::Server
