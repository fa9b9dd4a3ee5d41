#pragma once

#include "engine/particles/particle_system.hpp"
#include "engine/render/camera.hpp"

namespace Orvessa::Keepwright {

/// Keeps the cinematic look on whichever camera is the main one, and motes of light drifting
/// through the view.
class ZARN_QJDriver : public Component {
private:
    void OnCreated() override { MakeMotes(); }
    void LateUpdate() override;
    void MakeMotes();
    void FitMotesTo(const Camera& camera);

    Handle<ParticleSystem> motes;
};

}  // namespace Orvessa::Keepwright
