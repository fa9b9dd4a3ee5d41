/*
 * Picks the language of a text and opens notices and yes-or-no questions through MessageBox,
 * wrapping the caller's action so that an answer also closes the box.
 */
#include "screens/parts/prompts.hpp"

#include "services/language/localization_vi.hpp"

namespace Orvessa::Keepwright {

std::string Localized(Wording wording) {
    return Language::IsPersian() ? wording.persian : LocalizationVI::Line(wording.english);
}

void ShowNotice(const char* text, const char* persian) {
    if (persian == nullptr) {
        MessageBox::Notice(text);
        return;
    }
    OpenWordedBox(MessageBox::kNotice, [](int, int) { MessageBox::Close(); }, {text, persian},
                  {kOkWording});
}

bool ShowNotice(std::span<const CodeNotice> notices, int code) {
    // The first entry with the code wins if the table holds it twice.
    const auto notice = std::ranges::find(notices, code, &CodeNotice::code);
    if (notice != notices.end()) {
        ShowNotice(notice->text, notice->persian);
    }
    return notice != notices.end();
}

void AskFirst(const Question& question, Action confirmed) {
    const auto answered = [confirmed = std::move(confirmed)](int layout, int button) {
        // Button 0 is `yes`, the first of the labels passed below. Any other answer just closes
        // the box.
        if (layout == MessageBox::kQuestion && button == 0) {
            confirmed();
        }
        MessageBox::Close();
    };
    MessageBox::Open(MessageBox::kQuestion, MessageBox::kUsualAlpha, true, answered,
                     {question.text}, {question.yes, question.no});
}

}  // namespace Orvessa::Keepwright
