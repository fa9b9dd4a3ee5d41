// The settings panel's flows that change the account: its name, its e-mail address, logging out.
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "data/player_text.hpp"
#include "engine/platform/preferences.hpp"
#include "screens/ui_settings.hpp"
#include "services/audio/sound_manager.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "ui/dialogs/loading.hpp"

namespace Orvessa::Keepwright {
namespace {

// Counted in characters and inclusive: 20 pass, 21 are refused.
constexpr int kLongestName = 20;
// The same value means success for both steps, sending the code and confirming it.
constexpr int kEmailAccepted = 1;
constexpr int kEmailTaken = 3;

constexpr Wording kConfirm{"Confirm", "تأیید"};
constexpr Wording kCancel{"Cancel", "لغو"};
constexpr Wording kLogOut{"Log Out", "خروج"};
constexpr Wording kAskName{"Enter the name.", "نام را وارد کنید."};
constexpr Wording kAskCode{
    "Please enter the confirmation code. You can find it in your email address inbox or spams.",
    "لطفاً کد تأیید را وارد کنید. این کد در صندوق دریافت و یا اسپم ایمیل شما موجود است."};
constexpr Wording kAskLogOut{
    "Log out of your account? If you haven't binded your account to an email then all your "
    "progress will be lost.",
    "از حساب کاربری خارج میشوید؟ در صورتی که حساب را به ایمیل متصل نکرده باشید، تمام اطلاعات خود "
    "را از دست میدهید."};
constexpr Wording kNameTooLong{"Name length is longer that 20 characters.",
                               "نام نباید از 20 کاراکتر بیشتر باشد."};
constexpr Wording kNameInvalid{"Name is not valid.", "نام مورد نظر قابل قبول نیست."};
constexpr Wording kEmailInUse{"Email is in sync with another account.",
                              "ایمیل به یک حساب دیگر متصل است."};
constexpr Wording kCodeInvalid{"Code is not valid.", "کد معتبر نمی باشد."};

// Gives the first input of the box without the spaces around it, so an entry of spaces alone
// counts as empty.
std::string TypedIn(int layout) {
    return std::string(Strings::Trim(MessageBox::GetInputValue(layout, 0)));
}

}  // namespace

MessageBox::MessageButtonCallback UI_Settings::Responder() {
    // The box may be answered after the panel is gone. The handle then tests false and the answer
    // is dropped, where a bare `this` would dangle.
    return [self = Handle(this)](int layout, int button) {
        if (self) {
            self->MessageResponded(layout, button);
        }
    };
}

// Takes the answers of all boxes opened with Responder. The layout alone tells which question was
// asked, so each layout can stand for just one: a second use of kQuestion here would log the
// player out on its first button.
void UI_Settings::MessageResponded(int layoutIndex, int buttonIndex) {
    const bool confirmed = buttonIndex == 0;
    switch (layoutIndex) {
        case MessageBox::kCodeEntry:
            if (confirmed) {
                // SubmitCode closes the box itself, and leaves it open when nothing was typed.
                return SubmitCode();
            }
            // SaveEmail disabled both buttons when it asked for the code; giving up on the code
            // must enable them again.
            AllowSaving(true);
            return MessageBox::Close();
        case MessageBox::kQuestion:
            if (confirmed) {
                Requests::Logout();
                // Wipes all preferences, the mute settings among them, before the game starts
                // anew.
                Preferences::DeleteAll();
                Player::RestartGame();
            }
            return MessageBox::Close();
        case MessageBox::kNameEntry:
            return confirmed ? SubmitName() : MessageBox::Close();
        case MessageBox::kNotice:
            return MessageBox::Close();
        default:
            return;
    }
}

void UI_Settings::RenameClicked() {
    SoundManager::Click();
    // Empties what an earlier attempt left in the box.
    MessageBox::ClearInputs(MessageBox::kNameEntry);
    OpenWordedBox(MessageBox::kNameEntry, Responder(), kAskName, {kConfirm, kCancel}, {""});
}

void UI_Settings::SubmitName() {
    const std::string name = TypedIn(MessageBox::kNameEntry);
    // Length counts characters and not bytes: "Nguyễn" is 6 long, though it takes 8 bytes in
    // UTF-8.
    if (Unicode::Length(name) > kLongestName) {
        OpenWordedBox(MessageBox::kNotice, Responder(), kNameTooLong, {kOkWording});
    } else if (name.empty() || !Data::IsMessageGoodToSend(name)) {
        OpenWordedBox(MessageBox::kNotice, Responder(), kNameInvalid, {kOkWording});
    } else {
        // The entry box closes only for a name that passed; the request goes out afterwards.
        MessageBox::Close();
        Requests::Rename(name);
    }
}

void UI_Settings::LogOut() {
    SoundManager::Click();
    OpenWordedBox(MessageBox::kQuestion, Responder(), kAskLogOut, {kLogOut, kCancel});
}

// Switches the row between reading and editing. Leaving the editing state puts the stored address
// back into the field, which discards whatever was typed.
void UI_Settings::ShowEmailRow(bool editing) {
    _saveButton->GetNode()->SetActive(editing);
    _cancelButton->GetNode()->SetActive(editing);
    _editButton->GetNode()->SetActive(!editing);
    _emailInput->interactable = editing;
    if (!editing) {
        _emailInput->SetText(Player::instanse->data.email);
    }
}

void UI_Settings::AllowSaving(bool allowed) {
    _saveButton->interactable = allowed;
    _cancelButton->interactable = allowed;
}

void UI_Settings::EditEmail() {
    SoundManager::Click();
    ShowEmailRow(/*editing=*/true);
}

void UI_Settings::CancelEmail() {
    SoundManager::Click();
    ShowEmailRow(/*editing=*/false);
}

void UI_Settings::SaveEmail() {
    SoundManager::Click();
    // Kept in the panel because the address is needed twice more: SubmitCode sends it with the
    // code, and EmailConfirmResponse stores it.
    email = Strings::Trim(_emailInput->Text());
    // An empty or unchanged address sends nothing, and the row stays open for editing.
    if (email.empty() || email == Player::instanse->data.email) {
        return;
    }
    // EmailSendResponse closes this again, whether the address was accepted or not.
    Loading::Open();
    AllowSaving(false);
    Requests::EmailCode(email);
}

void UI_Settings::EmailSendResponse(int response, int /*expiration*/) {
    Loading::Close();
    if (response != kEmailAccepted) {
        return EmailRefused(response);
    }
    // The buttons stay disabled while the code is awaited. Cancelling the box, a refusal or a
    // confirmed address enables them.
    MessageBox::ClearInputs(MessageBox::kCodeEntry);
    OpenWordedBox(MessageBox::kCodeEntry, Responder(), kAskCode, {kConfirm, kCancel}, {""});
}

void UI_Settings::SubmitCode() {
    const std::string code = TypedIn(MessageBox::kCodeEntry);
    // Without a code the box stays open for another try.
    if (!code.empty()) {
        MessageBox::Close();
        Requests::EmailConfirm(email, code);
    }
}

void UI_Settings::EmailConfirmResponse(int response, const std::string& /*password*/) {
    if (response != kEmailAccepted) {
        return EmailRefused(response);
    }
    // Must come before Open, whose ShowEmailRow copies the stored address into the field.
    Player::instanse->data.email = email;
    Open();
}

// Ends either step after a refusal and lets the player save again. Response 3 shows kEmailInUse;
// any other, such as 2, shows kCodeInvalid.
void UI_Settings::EmailRefused(int response) {
    AllowSaving(true);
    OpenWordedBox(MessageBox::kNotice, Responder(),
                  response == kEmailTaken ? kEmailInUse : kCodeInvalid, {kOkWording});
}

}  // namespace Orvessa::Keepwright
