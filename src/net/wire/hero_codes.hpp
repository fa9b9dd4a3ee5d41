// The words at the beginning of a `STATE`'s message by which the client knows what has become of a
// request.
#pragma once

#include <string_view>

namespace Orvessa::Keepwright {

/// A blank and a sentence for the player may follow.
struct HeroCodes {
    static constexpr std::string_view SECTUP_OK = "SECTUP_OK";
    static constexpr std::string_view SKILLUP_OK = "SKILLUP_OK";
    static constexpr std::string_view LEARN_OK = "LEARN_OK";
    static constexpr std::string_view BUY_OK = "BUY_OK";
    static constexpr std::string_view SHOP_OPEN = "SHOP_OPEN";
    static constexpr std::string_view SHOP_CLOSED = "SHOP_CLOSED";
    static constexpr std::string_view SELL_OK = "SELL_OK";
    static constexpr std::string_view QSELL_OK = "QSELL_OK";
    static constexpr std::string_view DISCARD_OK = "DISCARD_OK";
    static constexpr std::string_view USE_OK = "USE_OK";
    static constexpr std::string_view INV_REJECT = "INV_REJECT";
};

/// These are part of the sentence that answers a `CANCELBUILD`.
struct CancelWords {
    static constexpr std::string_view DONE = "Đã huỷ";
    static constexpr std::string_view IMPOSSIBLE = "Không huỷ";
    static constexpr std::string_view UNCONFIRMED = "Huỷ không";
    static constexpr std::string_view NO_WORK = "Công trình không đang xây";
};

}  // namespace Orvessa::Keepwright
