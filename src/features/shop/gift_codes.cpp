/*
 * Sends a typed gift code and acts on the verdict. Redeem takes redeemBusy before it sends, and
 * OnVerdict reports the answer to that lock before anything else. The verdict is then stored in
 * codes, and an accepted one starts a sync of the player. An open shop is asked to refresh its
 * state; otherwise the message appears as a toast.
 */
#include "features/shop/gift_codes.hpp"

#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "features/channel/request_id.hpp"
#include "features/shop/premium_shop.hpp"
#include "session/player.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright::ZarnClosedAlpha {
namespace {

constexpr int kRedeem = 1;  ///< the only operation

void OnVerdict(int /*operation*/, ZarnRedeemState verdict) {
    redeemBusy.Answered();
    verdict.message = WithoutTick(verdict.message);
    Log::Info("[ZARN_REDEEM] ket qua {} [{}] {}", verdict.ok ? "OK" : "TU CHOI", verdict.code,
              verdict.message);
    codes.Keep(std::move(verdict));
    if (codes.state->ok) {
        Player::RushSync();
    }
    if (ZARN_BaoCac::IsOpen()) {
        ZARN_BaoCac::AskState();
    } else {
        Toast(codes.state->message);
    }
}

}  // namespace

void InstallGiftCodes() {
    codes.Listen(OnVerdict);
}

void Redeem(std::string_view code) {
    const std::string_view trimmed = Strings::Trim(code);
    // Blank input ends the test before Take is reached, so it does not occupy the lock.
    if (trimmed.empty() || !redeemBusy.Take()) {
        return;
    }
    codes.Send(kRedeem, trimmed, NewRequestId(ZARN_BaoCac::kRequestIdDigits));
    // The code itself is as good as money, and so is not logged.
    Log::Info("[ZARN_REDEEM] gui ma ({} ky tu)", Unicode::Length(trimmed));
}

std::string WithoutTick(std::string_view message) {
    // The longer pattern must go first, or the space after a tick would remain at the start of the
    // message.
    return Strings::Replace(Strings::Replace(message, "✔ ", ""), "✔", "");
}

}  // namespace Orvessa::Keepwright::ZarnClosedAlpha
