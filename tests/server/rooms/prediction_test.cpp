// The client foretells its own hero: the real predictor and a real room, joined by a bad line.
#include <gtest/gtest.h>

#include "server/rooms/rules.hpp"
#include "sim/rooms/mp_core.hpp"
#include "tests/support/server/distant_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Testing::DistantPlayer;

/// Nothing happens there but what a test makes happen.
class Meadow : public RoomMode {
public:
    // The function is called on each tick of the room, within the tick, so it can change heroes on
    // the server behind the back of the client.
    explicit Meadow(std::function<void(Field&)> happens) : happens_(std::move(happens)) {}

    // A million seconds is over eleven days, so no bot joins during a test.
    Seats SeatRules() const override { return {.teamSize = 1, .botAfterSeconds = 1e6}; }
    void Advance(Field& field) override { happens_(field); }
    BotAim AimOf(const Field& /*field*/, const RoomHero& /*bot*/) const override { return {}; }

private:
    std::function<void(Field&)> happens_;
};

RoomArena TownArenaWithWalls() {
    return ArenaOf({.spawnFromEdge = 6,
                    .obstacles = {{.x = 12, .y = 18, .columns = 2, .rows = 9},
                                  {.x = 20, .y = 10, .columns = 8, .rows = 3},
                                  {.x = 20, .y = 30, .columns = 8, .rows = 3}}});
}

class Prediction : public testing::TestWithParam<bool> {
protected:
    Prediction() {
        // The default controls, which a test replaces when it needs a steadier hand. One snapshot
        // in twenty is lost unless it says otherwise.
        player.controls = [this](int tick) { return Roam(tick); };
        player.snapshotLoss = 0.05f;
    }

    /// Runs all over the arena, into its walls too, and presses every button.
    ZarnMpCore::Input Roam(int tick) {
        // The way is kept for 25 ticks at a random part of full speed, so slow walking is foretold
        // as well as running.
        if (tick % 25 == 0) {
            way = ZarnMpCore::DirectionOf(random.Range(0, 360)) * random.Range(0.3f, 1.0f);
        }
        const bool presses = random.Chance(0.1f);
        // A single bit is set, so no more than one button is pressed at a time.
        const auto buttons = static_cast<std::uint8_t>(presses ? 1 << random.Range(0, 6) : 0);
        return ZarnMpCore::PushStick(way, buttons);
    }

    // Looked up through `this` on every tick, so a test may exchange it while the room runs. It
    // stands before the room that uses it, and the room before the player who joins it.
    std::function<void(Field&)> happens = [](Field&) {};
    Room room{{.arena = GetParam() ? std::optional(TownArenaWithWalls()) : std::nullopt,
               .mode = std::make_unique<Meadow>([this](Field& field) { happens(field); })},
              {}};
    DistantPlayer player{room, 5};
    Random random{6};
    MpPoint way;
};

INSTANTIATE_TEST_SUITE_P(, Prediction, testing::Bool(), [](const auto& info) {
    return info.param ? "OnAGrid" : "InTheOpenArena";
});

TEST_P(Prediction, AgreesBitForBitOverABadLine) {
    player.Play(2000);
    // Shows that the line has really carried inputs. Without any acknowledgement there would be no
    // differences to find either.
    EXPECT_GT(player.acknowledged, 1000);
    EXPECT_EQ(player.differences, 0);
    EXPECT_EQ(player.hero.corrections, 0);
    EXPECT_EQ(player.hero.resyncs, 1);
}

TEST_P(Prediction, MovesTheHeroOnTheTickOfThePress) {
    player.controls = [](int) { return ZarnMpCore::Input(); };
    // Standing still for 60 ticks lets him join and come to rest, so the later distance is that of
    // one tick alone.
    player.Play(60);
    const MpPoint before = player.hero.predCur;
    player.controls = [](int) { return ZarnMpCore::Input{.dz = 127}; };
    player.Play(1);
    // One tick of 0.033 seconds at a speed of 3.6 is 0.1188. The hero moves in that tick and does
    // not wait for the server.
    EXPECT_NEAR(Distance(before, player.hero.predCur), 3.6f * 0.033f, 1e-5f);
}

TEST_P(Prediction, AgreesAgainWithinASecondOfASurprise) {
    player.controls = [](int tick) {
        // Three degrees a tick make a full circle in 120 ticks. As the direction keeps changing,
        // an input that one side misses shows in the place.
        return ZarnMpCore::PushStick(ZarnMpCore::DirectionOf(tick * 3 % 360));
    };
    player.Play(100);
    ASSERT_EQ(player.differences, 0);

    const auto expectCorrection = [this] {
        const MpPoint offset = std::exchange(player.hero.visOff, {});
        const int start = player.nowMs;
        player.Play(200);
        EXPECT_GT(Distance(offset, player.hero.visOff), 0.3f);
        // The play goes on far longer than a second, so a difference that lingered or came back
        // would be noticed.
        EXPECT_LT(player.lastDifferenceMs, start + 1000);
    };
    // Locks the hero for one tick's worth of surprise, on the server only. The hook is removed
    // straight after, or the two sides could never agree again.
    happens = [](Field& field) { field.heroes.front().mover.lck = 20; };
    player.Play(1);
    happens = [](Field&) {};
    expectCorrection();

    // Now the client has moved by ten inputs that the server never sees.
    player.inputsToLose = 10;
    expectCorrection();
    EXPECT_GT(player.hero.corrections, 0);
}

TEST_P(Prediction, NoticesAServerWithAnotherSpeed) {
    happens = [](Field& field) { field.heroes.front().mover.spd = 2; };
    player.Play(500);
    // The speed is set again on each tick, so no correction lasts and the client must be corrected
    // over and over.
    EXPECT_GT(player.hero.corrections, 100);
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
