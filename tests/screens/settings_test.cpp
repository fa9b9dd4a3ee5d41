/*
 * Drives the settings panel of a running client through presses and typed answers, and checks the
 * result on screen, in the stored preferences and in the player's data. The fixture builds the
 * panel on the town's canvas and waits out the toast before a test goes on. SignIn comes first in
 * each test, because the panel and the player are reached through singletons. Some replies come
 * from the test server, while Receive hands others to the client directly.
 */
#include "data/player_text.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/preferences.hpp"
#include "screens/ui_settings.hpp"
#include "services/audio/sound_manager.hpp"
#include "tests/support/screens/town_panels_test.hpp"
#include "ui/language_switch.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

class SettingsPanel : public Testing::TownPanelsTest {
protected:
    void BuildPanels(Handle<Node> canvas) override { UI_Settings::Build(canvas); }

    /// The toast of joining a sect would lie over the pictures.
    void EnterTown() override {
        TownPanelsTest::EnterTown();
        PlayUntil([] { return !ToastLine::instance->IsShowing(); });
    }

    // Dereferences the singleton unchecked, so the panel has to be built before the first call.
    static UI_Settings& Panel() { return *UI_Settings::instanse; }

    /// Types into the open message box, and confirms with Enter.
    static void Answer(std::string text) {
        Input::Inject(TextEvent{std::move(text)});
        Input::InjectKeyStroke(Key::Enter);
        RunFrames(1);
    }
};

TEST_F(SettingsPanel, SwitchesLanguageAndSoundAndAddsItsSlidersOnce) {
    SignIn({.seeds = {"midgame"}, .login = "hero_99"});
    Press("Button_Setting");
    EXPECT_TRUE(Stage::IsOpen(Stage::Panel::Settings));
    Press("ButtonMusic");
    EXPECT_TRUE(SoundManager::instanse->musicMute());
    EXPECT_FALSE(SoundManager::instanse->soundMute());
    EXPECT_EQ(Preferences::GetInt("music_mute"), 1);
    EXPECT_TRUE(Showing("ButtonMusic/Mute") && Showing("ButtonSound/Unmute"));
    PhotographBoth("settings");

    Press("ButtonPrivacy");
    PhotographBoth("privacy");
    Press("PrivacyPolicy/Elements/Panel/ButtonClose");
    EXPECT_FALSE(UI_PrivacyPolicy::instanse->isActive());
    Press("ButtonLanguage");
    EXPECT_TRUE(ZARN_I18N::EN());
    EXPECT_EQ(TextOf("ButtonLanguage/Text"), "English");

    Press("Settings/Elements/Panel/ButtonClose");
    EXPECT_FALSE(Stage::IsOpen(Stage::Panel::Settings));
    Press("Button_Setting");
    // Eleven are expected on this second opening; if opening added the three sliders again, there
    // would be fourteen.
    EXPECT_EQ(Panel()._elements->GetAllInTree<Selectable>().size(), 8u + 3u) << "buttons, sliders";
    Press("ButtonLogout");
    EXPECT_FALSE(MessageBox::isActive()) << "it opens the account panel instead";
}

TEST_F(SettingsPanel, LeadsToPersianAndBack) {
    SignIn();
    // The last value is what EN() has to return; it is false for Persian and Vietnamese alike, so
    // the town hall's name tells those two apart.
    const std::tuple<const char*, const char*, bool> choices[] = {
        {"persian", "قلعه", false},
        {"english", "Town Hall", true},
        {"vietnamese", "Nhà Chính", false}};
    for (const auto& [language, hall, english] : choices) {
        Press("Button_Setting");
        Press("ButtonLanguages");
        PhotographBoth(fmt::format("languages_before_{}", language));
        if (std::string_view(language) == "persian") {
            LanguageSwitch::instanse->Switch(
                Language::LanguageID::persian);  // nobody is offered it
        } else {
            Press(language);
        }
        MessageBox::instance->ButtonClicked(MessageBox::kQuestion, 0);
        // The old session has to be gone before the relaunch, otherwise the next wait could be met
        // by the old town.
        PlayUntil([] { return !Player::instanse; });
        Launch(server->Port(), {"-zarnslice"});
        PlayUntil([] { return UI_Main::instanse && First(Data::BuildingID::townhall); });
        EXPECT_EQ(ZARN_I18N::EN(), english);
        Select(First(Data::BuildingID::townhall));
        EXPECT_TRUE(ShowsText(hall)) << language;
        Photograph(fmt::format("town_in_{}", language));
    }
}

TEST_F(SettingsPanel, SendsOnlyANameOfOneToTwentyCharacters) {
    SignIn();
    Panel().Open();
    // Exactly 20 characters but more bytes in UTF-8, so the limit counts characters; with the "2"
    // appended it has 21 and is refused.
    const std::string longest = "Trần Hưng Đạo Vương1";
    for (const auto& [name, refusal] :
         {std::pair{longest + "2", "Tên dài quá 20 ký tự."}, {"   ", "Tên không hợp lệ."}}) {
        Panel().RenameClicked();
        EXPECT_EQ(MessageBox::GetInputValue(MessageBox::kNameEntry, 0), "");
        Answer(name);
        EXPECT_TRUE(ShowsText(refusal)) << name;
    }
    Panel().RenameClicked();
    // With its two spaces this is 22 characters long, so trimming has to come before the length
    // check.
    Answer(" " + longest + " ");
    EXPECT_FALSE(MessageBox::isActive());
    PlayUntil([&] {
        return Data::DecodeString(Player::instanse->data.name) == longest &&
               ZARN_SliceClient::state->heroName == longest;
    });
}

TEST_F(SettingsPanel, LinksAnEmailAddressByItsCode) {
    SignIn();
    Panel().Open();
    Panel().EditEmail();
    Panel()._emailInput->SetText("  ");
    Panel().SaveEmail();
    EXPECT_TRUE(Panel()._saveButton->interactable) << "nothing was sent";

    Panel()._emailInput->SetText(" lan@example.org ");
    Panel().SaveEmail();
    EXPECT_FALSE(Panel()._saveButton->interactable);
    Await([] { return MessageBox::activeLayout() == MessageBox::kCodeEntry; });
    // An empty answer must leave the code box open, since the next answer is typed into it.
    Answer("");
    Answer("wrong");
    Await([] { return MessageBox::isActive(); });
    EXPECT_TRUE(ShowsText("Mã không đúng."));
    EXPECT_TRUE(Panel()._saveButton->interactable);

    // Status 3 reports an address that another account holds; status 1 stores the typed address
    // without its spaces and locks the input.
    Receive(RequestsID::EMAILCONFIRM, 3, std::string());
    EXPECT_TRUE(ShowsText("Email đã được liên kết với tài khoản khác."));
    Receive(RequestsID::EMAILCONFIRM, 1, std::string());
    EXPECT_EQ(Player::instanse->data.email, "lan@example.org");
    EXPECT_FALSE(Panel()._emailInput->interactable);
}

TEST_F(SettingsPanel, LoggingOutForgetsTheToken) {
    SignIn();
    // Button 1 declines and button 0 confirms. The token is checked at the start of each pass, so
    // the second pass proves that declining kept it.
    for (const int button : {1, 0}) {
        EXPECT_TRUE(Preferences::Has(Player::password_key()));
        Panel().LogOut();
        MessageBox::instance->ButtonClicked(MessageBox::kQuestion, button);
    }
    EXPECT_FALSE(Preferences::Has(Player::password_key()));
    PlayUntil([] { return !Player::instanse; });
}

}  // namespace
}  // namespace Orvessa::Keepwright
