// Lets small effects that differ only in their picture share a draw, however they are interleaved.
#pragma once

#include <unordered_map>

#include "engine/render/assets/material.hpp"
#include "engine/render/record/texture_page.hpp"

namespace Orvessa {

/// Quads and triangles with a material that was admitted, or the default sprite one, are drawn
/// from one texture of copies. Meshes keep their own.
class EffectPage {
public:
    static EffectPage& Shared();

    /// For a material that is kept for good. Neither it nor its main texture may change from now
    /// on, and its shader must use the texture coordinates only to read that texture, untiled.
    /// One whose texture is large, repeats or has mipmaps is left as it is.
    void Admit(const Material& material);

    /// Points the vertices at the page, and returns the material to draw them with from there.
    /// Null, and nothing changed, when that could change a pixel.
    /// `picture` is what replaces the material's main texture, if anything does.
    const Ref<Material>* Redirect(const Material& material, const Texture* picture,
                                  std::span<Vertex> vertices) const;

private:
    struct Admitted {
        InstanceId picture{};
        int standIn = 0;  ///< in `standIns_`
    };

    EffectPage();
    /// False when the picture stays by itself.
    bool Place(const Texture& picture);
    int StandInFor(const Material& material);

    TexturePage page_;
    std::unordered_map<InstanceId, Rect> places_;
    std::unordered_map<InstanceId, Admitted> materials_;
    std::vector<Ref<Material>> standIns_;  ///< one for all materials that are alike but for picture
};

}  // namespace Orvessa
