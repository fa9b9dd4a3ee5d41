#include "screens/tower.hpp"

#include "base/hooks.hpp"
#include "core/clock.hpp"
#include "engine/ui/scroll_view.hpp"
#include "screens/hooks.hpp"
#include "server/hero/fighter.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/sects.hpp"
#include "stage/room.hpp"
#include "tests/support/screens/town_panels_test.hpp"

namespace Orvessa::Keepwright {
namespace {

class TowerPanel : public Testing::TownPanelsTest {
protected:
    void BuildPanels(Handle<Node>) override {}

    static void ReceiveState(const ZarnTowerState& state) {
        Receive(RequestsID::TOWER, TowerOperation::State, state);
    }
};

TEST_F(TowerPanel, TheHeroIdlesMovesAndStops) {
    SignIn({.seeds = {"sect", "veteran"}, .login = "hero_99"});
    Await([] { return ZARN_Tower::st.has_value(); });
    ZARN_Tower::Open();
    EXPECT_TRUE(ShowsText("Chưa treo")) << "it is known since the sign-in";
    PhotographBoth("tower_list");

    ZARN_Tower::DevPick(-4);
    Press("Prev");
    EXPECT_EQ(TextOf("Start"), "VÀO TREO TẦNG 1");
    Press("Start");
    Await([] { return ShowsText("DỪNG TREO"); });
    Press("Next");
    EXPECT_EQ(TextOf("Start"), "CHUYỂN SANG TẦNG NÀY");
    Press("Start");
    Await([] { return ZARN_Tower::IsIdlingOn(1); });

    Clock::Advance(300);
    PlayUntil([] { return ZARN_Tower::st->silverToday > 0; });
    ZARN_Tower::DevPick(1);
    PhotographBoth("tower_floor");
    Press("Back");
    EXPECT_EQ(TextOf("Go1"), "ĐANG TREO ĐÂY");
    Press("Go1");
    Press("Start");
    Await([] { return !ZARN_Tower::st->active; });
    Press("R/Close");
    EXPECT_FALSE(Showing("~ZARN_TowerPanel"));
}

TEST_F(TowerPanel, APollThatOnlyMovesTheTimesRebuildsNothing) {
    SignIn();
    ZARN_Tower::Open();
    ZarnTowerState state;
    state.paidSec = 9000;
    state.req = {0, 500};
    ReceiveState(state);
    const Handle<Node> panel = Showing("~ZARN_TowerPanel");
    EXPECT_TRUE(ShowsText("Lệnh Bài 2 giờ 30 phút"));
    state.paidSec = 59;
    ReceiveState(state);
    EXPECT_EQ(Showing("~ZARN_TowerPanel"), panel);
    EXPECT_TRUE(ShowsText("Lệnh Bài 0 giờ 00 phút"));
    EXPECT_TRUE(ZARN_Tower::IsTooWeakFor(1));
    EXPECT_FALSE(ZARN_Tower::IsTooWeakFor(2)) << "beyond the server's list";

    Showing("TttView")->Get<ScrollView>()->SetPosition(kHorizontal, 0);
    state.log = {"Thỏ rừng"};
    ReceiveState(state);
    EXPECT_NE(Showing("~ZARN_TowerPanel"), panel);
    EXPECT_EQ(Showing("TttView")->Get<ScrollView>()->Position(kHorizontal), 0)
        << "the list stays where it was scrolled to";

    for (int index = 0; index < 10; ++index) {
        ZARN_Tower::DevPick(index);
        EXPECT_EQ(TextOf("Start"), fmt::format("TREO TẦNG {} (CẦN LỆNH BÀI)", index + 1));
        EXPECT_TRUE(Showing("R/Big"));
        EXPECT_THAT(Testing::UntranslatedTexts(), testing::IsEmpty());
    }
}

TEST_F(TowerPanel, TheHeroWhoHasAFloorEasyHasItsStrengthInEverySect) {
    SignIn();
    ZARN_Tower::Open();
    Await([] { return ZARN_Tower::st.has_value(); });
    const struct {
        const char* text;
        int level;
        int hall;  ///< the lowest that lets a hero reach the level
        const char* tier = nullptr;
        int plus = 0;
        bool weaponOnly = false;
    } floors[] = {
        {"Tướng mới", 1, 1},
        {"Cấp tướng 2", 2, 1, "T1", 0, true},
        {"Cấp tướng 4, vũ khí xanh", 4, 1, "BLUE", 0, true},
        {"Cấp tướng 7, đồ xanh", 7, 2, "BLUE"},
        {"Cấp tướng 9, đồ xanh", 9, 3, "BLUE"},
        {"Cấp tướng 13, đồ tím", 13, 4, "PURPLE"},
        {"Cấp tướng 17, đồ vàng", 17, 5, "YELLOW"},
        {"Cấp tướng 25, đồ vàng", 25, 7, "YELLOW"},
        {"Cấp tướng 29, đồ cam", 29, 8, "ORANGE"},
        {"Cấp tướng 30, đồ cam +5", 30, 8, "ORANGE", 5},
    };
    for (int index = 0; index < 10; ++index) {
        const auto& floor = floors[index];
        SCOPED_TRACE(floor.text);
        ZARN_Tower::DevPick(index);
        EXPECT_EQ(TextOf("R/S"), fmt::format("Thoải mái với: {}", floor.text));
        server->Do([&](Server::Realm& realm) {
            const auto& steps = Server::HeroRulesOf(realm).sectLevels;
            Server::Hero hero = Server::LoadHero(realm, Player::instanse->data.id);
            hero.level = floor.level;
            // Nothing has made a newcomer raise his sect yet.
            hero.sectLevel = 1;
            if (floor.hall > 2) {
                hero.sectLevel += static_cast<int>(std::ranges::count_if(steps, [&](auto& step) {
                    return step.hall <= floor.hall && step.heroLevel <= floor.level;
                }));
            }
            for (const Server::Sect& sect : Server::AllSects(realm)) {
                hero.routeId = sect.routes.at(0).id;
                hero.items.clear();
                for (const ZarnSlotDef& slot : Server::ItemTablesOf(realm).slots) {
                    if (floor.tier != nullptr && slot.unlockTH <= floor.hall &&
                        (!floor.weaponOnly || slot.id == "vukhi")) {
                        Server::OwnedItem item = hero.Make(
                            Server::GearKey(realm, sect, sect.routes.at(0), slot.id, floor.tier));
                        item.worn = true;
                        item.plus = floor.plus;
                        item.roll = 0;  // no luck
                        hero.items.push_back(item);
                    }
                }
                EXPECT_GE(Server::StrengthOf(UnitOf(hero)), ZARN_Tower::Req(index)) << sect.name;
            }
        });
    }
}

TEST_F(TowerPanel, OnlyAHeroOnTheirFeetEntersAFight) {
    SignIn();
    std::string room;
    HeroHooks::enterWorldRoom.Fill([&](const std::string& key) {
        room = key;
        Stage::room.isOpen = true;
    });
    BaseHooks::openPremiumShop.Fill([](bool) {});
    ZARN_Tower::Open();
    Await([] { return ZARN_Tower::st.has_value(); });
    ZARN_Tower::DevPick(99);
    ZarnTowerState state = *ZARN_Tower::st;
    state.heroKo = true;
    ReceiveState(state);
    EXPECT_FALSE(Showing("R/Start"));
    state.active = true;
    state.floor = 10;
    ReceiveState(state);
    EXPECT_TRUE(Showing("R/Start")) << "whoever idles can be called back";
    state.active = false;
    ReceiveState(state);
    Press("Fight");
    EXPECT_EQ(room, "");
    PhotographBoth("tower_knocked_out");

    state.heroKo = false;
    state.score = ZARN_Tower::Req(9) / 2 - 1;
    ReceiveState(state);
    Press("Fight");
    EXPECT_EQ(room, "") << "he would be sent home at once";
    EXPECT_TRUE(ShowsText("CHƯA ĐỦ SỨC TẦNG NÀY"));

    state.score = ZARN_Tower::Req(9) - 1;
    ReceiveState(state);
    Press("Fight");
    EXPECT_EQ(room, fmt::format("ttt10_{}@ttt", Player::instanse->data.id));
    EXPECT_FALSE(ZARN_Tower::IsOpen());
    RunFor(4.2f);  // until the refusal has faded
    EXPECT_TRUE(ShowsText("Tầng này khó"));
    EXPECT_THAT(Testing::UntranslatedTexts(), testing::IsEmpty());
}

}  // namespace
}  // namespace Orvessa::Keepwright
