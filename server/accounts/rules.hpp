// The numbers of the accounts, and what may be a name, a password or an address.
#pragma once

#include <string>
#include <string_view>

#include "data/record.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// server/tables/accounts.json.
struct AccountRules {
    std::vector<std::string> clientVersions;
    int scryptCost = 0;     ///< a power of two; stored with each hash, so it may change
    int passwordTries = 0;  ///< wrong passwords in a row that lock the account
    int lockSeconds = 0;
    int codeSeconds = 0;
    int codeResendSeconds = 0;
    int codeTries = 0;
    std::vector<std::string> rudeWords;  ///< in lower case; a new name may not have them
};
RECORD(AccountRules, clientVersions, scryptCost, passwordTries, lockSeconds, codeSeconds,
       codeResendSeconds, codeTries, rudeWords);

const AccountRules& AccountRulesOf(Realm& realm);

/// 4 to 20 of: a-z, 0-9, "_" and ".".
bool IsLoginValid(std::string_view login);
/// 8 to 64 characters, with a letter and a digit among them.
bool IsPasswordValid(std::string_view password);

inline constexpr int kLongestName = 20;  ///< in characters

/// A player's or clan's name, composed and with single blanks; nothing when its length is not in
/// the limits, or it holds anything but Latin letters, digits and blanks. Older names may hold
/// more.
std::optional<std::string> CleanName(std::string_view name, int shortest,
                                     int longest = kLongestName);
/// By whole words, so that an innocent name may contain the letters of one.
bool IsRude(Realm& realm, std::string_view name);
/// For a device's account: the letters, digits and spaces that were typed, or a plain one if there
/// are none or they are rude. Nothing when that is empty or longer than 20 characters.
std::optional<std::string> NameOfDevice(Realm& realm, std::string_view typed);

/// Trimmed and in lower case; nothing when it is no address.
std::optional<std::string> CleanEmail(std::string_view email);

}  // namespace Orvessa::Keepwright::Server
