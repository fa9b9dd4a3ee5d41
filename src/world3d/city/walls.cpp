#include "world3d/city/walls.hpp"

#include "launch/option.hpp"
#include "world3d/city/city_parts.hpp"
#include "world3d/city/kit_library.hpp"
#include "world3d/city/palisade.hpp"
#include "world3d/city/planar_shadow.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Builds walls of the kit's pieces; otherwise they are palisades.
constexpr OnWhenOne UsesWallKit{"-zarnw3dwallkit", true};

void TintByLevel(Handle<Node> piece, int level) {
    constexpr Color kOldPalisade{0.86f, 0.82f, 0.78f};
    const std::string asset = KitLibrary::WallAsset(level);
    if (!AssetTable::IsTierKit(asset)) {
        const bool outgrown = asset == "W_PALISADE" && level > 3;
        ApplyTint(piece, outgrown ? kOldPalisade : AssetTable::WallTint(level));
    }
}

std::vector<WallRun> StandingRuns(const City& city, const std::vector<bool>& stands) {
    const CellMask all = WallMask(city);
    std::vector<WallRun> runs;
    for (int i = 0; i < Count(city.wallCells); ++i) {
        if (stands[i] && !city.wallCells[i].gate) {
            runs.push_back(WallRun::Through(city.wallCells[i].cell, all));
        }
    }
    return runs;
}

}  // namespace

void CityWalls::BuildWalls(City& city) {
    std::vector<bool> stands;
    for (const WallCell& wall : city.wallCells) {
        stands.push_back(BattleHealth(wall.simIndex) > 0);
    }
    if (stands == wallSig) {
        return;
    }
    const bool first = !std::exchange(wallSig, stands);
    rubble_.Lay(city, wallGo);

    Remove(wallGo);
    wallGo = AddCityNode("~W3D_PALISADE", city.cityRoot);
    const std::vector<WallRun> standing = StandingRuns(city, stands);
    city.counts.StatWallCells = Count(standing);
    if (!UsesWallKit() || !BuildWallsKit(city, standing)) {
        const int triangles = BuildPalisade(city, standing);
        city.counts.StatTris += first ? triangles : 0;
    }
    if (!first) {
        // Left to the next scan, the shadow of the whole wall would blink.
        ZARN_W3DShadow::Examine(wallGo);
    }
}

bool CityWalls::BuildWallsKit(const City& city, std::span<const WallRun> standing) const {
    // Every level falls back on this one, so no later piece can fail.
    if (!KitLibrary::Src("W_PALISADE", false)) {
        return false;
    }
    for (const WallRun& run : standing) {
        const int level = city.LevelAt(run.cell);
        for (const Handle<Node>& piece : AddWallPieces(city, wallGo, run, level)) {
            TintByLevel(piece, level);
        }
    }
    return true;
}

int CityWalls::BuildPalisade(const City& city, std::span<const WallRun> standing) const {
    const Ref<Material> material = LitMaterial("W3D_PALISADE", "");
    material->SetMainTexture(BarkTex());
    return wallGo->Add<MeshRenderer>(PalisadeMesh(city, standing), material)->mesh->TriangleCount();
}

}  // namespace Orvessa::Keepwright
