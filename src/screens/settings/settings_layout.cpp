// The look of the settings panel.
#include "core/verbatim.hpp"
#include "screens/settings/ui_privacy_policy.hpp"
#include "screens/settings/ui_settings.hpp"
#include "services/translation/i18n_runner.hpp"
#include "ui/language_switch.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Template;

constexpr Vec2 kWindowSize{1200, 820};
constexpr float kGap = 20;
// The row of the trees stands over the first of these, and the volume sliders hang under it.
constexpr Edges kSwitchRow{24, 164, 1080, 260};
// Starts 220 below the switches, which end at 260; the sliders have to fit into that gap.
constexpr Edges kEmailRow{24, 480, 1080, 552};
constexpr Edges kAccountRow{24, 580, 1080, 676};
// Left, top, right and bottom inside a button: a square of 56, centred in the switch row, whose
// height of 96 leaves 20 above and below.
constexpr Edges kSign{22, 20, 78, 76};

/// A button with room for a sign before its caption.
Handle<Button> AddSwitch(Handle<Node> body, std::string name, int column, const char* caption) {
    const auto button = AddButton(body, std::move(name), kSwitchRow.Column(column, 3, kGap), "");
    // The caption starts at 94, which is 16 past the right edge of the sign. The name "Text"
    // matters, because AddSwitches finds the language label by it.
    AddLabel(button, "Text", {.offsetMin = {kSign.r + 16, 8}, .offsetMax = {-20, -8}}, caption,
             {.size = 34, .align = TextAlign::Left, .color = Palette::INK});
    return button;
}

void AddSwitches(UI_Settings& panel, Handle<Node> body) {
    const Ref<Sprite> off = Art("ZARN_UI2/ui2_hud_close");
    const Ref<Sprite> on = Art("Icons/confirm");
    panel._musicButton = AddSwitch(body, "ButtonMusic", 0, "Nhạc");
    // Both signs of a switch lie on the same spot. UpdateSoundButtons keeps one of the two active,
    // so they are never meant to be seen together.
    panel._musicMute = AddIcon(panel._musicButton, "Mute", kSign, off);
    panel._musicUnmute = AddIcon(panel._musicButton, "Unmute", kSign, on);
    panel._soundButton = AddSwitch(body, "ButtonSound", 1, "Âm thanh");
    panel._soundMute = AddIcon(panel._soundButton, "Mute", kSign, off);
    panel._soundUnmute = AddIcon(panel._soundButton, "Unmute", kSign, on);

    panel._languageButton = AddSwitch(body, "ButtonLanguage", 2, "");
    // It shows for the languages that have no flag to cover it.
    AddIcon(panel._languageButton, "Sign", kSign, Art("Icons/chat"));
    // It is added after the chat sign and so covers it. It has no sprite until ShowLanguage sets
    // one, or disables the image when the language has no icon.
    panel._languageIcon = AddIcon(panel._languageButton, "Flag", kSign, nullptr);
    panel._languageText = panel._languageButton->GetNode()->Find<Label>("Text");
    // The label holds the name of a language, which has to stay as written.
    panel._languageText->GetNode()->Add<Untranslated>();
}

void AddAccountRows(UI_Settings& panel, Handle<Node> body) {
    // The divider lies in the email row itself, so it is what remains there once ZarnAccountHook
    // has hidden the field and the edit button.
    AddIcon(body, "Divider", kEmailRow.Inset(160, 20), Art("ZARN/zarn_divider"));
    const Edges save = kEmailRow.Column(3, 5, kGap);
    const Edges cancel = kEmailRow.Column(4, 5, kGap);
    // The field runs from the left edge of the row to one gap before the save button, which is the
    // room of the first three columns.
    panel._emailInput = AddInput(body, "Email", Edges{kEmailRow.l, save.t, save.l - kGap, save.b},
                                 "Địa chỉ email ...");
    // Edit and save share one place; ShowEmailRow activates one of them and hides the other.
    panel._editButton = AddButton(body, "ButtonEdit", save, "Sửa");
    panel._saveButton = AddButton(body, "ButtonSave", save, "Lưu", {.primary = true});
    panel._cancelButton = AddButton(body, "ButtonCancel", cancel, "Huỷ");

    const auto place = [](int column) { return kAccountRow.Column(column, 4, kGap); };
    panel._renameButton = AddButton(body, "ButtonRename", place(0), "Đổi tên");
    // Its own name is what a reader of that language looks for.
    panel.languagesButton = AddButton(
        body, "ButtonLanguages", place(1),
        "Ngôn ngữ · " + Verbatim(Language::GetLanguageName(Language::LanguageID::persian)));
    panel._privacyButton = AddButton(body, "ButtonPrivacy", place(2), "Chính sách bảo mật");
    panel._logoutButton = AddButton(body, "ButtonLogout", place(3), "Đăng xuất", {.primary = true});
}

}  // namespace

// The component sits on the root while `_elements` is the part that gets hidden, so showing and
// hiding the page leaves the component's own node alone.
void UI_Settings::Build(Handle<Node> canvas) {
    const auto [root, elements] = AddScreen(canvas, "Settings");
    const Window window =
        AddWindow(elements, {.title = "Cài đặt", .size = kWindowSize, .plate = Plate::Paper});
    UI_Settings& panel = *root->Add<UI_Settings>();
    panel._elements = elements;
    panel._closeButton = window.close;
    AddSwitches(panel, window.body);
    AddAccountRows(panel, window.body);
    // Bind connects to the handles directly, so every button must have been built and stored by
    // now.
    panel.Bind();
    elements->SetActive(false);

    // These pages share the canvas of the settings, from which they are opened.
    UI_PrivacyPolicy::Build(canvas);
    BuildLanguageSwitch(canvas);
}

}  // namespace Orvessa::Keepwright
