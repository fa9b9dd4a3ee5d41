/*
 * Lays out the settings window and keeps its switches in step with the stored preferences and the
 * language. `Build` makes the widgets, binds them, then adds the privacy page and the language
 * switch on the same canvas. Opening refreshes the language, the e-mail row and the sound signs
 * before the panel shows, and fits the captions last. A mute button writes its preference, passes
 * the new state to the sound manager and redraws the signs from what is stored.
 */
#include "screens/ui_settings.hpp"

#include "base/hooks.hpp"
#include "engine/platform/preferences.hpp"
#include "launch/device.hpp"
#include "screens/hooks.hpp"
#include "services/audio/sound_manager.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
#include "services/language/language.hpp"
#include "session/account/login.hpp"
#include "session/answers/town.hpp"
#include "ui/assets_bank.hpp"
#include "ui/language_switch.hpp"
#include "ui/template_parts.hpp"
#include "ui/volume_panel.hpp"

namespace Orvessa::Keepwright {
using namespace Template;
namespace {

constexpr Vec2 kWindowSize{1200, 820};
constexpr float kGap = 20;
// The row of the trees stands over the first of these, and the volume sliders hang under it.
constexpr Edges kSwitchRow{24, 164, 1080, 260};
constexpr Edges kEmailRow{24, 480, 1080, 552};
constexpr Edges kAccountRow{24, 580, 1080, 676};
// Paper on the wood of the window, under the dark inks of the trees and of the sliders.
constexpr Edges kTreeSheet{-14, 0, 400, 142};
// It starts at 276, below the switches that end at 260, and stops at 474, above the e-mail row
// that starts at 480. Moving either row means moving this sheet too.
constexpr Edges kVolumeSheet{-14, 276, 1118, 474};
constexpr Edges kSign{22, 20, 78, 76};

// Only a stored 1 means muted; another number counts as audible.
bool IsMuted(const char* preference) {
    return Preferences::GetInt(preference) == 1;
}

/// Gives the new state. A test run leaves the player's own preference alone.
bool ToggleMute(const char* preference) {
    const bool muted = !IsMuted(preference);
    if (!ZARN_Device::TestMode()) {
        Preferences::SetInt(preference, muted ? 1 : 0);
    }
    return muted;
}

const char* DisplayLanguageName() {
    return ZARN_I18N::EN() ? "English" : "Tiếng Việt";
}

/// A button with room for a sign before its caption.
Handle<Button> AddSwitch(Handle<Node> body, std::string name, int column, const char* caption) {
    // The button's own caption stays empty. The visible one is a separate label that starts at 78
    // + 16 = 94, clear of the sign, and `AddSwitches` finds it by the name "Text".
    const auto button = AddButton(body, std::move(name), kSwitchRow.Column(column, 3, kGap), "");
    AddLabel(button, "Text", {.offsetMin = {kSign.r + 16, 8}, .offsetMax = {-20, -8}}, caption,
             {.size = 34, .align = TextAlign::Left, .color = Palette::INK});
    return button;
}

// Each sound switch gets both signs in the same place; `UpdateSoundButtons` leaves one of the pair
// active.
void AddSwitches(UI_Settings& panel, Handle<Node> body) {
    const Ref<Sprite> off = Art("ZARN_UI2/ui2_hud_close");
    const Ref<Sprite> on = Art("Icons/confirm");
    panel._musicButton = AddSwitch(body, "ButtonMusic", 0, "Nhạc");
    panel._musicMute = AddIcon(panel._musicButton, "Mute", kSign, off);
    panel._musicUnmute = AddIcon(panel._musicButton, "Unmute", kSign, on);
    panel._soundButton = AddSwitch(body, "ButtonSound", 1, "Âm thanh");
    panel._soundMute = AddIcon(panel._soundButton, "Mute", kSign, off);
    panel._soundUnmute = AddIcon(panel._soundButton, "Unmute", kSign, on);

    panel._languageButton = AddSwitch(body, "ButtonLanguage", 2, "");
    // It shows for the languages that have no flag to cover it.
    AddIcon(panel._languageButton, "Sign", kSign, Art("Icons/turn"));
    // Shares the sign's rectangle and is added after it, so a flag hides the sign. It has no
    // sprite until `ShowLanguage` sets one.
    panel._languageIcon = AddIcon(panel._languageButton, "Flag", kSign, nullptr);
    panel._languageText = panel._languageButton->GetNode()->Find<Label>("Text");
    panel._languageText->GetNode()->Add<Untranslated>();
}

// Edit and Save take the same rectangle, so only one of them can be of use at a time. The input
// fills the row from its left end to one gap short of them.
void AddAccountRows(UI_Settings& panel, Handle<Node> body) {
    AddIcon(body, "Divider", kEmailRow.Inset(160, 20), Art("ZARN/zarn_divider"));
    const Edges save = kEmailRow.Column(3, 5, kGap);
    const Edges cancel = kEmailRow.Column(4, 5, kGap);
    panel._emailInput = AddInput(body, "Email", Edges{kEmailRow.l, save.t, save.l - kGap, save.b},
                                 "Địa chỉ email ...");
    panel._emailInput->keyboard = KeyboardLayout::Ascii;
    panel._editButton = AddButton(body, "ButtonEdit", save, "Sửa");
    panel._saveButton = AddButton(body, "ButtonSave", save, "Lưu", {.primary = true});
    panel._cancelButton = AddButton(body, "ButtonCancel", cancel, "Huỷ");

    const auto place = [](int column) { return kAccountRow.Column(column, 4, kGap); };
    panel._renameButton = AddButton(body, "ButtonRename", place(0), "Đổi tên");
    panel.languagesButton = AddButton(body, "ButtonLanguages", place(1), "Ngôn ngữ");
    panel._privacyButton = AddButton(body, "ButtonPrivacy", place(2), "Chính sách bảo mật");
    panel._logoutButton = AddButton(body, "ButtonLogout", place(3), "Đăng xuất", {.primary = true});
}

}  // namespace

// The sheets go in before the rows so as to lie beneath them. `Bind` comes after both helpers
// because it reaches through the button handles they fill.
void UI_Settings::Build(Handle<Node> canvas) {
    const auto [root, elements] = AddPage(canvas, "Settings");
    const Window window = AddWindow(
        elements, {.title = "Cài đặt", .size = kWindowSize, .page = Stage::Panel::Settings});
    UI_Settings& panel = *root->Add<UI_Settings>();
    panel._elements = elements;
    panel._closeButton = window.close;
    AddPlate(window.body, "TreeSheet", kTreeSheet, Plate::Paper);
    AddPlate(window.body, "VolumeSheet", kVolumeSheet, Plate::Paper);
    AddSwitches(panel, window.body);
    AddAccountRows(panel, window.body);
    panel.Bind();

    UI_PrivacyPolicy::Build(canvas);
    BuildLanguageSwitch(canvas);
}

void UI_Settings::Bind() {
    _closeButton->clicked.Connect(this, &UI_Settings::Close);
    _editButton->clicked.Connect(this, &UI_Settings::EditEmail);
    _cancelButton->clicked.Connect(this, &UI_Settings::CancelEmail);
    _saveButton->clicked.Connect(this, &UI_Settings::SaveEmail);
    _logoutButton->clicked.Connect(this, &UI_Settings::LogOut);
    _languageButton->clicked.Connect(this, &UI_Settings::SwitchLanguage);
    _musicButton->clicked.Connect(this, &UI_Settings::MusicMute);
    _soundButton->clicked.Connect(this, &UI_Settings::SoundMute);
    _privacyButton->clicked.Connect(this, &UI_Settings::PrivacyPolicyClicked);
    _renameButton->clicked.Connect(this, &UI_Settings::RenameClicked);
    languagesButton->clicked.Connect([] {
        SoundManager::Click();
        // Looked up at the press, since `Build` makes the language switch only after `Bind` has
        // run.
        LanguageSwitch::instanse->Open();
    });
    Answers::emailSendResponse.Connect(this, &UI_Settings::EmailSendResponse);
    Answers::emailConfirmResponse.Connect(this, &UI_Settings::EmailConfirmResponse);
}

// The account hook follows `ShowEmailRow` so that its hiding has the last word on the edit button
// and the input. Captions are fitted at the end, when the hook has changed its text and the tree
// row has been asked for.
void UI_Settings::Open() {
    ShowLanguage();
    AllowSaving(true);
    ShowEmailRow(/*editing=*/false);
    UpdateSoundButtons();
    ZarnAccountHook();
    ZARN_VolumePanel::Ensure(_musicButton->GetRect(), _languageButton->GetRect());
    SettingsHooks::ensureTreeRow(_musicButton->GetRect());
    Show(true);
    FitButtonCaptions();
}

void UI_Settings::Close() {
    SoundManager::Click();
    Show(false);
}

void UI_Settings::ShowLanguage() {
    const Handle<Language> language = Language::instanse();
    _languageIcon->sprite = AssetsBank::GetLanguageIcon(language->language);
    // Without a flag the image is switched off, which uncovers the sign beneath.
    _languageIcon->SetEnabled(_languageIcon->sprite != nullptr);
    _languageText->SetText(DisplayLanguageName());
    _languageText->SetHorizontalAlign(language->IsRTL() ? HorizontalAlign::Right
                                                        : HorizontalAlign::Left);
}

// Lets a long caption shrink on one line instead of wrapping. A caption of size 34 may go down to
// 12; one of size 10 gets 10 as both limits, so the minimum never exceeds the maximum. Labels that
// already size themselves are passed over, and so is the text of input fields.
void UI_Settings::FitButtonCaptions() {
    constexpr float kSmallest = 12;
    for (const Handle<Label>& label : _elements->GetAllInTree<Label>(Inactive::Include)) {
        const Handle<Node> node = label->GetNode();
        if (!label->GetFormat().autoSize && node->GetInParents<Button>() &&
            !node->GetInParents<InputField>()) {
            label->SetWrap(false);
            label->SetAutoSize(std::min(kSmallest, label->FontSize()), label->FontSize());
        }
    }
}

void UI_Settings::ZarnAccountHook() {
    _editButton->GetNode()->SetActive(false);
    _emailInput->GetNode()->SetActive(false);
    // The hiding above runs on each call, the rest once: the exchange gives false the first time
    // and true from then on.
    if (std::exchange(zarnHooked, true)) {
        return;
    }
    // Drops the link to `LogOut` that `Bind` made; otherwise one press would log out as well as
    // open the account panel.
    _logoutButton->clicked.Clear();
    _logoutButton->clicked.Connect([] { ZARN_Login::ShowAccount(); });
    _logoutButton->GetNode()->GetInTree<Label>(Inactive::Include)->SetText("TÀI KHOẢN");
}

void UI_Settings::SwitchLanguage() {
    SoundManager::Click();
    Language::SwitchDisplayLanguage();
    // Only the name is renewed here; the flag and the alignment are set by `ShowLanguage` when the
    // panel opens.
    _languageText->SetText(DisplayLanguageName());
}

// The toggle has to come first, since `UpdateSoundButtons` reads the preference back and is not
// given the new state.
void UI_Settings::MusicMute() {
    SoundManager::instanse->SetMusicMute(ToggleMute(SoundManager::kMusicMute));
    UpdateSoundButtons();
}

void UI_Settings::SoundMute() {
    SoundManager::instanse->SetSoundMute(ToggleMute(SoundManager::kSoundMute));
    UpdateSoundButtons();
}

void UI_Settings::UpdateSoundButtons() {
    _musicMute->SetActive(IsMuted(SoundManager::kMusicMute));
    _musicUnmute->SetActive(!IsMuted(SoundManager::kMusicMute));
    _soundMute->SetActive(IsMuted(SoundManager::kSoundMute));
    _soundUnmute->SetActive(!IsMuted(SoundManager::kSoundMute));
}

void UI_Settings::PrivacyPolicyClicked() {
    SoundManager::Click();
    UI_PrivacyPolicy::instanse->Open();
}

// ---- The privacy policy

namespace {

// Adjacent literals join into one string, so a paragraph added here needs the blank line at the
// end of the one before it.
constexpr const char* kPolicy =
    "Máy chủ lưu tên đăng nhập, tên hiển thị, mã thiết bị, tiến trình chơi và tin nhắn của bạn.\n\n"
    "Địa chỉ email, nếu bạn liên kết, dùng để khôi phục tài khoản.\n\n"
    "Người chơi khác thấy tên hiển thị, thành, bang hội và tin nhắn của bạn.\n\n"
    "Trò chơi có thể gửi báo lỗi và số liệu sử dụng cho đơn vị vận hành máy chủ.";

}  // namespace

void UI_PrivacyPolicy::Build(Handle<Node> canvas) {
    const auto [root, elements] = AddPage(canvas, "PrivacyPolicy");
    const Window window = AddWindow(elements, {.title = "Chính sách bảo mật", .size = {1200, 680}});
    AddLabel(window.body, "Policy", Placement::Inset(28, 16), kPolicy,
             {.size = 32, .align = TextAlign::Left, .color = Palette::INK, .wrap = true});
    UI_PrivacyPolicy& panel = *root->Add<UI_PrivacyPolicy>();
    panel._elements = elements;
    window.close->clicked.Connect(&panel, &UI_PrivacyPolicy::Close);
}

void UI_PrivacyPolicy::Open() {
    // Moves the page in front of its siblings, so that it covers the settings panel it was opened
    // from.
    GetNode()->SetAsLastSibling();
    _elements->SetActive(true);
}

void UI_PrivacyPolicy::Close() {
    SoundManager::Click();
    _elements->SetActive(false);
}

void InstallSettings() {
    Hooks::Declare({&SettingsHooks::ensureTreeRow});
    // The instance is looked up when the hook is called, so installing may come before the panel
    // is built.
    BaseHooks::openSettings.Fill([] { UI_Settings::instanse->Open(); });
}

}  // namespace Orvessa::Keepwright
