// How a shader pass blends, tests and culls.
#pragma once

#include <optional>

#include "engine/render/properties.hpp"

namespace Orvessa {

// The numbers of these enumerations are the values that material properties give them by.
enum class BlendFactor {
    Zero,
    One,
    DstColor,
    SrcColor,
    OneMinusDstColor,
    SrcAlpha,
    OneMinusSrcColor,
    DstAlpha,
    OneMinusDstAlpha,
    SrcAlphaSaturate,
    OneMinusSrcAlpha,
};
enum class Comparison {
    Off,
    Never,
    Less,
    Equal,
    LessEqual,
    Greater,
    NotEqual,
    GreaterEqual,
    Always
};
enum class CullMode { Off, Front, Back };
enum class StencilAction { Keep, Zero, Replace, Increment, Decrement, Invert };

/// Within one sorting order, lower queues draw first.
namespace RenderQueue {
inline constexpr int kBackground = 1000;
inline constexpr int kOpaque = 2000;
inline constexpr int kCutout = 2450;
/// Up to here draws are grouped by material and mesh; after it they go from far to near.
inline constexpr int kLastGrouped = 2500;
inline constexpr int kTransparent = 3000;
inline constexpr int kOverlay = 4000;
}  // namespace RenderQueue

/// One setting: fixed by the shader, or read from a property of the material.
struct StateValue {
    int fixed = 0;
    std::optional<PropertyId> property{};
};

struct RenderState {
    StateValue sourceBlend{static_cast<int>(BlendFactor::One)};
    StateValue destinationBlend{static_cast<int>(BlendFactor::Zero)};
    StateValue depthTest{static_cast<int>(Comparison::LessEqual)};
    StateValue depthWrite{1};
    StateValue colorWrite{1};
    StateValue cull{static_cast<int>(CullMode::Back)};
    StateValue stencilTest{static_cast<int>(Comparison::Off)};
    StateValue stencilReference{0};
    StateValue stencilPass{static_cast<int>(StencilAction::Keep)};
    StateValue depthBias{0};  ///< in steps of the depth buffer; negative is nearer
};

}  // namespace Orvessa
