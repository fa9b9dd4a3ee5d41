// What a player sees of a fight in the tower, against the real server.
#include "realtime/tower/tower_floor.hpp"

#include "core/numbers.hpp"
#include "effects/weight/hit_stop.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/preferences.hpp"
#include "net/wire/battlefield/tail.hpp"
#include "net/wire/rooms/modes.hpp"
#include "realtime/control/aim.hpp"
#include "realtime/mp_lab.hpp"
#include "screens/hooks.hpp"
#include "server/hero/hero.hpp"
#include "services/audio/audio_bus.hpp"
#include "services/audio/sound_manager.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"
#include "tests/support/app/game_test.hpp"
#include "tests/support/effects/drawn_view.hpp"
#include "tests/support/engine/gltf_file.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "tests/support/heroes/borrowed_content.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Monsters that the test has made up. The own hero stays as the server tells, which may not have
/// all inputs yet.
void TellOfFloor(const TowerTail& tail) {
    // The tail is written to a packet and read back from it, so the layers take it in through
    // ReadTail, as bytes rather than as a ready-made struct.
    Packet packet;
    WriteTowerTail(packet, tail);
    // The tag comes off the packet first, because ReadTail gets it as an argument and reads on
    // from what follows.
    const std::uint8_t tag = packet.ReadByte();
    ZARN_MpLab::I->AnyLayer([&](MpLayer& layer) { return layer.ReadTail(tag, packet, 0); });
}

/// Tells it in each frame, after the server's own words.
class Herald : public Component {
public:
    // Read anew in each Update, so a test changes the floor by assigning here while the component
    // lives.
    TowerTail tail;

private:
    // No component can have a lower order than this one.
    int ExecutionOrder() const override { return std::numeric_limits<int>::min(); }
    void Update() override { TellOfFloor(tail); }
};

class TowerFight : public Testing::GameTest {
protected:
    // Both accessors dereference what they find. They are for the time between EnterFloor and
    // Exit, while a lab with a tower layer is there.
    static ZARN_MpLab& Lab() { return *ZARN_MpLab::I; }
    static MpTowerFloor& Floor() { return *Lab().Find<MpTowerFloor>(); }

    void EnterFloor(int number) {
        // The sign-in has to be over first, since the room's key is built from the id in the
        // player's data.
        SignIn({.seeds = {"sect"}, .options = {"-zarncine", "1"}, .login = "hero_99"});
        // Floor 1 for account 42 gives the key "ttt1_42@ttt".
        HeroHooks::enterWorldRoom(fmt::format("ttt{}_{}@ttt", number, Player::instanse->data.id));
    }

    static void Tell(const TowerTail& tail) { TellOfFloor(tail); }
};

TEST_F(TowerFight, ShowsItsMonstersAndWhatTheServerTells) {
    EnterFloor(1);
    // ArenaReady stands first in the condition because Floor() dereferences the lab, which may not
    // be there yet.
    PlayUntil([] { return ZARN_MpLab::ArenaReady() && !Floor().tmon.empty(); });
    RunFrames(3);
    EXPECT_TRUE(ShowsText("THÔNG THIÊN THÁP · TẦNG 1"));
    // Either kind of figure will do, ani or n3, but the ring is required.
    for (const auto& [id, monster] : Floor().tmon) {
        EXPECT_TRUE(monster.ring && (monster.ani || monster.n3)) << id;
    }
    Photograph("tower_floor");

    const TowerState state{.tttFloor = 1, .tttPhase = TowerCodes::FIGHTING};
    // The flags hold the 9 and the boss bit in one number.
    const TowerMonster boss{
        .id = 900, .flags = 9 + TowerMonster::kBossBit, .x = ToBfUnits(17), .health = 255};
    // It comes with no health, and its death is told in the same tail. It must leave no monster
    // behind and no target that can be resolved.
    const TowerMonster unknown{.id = 901, .flags = 12, .health = 0};
    // One tail carries a critical hit for 77, a death, a refused purchase and 5 silver. The texts
    // looked for below answer to the hit, the refusal and the silver.
    Tell({.state = state,
          .monsters = {boss, unknown},
          .events = {{.kind = TowerCodes::MONSTER_CRIT, .id = 900, .c = 77},
                     {.kind = TowerCodes::MONSTER_DIED, .id = 901},
                     {.kind = TowerCodes::BOUGHT, .b = 1, .c = TowerCodes::TOO_POOR}},
          .loot = {{.type = TowerCodes::SILVER, .amount = 5}}});
    // No frame has run since Tell, so this is the tail's own effect: the monsters that the server
    // had told of are gone, and only the boss is left.
    EXPECT_EQ(Floor().tmon.size(), 1u);
    // A target code is the monster's id plus 1000, so 900 is aimed at as 1900.
    EXPECT_EQ(Lab().Find<MpAim>()->BfResolve(1900)->name, "TRÙM TẦNG");
    EXPECT_EQ(Lab().Find<MpAim>()->BfResolve(1901), std::nullopt);
    RunFrames(1);
    for (const char* text : {"-77!", "Không đủ Bạc", "+5 Bạc"}) {
        EXPECT_TRUE(ShowsText(text)) << text;
    }
    EXPECT_TRUE(Showing("~OBar"));
    EXPECT_FALSE(Showing("chatToggle"));

    const std::pair<TowerLoot, const char*> finds[] = {
        {{.type = TowerCodes::IRON, .amount = 1, .item = "ITEM_TINH_THIET_1"},
         "Nhặt được TINH THIẾT cấp 1"},
        {{.type = TowerCodes::GEAR, .amount = 1, .item = "ITEM_THUOC_TRI_THUONG"},
         "Nhặt được THUỐC TRỊ THƯƠNG! Xem trong TÚI ĐỒ."}};
    // Each find is told in a tail of its own, and the boss is told again with it, because a
    // monster that a tail leaves out is taken off the floor.
    for (const auto& [loot, text] : finds) {
        Tell({.state = state, .monsters = {boss}, .loot = {loot}});
        RunFrames(2);
        EXPECT_TRUE(ShowsText(text)) << text;
    }

    // The seconds in the message come from c, here 5.
    Tell({.state = state, .events = {{.kind = TowerCodes::HERO_DOWN, .b = 2, .c = 5}}});
    RunFrames(2);
    EXPECT_TRUE(ShowsText("TƯỚNG BỊ HẠ — HỒI SINH SAU 5 GIÂY"));
    Photograph("tower_fall");
    // The same kind of event with b and c left at zero says that he is up again. LAST_REVIVAL in
    // b, further down, gives the other wording.
    Tell({.state = state, .events = {{.kind = TowerCodes::HERO_DOWN}}});
    RunFrames(2);
    EXPECT_TRUE(ShowsText("ĐÃ HỒI SINH — đánh tiếp!"));
    Tell({.state = state,
          .events = {{.kind = TowerCodes::HERO_DOWN, .b = TowerCodes::LAST_REVIVAL}}});
    RunFrames(2);
    EXPECT_TRUE(ShowsText("ĐÃ HỒI SINH LẦN CUỐI — ngã nữa là về làng dưỡng thương 5 phút."));

    Press("tttMusic");
    // The second press must not undo the first, so the music is still reported as off.
    Press("tttMusic");  // twice by habit
    RunFrames(2);
    EXPECT_TRUE(ShowsText("Nhạc nền ĐÃ TẮT"));
    // With the sound muted in the settings, the tower's own button cannot bring it back. It says
    // where it was switched off, and its label stays at off.
    SoundManager::instanse->SetSoundMute(true);
    Press("tttSfx");
    RunFrames(2);
    EXPECT_TRUE(ShowsText("Đã tắt trong CÀI ĐẶT."));
    EXPECT_TRUE(ShowsText("TIẾNG\n<color=#FF7A5A>TẮT</color>"));
    ZARN_MpLab::Exit();
    AwaitSync();
    // Switching the music off in the tower holds for the tower alone, so at home the bus has its
    // volume again.
    EXPECT_GT(ZARN_AudioBus::Raw(ZarnBus::Music), 0.0f);
    EXPECT_FALSE(Node::FindActive("~ttt_mon_900"));
}

TEST_F(TowerFight, SkillsThatAreSwitchedOffStaySoAndHomeSoundsAsBefore) {
    // EnterFloor is not used here, because the hero has to be changed between the sign-in and the
    // entry.
    SignIn({.seeds = {"sect"}, .login = "hero_99"});
    const std::int64_t account = Player::instanse->data.id;
    // The change is made in the server's realm and not in the client's copy, so the client must
    // ask for it afterwards.
    server->Do([account](Server::Realm& realm) {
        Server::EditHero(realm, account, [](Server::Hero& hero) {
            std::erase_if(hero.items, [](const Server::OwnedItem& item) { return item.worn; });
            hero.loadout.activeAuto[0] = false;
        });
    });
    ZARN_SliceClient::RequestState();
    // The answer takes a while, and until then state or loadout may be empty. Both are checked
    // before activeAuto is read.
    PlayUntil([] {
        const auto& state = ZARN_SliceClient::state;
        return state && state->loadout && !state->loadout->activeAuto[0];
    });
    // The volume is stored and reloaded before the entry, so the tower starts with the music at
    // zero and one press switches it on.
    Preferences::SetFloat("zarn_vol_music", 0);
    ZARN_AudioBus::Reload();
    HeroHooks::enterWorldRoom(GameModes::FloorKey(1, account));
    PlayUntil([] { return ZARN_MpLab::ArenaReady(); });
    // Both halves must be false: the first skill has to be there, and it must not cast by itself.
    EXPECT_FALSE(Lab().controls.mySkills[0].empty() || Lab().controls.myCasts[0].autoCast);
    Press("tttMusic");
    RunFrames(2);
    EXPECT_TRUE(ShowsText("Nhạc nền ĐÃ BẬT"));
    ZARN_MpLab::Exit();
    AwaitSync();
    // The press in the tower must not reach the stored volume, so exactly 0 is expected at home.
    EXPECT_EQ(ZARN_AudioBus::Raw(ZarnBus::Music), 0);
}

TEST_F(TowerFight, AClickOnAFoeLastsUntilThePlayerMeansAnotherThing) {
    EnterFloor(1);
    PlayUntil([] { return ZARN_MpLab::ArenaReady() && !Floor().tmon.empty(); });
    RunFor(1.0f);  // the cover fades
    // Read once. The places of hares and clicks below count from here, even after the hero has
    // moved.
    const MpPoint own = Lab().hero.pred.Place();
    const auto hareAt = [&](std::int16_t id, float aside) {
        return TowerMonster{
            .id = id, .x = ToBfUnits(own.x + aside), .z = ToBfUnits(own.z), .health = 255};
    };
    // A single Tell would last only until the server's next words, so the herald repeats the floor
    // in each frame.
    const Handle<Herald> herald = Node::Create("Herald")->Add<Herald>();
    // The list replaces the whole floor, so a hare is made to vanish by leaving it out.
    const auto show = [&](std::vector<TowerMonster> monsters) {
        herald->tail = {.state = {.tttFloor = 1, .tttPhase = TowerCodes::FIGHTING},
                        .monsters = std::move(monsters)};
        RunFrames(2);
    };
    const auto clickAt = [](Vec2 point) {
        Testing::PressMouse(point);
        Testing::ReleaseMouse(point);
    };
    // The click goes 0.9 above the feet, onto the body and not onto the ground before it.
    const auto clickOn = [&](Vec3 at) { clickAt(Vec2(Lab().scene.ScreenOf(at, 0.9f))); };
    const MpAim& aim = *Lab().Find<MpAim>();

    // The hares stand 1.5, 3 and 8 away. When 900 goes, the lock passes to 901 at 3. When that
    // goes too, 902 at 8 is out of reach and the lock ends.
    show({hareAt(900, 1.5f), hareAt(901, -3.0f), hareAt(902, 8.0f)});
    clickOn(Floor().tmon.at(900).vis);
    EXPECT_EQ(aim.bfLock, 1900);
    show({hareAt(901, -3.0f), hareAt(902, 8.0f)});
    EXPECT_EQ(aim.bfLock, 1901) << "the next at hand";
    show({hareAt(902, 8.0f)});
    EXPECT_EQ(aim.bfLock, MpTargetCode::kNone) << "the last is too far away";
    // He now stands at 3, where 901 was taken over a moment ago, but a lock that has ended comes
    // back only with a new click.
    show({hareAt(902, 3.0f)});
    EXPECT_EQ(aim.bfLock, MpTargetCode::kNone) << "he waits for nobody";

    show({hareAt(900, 1.5f)});
    clickOn(Floor().tmon.at(900).vis);
    EXPECT_EQ(aim.bfLock, 1900);
    // No hare stands 4 to this side, so the click means the ground.
    clickOn(Vec3(own.x - 4, 0, own.z));
    EXPECT_EQ(aim.bfLock, MpTargetCode::kNone) << "he walks away";

    clickOn(Floor().tmon.at(900).vis);
    EXPECT_EQ(aim.bfLock, 1900);
    Input::Inject(KeyEvent{.key = Key::A, .down = true});
    RunFrames(2);
    Input::Inject(KeyEvent{.key = Key::A, .down = false});
    EXPECT_EQ(aim.bfLock, MpTargetCode::kNone) << "he is steered";

    const auto placeOf = [&](std::int16_t id) { return Lab().scene.P2(Floor().tmon.at(id).vis); };
    show({hareAt(900, 1.5f)});
    RunFor(1);
    // The focus lies 3 to the side of the hare, so the push shifts where he appears on the screen.
    ZARN_CinePunch::Punch({.focus = placeOf(900) - kRight * 3.0f});
    RunFor(0.4f);
    // The place comes from DrawnAt, not from ScreenOf as in clickOn, because the click must fall
    // where he is drawn during the push.
    clickAt(Testing::DrawnAt(placeOf(900)) + Vec2(0, 70));  // his breast
    EXPECT_EQ(aim.bfLock, 1900) << "he is seen there while a skill pushes the view";
    // The herald dereferences the lab in each frame, so it has to go before the lab does.
    herald->GetNode()->Destroy();
}

TEST_F(TowerFight, KeysSteerAsThePlayerSeesTheRoom) {
    EnterFloor(1);
    PlayUntil([] { return ZARN_MpLab::ArenaReady(); });
    // Places are compared in the plane of the view and not in the room's own axes, since the keys
    // are meant to follow what is seen.
    const auto shown = [] { return Vec2(Lab().scene.P2(InRoom(Lab().hero.pred.Place()))); };
    for (const auto& [key, way] : {std::pair(Key::W, Vec2(0, 1)), std::pair(Key::D, Vec2(1, 0))}) {
        const Vec2 start = shown();
        Input::Inject(KeyEvent{.key = key, .down = true});
        // Waiting for a distance and not for a time makes sure that normalize below gets a step of
        // some length.
        PlayUntil([&] { return glm::distance(shown(), start) > 0.3f; });
        Input::Inject(KeyEvent{.key = key, .down = false});
        RunFrames(2);
        // A dot product of 0.99 allows about 8 degrees off the expected way.
        EXPECT_GT(glm::dot(glm::normalize(shown() - start), way), 0.99f);
    }
}

TEST_F(TowerFight, ADashGoesWhereTheHeroLooks) {
    EnterFloor(1);
    PlayUntil([] { return ZARN_MpLab::ArenaReady() && !Floor().tmon.empty(); });
    const auto place = [] { return Lab().hero.pred.Place(); };
    // Gives the direction from where he stood before the key went down to where he stands two
    // frames after its release.
    const auto wayDuring = [&](Key key, float seconds) {
        const MpPoint start = place();
        Input::Inject(KeyEvent{.key = key, .down = true});
        RunFor(seconds);
        Input::Inject(KeyEvent{.key = key, .down = false});
        RunFrames(2);
        return Direction(place() - start);
    };
    const MpPoint walked = wayDuring(Key::D, 0.3f);
    // The hare is put 1.5 behind him, against the way he has just walked.
    const MpPoint hare = place() - walked * 1.5f;
    const Handle<Herald> herald = Node::Create("Herald")->Add<Herald>();
    herald->tail = {
        .state = {.tttFloor = 1, .tttPhase = TowerCodes::FIGHTING},
        .monsters = {{.id = 900, .x = ToBfUnits(hare.x), .z = ToBfUnits(hare.z), .health = 255}}};
    RunFrames(2);

    // Only the turn towards the hare matters here, so the direction is dropped.
    wayDuring(Key::Space, 0.4f);
    // No key steers during this dash, so it goes where he faces. That is opposite to the walk, and
    // the product comes close to -1.
    EXPECT_LT(Dot(wayDuring(Key::LeftShift, 0.3f), walked), -0.95f) << "he has turned to the hare";

    // The second dash has to wait until the first one's cooldown has run out.
    PlayUntil([] { return Lab().hero.pred.dashCd == 0; });
    wayDuring(Key::Space, 0.4f);
    // Space has turned him to the hare again. A short step with W turns him away, and the dash
    // must follow the step.
    const MpPoint steered = wayDuring(Key::W, 0.1f);
    EXPECT_GT(Dot(wayDuring(Key::LeftShift, 0.3f), steered), 0.95f);
    herald->GetNode()->Destroy();
}

TEST_F(TowerFight, ABeastOfAnyMakeStandsWalksOnAndIsDrawnOnce) {
    const Testing::BorrowedContent content;
    // The plain figure takes the deer's place before the floor is entered, so the deer is built
    // from it.
    content.Write("ZARN_LIFE/W_ANI_DEER.glb", Testing::PlainFigure());
    EnterFloor(1);
    PlayUntil([] { return ZARN_MpLab::ArenaReady(); });
    RunFor(1.0f);  // the cover fades
    const MpPoint own = Lab().hero.pred.Place();
    // The floor does not know this monster. The loop below feeds its buffer and draws it.
    TMon deer;
    deer.id = 900;
    deer.kind = 1;
    std::set<float> sways;
    for (int frame = 0; frame < 200; ++frame) {  // four times as long as its clip
        // Steps of 0.02 take it from 2 to the left of the hero to almost 2 to the right in 200
        // frames, so it is walking all the time.
        deer.buf.Add({.x = own.x - 2 + 0.02f * static_cast<float>(frame), .z = own.z - 2});
        MonsterFigures::Draw(Lab(), deer, kFrameSeconds);
        RunFrames();
        // Only the last 50 frames count, after three rounds of the clip. A figure that had stopped
        // moving would leave a single position in the set, and more than 20 are asked for.
        if (frame >= 150) {
            sways.insert(deer.ani->Find("Joint64")->LocalPosition().x);
        }
    }
    EXPECT_EQ(deer.clip, "WALK");
    EXPECT_GT(sways.size(), 20u) << "it slides on as a statue";
    const auto shown = deer.ani->GetAllInTree<Renderer>();
    ASSERT_EQ(shown.size(), 1u);
    EXPECT_TRUE(shown[0]->IsVisible());
    const Bounds body = shown[0]->WorldBounds();
    // Dividing by U() turns the height in the scene into the room's units.
    EXPECT_NEAR(body.Size().y / Lab().scene.U(), 1.5f, 0.01f);
    EXPECT_NEAR(body.Min().y, deer.holder->Position().y, 0.01f);
    Photograph("tower_plain_beast");
}

TEST_F(TowerFight, AHeroWhoIsTooWeakIsToldSoAndTakenHome) {
    EnterFloor(10);
    // The floor may never be ready for him, so the message is awaited instead, and before the
    // leaving, which could take it away.
    PlayUntil([] { return ShowsText("CHƯA ĐỦ SỨC TẦNG NÀY — VỀ LÀNG"); });
    PlayUntil([] { return !ZARN_MpLab::Active(); });
}

}  // namespace
}  // namespace Orvessa::Keepwright
