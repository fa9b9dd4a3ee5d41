/*
 * Lays out sample buildings at three levels so that their models can be compared. PlaceLvProof
 * reads the levels and chooses the layout: at home a table with a row for each entry of LV_ROWS
 * and a column for each level, in battle a house and a granary for each level. Buildings are
 * dressed and tracked through AddProofSite, while walls are only entered into the city's wall
 * cells and levels.
 */
#include "world3d/city/level_proof.hpp"

#include <fmt/ranges.h>

#include "core/log.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "launch/option.hpp"
#include "world3d/city/dressing.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

/// "1,4,8": the levels that are laid out.
constexpr TextOption LaidOutLevels{"-zarnlvtiers"};

using Map = AssetTable::Map;
using Levels = std::array<int, 3>;

constexpr Levels kDefaultLevels{1, 4, 8};
constexpr float kProofFill = 1.2f;

// All three levels must parse, or the defaults replace the whole set: "2,5,9" is used, but "2,5"
// gives 1, 4 and 8.
Levels ProofLevels() {
    const std::vector<std::string> items = Strings::Split(LaidOutLevels(), ',');
    Levels levels{};
    for (int i = 0; i < Count(levels); ++i) {
        const std::optional<int> level = InRange(i, items) ? Parse::Int(items[i]) : std::nullopt;
        if (!level) {
            return kDefaultLevels;
        }
        levels[i] = *level;
    }
    return levels;
}

Map RowOf(std::string_view type) {
    const auto rows = AssetTable::MAP();
    const auto row = std::ranges::find(rows, type, &Map::type);
    // A type without a row in the table is still shown, as a house built of modules.
    return row != rows.end()
               ? *row
               : Map{.type = type, .asset = AssetTable::kKitHouse, .fill = kProofFill};
}

void AddProofSite(City& city, const Map& row, Site site) {
    site.type = row.type;
    site.asset = row.asset;
    site.decor = true;
    // The door is set before dressing, because Dress is handed the finished site. Only a site that
    // got a model is tracked.
    city.grid.SetDoor(site);
    site.go = ZARN_W3DCity::Dress(city, row, site);
    if (site.go) {
        city.Track(site);
    }
}

/// Seven cells with a gate in the middle.
void ProofWall(City& city, Int2 corner, int level) {
    for (int i = 0; i < 7; ++i) {
        // For a corner at x = 6 the wall covers x = 5 to 11 with the gate at 8. The next column's
        // wall begins at 13, so one free cell keeps the two apart.
        const Int2 cell = corner + Int2(i - 1, 1);
        city.wallCells.push_back({.cell = cell, .gate = i == 3});
        city.wallLv[cell] = level;
    }
}

void PlaceAtHome(City& city, const Levels& levels) {
    // The town's own walls are dropped, so that only the proof's cells remain to be built.
    city.wallCells.clear();
    city.wallLv.clear();
    for (int row = 0; row < Count(LV_ROWS); ++row) {
        for (int column = 0; column < Count(levels); ++column) {
            const Int2 corner(LvColX(column), LvRowY(row));
            const int level = levels[column];
            if (LV_ROWS[row] == "WALL_GATE") {
                ProofWall(city, corner, level);
                continue;
            }
            const int side = LV_ROWS[row] == "HALL" ? 4 : 3;
            AddProofSite(city, RowOf(LV_ROWS[row]),
                         {.foot = {corner.x, corner.y, side, side},
                          .rotSide = 0,
                          .tier = AssetTable::Tier(level),
                          .level = level});
        }
    }
    // The text repeats the formulas of LvRowY and LvColX by hand, so a change to either has to be
    // made here too.
    Log::Info("[W3DCITY] LV proof: {} | hang y = 1 + 6i, cot x = 6 / 14 / 22",
              fmt::join(LV_ROWS, ", "));
}

void PlaceInBattle(City& city, const Levels& levels) {
    for (int column = 0; column < Count(levels); ++column) {
        // Columns begin at x = 4, 11 and 18, which leaves three free cells between houses four
        // cells wide.
        const int x = 7 * column + 4;
        const int level = levels[column];
        AddProofSite(city, {.type = "HOUSE", .asset = AssetTable::kKitHouse, .fill = kProofFill},
                     {.foot = {x, -10, 4, 3}, .tier = level, .level = level});
        AddProofSite(city, {.type = "GRANARY", .asset = "W_GRANARY", .fill = kProofFill},
                     {.foot = {x, -4, 3, 3}, .tier = level, .level = level});
    }
    Log::Info("[W3DCITY] LV proof: da dat nha va kho luong");
}

}  // namespace

void PlaceLvProof(City& city) {
    if (city.Home) {
        PlaceAtHome(city, ProofLevels());
    } else {
        PlaceInBattle(city, ProofLevels());
    }
}

}  // namespace Orvessa::Keepwright
