#pragma once

#include <functional>

#include "content/generator/kit/mesh/bitmap.hpp"
#include "content/generator/kit/mesh/mesh.hpp"

// Pictures of models, drawn without a graphics device and the same every time.

namespace Orvessa::Keepwright::Content::Models {

/// Where the camera looks, in degrees. As it stands, this is the town view.
struct CameraAngle {
    float pitch = 30;
    float yaw = 45;
};

/// What a model stands on (the plane y = 0). As it stands, it is clear but for the shadow.
struct Ground {
    /// Colour and opacity at a point (x, z).
    std::function<glm::vec4(glm::vec2)> paint;
    float reach = 0;  ///< how far along x and z the paint goes
};

/// A picture of a model, and where in it the model's origin lies.
struct Photo {
    Bitmap bitmap;
    glm::vec2 pivot;  ///< 0..1 from the bottom left
};

/// A fixed window on a model, for pictures that are cropped or must line up with each other.
struct Window {
    glm::ivec2 size{0};
    float pixelsPerUnit = 1;
    glm::vec2 pivot{0.5f};  ///< where the model's origin lies, 0..1 from the bottom left
};

/// What shows in the window, without ground or shadow.
Bitmap RenderWindow(const Mesh& mesh, const Window& window, const CameraAngle& angle = {});

/// A sprite just large enough for the model, its ground and its shadow.
Photo RenderSprite(const Mesh& mesh, float pixelsPerUnit, const Ground& ground = {},
                   const CameraAngle& angle = {});

/// A square picture that the model fills, without ground or shadow.
Bitmap RenderIcon(const Mesh& mesh, int size, const CameraAngle& angle = {});

}  // namespace Orvessa::Keepwright::Content::Models
