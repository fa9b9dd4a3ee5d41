// The glow of an enhanced weapon: one more material on each of a model's weapon meshes.
#pragma once

#include "engine/render/mesh_renderer.hpp"
#include "heroes/plus/plus_tier.hpp"

namespace Orvessa::Keepwright {

class BladeAura {
public:
    explicit BladeAura(Handle<Node> model) : model_(model) {}

    /// Puts it on the weapons that show and takes it off the others; or off all.
    void PlusAuraAttach(bool on);
    /// `pulse` is 1 in a full swing.
    void Show(const PlusLook& look, float pulse) const;

private:
    /// Tells the shader which way the blade runs.
    void BladeAxis(const MeshRenderer& weapon) const;

    Handle<Node> model_;
    Ref<Material> material_;  ///< null until it is first needed
};

}  // namespace Orvessa::Keepwright
