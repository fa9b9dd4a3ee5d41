// A shadow map on the device. Each camera with shadows draws one anew, just before its picture.
#pragma once

#include "engine/render/gl/object.hpp"

namespace Orvessa::Gl {

class ShadowMap {
public:
    /// The last that every device offers; those of materials count up from 0.
    static constexpr int kTextureUnit = 15;

    explicit ShadowMap(int side) : side_(side) {}

    /// Directs drawing into it, and makes it the one that shaders read.
    void BindAsTarget();

private:
    void Allocate();

    Object depth_;
    Object framebuffer_;
    int side_;
};

}  // namespace Orvessa::Gl
