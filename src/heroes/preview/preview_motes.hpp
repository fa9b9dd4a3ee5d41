// A few motes of light that drift through the preview's room and fade.
#pragma once

#include <vector>

#include "engine/render/mesh_renderer.hpp"

namespace Orvessa::Keepwright {

class PreviewMotes {
public:
    /// It fits a weapon energy's `MoteSpawner`. Beyond forty, motes are dropped.
    void RoomMote(Handle<Node> room, Vec3 at, float size, float alpha, Vec3 velocity);
    void TickMotes(float seconds, const Quat& cameraRotation);

private:
    struct Mote {
        Handle<MeshRenderer> quad;
        Vec3 velocity{0};
        float life = 1;
        float peakAlpha = 1;
        float age = 0;
    };

    std::vector<Mote> motes_;
    Ref<Material> material_;
};

}  // namespace Orvessa::Keepwright
