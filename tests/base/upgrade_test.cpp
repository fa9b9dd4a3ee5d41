// Upgrading, played with the mouse against the server.
#include <gmock/gmock.h>

#include "base/hooks.hpp"
#include "base/upgrade/foot_preview.hpp"
#include "base/upgrade/progression.hpp"
#include "base/upgrade/ui_building_upgrade.hpp"
#include "base/upgrade/upgrade_summary.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "server/town/town.hpp"
#include "services/language/i18n.hpp"
#include "session/slice_client.hpp"
#include "tests/support/base/town_test.hpp"
#include "tests/support/services/untranslated.hpp"
#include "ui/dialogs/message_box.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;
using enum Data::BuildingID;
using testing::HasSubstr;

// Drives the upgrade panel: what it promises, why it refuses, what it costs, and how the client
// takes back what the server declines. The helpers share one pattern: SetLevel changes the server
// only, and OpenFor syncs, selects the building and opens its panel, so levels set before it are
// on show. Summary, Allowed and Notice then read the open panel, and Answer presses its button to
// get the refusal in words. The pictures at the end reuse the same helpers on several displays.
class Upgrading : public TownTest {
protected:
    static UI_BuildingUpgrade& Panel() { return *UI_BuildingUpgrade::instanse; }
    static const std::string& Summary() { return UpgradePreview::previewText->Text(); }
    static bool Allowed() { return Panel()._upgradeButton->interactable; }
    // Empty when the notice is hidden, so a check against "" means that no notice is shown.
    static std::string Notice() {
        return Panel()._townHallRequiredPanel->ActiveSelf() ? Panel()._townHallRequiredText->Text()
                                                            : "";
    }

    void OpenFor(Data::BuildingID kind) {
        // An open panel is closed first, because it would cover the town that Select has to tap.
        // The sync comes before the selection, so the panel opens on the server's present state.
        if (Panel().isActive()) {
            Press("Upgrade/Elements/Panel/ButtonClose");
        }
        AwaitSync();
        Select(First(kind));
        Press("ButtonUpgrade/Button");
        ASSERT_TRUE(Panel().isActive());
    }

    void SetLevel(Data::BuildingID kind, int level) {
        EditOnServer([=](Server::Town& town) {
            for (Server::TownBuilding& building : town.buildings) {
                // Touches each building of the kind and leaves the rest at their own level.
                // Nothing is synced here.
                building.level = building.kind == kind ? level : building.level;
            }
        });
    }

    /// What the grey button answers.
    static std::string Answer() {
        Press("UpgradeDetails/ButtonConfirm");
        // The text is copied before the box is closed.
        const std::string answer =
            MessageBox::instance->Layouts()[MessageBox::kNotice].texts[0]->Text();
        // The player's name is passed as an exception, since it is not a text to translate.
        EXPECT_THAT(UntranslatedTexts({Player::instanse->data.name}), testing::IsEmpty());
        MessageBox::Close();
        return answer;
    }

    /// A hall of level 4, whose next level is wider, with a hut on the corner that it needs.
    void CrowdTheHall() {
        SetLevel(townhall, 4);
        // The hall covers four cells each way from its home, so this is the far corner of the 5×5
        // ground it wants next.
        const Int2 corner = CellOf(First(townhall)) + 4;
        EditOnServer([=](Server::Town& town) {
            // Clears the buildings around the hall whose home lies within six cells below the
            // corner, so that only the hut added next can be in the way.
            std::erase_if(town.buildings, [&](const Server::TownBuilding& building) {
                return building.kind != townhall && building.home.x >= corner.x - 6 &&
                       building.home.x <= corner.x && building.home.y >= corner.y - 6 &&
                       building.home.y <= corner.y;
            });
            std::erase_if(town.buildings,
                          [](const auto& building) { return building.kind == obstacle; });
            // Placed one below the corner, the hut covers two cells of the hall's new column, its
            // last two.
            town.Add(cho, 1, {corner.x, corner.y - 1});
        });
        AwaitSync();
    }
};

TEST_F(Upgrading, PaysBuildsAndIsFinishedForGems) {
    SignIn();
    SetLevel(townhall, 2);
    const Handle<Building> tower = First(cannon);
    // A copy of the level 2 data, to compare with the price shown and with the gold taken.
    const Data::ServerBuilding next = *Player::instanse->GetServerBuilding(cannon, 2);
    const int gold = Player::instanse->gold;
    const int gems = Player::instanse->data.gems;

    OpenFor(cannon);
    EXPECT_EQ(TextOf("UpgradeDetails/Level"), "Nâng lên cấp 2");
    EXPECT_THAT(TextOf("Costs/Gold"), testing::StartsWith(std::to_string(next.requiredGold)));
    EXPECT_THAT(Summary(), testing::StartsWith("<b>Nỏ Lớn cấp 1 → 2</b>\n• Máu "));
    EXPECT_THAT(Summary(), HasSubstr("ST/giây"));
    Press("UpgradeDetails/ButtonConfirm");
    EXPECT_FALSE(Stage::IsOpen(Stage::Panel::BuildingUpgrade));
    // Work starts on the client at once; the gold is compared after the sync, when it is the
    // server's figure.
    EXPECT_TRUE(tower->isCons());
    AwaitSync();
    EXPECT_EQ(Player::instanse->gold, gold - next.requiredGold);

    // The cannon holds the only builder, so the mine is refused for that reason alone.
    OpenFor(goldmine);
    EXPECT_FALSE(Allowed());
    EXPECT_THAT(Summary(), HasSubstr("Thợ xây: 0/1 rảnh"));
    EXPECT_EQ(Notice(), "") << "the summary gives the reason";
    RunFor(1);  // a press so soon after the last page would be taken for its second half
    EXPECT_THAT(Answer(), testing::EndsWith(": thợ xây đều đang bận."));
    OpenFor(barracks);
    EXPECT_THAT(Summary(), HasSubstr("mở quân: CUNG THỦ<"));
    EXPECT_THAT(Summary(), HasSubstr("có thể học: THƯƠNG BINH, NỎ THỦ<"));
    Press("Upgrade/Elements/Panel/ButtonClose");

    Select(tower);
    // The price is read from the button just before the press, because it depends on the time
    // left.
    const int price = std::stoi(TextOf("ButtonInstant/Cost"));
    Press("ButtonInstant/Button");
    AwaitSync();
    EXPECT_EQ(tower->level(), 2);
    EXPECT_FALSE(tower->isCons());
    EXPECT_EQ(Player::instanse->data.gems, gems - price);
}

TEST_F(Upgrading, SaysWhatStandsInTheWay) {
    SignIn();
    // At level 5 under a hall of level 1 three things are missing together: the hall, room for the
    // gold, and the gold itself. The notice names the hall alone, while the answer lists all three
    // in that order.
    SetLevel(cannon, 5);
    OpenFor(cannon);
    EXPECT_FALSE(Allowed());
    EXPECT_THAT(Summary(), HasSubstr("Hãy nâng Kho Vàng."));
    const std::string hall = "Cần Nhà Chính cấp 6 để nâng Nỏ Lớn lên cấp 6 (Nhà Chính hiện cấp 1)";
    EXPECT_EQ(Notice(), hall);
    EXPECT_EQ(Answer(),
              "Nỏ Lớn: phải có Nhà Chính cấp 6 · hãy nâng Kho Vàng · còn thiếu 5.100 Vàng.");

    // With store and hall raised, only the gold is lacking, so both notice and answer shrink to
    // that.
    SetLevel(goldstorage, 8);
    SetLevel(townhall, 8);
    OpenFor(cannon);
    EXPECT_EQ(Notice(), "Chưa đủ tài nguyên — xem dòng đỏ bên phải");
    EXPECT_EQ(Answer(), "Nỏ Lớn: còn thiếu 5.100 Vàng.");
    EXPECT_FALSE(First(cannon)->isCons());

    // The panel stays open while the gold arrives, so its button must wake up without being opened
    // again.
    EditOnServer([](Server::Town& town) { town.stock.gold = town.Capacity().gold; });
    AwaitSync();
    RunFrames();
    EXPECT_TRUE(Allowed()) << "what was collected before has arrived";

    OpenFor(goldmine);
    EXPECT_TRUE(Allowed());
    EXPECT_EQ(Notice(), "");
    // The mine is now as high as the hall, so the hall has to grow first.
    SetLevel(goldmine, 8);
    OpenFor(goldmine);
    EXPECT_EQ(Notice(), "Cần nâng cấp Nhà Chính trước");

    // At a cap of 8 a hall of level 8 still shows its details but may not go on. A hall of level
    // 10, beyond the cap, gets the page for the highest level instead, until the cap is raised to
    // 11.
    ZarnState capped;
    capped.thMax = 8;
    ZARN_SliceClient::state = std::make_shared<ZarnState>(capped);
    OpenFor(townhall);
    EXPECT_THAT(Summary(), HasSubstr("Đã đạt cấp tối đa của bản V1"));
    EXPECT_FALSE(Allowed());
    SetLevel(townhall, 10);
    OpenFor(townhall);
    EXPECT_TRUE(Showing("MaxLevel"));
    EXPECT_FALSE(Showing("UpgradeDetails"));

    capped.thMax = 11;
    // The state holds its own copy of capped, so a changed cap needs a new state.
    ZARN_SliceClient::state = std::make_shared<ZarnState>(capped);
    OpenFor(townhall);
    EXPECT_TRUE(Showing("UpgradeDetails"));
}

TEST_F(Upgrading, WhatTheServerRefusesIsTakenBack) {
    SignIn();
    SetLevel(townhall, 3);
    EditOnServer([](Server::Town& town) { town.Add(wall, 1, {30, 30}); });
    for (const Data::BuildingID kind : {wall, cannon}) {
        // The panel opens on 2000 gold that the server then takes away without a sync. The client
        // still thinks it can pay, and the refusal comes only after it has shown the upgrade.
        EditOnServer([](Server::Town& town) { town.stock.gold = 2000; });
        OpenFor(kind);
        EditOnServer([](Server::Town& town) { town.stock.gold = 0; });
        Panel().Upgrade();
        // A wall has no building time and jumps to level 2 at once; the cannon stays at level 1
        // under construction. Both must be undone.
        EXPECT_EQ(First(kind)->level(), kind == wall ? 2 : 1);
        EXPECT_EQ(First(kind)->isCons(), kind != wall);
        AwaitSync();
        EXPECT_EQ(First(kind)->level(), 1);
        EXPECT_FALSE(First(kind)->isCons());
    }
}

TEST_F(Upgrading, AGrowingHallShowsWhatIsInItsWay) {
    SignIn();
    CrowdTheHall();
    // A sprite under the hut whose colour shows the preview's tint: changed while the hut is in
    // the way, white again when the preview ends.
    const auto skin = Node::Create("~ZARN_Skin", First(cho))->Add<SpriteRenderer>();
    Select(First(townhall));
    EXPECT_TRUE(ZARN_FootPreview::showing);
    EXPECT_FALSE(ZARN_FootPreview::fits);
    // Cells and buildings are counted apart: one hut blocks two cells.
    EXPECT_EQ(ZARN_FootPreview::blockedCells, 2);
    EXPECT_EQ(ZARN_FootPreview::blockers, 1);
    EXPECT_NE(skin->color, kWhite);
    Photograph("upgrade_footprint");

    Press("ButtonUpgrade/Button");
    EXPECT_THAT(Summary(), HasSubstr("Kích thước 4×4 → 5×5 — Không đủ"));
    Press("Upgrade/Elements/Panel/ButtonClose");
    EXPECT_FALSE(ZARN_FootPreview::showing);
    EXPECT_EQ(skin->color, kWhite);

    Select(First(townhall));
    // At 40 the wider hall covers 40 to 44 and fits. At 41 it would need 45, which is past the
    // edge; that makes it unfit without any building to blame.
    First(townhall)->PlacedOnGrid(40, 40);
    RunFrames();
    EXPECT_TRUE(ZARN_FootPreview::fits);
    First(townhall)->PlacedOnGrid(41, 40);
    RunFrames();
    EXPECT_FALSE(ZARN_FootPreview::fits) << "it would pass the edge";
    EXPECT_EQ(ZARN_FootPreview::blockers, 0);
}

TEST(UpgradeSummary, TheThirdHallUnlocksTheClansBuilding) {
    // The name is looked up rather than written out, so a renamed building does not break the
    // check.
    EXPECT_THAT(UpgradeSummary::Unlocks(2, 3),
                testing::Contains(Progress::Name(clancastle) + " (mở mới)"));
}

TEST(UpgradeSummary, CountsWhatAHallAllowsAndNamesThree) {
    EXPECT_THAT(UpgradeSummary::Unlocks(8, 9), testing::Contains(testing::EndsWith("×3→×4")));
    // Up to three names are listed in full. From the fourth on an ellipsis stands for the rest,
    // while the count still covers them all.
    EXPECT_EQ(UpgradeSummary::UnlockLine({"a", "b", "c"}), "<b>Mở khoá 3 mục:</b> a, b, c");
    EXPECT_EQ(UpgradeSummary::UnlockLine({"a", "b", "c", "d"}), "<b>Mở khoá 4 mục:</b> a, b, c…");
}

TEST(UpgradeSummary, TellsTimeInWholeUnits) {
    // At most two units are told, the larger first: 90000 seconds are 86400 + 3600, a day and an
    // hour. An even day or hour keeps the space before the absent second unit, and 119 seconds
    // lose their odd 59.
    const std::pair<int, const char*> cases[] = {{90000, "1 ngày 1 giờ"}, {86400, "1 ngày "},
                                                 {3660, "1 giờ 1 phút"},  {3600, "1 giờ "},
                                                 {119, "1 phút"},         {59, "59 giây"}};
    for (const auto& [seconds, text] : cases) {
        EXPECT_EQ(UpgradeSummary::BuildTimeText(seconds), text);
    }
}

// One screen to picture; notch is the inset kept free at its left side.
struct Display {
    const char* name;
    Int2 size;
    float notch;
    const char* language;
};

class UpgradePictures : public Upgrading, public testing::WithParamInterface<Display> {
protected:
    void Keep(std::string_view screen) {
        RunFor(1);
        Photograph(fmt::format("upgrade_{}_{}", screen, GetParam().name));
        EXPECT_THAT(UntranslatedTexts({Player::instanse->data.name}), testing::IsEmpty());
    }

    // The summary's box has to fit strictly between the icon and the column of costs, and its text
    // must not run out of it, in either language and on each size.
    void KeepPanel(std::string_view screen) {
        Keep(screen);
        const Rect box = UpgradePreview::previewText->GetRect()->ParentRect()->WorldRect();
        EXPECT_GT(box.x, Panel()._icon->GetRect()->WorldRect().Right());
        EXPECT_LT(box.Right(), Panel().reqGold->GetRect()->ParentRect()->WorldRect().x);
        EXPECT_FALSE(UpgradePreview::previewText->Overflows());
    }
};

TEST_P(UpgradePictures, ShowEveryPanel) {
    const Display& display = GetParam();
    // Size, inset and language come before SignIn, so the town and its panels are built for them.
    Screen::SetSize(display.size.x, display.size.y);
    Platform().safeInsets.left = display.notch;
    ZARN_I18N::Set(display.language);
    SignIn();
    SetLevel(goldstorage, 4);
    SetLevel(cannon, 2);
    OpenFor(cannon);
    KeepPanel("notice");
    // This also raises the hall to level 4, so the second panel shows the wider ground being
    // blocked.
    CrowdTheHall();
    OpenFor(townhall);
    KeepPanel("hall");
    Press("Upgrade/Elements/Panel/ButtonClose");

    EditOnServer([](Server::Town& town) { town.Add(wall, 1, {30, 30}); });
    AwaitSync();
    Select(First(wall));
    Keep("wall");
    Press("~ZARN_WallRemove/Button");
    Keep("remove");
}

// The names tell both the tests and the picture files apart, so no two may be equal.
const Display kDisplays[] = {
    {"720_vi", {1280, 720}, 0, "vi"},      {"720_en", {1280, 720}, 0, "en"},
    {"notch_vi", {2400, 1080}, 110, "vi"}, {"notch_en", {2400, 1080}, 110, "en"},
    {"tablet_vi", {1600, 1200}, 0, "vi"},  {"tablet_en", {1600, 1200}, 0, "en"},
};
INSTANTIATE_TEST_SUITE_P(, UpgradePictures, testing::ValuesIn(kDisplays),
                         [](const auto& test) { return test.param.name; });

}  // namespace
}  // namespace Orvessa::Keepwright
