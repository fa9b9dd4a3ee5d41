// Reads a shader file: its includes, properties, passes and states. See docs/engine/rendering.md.
#pragma once

#include <functional>
#include <map>

#include "engine/render/render_state.hpp"

namespace Orvessa {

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
