// What the city keeps of each building that stands in it.
#pragma once

#include <array>
#include <string>

#include "base/building/building.hpp"
#include "engine/math/rect.hpp"
#include "engine/render/renderer.hpp"

namespace Orvessa::Keepwright {

/// A block of whole cells.
struct CellRect {
    int xMin = 0;
    int yMin = 0;
    int width = 1;
    int height = 1;

    /// Where the building stands now; at least one cell each way.
    static CellRect Of(const Building& building);

    Int2 Min() const { return {xMin, yMin}; }
    /// The first cell beyond it.
    Int2 Max() const { return {xMin + width, yMin + height}; }
    Rect Area() const { return Rect::Between(Min(), Max()); }
    Vec2 Center() const { return Area().Center(); }
    int LongSide() const { return std::max(width, height); }
    int ShortSide() const { return std::min(width, height); }
    bool Contains(Int2 cell) const { return Area().Contains(cell); }
    CellRect Grown(int cells) const {
        return {xMin - cells, yMin - cells, width + 2 * cells, height + 2 * cells};
    }

    /// Whether the test holds for some cell of it.
    bool AnyCell(std::predicate<Int2> auto test) const {
        for (int x = xMin; x < xMin + width; ++x) {
            for (int y = yMin; y < yMin + height; ++y) {
                if (test(Int2(x, y))) {
                    return true;
                }
            }
        }
        return false;
    }
};

/// Lets cells be the keys of sets and maps.
struct CellOrder {
    bool operator()(Int2 a, Int2 b) const { return std::pair(a.x, a.y) < std::pair(b.x, b.y); }
};

/// One 3D building, gate or decor house. Points are in cells.
struct Site {
    /// False only in a battle or its replay, once its building has fallen.
    bool Alive() const { return Hp01() > 0; }
    float Hp01() const;

    std::string type{};   ///< the model family: "HALL", "HOUSE", "GATE"...
    std::string asset{};  ///< without a stage
    int simIndex = -1;    ///< among the battle's buildings
    bool decor = false;   ///< nobody owns it
    CellRect foot{};
    Vec2 door{0.0f};
    Vec2 doorOut{0.0f};  ///< a step outside the door
    int doorSide = 0;    ///< the edge: 0 lower, 1 left, 2 upper, 3 right
    int rotSide = -1;    ///< the side that the player chose; -1 leaves it to the city
    int tier = 1;
    int level = 1;
    bool building = false;  ///< under construction
    Handle<Node> go{};      ///< the model's root, which stands at the city's origin
    Handle<Building> bld{};
};

/// The side, 0 to 3, to which the player has turned the building's door; -1 for none.
int ChosenDoorSide(const Building& building);

/// The health of a building of the battle or replay on show, 0..1; 1 when there is no such
/// building.
float BattleHealth(int simIndex);

enum class DamageState { NORMAL, DAMAGED, DESTROYED };

/// A site's model, and what has happened to it.
struct Live {
    static constexpr int kLodCount = 3;

    Site s;
    Handle<Node> go;
    std::array<std::vector<Handle<Node>>, kLodCount>
        lods{};  ///< the meshes of each level of detail
    DamageState state = DamageState::NORMAL;
    std::vector<Handle<Renderer>> rends{};
    Color mark{1, 1, 1, 1};  ///< as shown
    Vec3 baseScale{1.0f};
    Quat baseRot{};
};

}  // namespace Orvessa::Keepwright
