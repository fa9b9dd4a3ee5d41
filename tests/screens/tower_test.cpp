/*
 * Plays the tower panel against the test server and with states handed to it by ReceiveState. The
 * panel shows a loading text until the first state has arrived, so a test waits for one or hands
 * one over before it relies on it. Floors are picked by an index from 0, while the texts and room
 * keys count from 1. One test works inside the server's realm instead, to compare the strength
 * each floor recommends with the strength it requires.
 */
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
    ZARN_Tower::Open();
    EXPECT_TRUE(ShowsText("Đang tải…"));
    Await([] { return ShowsText("Chưa treo"); });
    PhotographBoth("tower_list");

    // Index -4 is held at the first floor and Prev does not go below it, hence floor 1 in the
    // label.
    ZARN_Tower::DevPick(-4);
    Press("Prev");
    EXPECT_EQ(TextOf("Start"), "VÀO TREO TẦNG 1");
    Press("Start");
    Await([] { return ShowsText("DỪNG TREO"); });
    // The hero idles on index 0, so Start on index 1 offers a move, not a fresh start.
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
    // 9000 seconds read as 2 hours 30 minutes; the 59 set later read as 0 minutes, because seconds
    // are dropped and not rounded.
    state.paidSec = 9000;
    // Only indexes 0 and 1 have a requirement here, so index 1 is too much for this hero and index
    // 2 is not judged at all.
    state.req = {0, 500};
    ReceiveState(state);
    const Handle<Node> panel = Showing("~ZARN_TowerPanel");
    EXPECT_TRUE(ShowsText("Lệnh Bài 2 giờ 30 phút"));
    state.paidSec = 59;
    ReceiveState(state);
    // The same node handle means the panel was refreshed in place; the new log line further down
    // does force a rebuild and a different handle.
    EXPECT_EQ(Showing("~ZARN_TowerPanel"), panel);
    EXPECT_TRUE(ShowsText("Lệnh Bài 0 giờ 00 phút"));
    EXPECT_TRUE(ZARN_Tower::IsTooWeakFor(1));
    EXPECT_FALSE(ZARN_Tower::IsTooWeakFor(2)) << "beyond the server's list";

    Showing("TttView")->Get<ScrollView>()->SetPosition(kHorizontal, 0);
    state.log = {"Heo rừng"};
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
    // Whoever wears so much of a colour has come at least so far.
    const struct {
        const char* text;
        int level;
        int hall;                 ///< the lowest that lets a hero reach the level
        std::string_view usual;   ///< the tier of all that he wears
        int finer = 0;            ///< so many pieces, the weapon first, are of a better tier,
        std::string_view tier{};  ///< which is this one,
        int finest = 0;           ///< and so many of these are gold
        // Upgrade given to each worn piece; only the last floor sets one.
        int plus = 0;
    } floors[] = {
        {"Tướng mới", 1, 1, ""},
        {"Cấp tướng 8", 8, 2, "T1"},
        {"Cấp tướng 12", 12, 3, "T1"},
        {"3 món đồ tím", 12, 3, "T1", 3, "PURPLE"},
        {"4 món đồ tím", 12, 3, "T1", 4, "PURPLE"},
        {"5 món đồ tím", 13, 4, "T1", 5, "PURPLE"},
        {"6 món tím, 1 món vàng", 18, 5, "T1", 7, "PURPLE", 1},
        {"2 món đồ vàng", 18, 5, "PURPLE", 2, "YELLOW"},
        {"4 món đồ vàng", 21, 6, "PURPLE", 4, "YELLOW"},
        {"Mạnh nhất server", 30, 8, "ORANGE", 0, "", 0, 5},
    };
    for (int index = 0; index < 10; ++index) {
        const auto& floor = floors[index];
        SCOPED_TRACE(floor.text);
        ZARN_Tower::DevPick(index);
        EXPECT_EQ(TextOf("R/S"), fmt::format("Sức đề nghị: {}", floor.text));
        server->Do([&](Server::Realm& realm) {
            const auto& steps = Server::HeroRulesOf(realm).sectLevels;
            // Works on a loaded hero that is changed in memory and not stored here.
            Server::Hero hero = Server::LoadHero(realm, Player::instanse->data.id);
            hero.level = floor.level;
            // Nothing has made a newcomer raise his sect yet.
            hero.sectLevel = 1;
            // Sect level is 1 plus the steps whose hall and hero level are both reached; up to
            // hall 2 it stays 1.
            if (floor.hall > 2) {
                hero.sectLevel += static_cast<int>(std::ranges::count_if(steps, [&](auto& step) {
                    return step.hall <= floor.hall && step.heroLevel <= floor.level;
                }));
            }
            for (const Server::Sect& sect : Server::AllSects(realm)) {
                hero.routeId = sect.routes.at(0).id;
                hero.items.clear();
                for (const ZarnSlotDef& slot : Server::ItemTablesOf(realm).slots) {
                    if (floor.usual.empty() || slot.unlockTH > floor.hall) {
                        continue;
                    }
                    // The number of pieces put on so far chooses the next tier, so the slot order
                    // decides which get the better ones. With finer 7 and finest 1, piece 1 is
                    // gold, pieces 2 to 7 are purple and later ones take the usual T1.
                    const int worn = Count(hero.items);
                    const std::string_view tier = worn < floor.finest  ? "YELLOW"
                                                  : worn < floor.finer ? floor.tier
                                                                       : floor.usual;
                    Server::OwnedItem item =
                        hero.Make(Server::GearKey(realm, sect, sect.routes.at(0), slot.id, tier));
                    item.worn = true;
                    item.plus = floor.plus;
                    item.roll = 0;  // no luck
                    hero.items.push_back(item);
                }
                EXPECT_GE(Server::StrengthOf(UnitOf(hero)), ZARN_Tower::Req(index)) << sect.name;
            }
        });
    }
}

TEST_F(TowerPanel, OnlyAHeroOnTheirFeetEntersAFight) {
    SignIn();
    std::string room;
    // Records the room key instead of entering; marking the room open stands in for the entry.
    HeroHooks::enterWorldRoom.Fill([&](const std::string& key) {
        room = key;
        Stage::room.isOpen = true;
    });
    BaseHooks::openPremiumShop.Fill([](bool) {});
    ZARN_Tower::Open();
    Await([] { return ZARN_Tower::st.has_value(); });
    // Index 99 is held at the last floor, which is why the key and the text below say 10.
    ZARN_Tower::DevPick(99);
    ZarnTowerState state = *ZARN_Tower::st;
    state.heroKo = true;
    ReceiveState(state);
    EXPECT_FALSE(Showing("R/Start"));
    Press("Fight");
    EXPECT_EQ(room, "");
    PhotographBoth("tower_knocked_out");

    state.heroKo = false;
    // A score of 1 does not bar the hero from the fight; being knocked out does.
    state.score = 1;
    ReceiveState(state);
    Press("Fight");
    EXPECT_EQ(room, fmt::format("ttt10_{}@ttt", Player::instanse->data.id));
    EXPECT_FALSE(ZARN_Tower::IsOpen());
    EXPECT_TRUE(ShowsText("bấm RỜI.\nTHÔNG THIÊN THÁP tầng 10"));
    EXPECT_THAT(Testing::UntranslatedTexts(), testing::IsEmpty());
}

}  // namespace
}  // namespace Orvessa::Keepwright
