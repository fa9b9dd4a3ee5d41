/*
 * Loads the map of the war once for the realm and derives from it the grid on which generals walk.
 * All who ask share the same constant land, so nobody may change it for one room.
 */
#include "server/war/land.hpp"

#include <stdexcept>

#include <fmt/format.h>

#include "core/files.hpp"
#include "core/numbers.hpp"
#include "sim/war_map/war_field.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

ZarnMpGrid GridOf(const WarMap& map) {
    ZarnMpGrid grid;
    // The grid is square and measured by SizeX, rounded up. With cells of 2 and a SizeX of 100.5,
    // N is 51; the last centre lies at 101, beyond the edge, and is blocked below.
    grid.N = CeilToInt(map.SizeX / grid.Cell);
    grid.B.resize(static_cast<std::size_t>(grid.N) * grid.N);
    for (int ix = 0; ix < grid.N; ++ix) {
        for (int iz = 0; iz < grid.N; ++iz) {
            const float x = grid.Cell * (static_cast<float>(ix) + 0.5f);
            const float z = grid.Cell * (static_cast<float>(iz) + 0.5f);
            // A cell is judged by its centre. The edges are tested first, so Deep is not asked
            // about points past them.
            grid.B[static_cast<std::size_t>(ix) * grid.N + iz] =
                x > map.SizeX || z > map.SizeZ || map.Deep(x, z);
        }
    }
    grid.CX = map.SizeX / 2;
    grid.CZ = map.SizeZ / 2;
    // Each general has a home of its own; these are only where it stands before its first tick.
    for (std::size_t plot = 0; plot < map.Plots.size(); ++plot) {
        grid.SX.at(map.PlotTeam[plot]) = map.Plots[plot].x;
        grid.SZ.at(map.PlotTeam[plot]) = map.Plots[plot].z;
    }
    return grid;
}

}  // namespace

std::shared_ptr<const WarLand> WarLandOf(Realm& realm) {
    // A reference to the realm's own slot: the assignment below is what later calls find. If
    // loading throws, the slot stays empty and the next call tries again.
    auto& land = realm.State<std::shared_ptr<const WarLand>>();
    if (!land) {
        const std::filesystem::path file = std::filesystem::path(realm.options.tables) /
                                           fmt::format("kv_map_{}.bytes", kPlayedWarMap);
        const std::optional<Bytes> bytes = Files::Read(file);
        std::optional<WarMap> map = bytes ? ReadWarMap(*bytes) : std::nullopt;
        if (!map) {
            throw std::runtime_error("no war map in " + file.string());
        }
        // The grid has to be made before the map is moved away in the next statement.
        ZarnMpGrid grid = GridOf(*map);
        land = std::make_shared<WarLand>(WarLand{std::move(*map), std::move(grid)});
    }
    return land;
}

}  // namespace Orvessa::Keepwright::Server
