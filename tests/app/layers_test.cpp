// The seams between screens: what lies below one of them, and what comes after it.
#include <gmock/gmock.h>

#include "engine/input/input.hpp"
#include "features/guildwar/guild_war.hpp"
#include "features/market/market.hpp"
#include "features/shop/premium_shop.hpp"
#include "screens/hero/slice_ui.hpp"
#include "session/account/login.hpp"
#include "tests/support/app/town_game_test.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "ui/dialogs/confirm_box.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

using enum Data::BuildingID;
using Testing::CenterOf;

class Layers : public Testing::TownGameTest {
protected:
    static void PressEscape() {
        Input::InjectKeyStroke(Key::Escape);
        RunFrames(3);
    }

    // Returns those of six known screens that are showing. The test of the lost connection opens
    // exactly these six, so a screen added there needs its name here too.
    static std::vector<std::string> OpenScreens() {
        std::vector<std::string> open;
        for (const char* name : {"~ZARN_LoginPanel", "~ZARN_BaoCacPanel", "~ZARN_GuildWarPanel",
                                 "~ZARN_MarketPanel", "~ZARN_SlicePanel", "~ZARN_Confirm"}) {
            if (Showing(name)) {
                open.emplace_back(name);
            }
        }
        return open;
    }
};

TEST_F(Layers, AMessageKeepsTapsDragsAndEscapeFromTheBuildingBelowIt) {
    SignIn(Midgame());
    const Handle<Building> building = First(barracks);
    const Int2 cell = CellOf(building);

    Select(building);
    // The button's place is noted while nothing covers it. The click further down goes to that
    // point on the screen, whatever lies on top by then.
    const Vec2 train = CenterOf(Showing("ButtonTrain/Button"));
    MessageBox::Notice("Đã lưu.");
    RunFor(0.5f);
    // Tries to drag the building four cells while the message is up. It must neither move nor lose
    // its selection.
    DragCell(cell, cell + Int2(4, 0));
    EXPECT_EQ(CellOf(building), cell);
    EXPECT_EQ(Building::selectedInstanse, building);

    PressEscape();
    EXPECT_FALSE(MessageBox::isActive());
    EXPECT_EQ(Building::selectedInstanse, building) << "the message alone was dismissed";

    MessageBox::Notice("Đã lưu.");
    RunFor(0.6f);  // a press right after it opened would not count
    Testing::ClickAt(train);
    RunFrames(3);
    // The click has dismissed the message and been used up by that: the train button at the same
    // point must not have opened its panel.
    EXPECT_FALSE(MessageBox::isActive());
    EXPECT_FALSE(Stage::IsOpen(Stage::Panel::Train));
}

TEST_F(Layers, AMessageLeavesTheButtonsOfASelectedBuildingInSight) {
    SignIn(Midgame());
    Select(First(barracks));
    Announce("Đã đủ thợ xây.\nChờ xây xong hoặc xây thêm Nhà Thợ.", Palette::INK);
    RunFor(0.5f);
    const auto rect = [](const char* path) {
        return Showing(path)->Get<LayoutRect>()->WorldRect();
    };
    // While the building is selected, the toast has to stand higher than the upper edge of its
    // buttons.
    EXPECT_GT(rect("Toast/Bg").y, rect("ButtonTrain/Button").Top());
    // Kept as a number, because rect() reads the current place each time. Once Escape has ended
    // the selection the toast must sink below this.
    const float above = rect("Toast/Bg").y;
    PressEscape();
    EXPECT_FALSE(Building::selectedInstanse);
    RunFrames(2);
    EXPECT_LT(rect("Toast/Bg").y, above);
}

TEST_F(Layers, EscapeEndsWhatIsTypedInAFormAndOnlyThenClosesIt) {
    SignIn();
    ZARN_Login::ShowAccount();
    Await([] { return bool(Showing("~KeepIn_klogin")); });
    const Handle<InputField> name = ZARN_Login::I->inputs.Find("klogin");
    name->Focus();
    name->SetText("lan_huong");
    RunFrames();
    // The first Escape ends the typing and must keep the text that was typed; only the second
    // closes the form.
    PressEscape();
    EXPECT_TRUE(ZARN_Login::IsOpen());
    EXPECT_EQ(name->Text(), "lan_huong");
    PressEscape();
    EXPECT_FALSE(ZARN_Login::IsOpen());
}

TEST_F(Layers, NoScreenOutlivesALostConnection) {
    SignIn({.seeds = {"midgame", "sect"}, .login = "hero_99"});
    // The screens are opened on top of each other without closing any. The count of six proves
    // that none has replaced another, so the checks after the restart cover them all.
    ZARN_SliceUI::I->OpenGear();
    ZARN_Market::Open(MarketTab::Buy);
    ZARN_BaoCac::Open(/*topUp=*/false);
    ZARN_GuildWarUI::Open();
    ZARN_Login::ShowAccount();
    ConfirmBox::Confirm("XOÁ", "Xoá món này?", "XOÁ", [] {});
    RunFrames(2);
    EXPECT_EQ(OpenScreens().size(), 6U);

    server->Restart();
    PlayUntil([] { return bool(Showing("~ZARN_ConnDialog")); });
    Press("Retry");
    PlayUntil([] { return !Player::instanse; });
    // Checked once when the old player is gone and again when the new home stands, since a screen
    // could also come back while the game is being built anew.
    EXPECT_THAT(OpenScreens(), testing::IsEmpty());
    PlayUntil([] { return ZARN_SliceUI::AtHome(); });
    EXPECT_THAT(OpenScreens(), testing::IsEmpty());
}

}  // namespace
}  // namespace Orvessa::Keepwright
