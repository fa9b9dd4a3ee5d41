#include <algorithm>

#include "core/unicode.hpp"
#include "data/player_text.hpp"
#include "server/accounts/account.hpp"
#include "server/accounts/handlers.hpp"
#include "server/accounts/mail_codes.hpp"
#include "server/accounts/rules.hpp"
#include "server/accounts/sessions.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

enum class EmailStatus { Failed = 0, Done = 1, OfAnotherAccount = 3 };
enum class RenameStatus { Invalid = 0, Renamed = 1, Taken = 2, Rude = 3 };

RenameStatus Rename(Realm& realm, AccountId account, std::string_view typedName) {
    const auto name = CleanName(typedName, 1);
    if (!name) {
        return RenameStatus::Invalid;
    }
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
    if (IsEmailTaken(realm, *email, account)) {
        return EmailStatus::OfAnotherAccount;
    }
    SetEmail(realm, account, *email, /*verified=*/true);
    return EmailStatus::Done;
}

}  // namespace

void HandleEmailCode(Request& request) {
    request.packet.ReadString();  // the device
    const auto email = CleanEmail(request.packet.ReadString());
    if (email && IsEmailTaken(request.realm, *email, request.account)) {
        request.Answer(EmailStatus::OfAnotherAccount, 0);
        return;
    }
    const int seconds =
        email ? SendCode(request.realm, request.account, CodePurpose::VerifyEmail, *email) : 0;
    request.Answer(seconds > 0 ? EmailStatus::Done : EmailStatus::Failed, seconds);
}

void HandleEmailConfirm(Request& request) {
    request.packet.ReadString();  // the device
    request.packet.ReadString();  // the address: the one that the code went to counts
    const std::string code = request.packet.ReadString();
    request.Answer(ConfirmEmail(request.realm, request.account, code), "");
}

void HandleLogOut(Request& request) {
    EndSession(request, request.session);
}

void HandleRename(Request& request) {
    const std::string name = Data::DecodeString(request.packet.ReadString());
    request.Answer(Rename(request.realm, request.account, name));
}

}  // namespace Orvessa::Keepwright::Server
