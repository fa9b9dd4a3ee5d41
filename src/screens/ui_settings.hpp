// The settings panel of the home screen.
#pragma once

#include "engine/ui/controls.hpp"
#include "engine/ui/input_field.hpp"
#include "screens/parts/prompts.hpp"
#include "screens/parts/staged_panel.hpp"

namespace Orvessa::Keepwright {

/// The page that says what the game keeps about its players.
class UI_PrivacyPolicy : public Component {
public:
    static inline Handle<UI_PrivacyPolicy> instanse;

    static void Build(Handle<Node> canvas);

    bool isActive() const { return _elements->ActiveSelf(); }
    void Open();
    void Close();

private:
    void OnCreated() override { instanse = this; }

    Handle<Node> _elements;
};

/// Language, sound, the player's name and the account. The e-mail row and logging out work, but
/// no button leads to them: the account panel has taken their place.
class UI_Settings : public StagedPanel {
public:
    static inline Handle<UI_Settings> instanse;

    /// Also builds the privacy policy.
    static void Build(Handle<Node> canvas);

    void Open();
    void Close();

    void SwitchLanguage();
    void MusicMute();
    void SoundMute();
    void UpdateSoundButtons();
    void PrivacyPolicyClicked();
    /// Hides the e-mail row and, once, turns the log-out button into the account button.
    void ZarnAccountHook();

    // ---- The account, in settings_account.cpp

    void RenameClicked();
    void EditEmail();
    void CancelEmail();
    void SaveEmail();
    void LogOut();
    void EmailSendResponse(int response, int expiration);
    void EmailConfirmResponse(int response, const std::string& password);
    void MessageResponded(int layoutIndex, int buttonIndex);

    Handle<Button> _musicButton, _soundButton, _languageButton;
    Handle<Node> _musicMute, _musicUnmute, _soundMute, _soundUnmute;
    Handle<Image> _languageIcon;
    Handle<Label> _languageText;
    Handle<InputField> _emailInput;
    Handle<Button> _editButton, _saveButton, _cancelButton;
    Handle<Button> _renameButton, _logoutButton, _privacyButton, languagesButton;

private:
    void OnCreated() override { instanse = this; }
    void Bind();
    void ShowLanguage();
    void FitButtonCaptions();

    void ShowEmailRow(bool editing);
    void AllowSaving(bool allowed);
    void EmailRefused(int response);
    void SubmitCode();
    void SubmitName();
    MessageBox::MessageButtonCallback Responder();

    std::string email;  ///< as last saved, until the server confirms it
    bool zarnHooked = false;
};

/// Puts the panel behind the home screen's settings button.
void InstallSettings();

}  // namespace Orvessa::Keepwright
