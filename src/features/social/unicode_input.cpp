/*
 * Restores letters that reach the chat as a question mark. A message hook on Windows notes each
 * character beyond ASCII in `pending` as it is typed, and Fix compares what the chat received with
 * the oldest one noted. Elsewhere no hook is set, `pending` stays empty and Fix returns its input.
 */
#include "features/social/unicode_input.hpp"

#include "core/log.hpp"
#include "engine/platform/message_hooks.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kLateSeconds = 1.5f;
constexpr std::size_t kEnoughCodes = 59;  // letters of `lastChars`

constexpr bool IsAscii(char32_t character) {
    return character < 0x80;
}

/// Windows sends a character beyond the first 65,536 in two halves, and neither is one by itself.
constexpr bool IsHalf(char32_t character) {
    return character >= 0xD800 && character < 0xE000;
}

}  // namespace

void ZARN_UnicodeInput::Start() {
    if (Platform().kind != PlatformKind::Windows) {
        return;
    }
    try {
        const MessageHooks& system = SystemMessageHooks();
        // Hooks only the thread that calls Start, so that must be the one that takes the window's
        // messages.
        hook = system.SetWindowsHookEx(WH_GETMESSAGE, &OnMessage, 0, system.GetCurrentThreadId());
        Log::Info("[ZARN_UNICODE] moc go chu Unicode {}", hook != 0 ? "OK" : "THAT BAI");
    } catch (const std::exception& error) {
        Log::Warning("[ZARN_UNICODE] loi: {}", error.what());
    }
}

std::intptr_t ZARN_UnicodeInput::OnMessage(int code, std::uintptr_t wParam, std::intptr_t lParam) {
    // Windows requires a negative code to be passed on without being handled.
    if (code >= 0) {
        ++hookCalls;
        // A message that is only peeked at stays in the queue and comes by again, so it would be
        // noted twice.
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
    // Bounds the record for diagnosis: codes such as "41 " take three letters, so the twentieth is
    // added at 57 and the text ends at 60.
    if (lastChars.size() <= kEnoughCodes) {
        ++chars;
        lastChars += fmt::format("{:X} ", character);
    }
    const char32_t unit = static_cast<char16_t>(character);
    if (!IsAscii(unit) && !IsHalf(unit)) {
        pending.push_back({.character = unit, .time = Time::Real()});
        ++seenCount;
    }
}

char32_t ZARN_UnicodeInput::Fix(char32_t received) {
    // Drops letters that the chat never took, lest they replace a question mark typed later.
    while (!pending.empty() && Time::Real() - pending.front().time > kLateSeconds) {
        pending.pop_front();
    }
    if (received == 0 || pending.empty()) {
        return received;
    }
    const char32_t typed = pending.front().character;
    if (received == typed) {
        pending.pop_front();
    } else if (received == U'?') {
        // If ế was noted and '?' arrives, ế is returned. A '?' with nothing pending was returned
        // unchanged above.
        pending.pop_front();
        ++fixedCount;
        return typed;
    }
    return received;
}

}  // namespace Orvessa::Keepwright
