/*
 * Changes walls, gates and doors at once in the Town that is handed in, and gives words for the
 * player whether it worked or not. Each change looks its building up by id and makes its checks
 * first, so a refusal leaves the town as it was.
 */
#include "server/town/alterations.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "data/building_limits.hpp"
#include "data/progression.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr const char* kNoSuchWall = "Không tìm thấy ô tường này.";

TownBuilding* FindWall(Town& town, std::int64_t id) {
    // A building of another kind counts as not found, so one null check is enough for the callers.
    TownBuilding* building = town.Find(id);
    return building && building->kind == Data::BuildingID::wall ? building : nullptr;
}

}  // namespace

int WallCap(int hallLevel) {
    return Data::ZarnWallCap(hallLevel, {.fromServer = 0, .candidate = false});
}

std::string ToggleGate(Town& town, std::int64_t id) {
    TownBuilding* wall = FindWall(town, id);
    if (!wall) {
        return kNoSuchWall;
    }
    const int allowed = Data::ZarnGateCells(town.HallLevel());
    // Only making a gate is limited; undoing one works even at the limit. With 2 allowed and 2
    // standing, a third is refused.
    if (!wall->gate && std::ranges::count_if(town.buildings, &TownBuilding::gate) >= allowed) {
        return fmt::format("Nhà Chính cấp {} chỉ cho {} ô cổng.", town.HallLevel(), allowed);
    }
    wall->gate = !wall->gate;
    return wall->gate ? "Đã làm cổng." : "Đã bỏ cổng.";
}

std::string RemoveWall(Town& town, std::int64_t id, bool confirmed) {
    const TownBuilding* wall = FindWall(town, id);
    if (!wall) {
        return kNoSuchWall;
    }
    // Checked before the confirmation, so a gate is refused even when the player has confirmed.
    if (wall->gate) {
        return "Hãy bỏ cổng trước khi tháo tường.";
    }
    if (!confirmed) {
        return "Chưa xác nhận tháo tường.";
    }
    town.Remove(id);
    return "Đã tháo 1 ô tường.";
}

std::string TurnDoor(Town& town, std::int64_t id, int doorSide) {
    constexpr int kSides = 4;
    TownBuilding* building = town.Find(id);
    if (!building || building->kind == Data::BuildingID::wall || doorSide < 1 ||
        doorSide > kSides) {
        return "Không xoay được công trình này.";
    }
    building->doorSide = doorSide;
    return "Đã xoay công trình.";
}

}  // namespace Orvessa::Keepwright::Server
