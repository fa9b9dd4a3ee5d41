/*
 * Checks the two sweeps that restyle a screen after it is built: the theme, which gives plates,
 * colours and translations, and the skin, which swaps sprites and adds decorations. Both find
 * their targets by node path, and some rules also look at size, sprite or text. The tests
 * therefore build bare nodes with telling names, let enough time pass for the sweeps, and read
 * what was changed. Paths and names are the input here, so renaming a node changes the case.
 */
#include "ui/theme/theme.hpp"

#include "engine/ui/scroll_view.hpp"
#include "tests/ui/ui_test.hpp"
#include "ui/hooks.hpp"
#include "ui/skin/ui_skin.hpp"
#include "ui/template_parts.hpp"
#include "ui/theme/theme_style.hpp"

namespace Orvessa::Keepwright {
namespace {

// Boots the theme for its tests; it acts on nodes made later, as frames run.
class Theme : public UiTest {
protected:
    Theme() { ZARN_Theme::Boot(); }

    Handle<Image> ImageAt(const std::string& path, const std::string& sprite = "") const {
        // Without a sprite name the image is left empty, so a sprite found later was put there by
        // a sweep.
        return At(path)->Add<Image>(sprite.empty() ? nullptr : Template::Art(sprite));
    }
};

class SkinRules : public Theme {
protected:
    // The base constructor has run by now, so the theme is booted before the skin.
    SkinRules() { ZARN_UiSkin::Boot(); }
};

TEST_F(Theme, ImagesGetPlatesByNameAndSize) {
    // Size decides as much as the name: a gold bar 40 high gets its plate and one 80 high gets
    // none, and a background becomes a dimmer or a paper panel. A plain name can be settled by an
    // ancestor, as for "Elixir/Bar" and for the image three levels below "Resource".
    const struct {
        const char* path;
        Vec2 size;
        const char* sprite;
    } cases[] = {{"a/HpFill", {300, 90}, "zarn_bar_son"},
                 {"b/GoldBar", {300, 40}, "zarn_bar_gold"},
                 {"c/GoldBar", {300, 80}, ""},
                 {"Elixir/Bar", {300, 40}, "zarn_bar_elixir"},
                 {"d/Background", {1920, 1080}, "zarn_dim"},
                 {"e/Background", {800, 300}, "zarn_panel_paper"},
                 {"f/Panel", {400, 300}, "zarn_panel_wood"},
                 {"g/Panel", {100, 90}, ""},
                 {"Resource/x/y/Plain", {400, 300}, "zarn_panel_slot"},
                 {"Own/Panel", {400, 300}, ""}};
    // The mark is on the parent and must be set before the first sweep; it keeps the theme off the
    // panel below.
    ZARN_NoTheme::Mark(At("Own"));
    for (const auto& c : cases) {
        ImageAt(c.path)->GetRect()->Place(Centered(c.size));
    }
    RunFrames();
    for (const auto& c : cases) {
        EXPECT_EQ(SpriteOf(At(c.path)), c.sprite) << c.path;
    }
}

TEST_F(Theme, LabelsAreStyledOnceButTranslatedAlways) {
    // The size of 10 is raised to 14. The note differs in colour from the cost because it is under
    // "Info".
    const auto cost = At("Row/Cost")->Add<Label>("Gold Mine", TextFormat{.size = 10});
    const auto note = At("Info/Row/Note")->Add<Label>("Wall");
    // A text made by the kit keeps the colour it was given but is still translated.
    const auto own = Kit::Text(canvas, "Own", "Cancel", 20, Palette::NO, TextAlign::Left, {});
    const auto chat = At("Chat")->Add<Label>("Wall");
    At("Chat")->Add<Untranslated>();
    RunFrames();
    EXPECT_EQ(cost->color, ThemeStyle::GOLD);
    EXPECT_EQ(cost->GetFormat().maxSize, 14);
    EXPECT_EQ(note->color, ThemeStyle::TXT_PAPER);
    EXPECT_EQ(own->color, Palette::NO);
    EXPECT_NE(own->Text(), "Cancel");
    EXPECT_EQ(chat->Text(), "Wall");

    // Changed after styling, this colour must survive the sweeps that follow, while the text goes
    // to English and back. That takes the original wording being kept, as the label shows
    // Vietnamese by then.
    cost->color = Palette::NO;
    for (const auto& [language, text] :
         {std::pair("en", "Gold Mine"), std::pair("vi", "Mỏ Vàng")}) {
        ZARN_I18N::Set(language);
        RunFor(0.7f);
        EXPECT_EQ(cost->Text(), text);
    }
    EXPECT_EQ(cost->color, Palette::NO);
}

TEST_F(SkinRules, ImagesAreFoundByPlaceAndSprite) {
    // The same crystal is replaced under "Shop" and left alone under "Bank", so neither the sprite
    // nor the name is enough by itself. The star's background is skinned, while the empty star
    // image stays empty.
    const struct {
        const char* path;
        const char* before;
        const char* after;
    } cases[] = {{"x/Icon", "Template/Trophy", "ui2_hud_seal"},
                 {"Shop/x/Icon", "Template/Crystal", "ui2_ic_knb"},
                 {"Bank/x/Icon", "Template/Crystal", "Crystal"},
                 {"UI_Shield/Background", "", "ui3_tube_a"},
                 {"UI_Resource_Gem/Background/Image", "", "ui3_tubefill"},
                 {"Train/UI_Unit(3)/Button", "", "ui3_card_frame"},
                 {"Button_Shop/Icon", "Icons/gold", "ui2_good_build_art"},
                 {"DamagePanel/Star2_Background", "", "ui2_star_e"},
                 {"DamagePanel/Star2", "", ""},
                 {"~ZARN_CombatHudCanvas/Skill1/Bg", "", "ui2_medal"}};
    for (const auto& c : cases) {
        ImageAt(c.path, c.before);
    }
    RunFor(1.1f);
    for (const auto& c : cases) {
        EXPECT_EQ(SpriteOf(At(c.path)), c.after) << c.path;
    }
    // More than one sweep fits into this time, yet the log line appears once.
    EXPECT_EQ(logs.Count("[UISKIN]"), 1);

    // The option is read again while running: images that already have a "ui3_" sprite change to
    // their "ui2_" one at the next sweep.
    Testing::LaunchWith({"-zarnui3", "0"});
    RunFor(0.6f);
    EXPECT_EQ(SpriteOf(At("UI_Shield/Background")), "ui2_slot");
    EXPECT_EQ(SpriteOf(At("UI_Resource_Gem/Background/Image")), "ui2_bar_fill");
}

TEST_F(SkinRules, AButtonKeepsItsIconWhicheverSweepComesFirst) {
    RunFor(0.4f);  // the theme has just had its turn, and the skin's is next
    const Handle<Node> chat =
        Template::AddThemedButton(At("Elements"), "Button_Chat", {}, Template::Art("Icons/chat"));
    RunFor(1);
    // The plate takes over the button's own image, so the icon has to live on in a child node.
    EXPECT_EQ(SpriteOf(chat), "ui2_medal");
    EXPECT_EQ(SpriteOf(chat->Find("~ZARN_Icon")), "chat");
}

TEST_F(SkinRules, DecorationsAreAddedOnceAndFollowTheScreen) {
    // The seal's path must be known before the first sweep. Clearing it before the checks keeps it
    // from later tests.
    UiHooks::sectSealPath.Fill([] { return "ZARN_UI2/ui2_hud_seal"; });
    ImageAt("Search/Elements/Image");
    ImageAt("BattleReports/Elements/Image");
    const auto list = AddScrollView(At("BattleReports/Elements"), "List", {}, kVertical);
    At("Info/Timer")->Add<Label>("3M");
    for (const std::string row : {"Gem", "Gold"}) {
        ImageAt("UpgradeDetails/" + row + "/Icon");
        At("UpgradeDetails/" + row + "/Text")->Add<Label>(" 0");
    }
    RunFor(1.1f);
    UiHooks::sectSealPath.Clear();

    // One image plus two decorations. The wait covers repeated sweeps, so a higher count would
    // mean that they were added again.
    EXPECT_EQ(At("Search/Elements")->ChildCount(), 3);
    EXPECT_EQ(At("Search/Elements")->Child(2)->Name(), "~ZARN_SearchSeal");
    EXPECT_EQ(At("Info")->ChildCount(), 2);
    EXPECT_EQ(At("Info/Timer")->Get<Label>()->color, ZARN_UiSkin::CREAM);
    // A gem row at zero is hidden, also with a space before the digit; a gold row at zero stays.
    EXPECT_FALSE(At("UpgradeDetails/Gem")->ActiveSelf());
    EXPECT_TRUE(At("UpgradeDetails/Gold")->ActiveSelf());

    const Handle<Node> note = canvas->FindDeep("~ZARN_ReportsEmpty");
    // The note shows while the list is empty and goes at the next sweep after a report is added.
    EXPECT_TRUE(note->ActiveSelf());
    AddRect(list->content, "Report");
    RunFor(0.6f);
    EXPECT_FALSE(note->ActiveSelf());
}

TEST_F(SkinRules, ACaptionGoesUnderACounterThatHasNoRoomForIt) {
    // At 220 wide the gem caption has to go below, while the trophy bar keeps its caption inside
    // at the same width.
    const struct {
        std::string bar;
        float width;
        bool below;
    } cases[] = {{"Gold", 400, false}, {"Gem", 220, true}, {"Trophie", 220, false}};
    const auto part = [&](const auto& c, const char* name) {
        return At("Main/Elements/UI_Resource_" + c.bar + "/" + name);
    };
    for (const auto& c : cases) {
        part(c, "Text")->Add<Label>("120", TextFormat{.size = 22});
        part(c, "~ZARN_Cap_x")->Add<Label>("Kim Nguyên Bảo");
        part(c, "Text")->Parent()->Get<LayoutRect>()->Place(Centered({c.width, 60}));
    }
    RunFrames();
    for (const auto& c : cases) {
        // A negative lower anchor puts the caption under the bar's bottom edge.
        EXPECT_EQ(part(c, "~ZARN_Cap_x")->Get<LayoutRect>()->AnchorMin().y < 0, c.below) << c.bar;
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
