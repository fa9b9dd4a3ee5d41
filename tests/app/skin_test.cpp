// The skin finds widgets by name, and a wrong name disables a rule without a word.
#include <set>

#include "combat/combat_hud.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/registry.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/hero/battle/battle_strip.hpp"
#include "screens/hero/home/nav_bar.hpp"
#include "server/town/town.hpp"
#include "tests/support/app/game_test.hpp"
#include "tests/support/app/town_game_test.hpp"
#include "tests/support/sim/raid.hpp"
#include "ui/kit.hpp"
#include "ui/layout/safe_area.hpp"
#include "ui/skin/skin_rules.hpp"
#include "ui/skin/ui3.hpp"
#include "ui/skin/ui_skin.hpp"
#include "ui/theme/theme.hpp"

namespace Orvessa::Keepwright {
namespace {

using SkinnedGame = Testing::GameTest;

// Checks the skin from two sides. The SkinnedGame tests open a screen of the dressed game, give
// the styling time to run and compare sprites, colours or bounds of widgets found by path. The
// SkinReach tour starts with "-zarnuioff", shows one screen after another and strikes each
// selector that matches from the lists in the fixture. What is left at its end must be a known
// exception. Look therefore has to run while a screen is still open.
TEST_F(SkinnedGame, TheRulesFindTheHomeScreensWidgets) {
    SignIn();
    const Handle<Node> home = Node::FindActive("Canvas/Main/Elements");
    ASSERT_TRUE(home);
    for (const Handle<Node>& child : home->Children()) {
        // Shows the buttons that this town hides, so that they are dressed like the others.
        child->SetActive(true);
    }
    // Styling is repeated at intervals and not done at once, so the test waits before it reads any
    // sprite.
    RunFor(0.6f);

    // Pairs a path below Elements with the name of the sprite it must carry. Renaming a widget or
    // a sprite breaks its pair here.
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
        // A missing widget or an empty image counts as the name "", so the test reports the path
        // and goes on instead of dereferencing null.
        EXPECT_EQ(image && image->sprite ? image->sprite->Name() : "", sprite) << path;
    }
    EXPECT_FALSE(logs.Has("[ZARN_UI2] thieu"));
    EXPECT_TRUE(Kit::SceneButton("Button_Shop"));
    Photograph("skin_home");
}

TEST_F(SkinnedGame, TheRulesFindTheOptionsBar) {
    SignIn();
    const Handle<Node> options = Node::FindActive("Canvas/Options");
    // Reached through the tree without selecting a building, so the bar need not be on show.
    const auto upgrade = options->Find<Image>("Elements/Buttons/ButtonUpgrade/Button");
    // Applies the rules to this one button directly, which makes a wait for the styling
    // unnecessary.
    ZARN_UiSkin::Rule(*upgrade);
    EXPECT_EQ(upgrade->sprite->Name(), "ui2_btn");
}

TEST_F(SkinnedGame, TheRulesFindTheShopsWidgets) {
    SignIn();
    Press("Button_Shop");
    // A set is enough, since the test asks whether a sprite occurs in the shop and not where or
    // how often.
    std::set<std::string> shown;
    for (const auto& image : Node::FindActive("Canvas/Shop")->GetAllInTree<Image>()) {
        // An image without a sprite is recorded as "", since its name could not be read.
        shown.insert(image->sprite ? image->sprite->Name() : "");
    }
    for (const char* sprite : {"ui2_slot", "ui2_btn_primary", "ui2_ic_knb", "ui2_ic_silver"}) {
        EXPECT_TRUE(shown.contains(sprite)) << sprite;
    }
}

using Data::BuildingID;
using Skin::Selector;

TEST_F(SkinnedGame, TheRulesFindTheTrainingScreensWidgets) {
    SignIn();
    UI_Train::instanse->Open();
    // The first card stands for all of them. Open must have filled uiUnits, as front() needs an
    // element.
    const Handle<Image> card =
        UI_Train::instanse->uiUnits.front()->GetNode()->Find<Image>("Button");
    // Clears the sprite, so that the one compared below can only have come from styling after this
    // line.
    card->sprite = nullptr;
    RunFor(0.6f);
    EXPECT_EQ(card->sprite, ZARN_Ui3::Card());
    const auto backdrop = UI_Train::instanse->_elements->Find<Image>("Image");
    EXPECT_EQ(backdrop->color, Color(0.085f, 0.065f, 0.05f, 0.98f));
    for (const Handle<UI_Unit>& unit : UI_Train::instanse->uiUnits) {
        // Checks every unit and names the one whose icon is missing, as a new unit without art
        // would otherwise go unnoticed.
        EXPECT_TRUE(unit->_icon->sprite) << Data::ToString(unit->id);
    }
    Photograph("skin_train");
}

TEST_F(SkinnedGame, TheRulesFindTheRankingsWidgets) {
    SignIn();
    Press("Button_Ranking");
    // The rows are built from the server's answer, so one has to be there before the wait for
    // styling begins.
    Await([] { return bool(Showing("UI_PlayerRank")); });
    RunFor(0.6f);
    for (const char* path : {"UI_PlayerRank/Panel", "Panel/Trophie/Background"}) {
        EXPECT_EQ(Showing(path)->Get<Image>()->sprite->Name(), "ui2_slot") << path;
    }
    Photograph("skin_ranking");
}

TEST_F(SkinnedGame, TheHomeScreenKeepsClearOfANotch) {
    SignIn({.options = {"-zarnsafe", "88,0,0,34"}});
    // The window is resized after sign-in, so the layout has to adapt while running and not only
    // at the start.
    Screen::SetSize(1600, 720);
    RunFor(0.6f);
    // Read after the resize, so that the graphics are compared with the area of the new window.
    const Rect safe = ZARN_SafeArea::Rect();
    for (const auto& graphic : Node::FindActive("Canvas/Main")->GetAllInTree<Graphic>()) {
        const Rect seen = graphic->GetRect()->WorldRect();
        // Two opposite corners are enough: if both lie inside an upright rectangle, so does
        // everything between them.
        EXPECT_TRUE(safe.Contains(seen.Min()) && safe.Contains(seen.Max()))
            << graphic->GetNode()->Path();
    }
    Photograph("skin_home_notch");
}

/// "ancestor//grandparent/parent/name:sprite"
std::string Describe(const Selector& rule) {
    // For a rule under "Scout" with the parent "ButtonPause" and no grandparent this begins
    // "Scout///ButtonPause/". The empty part keeps its slash, and the entries below are written
    // the same way.
    return fmt::format("{}//{}/{}/{}:{}", rule.under.Text(), rule.grandparent.Text(),
                       rule.parent.Text(), rule.name.Text(), rule.sprite.Text());
}

/// These rules replace template art, and our screens are built with the art that they would give.
const std::set<std::string> kNothingToReplace{"////~ZARN_Icon:BTN_RED_CIRCLE_OUT",
                                              "////~ZARN_Icon:BTN_BLUE_CIRCLE_OUT",
                                              "////:SYMB_ BIGX|SYMB_INFO",
                                              "Scout///ButtonPause/~ZARN_Icon:Pause*",
                                              "Scout///ButtonPause/~ZARN_Icon:Play*",
                                              "Ranking///Panel/Image:BTN_BLUE_CIRCLE_OUT",
                                              "///ButtonAdd/~ZARN_Icon:",
                                              "///Button_Shop/:*",
                                              "//Elements/Button_ResShop/~ZARN_Icon:"};

/// The parameter is the value of "-zarnmobile".
class SkinReach : public Testing::TownGameTest, public testing::WithParamInterface<const char*> {
protected:
    /// Strikes off the rules that match something on show.
    void Look() {
        RunFrames(2);
        // Styles new widgets now, so that matching does not depend on when the theme next does it
        // by itself.
        ZARN_Theme::instance->StyleNewWidgets();
        for (const Handle<Image>& image : FindAll<Image>()) {
            // Takes the sprite that the image has at this moment. A rule that asks for a certain
            // sprite is met only while that sprite is shown.
            StrikeOff(forImages_, Skin::Place(image->GetNode(), image->sprite));
        }
        for (const Handle<Label>& label : FindAll<Label>()) {
            StrikeOff(forLabels_, Skin::Place(label->GetNode()));
        }
    }

    void FillTheMines() {
        EditOnServer([](Server::Town& town) {
            for (Server::TownBuilding& building : town.buildings) {
                building.produce = 300;
            }
        });
        // Until the sync is done the client still has the old stock.
        AwaitSync();
    }

    void Visit(std::string_view button) {
        Press(button);
        // Some screens are filled by the server, so its answer is awaited before the widgets are
        // compared.
        AwaitSync();
        Look();
        Press("ButtonClose");
    }

    std::vector<std::string> Unmet() const {
        std::vector<std::string> unmet;
        // Image rules come first, then label rules, all in the text form that kNothingToReplace
        // uses.
        std::ranges::transform(forImages_, std::back_inserter(unmet), Describe);
        std::ranges::transform(forLabels_, std::back_inserter(unmet), Describe);
        return unmet;
    }

private:
    static void StrikeOff(std::vector<Selector>& rules, const Skin::Place& place) {
        // Strikes every rule that fits, not just the first, because several may describe the same
        // widget.
        std::erase_if(rules, [&](const Selector& rule) { return rule.Matches(place); });
    }

    // The fixture changes its own lists, so one tour cannot use up the rules of the next.
    std::vector<Selector> forImages_ = Skin::ImageSelectors();
    std::vector<Selector> forLabels_ = Skin::LabelSelectors();
};

INSTANTIATE_TEST_SUITE_P(DesktopAndTouch, SkinReach, testing::Values("0", "1"));

TEST_P(SkinReach, EveryRuleMeetsAWidget) {
    // The raid needs an opponent on the server, or the search further down would have nothing to
    // find.
    SignInToRaid(/*opponents=*/1, /*hallLevel=*/2,
                 {.seeds = {"midgame"},
                  .options = {"-zarnuioff", "-zarnmobile", GetParam()},
                  .login = "hero_99"});
    FillTheMines();
    // With the buttons that are hidden in this town.
    for (const Handle<Node>& child : Node::FindActive("Canvas/Main/Elements")->Children()) {
        child->SetActive(true);
    }
    NavBar::instance->btnSect->GetNode()->SetActive(true);
    Look();
    Visit("Button_Shop");
    Visit("Button_Reports");
    Visit("Button_Ranking");
    for (const char* option : {"ButtonUpgrade/Button", "ButtonTrain/Button"}) {
        // The options belong to the selected building, and the visit in the round before may have
        // ended the selection.
        Select(First(BuildingID::barracks));
        Look();
        Visit(option);
    }

    Visit("Button_Battle");
    Search();
    // Looks once before anything is deployed and again during the fight, since the two moments
    // show different controls.
    Look();
    Deploy(Data::UnitID::barbarian, {12, 12});
    Deploy(Data::UnitID::chuongmon, {12, 12});
    FightUntil(ZARN_CombatHud::Visible);
    BattleStrip::SetBattleHud(true);  // as at a stronghold
    Look();
    // Ends the battle before the report arrives, so that the panel opens over a finished raid.
    Stage::RaidHooks::closeBattle();
    RunFrames();

    Receive(RequestsID::BATTLEREPORT, 1, Samples::Raid(1), Data::Player{.name = "x"});
    Look();
    Press("PanelReport/ButtonPlay");
    Look();

    for (const std::string& rule : Unmet()) {
        // Prints the rule itself on failure, so that it can be found in the skin, or added to the
        // exceptions if it has a reason to stay unmet.
        EXPECT_TRUE(kNothingToReplace.contains(rule)) << rule;
    }
}

TEST_F(SkinReach, TheCollectButtonIsABubbleAndUpgradingAnArrow) {
    SignIn();
    FillTheMines();
    Select(First(BuildingID::barracks));
    const Handle<Image> collect = Showing("Icons/ButtonCollectGold")->Get<Image>();
    const Handle<Image> bubble = collect->GetNode()->Find<Image>("~ZARN_Icon");
    // White has full alpha, so the 0 expected below proves that the styling hid the image again.
    collect->color = kWhite;
    bubble->sprite = nullptr;
    // Longer than the pause between two styling passes, as the tests above also rely on.
    RunFor(0.6f);
    EXPECT_EQ(collect->color.a, 0);
    EXPECT_EQ(bubble->sprite, ZARN_UiSkin::S("ui2_bubble"));
    EXPECT_EQ(Showing("ButtonUpgrade/Button/Image")->Get<Image>()->sprite,
              ZARN_UiSkin::S("ui2_ic_up"));
}

}  // namespace

}  // namespace Orvessa::Keepwright
