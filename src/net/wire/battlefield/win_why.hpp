// Why a battlefield was won or lost, in the words of both ends.
#pragma once

#include <string_view>

#include "net/wire/battlefield/codes.hpp"

namespace Orvessa::Keepwright {

/// As the side reads it that has won, or lost. `reason` is a `BfCodes::Reason`.
constexpr std::string_view BfWinWhy(int reason, bool isLost) {
    switch (reason) {
        case BfCodes::BY_HALL:
            return "NHÀ CHÍNH BỊ PHÁ";
        case BfCodes::BY_POINTS:
            return isLost ? "HẾT GIỜ — THUA ĐIỂM" : "HẾT GIỜ — THẮNG ĐIỂM";
        case BfCodes::BY_STRUCTURES:
            return isLost ? "HOÀ ĐIỂM — CÔNG TRÌNH CÒN ÍT HƠN"
                          : "HOÀ ĐIỂM — CÔNG TRÌNH CÒN NHIỀU HƠN";
        case BfCodes::BY_DELIVERIES:
            return isLost ? "HOÀ ĐIỂM — GIAO LƯƠNG ÍT HƠN" : "HOÀ ĐIỂM — GIAO LƯƠNG NHIỀU HƠN";
        default:
            return "HOÀ";
    }
}

}  // namespace Orvessa::Keepwright
