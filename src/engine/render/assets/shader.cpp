/*
 * Loads shader sources and compiles their programs on demand. `FromFile` and `FromText` parse the
 * text with a reader that finds its includes. Nothing is compiled until `ProgramFor` is asked for
 * a variant, and `programs_` then keeps the outcome for later calls.
 */
#include "engine/render/assets/shader.hpp"

#include "core/log.hpp"
#include "core/numbers.hpp"
#include "engine/assets/resources.hpp"
#include "engine/render/gl/device.hpp"
#include "engine/render/gl/program.hpp"

namespace Orvessa {
namespace {

/// A bundle's shader may include the engine's files.
IncludeReader IncludesFrom(const ResourceSource& source) {
    // The reader refers to `source`, which must outlive it.
    return [&source](const std::string& path) {
        const std::optional<std::string> own = source.Read(path);
        // A bundle's own file wins over the engine's file of the same path.
        return own ? own : Resources::BuiltIn().Read(path);
    };
}

}  // namespace

Ref<Shader> Shader::FromFile(const ResourceFile& file) {
    auto shader = std::make_shared<Shader>(
        ParseShader(file.path + file.extension, file.bytes, IncludesFrom(file.source)));
    // A name given in the shader's text wins over its path.
    if (shader->Name().empty()) {
        shader->SetName(file.path);
    }
    return shader;
}

Ref<Shader> Shader::FromText(const std::string& file, std::string_view text) {
    return std::make_shared<Shader>(ParseShader(file, text, IncludesFrom(Resources::BuiltIn())));
}

Ref<Shader> Shader::BuiltIn(std::string_view path) {
    if (Ref<Shader> shader = Resources::Load<Shader>(path)) {
        return shader;
    }
    Log::Error("The shader {} is missing from {}", path, Resources::Folder().string());
    // Callers get a shader without a source rather than null.
    return std::make_shared<Shader>(ShaderSource{});
}

const Ref<Shader>& Shader::DefaultSprite() {
    // Keeps whatever the first call gave, even the empty shader, for the rest of the run; the
    // three below do likewise.
    static const Ref<Shader> shader = BuiltIn("Engine/Sprite");
    return shader;
}

const Ref<Shader>& Shader::DefaultUi() {
    static const Ref<Shader> shader = BuiltIn("Engine/Ui");
    return shader;
}

const Ref<Shader>& Shader::Unlit() {
    static const Ref<Shader> shader = BuiltIn("Engine/Unlit");
    return shader;
}

const Ref<Shader>& Shader::Lit() {
    static const Ref<Shader> shader = BuiltIn("Engine/Lit");
    return shader;
}

// The base is initialised first, so the name is read before `source` is moved from.
Shader::Shader(ShaderSource source) : Asset(source.innerName), source_(std::move(source)) {}

Shader::~Shader() = default;

std::uint32_t Shader::KeywordBit(std::string_view keyword) const {
    const auto found = std::ranges::find(source_.keywords, keyword);
    // The third keyword gives 1 << 2 = 4, and an unknown one gives 0, which adds nothing to a
    // mask. The 32 bits set the limit on how many keywords a shader can have.
    return found == source_.keywords.end() ? 0 : 1u << (found - source_.keywords.begin());
}

// Compiles each pass plain, skinned and with each keyword alone, but not with keywords combined.
// It stops compiling at the first failure, and the programs made so far stay for later use.
bool Shader::IsSupported() {
    bool supported = Gl::IsDeviceOpen() && PassCount() > 0;
    for (int pass = 0; supported && pass < PassCount(); ++pass) {
        supported = ProgramFor({.pass = pass}) && ProgramFor({.pass = pass, .skinned = true});
        for (const std::string& keyword : source_.keywords) {
            supported = supported && ProgramFor({.pass = pass, .keywords = KeywordBit(keyword)});
        }
    }
    return supported;
}

Gl::Program* Shader::ProgramFor(const ShaderVariant& variant) {
    if (!InRange(variant.pass, source_.passes)) {
        return nullptr;
    }
    const auto [entry, isNew] = programs_.try_emplace(variant);
    std::unique_ptr<Gl::Program>& program = entry->second;
    // A variant that failed stays in the map as null and is not compiled again, so drawing with it
    // each frame costs only the lookup. A program that was lost is built anew, which ends the life
    // of the pointer returned before.
    if (isNew || (program && program->IsLost())) {
        program = Gl::Program::Compile(source_, variant);
    }
    return program.get();
}

}  // namespace Orvessa
