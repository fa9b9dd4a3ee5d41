// Reads a shader file: its includes, properties, passes and states. See docs/engine/rendering.md.
#pragma once

#include <functional>
#include <map>

#include "engine/render/assets/properties.hpp"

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

/// `#line` marks count file * kLinesPerFile + line, because not every compiler reports the number
/// of the file. Files are numbered as in `ShaderSource::files`.
inline constexpr int kLinesPerFile = 10000;

struct ShaderPassSource {
    std::string code;  ///< GLSL of both stages, with `#line` marks
    RenderState state;
};

struct ShaderSource {
    std::string innerName;
    int queue = RenderQueue::kOpaque;
    std::map<std::string, std::string, std::less<>> tags;
    std::vector<std::string> keywords;
    Properties defaults;
    std::vector<ShaderPassSource> passes;
    std::vector<std::string> files;  ///< the shader's own, then what it included
};

/// Gives the text of an included file, or nothing when it is missing.
using IncludeReader = std::function<std::optional<std::string>(const std::string& path)>;

/// Throws "file:line: what" at the first line that makes no sense.
ShaderSource ParseShader(const std::string& file, std::string_view text,
                         const IncludeReader& readInclude);

}  // namespace Orvessa
