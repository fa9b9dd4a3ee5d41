/*
 * Looks up a town building's fixed name in a small table; a kind that has no row gives an empty
 * view.
 */
#include "data/building_names.hpp"

#include <algorithm>
#include <iterator>
#include <utility>

namespace Orvessa::Keepwright::Data {

std::string_view ZarnBuildingName(BuildingID kind) {
    using enum BuildingID;
    constexpr std::pair<BuildingID, std::string_view> kNames[] = {{laboratory, "Binh Pháp Viện"},
                                                                  {voduong, "Võ Đường"},
                                                                  {tangkinh, "Tàng Kinh Các"},
                                                                  {donthu, "Đồn Thủ"},
                                                                  {cho, "Chợ"}};
    const auto* named =
        std::ranges::find(kNames, kind, &std::pair<BuildingID, std::string_view>::first);
    // The view points at a string literal, so it stays valid after the local table is gone.
    return named != std::end(kNames) ? named->second : "";
}

}  // namespace Orvessa::Keepwright::Data
