// The six-digit codes that prove a player reads an e-mail address.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "server/accounts/passwords.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// An account has at most one code of each.
enum class CodePurpose { VerifyEmail = 1, Recover = 2 };

/// No mail is sent: each is a line "account address code" of this file, which only its owner can
/// read.
std::filesystem::path MailFileOf(const std::filesystem::path& database);
/// For an answer that tells the player where to look.
std::string NameOfMailFile(Realm& realm);

/// Mails a new code, unless one went out a moment ago; a stranger never replaces one that the owner
/// waits for. Gives the seconds for which the code at that address is good: 0 when the last one
/// went to another address, and while the tries are used up.
int SendCode(Realm& realm, AccountId account, CodePurpose purpose, std::string_view email,
             Guesser guesser);

/// Takes the account's lines out of the file.
void ForgetMail(Realm& realm, AccountId account);

/// Uses up a right code and gives the address that it went to. Counts a wrong one as a try.
std::optional<std::string> RedeemCode(Realm& realm, AccountId account, CodePurpose purpose,
                                      std::string_view code, Guesser guesser);

}  // namespace Orvessa::Keepwright::Server
