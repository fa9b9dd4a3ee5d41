// The two message boxes of the clan's screens: an answer's notice, and a question before a deed.
#pragma once

#include <span>

#include "screens/parts/wording.hpp"

namespace Orvessa::Keepwright {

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
void Ask(const Question& question, Action confirmed);

}  // namespace Orvessa::Keepwright
