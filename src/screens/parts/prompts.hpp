// The texts that the town's screens keep in English and in Persian, and the message boxes that show
// them.
#pragma once

#include <initializer_list>
#include <span>

#include "services/language/language.hpp"
#include "ui/dialogs/message_box.hpp"

namespace Orvessa::Keepwright {

/// The message box turns the English into Vietnamese, and shows the Persian as it is.
struct Wording {
    const char* english;
    const char* persian;

    std::string Current() const { return Language::IsPersian() ? persian : english; }
};

inline constexpr Wording kOkWording{"OK", "باشه"};

/// A message box that a click on its background closes. `inputs` are placeholders.
inline void OpenWordedBox(int layout, MessageBox::MessageButtonCallback callback, Wording text,
                          std::initializer_list<Wording> buttons,
                          const MessageBox::Texts& inputs = {}) {
    MessageBox::Texts labels;
    for (const Wording& button : buttons) {
        labels.push_back(button.Current());
    }
    MessageBox::Open(layout, MessageBox::kUsualAlpha, true, std::move(callback), {text.Current()},
                     labels, {}, inputs);
}

/// A text for a label: the Persian, or else the English turned into Vietnamese.
std::string Localized(Wording wording);

/// What a response code tells the player. Without Persian, every language gets `text`.
struct CodeNotice {
    int code;
    const char* text;
    const char* persian = nullptr;
};

/// A box with one button.
void ShowNotice(const char* text, const char* persian = nullptr);
/// False, and nothing is shown, when the table lacks the code.
bool ShowNotice(std::span<const CodeNotice> notices, int code);

struct Question {
    std::string text;
    std::string yes = "Yes";
    std::string no = "No";
};

/// Both buttons and the background close the box.
void AskFirst(const Question& question, Action confirmed);

}  // namespace Orvessa::Keepwright
