/*
 * Finds a face for each character by going from the font's own chain to its fallbacks, and then to
 * those shared by all fonts. Fonts are built from a plain face file or from a JSON description
 * that lists several. Changes to either kind of fallback raise one shared counter, which
 * `Revision` exposes so that users can tell when earlier lookups may be out of date.
 */
#include "engine/text/font.hpp"

#include <stdexcept>

#include <nlohmann/json.hpp>

#include "engine/assets/resources.hpp"

namespace Orvessa {
namespace {

std::vector<Ref<Font>> globalFallbacks;
std::uint32_t fallbackChanges = 0;

/// A design whose regular face is missing is left out; a missing bold face is done without.
std::vector<FontWeights> ReadChain(const nlohmann::json& faces, ResourceSource& source) {
    std::vector<FontWeights> chain;
    for (const nlohmann::json& entry : faces) {
        FontWeights weights{.regular =
                                source.Load<FontFace>(entry.at("regular").get<std::string>())};
        if (entry.contains("bold")) {
            weights.bold = source.Load<FontFace>(entry.at("bold").get<std::string>());
        }
        if (weights.regular) {
            chain.push_back(std::move(weights));
        }
    }
    return chain;
}

}  // namespace

Ref<Font> Font::FromFile(const ResourceFile& file) {
    if (file.extension != ".font") {
        // A plain face file becomes a chain of one design without a bold face.
        return std::make_shared<Font>(
            file.Name(), std::vector{FontWeights{.regular = FontFace::FromFile(file)}});
    }
    const nlohmann::json description = nlohmann::json::parse(file.bytes);
    // Supplies the metrics that the description leaves out.
    const FontMetrics usual;
    return std::make_shared<Font>(
        file.Name(), ReadChain(description.at("faces"), file.source),
        FontMetrics{.ascent = description.value("ascent", usual.ascent),
                    .descent = description.value("descent", usual.descent)});
}

Ref<Font> Font::Default() {
    return Resources::Load<Font>(kDefaultPath);
}

std::vector<Ref<Font>> Font::Loaded() {
    // Held until the list is made, so that the default font is loaded and alive while `All`
    // gathers.
    const Ref<Font> keptAlive = Default();
    return All<Font>();
}

const std::vector<Ref<Font>>& Font::GlobalFallbacks() {
    return globalFallbacks;
}

void Font::SetGlobalFallbacks(std::vector<Ref<Font>> fonts) {
    // `FaceFor` follows these pointers without a test, so null ones must go here.
    std::erase(fonts, nullptr);
    globalFallbacks = std::move(fonts);
    ++fallbackChanges;
}

Font::Font(std::string name, std::vector<FontWeights> chain, FontMetrics metrics)
    : Asset(std::move(name)), chain_(std::move(chain)), metrics_(metrics) {
    // `FaceFor` ends at the front of the chain, which must therefore exist. A description whose
    // regular faces are all missing fails here.
    if (chain_.empty()) {
        throw std::runtime_error("a font needs a face");
    }
}

void Font::SetFallbacks(std::vector<Ref<Font>> fonts) {
    std::erase(fonts, nullptr);
    fallbacks_ = std::move(fonts);
    ++fallbackChanges;
}

const Ref<FontFace>& Font::FaceFor(char32_t character, bool bold) const {
    if (const Ref<FontFace>* face = FindOwnFace(character, bold)) {
        return *face;
    }
    for (const auto* fonts : {&fallbacks_, &GlobalFallbacks()}) {
        for (const Ref<Font>& font : *fonts) {
            // Only the fallback's own chain is searched, not its fallbacks, so two fonts may name
            // each other without an endless loop.
            if (const Ref<FontFace>* face = font->FindOwnFace(character, bold)) {
                return *face;
            }
        }
    }
    // No font has the character, so the first regular face stands in, even for bold text. The
    // reference points into a font's chain and is good only while that font lives.
    return chain_.front().regular;
}

std::uint64_t Font::Revision() const {
    // The counter fills the high half and the id the low one: 2 changes and id 7 give 2 * 2^32 +
    // 7. A change to one font's fallbacks alters the revision of every font.
    return std::uint64_t{fallbackChanges} << 32 | static_cast<std::uint32_t>(Id());
}

const Ref<FontFace>* Font::FindOwnFace(char32_t character, bool bold) const {
    for (const FontWeights& weights : chain_) {
        // Bold falls back to regular only if the design has no bold face. A bold face that lacks
        // the character passes the search on to the next design.
        const Ref<FontFace>& face = bold && weights.bold ? weights.bold : weights.regular;
        if (face->Has(character)) {
            return &face;
        }
    }
    return nullptr;
}

}  // namespace Orvessa
