// A GLSL ES program with its passes, loaded by resource path and compiled when first drawn.
#pragma once

#include <memory>

#include "engine/render/assets/shader_source.hpp"

namespace Orvessa {

namespace Gl {
class Program;
}

/// Which of a shader's programs a draw needs.
struct ShaderVariant {
    int pass = 0;
    std::uint32_t keywords = 0;  ///< one bit for each keyword that the shader declares
    bool skinned = false;

    auto operator<=>(const ShaderVariant&) const = default;
};

/// Its asset name is the inner name (`#pragma name`), or else its resource path.
class Shader : public Asset {
public:
    static constexpr std::array kExtensions{".glsl"};
    static Ref<Shader> FromFile(const ResourceFile& file);
    /// `file` is only what error messages call it. Throws when a directive is wrong.
    static Ref<Shader> FromText(const std::string& file, std::string_view text);

    /// One that the engine cannot do without: a missing one is logged and draws nothing.
    static Ref<Shader> BuiltIn(std::string_view path);
    /// Texture times vertex colour, blended and two-sided; for sprites, lines and plain effects.
    static const Ref<Shader>& DefaultSprite();
    /// Texture times vertex colour for widgets, without a depth test.
    static const Ref<Shader>& DefaultUi();
    /// Opaque and unlit.
    static const Ref<Shader>& Unlit();
    /// Opaque, with lights, ambient, gloss and an optional normal map.
    static const Ref<Shader>& Lit();

    explicit Shader(ShaderSource source);
    ~Shader() override;

    const ShaderSource& Source() const { return source_; }
    int PassCount() const { return static_cast<int>(source_.passes.size()); }
    /// The bit of a declared keyword, or 0.
    std::uint32_t KeywordBit(std::string_view keyword) const;

    /// Compiles every pass plain, skinned and with each keyword. False without a device.
    bool IsSupported();
    /// For the device: the compiled program, or null after an error, which is logged once.
    Gl::Program* ProgramFor(const ShaderVariant& variant);

private:
    ShaderSource source_;
    std::map<ShaderVariant, std::unique_ptr<Gl::Program>> programs_;
};

}  // namespace Orvessa
