/*
 * Plays the forge page as a player would, with drags, taps and button presses, and reads the texts
 * it shows. ZARN_Forge keeps its page, staging and lock as static state, so the tests can look at
 * them, or set them, beside the visible page. Open asks for the tables, so a test waits until
 * staging.st is filled before it touches a slot. An order holds the lock until its outcome is
 * known, and the helpers wait for that before they go on.
 */
#include "features/forge/forge_views.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "tests/support/features/feature_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::Drag;

class Forge : public Testing::FeatureTest {
protected:
    /// Turns to the page of the bag that has it.
    static Handle<Node> TileOf(std::string_view key) {
        // The page number stays where the tile was found, and the handle is good only until the
        // page is built again.
        for (ZARN_Forge::page = 0; ZARN_Forge::page < 2; ++ZARN_Forge::page) {
            ZARN_Forge::Build();
            RunFrames();
            if (const Handle<Node> tile = TileOnPage(key)) {
                return tile;
            }
        }
        return {};
    }
    static Handle<Node> TileOnPage(std::string_view key) {
        for (const ZarnItem& item : State().items) {
            for (int i = 0; i < 24; ++i) {
                // Tiles have names by position, so the item is recognised by the id in its drag
                // component. An empty place gives an empty handle, which must be ruled out before
                // Get.
                const Handle<Node> tile = Showing(fmt::format("R/B{}", i));
                if (item.key == key && tile && tile->Get<ZARN_Forge::Drag>()->itemId == item.id) {
                    return tile;
                }
            }
        }
        return {};
    }
    static void DragToSlot(std::string_view key, std::string_view slot) {
        Drag(TileOf(key), Showing(slot));
        RunFrames();
    }
    static void AwaitOutcome() {
        Await([] { return !ZARN_Forge::lock.IsOn(); });
        RunFrames();
    }
    /// The new state follows the outcome, and builds the page anew: a click must not meet that.
    static void ForgeAndAwaitState() {
        // Noted before the press, so that a state which comes quickly is not missed.
        const int version = ZARN_SliceClient::stateVersion;
        Press("R/Ep");
        Await([=] { return ZARN_SliceClient::stateVersion > version; });
        AwaitOutcome();
    }
};

TEST_F(Forge, GearAndStonesAreDraggedInAndEnhanced) {
    Enter({"trader"});
    ZARN_Forge::Open(0);
    // Must be read right after Open, before the tables arrive.
    EXPECT_TRUE(ShowsText("Đang mở lò…"));
    Await([] { return ZARN_Forge::staging.st.has_value(); });
    PhotographBoth("forge_enhance_empty");

    const Vec3 view = View()._root->Position();
    DragToSlot("ITEM_DAO_BLUE", "R/SEq");
    EXPECT_EQ(View()._root->Position(), view) << "the town behind the page stays";
    // The drop lands on the background, so the stones stay in the bag.
    DragToSlot("ITEM_TINH_THIET_1", "R/InfoBg");
    EXPECT_EQ(ZARN_Forge::staging.Pts(), 0) << "let go beside every slot";
    DragToSlot("ITEM_TINH_THIET_1", "R/SS4");
    // One drag lays in as many as are needed: four stones of one point each reach 100 percent
    // here, so three make the 75 percent seen further down.
    EXPECT_EQ(TextOf("R/SS4"), "×4");
    EXPECT_EQ(TextOf("R/IRate"), "100%");

    Press("R/SA4");
    EXPECT_EQ(Announced(), "Đã đủ Tinh Thiết cho lần ép này.");
    EXPECT_EQ(TextOf("R/SS4"), "×4");

    Press("R/SM4");
    // TileOf builds the page anew, so the place is worked out before the button goes down.
    const Vec2 stone = Testing::CenterOf(TileOf("ITEM_TINH_THIET_1"));
    Testing::PressMouse(stone);
    Testing::MoveMouse(stone + Vec2(40, 0));
    // Nothing changes in the state, but its arrival in the middle of the drag is what matters. The
    // target is looked up afterwards, on whatever page is there by then.
    Pretend([](ZarnState&) {});
    Testing::ReleaseMouse(Testing::CenterOf(Showing("R/SS0")));
    RunFrames();
    // The stone was dropped on slot 0 and still joined the three others in slot 4, since a level
    // keeps to its slot.
    EXPECT_EQ(TextOf("R/SS4"), "×4") << "news from the server does not end a drag";
    Press("R/SM4");
    EXPECT_EQ(TextOf("R/IRate"), "75%");
    Testing::Click(TileOf("ITEM_TINH_THIET_1"));
    EXPECT_EQ(TextOf("R/SS4"), "×4") << "a drag before does not swallow the tap";
    PhotographBoth("forge_enhance");

    Press("R/Ep");
    EXPECT_EQ(TextOf("R/Ep"), "…");
    AwaitOutcome();
    EXPECT_TRUE(ShowsText("THÀNH CÔNG!"));
    PhotographBoth("forge_success");
    // The success is shown before the new state is there, so the plus has to be awaited
    // separately.
    Await([] { return ZARN_Forge::staging.Selected()->plus == 1; });
    // The banner must be gone by then without a press.
    RunFor(5.1f);
    EXPECT_FALSE(ShowsText("THÀNH CÔNG!"));
    EXPECT_EQ(TextOf("R/SEq"), "+1");

    Press("R/Close");
    EXPECT_FALSE(Showing("~ZARN_Forge"));
}

TEST_F(Forge, StonesAreMergedAndLinesWashed) {
    Enter({"trader"});
    ZARN_Forge::Open(0);
    Await([] { return ZARN_Forge::staging.st.has_value(); });
    Press("R/Mode");
    PhotographBoth("forge_merge_empty");
    DragToSlot("ITEM_TINH_THIET_1", "R/MI2");
    Press("R/MX");
    // Four stones go into one merge, so ten times means that at least forty are in stock.
    EXPECT_EQ(TextOf("R/MC"), "10 lần");
    PhotographBoth("forge_merge");
    // Taken before the order, as the counts are replaced by the answer. Only an increase is asked
    // for, not a number.
    const int before = ZARN_Forge::staging.Have(2);
    ForgeAndAwaitState();
    EXPECT_GT(ZARN_Forge::staging.Have(2), before);

    Press("R/ModeTay");
    PhotographBoth("forge_wash_empty");
    DragToSlot("ITEM_DAO_BLUE", "R/SEq");
    DragToSlot("ITEM_TAY_LUYEN_5", "R/STay");
    Press("R/Line0");
    PhotographBoth("forge_wash");
    ForgeAndAwaitState();
    EXPECT_EQ(ZARN_Forge::staging.HaveTay(5), 11);
    EXPECT_TRUE(ZARN_Forge::flash);
}

TEST_F(Forge, WhoeverClosesItBeforeTheAnswerReadsTheOutcomeOnceAtHome) {
    Enter({"trader"});
    // The trader must own both items, as the iterators are used without a check.
    const auto sword = std::ranges::find(State().items, "ITEM_DAO_BLUE", &ZarnItem::key);
    const auto stone = std::ranges::find(State().items, "ITEM_TINH_THIET_1", &ZarnItem::key);
    ZARN_Forge::Open(sword->id);
    Await([] { return ZARN_Forge::staging.st.has_value(); });
    ZARN_Forge::Put(stone->id, -1);
    ZARN_Forge::Enhance();
    // The order is under way when the page closes. The lock outlives the page, which is how the
    // test can still wait for the outcome.
    ZARN_Forge::Close();
    AwaitOutcome();
    EXPECT_THAT(Announced(), testing::HasSubstr("+1"));
    PhotographBoth("forge_closed_before_the_answer");
    ZARN_Forge::Open(0);
    // The toast has told the result already, so the page must not show it a second time.
    EXPECT_FALSE(ZARN_Forge::flash);
}

TEST_F(Forge, AnEmptySlotTellsHowItIsFilled) {
    Enter({"trader"});
    const auto sword = std::ranges::find(State().items, "ITEM_DAO_BLUE", &ZarnItem::key);
    ZARN_Forge::OpenTay(0);
    Await([] { return ZARN_Forge::staging.st.has_value(); });
    Press("R/STay");
    EXPECT_EQ(Announced(), "Bỏ trang bị vào lò trước.");
    // The page is open and its tables are there, so switching between Open and OpenTay needs no
    // further wait.
    ZARN_Forge::Open(sword->id);
    Press("R/SS2");
    EXPECT_EQ(Announced(), "Kéo Tinh Thiết vào lò trước.");
    // A press on the filled gear slot takes the sword out again, and the advice falls back to the
    // first step.
    Press("R/SEq");
    Press("R/SS2");
    EXPECT_EQ(Announced(), "Bỏ trang bị vào lò trước.");
    ZARN_Forge::OpenTay(sword->id);
    Press("R/STay");
    EXPECT_EQ(Announced(), "Hãy chạm một Đá Tẩy Luyện trong hành trang.");
    // The iterator to the sword is not used from here on, since erasing items may make it invalid.
    Pretend([](ZarnState& state) {
        std::erase_if(state.items, [](const ZarnItem& item) { return item.kind == "material"; });
    });
    Press("R/STay");
    EXPECT_THAT(Announced(), testing::StartsWith("Bạn chưa có Đá Tẩy Luyện."));
    EXPECT_EQ(TextOf("R/NoStone"), Announced());
    PhotographBoth("forge_wash_no_stone");
    ZARN_Forge::ToggleMerge();
    Press("R/MI0");
    EXPECT_EQ(Announced(), ForgeStaging::kNoStones);
}

TEST_F(Forge, ACharmIsOfferedWhereALevelIsAtStake) {
    Enter({"trader"});
    const auto setPlus = [](int plus) {
        Pretend([plus](ZarnState& state) {
            // The rarity sets the highest plus, here +12, and the plus decides whether a level is
            // at stake. From +9 the goal is +10, where a charm may be used.
            state.items.front().rarity = "vang";
            state.items.front().plus = plus;
        });
    };
    setPlus(9);
    ZARN_Forge::Open(State().items.front().id);
    Await([] { return ZARN_Forge::staging.st.has_value(); });
    RunFrames();
    EXPECT_EQ(TextOf("R/SHp"), "Hộ Phù");
    PhotographBoth("forge_risk");
    Testing::Click(TileOf("ITEM_HO_PHU"));
    EXPECT_THAT(TextOf("R/IRisk"), testing::StartsWith("Có Hộ Phù"));
    PhotographBoth("forge_charm");
    Press("R/SHp");
    EXPECT_FALSE(ZARN_Forge::staging.useHoPhu);

    setPlus(12);
    EXPECT_THAT(TextOf("R/Max"), testing::StartsWith("Đã đạt tối đa +12"));
    // At the top there is nothing to order, so the button is gone and not just locked.
    EXPECT_FALSE(Showing("R/Ep"));
    PhotographBoth("forge_max");
}

TEST_F(Forge, ARefusalKeepsTheChoiceAndOnlyAnAnswerFreesTheButton) {
    Enter({"trader"});
    ZARN_Forge::Open(State().items.front().id);
    Await([] { return ZARN_Forge::staging.st.has_value(); });
    // No stone lies in the forge, so this is refused on the spot and nothing has to be awaited.
    ZARN_Forge::Enhance();
    EXPECT_EQ(Announced(), "Kéo Tinh Thiết vào lò trước.");

    ZARN_Forge::staging.slotLv[0] = 1;
    ZARN_Forge::staging.slotN[0] = 3;
    // The lock is set as if an order had gone out, but none has, so no real answer can disturb the
    // ones received below. Build makes the button show it.
    ZARN_Forge::lock.Take();
    ZARN_Forge::lock.Sent({RequestsID::FORGE, static_cast<int>(ForgeOperation::Enhance)});
    ZARN_Forge::Build();
    // Ten seconds without an answer must not free the button.
    RunFor(10);
    Receive(RequestsID::FORGE, ForgeOperation::State, *ZARN_Forge::staging.st);
    RunFrames(2);
    EXPECT_EQ(TextOf("R/Ep"), "…") << "a mere look settles no order";

    // A copy of the present tables, so the refusal changes nothing but the message.
    ZarnForgeState refusal = *ZARN_Forge::staging.st;
    refusal.hasResult = true;
    refusal.message = "Cần 2 Bạc.";
    Receive(RequestsID::FORGE, ForgeOperation::Enhance, refusal);
    EXPECT_EQ(Announced(), refusal.message);
    RunFrames(2);
    EXPECT_EQ(TextOf("R/Ep"), "…") << "whoever has pressed again and again reads it first";
    RunFor(0.7f);
    EXPECT_EQ(TextOf("R/Ep"), "ÉP");
    EXPECT_EQ(ZARN_Forge::staging.Pts(), 3);

    ZARN_Forge::staging.ClearStones();
    // The gear goes as well, but the lack of stones is what gets reported.
    Pretend([](ZarnState& state) { state.items.clear(); });
    ZARN_Forge::Enhance();
    EXPECT_THAT(Announced(), testing::StartsWith("Bạn chưa có Tinh Thiết."));

    // Another account must not find the page or the tables of the one before.
    SessionEvents::accountChanged.Raise();
    EXPECT_FALSE(ZARN_Forge::IsOpen() || ZARN_Forge::staging.st);
}

}  // namespace

}  // namespace Orvessa::Keepwright
