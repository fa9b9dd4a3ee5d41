/*
 * Checks and tidies what players type for logins, passwords, names and addresses, and gives the
 * table of account rules. Lengths are counted in characters, not bytes. CleanName must come before
 * IsRude, which counts on single blanks between words; NameOfDevice follows that order itself and
 * replaces a bad name where CleanName would refuse it.
 */
#include "server/accounts/rules.hpp"

#include <algorithm>

#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "data/player_text.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// The account screens tell the player these limits, so they are not in the table.
constexpr int kShortestLogin = 4;
constexpr int kLongestLogin = 20;
constexpr int kShortestPassword = 8;
constexpr int kLongestPassword = 64;
constexpr int kLongestEmail = 80;

bool HasLength(std::string_view text, int shortest, int longest) {
    const int length = Unicode::Length(text);
    return length >= shortest && length <= longest;
}

bool HasAny(std::string_view text, bool (*isOfKind)(char32_t)) {
    return std::ranges::any_of(Unicode::Decode(text), isOfKind);
}

/// Latin, with all that Vietnamese needs. Letters of other scripts, and marks of their own, would
/// let a name look like another player's.
bool IsOfName(char32_t character) {
    // A composed ế (U+1EBF) lies in the second block, while a loose mark such as U+0301 lies in
    // neither and fails. Names are therefore composed before they get here.
    constexpr std::pair<char32_t, char32_t> kLatin[] = {{0x20, 0x24f}, {0x1e00, 0x1eff}};
    const bool isLatin = std::ranges::any_of(kLatin, [character](const auto& block) {
        return character >= block.first && character <= block.second;
    });
    return character == U' ' ||
           (isLatin && (Unicode::IsLetter(character) || Unicode::IsDigit(character)));
}

}  // namespace

const AccountRules& AccountRulesOf(Realm& realm) {
    return realm.tables.Get<AccountRules>("accounts");
}

bool IsLoginValid(std::string_view login) {
    return HasLength(login, kShortestLogin, kLongestLogin) &&
           login.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789_.") == login.npos;
}

bool IsPasswordValid(std::string_view password) {
    return HasLength(password, kShortestPassword, kLongestPassword) &&
           HasAny(password, Unicode::IsLetter) && HasAny(password, Unicode::IsDigit);
}

std::optional<std::string> CleanName(std::string_view name, int shortest, int longest) {
    std::string clean =
        Unicode::Compose(Strings::Join(Strings::Words(Strings::Trim(name), " "), " "));
    if (!HasLength(clean, shortest, longest) ||
        !std::ranges::all_of(Unicode::Decode(clean), IsOfName)) {
        return std::nullopt;
    }
    return clean;
}

bool IsRude(Realm& realm, std::string_view name) {
    // The added blanks let a word match at either end of the name too: "bad" is found in "Bad An"
    // but not in "Badge".
    const std::string padded = " " + Unicode::ToLower(name) + " ";
    return std::ranges::any_of(AccountRulesOf(realm).rudeWords, [&](const std::string& word) {
        return padded.find(" " + word + " ") != std::string::npos;
    });
}

std::optional<std::string> NameOfDevice(Realm& realm, std::string_view typed) {
    const std::string whole = Unicode::Compose(Strings::Trim(typed));
    // The length counts before anything is dropped, so 21 characters are refused even if only five
    // of them would remain.
    if (!HasLength(whole, 1, kLongestName)) {
        return std::nullopt;
    }
    std::string clean;
    for (const char32_t character : Unicode::Decode(whole)) {
        if (IsOfName(character)) {
            Unicode::Append(clean, character);
        }
    }
    // Dropped characters can leave double blanks, as in "An * Binh", and CleanName joins the words
    // again. If nothing was left, it gives no name, and the plain one is used.
    const auto name = CleanName(clean, 1);
    return name && !IsRude(realm, *name) ? *name : "Hiệp Khách";
}

std::optional<std::string> CleanEmail(std::string_view email) {
    email = Strings::Trim(email);
    if (!HasLength(email, 1, kLongestEmail) || HasAny(email, Unicode::IsControl) ||
        !Data::IsEmailValid(email)) {
        return std::nullopt;
    }
    return Unicode::ToLower(email);
}

}  // namespace Orvessa::Keepwright::Server
