// The death of a unit that has a 3D hero's figure.
#pragma once

#include "engine/render/mesh_renderer.hpp"

namespace Orvessa::Keepwright {

/// As a component it is the poorer of two deaths: the figure's last picture topples and fades.
class ZARN_Death3D : public Component {
public:
    static constexpr float FALL = 0.45f;
    static constexpr float HOLD = 1.1f;
    static constexpr float FADE = 1.3f;
    static inline int Spawned = 0;  ///< deaths of both kinds

    /// Makes a `HeroCorpse`, or else the falling picture. False when the caller has to show the
    /// death itself.
    static bool TrySpawn(Handle<Node> unit);

    explicit ZARN_Death3D(Handle<MeshRenderer> still);

private:
    void Update() override;

    Handle<MeshRenderer> still_;
    Vec3 start_;
    Quat upright_;
    Vec3 pivot_;
    float side_;  ///< 1 or -1
    float age_ = 0;
};

}  // namespace Orvessa::Keepwright
