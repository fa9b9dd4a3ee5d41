// What a player of the battlefield sees and can do, against the real server.
#include "realtime/battlefield/battlefield.hpp"

#include "core/strings.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "net/wire/rooms/snapshot.hpp"
#include "realtime/battlefield/fire.hpp"
#include "realtime/battlefield/minimap.hpp"
#include "realtime/battlefield/probes.hpp"
#include "realtime/control/aim.hpp"
#include "realtime/control/mouse.hpp"
#include "realtime/control/targets.hpp"
#include "realtime/effects/arrows.hpp"
#include "realtime/figures/world_acts.hpp"
#include "realtime/figures/world_heroes.hpp"
#include "realtime/hud/team_chat.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/party/event_queue.hpp"
#include "tests/support/app/battlefield_test.hpp"
#include "tests/support/app/game_test.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Tells how the battle goes, in each frame after the server's own words.
class Herald : public Component {
public:
    // The tail is taken by value and belongs to the herald from then on. The health is given to
    // each entity of the room, the own hero included.
    explicit Herald(BfTail told, std::int16_t health = 90)
        : tail(std::move(told)), health_(health) {}

private:
    // The lowest order there is, so the told state is in place before components of a higher order
    // update in the same frame.
    int ExecutionOrder() const override { return std::numeric_limits<int>::min(); }
    void Update() override {
        // The acknowledged input and the mover repeat what the client itself has just sent and
        // predicted, so the packet brings no news about the own hero's movement.
        RoomSnapshot snapshot{.own = {.ack = MpInputTicks::seq, .mover = ZARN_MpLab::I->hero.pred}};
        for (const auto& [number, entity] : ZARN_MpLab::I->entities.ents) {
            snapshot.entities.push_back({.ent = static_cast<std::uint8_t>(number), .hp = health_});
        }
        Packet packet(RequestsID::ROOM_SNAP);
        WriteSnapshot(packet, snapshot);
        // This byte announces the battle's tail and has to stand between the snapshot and the tail
        // itself.
        packet.Write(static_cast<std::uint8_t>(BfCodes::TAIL_STATE));
        WriteBfTail(packet, tail);
        // State and structures are repeated with each frame's packet, but an event is a single
        // happening: left in the tail, one blow would be shown again every frame.
        tail.events.clear();
        Player::instanse->ReceivedPaket(packet);
    }

    BfTail tail;
    std::int16_t health_;
};

class BattlefieldPlay : public Testing::GameTest {
protected:
    static ZARN_MpLab& Lab() { return *ZARN_MpLab::I; }
    static BfMatch& Match() { return Lab().Find<MpBattlefield>()->match; }

    // The options are handed on to the sign-in, so they must be given here and cannot be added
    // later. The queue's icon has to be visible before it can be pressed, and two frames pass
    // before the practice button in its window is used.
    void EnterPractice(std::vector<std::string> options = {}) {
        SignIn({.seeds = {"sect", "brisk"}, .options = std::move(options), .login = "hero_99"});
        PlayUntil([] { return ZARN_BfQueue::I->icon.hud->ActiveSelf(); });
        Press("~ZARN_BFHome/Elements/BFIcon/Btn");
        RunFrames(2);
        Press("Pr");
        AwaitBattle();
    }

    // Gives the first structure of that kind and team in the map's order, as a reference into the
    // running match. The result of the search is not checked, so ask for a pair that the map has.
    static const BfB& StructureOf(int kind, int team) {
        return std::ranges::find_if(Match().bfB,
                                    [&](const auto& entry) {
                                        return entry.second.kind == kind &&
                                               entry.second.team == team;
                                    })
            ->second;
    }

    // An arena that is ready is not enough: before FIGHTING the match may still be preparing, and
    // the tests need a battle that runs.
    static void AwaitBattle() {
        PlayUntil(
            [] { return ZARN_MpLab::ArenaReady() && Match().state.bfPhase == BfCodes::FIGHTING; });
        RunFor(1.0f);  // the cover fades
    }

    // The herald works on a copy and lives for two frames, so state is told twice and events once.
    // The caller's tail keeps its events: whoever tells the same tail again must replace or clear
    // them first, or they happen anew. Afterwards the server's words stand alone again.
    static void Tell(const BfTail& tail) {
        const Handle<Node> herald = Node::Create("Herald");
        herald->Add<Herald>(tail);
        RunFrames(2);
        herald->Destroy();
    }
};

TEST_F(BattlefieldPlay, BuysAndDrinksAndSeesHowTheBattleGoes) {
    EnterPractice();
    PhotographBoth("battlefield_hud");
    EXPECT_TRUE(ShowsText("QUÂN NHU: CHẠM BÌNH ĐỂ MUA (QUÂN LƯƠNG)"));
    const int potions = Match().state.bfPot;
    ASSERT_GT(potions, 0);
    // Fewer than 90 supplies do not pay for a potion, so the press below has to be refused. The
    // next test walks along this border with 90 and 89.
    ASSERT_LT(Match().state.bfQl, 90);
    Press("pot");
    PlayUntil([] { return ShowsText("THIẾU QUÂN LƯƠNG"); });
    EXPECT_EQ(Match().state.bfPot, potions) << "who wants to buy one does not drink his own";
    Press("scr");
    // Set by hand, as if the first purchase had already been answered, so the second press finds
    // one in the bag. That bfSpd is still 0 later shows that the second press did not use it up.
    Match().state.bfScr = 1;
    Press("scr");  // twice by habit
    PlayUntil([] { return Match().state.bfScr == 1; });
    RunFor(0.6f);
    EXPECT_EQ(Match().state.bfSpd, 0);
    Press("scr");  // another does not fit into the bag
    PlayUntil([] { return Match().state.bfSpd > 0; });

    // This changes the client's map alone. The server still has the hero at home, so a purchase
    // that was sent in spite of the distance would go through and show in bfScr.
    Match().map.camps.at(Lab().link.myTeam).bfSpawn = {};  // far away
    Press("scr");
    RunFrames(2);
    EXPECT_TRUE(ShowsText("CHỈ MUA Ở SÂN NHÀ"));
    RunFor(0.5f);
    EXPECT_EQ(Match().state.bfScr, 0) << "the server, who sells him one, is not asked";

    BfTail tail{.state = Match().state};
    const auto own = static_cast<std::int16_t>(Lab().link.myEnt);
    const BfB& hall = StructureOf(BfCodes::BB_HALL, Lab().link.myTeam);
    const BfB& gate = StructureOf(BfCodes::BB_GATE, 1 - Lab().link.myTeam);
    // Half the health is gone, but the HIT flag is not set: a loss alone must raise no alarm.
    tail.structures = {{.id = hall.id, .hp = hall.maxHp / 2}};
    Tell(tail);
    EXPECT_FALSE(ShowsText("NHÀ CHÍNH BỊ ĐÁNH")) << "that was while the link was down";
    // The added 1 makes up for the whole-number division. With a maxHp of 1005, a tenth is 100,
    // which is 9.95% and could read as 9; 101 is 10.05% and reads as 10.
    tail.structures = {{.id = hall.id, .hp = hall.maxHp / 10 + 1, .flags = BfStructureState::HIT}};
    tail.events = {{.type = BfCodes::BE_LOCKED,
                    .a = own,
                    .b = static_cast<std::int16_t>(BfCodes::CODE_BLD + gate.id),
                    .x = ToBfUnits(gate.place.x),
                    .z = ToBfUnits(gate.place.z)}};
    Tell(tail);
    EXPECT_TRUE(ShowsText("NHÀ CHÍNH BỊ ĐÁNH, CÒN 10% — VỀ GIỮ!"));
    // The gate is far outside the picture.
    EXPECT_TRUE(ShowsText("KHOÁ — PHÁ THÁP ĐƯỜNG NÀY TRƯỚC"));
    Photograph("battlefield_warnings");
    // Without a list of structures the tail says nothing about the hall, so the coming texts stem
    // from the events alone.
    tail.structures.reset();
    tail.events = {{.type = BfCodes::BE_FIRSTBLOOD, .a = own, .b = 99},
                   {.type = BfCodes::BE_HURT, .b = own, .value = 17}};
    Tell(tail);
    EXPECT_TRUE(ShowsText("GIỌT MÁU ĐẦU TIÊN: "));
    EXPECT_TRUE(ShowsText("-17"));

    tail.events.clear();
    tail.state.bfPhase = BfCodes::OVER;
    tail.state.bfWin = tail.state.bfTeam;
    tail.state.bfWinReason = BfCodes::BY_HALL;
    // 60 is shown as 2 s, so thirty of these steps make a second. While it is above 0 the hero is
    // down, and the end of the match has to wait behind that message.
    tail.state.bfDeadT = 60;
    Tell(tail);
    EXPECT_TRUE(ShowsText("BỊ HẠ — HỒI SINH SAU 2 s")) << "first he reads when he stands up";
    tail.state.bfDeadT = 0;
    Tell(tail);
    EXPECT_TRUE(ShowsText("NHÀ CHÍNH BỊ PHÁ"));
    EXPECT_TRUE(ShowsText("BẢNG CHIẾN CÔNG"));
    Photograph("battlefield_end");
}

TEST_F(BattlefieldPlay, APressForAPotionDrinksTheOwnOneOnlyWhereThatIsMeant) {
    EnterPractice();
    const auto potions = [] { return Match().state.bfPot; };
    // Exactly one, so that a count of 0 at the end can only mean that it was drunk.
    ASSERT_EQ(potions(), 1);
    // Unlike Tell, this keeps the herald alive during the press. Otherwise the server's next
    // packet could restore the real health and supplies before the button is handled. The wait at
    // the end leaves time for an answer to arrive.
    const auto pressAs = [](std::int16_t health, std::int16_t supplies) {
        BfTail tail{.state = Match().state};
        tail.state.bfQl = supplies;
        const Handle<Node> herald = Node::Create("Herald");
        herald->Add<Herald>(tail, health);
        RunFrames(2);
        Press("pot");
        herald->Destroy();
        RunFor(0.2f);
    };
    pressAs(/*health=*/10, /*supplies=*/90);
    EXPECT_EQ(potions(), 1) << "he can pay for another";
    // The exchange empties the spawn, which puts the hero out of the shop, and keeps the old place
    // so that it can be put back below.
    const MpPoint spawn = std::exchange(Match().map.camps.at(Lab().link.myTeam).bfSpawn, {});
    Press("pot");
    RunFor(0.6f);
    EXPECT_EQ(potions(), 1) << "he still means to buy as he runs out of the shop";

    Match().map.camps.at(Lab().link.myTeam).bfSpawn = spawn;
    // One supply short of the price and badly hurt: now the same button at the same place means
    // drinking. The server's own count has to fall, hence the wait.
    pressAs(/*health=*/10, /*supplies=*/89);
    PlayUntil([&] { return potions() == 0; });
}

TEST_F(BattlefieldPlay, AnswersThatComeAtOnceCanAllBeReadUntilTheyFade) {
    EnterPractice();
    BfTail tail{.state = Match().state};
    const auto own = static_cast<std::int16_t>(Lab().link.myEnt);
    // Four answers in one tail arrive within the same frame, the hardest case for lines that would
    // otherwise appear at the same spot.
    for (const BfCodes::Purchase answer :
         {BfCodes::BOUGHT, BfCodes::FULL, BfCodes::TOO_POOR, BfCodes::NOT_AT_HOME}) {
        tail.events.push_back({.type = BfCodes::BE_BUY, .a = own, .value = answer});
    }
    Tell(tail);
    // Sorted, because the children's order says nothing about their height, and the loop below
    // compares neighbours.
    const auto heights = [] {
        std::vector<float> found;
        for (const Handle<Node>& node : Lab().scene.hud->Children()) {
            if (node->Name() == "pop" && node->ActiveSelf()) {
                found.push_back(node->Get<LayoutRect>()->AnchoredPosition().y);
            }
        }
        std::ranges::sort(found);
        return found;
    };
    EXPECT_EQ(heights().size(), 4U);
    // Measured anew in each frame, since the lines move and vanish one by one. Heights of 0, 40
    // and 80 pass; 0 and 25 would lie on each other. A single line has no neighbour to check, and
    // the loop ends when the last one is gone.
    for (std::vector<float> lines = heights(); !lines.empty(); lines = heights()) {
        for (std::size_t i = 1; i < lines.size(); ++i) {
            ASSERT_GT(lines[i] - lines[i - 1], 30.0f);
        }
        RunFrames(1);
    }
}

TEST_F(BattlefieldPlay, CanBePlayedWithFingers) {
    EnterPractice({"-zarntouch", "1"});
    PhotographBoth("battlefield_touch");
    const MpAim& aim = *Lab().Find<MpAim>();
    const auto& [id, tower] = *std::ranges::find_if(Match().bfB, [](const auto& entry) {
        return entry.second.team != Lab().link.myTeam && entry.second.kind == BfCodes::BB_OUTER;
    });
    // A structure is aimed at by its id on top of CODE_BLD, and its size has to come through that
    // detour unchanged.
    EXPECT_EQ(aim.BfResolve(BfCodes::CODE_BLD + id)->radius, tower.r);
    EXPECT_TRUE(Showing("joy"));
}

TEST_F(BattlefieldPlay, TheHeroWalksToAPlaceAndStaysThere) {
    EnterPractice();
    const Vec3 start = BfProbes::AdHero().value();
    const Vec3 middle(Match().map.bfL / 2, 0.0f, Match().map.bfW / 2);
    // Four units from the start towards the middle of the field, whichever side the hero's team
    // was given.
    const Vec3 goal = start + Normalized(middle - start) * 4.0f;
    BfProbes::AdBfGo(goal);
    PlayUntil([&] { return glm::distance(BfProbes::AdHero().value(), goal) < 0.5f; });

    const BfB& hall = StructureOf(BfCodes::BB_HALL, Lab().link.myTeam);
    // A goal that cannot be reached: on the side of the hall that faces the hero, 0.2 within its
    // rim. With a radius of 3 that is 2.8 from the centre. The assertion makes sure that the grid
    // blocks it, and the walk must then end by itself instead of pushing on for good.
    const MpPoint wall = hall.place + Direction(OnFloor(start) - hall.place) * (hall.r - 0.2f);
    ASSERT_TRUE(Lab().Grid()->Hit(wall, Lab().link.myTeam));
    BfProbes::AdBfGo(InRoom(wall));
    PlayUntil([] { return !Lab().Find<MpMouse>()->mvHas; });
}

TEST_F(BattlefieldPlay, AFoeWhoRevivesIsNoLongerWhereHeFell) {
    EnterPractice();
    Ent& foe = std::ranges::find_if(Lab().entities.ents, [](const auto& entry) {
                   return entry.second.team != Lab().link.myTeam;
               })->second;
    // Puts the one foe at the given place with the given flags and leaves all others where they
    // are drawn. No tail is added, so the state of the battle stays as it was.
    const auto tell = [&](Vec3 place, std::uint8_t flags) {
        RoomSnapshot snapshot{.own = {.ack = MpInputTicks::seq, .mover = Lab().hero.pred}};
        for (const auto& [number, entity] : Lab().entities.ents) {
            const bool isHe = number == foe.ent;
            const Vec3 at = isHe ? place : entity.vis;
            snapshot.entities.push_back({.ent = static_cast<std::uint8_t>(number),
                                         .team = static_cast<std::uint8_t>(entity.team),
                                         .x = at.x,
                                         .z = at.z,
                                         .hp = 90,
                                         .fl = isHe ? flags : std::uint8_t{0}});
        }
        Packet packet(RequestsID::ROOM_SNAP);
        WriteSnapshot(packet, snapshot);
        Player::instanse->ReceivedPaket(packet);
    };
    // Copied before vis is overwritten below.
    const Vec3 home = foe.vis;
    const Vec3 besideOwn = BfProbes::AdHero().value() + Vec3(1.0f, 0.0f, 0.0f);
    tell(besideOwn, 0);
    foe.vis = besideOwn;  // as the next frame draws him
    // Needed as a counterpart: if he could not be chosen while he stands beside the hero, the
    // refusal at the end would prove nothing.
    ASSERT_TRUE(Lab().Find<MpAim>()->NextFoe());
    tell(besideOwn, MpCodes::FL_DOWN);
    // No frame runs between these packets and the question, so vis still shows the foe beside the
    // own hero. The choice has to go by what was told last, not by what is drawn.
    tell(home, 0);
    EXPECT_FALSE(Lab().Find<MpAim>()->NextFoe()) << "whom the own hero would chase home";
}

/// A soldier, who is where the test says and not where the server does.
class Dummy : public Component {
public:
    static constexpr int kId = 20000;  // the server's are lower

    // Soldiers are kept by id, so two dummies at once need different ones; otherwise each would
    // erase the other.
    int id = kId;
    bool isFoe = true;
    // While this is empty the soldier is taken out of the match and not put back.
    std::optional<Vec3> at;

private:
    // Runs before components of a higher order, so these find the soldier already at his place in
    // the same frame.
    int ExecutionOrder() const override { return std::numeric_limits<int>::min(); }
    // The entry is erased and built again in each frame, so nothing of an earlier place remains in
    // its buffer. Drawn place and buffered sample agree, and the time of seeing him is always the
    // present one.
    void Update() override {
        auto& soldiers = ZARN_MpLab::I->Find<MpBattlefield>()->match.bfN;
        soldiers.erase(id);
        if (at) {
            const int team = ZARN_MpLab::I->link.myTeam;
            BfN& soldier = soldiers[id];
            soldier = {.id = id,
                       .kind = BfCodes::BK_MELEE,
                       .team = isFoe ? 1 - team : team,
                       .seen = Time::Unscaled(),
                       .vis = *at};
            soldier.buf.Add({.x = at->x, .z = at->z});
        }
    }
};

TEST_F(BattlefieldPlay, ABlowAtASoldierTurnsToHimAndNotToAHeroFarAway) {
    EnterPractice();
    const Ent& own = *Lab().entities.Find(Lab().link.myEnt);
    const Ent* hero = MpTargeting::NearestTo2(Lab().entities.ents, own);
    ASSERT_NE(hero, nullptr);
    // Points from the hero to the own one and beyond, so the soldier stands at the hero's opposite
    // side. A turn to the wrong target would give a dot product near -1, one to the soldier near
    // 1; 0.7 allows about 45 degrees.
    const Vec3 away = Normalized(own.vis - hero->vis);
    ASSERT_GT(glm::distance(own.vis, hero->vis), 6.0f);
    Node::Create("Dummy")->Add<Dummy>()->at = own.vis + away * 1.5f;
    RunFrames(2);
    Input::InjectKeyStroke(Key::Space);
    RunFor(0.3f);
    EXPECT_GT(glm::dot(own.look, Vec2(away.x, away.z)), 0.7f);
}

TEST_F(BattlefieldPlay, ABlowAtALockedSoldierTurnsToHimAndNotToAHeroBesideHim) {
    EnterPractice();
    const Ent& own = *Lab().entities.Find(Lab().link.myEnt);
    Node::Create("Dummy")->Add<Dummy>()->at = own.vis + Vec3(1.5f, 0, 0);
    RunFrames(2);
    Lab().Find<MpAim>()->BfSetLock(BfCodes::CODE_NPC + Dummy::kId);
    RunFrames(1);
    Ent& foe = std::ranges::find_if(Lab().entities.ents, [](const auto& entry) {
                   return entry.second.team != Lab().link.myTeam;
               })->second;
    // At distance 1 the hero is nearer than the soldier at 1.5 and stands at a right angle to him,
    // so neither nearness nor a rough direction can pass for the lock.
    foe.vis = own.vis + Vec3(0, 0, 1);  // for this frame
    MpLayer& acts = *Lab().Find<MpWorldActs>();
    for (const int fired : {ZarnMpCore::Fired::kAttack, ZarnMpCore::Fired::Skill(2)}) {
        // Names the hero as the target on purpose: the lock has to outweigh it, for a plain blow
        // as well as for a skill.
        acts.Acted({.ent = own.ent, .fired = fired, .target = foe.ent});
        // The figure faces a direction in the picture, so the way on the ground is projected
        // first: the difference of two projected points.
        const Vec2 seen(Lab().scene.P2(own.vis + kRight) - Lab().scene.P2(own.vis));
        EXPECT_GT(glm::dot(glm::normalize(own.c3->Rig().action.skillFace), glm::normalize(seen)),
                  0.9f)
            << fired;
    }
}

TEST_F(BattlefieldPlay, AFoeStrikesTheWayThatTheRoomTells) {
    EnterPractice();
    Ent& foe = std::ranges::find_if(Lab().entities.ents, [](const auto& entry) {
                   return entry.second.team != Lab().link.myTeam;
               })->second;
    // In view for this frame, and too far from the own hero to strike him.
    foe.vis = BfProbes::AdHero().value() + Vec3(8, 0, 0);
    // Called by hand, because the figure is needed now; a frame in between could move the foe back
    // to where the server has him.
    Lab().Find<MpWorldHeroes>()->WorldHero(foe);
    ASSERT_TRUE(foe.c3);
    for (const int degrees : {0, 90, 180, 270}) {
        const Vec3 way = InRoom(ZarnMpCore::DirectionOf(degrees));
        MpLayer& acts = *Lab().Find<MpWorldActs>();
        acts.Acted({.ent = foe.ent, .fired = ZarnMpCore::Fired::kAttack, .way = way});
        const Vec2 seen(Lab().scene.P2(foe.vis + way) - Lab().scene.P2(foe.vis));
        // A dot product of 0.99 leaves about 8 degrees, far less than the quarter turns between
        // the four ways, so no way can be taken for its neighbour.
        EXPECT_GT(glm::dot(glm::normalize(foe.c3->Rig().action.skillFace), glm::normalize(seen)),
                  0.99f)
            << degrees;
    }
}

class MouseInBattle : public BattlefieldPlay {
protected:
    // The base has to be set up first, since entering a practice signs in and needs the running
    // game.
    void SetUp() override {
        BattlefieldPlay::SetUp();
        EnterPractice();
    }

    static MpMouse& Mouse() { return *Lab().Find<MpMouse>(); }
};

TEST_F(MouseInBattle, ABlowOrASkillEndsAWalk) {
    for (const Key key : {Key::Space, Key::Digit1}) {
        // The walk is ordered anew for each key, because the key before has ended it.
        BfProbes::AdBfGo(InRoom(MpPoint(Match().map.bfL / 2, Match().map.bfW / 2)));
        RunFor(0.2f);
        ASSERT_TRUE(Mouse().mvHas);
        Input::InjectKeyStroke(key);
        RunFrames(2);
        EXPECT_FALSE(Mouse().mvHas);
    }
}

TEST_F(MouseInBattle, AClickWithinAFrameGoesToWhatItFoundAlone) {
    // A share of the screen and not fixed pixels: at 1000 by 600 this is the point 550, 180.
    const Vec2 ground = Vec2(Screen::Size()) * Vec2(0.55f, 0.3f);
    Press("chatToggle");
    const Vec2 phrase = Testing::CenterOf(Showing("q0"));
    Input::InjectClick(phrase);
    // Click and move are both waiting when the frame begins, so the pointer is already over open
    // ground when the click is handled. The click must be judged by its own position.
    Input::Inject(MouseMoveEvent{.position = ground});
    RunFrames();
    EXPECT_FALSE(Showing("q0")) << "it is said";
    EXPECT_FALSE(Mouse().mvHas) << "and the list has closed over ground";
    Input::InjectClick(phrase);
    RunFrames();
    EXPECT_FALSE(Mouse().mvHas) << "nor does a double click go there";

    Input::InjectClick(ground);
    Input::Inject(MouseMoveEvent{.position = Testing::CenterOf(Showing("chatToggle"))});
    RunFrames();
    ASSERT_TRUE(Mouse().mvHas);
    // The goal lies on the floor of the room, so it is projected back to the screen before it is
    // compared with the clicked point.
    const Vec2 goal(Lab().scene.ScreenOf(InRoom(Mouse().mvGoal), 0));
    EXPECT_LT(Distance(goal, ground), 30) << "and not where the pointer went";
}

TEST_F(MouseInBattle, ARightClickOnTheHudLeadsNowhere) {
    std::vector<Vec2> covers{Testing::CenterOf(Lab().Find<MpMinimap>()->bfMini->GetNode())};
    for (const char* name : {"atk", "pot", "leave", "chatToggle"}) {
        covers.push_back(Testing::CenterOf(Showing(name)));
    }
    for (const Vec2 cover : covers) {
        Input::InjectClick(cover, MouseButton::Right);
        RunFrames();
        EXPECT_FALSE(Mouse().mvHas) << cover.x << "," << cover.y;
    }
    // The counterpart on open ground: without it the loop above would also pass if right clicks
    // did nothing at all.
    Input::InjectClick(Vec2(Screen::Size()) * Vec2(0.55f, 0.3f), MouseButton::Right);
    RunFrames();
    EXPECT_TRUE(Mouse().mvHas);
}

TEST_F(MouseInBattle, EscapePutsTheListOfPhrasesAway) {
    Press("chatToggle");
    ASSERT_TRUE(Showing("q0"));
    Input::InjectKeyStroke(Key::Escape);
    RunFrames(2);
    EXPECT_FALSE(Showing("q0"));
    Input::InjectClick(Vec2(Screen::Size()) * Vec2(0.55f, 0.6f));
    RunFrames();
    EXPECT_TRUE(Mouse().mvHas) << "the hero can be sent there again";
}

TEST_F(MouseInBattle, TheGoalsArrowIsNeverBehindTheButtonOfTheChat) {
    constexpr float kFar = 200;  // metres
    constexpr int kWays = 72;
    MpObjectiveArrow& arrow = *Lab().Find<MpObjectiveArrow>();
    const Rect button = Lab().Find<MpTeamChat>()->ButtonBox();
    // An empty box overlaps nothing, so the checks below would all pass without having tested
    // anything.
    ASSERT_FALSE(button.IsEmpty());
    const Vec3 hero = InRoom(Lab().hero.pred.Place());
    for (int way = 0; way < kWays; ++way) {
        // 72 ways are 5 degrees apart. Way 18, for example, is a quarter turn and puts the goal
        // 200 metres along z.
        const float turn = 2 * kPi * static_cast<float>(way) / kWays;
        arrow.ObjArrowAt(hero + kFar * Vec3(std::cos(turn), 0, std::sin(turn)), "PHÁ XE LƯƠNG");
        EXPECT_FALSE(arrow.Arrow().Box().Overlaps(button)) << way;
    }
}

TEST_F(MouseInBattle, TheKeyOfAnEmptySlotSaysWhereSkillsComeFrom) {
    // Slots count from 0 and keys from 1, so the second slot belongs to Digit2.
    Lab().controls.mySkills[1].clear();
    Input::InjectKeyStroke(Key::Digit2);
    RunFrames(2);
    EXPECT_TRUE(ToastLine::instance->toastText->Text().starts_with("Ô trống."));
}

TEST_F(MouseInBattle, ANewMatchBeginsWithoutTheLastOnesOrders) {
    BfProbes::AdBfGo(InRoom(MpPoint(Match().map.bfL / 2, Match().map.bfW / 2)));
    BfTail tail{.state = Match().state};
    tail.state.bfPhase = BfCodes::OVER;
    Tell(tail);
    // The end of a match leaves the order standing; it is the change to PREPARING that has to drop
    // it.
    EXPECT_TRUE(Mouse().mvHas);
    tail.state.bfPhase = BfCodes::PREPARING;
    Tell(tail);
    EXPECT_FALSE(Mouse().mvHas);
}

TEST_F(BattlefieldPlay, AutoKeepsOutOfTheFireOfATowerUntilSoldiersDrawIt) {
    constexpr Vec3 kAside{0.0f, 0.0f, -1.0f};  // where no soldier goes
    EnterPractice();
    const Vec3 start = BfProbes::AdHero().value();
    // StructureOf gives a constant reference, so its id is used to get one that can be changed.
    // Moving the tower affects the client's match alone.
    BfB& tower = Match().bfB.at(StructureOf(BfCodes::BB_OUTER, 1 - Lab().link.myTeam).id);
    tower.place = OnFloor(start + kAside * 12.0f);
    // Halfway to the tower, which stands 12 away, so the hero ends up 6 from it.
    const Vec3 inFire = start + kAside * 6.0f;
    const auto isUnderFire = [] {
        return BfFire(Match(), Lab().link.myTeam).Threatens(Lab().hero.pred.Place());
    };
    BfProbes::AdBfGo(inFire);
    PlayUntil([&] { return glm::distance(BfProbes::AdHero().value(), inFire) < 0.5f; });
    ASSERT_TRUE(isUnderFire());
    Press("auto");
    PlayUntil([&] { return !isUnderFire(); });

    // A foe as bait in the middle of the fire: auto must not go in after him while no friendly
    // soldier stands at the tower.
    Node::Create("Dummy")->Add<Dummy>()->at = inFire;
    RunFor(2.0f);
    EXPECT_FALSE(isUnderFire());
    // Each mate gets an id of its own, different from the bait's, so that all three stand in the
    // match together.
    for (const int id : {Dummy::kId + 1, Dummy::kId + 2}) {
        const Handle<Dummy> mate = Node::Create("Mate")->Add<Dummy>();
        mate->id = id;
        mate->isFoe = false;
        mate->at = InRoom(tower.place);
    }
    PlayUntil([&] { return Distance(Lab().hero.pred.Place(), tower.place) < 8.5f; });
}

TEST_F(BattlefieldPlay, ComesBackToTheBattleAfterTheProgramWasKilled) {
    EnterPractice();
    Press("pot");
    RunFor(1.0f);
    const BfState before = Match().state;
    // Copied, like the state above, because the launch below replaces the game that holds them.
    const std::string key = *ZARN_MpLab::KeyOverride;

    Launch(server->Port());
    // Right after a launch the queue may not exist yet, so it is checked before its icon is read.
    PlayUntil([] { return ZARN_BfQueue::I && ZARN_BfQueue::I->icon.hud->ActiveSelf(); });
    Press("~ZARN_BFHome/Elements/BFIcon/Btn");
    RunFrames(2);
    EXPECT_TRUE(Showing("Reg")) << "a practice that waits blocks no registration";
    Press("Pr");
    AwaitBattle();
    // The same key means that the client returned to the practice it had left and did not open a
    // new one.
    EXPECT_EQ(ZARN_MpLab::KeyOverride, key);
    EXPECT_EQ(Match().state.bfTeam, before.bfTeam);
    // The match may have gone on in the meantime, so the scores can be higher than before but not
    // lower.
    EXPECT_GE(Match().state.bfS0 + Match().state.bfS1, before.bfS0 + before.bfS1);
    EXPECT_GT(Match().state.bfPot + Match().state.bfQl, 0);
}

constexpr int kMiddleGate = 4;

class BattlefieldScene : public Testing::BattlefieldTest {
protected:
    static int CountShown(std::string_view name) {
        return static_cast<int>(std::ranges::count_if(
            ZARN_MpLab::I->scene.root->Children(), [&](const Handle<Node>& node) {
                return node->ActiveSelf() && Strings::Contains(node->Name(), name);
            }));
    }
    static void TellGate(std::uint8_t flags, BfCodes::Event event) {
        Tell({.structures = {{{.id = kMiddleGate, .flags = flags}}},
              .events = {{.type = event, .b = BfCodes::CODE_BLD + kMiddleGate}}});
        RunFrames(2);
    }

    static void SeeAGateFallAndRise() {
        LookAt({Match().bfB.at(kMiddleGate).place.x, 0, Match().bfB.at(kMiddleGate).place.z});
        Photograph("battlefield_gate");
        const int gates = CountShown("CỔNG");
        EXPECT_EQ(gates, 6);
        // Counted apart from the gates, since the flag is a node of its own that has to go and
        // return with its gate.
        const int flags = CountShown("W_FLAG_A");
        for (int i = 0; i < 2; ++i) {  // told twice, it leaves one heap of rubble
            TellGate(BfStructureState::DEAD, BfCodes::BE_BDOWN);
            EXPECT_EQ(CountShown("CỔNG"), gates - 1);
            EXPECT_EQ(CountShown("W_FLAG_A"), flags - 1);
            EXPECT_EQ(CountShown("P_ROCKS"), 1);
        }
        RunFor(0.5f);
        Photograph("battlefield_ruin");
        TellGate(0, BfCodes::BE_HITB);
        EXPECT_EQ(CountShown("CỔNG"), gates);
        EXPECT_EQ(CountShown("W_FLAG_A"), flags);
        EXPECT_EQ(CountShown("P_ROCKS"), 0);
    }

    static void SeeAFight() {
        const Vec3 middle(Match().map.bfL / 2, 0, Match().map.bfW / 2);
        const std::int16_t x = ToBfUnits(middle.x);
        const std::int16_t z = ToBfUnits(middle.z);
        LookAt(middle);
        const int rings = CountShown("bfNpcRing");
        Tell({.npcs = {{{.id = 20500, .kindAndTeam = BfCodes::BK_CART, .x = x, .z = z}}},
              .sacks = {{.id = 1, .x = x, .z = z}},
              .events = {{.type = BfCodes::BE_GTELE, .value = 35, .x = x, .z = z}}});
        Gather(40, middle, 9);
        RunFor(0.3f);
        Photograph("battlefield_fight");
        // 40 gathered soldiers and one cart; other soldiers in the battle may add to that.
        EXPECT_GE(CountShown("bfNpcRing"), rings + 41);
        EXPECT_EQ(CountShown("~bf_cart_20500"), 1);
        EXPECT_EQ(CountShown("bfTele"), 2);

        RunFor(2.0f);  // the server lists none of them
        EXPECT_EQ(CountShown("~bf_cart_20500"), 0);
        EXPECT_EQ(CountShown("bfTele"), 0);
        EXPECT_EQ(CountShown("bfSack"), 0);
    }
};

TEST_F(BattlefieldScene, ShowsWhatTheServerTells) {
    EnterBattlefield();
    SeeAGateFallAndRise();
    SeeAFight();
}

}  // namespace

}  // namespace Orvessa::Keepwright
