// The cells and the outline of a footprint, drawn on the grid.
#pragma once

#include <span>

#include "base/grid/build_grid.hpp"
#include "engine/render/mesh_renderer.hpp"

namespace Orvessa::Keepwright {

/// Free cells lie under the buildings; blocked cells and the outline over them.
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

}  // namespace Orvessa::Keepwright
