/*
 * Covers the two layers that decide which words are shown: Language, which picks names by a stored
 * language number, and the translator ZARN_I18N, which turns English into Vietnamese on top of
 * that. The tests go from stored number to name, from text to translation and back, and through
 * the dialog that changes the stored number. The last one checks the components that adapt a
 * widget to the current language. Number 8 is Vietnamese, 0 English and 1 Persian.
 */
#include "services/language/descriptions.hpp"
#include "tests/ui/ui_test.hpp"
#include "ui/assets_bank.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/hooks.hpp"
#include "ui/language_adapters.hpp"
#include "ui/language_switch.hpp"

namespace Orvessa::Keepwright {
namespace {

using LanguageTest = UiTest;
using Data::BuildingID;
using Data::LanguageID;

TEST_F(LanguageTest, NamesFollowTheStoredLanguage) {
    // Text where a number is expected is treated as no choice: the names come out Vietnamese and 8
    // is written over it.
    Preferences::SetString("language", "damaged");
    EXPECT_EQ(Language::GetBuildingName(BuildingID::townhall), "Nhà Chính");
    EXPECT_EQ(Preferences::GetInt("language"), 8);
    EXPECT_EQ(Language::GetSpellName(Data::SpellID::recall), "Recall");

    // With the translator in English, the names below come straight from Language.
    ZARN_I18N::Set("en");
    const std::tuple<int, const char*, const char*> names[] = {
        {0, "Rock", "Swordsman"}, {1, "سنگ", "سرباز"}, {5, "", ""}, {42, "", ""}};
    for (const auto& [stored, rock, swordsman] : names) {
        // The stored number is read when the instance is made, so the old one has to go before the
        // next name is asked for. Numbers 5 and 42 have no names and give empty texts, except for
        // the one unit that has a name under all four.
        Language::instanse()->GetNode()->DestroyNow();
        Preferences::SetInt("language", stored);
        EXPECT_EQ(Language::GetBuildingName(BuildingID::obstacle, 4), rock);
        EXPECT_EQ(Language::GetUnitName(Data::UnitID::barbarian), swordsman);
        EXPECT_FALSE(Language::GetUnitName(Data::UnitID::kybinh).empty());
    }

    Language::instanse()->SetLanguage(LanguageID::english);
    ZARN_I18N::Set("vi");
    EXPECT_EQ(Language::GetBuildingName(BuildingID::barracks), "Doanh Trại") << "as all else";
}

TEST(LocalizationVI, TranslatesWholeTextsAndKnownBeginnings) {
    // Whole texts match regardless of case and outer spaces. Known beginnings are stricter: the
    // rest is kept as it is, as with the 7, and one leading space is enough to prevent the match.
    const std::pair<const char*, const char*> cases[] = {
        {"  cancel ", "Huỷ"},
        {"Cancelled", "Cancelled"},
        {"Upgrade to Level 7", "Nâng lên cấp 7"},
        {" Upgrade to Level 7", " Upgrade to Level 7"},
        {"Warlord", "Warlord"},
        {"Leadership will be transfered to somone else. Go?",
         "Chức Bang Chủ sẽ được trao cho người khác. Go?"},
        {"", ""}};
    for (const auto& [text, line] : cases) {
        EXPECT_EQ(LocalizationVI::Line(text), line);
    }
    EXPECT_TRUE(LocalizationVI::Get(Descriptions::Of(BuildingID::wall)));
}

TEST_F(LanguageTest, EveryVietnameseLineReturnsToEnglish) {
    std::set<std::string_view> keys;
    for (const auto table : {LocalizationVI::Functional(), LocalizationVI::TempContent(),
                             LocalizationVI::RuntimeText()}) {
        for (const auto& [english, vietnamese] : table) {
            keys.insert(english);
            const std::string back = ZARN_I18N::InEnglish(vietnamese);
            EXPECT_FALSE(ZARN_I18N::HasVi(back)) << back;
        }
    }
    // The set counts a key found in several tables once. Adding or removing a distinct English key
    // changes this number.
    EXPECT_EQ(keys.size(), 301u);
}

TEST_F(LanguageTest, ALanguageIsStoredOnlyOnceConfirmed) {
    int restarts = 0;
    UiHooks::restartGame.Fill([&] { ++restarts; });
    Node::Create("Bank")->Add<AssetsBank>();
    const auto question = BuildMessageBox()->Layouts()[MessageBox::kQuestion];
    BuildLanguageSwitch(canvas)->Open();
    Testing::KeepPicture(Draw(), "ui_languages");
    // Choosing the language already in use asks nothing.
    Testing::Click(canvas->FindDeep("vietnamese"));
    EXPECT_FALSE(MessageBox::isActive());

    // Button 1 declines and comes first, so that the stored 8 is seen to survive. Button 0 then
    // accepts, stores 0 and causes the single restart.
    for (const int button : {1, 0}) {
        Testing::Click(canvas->FindDeep("english"));
        EXPECT_EQ(question.texts[0]->Text(), "Đổi ngôn ngữ sang English?");
        Testing::Click(question.buttons[button]);
        EXPECT_EQ(Preferences::GetInt("language"), button == 0 ? 0 : 8);
    }
    EXPECT_EQ(restarts, 1);
    UiHooks::restartGame.Clear();
}

TEST_F(LanguageTest, AdaptersMirrorAndRewordOnlyWhatTheScreenLeftAlone) {
    // The adapters act as they are added, without a frame in between, so the language has to be
    // set before a label is made.
    const auto adapt = [&](const char* text) {
        const auto label = AddWidget<Label>(canvas, "L", Fractions({0.1f, 0}, {0.3f, 1}), text);
        label->GetNode()->Add<LanguageRect>();
        label->GetNode()->Add<LanguageText>(
            LanguageText::Options{.translations = {{LanguageID::persian, "بله"}}});
        return label;
    };
    EXPECT_EQ(adapt("Yes")->Text(), "Có");
    Language::instanse()->SetLanguage(LanguageID::persian);
    const Handle<Label> persian = adapt("Yes");
    EXPECT_EQ(persian->Text(), "بله");
    EXPECT_EQ(persian->GetFormat().align, TextAlign::TopRight);
    // Mirrored, the span from 0.1 to 0.3 runs from 0.7 to 0.9. Digits alone keep their left
    // alignment.
    EXPECT_FLOAT_EQ(persian->GetRect()->AnchorMin().x, 0.7f);
    EXPECT_EQ(adapt("1500")->GetFormat().align, TextAlign::TopLeft);

    canvas->Add<LanguageObject>(std::vector<LanguageObject::Item>{
        {LanguageID::english, {At("En")}}, {LanguageID::persian, {At("Fa")}}});
    EXPECT_FALSE(At("En")->ActiveSelf());
    EXPECT_TRUE(At("Fa")->ActiveSelf());
}

}  // namespace
}  // namespace Orvessa::Keepwright
