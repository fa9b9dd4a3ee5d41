// The ten floors of the tower, as the panel describes them.
#pragma once

#include <array>

namespace Orvessa::Keepwright {

struct Floor {
    const char* name;
    const char* mobs;
    const char* need;         ///< the hero that it is meant for
    const char* ironLevel;    ///< of the refined iron that drops
    const char* gearColours;  ///< of the gear that drops
};

inline constexpr std::array<Floor, 10> FLOORS{{
    {"Thảo Nguyên Xuân", "Thỏ rừng · Nai sao", "Tướng mới", "1", "Trắng"},
    {"Rừng Thu", "Heo rừng", "Cấp tướng 8", "1", "Trắng"},
    {"Tùng Lâm Nguyệt", "Bầy sói", "Cấp tướng 12", "2", "Trắng"},
    {"Hổ Khiếu Nhai", "Mãnh hổ", "3 món đồ tím", "2", "Trắng / Xanh"},
    {"Trại Sơn Tặc", "Sơn tặc · Lính đao", "4 món đồ tím", "3", "Trắng / Xanh"},
    {"Diễn Võ Trường", "Lính đao · Cung thủ", "5 món đồ tím", "3", "Trắng / Xanh"},
    {"Thiết Môn Quan", "Khiên binh · Nỏ thủ", "6 món tím, 1 món vàng", "4", "Xanh / Tím"},
    {"Dạ Cung", "Kỵ binh · Thích khách", "2 món đồ vàng", "4", "Xanh / Tím"},
    {"Huyền Đạo Điện", "Thương binh · Thuật sĩ · Y sư", "4 món đồ vàng", "5", "Xanh / Tím"},
    {"Đỉnh Tháp", "BOSS Đại Tướng", "Mạnh nhất server", "5–6", "Xanh / Tím / VÀNG (rất hiếm)"},
}};

}  // namespace Orvessa::Keepwright
