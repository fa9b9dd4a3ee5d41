#include "server/accounts/account.hpp"
#include "server/accounts/handlers.hpp"
#include "server/accounts/mail_codes.hpp"
#include "server/accounts/rules.hpp"
#include "server/accounts/sessions.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kFailed = 0;
constexpr int kSucceeded = 1;

std::optional<Account> OwnerOf(Realm& realm, std::string_view typedEmail) {
    const auto email = CleanEmail(typedEmail);
    return email ? FindAccountByVerifiedEmail(realm, *email) : std::nullopt;
}

}  // namespace

void HandleSendCode(Request& request) {
    request.packet.ReadString();  // the device, which only the confirmation needs
    const auto account = OwnerOf(request.realm, request.packet.ReadString());
    const int seconds =
        account ? SendCode(request.realm, account->id, CodePurpose::Recover, account->email) : 0;
    request.Answer(seconds > 0 ? kSucceeded : kFailed, seconds);
}

void HandleConfirmCode(Request& request) {
    const std::string device = request.packet.ReadString();
    const auto account = OwnerOf(request.realm, request.packet.ReadString());
    const std::string code = request.packet.ReadString();
    if (!account || !RedeemCode(request.realm, account->id, CodePurpose::Recover, code)) {
        request.Answer(kFailed, "");
        return;
    }
    request.Answer(kSucceeded, OpenSession(request, account->id, device).token);
}

}  // namespace Orvessa::Keepwright::Server
