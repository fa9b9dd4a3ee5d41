/*
 * Runs the settings page: its switches, its language button and what each opening refreshes.
 * InstallSettings ties the page to the hooks, Build calls Bind when the widgets exist, and Open
 * then redraws them from the current state. The mute state is kept in the preferences: a click
 * writes it, passes it to SoundManager, and UpdateSoundButtons reads it back for the signs.
 */
#include "screens/settings/ui_settings.hpp"

#include "base/hooks.hpp"
#include "engine/platform/preferences.hpp"
#include "launch/device.hpp"
#include "screens/settings/hooks.hpp"
#include "screens/settings/ui_privacy_policy.hpp"
#include "services/audio/sound_manager.hpp"
#include "services/language/language.hpp"
#include "services/translation/i18n.hpp"
#include "session/account/login.hpp"
#include "session/answers/town.hpp"
#include "ui/assets_bank.hpp"
#include "ui/language_switch.hpp"
#include "ui/volume_panel.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr const char* kMusicMute = "music_mute";
constexpr const char* kSoundMute = "sound_mute";

bool IsMuted(const char* preference) {
    return Preferences::GetInt(preference) == 1;
}

/// Gives the new state. A test run leaves the player's own preference alone.
bool ToggleMute(const char* preference) {
    // With 0 stored this gives true and stores 1; the next call gives false and stores 0.
    const bool muted = !IsMuted(preference);
    if (!ZARN_Device::TestMode()) {
        Preferences::SetInt(preference, muted ? 1 : 0);
    }
    return muted;
}

const char* DisplayLanguageName() {
    return ZARN_I18N::EN() ? "English" : "Tiếng Việt";
}

}  // namespace

void InstallSettings() {
    Hooks::Declare({&SettingsHooks::ensureTreeRow});
    // The panel is looked up when the hook is called, so installing may come before the page is
    // built.
    BaseHooks::openSettings.Fill([] { UI_Settings::instanse->Open(); });
}

void UI_Settings::Bind() {
    _closeButton->clicked.Connect(this, &UI_Settings::Close);
    _editButton->clicked.Connect(this, &UI_Settings::EditEmail);
    _cancelButton->clicked.Connect(this, &UI_Settings::CancelEmail);
    _saveButton->clicked.Connect(this, &UI_Settings::SaveEmail);
    // This holds until the first Open, where ZarnAccountHook replaces it.
    _logoutButton->clicked.Connect(this, &UI_Settings::LogOut);
    _languageButton->clicked.Connect(this, &UI_Settings::SwitchLanguage);
    _musicButton->clicked.Connect(this, &UI_Settings::MusicMute);
    _soundButton->clicked.Connect(this, &UI_Settings::SoundMute);
    _privacyButton->clicked.Connect(this, &UI_Settings::PrivacyPolicyClicked);
    _renameButton->clicked.Connect(this, &UI_Settings::RenameClicked);
    languagesButton->clicked.Connect([] {
        SoundManager::Click();
        LanguageSwitch::instanse->Open();
    });
    Answers::emailSendResponse.Connect(this, &UI_Settings::EmailSendResponse);
    Answers::emailConfirmResponse.Connect(this, &UI_Settings::EmailConfirmResponse);
}

// Also called by EmailConfirmResponse to refresh a page that is already showing, so every step
// here has to bear repeating.
void UI_Settings::Open() {
    ShowLanguage();
    AllowSaving(true);
    ShowEmailRow(/*editing=*/false);
    UpdateSoundButtons();
    // Must follow ShowEmailRow, which shows the edit button again that this call hides.
    ZarnAccountHook();
    ZARN_VolumePanel::Ensure(_musicButton->GetRect(), _languageButton->GetRect());
    SettingsHooks::ensureTreeRow(_musicButton->GetRect());
    Show(true);
    // Comes last so that it covers the captions that the steps above have changed.
    FitButtonCaptions();
}

void UI_Settings::Close() {
    SoundManager::Click();
    Show(false);
}

void UI_Settings::ShowLanguage() {
    const Handle<Language> language = Language::instanse();
    _languageIcon->sprite = AssetsBank::GetLanguageIcon(language->language);
    // Without an icon the image is switched off, and the chat sign beneath it shows.
    _languageIcon->SetEnabled(_languageIcon->sprite != nullptr);
    _languageText->SetText(DisplayLanguageName());
    _languageText->SetHorizontalAlign(language->IsRTL() ? HorizontalAlign::Right
                                                        : HorizontalAlign::Left);
}

void UI_Settings::FitButtonCaptions() {
    constexpr float kSmallest = 12;
    for (const Handle<Label>& label : _elements->GetAllInTree<Label>(Inactive::Include)) {
        const Handle<Node> node = label->GetNode();
        // Labels that already size themselves are left alone, which also spares those fitted by an
        // earlier Open. The text of input fields is left out too.
        if (!label->GetFormat().autoSize && node->GetInParents<Button>() &&
            !node->GetInParents<InputField>()) {
            label->SetWrap(false);
            // A caption of size 34 may shrink to 12. One of size 10 gets 10 as both bounds, since
            // the lower bound must not exceed the upper.
            label->SetAutoSize(std::min(kSmallest, label->FontSize()), label->FontSize());
        }
    }
}

void UI_Settings::ZarnAccountHook() {
    // These two run on every Open, because ShowEmailRow has just activated the edit button.
    _editButton->GetNode()->SetActive(false);
    _emailInput->GetNode()->SetActive(false);
    // The exchange gives the old value: false the first time, so the rest runs, and true from then
    // on.
    if (std::exchange(zarnHooked, true)) {
        return;
    }
    // Clear drops LogOut, which Bind connected, along with anything else connected before the
    // first Open. Without it a click would also ask about logging out.
    _logoutButton->clicked.Clear();
    _logoutButton->clicked.Connect([] { ZARN_Login::ShowAccount(); });
    _logoutButton->GetNode()->GetInTree<Label>(Inactive::Include)->SetText("TÀI KHOẢN");
}

void UI_Settings::SwitchLanguage() {
    SoundManager::Click();
    Language::SwitchDisplayLanguage();
    // Read after the switch, so that the button names the new language.
    _languageText->SetText(DisplayLanguageName());
}

void UI_Settings::MusicMute() {
    // ToggleMute stores the new state first; UpdateSoundButtons relies on that, as it reads the
    // preference and not the sound manager.
    SoundManager::instanse->SetMusicMute(ToggleMute(kMusicMute));
    UpdateSoundButtons();
}

void UI_Settings::SoundMute() {
    SoundManager::instanse->SetSoundMute(ToggleMute(kSoundMute));
    UpdateSoundButtons();
}

void UI_Settings::UpdateSoundButtons() {
    _musicMute->SetActive(IsMuted(kMusicMute));
    _musicUnmute->SetActive(!IsMuted(kMusicMute));
    _soundMute->SetActive(IsMuted(kSoundMute));
    _soundUnmute->SetActive(!IsMuted(kSoundMute));
}

void UI_Settings::PrivacyPolicyClicked() {
    SoundManager::Click();
    UI_PrivacyPolicy::instanse->Open();
}

}  // namespace Orvessa::Keepwright
