/*
 * Turns a base's index in its list into a point on the map, and the sizes of both sides into the
 * map's height. Small fixed offsets, repeating after twenty bases, break up the two lanes.
 */
#include "features/guildwar/map_slots.hpp"

#include <algorithm>
#include <array>

namespace Orvessa::Keepwright {
namespace {

constexpr float kStep = 70;  ///< from one base down to the next
constexpr float kFirst = 110;
constexpr std::array<float, 2> kLanes{170, 410};

// So that no row looks ruled.
constexpr std::array<float, 20> JIT{0, 18,  -12, 10, -20, 6,   14, -8,  22, -16,
                                    4, -22, 12,  -6, 20,  -14, 8,  -18, 16, -10};
constexpr std::array<float, 20> JY{0, 8,  -6, 10, -4, 6, -10, 4, 8, -8,
                                   2, 10, -6, 6,  -2, 8, -8,  4, 6, -4};

}  // namespace

// Index 3 gives x = 410 + 10 = 420 and y = 110 + 10 + 210 = 330; on the enemy's side x becomes
// 1200 - 420 = 780.
Vec2 SlotPos(int index, bool enemySide) {
    const std::size_t place = static_cast<std::size_t>(index) % JIT.size();
    const float x = kLanes.at(place % 2) + JIT.at(place);
    const float y = kFirst + JY.at(place) + kStep * static_cast<float>(index);
    return {enemySide ? MAP_W - x : x, y};
}

float MapHeight(int allies, int enemies) {
    constexpr float kEnds = 230;
    return kStep * static_cast<float>(std::max({allies - 1, enemies - 1, 0})) + kEnds;
}

}  // namespace Orvessa::Keepwright
