// Shows where a building that grows with its next level would stand, and what is in its way.
#pragma once

#include <span>
#include <string>
#include <vector>

#include "base/building/building.hpp"
#include "base/grid/build_grid.hpp"
#include "engine/render/mesh_renderer.hpp"

namespace Orvessa::Keepwright {

/// The cells and the outline of a footprint, drawn on the grid. Free cells lie under the buildings;
/// blocked cells and the outline over them.
class FootOverlay {
public:
    /// Refills both meshes and shows them.
    void Build(const BuildGrid& grid, const Footprint& footprint, std::span<const Int2> blocked,
               bool fits);
    void Hide();

private:
    Handle<MeshRenderer> mr;
    Handle<MeshRenderer> mrOver;
};

/// The preview is up while the selected building's options or its upgrade panel are open.
class ZARN_FootPreview : public Component {
public:
    struct Fit {
        bool fits = false;
        std::vector<Handle<Building>> hit{};  ///< the confirmed buildings in the way
        std::vector<Int2> cells{};            ///< the cells that they take
    };

    static inline bool showing = false;
    // Of the overlay that was last built.
    static inline bool fits = false;
    static inline int blockedCells = 0;
    static inline int blockers = 0;

    /// Makes the one instance, which outlives scenes.
    static void Boot();
    /// The next level's columns and rows; zero without one.
    static Int2 NextSize(Handle<Building> building);
    /// Tests that size at the building's present cell.
    static Fit Fits(Handle<Building> building, Int2 size);
    /// Whether a building of the town can have its next level where it stands.
    static bool HasRoom(std::int64_t databaseID);
    /// The same for the upgrade summary; empty for a building that does not grow.
    static std::string ChecklistLine(std::int64_t databaseID);

private:
    void Update() override;
    void Hide();
    void Blink(std::vector<Handle<Building>> buildings);

    static inline Handle<ZARN_FootPreview> _i;

    FootOverlay overlay_;
    std::string sig;  ///< what the overlay was built for
    std::vector<Handle<Building>> blinking;
};

}  // namespace Orvessa::Keepwright
