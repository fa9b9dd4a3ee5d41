#pragma once

#include "engine/render/mesh_renderer.hpp"

namespace Orvessa::Keepwright {

/// Blue and red rings on the 3D ground, under the units of the two sides.
class TeamRings {
public:
    /// A unit of the 2D view that has no 3D figure.
    struct Mark {
        Handle<Node> unit;
        int side = 0;
        float radius = 0;
    };

    /// Replaces the unit's earlier mark.
    void Track(const Mark& mark);
    /// Once a frame. The rings fade in as `farness` rises from 0 to 1. Gives their number.
    int Show(Handle<Node> parent, float farness, float unitScale);

private:
    void Place(Handle<Node> parent, Vec3 at, int side, float radius);

    std::vector<Mark> marks;
    std::vector<Handle<MeshRenderer>> pool;
    int used = 0;
    float alpha_ = 0;
    Ref<Material> ringMat;
    Ref<Mesh> ringMesh;
};

}  // namespace Orvessa::Keepwright
