// Gift codes, which are typed into the premium shop.
#pragma once

#include "data/premium_state.hpp"
#include "features/channel/feature_channel.hpp"
#include "features/channel/input_lock.hpp"

namespace Orvessa::Keepwright::ZarnClosedAlpha {

inline constexpr const char* NOTICE_CODE =
    "Mã quà tặng do đội phát triển phát miễn phí qua sự kiện và trang cộng đồng.";

/// Its state is the server's last verdict.
inline FeatureChannel<ZarnRedeemState> codes{RequestsID::REDEEM};
inline InputLock redeemBusy{{.unanswered = 8}};

/// Sends a code, without the spaces around it. Nothing happens while another waits for its verdict.
void Redeem(std::string_view code);

/// The server's words, without the tick that it may put before them.
std::string WithoutTick(std::string_view message);

void InstallGiftCodes();

}  // namespace Orvessa::Keepwright::ZarnClosedAlpha
