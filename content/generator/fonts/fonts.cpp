#include <stdexcept>

#include <nlohmann/json.hpp>

#include "content/generator/families.hpp"
#include "core/files.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

struct Design {
    std::string_view family;
    bool hasBold = false;
};

/// In the order they are searched for a character.
constexpr Design kChain[] = {
    {.family = "NotoSans", .hasBold = true},
    {.family = "NotoSansArabic", .hasBold = true},
    {.family = "NotoSansSymbols2"},  // ★ ● ▲ ◀ ☑ ✕
    {.family = "NotoSansMath"},      // ≥ − ≠ →
    {.family = "NotoSansSymbols"},
};

/// The text font, and the one that the patcher and the language chooser show before it is loaded.
constexpr const char* kFonts[] = {"Fonts/SDF.font", "ZARN_BOOT/AlataBoot.font"};

constexpr const char* kSystemFolders[] = {"/usr/share/fonts/truetype/noto", "/usr/share/fonts/noto",
                                          "/usr/share/fonts/google-noto"};

/// Returns the resource path of the copy.
std::string CopyFace(Output& output, std::string_view family, std::string_view weight) {
    const std::string name = std::string(family) + "-" + std::string(weight);
    for (const std::filesystem::path folder : kSystemFolders) {
        if (const std::optional<Bytes> bytes = Files::Read(folder / (name + ".ttf"))) {
            const std::string path = "Fonts/Faces/" + name;
            output.Write(path + ".ttf", *bytes);
            return path;
        }
    }
    throw std::runtime_error(name + ".ttf is not installed (Debian package fonts-noto-core)");
}

}  // namespace

void GenerateFonts(Output& output) {
    nlohmann::json description;
    for (const Design& design : kChain) {
        nlohmann::json& entry = description["faces"].emplace_back();
        entry["regular"] = CopyFace(output, design.family, "Regular");
        if (design.hasBold) {
            entry["bold"] = CopyFace(output, design.family, "Bold");
        }
    }
    for (const char* font : kFonts) {
        output.WriteText(font, description.dump(2));
    }
}

}  // namespace Orvessa::Keepwright::Content
