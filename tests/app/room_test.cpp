// The room client against the real server.
#include "stage/room.hpp"

#include "autopilot/steps/ui_audit.hpp"
#include "core/files.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/application.hpp"
#include "engine/scene/registry.hpp"
#include "net/client.hpp"
#include "realtime/control/aim.hpp"
#include "realtime/entities/entities.hpp"
#include "realtime/hud/team_chat.hpp"
#include "realtime/mp_lab.hpp"
#include "server/rooms/client_logs.hpp"
#include "server/rooms/rooms.hpp"
#include "tests/support/app/game_test.hpp"
#include "tests/support/app/town_game_test.hpp"
#include "tests/support/launch/launch_options.hpp"
#include "tests/support/net/slow_relay.hpp"
#include "ui/dialogs/conn_dialog.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

class RoomClient : public Testing::GameTest {
protected:
    // Reads the pointer at each call, so a condition that is polled over many frames sees the lab
    // of the present visit.
    static ZARN_MpLab& Lab() { return *ZARN_MpLab::I; }

    void EnterDuel() {
        SignIn({.seeds = {"sect"}, .login = "hero_99"});
        ZARN_MpLab::Enter(/*bot=*/false, /*world=*/false);
        // Having joined is not enough: while resyncNext is set, the hero's place is still to be
        // taken from the server, and a start measured now could jump.
        PlayUntil([] { return Lab().link.joined && !Lab().hero.resyncNext; });
    }

    // The key stays down until it is released by a second call, over as many frames as run in
    // between.
    static void Hold(Key key, bool down) { Input::Inject(KeyEvent{.key = key, .down = down}); }
};

TEST_F(RoomClient, WalksAtOnceAndTheServerAgrees) {
    EnterDuel();
    EXPECT_TRUE(Stage::room.isOpen);
    const float start = Lab().hero.pred.x;
    Hold(Key::D, true);
    RunFrames(4);
    EXPECT_GT(Lab().hero.pred.x, start);
    // A walk of 3 units gives the server enough inputs to disagree with, if it were to disagree.
    PlayUntil([&] { return Lab().hero.pred.x > start + 3.0f; });
    Hold(Key::D, false);
    // Waits until the server has answered nearly all inputs. A count of corrections read earlier
    // would miss those still on the way.
    PlayUntil([] { return Lab().hero.pending.size() < 3; });
    EXPECT_EQ(Lab().hero.corrections, 0);

    // A bot comes, and is known by name.
    PlayUntil([] { return Lab().entities.ents.size() == 2; });
    // The own hero has seat 1 in this duel, so the newcomer is 2.
    EXPECT_FALSE(Lab().entities.Find(2)->name.empty());
}

TEST_F(RoomClient, KeepsTheTownsPaceUnlessAnotherIsAskedFor) {
    EnterDuel();
    EXPECT_TRUE(Application::verticalSync);
    EXPECT_EQ(Application::targetFrameRate, 0);
    ZARN_MpLab::Exit();
    RunFrames(2);

    // The option is changed between two visits, because the pace is chosen on entering.
    Testing::LaunchWith({"-zarnmpfps", "30"});
    ZARN_MpLab::Enter(/*bot=*/false, /*world=*/false);
    RunFrames(2);
    EXPECT_FALSE(Application::verticalSync);
    EXPECT_EQ(Application::targetFrameRate, 30);
    ZARN_MpLab::Exit();
    RunFrames(2);
    // The asked rate belongs to the visit alone, and leaving must give the town its own pace back.
    EXPECT_TRUE(Application::verticalSync);
    EXPECT_EQ(Application::targetFrameRate, 0);
}

TEST_F(RoomClient, ReadsTailsUpToOneThatNobodyKnows) {
    EnterDuel();
    // Builds a snapshot with one tail for each tag. All tails carry the same status, even the one
    // under a strange tag, so only the tag decides whether it is read.
    const auto snapshotWith = [](std::initializer_list<std::uint8_t> tags) {
        Packet packet(RequestsID::ROOM_SNAP);
        WriteSnapshot(packet, {.own = {.ack = MpInputTicks::seq, .mover = {.x = 5.0f}},
                               .entities = {{.ent = 1}}});
        for (const std::uint8_t tag : tags) {
            packet.Write(tag);
            WriteLayout(packet, RoomOwnStatus{.slow = 40, .trainingCode = "ABC"});
        }
        return packet;
    };
    // The first tail is understood and the reading ends at 'Z'. No length is written with a tail,
    // so a reader cannot step over one that it does not know.
    Packet known = snapshotWith({MpCodes::TAIL_OWN_STATUS, 'Z', MpCodes::TAIL_OWN_STATUS});
    Player::instanse->ReceivedPaket(known);
    EXPECT_EQ(Lab().hero.pred.slw, 40);
    EXPECT_EQ(Lab().Find<MpOwnStatus>()->myTrCode, "ABC");
    // Now the strange tag comes first and hides the good tail behind it. The slowness falls from
    // 40 to 0, so nothing of the last snapshot lingers.
    Packet unknown = snapshotWith({'Z', MpCodes::TAIL_OWN_STATUS});
    Player::instanse->ReceivedPaket(unknown);
    EXPECT_EQ(Lab().hero.pred.slw, 0);

    // A cut one tells what it can, and leaves the own hero where it is.
    Bytes cut = snapshotWith({}).ToArray();
    // This snapshot has no tails, so the missing 20 bytes are taken from the snapshot itself.
    cut.resize(cut.size() - 20);
    const float place = Lab().hero.pred.x;
    Packet packet(std::move(cut));
    Player::instanse->ReceivedPaket(packet);
    EXPECT_EQ(Lab().hero.pred.x, place);
    EXPECT_TRUE(logs.Has("[MP] loi goi 132: "));
}

TEST_F(RoomClient, WhoeverRisesIsNoLongerWhereHeFell) {
    EnterDuel();
    // The same entity lies at 5 and then stands at 20, in two snapshots that arrive back to back.
    for (const RoomEntity& foe : {RoomEntity{.ent = 9, .x = 5.0f, .fl = MpCodes::FL_DOWN},
                                  RoomEntity{.ent = 9, .x = 20.0f}}) {
        Packet packet(RequestsID::ROOM_SNAP);
        WriteSnapshot(packet, {.entities = {{.ent = 1}, foe}});
        Player::instanse->ReceivedPaket(packet);
    }
    // Even the earliest time asked for gives 20. Had the old place stayed in the buffer, he would
    // be seen sliding from where he fell.
    EXPECT_FLOAT_EQ(Lab().entities.Find(9)->buf.At(0.0).at.x, 20.0f);
}

TEST_F(RoomClient, ASkillIsAimedAtTheNearestHeroWhoeverIsLocked) {
    EnterDuel();
    const auto foeAt = [](std::uint8_t ent, float x) {
        // The teams are 0 and 1, so 1 - myTeam is the other one.
        return RoomEntity{
            .ent = ent, .team = static_cast<std::uint8_t>(1 - Lab().link.myTeam), .x = x};
    };
    Packet packet(RequestsID::ROOM_SNAP);
    WriteSnapshot(packet, {.entities = {{.ent = 1}, foeAt(8, 2.0f), foeAt(9, 4.0f)}});
    Player::instanse->ReceivedPaket(packet);
    MpAim& aim = *Lab().Find<MpAim>();
    // Locks the farther foe, at 4, so that the two ways to choose a target give different answers:
    // 9 for the blow, and the place of 8 for the skill.
    aim.BfSetLock(9);
    EXPECT_EQ(aim.BfTarget()->code, 9);
    EXPECT_EQ(aim.SkillTarget(/*slot=*/2, Vec3(0.0f)), Vec3(2.0f, 0.0f, 0.0f));
}

TEST_F(RoomClient, OfWhatTheFallenPressesOnlyHeldKeysCount) {
    EnterDuel();
    Hold(Key::Digit1, true);
    RunFrames(1);
    // All of it is set anew for each press, because the frames in between may bring a snapshot in
    // which he lives.
    const auto pressBoth = [] {
        Lab().hero.myDead = true;
        Lab().hero.pred = {};  // the key has struck once before
        Lab().controls.skL = {true, true};
        Lab().controls.atkLatch = true;
        // Called directly, so that exactly one tick lies between the press and the check.
        Lab().ticks.InputTick();
    };
    pressBoth();
    // Both skills were pressed, but only the key of the first is down. The second and the blow are
    // forgotten.
    EXPECT_TRUE(Lab().controls.skL[0]);
    EXPECT_FALSE(Lab().controls.skL[1] || Lab().controls.atkLatch);
    Hold(Key::Digit1, false);
    RunFrames(1);
    // The same press with the key released is dropped, which shows that it was the held key that
    // kept it before.
    pressBoth();
    EXPECT_FALSE(Lab().controls.skL[0]);
}

TEST_F(RoomClient, TellsWhyWhoeverCarriesCannotDash) {
    EnterDuel();
    bool isHeld = false;
    PlayUntil([&] {
        Lab().hero.pred.carry = true;  // until the server's next word
        // Turns the key over at each check, so a fresh press comes every second time. A key simply
        // held would give one press, and that might fall just when the server had taken the load
        // away.
        Hold(Key::LeftShift, isHeld = !isHeld);
        return ToastLine::instance->toastText->Text() ==
               "Đang mang đồ trên vai: chưa dùng khinh công được.";
    });
}

TEST_F(RoomClient, LeavesTheTownAsItWas) {
    SignIn({.seeds = {"sect"}, .login = "hero_99"});
    // Counts what is switched on, not what exists, as a visit may disable the town's cameras and
    // canvases without destroying them.
    const auto isOn = [](const auto& component) { return component->Enabled(); };
    const auto camerasAndCanvases = [&] {
        return std::pair(std::ranges::count_if(FindAll<Camera>(), isOn),
                         std::ranges::count_if(FindAll<Canvas>(), isOn));
    };
    const auto before = camerasAndCanvases();
    ZARN_MpLab::Enter(false, false);
    PlayUntil([] { return Lab().link.joined; });
    EXPECT_EQ(camerasAndCanvases().first, 1);  // its own
    EXPECT_LT(camerasAndCanvases().second, before.second);
    ZARN_MpLab::Exit();
    RunFrames(2);
    EXPECT_FALSE(ZARN_MpLab::Active());
    EXPECT_FALSE(Stage::room.isOpen);
    EXPECT_EQ(camerasAndCanvases(), before);
    // The server must have heard of the leaving before its rooms are looked at.
    AwaitSync();
    server->Do([](Server::Realm& realm) {
        for (const auto& room : realm.State<Server::Rooms>().All()) {
            EXPECT_TRUE(room->IsAbandoned());
        }
    });
    // A log that was never written reads as empty text, and then fails the search below instead of
    // throwing.
    const auto log = Files::ReadText(Server::RoomLogOf(server->DatabaseFile())).value_or("");
    EXPECT_NE(log.find("START,"), std::string::npos);
}

TEST_F(RoomClient, WinsItsPlaceBackAfterACut) {
    EnterDuel();
    const int ent = Lab().link.myEnt;
    Client::instance()->Disconnect();
    RunFrames(2);
    // The room tries to come back by itself, so the usual dialog about the connection has to stay
    // away.
    EXPECT_TRUE(Lab().link.reconnecting);
    EXPECT_FALSE(ZARN_ConnDialog::IsOpen());
    PlayUntil([] { return Lab().link.joined; });
    // The same number means the old seat. A new one would have made him a second hero in the room.
    EXPECT_EQ(Lab().link.myEnt, ent);
    EXPECT_EQ(Lab().link.reconnects, 1);
}

TEST_F(RoomClient, WhoeverIsCutOffOnHisWayInStillReadsThatGearDoesNotCount) {
    SignIn({.seeds = {"sect"}, .login = "hero_99"});
    const auto awaitSeat = [this] {
        // The loop below asks only the server and runs no frame of the client. So the seat is
        // given, but the client cannot have read of it when the line is cut.
        RunFrames(1);  // he asks; the answer would be read in the next frame
        bool isSeated = false;
        while (!isSeated) {
            server->Do([&](Server::Realm& realm) {
                // The rooms of earlier rounds may still be listed, but they are abandoned and do
                // not count.
                isSeated =
                    std::ranges::any_of(realm.State<Server::Rooms>().All(),
                                        [](const auto& room) { return !room->IsAbandoned(); });
            });
        }
    };
    const struct {
        const char* moment;
        std::function<void()> comeThere;
    } cuts[] = {{"before he has asked", [] {}},
                {"with a seat that he has not heard of", awaitSeat},
                {"while his arena is built", [] { PlayUntil([] { return Lab().link.joined; }); }}};
    for (const auto& [moment, comeThere] : cuts) {
        SCOPED_TRACE(moment);
        ZARN_MpLab::Enter(/*bot=*/false, /*world=*/true);
        comeThere();
        Client::instance()->Disconnect();
        PlayUntil([] { return ShowsText("không tính trang bị"); });
        ZARN_MpLab::Exit();
        AwaitSync();
        // The text has to be gone before the next round, which would otherwise be content with the
        // old one.
        PlayUntil([] { return !ShowsText("không tính trang bị"); });
    }
}

TEST_F(RoomClient, NoticesThatTheLineCarriesNothingAndTellsTheServerWhatItMissed) {
    // Nothing arrives any more, yet the connection stays open. The client is told of no cut and
    // has to conclude it from the silence.
    constexpr double kForever = 1e6;  // seconds
    // The relay comes before the sign-in, which needs its port.
    Testing::SlowRelay relay([this] { return server->Port(); });
    SignIn({.seeds = {"sect"}, .login = "hero_99", .relayPort = relay.Port()});
    ZARN_MpLab::Enter(/*bot=*/false, /*world=*/false);
    PlayUntil([] { return Lab().link.joined && Lab().entities.ents.size() == 2; });
    relay.SetDelay(kForever);
    PlayUntil([] { return Lab().link.reconnecting; });

    // From here to the chat, each thing the player tries must come to nothing: a step or a skill
    // begun on a dead line would have to be taken back later.
    const MpPoint place = Lab().hero.pred.Place();
    Input::InjectKeyStroke(Key::Digit1);
    Hold(Key::D, true);
    RunFrames(4);
    Hold(Key::D, false);
    EXPECT_EQ(Lab().hero.pred.Place(), place);
    EXPECT_EQ(Lab().hero.predPrev, Lab().hero.predCur) << "he would tremble";
    EXPECT_FALSE(Lab().controls.skL[0]);
    EXPECT_FALSE(Lab().Find<MpTeamChat>()->SendChat({.kind = MpCodes::CHAT_PHRASE}));

    // The seats are 1 and 2, so 3 minus the own one is the other: 3 - 1 = 2 and 3 - 2 = 1.
    const int foe = 3 - Lab().link.myEnt;
    // Chosen while nothing gets through, so the server can learn of it only after the return.
    Lab().Find<MpAim>()->BfSetLock(foe);
    // The old line is cut before the delay is lifted, so that the client has to come back over a
    // new one.
    relay.Cut();
    relay.SetDelay(0);
    // Gives the lock as the server knows it, or 0 while no room holds the own hero.
    const auto lockOnServer = [this] {
        int lock = 0;
        server->Do([&](Server::Realm& realm) {
            for (const auto& room : realm.State<Server::Rooms>().All()) {
                for (const Server::RoomHero& hero : room->TheField().heroes) {
                    lock = hero.ent == Lab().link.myEnt ? hero.lock : lock;
                }
            }
        });
        return lock;
    };
    PlayUntil([&] { return lockOnServer() == foe; });
}

TEST_F(RoomClient, NobodyLeavesByAPressOnThePictureThatHidesTheArena) {
    SignIn({.seeds = {"sect"}, .login = "hero_99"});
    ZARN_MpLab::Enter(/*bot=*/false, /*world=*/true);
    RunFrames(2);
    Press("leave");
    // The press came while the arena was still being built. Without the lab there would be nothing
    // to wait for below.
    ASSERT_TRUE(ZARN_MpLab::Active());
    PlayUntil(&ZARN_MpLab::ArenaReady);
    RunFrames(2);
    Press("leave");
    EXPECT_FALSE(ZARN_MpLab::Active());
}

TEST_F(RoomClient, LeavesAnArrangedMatchThatEndedDuringACut) {
    EnterDuel();
    // Set after the duel has been entered, so only the attempt to return uses this key.
    ZARN_MpLab::KeyOverride = "qended@thuai";
    Client::instance()->Disconnect();
    PlayUntil([] { return !ZARN_MpLab::Active(); });
    // The override is static and would reach the tests that follow.
    ZARN_MpLab::KeyOverride.reset();
}

/// The bot that plays the own hero fetches the chest all the while.
TEST_F(RoomClient, KeepsSeatAndScoreThroughACutOfASlowLine) {
    Testing::SlowRelay relay([this] { return server->Port(); });
    SignIn({.seeds = {"sect"}, .login = "hero_99", .relayPort = relay.Port()});
    // Slowed only after the sign-in, which thus takes no longer than usual.
    relay.SetDelay(0.15);
    ZARN_MpLab::Enter(/*bot=*/true, /*world=*/false);
    // The sum of both sides, because it does not matter here who brings the chest home.
    const auto score = [] {
        const RoomObjective& chest = Lab().entities.objective;
        return chest.score0 + chest.score1;
    };
    PlayUntil([&] { return Lab().link.joined && score() > 0; });
    const int ent = Lab().link.myEnt;
    const int before = score();

    relay.Cut();
    // Until the cut is noticed, `joined` may still be true from before, and the wait for the
    // return would end too early.
    PlayUntil([] { return Lab().link.reconnecting; });
    // Emptied by hand, so a score above 0 can only be one that the server has sent again.
    Lab().entities.objective = {};
    PlayUntil([&] { return Lab().link.joined && score() > 0; });
    EXPECT_EQ(Lab().link.myEnt, ent);
    // The match goes on during the cut, so the score may have grown but not begun anew.
    EXPECT_GE(score(), before);
}

TEST_F(RoomClient, TenVisitsLeaveNothingBehind) {
    SignIn({.seeds = {"sect"}, .options = {"-zarncitylife", "0"}, .login = "hero_99"});
    std::vector<std::size_t> objects;
    for (int visit = 0; visit < 10; ++visit) {
        // The visits take turns: 0, 2, 4 without the world, 1, 3, 5 within it.
        const bool inWorld = visit % 2 == 1;
        ZARN_MpLab::Enter(/*bot=*/false, inWorld);
        // Leaves only when the place is fully built, or there would be less to clean up than in a
        // real visit.
        PlayUntil(
            [&] { return !Lab().entities.ents.empty() && (!inWorld || ZARN_MpLab::ArenaReady()); });
        ZARN_MpLab::Exit();
        AwaitSync();
        RunFor(0.5f);
        objects.push_back(FindAll<Component>(Inactive::Include).size() +
                          Asset::All<Asset>().size());
    }
    // The first two make what is kept for the next ones, and now and then a flock of birds comes
    // over the town. What a visit leaves behind is there again after each.
    int growths = 0;
    // Eight comparisons, for visits 2 to 9. A leak in each visit gives 8 growths, and one in every
    // other visit still gives 4, which fails. Up to 3 are put down to chance.
    for (std::size_t visit = 2; visit < objects.size(); ++visit) {
        growths += objects[visit] > objects[visit - 1] ? 1 : 0;
    }
    EXPECT_LT(growths, 4) << testing::PrintToString(objects);
}

TEST_F(RoomClient, LeavingWithoutAConnectionShowsTheUsualDialog) {
    EnterDuel();
    Client::instance()->Disconnect();
    RunFrames(2);
    // Leaving ends the room's own attempts to return, and the town has no connection either, so
    // now the dialog is due.
    ZARN_MpLab::Exit();
    RunFrames(3);
    EXPECT_TRUE(ZARN_ConnDialog::IsOpen());
}

class Rounds : public Testing::TownGameTest {
protected:
    // One full round, which ends in the town because the next one starts its search there.
    static void RaidAndReturn() {
        Search();
        LookAt({12, 12});
        Deploy(Data::UnitID::chuongmon, {12, 12});
        EXPECT_TRUE(Raid().IsRunning());
        FightFor(30);
        Raid().Surrender();
        PlayOut();
        GoHomeBy("ButtonOk");
        AwaitSync();
        // Gives passing effects time to vanish, so that they are not counted as left behind.
        RunFor(2);
    }
};

TEST_F(Rounds, ObjectAndTextureCountsStayLevel) {
    constexpr int kRounds = 20;
    constexpr int kRoundsToFillCaches = 5;
    constexpr int kLaterRounds = kRounds - kRoundsToFillCaches;
    SignInToRaid();
    for (int round = 0; round < kRoundsToFillCaches; ++round) {
        RaidAndReturn();
    }
    // Counted after five rounds, when the caches are filled. It is not const, because a type that
    // is new later is looked up here and starts from 0.
    std::map<std::string, int> before = Census();
    for (int round = 0; round < kLaterRounds; ++round) {
        RaidAndReturn();
    }
    // A leak is at least one a round. Less is a pool that grew, or a sound that had not yet played.
    for (const auto& [type, count] : Census()) {
        // Of 15 rounds, one object left in each makes a growth of 15 and fails, while 14 still
        // passes.
        EXPECT_LT(count - before[type], kLaterRounds) << type;
    }
}

}  // namespace

}  // namespace Orvessa::Keepwright
