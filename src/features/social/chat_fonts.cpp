/*
 * Extends the fallback fonts, where the engine looks for letters that a font lacks. Start first
 * puts the main font at the head of the global list and of each loaded font's own list, then on
 * Windows appends the system's fonts to the end of the global one. That order lets the main font
 * win over the system's for letters that both have.
 */
#include "features/social/chat_fonts.hpp"

#include <algorithm>
#include <array>

#include "core/files.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/system_fonts.hpp"
#include "engine/text/font.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The main font fills the gaps of all others.
constexpr OnUnlessZero MainFontHelpsOut{"-zarnfontfb"};
/// Leaves out the system's fonts, as in a browser.
constexpr OnWhenOne WithoutSystemFonts{"-zarnnosysfont"};

constexpr const char* kMainFont = "SDF";
constexpr const char* kStyle = "Regular";
/// Between them they have most of the world's scripts.
constexpr std::array FAMILIES{"Segoe UI",      "Leelawadee UI", "Microsoft YaHei",
                              "Malgun Gothic", "Yu Gothic",     "Tahoma"};

/// False when it is there already.
bool PutFirst(std::vector<Ref<Font>>& fonts, const Ref<Font>& font) {
    // A font that is already listed keeps its place, even if it is not the first. False tells the
    // caller that the list is unchanged and need not be set again.
    if (std::ranges::count(fonts, font) > 0) {
        return false;
    }
    fonts.insert(fonts.begin(), font);
    return true;
}

/// Empty when the system lacks it. Throws when its file is no font.
Ref<Font> OpenSystemFont(std::string_view family) {
    for (const SystemFont& font : SystemFonts()) {
        // Both names must match exactly, so a family that is installed only in other styles counts
        // as lacking.
        if (font.family == family && font.style == kStyle) {
            const auto face =
                std::make_shared<FontFace>(Files::ReadText(font.file).value_or(std::string()));
            return std::make_shared<Font>(fmt::format("~ZARN_SYS_{}", family),
                                          std::vector{FontWeights{.regular = face}});
        }
    }
    return {};
}

// Turns a failure into an empty result, so that one bad font file does not keep the remaining
// families from being tried. Such a family leaves two lines in the log, the error and the one
// below.
Ref<Font> TrySystemFont(std::string_view family) {
    try {
        if (Ref<Font> font = OpenSystemFont(family)) {
            return font;
        }
    } catch (const std::exception& error) {
        Log::Warning("[ZARN_FONT] loi {}: {}", family, error.what());
    }
    Log::Info("[ZARN_FONT] khong co font he thong {}", family);
    return {};
}

}  // namespace

void ZARN_ChatFonts::Start() {
    if (MainFontHelpsOut()) {
        FallBackOnMainFont();
    }
    if (Platform().kind != PlatformKind::Windows) {
        return;
    }
    if (WithoutSystemFonts()) {
        Log::Info("[ZARN_FONT] bo font he thong (gia lap web)");
    } else {
        FallBackOnSystem();
    }
}

void ZARN_ChatFonts::FallBackOnMainFont() {
    const std::vector<Ref<Font>> fonts = Font::Loaded();
    const auto found = std::ranges::find(fonts, kMainFont, &Font::Name);
    if (found == fonts.end()) {
        Log::Warning("[ZARN_FONT] khong thay font chinh Alata (SDF)");
        return;
    }
    const Ref<Font>& main = *found;
    // The getter's list is changed as a copy and handed back, and only if the main font was
    // missing from it.
    if (std::vector<Ref<Font>> global = Font::GlobalFallbacks(); PutFirst(global, main)) {
        Font::SetGlobalFallbacks(std::move(global));
    }
    int count = 0;
    for (const Ref<Font>& font : fonts) {
        std::vector<Ref<Font>> own = font->Fallbacks();
        // The main font must not become its own fallback. Only fonts whose list really changed are
        // counted.
        if (font != main && PutFirst(own, main)) {
            font->SetFallbacks(std::move(own));
            ++count;
        }
    }
    Log::Info("[ZARN_FONT] du phong chu Viet = Alata cho {} font", count);
}

void ZARN_ChatFonts::FallBackOnSystem() {
    std::vector<Ref<Font>> global = Font::GlobalFallbacks();
    // Earlier families are asked first for a letter that several have. Nothing checks for
    // duplicates here, so a second run would append them all again.
    for (const char* family : FAMILIES) {
        if (Ref<Font> font = TrySystemFont(family)) {
            global.push_back(std::move(font));
            loaded.emplace_back(family);
        }
    }
    Font::SetGlobalFallbacks(std::move(global));
    Log::Info("[ZARN_FONT] fallback he thong: {}", Strings::Join(loaded, ", "));
}

}  // namespace Orvessa::Keepwright
