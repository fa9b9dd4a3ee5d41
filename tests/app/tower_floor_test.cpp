// What a player sees of a fight in the tower, against the real server.
#include "realtime/tower/tower_floor.hpp"

#include "core/numbers.hpp"
#include "net/wire/battlefield/tail.hpp"
#include "realtime/control/aim.hpp"
#include "realtime/mp_lab.hpp"
#include "screens/hooks.hpp"
#include "services/audio/audio_bus.hpp"
#include "session/player.hpp"
#include "tests/support/app/game_test.hpp"

namespace Orvessa::Keepwright {
namespace {

class TowerFight : public Testing::GameTest {
protected:
    static ZARN_MpLab& Lab() { return *ZARN_MpLab::I; }
    static MpTowerFloor& Floor() { return *Lab().Find<MpTowerFloor>(); }

    void EnterFloor(int number) {
        SignIn({.seeds = {"sect"}, .login = "hero_99"});
        HeroHooks::enterWorldRoom(fmt::format("ttt{}_{}@ttt", number, Player::instanse->data.id));
    }

    /// A snapshot with a tail that the test has made up.
    static void Tell(const TowerTail& tail) {
        RoomSnapshot snapshot{
            .own = {.ack = MpInputTicks::seq},
            .entities = {{.ent = static_cast<std::uint8_t>(Lab().link.myEnt), .hp = 90}}};
        Packet packet(RequestsID::ROOM_SNAP);
        WriteSnapshot(packet, snapshot);
        WriteTowerTail(packet, tail);
        Player::instanse->ReceivedPaket(packet);
    }
};

TEST_F(TowerFight, ShowsItsMonstersAndWhatTheServerTells) {
    EnterFloor(1);
    PlayUntil([] { return ZARN_MpLab::ArenaReady() && !Floor().tmon.empty(); });
    RunFrames(3);
    EXPECT_TRUE(ShowsText("THÔNG THIÊN THÁP · TẦNG 1"));
    for (const auto& [id, monster] : Floor().tmon) {
        EXPECT_TRUE(monster.ring && (monster.ani || monster.n3)) << id;
    }
    Photograph("tower_floor");

    const TowerState state{.tttFloor = 1, .tttPhase = TowerCodes::FIGHTING};
    const TowerMonster boss{
        .id = 900, .flags = 9 + TowerMonster::kBossBit, .x = ToBfUnits(17), .health = 255};
    const TowerMonster unknown{.id = 901, .flags = 12, .health = 0};
    Tell({.state = state,
          .monsters = {boss, unknown},
          .events = {{.kind = TowerCodes::MONSTER_CRIT, .id = 900, .c = 77},
                     {.kind = TowerCodes::MONSTER_DIED, .id = 901},
                     {.kind = TowerCodes::BOUGHT, .b = 1, .c = TowerCodes::TOO_POOR}},
          .loot = {{.type = TowerCodes::SILVER, .amount = 5}}});
    EXPECT_EQ(Floor().tmon.size(), 1u);
    EXPECT_EQ(Lab().Find<MpAim>()->BfResolve(1900)->name, "Trùm tầng");
    EXPECT_EQ(Lab().Find<MpAim>()->BfResolve(1901), std::nullopt);
    RunFrames(1);
    for (const char* text : {"-77!", "Không đủ Bạc", "+5 Bạc"}) {
        EXPECT_TRUE(ShowsText(text)) << text;
    }
    EXPECT_TRUE(Showing("~OBar"));
    EXPECT_FALSE(Showing("chatToggle"));
    PlayUntil([] { return ShowsText("TRÙM TẦNG XUẤT HIỆN — hạ nó lấy đồ quý!"); });

    Tell({.state = state, .events = {{.kind = TowerCodes::HERO_DOWN}}});
    RunFrames(2);
    EXPECT_TRUE(ShowsText("ĐÃ HỒI SINH LẦN CUỐI — ngã nữa là về làng dưỡng thương 5 phút."));

    Press("tttMusic");
    RunFrames(2);
    EXPECT_TRUE(ShowsText("Nhạc nền ĐÃ TẮT"));
    ZARN_MpLab::Exit();
    AwaitSync();
    EXPECT_GT(ZARN_AudioBus::Raw(ZarnBus::Music), 0.0f);
    EXPECT_FALSE(Node::FindActive("~ttt_mon_900"));
}

TEST_F(TowerFight, AHeroWhoIsTooWeakIsToldSoAndTakenHome) {
    EnterFloor(10);
    PlayUntil([] { return ShowsText("CHƯA ĐỦ SỨC TẦNG NÀY — VỀ LÀNG"); });
    PlayUntil([] { return !ZARN_MpLab::Active(); });
}

}  // namespace
}  // namespace Orvessa::Keepwright
