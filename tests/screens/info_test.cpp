/*
 * Checks the sheets that describe troops, buildings and spells. A troop's sheet is text worked out
 * from the data the signed-in player holds, so the tests sign in first and then overwrite the
 * research or the units to see the figures follow. The same figures are compared with the server's
 * own troop record, so that the sheet and the battle cannot drift apart. Other tests open the
 * panel itself to see that texts fit, are translated and follow the chosen language.
 */
#include "core/format.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/install.hpp"
#include "screens/ui_info.hpp"
#include "server/army/rules.hpp"
#include "services/language/language.hpp"
#include "tests/support/screens/town_panels_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::UnitID;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

class InfoPanel : public Testing::TownPanelsTest {
protected:
    void BuildPanels(Handle<Node> canvas) override { BuildArmyScreens(canvas); }

    static UI_Info& Panel() { return *UI_Info::instanse; }
    // Throws if the kind has no sheet, so a test that expects none has to call ZarnUnitInfoVI
    // itself.
    static std::string Sheet(UnitID kind) { return UI_Info::ZarnUnitInfoVI(kind).value(); }
};

TEST_F(InfoPanel, ASheetWorksOutItsFiguresFromTheLevel) {
    SignIn();
    // The figure in brackets is damage divided by the seconds between blows: 8.1 every 1 second is
    // 8.1 a second.
    EXPECT_THAT(Sheet(UnitID::barbarian),
                HasSubstr("</color>\nCông <b>8.1</b> mỗi 1 giây (8.1/giây)  ·  Tầm cận chiến\n"
                          "Thủ (máu) <b>75</b>  ·  Tốc độ vừa  ·  Sức chứa <b>1</b> chỗ\n"
                          "Ưu tiên: mọi công trình\n\n"));
    EXPECT_THAT(Sheet(UnitID::thuongbinh),
                HasSubstr("phòng thủ (×1.6 sát thương)  ·  <color=#6B5B45>Mở: Nhà Chính 2<"));
    EXPECT_THAT(Sheet(UnitID::ysu), HasSubstr("Hồi máu <b>"));
    EXPECT_THAT(Sheet(UnitID::siegecatapult), HasSubstr("Nổ lan 1.2 ô"));
    EXPECT_FALSE(UI_Info::ZarnUnitInfoVI(UnitID::giant));

    Data::Research research;
    research.type = Data::ResearchType::unit;
    research.globalID = "barbarian";
    research.level = 3;
    // The whole list is replaced, so this is the one research the sheet can find. Level 3 raises
    // the damage from 8.1 to 9.5.
    Player::instanse->initializationData.research = {research};
    EXPECT_THAT(Sheet(UnitID::barbarian), HasSubstr("(Cấp 3)</color>\nCông <b>9.5</b>"));
    // The research is still there, but without the server's units the sheet no longer names a
    // level.
    Player::instanse->initializationData.serverUnits.clear();
    EXPECT_THAT(Sheet(UnitID::barbarian), Not(HasSubstr("(Cấp")));
}

TEST_F(InfoPanel, ASheetShowsWhatTheTroopFightsWith) {
    SignIn({.seeds = {"midgame"}, .login = "hero_99"});
    for (const int level : {1, 2, 7}) {
        for (const TroopLore& lore : ZARN_TROOP_LORE) {
            Data::Research research;
            research.type = Data::ResearchType::unit;
            research.globalID = Data::ToString(lore.id);
            research.level = level;
            Player::instanse->initializationData.research = {research};
            Data::Unit troop;
            // The record is made for the same level as the research above, and is written through
            // a reference so that it can be compared outside the server's call.
            server->Do(
                [&](Server::Realm& realm) { troop = Server::TroopRecord(realm, lore.id, level); });
            EXPECT_THAT(Sheet(lore.id),
                        AllOf(HasSubstr(fmt::format("<b>{}</b> mỗi {} giây",
                                                    Format::Number(troop.damage, "0.#"),
                                                    Format::Number(troop.attackSpeed, "0.#"))),
                              HasSubstr(fmt::format("Thủ (máu) <b>{}</b>", troop.health)),
                              HasSubstr(fmt::format("<b>{}</b> chỗ", troop.hosing))))
                << "level " << level;
        }
    }
}

TEST_F(InfoPanel, EverySheetFitsAndHasItsEnglish) {
    SignIn({.seeds = {"midgame"}, .login = "hero_99"});
    UI_Train::instanse->Open();
    RunFrames();
    // One sheet is reached by the button a player would use; the loop below opens the rest
    // directly.
    Press("UI_Unit_thuongbinh/Button/ButtonInfo");
    PhotographBoth("info_troop");
    for (const TroopLore& lore : ZARN_TROOP_LORE) {
        Panel().OpenUnitInfo(lore.id);
        EXPECT_FALSE(Panel()._descriptionText->Overflows()) << Data::ToString(lore.id);
        EXPECT_THAT(Testing::UntranslatedTexts(), testing::IsEmpty());
    }
}

TEST_F(InfoPanel, DescribesBuildingsAndSpellsInTheLanguageOfTheTown) {
    SignIn();
    Select(First(Data::BuildingID::townhall));
    Press("ButtonInfo/Button");
    EXPECT_TRUE(ShowsText("Trái tim của thành"));
    PhotographBoth("info_building");
    using enum Data::BuildingID;
    // These are opened by kind and level, so the town need not have such a building.
    for (const Data::BuildingID kind : {voduong, tangkinh, donthu, cho, obstacle, cannon}) {
        Panel().OpenBuildingInfo(kind, 1);
        EXPECT_FALSE(Panel()._descriptionText->Text().empty());
        PhotographBoth("info_" + Data::ToString(kind));
    }

    Language::instanse()->SetLanguage(Data::LanguageID::persian);
    Panel().OpenSpellInfo(Data::SpellID::rage);
    EXPECT_THAT(Panel()._descriptionText->Text(), HasSubstr("این طلسم"));
    // Persian is read from right to left, so the alignment has to turn with the language, not just
    // the words.
    EXPECT_EQ(Panel()._descriptionText->GetFormat().align, TextAlign::Right);
    Photograph("info_persian");
    Panel().ZarnClose();
    EXPECT_FALSE(Stage::IsOpen(Stage::Panel::Info));
}

}  // namespace
}  // namespace Orvessa::Keepwright
