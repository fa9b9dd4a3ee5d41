#include "engine/platform/input_method.hpp"

#include <algorithm>
#include <string>
#include <string_view>
#include <utility>

#include <SDL.h>

#include "engine/platform/platform_facts.hpp"

namespace Orvessa {
namespace {

/// The word that the input method is composing, as SDL last reported it.
std::string openWord;
/// The word that a field was left with, until its copy has come.
std::string leftWord;

/// Shift and its like write nothing and finish no word.
bool IsKeyStroke(const SDL_Event& event) {
    return event.type == SDL_KEYDOWN && event.key.keysym.scancode < SDL_SCANCODE_LCTRL;
}

bool IsComposition(const SDL_Event& event) {
    return event.type == SDL_TEXTEDITING || event.type == SDL_TEXTEDITING_EXT;
}

/// Takes the text off the word if it is that word, or its next piece.
bool TakeFrom(std::string& word, std::string_view text) {
    constexpr std::size_t kPiece = 28;  // bytes, or up to 31: SDL cuts long text, between letters
    const bool isNext = word.starts_with(text) && text.size() >= std::min(word.size(), kPiece);
    word.erase(0, isNext ? text.size() : 0);
    return isNext;
}

/// On X11, SDL first reports the keys that the input method let pass, and then all that it made of
/// the others: the Enter that finished "chào" comes before that word.
class Poll {
public:
    void Add(const SDL_Event& event) {
        if (IsComposition(event)) {
            openWord = event.type == SDL_TEXTEDITING ? event.edit.text : event.editExt.text;
            if (!openWord.empty()) {
                leftWord.clear();  // fcitx sends no copy, and the same word may be typed again
            }
            AddWord(event);
        } else if (event.type == SDL_TEXTINPUT) {
            AddText(event);
        } else {
            keys_.push_back(event);
        }
    }

    /// A word that was open before came before any key or click. Of the others, the last was
    /// finished by the last key, and so on: in a very slow frame, that is a guess.
    std::vector<SDL_Event> InOrder() const {
        std::vector<SDL_Event> ordered = continued_;
        auto word = words_.begin();
        auto wordEnd = wordEnds_.begin();
        auto keysLeft = std::ranges::count_if(keys_, IsKeyStroke);
        for (const SDL_Event& event : keys_) {
            if (IsKeyStroke(event) && keysLeft-- <= wordEnds_.end() - wordEnd) {
                const auto end = words_.begin() + *wordEnd++;
                ordered.insert(ordered.end(), word, end);
                word = end;
            }
            ordered.push_back(event);
        }
        ordered.insert(ordered.end(), word, words_.end());
        return ordered;
    }

private:
    void AddText(const SDL_Event& event) {
        const std::string_view text = event.text.text;
        if (TakeFrom(openWord, text)) {
            AddWord(event);
            if (openWord.empty() && !words_.empty()) {
                wordEnds_.push_back(std::ssize(words_));
            }
        } else if (!openWord.empty() && text.starts_with(openWord)) {
            openWord.clear();  // by a key that the input method kept: "chào "
            AddWord(event);
        } else if (continued_.empty() && words_.empty()) {
            keys_.push_back(event);  // the key's own text
        } else if (!TakeFrom(leftWord, text)) {
            AddWord(event);
        }
    }

    void AddWord(const SDL_Event& event) {
        (isContinuing_ ? continued_ : words_).push_back(event);
        isContinuing_ = isContinuing_ && !openWord.empty();
    }

    std::vector<SDL_Event> keys_;       ///< and clicks, and all else that happened
    std::vector<SDL_Event> continued_;  ///< the word that was open before
    std::vector<SDL_Event> words_;
    std::vector<std::ptrdiff_t> wordEnds_;  ///< behind each that one of `keys_` finished
    bool isContinuing_ = !openWord.empty();
};

// ---- Keeping away

/// The text of a key, while input methods are kept away: SDL discards text events that wait when
/// they are switched off.
constexpr Uint32 kKeyText = SDL_USEREVENT;

bool MayWrite(const SDL_Event& event) {
    const SDL_Scancode key = event.key.keysym.scancode;
    const bool isSilent = (key >= SDL_SCANCODE_RETURN && key <= SDL_SCANCODE_TAB) ||
                          (key >= SDL_SCANCODE_CAPSLOCK && key <= SDL_SCANCODE_NUMLOCKCLEAR);
    return IsKeyStroke(event) && !isSilent;
}

/// A window may be told of the keyboard before it has it.
bool HasKeyboard(const SDL_Event& event) {
    const bool isTold =
        event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED;
    return SDL_GetKeyboardFocus() != nullptr && !isTold;
}

/// If text events are on, SDL offers a key to the input method. Then it reports the key, and looks
/// again before it reports the key's text. So they are on only in between. On Wayland the desktop
/// offers the keys, and SDL asks for that again if they are on when a window gets the keyboard.
int SDLCALL HearKeysAlone(void* /*unused*/, SDL_Event* event) {
    const bool isOn = Platform().wayland ? HasKeyboard(*event) : MayWrite(*event);
    SDL_EventState(SDL_TEXTINPUT, isOn ? SDL_ENABLE : SDL_DISABLE);
    if (event->type == SDL_TEXTINPUT) {
        event->type = kKeyText;
    }
    return 0;
}

/// SDL 2 on top of SDL 3, which calls itself 2.x.50 or above, offers every key.
bool IsOnSdl3() {
    SDL_version version{};
    SDL_GetVersion(&version);
    return version.patch >= 50;
}

// ---- The keyboard on the screen

bool pressedWithFinger = false;
/// On Wayland, a keyboard on the screen goes with the input methods. So they stay for whoever has
/// pressed with a finger, until one begins a word there, as Telex does on real keys.
bool isSpared = false;
bool hasBegunWord = false;

/// GNOME hands over the word that had begun, fcitx forgets it: then it comes before the next key.
void EndSparing(std::vector<SDL_Event>& events) {
    for (const SDL_Event& event : std::exchange(events, {})) {
        if (event.type == SDL_TEXTEDITING && event.edit.text[0] != '\0') {
            openWord = event.edit.text;
        } else if (event.type == SDL_TEXTINPUT) {
            openWord.clear();
        } else if (IsKeyStroke(event) && !openWord.empty()) {
            SDL_Event& word = events.emplace_back(SDL_Event{.type = SDL_TEXTINPUT});
            SDL_strlcpy(word.text.text, openWord.c_str(), sizeof(word.text.text));
            openWord.clear();
        }
        events.push_back(event);
    }
    if (isSpared && !openWord.empty()) {
        hasBegunWord = true;
        InputMethod::KeepAway(true);
        SDL_PumpEvents();  // or the desktop hears of it a frame later
    }
}

}  // namespace

std::vector<SDL_Event> InputMethod::TakeEvents() {
    std::vector<SDL_Event> events;
    for (SDL_Event event; SDL_PollEvent(&event) != 0;) {
        event.type = event.type == kKeyText ? SDL_TEXTINPUT : event.type;
        if (event.type == SDL_FINGERDOWN || event.type == SDL_MOUSEBUTTONDOWN) {
            pressedWithFinger = event.type == SDL_FINGERDOWN;
        }
        events.push_back(event);
    }
    if (Platform().wayland) {
        if (isSpared || !openWord.empty()) {
            EndSparing(events);
        }
        return events;  // a desktop that hands over the words, too, does so in order
    }
    Poll poll;
    for (const SDL_Event& event : events) {
        poll.Add(event);
    }
    return poll.InOrder();
}

void InputMethod::LeaveWord() {
    if (!openWord.empty()) {
        leftWord = std::exchange(openWord, {});
    }
}

void InputMethod::KeepAway(bool away) {
    SDL_DelEventWatch(HearKeysAlone, nullptr);
    const bool isPossible = away && !IsOnSdl3();
    isSpared = isPossible && Platform().wayland && pressedWithFinger && !hasBegunWord;
    if (isPossible && !isSpared) {
        if (Platform().wayland) {
            SDL_StopTextInput();
            SDL_EventState(SDL_TEXTINPUT, SDL_ENABLE);
            SDL_EventState(SDL_TEXTEDITING, SDL_ENABLE);
        } else {
            SDL_EventState(SDL_TEXTINPUT, SDL_DISABLE);
        }
        SDL_AddEventWatch(HearKeysAlone, nullptr);
    }
}

}  // namespace Orvessa
