// A tour of the unskinned game, on which every rule of the skin must meet a widget.
#include <set>

#include "combat/combat_hud.hpp"
#include "engine/scene/registry.hpp"
#include "screens/hero/battle/battle_strip.hpp"
#include "screens/hero/home/nav_bar.hpp"
#include "server/town/town.hpp"
#include "tests/support/app/town_game_test.hpp"
#include "tests/support/sim/raid.hpp"
#include "ui/skin/selector.hpp"
#include "ui/skin/ui_skin.hpp"
#include "ui/theme/theme.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;
using Skin::Selector;

/// "ancestor//grandparent/parent/name:sprite"
std::string Describe(const Selector& rule) {
    // Empty parts leave just their separators, so a rule with only a name and a sprite begins with
    // four slashes. The text has to equal an entry of kNothingToReplace character for character.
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
        // Lets a screen that was just opened build its widgets before they are styled and
        // compared.
        RunFrames(2);
        ZARN_Theme::instance->StyleNewWidgets();
        for (const Handle<Image>& image : FindAll<Image>()) {
            // The sprite goes into the place, since an image rule can ask for one. Labels below
            // are matched by their position in the tree alone.
            StrikeOff(forImages_, Skin::Place(image->GetNode(), image->sprite));
        }
        for (const Handle<Label>& label : FindAll<Label>()) {
            StrikeOff(forLabels_, Skin::Place(label->GetNode()));
        }
    }

    // Gives every building a stock of 300, whatever its kind, which saves picking out the mines.
    // The edit is made on the server, so the client has to sync before the collect buttons can
    // know of it.
    void FillTheMines() {
        EditOnServer([](Server::Town& town) {
            for (Server::TownBuilding& building : town.buildings) {
                building.produce = 300;
            }
        });
        AwaitSync();
    }

    // Looks while the screen is open and closes it afterwards. It works only for screens that
    // offer a ButtonClose.
    void Visit(std::string_view button) {
        Press(button);
        AwaitSync();
        Look();
        Press("ButtonClose");
    }

    std::vector<std::string> Unmet() const {
        std::vector<std::string> unmet;
        std::ranges::transform(forImages_, std::back_inserter(unmet), Describe);
        std::ranges::transform(forLabels_, std::back_inserter(unmet), Describe);
        return unmet;
    }

private:
    static void StrikeOff(std::vector<Selector>& rules, const Skin::Place& place) {
        // A rule that has matched once is gone for the rest of the tour. So the screens add up,
        // and no single one has to satisfy all the rules.
        std::erase_if(rules, [&](const Selector& rule) { return rule.Matches(place); });
    }

    // GoogleTest builds a new fixture for each test, so both parameter values start from the full
    // lists.
    std::vector<Selector> forImages_ = Skin::ImageSelectors();
    std::vector<Selector> forLabels_ = Skin::LabelSelectors();
};

// Runs the tour once for each value. Only TEST_P bodies may call GetParam; the TEST_F at the end
// has no parameter.
INSTANTIATE_TEST_SUITE_P(DesktopAndTouch, SkinReach, testing::Values("0", "1"));

TEST_P(SkinReach, EveryRuleMeetsAWidget) {
    SignInToRaid(/*opponents=*/1, /*hallLevel=*/2,
                 {.seeds = {"midgame"},
                  .options = {"-zarnuioff", "-zarnmobile", GetParam()},
                  .login = "hero_99"});
    FillTheMines();
    // With the buttons that are hidden in this town.
    for (const Handle<Node>& child : Node::FindActive("Canvas/Main/Elements")->Children()) {
        // Rules for buttons that stay hidden could never match, because Look searches without
        // Inactive::Include.
        child->SetActive(true);
    }
    NavBar::instance->btnSect->GetNode()->SetActive(true);
    Look();
    Visit("Button_Shop");
    Visit("Button_Reports");
    Visit("Button_Ranking");
    for (const char* option : {"ButtonUpgrade/Button", "ButtonTrain/Button"}) {
        // Selected anew in each round, because a visit opens and closes another screen in between.
        Select(First(BuildingID::barracks));
        Look();
        Visit(option);
    }

    Visit("Button_Battle");
    Search();
    Look();
    Deploy(Data::UnitID::barbarian, {12, 12});
    Deploy(Data::UnitID::chuongmon, {12, 12});
    // The combat controls appear some time after the hero has landed, and looking earlier would
    // miss their widgets.
    FightUntil(ZARN_CombatHud::Visible);
    BattleStrip::SetBattleHud(true);  // as at a stronghold
    Look();
    Stage::RaidHooks::closeBattle();
    RunFrames();

    // The report is delivered as if the server had sent it, which opens its panel without a real
    // raid on this town. Its play button then leads on to the replay.
    Receive(RequestsID::BATTLEREPORT, 1, Samples::Raid(1), Data::Player{.name = "x"});
    Look();
    Press("PanelReport/ButtonPlay");
    Look();

    for (const std::string& rule : Unmet()) {
        // Works in one direction: an unmet rule must be listed, but a listed rule that does find a
        // widget fails nothing.
        EXPECT_TRUE(kNothingToReplace.contains(rule)) << rule;
    }
}

TEST_F(SkinReach, TheCollectButtonIsABubbleAndUpgradingAnArrow) {
    SignIn();
    FillTheMines();
    Select(First(BuildingID::barracks));
    const Handle<Image> collect = Showing("Icons/ButtonCollectGold")->Get<Image>();
    const Handle<Image> bubble = collect->GetNode()->Find<Image>("~ZARN_Icon");
    // Spoils the colour and the sprite on purpose. Only a styling pass during the wait that
    // follows can bring the right ones back.
    collect->color = kWhite;
    bubble->sprite = nullptr;
    RunFor(0.6f);
    // The button's own image is made invisible, and the bubble inside it is what the player sees.
    EXPECT_EQ(collect->color.a, 0);
    EXPECT_EQ(bubble->sprite, ZARN_UiSkin::S("ui2_bubble"));
    EXPECT_EQ(Showing("ButtonUpgrade/Button/Image")->Get<Image>()->sprite,
              ZARN_UiSkin::S("ui2_ic_up"));
}

}  // namespace
}  // namespace Orvessa::Keepwright
