// The letters of whatever the players write to each other: fonts that have them, and Vietnamese
// typing on Windows.
#pragma once

#include <cstdint>
#include <deque>
#include <string>
#include <vector>

namespace Orvessa::Keepwright {

/// A letter that a font lacks is taken from the game's main font, which has all of Vietnamese, and
/// then from those that come with Windows.
class ZARN_ChatFonts {
public:
    /// Call it once, when the first scene is there.
    static void Start();

    static inline std::vector<std::string> loaded;  ///< families of the system that were found

private:
    static void FallBackOnMainFont();
    static void FallBackOnSystem();
};

/// On Windows, letters beyond ASCII may reach a text field as "?". So this notes each of them as
/// the system delivers it, and the chat's field asks `Fix` for what was really typed.
class ZARN_UnicodeInput {
public:
    static constexpr int WH_GETMESSAGE = 3;
    static constexpr std::uint32_t WM_KEYDOWN = 256;
    static constexpr std::uint32_t WM_CHAR = 258;
    static constexpr std::uintptr_t PM_REMOVE = 1;  ///< the message leaves the queue

    /// A message as Windows lays it out.
    struct MSG {
        std::uintptr_t hwnd = 0;
        std::uint32_t message = 0;
        std::uintptr_t wParam = 0;
        std::intptr_t lParam = 0;
        std::uint32_t time = 0;
        std::int32_t ptX = 0;
        std::int32_t ptY = 0;
    };

    /// Does nothing on other systems. Call it once.
    static void Start();
    /// The character to insert when the field has received `received`.
    static char32_t Fix(char32_t received);

    // For the log of the chat's test.
    static inline int fixedCount = 0;  ///< characters that `Fix` has replaced
    static inline int seenCount = 0;   ///< characters beyond ASCII that were noted
    static inline int hookCalls = 0;
    static inline int keyDowns = 0;
    static inline int chars = 0;          ///< how many codes `lastChars` holds
    static inline std::string lastChars;  ///< the first characters typed, as hexadecimal codes

private:
    struct Typed {
        char32_t character = 0;
        float time = 0;  ///< of `Time::Real`
    };

    static std::intptr_t OnMessage(int code, std::uintptr_t wParam, std::intptr_t lParam);
    static void Note(const MSG& message);
    static void NoteCharacter(std::uint32_t character);

    static inline std::uintptr_t hook = 0;  ///< 0 while there is none
    static inline std::deque<Typed> pending;
};

}  // namespace Orvessa::Keepwright
