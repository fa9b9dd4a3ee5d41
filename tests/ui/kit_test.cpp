/*
 * Exercises the building blocks of the interface: canvas scaling, buttons and icons, art lookup,
 * the icon bank, the preloader, the volume panel, the template parts and two text tools. The scene
 * tests build widgets on the fixture's canvas, let frames or seconds pass where layout or a timer
 * has to act, and then read rectangles, sprites or node counts. Several fill a hook in UiHooks,
 * which outlives the test, and clear it again before they end. The two tests of Tools need no
 * scene.
 */
#include "engine/ui/canvas.hpp"
#include "services/audio/audio_bus.hpp"
#include "tests/ui/ui_test.hpp"
#include "ui/assets_bank.hpp"
#include "ui/hooks.hpp"
#include "ui/template_parts.hpp"
#include "ui/tools.hpp"
#include "ui/volume_panel.hpp"

namespace Orvessa::Keepwright {
namespace {

using KitTest = UiTest;

TEST_F(KitTest, TheReferenceLayoutFitsEveryScreen) {
    const auto layout = AddRect(canvas, "Layout", Centered(kReferenceSize));
    for (const Int2 size : {Int2(2400, 1080), Int2(1600, 1200), Int2(1280, 720), Int2(1280, 800)}) {
        Screen::SetSize(size.x, size.y);
        RunFrames();
        // The larger share being 1 means that the layout reaches two opposite screen edges and
        // does not run over the other two. The sizes range from 4:3 to 20:9, so both width and
        // height get to be the limit.
        const Vec2 share = layout->WorldRect().Size() / Vec2(size);
        EXPECT_NEAR(std::max(share.x, share.y), 1, 0.001f) << size.x;
    }
}

// Opacity alone decides here: at 0.9 the veil stays a single image, at 0.97 it gets relief layers
// as children. These must let the pointer through, or a press would land on decoration.
TEST_F(KitTest, ACoverHasReliefThatNothingIsPressedOnAndAVeilHasNone) {
    EXPECT_EQ(Kit::Veil(canvas, "Veil", kBlack.WithAlpha(0.9f))->GetNode()->ChildCount(), 0);
    const Handle<Node> cover = Kit::Veil(canvas, "Cover", kBlack.WithAlpha(0.97f));
    ASSERT_GT(cover->ChildCount(), 0);
    for (const Handle<Node>& layer : cover->Children()) {
        EXPECT_TRUE(layer->Get<Image>()->sprite) << layer->Name();
        EXPECT_FALSE(layer->Get<Image>()->catchesPointer) << layer->Name();
    }
}

TEST_F(KitTest, AButtonsIconMakesRoomInItsLabel) {
    const auto add = [&](const char* label, float height) -> Handle<Node> {
        return Kit::BtnIcon(Kit::Button4(canvas, "B", label, 30, {0, 0, 300, height}, true),
                            ZARN_Art::U("ui2_ic_coin"));
    };
    // The icon of a 60 high button is 52 wide and high, and the label then starts at 60, past the
    // icon. At a height of 20 the icon is 16. Each lookup starts from the button just returned, so
    // the repeated name "B" does no harm.
    const Handle<Node> button = add("Mua", 60);
    EXPECT_EQ(button->Find<LayoutRect>("Ic")->Size(), Vec2(52));
    EXPECT_EQ(button->Find<LayoutRect>("Label")->OffsetMin(), Vec2(60, 4));
    EXPECT_FLOAT_EQ(button->Find<Label>("Label")->GetFormat().minSize, 18);
    EXPECT_EQ(add("", 20)->Find<LayoutRect>("Ic")->Size(), Vec2(16));
    // A label with its own line break keeps a fixed font size, while the one-line label above may
    // shrink down to 18.
    EXPECT_FALSE(add("a\nb", 60)->Find<Label>("Label")->GetFormat().autoSize);
}

TEST_F(KitTest, AnIconIsPinnedBesideAHomeButtonAndLiftedOffAnother) {
    // The lambda reads the fixture's canvas, so the hook must be cleared before the fixture is
    // gone.
    UiHooks::homeScreen.Fill([&] { return canvas; });
    EXPECT_FALSE(Kit::SceneButton("Button_Shop"));
    const auto shop = AddRect(canvas, "Button_Shop", Edges{1500, 900, 1800, 1020});
    // A failed search is remembered for about a second, so a button added right after it is not
    // found yet. Waiting 1.1 seconds gets past that.
    EXPECT_FALSE(Kit::SceneButton("Button_Shop")) << "searched again within a second";
    RunFor(1.1f);
    EXPECT_EQ(Kit::SceneButton("Button_Shop"), shop);
    UiHooks::homeScreen.Clear();

    const auto icon = AddRect(canvas, "Icon", Centered(Vec2(90)));
    const auto label = Kit::Txt(icon, "L", "Tìm", 24, kWhite, TextAlign::Center, {0, 90, 90, 120});
    ASSERT_TRUE(Kit::PinLeftOf(icon, shop, 0.2f));
    // The canvas is laid out 1920 wide and shown 1280 wide, a scale of 2/3. The shop button's left
    // edge at 1500 is therefore at 1000 on the screen, and the icon ends 6 before it.
    EXPECT_NEAR(icon->WorldRect().Right(), 1000 - 6, 0.01f);

    const float height = icon->WorldRect().y;
    Kit::KeepAbove(icon, label, shop);
    EXPECT_EQ(icon->WorldRect().y, height) << "the shop button is not under the label";
    const auto floor = AddRect(canvas, "Floor", Edges{0, 990, 1920, 1080});
    Kit::KeepAbove(icon, label, floor);
    // What is kept clear is the drawn text, not the label's box. The floor's top is 1080 - 990 =
    // 90 units above the bottom, 60 on the screen, and the text's lowest point comes to rest 6
    // above that.
    EXPECT_NEAR(label->GetNode()->ToWorld(Vec3(label->TextBounds().Min(), 0)).y, 60 + 6, 0.01f);

    shop->GetNode()->SetActive(false);
    EXPECT_FALSE(Kit::PinLeftOf(icon, shop));
}

TEST_F(KitTest, MissingArtFallsBackToItsPlainName) {
    // There is no art under the longer name, so the sprite uses the texture of the name without
    // "_art". Asking again gives the same sprite, and when neither name exists the result is null.
    const Ref<Sprite> art = ZARN_Art::U("ui2_ic_coin_art");
    ASSERT_TRUE(art);
    EXPECT_EQ(art->texture, ZARN_Art::U("ui2_ic_coin")->texture);
    EXPECT_EQ(art, ZARN_Art::U("ui2_ic_coin_art"));
    EXPECT_FALSE(ZARN_Art::U("nothing_art"));
}

TEST_F(KitTest, TheBankAnswersAfterTheHigherIconSources) {
    using enum Data::BuildingID;
    // The lookups are static but depend on a bank in the scene: before one is added, the spell has
    // no icon.
    EXPECT_FALSE(AssetsBank::GetSpellIcon(Data::SpellID::rage));
    EXPECT_TRUE(Node::Create("Bank")->Add<AssetsBank>()->gemsIcon);
    EXPECT_TRUE(AssetsBank::GetSpellIcon(Data::SpellID::rage));
    EXPECT_TRUE(AssetsBank::GetBuildingIcon(cannon));
    // Levels choose among an obstacle's pictures, and past the last one the answer is null, not a
    // repeat. Wall levels 0 and 1 share a picture; 11 still has one and 12 has none.
    EXPECT_NE(AssetsBank::GetBuildingIcon(obstacle, 3), AssetsBank::GetBuildingIcon(obstacle, 4));
    EXPECT_FALSE(AssetsBank::GetBuildingIcon(obstacle, 6));
    EXPECT_EQ(AssetsBank::GetBuildingIcon(wall, 0), AssetsBank::GetBuildingIcon(wall, 1));
    EXPECT_NE(AssetsBank::GetBuildingIcon(wall, 1), AssetsBank::GetBuildingIcon(wall, 2));
    EXPECT_TRUE(AssetsBank::GetBuildingIcon(wall, 11));
    EXPECT_FALSE(AssetsBank::GetBuildingIcon(wall, 12));

    const Ref<Sprite> tier = Testing::PlainSprite(kWhite);
    // The hook is asked before the bank, so its sprite wins for a cannon that the bank could
    // answer too. The lambda refers to a local variable and must not stay in the hook after this
    // test.
    UiHooks::visualTierIcon.Fill([&](auto...) { return tier; });
    EXPECT_EQ(AssetsBank::GetBuildingIcon(cannon), tier);
    UiHooks::visualTierIcon.Clear();
}

TEST_F(KitTest, ThePreloaderLeavesNothingBehind) {
    AddPixelCamera();
    const Handle<Node> model = Node::Create("Model");
    // Counted after the camera and the model were made, so that the one extra root halfway through
    // is the preloader's own node. The empty handle in its list has to be passed over.
    const std::size_t roots = Node::Roots().size();
    Node::Create("Preloader")->Add<AssetsPreloader>(std::vector{model, Handle<Node>()});
    RunFor(0.5f);
    EXPECT_EQ(Node::Roots().size(), roots + 1);
    RunFor(0.6f);
    EXPECT_EQ(Node::Roots().size(), roots);
}

TEST_F(KitTest, AVolumeSliderSetsItsOwnBuses) {
    const auto window = Template::AddWindow(
        canvas, {.title = "Thiết lập", .size = {1100, 480}, .plate = Template::Plate::Paper});
    const auto left = Template::AddButton(window.body, "Music", Edges{40, 20, 340, 120}, "Nhạc");
    const auto right =
        Template::AddButton(window.body, "Lang", Edges{660, 20, 960, 120}, "Ngôn ngữ");
    ZARN_VolumePanel::Ensure(left->GetRect(), right->GetRect());
    // The second call must find the panel of the first: two buttons and one panel make three
    // children.
    ZARN_VolumePanel::Ensure(left->GetRect(), right->GetRect());
    ASSERT_EQ(window.body->ChildCount(), 3);

    // The click lands halfway along the slider, hence 0.5. This slider drives Voice and Combat
    // together, and Music keeps the 0.8 it had.
    Testing::Click(window.body->Find("~ZARN_VolumePanel/Vol1/Slider"));
    EXPECT_NEAR(ZARN_AudioBus::Raw(ZarnBus::Voice), 0.5f, 0.01f);
    EXPECT_NEAR(ZARN_AudioBus::Raw(ZarnBus::Combat), 0.5f, 0.01f);
    EXPECT_FLOAT_EQ(ZARN_AudioBus::Raw(ZarnBus::Music), 0.8f);
    Testing::KeepPicture(Draw(), "ui_volume");
}

TEST_F(KitTest, TemplatePartsWorkTogether) {
    using namespace Template;
    const Window window = AddWindow(AddScreen(canvas, "Sample").elements, {.title = "Cửa hàng"});
    AddInput(window.body, "Search", Edges{880, 0, 1304, 76}, "Tên ...");
    const auto cards =
        AddList(window.body, "Cards", Edges{0, 96, 1304, 456}, {.axis = kHorizontal});
    const auto rows = AddList(window.body, "Rows", Edges{0, 476, 1304, 744});
    for (int i = 0; i < 6; ++i) {
        const Handle<Node> card = AddPlate(cards->content, "Card", Item(280), Plate::Card);
        AddLabel(card, "Name", Edges{24, 24, 256, 74}, "Giếng Hắc Lương");
        AddIcon(card, "Icon", Edges{40, 80, 240, 260}, Art("Buildings/Icons/darkelixirmine"));
        AddCostTag(card, "Cost", Edges{34, 272, 246, 328}, Art("Icons/gold"))
            .text->SetText("1,500");
        const Handle<Node> row = AddPlate(rows->content, "Row", Item(100), Plate::Slot);
        AddIconButton(row, "Chat", Edges{12, 10, 92, 90}, Art("Icons/chat"));
        AddBar(row, "Bar", Edges{120, 30, 900, 70}, BarColor(i % 3))->fillAmount = 0.6f;
        AddButton(row, "Buy", Edges{1040, 12, 1290, 88}, "Nâng cấp", {.primary = i == 0});
    }
    // Lists size their content during a frame, so the sizes below can't be read before this.
    RunFrames();

    // Six items have five gaps of 12 between them: 1680 + 60 = 1740 wide, more than the 1304 of
    // the list, so the cards scroll. The rows come to 660 in a list 268 high.
    EXPECT_EQ(cards->content->Size(), Vec2(6 * 280 + 5 * 12, 360));
    EXPECT_EQ(rows->content->Size(), Vec2(1304, 6 * 100 + 5 * 12));
    Testing::KeepPicture(Draw(), "ui_template_parts");
}

TEST(Tools, DurationsShowTheirTwoLargestUnits) {
    // The second unit is the next smaller one, and it is dropped when it is zero: 3601 seconds are
    // 1 hour, 0 minutes and 1 second, shown as "1H". Fractions are cut off, so 59.9 stays "59s".
    const std::pair<double, const char*> cases[] = {
        {0, "0s"},   {59.9, "59s"},   {60, "1M"},    {61, "1M 1s"},   {3601, "1H"},
        {-5, "-5s"}, {3661, "1H 1M"}, {86400, "1d"}, {90061, "1d 1H"}};
    for (const auto& [seconds, text] : cases) {
        EXPECT_EQ(Tools::SecondsToTimeFormat(seconds), text);
    }
}

TEST(Tools, HexColoursAreCheckedBeforeTheyAreRead) {
    // One character too many is ignored after six digits, but with eight the last two are read as
    // alpha and must be digits as well, so "ffffffzz" fails.
    for (const char* orange : {"#ff8000", "0xFF8000", "ff8000z"}) {
        EXPECT_EQ(Tools::ColorToHex(Tools::HexToColor(orange).value()), "FF8000");
    }
    EXPECT_FLOAT_EQ(Tools::HexToColor("#ffffff80")->a, 128 / 255.0f);
    // A sign or a leading space would pass many number parsers and is refused here. The last text
    // has three letters but is longer than six bytes in UTF-8, so a check of its length would not
    // stop it.
    for (const char* bad : {"", "#fff", "12345", "gg0000", "-f0000", " f0000", "ffffffzz", "ốốố"}) {
        EXPECT_FALSE(Tools::HexToColor(bad)) << bad;
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
