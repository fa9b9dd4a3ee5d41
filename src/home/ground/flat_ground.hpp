// What the home's and the battle's flat grounds have in common.
#pragma once

#include "base/building/building.hpp"
#include "engine/render/assets/material.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "home/ground/ground_mask.hpp"

namespace Orvessa::Keepwright {

/// After the camera has moved, and before the 3D world is built from the props.
inline constexpr int kGroundExecutionOrder = 50;

std::vector<Plot> PlotsOf(const std::vector<Handle<Building>>& buildings);
/// A repeating ground texture by its name; null when it is missing.
Ref<Texture> GroundTexture(std::string_view name);

/// One large quad with a ground shader, under a root of its own. While it lasts it can keep the
/// template's sprites switched off; all of it goes when it is destroyed.
class FlatGround {
public:
    struct Plan {
        std::string prefix;  ///< of the nodes' names
        std::string shader;
        CellLayout cells;
        int gridCells = 0;    ///< the side of the grid that it is centred on
        int marginCells = 0;  ///< added to that side
    };

    explicit FlatGround(const Plan& plan);
    ~FlatGround();
    FlatGround(const FlatGround&) = delete;
    FlatGround& operator=(const FlatGround&) = delete;

    void Show(const GroundMask& mask) const;
    /// Switches off the enabled sprites that the test picks.
    void HideLegacy(bool (*isLegacy)(const SpriteRenderer&));

    const Handle<Node> root;
    const Handle<Node> quad;
    const Ref<Material> material;

private:
    std::vector<Handle<SpriteRenderer>> hidden_;
};

// ---- The vignette, and the dark band behind the top of the interface

struct ScreenShades {
    std::string_view prefix;  ///< of the nodes' names
    float vignette = 0;       ///< opacity
    float band = 0;           ///< opacity
    float bandHeight = 0;     ///< a share of the screen's
};

void AddScreenShades(Handle<Node> parent, const ScreenShades& shades);

}  // namespace Orvessa::Keepwright
