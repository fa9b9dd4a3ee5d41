// How the kit finds the game's text font.
#include <algorithm>

#include "core/contains_any.hpp"
#include "core/log.hpp"
#include "engine/scene/registry.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A font for another script, or the system's.
bool IsStandIn(const Font& font) {
    return Strings::ContainsAny(font.Name(), {"Arabic", "Hebrew", "Liberation"}) ||
           font.Name().starts_with("~ZARN_SYS");
}

/// Among equals, the one met first.
Ref<Font> MostUsedFont() {
    // Each label adds one entry, so a font's count is the number of labels that use it. For A, B,
    // B, A both count 2, and A is taken.
    std::vector<Ref<Font>> used;
    for (const Handle<Label>& label : FindAll<Label>(Inactive::Include)) {
        if (label->GetFont() && !IsStandIn(*label->GetFont())) {
            used.push_back(label->GetFont());
        }
    }
    const auto uses = [&](const Ref<Font>& font) { return std::ranges::count(used, font); };
    return used.empty() ? nullptr : *std::ranges::max_element(used, {}, uses);
}

Ref<Font> FindTextFont() {
    const std::vector<Ref<Font>> fonts = Font::Loaded();
    if (const auto named = std::ranges::find(fonts, "SDF", &Font::Name); named != fonts.end()) {
        return *named;
    }
    for (const Ref<Font>& font : fonts) {
        if (Strings::Contains(font->FamilyName(), "Alata")) {
            return font;
        }
    }
    const Ref<Font> mostUsed = MostUsedFont();
    return mostUsed ? mostUsed : Font::Default();
}

}  // namespace

// A null result is not kept: the next call searches and logs again. Once found, the font stays,
// even if a better match is loaded later.
Ref<Font> ZARN_UIKit::Font() {
    // The type is written in full because inside the class the plain name means this method.
    static Ref<Orvessa::Font> font;
    if (!font) {
        font = FindTextFont();
        Log::Info("[ZARN_FONT] font chu ZARN: {}",
                  font ? font->Name() + " (" + font->FamilyName() + ")" : "null");
    }
    return font;
}

}  // namespace Orvessa::Keepwright
