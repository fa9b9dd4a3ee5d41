// The texts that the town's screens keep in English and in Persian.
#pragma once

#include <initializer_list>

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

}  // namespace Orvessa::Keepwright
