// A typeface as the game uses it: a regular and a bold face, and faces for what those lack.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/font_face.hpp"

namespace Orvessa {

/// The room of a line above and below its baseline, in ems. The defaults hold stacked Vietnamese
/// marks, and centre capital letters in the line.
struct FontMetrics {
    float ascent = 1.0f;
    float descent = 0.28f;
};

/// One design in its weights. Without a bold face, bold text is drawn regular.
struct FontWeights {
    Ref<FontFace> regular;
    Ref<FontFace> bold{};
};

/// Loaded from a font file, or from a ".font" description (docs/engine/text.md). Its asset name is
/// the last part of its path. Glyphs are made when first drawn, on as many pages as they need.
class Font : public Asset {
public:
    static constexpr std::array kExtensions{".ttf", ".otf", ".font"};
    static constexpr std::string_view kDefaultPath = "Fonts/SDF";
    static Ref<Font> FromFile(const ResourceFile& file);

    /// The font of texts that name none. Empty only when the content folder lacks it.
    static Ref<Font> Default();
    /// Every font in existence, oldest first. The default font is among them.
    static std::vector<Ref<Font>> Loaded();

    /// Searched for every font, after its own faces and its own fallbacks.
    static const std::vector<Ref<Font>>& GlobalFallbacks();
    static void SetGlobalFallbacks(std::vector<Ref<Font>> fonts);

    /// The first of `chain` is the font's own design; the others fill its gaps, in order.
    Font(std::string name, std::vector<FontWeights> chain, FontMetrics metrics = {});

    std::string FamilyName() const { return chain_.front().regular->FamilyName(); }
    const FontMetrics& Metrics() const { return metrics_; }

    /// Searched after its own faces. Their own fallbacks are not followed.
    const std::vector<Ref<Font>>& Fallbacks() const { return fallbacks_; }
    void SetFallbacks(std::vector<Ref<Font>> fonts);

    /// Whether the font or any fallback has the character.
    bool CanDraw(char32_t character) const { return FaceFor(character, false)->Has(character); }
    /// The first face that has the character; else the font's own, which draws an empty box.
    const Ref<FontFace>& FaceFor(char32_t character, bool bold) const;

    /// Differs between fonts, and changes when a fallback list does.
    std::uint64_t Revision() const;

private:
    const Ref<FontFace>* FindOwnFace(char32_t character, bool bold) const;

    std::vector<FontWeights> chain_;
    FontMetrics metrics_;
    std::vector<Ref<Font>> fallbacks_;
};

}  // namespace Orvessa
