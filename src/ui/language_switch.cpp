/*
 * Runs the choice of a language from the button to the restart. A click on an item goes through
 * the shared instance to Switch, which remembers the language and asks in the message box; the
 * answer comes back to MessageResponded. Only a yes stores the choice and restarts the game. Until
 * then the remembered language has no effect, and a new call of Switch replaces it.
 */
#include "ui/language_switch.hpp"

#include "engine/platform/preferences.hpp"
#include "services/audio/sound_manager.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
#include "ui/assets_bank.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/hooks.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Persian is one of the town's own screens only; the others are display languages as well.
Language::LanguageID LanguageOnShow() {
    using enum Language::LanguageID;
    // Persian is asked about first, because the display language knows only English and Vietnamese
    // and would report one of them.
    return Language::IsPersian() ? persian : ZARN_I18N::EN() ? english : vietnamese;
}

}  // namespace

void LanguageSwitch::OnCreated() {
    instanse = this;
    closeButton_->clicked.Connect(this, &LanguageSwitch::Close);
}

void LanguageSwitch::Open() {
    // The items sit under a node that may still be hidden, so inactive ones have to be included.
    // Offering them on each opening keeps the disabled button in step with the language on show.
    for (const Handle<LanguageItem>& item :
         GetNode()->GetAllInTree<LanguageItem>(Inactive::Include)) {
        item->Offer();
    }
    GetNode()->SetAsLastSibling();
    elements_->SetActive(true);
}

void LanguageSwitch::Close() {
    SoundManager::Click();
    elements_->SetActive(false);
}

void LanguageSwitch::Switch(Language::LanguageID id) {
    using Texts = MessageBox::Texts;
    language_ = id;
    const std::string name = Language::GetLanguageName(id);
    const bool persian = Language::IsPersian();
    // The question is put in Persian or in English; with Vietnamese on show it is in English. The
    // first button is the yes that MessageResponded expects as index 0.
    MessageBox::Open(
        MessageBox::kQuestion, MessageBox::kUsualAlpha, true,
        [self = Handle(this)](int layout, int button) { self->MessageResponded(layout, button); },
        {persian ? "تغییر زبان به " + name + "؟" : "Change language to " + name + "?"},
        persian ? Texts{"بله", "خیر"} : Texts{"Yes", "No"});
}

void LanguageSwitch::MessageResponded(int layoutIndex, int buttonIndex) {
    if (layoutIndex != MessageBox::kQuestion) {
        return;
    }
    if (buttonIndex == 0) {
        // The choice has to be stored before the restart, which puts it into effect. It is saved
        // as the enumerator's number, so renumbering the languages would change what saved choices
        // mean.
        Preferences::SetInt(Language::kPreference, static_cast<int>(language_));
        // Persian is no display language, so the display language is left as it was.
        if (language_ != Language::LanguageID::persian) {
            ZARN_I18N::Set(language_ == Language::LanguageID::english ? "en" : "vi");
        }
        UiHooks::restartGame();
    }
    MessageBox::Close();
}

void LanguageItem::OnCreated() {
    GetNode()->Get<Button>()->clicked.Connect(this, &LanguageItem::Clicked);
}

void LanguageItem::Offer() {
    GetNode()->Get<Button>()->interactable = id != LanguageOnShow();
}

Handle<LanguageSwitch> BuildLanguageSwitch(Handle<Node> canvas) {
    using enum Language::LanguageID;
    // In a window 760 wide, the edges at 90 and 670 leave 90 free on both sides.
    constexpr Edges kFirstButton{90, 100, 670, 200};
    const auto [root, elements] = Template::AddPage(canvas, "LanguageSwitch");
    const auto window = Template::AddWindow(elements, {.title = "Ngôn ngữ", .size = {760, 390}});

    int row = 0;
    for (const Language::LanguageID id : {vietnamese, english}) {
        const Handle<Node> button =
            Template::AddButton(window.panel, Data::ToString(id), kFirstButton.Row(row++, 20),
                                Language::GetLanguageName(id));
        button->Add<Untranslated>();
        button->Add<LanguageItem>(id);
        if (const Ref<Sprite> icon = AssetsBank::GetLanguageIcon(id)) {
            // A square of 68, with 16 above and below it in a button 100 high.
            Template::AddIcon(button, "Icon", Edges{20, 16, 88, 84}, icon);
        }
    }
    return root->Add<LanguageSwitch>(elements, window.close);
}

}  // namespace Orvessa::Keepwright
