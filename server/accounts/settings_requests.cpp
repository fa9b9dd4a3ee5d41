/*
 * Answers requests to verify an address, to rename and to log out, for the account of the
 * connection. An address takes two requests: HandleEmailCode checks it and has a code sent, and
 * HandleEmailConfirm redeems that code and stores the address that RedeemCode gives back.
 */
#include <algorithm>

#include "core/unicode.hpp"
#include "data/player_text.hpp"
#include "net/wire/accounts.hpp"
#include "server/accounts/account.hpp"
#include "server/accounts/handlers.hpp"
#include "server/accounts/mail_codes.hpp"
#include "server/accounts/rules.hpp"
#include "server/accounts/sessions.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

RenameStatus Rename(Realm& realm, AccountId account, std::string_view typedName) {
    const auto name = CleanName(typedName, 1);
    if (!name) {
        return RenameStatus::Invalid;
    }
    // The cleaned name, not the typed one, is tested and stored, so extra blanks hide neither a
    // rude nor a taken name.
    if (IsRude(realm, *name)) {
        return RenameStatus::Rude;
    }
    if (IsNameTaken(realm, *name, account)) {
        return RenameStatus::Taken;
    }
    SetName(realm, account, *name);
    return RenameStatus::Renamed;
}

EmailStatus ConfirmEmail(Realm& realm, AccountId account, std::string_view code) {
    const auto email = RedeemCode(realm, account, CodePurpose::VerifyEmail, code);
    if (!email) {
        return EmailStatus::Failed;
    }
    // HandleEmailCode asked this before sending, but another account may have taken the address in
    // the meantime.
    if (IsEmailTaken(realm, *email, account)) {
        return EmailStatus::OfAnotherAccount;
    }
    SetEmail(realm, account, *email, /*verified=*/true);
    return EmailStatus::Done;
}

}  // namespace

void HandleEmailCode(Request& request) {
    const auto email = CleanEmail(ReadLayout<MailCodeRequest>(request.packet).email);
    MailCodeAnswer answer;
    // An address that CleanEmail refuses takes neither branch: no code is sent, and the answer
    // keeps its initial values.
    if (email && IsEmailTaken(request.realm, *email, request.account)) {
        answer.status = EmailStatus::OfAnotherAccount;
    } else if (email) {
        answer.seconds = SendCode(request.realm, request.account, CodePurpose::VerifyEmail, *email);
        answer.status = answer.seconds > 0 ? EmailStatus::Done : EmailStatus::Failed;
    }
    request.Answer(answer);
}

void HandleEmailConfirm(Request& request) {
    // The address that the code went to counts, not the one that comes with it.
    const std::string code = ReadLayout<MailCodeConfirmation>(request.packet).code;
    request.Answer(
        MailConfirmationAnswer{.status = ConfirmEmail(request.realm, request.account, code)});
}

void HandleLogOut(Request& request) {
    // The connection stays open without an account, and no answer is sent.
    EndSession(request, request.session);
}

void HandleRename(Request& request) {
    const std::string name = Data::DecodeString(request.packet.ReadString());
    request.Answer(Rename(request.realm, request.account, name));
}

}  // namespace Orvessa::Keepwright::Server
