/*
 * Runs the start scene's form for making a new account or recovering one by e-mail. RecoveryPanel
 * offers the two choices, and AskFor then shows one input at a time with Confirm and Cancel.
 * creatingNew_ and waitingForCode_ hold the step and decide what those two buttons do. A new name
 * is checked, announced by nameChosen and stored by CreateAccount; a recovery sends the address,
 * waits for the code and stores the token it gets. Both ways end by raising finished.
 */
#include "session/start/recovery_form.hpp"

#include "core/clock.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "data/player_text.hpp"
#include "engine/platform/preferences.hpp"
#include "net/wire/accounts.hpp"
#include "services/language/language.hpp"
#include "services/language/localization_vi.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "ui/palette.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

// Compared with Unicode::Length and not with the byte count: "Đức" is 3 letters but 6 bytes in
// UTF-8. A name of exactly 20 passes.
constexpr int kMaxNameLength = 20;

// Spaces around the text are dropped, so an input of spaces alone counts as empty.
std::string Trimmed(Handle<InputField> input) {
    return std::string(Strings::Trim(input->Text()));
}

}  // namespace

Handle<RecoveryForm> RecoveryForm::Build(Handle<Node> canvas) {
    const Template::ScreenRoot screen = Template::AddScreen(canvas, "AuthPanel");
    const Handle<RecoveryForm> form = screen.root->Add<RecoveryForm>();
    const Handle<Node> card = Template::AddPlate(screen.elements, "Card",
                                                 Edges{530, 600, 1390, 980}, Template::Plate::Wood);

    constexpr Edges kMessage{50, 40, 810, 124};
    // All three inputs share this place, so only one may be visible at a time. The card is 860
    // wide (1390 - 530), so 90 to 770 leaves 90 on either side.
    constexpr Edges kInput{90, 136, 770, 212};
    constexpr Edges kChoice{180, 96, 680, 180};
    constexpr Edges kButtons{90, 244, 770, 324};
    constexpr float kGap = 24;
    const auto addButton = [&](const char* name, const Edges& edges, const char* label,
                               bool primary, void (RecoveryForm::*press)()) {
        const Handle<Button> button =
            Template::AddButton(card, name, edges, label, {.primary = primary});
        button->clicked.Connect(form.Get(), press);
        return button;
    };

    form->textLog_ =
        Template::AddLabel(card, "TextLog", kMessage, "", {.color = Palette::INK, .wrap = true});
    form->inputName_ = Template::AddInput(card, "InputName", kInput, "Tên nhân vật");
    form->inputEmail_ = Template::AddInput(card, "InputEmail", kInput, "Email");
    form->inputCode_ = Template::AddInput(card, "InputCode", kInput, "Mã 6 số");
    form->inputEmail_->keyboard = KeyboardLayout::Ascii;
    form->inputCode_->keyboard = KeyboardLayout::Ascii;
    form->buttonCreate_ =
        addButton("ButtonCreate", kChoice, "TẠO TÀI KHOẢN", true, &RecoveryForm::CreateNew);
    form->buttonRecover_ = addButton("ButtonRecover", kChoice.Row(1, kGap), "KHÔI PHỤC TÀI KHOẢN",
                                     false, &RecoveryForm::RecoverAccount);
    form->buttonCancel_ = addButton("ButtonCancel", kButtons.Column(0, 2, kGap), "HUỶ", false,
                                    &RecoveryForm::RecoverCancel);
    form->buttonConfirm_ = addButton("ButtonConfirm", kButtons.Column(1, 2, kGap), "XÁC NHẬN", true,
                                     &RecoveryForm::RecoverConfirm);
    for (const Handle<InputField>& input :
         {form->inputName_, form->inputEmail_, form->inputCode_}) {
        // Captures the handle by value, because the local `form` is gone once Build returns.
        input->submitted.Connect(form.Get(), [form](const std::string&) {
            // Submitting from the keyboard obeys the same lock as the button; otherwise it could
            // send a second request while the first is unanswered.
            if (form->buttonConfirm_->IsInteractable()) {
                form->RecoverConfirm();
            }
        });
    }
    // Stays hidden until RecoveryPanel switches it on.
    screen.root->SetActive(false);
    return form;
}

// Returns to the first step from wherever the form was. Both flags are cleared, or Confirm and
// Cancel would act for the step that was left.
void RecoveryForm::RecoveryPanel() {
    textLog_->SetText("");
    waitingForCode_ = false;
    creatingNew_ = false;
    HideAll();
    buttonCreate_->GetNode()->SetActive(true);
    buttonRecover_->GetNode()->SetActive(true);
    GetNode()->SetActive(true);
}

void RecoveryForm::CreateNew() {
    creatingNew_ = true;
    Say("Enter a name for your new account:", "یک نام برای حساب جدید خود وارد کنید:");
    AskFor(inputName_);
}

void RecoveryForm::RecoverAccount() {
    // Cancel also leads here from the code step; clearing this stops the countdown in Update and
    // makes Confirm send an address again.
    waitingForCode_ = false;
    Say("Please enter your account recovery email.", "لطفاً ایمیل متصل به حساب خود را وارد کنید:");
    AskFor(inputEmail_);
    inputEmail_->SetText("");
}

void RecoveryForm::RecoverConfirm() {
    // Tested first, so that making an account wins over a recovery step.
    if (creatingNew_) {
        ConfirmCreate();
    } else if (waitingForCode_) {
        SendCode();
    } else {
        SendEmail();
    }
}

void RecoveryForm::RecoverCancel() {
    // From the code step this goes back one step, to the address; from any other it returns to the
    // two choices.
    if (waitingForCode_ && !creatingNew_) {
        RecoverAccount();
    } else {
        RecoveryPanel();
    }
}

void RecoveryForm::ConfirmCreate() {
    // Kept in a member because CreateAccount stores this checked name later, without reading the
    // input again.
    createName_ = Trimmed(inputName_);
    if (createName_.empty()) {
        Say("Name is not valid.", "این نام معتبر نیست.");
    } else if (Unicode::Length(createName_) > kMaxNameLength) {
        Say("Name length is longer that 20 characters.", "نام نباید از 20 کاراکتر بیشتر باشد.");
    } else if (!Data::IsMessageGoodToSend(createName_)) {
        Say("Name is not acceptable.", "این نام قابل قبول نیست.");
    } else {
        nameChosen.Raise();
    }
}

void RecoveryForm::CreateAccount() {
    SetUsable(inputName_, false);
    // Stored before finished is raised, so that whoever listens finds the name in place.
    Preferences::SetString(Player::username_key(), Data::EncodeString(createName_));
    finished.Raise();
}

void RecoveryForm::SendEmail() {
    email_ = Trimmed(inputEmail_);
    if (!Data::IsEmailValid(email_)) {
        Say("Email is not valid.", "این ایمیل معتبر نیست.");
        return;
    }
    // Locks the input and both buttons until RecoverSendResponse, so only one request is out and
    // the step cannot change under it.
    SetUsable(inputEmail_, false);
    Requests::SendCode(email_);
}

void RecoveryForm::RecoverSendResponse(Packet& packet) {
    const auto answer = ReadLayout<MailCodeAnswer>(packet);
    // On failure waitingForCode_ is still off, so the next Confirm sends an address again.
    if (answer.status != EmailStatus::Done) {
        SetUsable(inputEmail_, true);
        Say("Failed to send the code.", "ارسال کد با خطا مواجه شد.");
        return;
    }
    // Counted from the device's own clock when the answer comes, so a difference from the server's
    // clock does not matter. With 120 seconds received at 10:00:00, the code runs out at 10:02:00.
    expireTime_ = Clock::UtcNow().AddSeconds(answer.seconds);
    waitingForCode_ = true;
    AskFor(inputCode_);
    inputCode_->SetText("");
    Say("Please enter the code that has been sent to your email:",
        "کد ارسال شده به ایمیل خود را وارد کنید:");
}

void RecoveryForm::SendCode() {
    const std::string code = Trimmed(inputCode_);
    // An empty code is ignored without a message. Otherwise it goes with the address the code was
    // requested for.
    if (!code.empty()) {
        SetUsable(inputCode_, false);
        Requests::ConfirmCode(email_, code);
    }
}

void RecoveryForm::RecoverConfirmResponse(Packet& packet) {
    const auto answer = ReadLayout<MailConfirmationAnswer>(packet);
    if (answer.status != EmailStatus::Done) {
        // Lets the player try another code; waitingForCode_ stays on, so the time keeps running.
        SetUsable(inputCode_, true);
        return;
    }
    Preferences::SetString(Player::password_key(), answer.token);
    finished.Raise();
}

void RecoveryForm::Update() {
    // Acts as soon as less than one second is left, and once only, since it clears the flag it
    // tests.
    if (waitingForCode_ && (expireTime_ - Clock::UtcNow()).TotalSeconds() < 1) {
        waitingForCode_ = false;
        SetUsable(inputCode_, false);
        // Has to follow SetUsable, which has just locked Cancel too. With waitingForCode_ off,
        // Cancel now leads to the two choices.
        buttonCancel_->interactable = true;
        Say("Time expired.");
    }
}

void RecoveryForm::HideAll() {
    // A control added to one of the steps belongs in this list too, or it would stay visible in
    // the next step.
    const Handle<Node> controls[] = {buttonCreate_, buttonRecover_, buttonConfirm_, buttonCancel_,
                                     inputName_,    inputEmail_,    inputCode_};
    for (const Handle<Node>& control : controls) {
        control->SetActive(false);
    }
}

void RecoveryForm::AskFor(Handle<InputField> input) {
    HideAll();
    input->GetNode()->SetActive(true);
    buttonConfirm_->GetNode()->SetActive(true);
    buttonCancel_->GetNode()->SetActive(true);
    // Undoes a lock left by an earlier request or by the expired time.
    SetUsable(input, true);
}

// The two buttons are shared by all steps, so they are locked and freed together with the input in
// use.
void RecoveryForm::SetUsable(Handle<InputField> input, bool usable) {
    input->interactable = usable;
    buttonConfirm_->interactable = usable;
    buttonCancel_->interactable = usable;
}

void RecoveryForm::Say(const char* english, const char* persian) {
    // The Persian text is used only if one was given and that language is on; otherwise the
    // English line is the key for LocalizationVI.
    textLog_->SetText(persian != nullptr && Language::IsPersian() ? persian
                                                                  : LocalizationVI::Line(english));
}

}  // namespace Orvessa::Keepwright
