// The props of the home's ground.
#pragma once

#include "home/ground/prop_scatter.hpp"

namespace Orvessa::Keepwright {

/// Trees, bushes and rocks are nodes named "~HS_" and their kind. What lies flat is two meshes: one
/// around the grid, and one inside it.
class HomeProps {
public:
    HomeProps(Handle<Node> root, const CellLayout& cells);

    /// Takes away what the town covers, and brings back what it no longer does.
    void RebuildInner(const std::vector<Plot>& plots, const GroundMask& mask);

    int tallProps = 0;
    int flatRing = 0;
    int flatInner = 0;

private:
    void Plant(Handle<Node> root, const PropAtlas& atlas, const CellLayout& cells);
    void Mark(Handle<Node> root, const CellLayout& cells);

    std::vector<Prop> innerCand;
    Ref<Mesh> innerMesh;  ///< none without an atlas
};

}  // namespace Orvessa::Keepwright
