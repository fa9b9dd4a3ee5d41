/*
 * Collects the scattered 2D ground sprites and gives each a position in cells of the build grid.
 * FindGroundProps derives a world-to-cell matrix from the grid, walks the sprites of the scene,
 * inactive ones included, and keeps those whose node name and state qualify. The list is built
 * anew on each call.
 */
#include "world3d/city/ground_props.hpp"

#include "base/home/ui_main.hpp"
#include "engine/scene/registry.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::string_view kHomePrefix = "~HS_";
constexpr std::string_view kBattlePrefix = "~VS_";

// Positions are rounded to hundredths first, so x = 1.231 and x = 1.234 both count as 123 and give
// one key.
std::uint64_t KeyOf(const Node& node) {
    const auto hundredths = [](float value) {
        return static_cast<std::uint64_t>(RoundToInt(value * 100));
    };
    const Vec3 at = node.Position();
    return hundredths(at.x) * 73856093 ^ hundredths(at.y) * 19349663 ^
           std::hash<std::string>()(node.Name()) * 83492791;
}

}  // namespace

std::optional<std::vector<GroundProp>> FindGroundProps() {
    if (!UI_Main::instanse || !UI_Main::instanse->_grid) {
        return std::nullopt;
    }
    const BuildGrid& grid = *UI_Main::instanse->_grid;
    const Vec2 origin = grid.CellToWorld(0, 0);
    const glm::mat2 steps(Vec2(grid.CellToWorld(1, 0)) - origin,
                          Vec2(grid.CellToWorld(0, 1)) - origin);
    if (std::abs(glm::determinant(steps)) < 1e-6f) {
        return std::nullopt;
    }

    // With steps of (1, 0.5) and (-1, 0.5), a world offset of (0, 1) becomes cell (1, 1). Points
    // between cells give fractions.
    const glm::mat2 toCells = glm::inverse(steps);
    std::vector<GroundProp> props;
    for (const Handle<SpriteRenderer>& sprite : FindAll<SpriteRenderer>(Inactive::Include)) {
        const Node& node = *sprite->GetNode();
        const bool atHome = node.Name().starts_with(kHomePrefix);
        const bool counts = atHome || (node.Name().starts_with(kBattlePrefix) && sprite->Enabled());
        if (counts && node.ActiveInHierarchy()) {
            // Both prefixes are four characters long, so one length cuts either: "~HS_tree" and
            // "~VS_tree" both give "tree".
            props.push_back({.sprite = sprite,
                             .kind = node.Name().substr(kHomePrefix.size()),
                             .atHome = atHome,
                             .cell = toCells * (Vec2(node.Position()) - origin),
                             .key = KeyOf(node)});
        }
    }
    return props;
}

}  // namespace Orvessa::Keepwright
