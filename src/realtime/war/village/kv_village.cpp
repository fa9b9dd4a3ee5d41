/*
 * Puts the models of a layout on a village's plot, scales them to their cells and switches their
 * renderers by distance from the camera. Build leaves the walls to BuildVillageWalls and fills the
 * caller's records; LodTick then goes through the list of Lods that came from there. WallMap ties
 * the numbers of walls to the pieces they hold up, so that a piece goes when its last wall does.
 * Nodes may vanish in the meantime, so handles are tested before use.
 */
#include "realtime/war/village/kv_village.hpp"

#include "engine/platform/platform_facts.hpp"
#include "launch/option.hpp"
#include "realtime/war/village/village_walls.hpp"
#include "services/quality/web_env.hpp"
#include "world3d/city/city_parts.hpp"
#include "world3d/city/kit_library.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The most detailed level that a village shows, 0 to 2. It is 1 on small devices.
constexpr NumberOption FinestLod{"-zarnkvminlod"};

}  // namespace

ZARN_KvVillage::WallCount ZARN_KvVillage::Build(Handle<Node> parent,
                                                std::span<const Data::Building> layout,
                                                const Records& records, bool withWalls) {
    for (const Data::Building& building : layout) {
        if (building.id == Data::BuildingID::wall || building.id == Data::BuildingID::obstacle) {
            continue;
        }
        const int level = std::max(building.level, 1);
        const Handle<Node> model = KitLibrary::IconModel(building.id, level, parent);
        if (model) {
            FitFoot(model, building.columns, building.rows);
            // Half the size leads from the building's first corner to its middle: x 10 with 3
            // columns gives 11.5.
            const MpPoint at =
                WarPlot::Local(static_cast<float>(building.x) + 0.5f * building.columns,
                               static_cast<float>(building.y) + 0.5f * building.rows);
            model->SetLocalPosition({at.x, 0, at.z});
            AddLod(model, building.id == Data::BuildingID::townhall, records.lods);
        }
        // A building without a model is recorded too, with a null handle, so that the entries keep
        // the order and number of the layout's buildings, walls and obstacles left out.
        if (records.buildings) {
            records.buildings->push_back({.t = model, .id = building.id, .level = level});
        }
    }
    return withWalls ? BuildVillageWalls(parent, layout, records.walls) : WallCount{};
}

// Scales all axes alike by the tighter side, so the model keeps its shape and fills at most 92% of
// its cells. A foot of 4 by 2 in a room of 3 by 3 gets min(0.75, 1.5) = 0.75.
void ZARN_KvVillage::FitFoot(Handle<Node> model, int columns, int rows) {
    constexpr float kFill = 0.92f;
    // Keeps the divisions below from a size of zero.
    constexpr float kLeastSize = 0.01f;
    // Measured within the model, whose plot may be turned.
    const Vec3 size = glm::max(LocalBounds(model).Size() * model->LocalScale(), kLeastSize);
    const Vec2 room = Vec2(std::max(columns, 1), std::max(rows, 1)) * (CELL * kFill);
    model->SetLocalScale(model->LocalScale() * std::min(room.x / size.x, room.y / size.z));
}

void ZARN_KvVillage::AddLod(Handle<Node> building, bool hall, std::vector<Lod>& lods) {
    Lod lod{.t = building, .hall = hall};
    for (const auto& renderer : building->GetAllInTree<Renderer>(Inactive::Include)) {
        const std::string& name = renderer->GetNode()->Name();
        (IsLod(name, 1) ? lod.r1 : IsLod(name, 2) ? lod.r2 : lod.r0).push_back(renderer);
    }
    // The order matters: r2 falls back on r1 once r1 has been filled itself, so a model with
    // nothing but r0 shows it at all three levels.
    lod.r1 = lod.r1.empty() ? lod.r0 : lod.r1;
    lod.r2 = lod.r2.empty() ? lod.r1 : lod.r2;
    lod.Set(2);
    lods.push_back(std::move(lod));
}

// Touches the renderers only when the level changes. All lists are switched off before one is
// switched on, because levels may share renderers, and a later list would otherwise put out what
// has just been shown. A level out of range leaves everything off.
void ZARN_KvVillage::Lod::Set(int level) {
    if (std::exchange(cur, level) == level) {
        return;
    }
    const auto enable = [](const std::vector<Handle<Renderer>>& renderers, bool enabled) {
        for (const Handle<Renderer>& renderer : renderers) {
            if (renderer) {
                renderer->SetEnabled(enabled);
            }
        }
    };
    const std::vector<Handle<Renderer>>* const levels[] = {&r0, &r1, &r2};
    for (const auto* renderers : levels) {
        enable(*renderers, false);
    }
    if (InRange(level, levels)) {
        enable(*levels[level], true);
    }
}

// Dividing by the unit gives metres whatever the scale: 90 away with a unit of 2 is 45 m, so level
// 0, which becomes 1 on a small device. A higher level is coarser, hence the maximum with the
// finest one allowed. Halls are hidden much later than the rest.
void ZARN_KvVillage::LodTick(std::vector<Lod>& lods, Vec3 camera, float unit) {
    constexpr float kNear = 70;
    constexpr float kMiddle = 160;
    constexpr float kFar = 320;
    constexpr float kFarOfHall = 5000;
    const bool small = Platform().IsMobile() || ZARN_WebEnv::Touch();
    const float finestAsked = FinestLod.Or(small ? 1.0f : 0.0f);
    const int finest = Clamp(RoundToInt(finestAsked), 0, 2);
    for (Lod& lod : lods) {
        if (!lod.t) {
            continue;
        }
        const float metres = glm::distance(lod.t->Position(), camera) / std::max(unit, 0.0001f);
        if (metres >= (lod.hall ? kFarOfHall : kFar)) {
            lod.Set(Lod::kHidden);
        } else {
            lod.Set(std::max(finest, metres < kNear ? 0 : metres < kMiddle ? 1 : 2));
        }
    }
}

// A wall may hold several pieces and a gate may rest on several walls, so refs counts the walls
// under each piece. Null pieces add no entry, so a list made here is never empty; Standing relies
// on that when it takes the front.
void ZARN_KvVillage::WallMap::Add(int wall, Handle<Node> piece) {
    if (piece) {
        byIdx[wall].push_back(piece);
        ++refs[piece];
    }
}

// Takes the wall out of the map, so that a second fall finds nothing and lowers no count twice. A
// gate on three walls stays through two falls and is hidden by the third. The place is that of the
// last piece that still exists, or nothing.
std::optional<Vec3> ZARN_KvVillage::WallMap::Fall(int wall) {
    const auto fallen = byIdx.extract(wall);
    std::optional<Vec3> place;
    if (!fallen) {
        return place;
    }
    for (const Handle<Node>& piece : fallen.mapped()) {
        if (piece) {
            place = piece->Position();
            piece->SetActive(--refs[piece] > 0);
        }
    }
    return place;
}

// Gives a place for each wall and not for each piece: a gate on three standing walls is there
// three times.
std::vector<Vec3> ZARN_KvVillage::WallMap::Standing() const {
    std::vector<Vec3> places;
    for (const auto& [wall, pieces] : byIdx) {
        if (pieces.front()) {
            places.push_back(pieces.front()->Position());
        }
    }
    return places;
}

}  // namespace Orvessa::Keepwright
