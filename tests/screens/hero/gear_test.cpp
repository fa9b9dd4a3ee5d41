// The gear screen, played by taps against the real server.
#include "net/wire/hero_codes.hpp"
#include "screens/hero/gear/gear_screen.hpp"
#include "screens/hero/gear/hero_stats_ui.hpp"
#include "screens/hero/home/loot_chest.hpp"
#include "screens/hooks.hpp"
#include "stage/room.hpp"
#include "stage/stage.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "tests/support/screens/hero_screens_test.hpp"
#include "ui/dialogs/confirm_box.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using testing::HasSubstr;

// The helpers read the state the client holds at the moment of the call, so a test has to wait for
// the server's answer before it asks Owns about a sale.
class Gear : public HeroScreensTest {
protected:
    static GearScreen& Screen() { return Host().Panel<GearScreen>(); }
    static bool Owns(std::string_view key) {
        return std::ranges::count(State().items, key, &ZarnItem::key) > 0;
    }

    /// Taps the item's cell, on whichever of two pages it is.
    static void Pick(std::string_view key) {
        // The key has to be in the state, because the result of the search is dereferenced without
        // a check.
        const std::int64_t id = std::ranges::find(State().items, key, &ZarnItem::key)->id;
        // Having no button for the id means that the item lies on the other page. One turn is
        // enough with two pages, and at() below throws if the cell is still missing.
        if (!Screen().controls.equipButtons.contains(id)) {
            Press(Screen().bagPage == 0 ? "BagNext" : "BagPrev");
        }
        ClickAt(Screen().controls.equipButtons.at(id)->GetNode()->Position());
    }
};

TEST_F(Gear, LooksRightAndHasItsEnglish) {
    Enter({"veteran", "hurt"});
    PressAndAwait("BtnGear");
    // A player cannot change the language with the screen open.
    ZARN_I18N::changed.Connect(&Host(), [] { Screen().Build(); });
    Pick("ITEM_DAO_YELLOW");
    PhotographBoth("gear_bag");
    Pick("ITEM_F_ARMOR_T1");
    RunFrames(2);
    // The expected text spans line breaks, so it also pins the order of these lines.
    EXPECT_THAT(TextOf("InfoR"), HasSubstr("(đạt)\nKHÔNG HỢP MÔN PHÁI (đồ nữ)\nNgoại hình"));
    PhotographBoth("gear_for_women");
    Pick("MANUAL_NM_99");
    PhotographBoth("gear_page2");
    Press("StatsBtn");
    PhotographBoth("gear_stats");
    Press("R/Close");
    EXPECT_FALSE(ZARN_HeroStatsUI::IsOpen());

    PressAndAwait("QsShop");
    // SelectItem goes straight to the item by id, with no page to turn, so the words of each item
    // the veteran owns are checked.
    for (const ZarnItem& item : State().items) {
        Screen().SelectItem(item.id);
        EXPECT_THAT(UntranslatedTexts(), testing::IsEmpty()) << item.key;
    }
    Press("Slot_ao");
    PhotographBoth("gear_merchant");
    Press("QsGo");
    EXPECT_THAT(UntranslatedTexts(), testing::IsEmpty());
}

TEST_F(Gear, TheMerchantLeavesWhenThePlayerTurnsToAnotherPanel) {
    Enter({"veteran"});
    PressAndAwait("BtnGear");
    PressAndAwait("QsShop");
    // Without this the wait below could succeed at once on a shop that had not opened.
    ASSERT_TRUE(State().shopOpen);
    Host().OpenDaily();
    Await([] { return !State().shopOpen; });
    EXPECT_EQ(Host().OpenPanelName(), "daily");
}

TEST_F(Gear, AMerchantWhoAnswersDuringAFightIsSentAway) {
    Enter({"veteran"});
    const std::pair<const char*, std::function<void(bool)>> fights[] = {
        {"room", [](bool isOn) { Stage::room.isOpen = isOn; }},
        {"raid", [](bool isOn) { Stage::SetShowing(Stage::View::Battle, isOn); }},
        {"replay", [](bool isOn) { Stage::SetShowing(Stage::View::Scout, isOn); }}};
    // The request goes out before the fight starts, so the answer finds the player already
    // fighting. Each fight is switched off again, because the stage is shared and the next case
    // needs to start in peace.
    for (const auto& [name, fight] : fights) {
        Held::ShopOpen();
        fight(true);
        Await([] { return Held::lastMessage == HeroCodes::SHOP_CLOSED; });
        EXPECT_EQ(Host().OpenPanelName(), "") << name;
        EXPECT_FALSE(State().shopOpen) << name;
        fight(false);
    }
    Ask(Held::ShopOpen);
    EXPECT_EQ(Host().OpenPanelName(), "gear") << "at home he is received";
}

TEST_F(Gear, ItemsAreWornSoldDiscardedAndUsed) {
    Enter({"veteran", "hurt"});
    OpenPanel("gear");
    // The refused sword stays selected, so the sale below acts on the same item without another
    // Pick.
    Pick("ITEM_KIEM_T1");
    PressAndAwait("InfoB");
    EXPECT_EQ(Announced(), "Món này không hợp với môn phái và nhánh của bạn.");
    EXPECT_EQ(Held::Equipped("vukhi")->key, "ITEM_DAO_BLUE");
    PressAndAwait("InfoSell");
    EXPECT_FALSE(Owns("ITEM_KIEM_T1")) << "white: sold without a question";
    EXPECT_TRUE(Showing("InfoHint"));

    Pick("ITEM_BELT_PURPLE");
    Press("InfoSell");
    PressAndAwait("Yes");
    EXPECT_FALSE(Owns("ITEM_BELT_PURPLE"));

    // A yellow item gets a title of its own in the question, while the purple belt above needed
    // just a Yes.
    Pick("ITEM_HELM_YELLOW");
    Press("InfoSell");
    EXPECT_THAT(ConfirmBox::confirmTitle, HasSubstr("trang bị quý"));
    PressAndAwait("Yes");
    EXPECT_FALSE(Owns("ITEM_HELM_YELLOW"));

    Pick("MANUAL_NM_99");
    Press("InfoV");
    EXPECT_EQ(ConfirmBox::confirmTitle, "Vứt món đồ quý này?");
    PressAndAwait("Yes");
    EXPECT_FALSE(Owns("MANUAL_NM_99"));

    // Tapping a slot selects what is worn there, and InfoB then takes it off instead of putting it
    // on.
    Press("Slot_ao");
    PressAndAwait("InfoB");
    EXPECT_FALSE(Held::Equipped("ao"));
    EXPECT_THAT(TextOf("InfoD"), HasSubstr("Ô Áo đang trống."));
    EXPECT_THAT(UntranslatedTexts(), testing::IsEmpty());
    Press("Slot_mat");
    EXPECT_EQ(Announced(), "Ô Ấn tín mở tại Nhà Chính cấp 6.");

    Pick("ITEM_THUOC_TRI_THUONG");
    PressAndAwait("InfoB");
    // The item is picked again after the first use. The button is now disabled because the hero,
    // who entered hurt, has nothing left to heal.
    Pick("ITEM_THUOC_TRI_THUONG");
    EXPECT_FALSE(CanPress("InfoB")) << "the first has healed the hero";
    Pick("ITEM_RUONG_CAM");
    PressAndAwait("InfoB");
    EXPECT_TRUE(ZARN_LootChest::Showing());
}

TEST_F(Gear, NoQuestionIsAskedAboutTheLastWeapon) {
    Enter({"sect"});
    OpenPanel("gear");
    Press("Slot_vukhi");
    EXPECT_EQ(TextOf("InfoEqHint"), "Vũ khí duy nhất — không bán / vứt được.");
    PressAndAwait("InfoB");
    ASSERT_FALSE(Held::Equipped("vukhi"));
    // The starter sabre is loose now, yet it is still the last weapon. InfoV is awaited with no
    // Yes in between, which shows that the refusal comes without a question.
    Pick("ITEM_DAO_STARTER");
    PressAndAwait("InfoV");
    EXPECT_EQ(Announced(), "Đây là vũ khí cuối cùng của tướng.");
    EXPECT_TRUE(Owns("ITEM_DAO_STARTER"));
}

TEST_F(Gear, AQuickSaleEmptiesThePageAndClosingLeavesTheMerchant) {
    Enter({"veteran"});
    OpenPanel("gear");
    // The second press has no further page to go to, so the bag stays on 2/2 and does not wrap
    // round to the first.
    Press("BagNext");
    Press("BagNext");
    EXPECT_EQ(TextOf("BagPg"), "Trang 2/2");
    PressAndAwait("QsShop");
    // The first press on QsW takes white out of the filter and nothing matches. The second, below,
    // puts it back, and QsB adds blue.
    Press("QsW");
    Press("QsGo");
    EXPECT_EQ(Announced(), "Không có món nào khớp bộ lọc.");

    Press("QsW");
    Press("QsB");
    // The sum is worked out before the sale, since both the silver and the tally change with it.
    const int silver = State().silver + Screen().quickSale.total;
    Press("QsGo");
    PressAndAwait("Yes");
    EXPECT_EQ(State().silver, silver);
    EXPECT_TRUE(Owns("ITEM_BELT_PURPLE") && !Owns("ITEM_DAO_T2"));
    // What is left fits on one page, so the bag has to return from page 2 to the first cells and
    // drop its page number.
    EXPECT_TRUE(Showing("Bag0") && !Showing("BagPg"));
    PressAndAwait("Close");
    EXPECT_FALSE(State().shopOpen);
}

TEST_F(Gear, ShowsWhatOurServerNeverSends) {
    Enter({"sect"});
    std::optional<std::int64_t> forged;
    HeroHooks::openForge.Fill([&](std::int64_t id) { forged = id; });
    OpenPanel("gear");
    // The height is measured before the state changes, to compare it with the taller stage below.
    const float stageHeight = Kit::Rect(Showing("Stage"))->Height();
    Pretend([](ZarnState& state) {
        state.slots.push_back({.id = "over", .uiX = 200, .uiY = 162});
        state.slots.push_back({.id = "aside", .name = "Giày", .uiX = 64, .uiY = 88});
        state.hero->damage = 12.5f;
        state.heroBaseAttack = 5, state.heroWeaponAttack = 2, state.heroSkillBonus = -1;
        state.bagUsed = state.bagMax, state.bagPending = 2;
    });
    EXPECT_FALSE(Showing("Slot_over") || Screen().controls.slotButtons.contains("aside"));
    EXPECT_NEAR(Kit::Rect(Showing("Stage"))->Height(), stageHeight + 26, 0.01);
    // Damage 12.5 less 5 and 2 leaves 5.5, which is shown as the whole number 5. The skill bonus
    // of -1 does not appear.
    EXPECT_EQ(TextOf("AtkD"), "5 gốc  +  2 trang bị  ·  khác +5");
    EXPECT_THAT(TextOf("BagFull"), HasSubstr("(2 món thưởng đang chờ)"));
    PhotographBoth("gear_new");

    Press("Slot_vukhi");
    Press("OpenForge");
    // An empty optional equals no id, so this also proves that the hook was called.
    EXPECT_EQ(forged, Held::Equipped("vukhi")->id);
    EXPECT_EQ(Host().OpenPanelName(), "");
    // The hook refers to a local variable and must be emptied before the test returns.
    HeroHooks::openForge.Clear();
}

}  // namespace
}  // namespace Orvessa::Testing
