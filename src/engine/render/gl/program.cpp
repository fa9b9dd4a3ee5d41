/*
 * Builds a GL program for one variant of a shader and finds out what it reads. Compile puts a
 * preamble before the code of the pass, compiles it once per stage, links, and then asks the
 * driver for the uniforms and attributes that are left. Uniforms with engine names go to fixed
 * members, and the others to a list that is filled from properties for each draw. Errors are
 * logged under the file and line they came from.
 */
#include "engine/render/gl/program.hpp"

#include <cstdio>

#include <epoxy/gl.h>

#include "core/log.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "engine/render/record/lighting.hpp"
#include "engine/render/record/render_pass.hpp"

namespace Orvessa::Gl {
namespace {

// FindUniforms stores a location through the member pointer beside its name. A uniform with a name
// that is not here is treated as a material's property.
constexpr std::pair<std::string_view, int EngineUniforms::*> kEngineUniforms[] = {
    {"uViewProjection", &EngineUniforms::viewProjection},
    {"uView", &EngineUniforms::view},
    {"uOrigin", &EngineUniforms::origin},
    {"uViewAxes", &EngineUniforms::viewAxes},
    {"uFrame", &EngineUniforms::frame},
    {"uAmbient", &EngineUniforms::ambient},
    {"uLightCounts", &EngineUniforms::lightCounts},
    {"uLightDirections", &EngineUniforms::lightDirections},
    {"uLightColors", &EngineUniforms::lightColors},
    {"uPointPlaces", &EngineUniforms::pointPlaces},
    {"uPointColors", &EngineUniforms::pointColors},
    {"uBonesEach", &EngineUniforms::bonesEach},
    {"uToShadowMap", &EngineUniforms::toShadowMap},
    {"uShadowLosses", &EngineUniforms::shadowLosses},
    {"uShadowFilter", &EngineUniforms::shadowFilter},
};

/// After the name of a texture. OpenGL ES leaves a mip bias to the shader.
constexpr std::string_view kMipBias = "_MipBias";

using TextBuffer = std::array<char, 4096>;

// The version line has to be the first of the shader. Both stages share one source, so VARYING is
// `out` in the vertex stage and `in` in the fragment stage.
std::string Preamble(GLenum stage, const ShaderSource& source, const ShaderVariant& variant) {
    std::string text = "#version 300 es\nprecision highp float;\nprecision highp int;\n";
    text += "precision highp sampler2D;\n";
    text += stage == GL_VERTEX_SHADER ? "#define VERTEX\n#define VARYING out\n"
                                      : "#define FRAGMENT\n#define VARYING in\n";
    text += fmt::format("#define MAX_BONES {}\n", DrawCall::kMaxBones);
    text += fmt::format("#define MAX_LIGHTS {}\n", LightSlots::kCount);
    if (variant.skinned) {
        text += "#define SKINNED\n";
    }
    for (int bit = 0; bit < Count(source.keywords); ++bit) {
        // Bit n stands for the n-th keyword, counted from zero: a mask of 5 defines the first and
        // the third.
        if (variant.keywords >> bit & 1) {
            text += fmt::format("#define {}\n", source.keywords[bit]);
        }
    }
    return text;
}

/// Compilers write "0:14(3): what", "ERROR: 0:14: what" or "0(14) : what" for line 14.
std::string WithFileName(const std::string& message, const ShaderSource& source) {
    for (const char* pattern : {"%*d:%d(%*d):%n", "ERROR: %*d:%d:%n", "%*d(%d) :%n"}) {
        int line = 0;
        int length = 0;
        // %n is stored only if all before it matched, so a length above zero tells that the
        // pattern fits.
        std::sscanf(message.c_str(), pattern, &line, &length);
        const int file = line / kLinesPerFile;
        if (length > 0 && InRange(file, source.files)) {
            return fmt::format("{}:{}:{}", source.files[file], line % kLinesPerFile,
                               message.substr(length));
        }
    }
    // A message without a known place is put under the first file, so a source needs at least one.
    return fmt::format("{}: {}", source.files.front(), message);
}

void LogErrors(const TextBuffer& messages, const ShaderSource& source) {
    for (const std::string& message : Strings::Words(messages.data(), "\n")) {
        Log::Error("{}", WithFileName(message, source));
    }
}

bool AttachStage(GLuint program, GLenum stage, const ShaderSource& source,
                 const ShaderVariant& variant) {
    const std::string code = Preamble(stage, source, variant) + source.passes[variant.pass].code;
    const char* text = code.c_str();
    const GLuint shader = glCreateShader(stage);
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint compiled = GL_FALSE;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (compiled) {
        glAttachShader(program, shader);
    } else {
        TextBuffer messages{};
        glGetShaderInfoLog(shader, Count(messages), nullptr, messages.data());
        LogErrors(messages, source);
    }
    // An attached shader is only marked here and lives on until DetachStages lets go of it. One
    // that failed to compile is freed at once.
    glDeleteShader(shader);
    return compiled;
}

bool Link(GLuint program, const ShaderSource& source) {
    glLinkProgram(program);
    GLint linked = GL_FALSE;
    glGetProgramiv(program, GL_LINK_STATUS, &linked);
    if (!linked) {
        TextBuffer messages{};
        glGetProgramInfoLog(program, Count(messages), nullptr, messages.data());
        LogErrors(messages, source);
    }
    return linked;
}

/// Lets the driver free what it compiled them to before linking.
void DetachStages(GLuint program) {
    // Compile gets here only with both stages attached, so the two places are filled.
    std::array<GLuint, 2> stages{};
    glGetAttachedShaders(program, Count(stages), nullptr, stages.data());
    for (const GLuint stage : stages) {
        glDetachShader(program, stage);
    }
}

}  // namespace

// Gives null if a stage or the link fails, and the name is then freed along with the Program that
// owns it. A failed vertex stage means the fragment stage is not tried, so its errors are not
// logged.
std::unique_ptr<Program> Program::Compile(const ShaderSource& source,
                                          const ShaderVariant& variant) {
    auto program = std::make_unique<Program>();
    const GLuint name = program->program_.Create(Kind::Program);
    if (!AttachStage(name, GL_VERTEX_SHADER, source, variant) ||
        !AttachStage(name, GL_FRAGMENT_SHADER, source, variant) || !Link(name, source)) {
        return nullptr;
    }
    DetachStages(name);
    program->FindUniforms();
    program->FindAttributes();
    return program;
}

void Program::Use() const {
    glUseProgram(program_.Name());
}

void Program::FindUniforms() {
    // The glUniform1i calls below write to the program in use. Compile thus leaves its new program
    // in use.
    Use();
    GLint total = 0;
    glGetProgramiv(program_.Name(), GL_ACTIVE_UNIFORMS, &total);
    int textureUnits = 0;
    for (GLint index = 0; index < total; ++index) {
        TextBuffer text{};
        GLint count = 0;
        GLenum type = 0;
        glGetActiveUniform(program_.Name(), index, Count(text), nullptr, &count, &type,
                           text.data());
        const GLint location = glGetUniformLocation(program_.Name(), text.data());
        if (location < 0) {
            continue;  // in the block of bones
        }
        std::string_view name = text.data();
        // Arrays are reported with an index, so "uLightColors[0]" has to lose its end to match the
        // table.
        name = name.substr(0, name.find('['));

        const auto own = std::ranges::find_if(
            kEngineUniforms, [name](const auto& entry) { return entry.first == name; });
        if (own != std::end(kEngineUniforms)) {
            engine_.*own->second = location;
        } else if (type == GL_SAMPLER_2D_SHADOW) {
            // The shadow map has a unit of its own, set once here, and takes none of the numbers
            // given to other textures.
            glUniform1i(location, kShadowMapUnit);
        } else if (name.ends_with(kMipBias)) {
            // What remains is the name of the texture, under which PassDrawer looks for the bias.
            name.remove_suffix(kMipBias.size());
            uniforms_.push_back({.id = name, .location = location, .isMipBias = true});
        } else {
            uniforms_.push_back({name, location, type, count, textureUnits});
        }
        if (type == GL_SAMPLER_2D) {
            // The unit stored in the list above is the one given here. The sampler keeps it, so a
            // draw only has to bind a texture there.
            glUniform1i(location, textureUnits++);
        }
    }
}

// The linker drops attributes that do not affect the result, and those have no location. One that
// is still read, such as aUv in a textured shader, makes this false, and PassDrawer then does not
// merge vertices.
void Program::FindAttributes() {
    const auto isUnread = [this](const char* attribute) {
        return glGetAttribLocation(program_.Name(), attribute) < 0;
    };
    readsOnlyPlaces_ =
        std::ranges::all_of(std::array{"aNormal", "aUv", "aColor", "aExtra"}, isUnread);
}

}  // namespace Orvessa::Gl
