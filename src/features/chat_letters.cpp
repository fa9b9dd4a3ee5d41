/*
 * Gives the fonts fallbacks for letters they lack, and restores typed characters that reach a text
 * field as question marks. The font part runs at start: the main font goes to the front of the
 * fallback lists, and on Windows the system's families are added behind it in the global list. The
 * typing part is a queue between two sides: a message hook appends characters beyond ASCII with
 * their time, and `Fix` compares the front of the queue with what the field received. Without a
 * hook the queue stays empty, and `Fix` returns its input.
 */
#include "features/chat_letters.hpp"

#include <algorithm>
#include <array>

#include "core/files.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "engine/platform/message_hooks.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/system_fonts.hpp"
#include "engine/scene/time.hpp"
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
/// Families of Windows. Between them they have most of the world's scripts.
constexpr std::array FAMILIES{"Segoe UI",      "Leelawadee UI", "Microsoft YaHei",
                              "Malgun Gothic", "Yu Gothic",     "Tahoma"};

/// False when it is there already.
bool PutFirst(std::vector<Ref<Font>>& fonts, const Ref<Font>& font) {
    // A font that is already listed keeps its place, even when that is not the first.
    if (std::ranges::count(fonts, font) > 0) {
        return false;
    }
    fonts.insert(fonts.begin(), font);
    return true;
}

/// Empty when the system lacks it. Throws when its file is no font.
Ref<Font> OpenSystemFont(std::string_view family) {
    for (const SystemFont& font : SystemFonts()) {
        if (font.family == family && font.style == kStyle) {
            const auto face =
                std::make_shared<FontFace>(Files::ReadText(font.file).value_or(std::string()));
            return std::make_shared<Font>(fmt::format("~ZARN_SYS_{}", family),
                                          std::vector{FontWeights{.regular = face}});
        }
    }
    return {};
}

// Turns both a missing family and an exception into an empty reference, so that one bad font file
// does not keep the families after it from being tried.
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

// ---- Typed characters

constexpr float kLateSeconds = 1.5f;
constexpr std::size_t kEnoughCodes = 59;  // letters of `lastChars`

constexpr bool IsAscii(char32_t character) {
    return character < 0x80;
}

/// Windows sends a character beyond the first 65,536 in two halves, and neither is one by itself.
constexpr bool IsHalf(char32_t character) {
    // An emoji such as U+1F600 arrives as D83D and DE00, which both lie in this range.
    return character >= 0xD800 && character < 0xE000;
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
    // The list is a copy, so a change takes effect when it is set again, and an unchanged one
    // needs no setting.
    if (std::vector<Ref<Font>> global = Font::GlobalFallbacks(); PutFirst(global, main)) {
        Font::SetGlobalFallbacks(std::move(global));
    }
    int count = 0;
    for (const Ref<Font>& font : fonts) {
        std::vector<Ref<Font>> own = font->Fallbacks();
        // The main font must not become its own fallback.
        if (font != main && PutFirst(own, main)) {
            font->SetFallbacks(std::move(own));
            ++count;
        }
    }
    Log::Info("[ZARN_FONT] du phong chu Viet = Alata cho {} font", count);
}

void ZARN_ChatFonts::FallBackOnSystem() {
    std::vector<Ref<Font>> global = Font::GlobalFallbacks();
    for (const char* family : FAMILIES) {
        if (Ref<Font> font = TrySystemFont(family)) {
            // Appending keeps the order of `FAMILIES` and leaves the main font, if it was put
            // first, ahead of the system's.
            global.push_back(std::move(font));
            loaded.emplace_back(family);
        }
    }
    Font::SetGlobalFallbacks(std::move(global));
    Log::Info("[ZARN_FONT] fallback he thong: {}", Strings::Join(loaded, ", "));
}

void ZARN_UnicodeInput::Start() {
    if (Platform().kind != PlatformKind::Windows) {
        return;
    }
    try {
        const MessageHooks& system = SystemMessageHooks();
        // The hook watches the calling thread alone, so this must run on the thread that takes the
        // window's messages from the queue.
        hook = system.SetWindowsHookEx(WH_GETMESSAGE, &OnMessage, 0, system.GetCurrentThreadId());
        Log::Info("[ZARN_UNICODE] moc go chu Unicode {}", hook != 0 ? "OK" : "THAT BAI");
    } catch (const std::exception& error) {
        Log::Warning("[ZARN_UNICODE] loi: {}", error.what());
    }
}

std::intptr_t ZARN_UnicodeInput::OnMessage(int code, std::uintptr_t wParam, std::intptr_t lParam) {
    // Windows requires that a negative code be passed on without being handled.
    if (code >= 0) {
        ++hookCalls;
        // A message that is merely peeked at stays in the queue and comes by again, so noting it
        // here would queue its character twice.
        if ((wParam & PM_REMOVE) != 0) {
            Note(*reinterpret_cast<const MSG*>(lParam));
        }
    }
    return SystemMessageHooks().CallNextHookEx(hook, code, wParam, lParam);
}

void ZARN_UnicodeInput::Note(const MSG& message) {
    if (message.message == WM_KEYDOWN) {
        ++keyDowns;
    } else if (message.message == WM_CHAR) {
        NoteCharacter(static_cast<std::uint32_t>(message.wParam));
    }
}

void ZARN_UnicodeInput::NoteCharacter(std::uint32_t character) {
    // The length is tested before a code is added, so the text may end a little longer: at 57
    // letters, "1EA1 " still goes in and makes 62.
    if (lastChars.size() <= kEnoughCodes) {
        ++chars;
        lastChars += fmt::format("{:X} ", character);
    }
    const char32_t unit = static_cast<char16_t>(character);
    // ASCII needs no repair, and a half would be returned by `Fix` as a broken character.
    if (!IsAscii(unit) && !IsHalf(unit)) {
        pending.push_back({.character = unit, .time = Time::Real()});
        ++seenCount;
    }
}

char32_t ZARN_UnicodeInput::Fix(char32_t received) {
    // Characters are queued in the order of their times, so the search for late ones can stop at
    // the first that is recent. Without this, a letter typed long ago could replace a question
    // mark of today.
    while (!pending.empty() && Time::Real() - pending.front().time > kLateSeconds) {
        pending.pop_front();
    }
    if (received == 0 || pending.empty()) {
        return received;
    }
    // If 1EA1 was typed and the field received "?", the entry is used up and 1EA1 is returned. If
    // the field received 1EA1 itself, the entry is used up too, and nothing needs replacing.
    // Another character, such as "a", leaves the queue as it is.
    const char32_t typed = pending.front().character;
    if (received == typed) {
        pending.pop_front();
    } else if (received == U'?') {
        pending.pop_front();
        ++fixedCount;
        return typed;
    }
    return received;
}

}  // namespace Orvessa::Keepwright
