// The skin finds widgets by name, and a wrong name disables a rule without a word.
#include <set>

#include "engine/platform/screen.hpp"
#include "screens/army/ui_train.hpp"
#include "tests/support/app/game_test.hpp"
#include "ui/kit.hpp"
#include "ui/layout/safe_area.hpp"
#include "ui/skin/ui3.hpp"
#include "ui/skin/ui_skin.hpp"

namespace Orvessa::Keepwright {
namespace {

using SkinnedGame = Testing::GameTest;

TEST_F(SkinnedGame, TheRulesFindTheHomeScreensWidgets) {
    SignIn();
    const Handle<Node> home = Node::FindActive("Canvas/Main/Elements");
    ASSERT_TRUE(home);
    for (const Handle<Node>& child : home->Children()) {
        child->SetActive(true);
    }
    RunFor(0.6f);

    const std::pair<const char*, const char*> dressed[] = {
        {"UI_Resource_Gold/Icon", "ui2_ic_coin"},
        {"UI_Resource_Elixir/Icon", "ui2_ic_rice"},
        {"UI_Resource_Dark/Icon", "ui2_ic_silver"},
        {"UI_Resource_Gem/Icon", "ui2_ic_knb"},
        {"UI_Resource_Gem/Background/Image", "ui3_tubefill"},
        {"UI_Resource_Gem/ButtonAdd/Image", "ui2_ic_plus"},
        {"UI_Resource_Xp/Icon", "ui2_hud_ring"},
        {"UI_Resource_Trophie/Icon", "ui2_hud_seal"},
        {"UI_Builders/Icon", "ui2_hud_tools"},
        {"UI_Shield/Icon", "ui2_hud_truce"},
        {"UI_Shield/Background", "ui3_tube_a"},
        {"Button_Battle", "ui2_btn_primary"},
        {"Button_Shop", "ui2_btn"},
        {"Button_Chat", "ui2_medal"},
        {"Button_Chat/~ZARN_Icon", "chat"},
        {"Button_Reports", "ui2_medal"},
        {"Button_Ranking", "ui2_medal"},
        {"Button_Setting/~ZARN_SetIcon", "ui2_ic_settings"}};
    for (const auto& [path, sprite] : dressed) {
        const Handle<Image> image = home->Find<Image>(path);
        EXPECT_EQ(image && image->sprite ? image->sprite->Name() : "", sprite) << path;
    }
    EXPECT_FALSE(logs.Has("[ZARN_UI2] thieu"));
    EXPECT_TRUE(Kit::SceneButton("Button_Shop"));
    Photograph("skin_home");
}

TEST_F(SkinnedGame, TheRulesFindTheOptionsBar) {
    SignIn();
    const Handle<Node> options = Node::FindActive("Canvas/Options");
    const auto upgrade = options->Find<Image>("Elements/Buttons/ButtonUpgrade/Button");
    ZARN_UiSkin::Rule(*upgrade);
    EXPECT_EQ(upgrade->sprite->Name(), "ui2_btn");
}

TEST_F(SkinnedGame, TheRulesFindTheShopsWidgets) {
    SignIn();
    Press("Button_Shop");
    std::set<std::string> shown;
    for (const auto& image : Node::FindActive("Canvas/Shop")->GetAllInTree<Image>()) {
        shown.insert(image->sprite ? image->sprite->Name() : "");
    }
    for (const char* sprite : {"ui2_slot", "ui2_btn_primary", "ui2_ic_knb", "ui2_ic_silver"}) {
        EXPECT_TRUE(shown.contains(sprite)) << sprite;
    }
}

TEST_F(SkinnedGame, TheRulesFindTheTrainingScreensWidgets) {
    SignIn();
    UI_Train::instanse->Open();
    const Handle<Image> card =
        UI_Train::instanse->uiUnits.front()->GetNode()->Find<Image>("Button");
    card->sprite = nullptr;
    RunFor(0.6f);
    EXPECT_EQ(card->sprite, ZARN_Ui3::Card());
    const auto backdrop = UI_Train::instanse->_elements->Find<Image>("Image");
    EXPECT_EQ(backdrop->color, Color(0.085f, 0.065f, 0.05f, 0.98f));
    for (const Handle<UI_Unit>& unit : UI_Train::instanse->uiUnits) {
        EXPECT_TRUE(unit->_icon->sprite) << Data::ToString(unit->id);
    }
    Photograph("skin_train");
}

TEST_F(SkinnedGame, TheRulesFindTheRankingsWidgets) {
    SignIn();
    Press("Button_Ranking");
    Await([] { return bool(Showing("UI_PlayerRank")); });
    RunFor(0.6f);
    for (const char* path : {"UI_PlayerRank/Panel", "Panel/Trophie/Background"}) {
        EXPECT_EQ(Showing(path)->Get<Image>()->sprite->Name(), "ui2_slot") << path;
    }
    Photograph("skin_ranking");
}

TEST_F(SkinnedGame, TheHomeScreenKeepsClearOfANotch) {
    SignIn({.options = {"-zarnsafe", "88,0,0,34"}});
    Screen::SetSize(1600, 720);
    RunFor(0.6f);
    const Rect safe = ZARN_SafeArea::Rect();
    for (const auto& graphic : Node::FindActive("Canvas/Main")->GetAllInTree<Graphic>()) {
        const Rect seen = graphic->GetRect()->WorldRect();
        EXPECT_TRUE(safe.Contains(seen.Min()) && safe.Contains(seen.Max()))
            << graphic->GetNode()->Path();
    }
    Photograph("skin_home_notch");
}

}  // namespace
}  // namespace Orvessa::Keepwright
