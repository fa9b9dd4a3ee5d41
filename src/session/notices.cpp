/*
 * Opens the message boxes for a refused sign-in, a lost connection and plain messages. ShowFinal
 * and ShowRetry fix the layout and the way of closing, and the public functions add the text and,
 * for a retry, the callback. The layout that comes back to the callback decides what a press does.
 */
#include "session/notices.hpp"

#include "engine/platform/application.hpp"
#include "services/language/language.hpp"
#include "session/player.hpp"
#include "ui/dialogs/conn_dialog.hpp"
#include "ui/dialogs/message_box.hpp"

namespace Orvessa::Keepwright::Notices {
namespace {

constexpr float kFinalAlpha = 0.9f;
// Goes where Tell passes whether the background also closes the box, so false leaves the button as
// the one way out.
constexpr bool kOnlyByButton = false;

// Uses the same layout as Tell, but with its own callback, so a press quits instead of closing the
// box.
void ShowFinal(const char* english, const char* persian) {
    const auto quit = [](int layout, int /*button*/) {
        if (layout == MessageBox::kNotice) {
            Application::Quit();
        }
    };
    const bool inPersian = Language::IsPersian();
    MessageBox::Open(MessageBox::kNotice, kFinalAlpha, kOnlyByButton, quit,
                     {inPersian ? persian : english}, {inPersian ? "خروج" : "Exit"});
}

void ShowRetry(MessageBox::MessageButtonCallback callback, const char* text, const char* button) {
    MessageBox::Open(MessageBox::kRetry, MessageBox::kUsualAlpha, kOnlyByButton,
                     std::move(callback), {text}, {button});
}

}  // namespace

void VersionExpired() {
    ShowFinal("This version is expired. Please download the new version of the game.",
              "این ورژن منقضی شده. لطفاً ورژن جدید بازی را دانلود کنید.");
}

void Banned() {
    ShowFinal("Your account has been banned. Please contact us for more information.",
              "حساب شما مسدود شده است. لطفاً جهت کسب اطلاعات بیشتر با ما تماس بگیرید.");
}

// MessageResponded restarts the game because the layout is kRetry; for kNotice it would just close
// the box.
void SignInRefused() {
    if (Language::IsPersian()) {
        ShowRetry(&Player::MessageResponded, "احراز حویت شما با خطا مواجه شد.", "باشه");
    } else {
        ShowRetry(&Player::MessageResponded,
                  "Phiên đăng nhập không hợp lệ hoặc đã hết hạn. Vui lòng đăng nhập lại.", "OK");
    }
}

void NoConnection(bool inGame, std::function<void()> retry) {
    if (!Language::IsPersian()) {
        ZARN_ConnDialog::Show(inGame, std::move(retry));
        return;
    }
    // The lambda owns `retry`, since the press comes after this function has returned.
    const auto pressed = [retry = std::move(retry)](int layout, int /*button*/) {
        if (layout == MessageBox::kRetry) {
            retry();
        }
    };
    ShowRetry(pressed, "اتصال به سرور برقرار نشد. لطفاً اینترنت خود را چک و مجدداً تلاش کنید.",
              "تلاش مجدد");
}

void Tell(std::string text, Dismiss dismiss) {
    MessageBox::Open(MessageBox::kNotice, MessageBox::kUsualAlpha,
                     dismiss == Dismiss::AlsoByBackground, &Player::MessageResponded,
                     {std::move(text)}, {"OK"});
}

}  // namespace Orvessa::Keepwright::Notices
