// What the player reads of the sides of his village, and of the ways to defend it.
#pragma once

#include <array>

namespace Orvessa::Keepwright {

/// By `Data::TownSide`.
inline constexpr std::array SIDE = {"phía Nam", "phía Bắc", "phía Tây", "phía Đông"};

// By `BanditTactic`.
inline constexpr std::array TACTIC_NAME = {"ĐÓN ĐẦU BÌA RỪNG", "THỦ QUANH SẢNH CHÍNH"};
inline constexpr std::array TACTIC_DESC = {
    "Nhân vật và quân ra chặn ngay từ xa. Nhân vật lập công nhiều hơn, nhưng làng nhỏ dễ để lọt "
    "địch.",
    "Giữ quân gần nhà, đợi địch tiến vào. Làng nhỏ thủ chắc hơn; làng rộng dễ bị phá ở rìa."};

}  // namespace Orvessa::Keepwright
