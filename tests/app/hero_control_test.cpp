// The hero under keys and mouse, in the whole game and against the server.
#include "tests/app/hero_control_test.hpp"

#include <gmock/gmock.h>

#include "battle/ui_battle_reports.hpp"
#include "battle/ui_scout.hpp"
#include "combat/presentation/plain_cast.hpp"
#include "effects/numbers/float_text.hpp"
#include "effects/vfx.hpp"
#include "effects/weight/hit_stop.hpp"
#include "engine/platform/application.hpp"
#include "engine/scene/registry.hpp"
#include "heroes/attack/skill_release.hpp"
#include "heroes/crescent/crescent_log.hpp"
#include "heroes/death.hpp"
#include "heroes/figure/char_3d.hpp"
#include "services/language/i18n.hpp"
#include "sim/hero/auto_cast.hpp"
#include "skills/particles/particle_files.hpp"
#include "sprites/skins/guard_skin.hpp"
#include "tests/support/core/log_capture.hpp"
#include "tests/support/effects/drawn_view.hpp"
#include "tests/support/heroes/hero_test.hpp"
#include "tests/support/sim/raid.hpp"
#include "ui/toast.hpp"
#include "world3d/city/city.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;

/// Every skill draws its flat effect, even where it has one in 3D.
const std::vector<std::string> kOnlyProfiles = {"-zarnbench", "0", "-zarnefknc", "0"};

// One raid runs from the landing to its replay, and the steps build on each other. castsSent must
// be 2 at the click on a cooling button, because by then one line cast and one circle cast have
// gone out, while three aims were given up. The replay is then held against the live battle at two
// points.
TEST_F(HeroControl, KeysAndMouseMoveAimAndCastAndTheReplayAgrees) {
    const LogCapture log;
    TakeTheField();
    const auto toastBottom = [] {
        return ToastLine::instance->toastText->GetRect()->WorldRect().y;
    };
    EXPECT_GT(toastBottom(), Hud().view.joyBase->WorldRect().Top());
    const Vec2 start = HeroOnScreen();
    SetKey(Key::D, true);
    FightFor(10);
    SetKey(Key::D, false);
    FightFor(5);
    // D has to move him along the screen's horizontal, not along an axis of the grid: more than 10
    // to the right, with y within 3. The five frames after the key comes up let him stop before
    // moving is read.
    EXPECT_GT(HeroOnScreen().x, start.x + 10);
    EXPECT_NEAR(HeroOnScreen().y, start.y, 3);
    EXPECT_FALSE(Hero().moving);

    const int line = SlotWith(Data::ZarnTarget::LINE);
    const int circle = SlotWith(Data::ZarnTarget::CIRCLE);
    // SlotWith returns the number of slots when none has the wanted target, so the larger of the
    // two must lie within range before either serves as an index.
    ASSERT_LT(std::max(line, circle), Sim::kHeroSlots);
    FightUntil([&] { return ZARN_CombatHud::TestState(line) == BtnState::READY; });
    // The counter is static and not tied to this raid, so only its growth by one is checked
    // further down.
    const int waves = CrescentStats::Sk24Releases;
    MoveMouse(HeroOnScreen() + Vec2(120, 60));
    SetKey(Key::Digit1 + line, true);
    // Focus is lost while the key is held, and the key comes up without it. That has to count as
    // one cancelled aim and not as a cast, which a release would otherwise give.
    Application::SetFocus(false);
    SetKey(Key::Digit1 + line, false);
    Application::SetFocus(true);
    // The exchange also sets the counter back to 0, so that the mouse's cancels below can be read
    // as 1 and 2.
    EXPECT_EQ(std::exchange(Hud().controls.aim.cancels, 0), 1);
    SetKey(Key::Digit1 + line, true);
    Photograph("combat_line");
    SetKey(Key::Digit1 + line, false);
    AwaitCooldown(line);
    FightUntil([&] { return CrescentStats::Sk24Releases == waves + 1; });

    FightUntil([&] { return ZARN_CombatHud::TestState(circle) == BtnState::READY; });
    const int troops = Count(Raid().Sim()->_units);
    // With a troop card selected, a click that fell through a button would put a soldier on the
    // field. The count of units taken just before would show it.
    Raid().UnitSelected(Data::UnitID::barbarian);
    const Vec2 button = CenterOf(Hud().view.btns[circle].rt);
    PressMouse(button);
    MoveMouse(button + Vec2(-70, 40));
    Photograph("combat_circle");
    // The same aim is started three times. Let go over the cancel field it is cancel 1, abandoned
    // it is cancel 2, and only the full drag casts.
    MoveMouse(CenterOf(Hud().view.cancelRt));
    ReleaseMouse(CenterOf(Hud().view.cancelRt));
    EXPECT_EQ(Hud().controls.aim.cancels, 1);
    PressMouse(button);
    MoveMouse(button + Vec2(-70, 40));
    AbandonMouse(button + Vec2(-70, 40));
    EXPECT_EQ(Hud().controls.aim.cancels, 2);
    Drag(button, button + Vec2(-70, 40));
    AwaitCooldown(circle);
    // Later, he has all his inner force again, whenever he has paid for the cast.
    const int castFrame = Raid().Sim()->frameCount;
    // Hash and frame number belong to the same moment, as no frame runs between the two reads. The
    // replay is stopped at castFrame and has to give this hash there.
    const std::uint32_t afterCast = Samples::StateHash(*Raid().Sim());
    // The skill is still cooling down, so this click may neither send a third command nor deploy
    // the selected barbarian.
    Click(Hud().view.btns[circle].rt);
    FightFor(2);
    EXPECT_EQ(Hud().controls.casts.counters.castsSent, 2);
    EXPECT_EQ(Count(Raid().Sim()->_units), troops) << "a click on a button deploys nothing";

    const Vec2 goal = HeroOnScreen() + Vec2(-60, 0);
    Input::InjectClick(goal, MouseButton::Right);
    FightFor(40);
    EXPECT_LT(Distance(HeroOnScreen(), goal), 12);

    // The index in _buildings is what both zarnIntentB and lockB hold, so the town hall is kept as
    // a number.
    const int hall =
        static_cast<int>(std::ranges::find(Raid().Sim()->_buildings, Data::BuildingID::townhall,
                                           [](const auto& placed) { return placed.building.id; }) -
                         Raid().Sim()->_buildings.begin());
    const Sim::Building& enemy = Raid().Sim()->_buildings.at(hall);
    LookAt({enemy.building.x, enemy.building.y}, 6);
    const Vec2 middle = Combat::ToVec(enemy.worldCenterPosition);
    const Vec2 foot = Combat::BattleToScreen(middle);
    // This is the length of one step of the battlefield as drawn at the present zoom. If it is 40
    // pixels, the right click below falls 120 above the foot, high on the building.
    const float cell = Distance(foot, Combat::BattleToScreen(middle + Vec2(1, 0)));
    Input::InjectClick(foot + Vec2(0, 3 * cell), MouseButton::Right);
    FightFor(2);
    EXPECT_EQ(Hero().zarnIntentB, hall) << "its roof is meant, and not what stands behind it";
    // The right click may have left a lock. It is cleared so that the abandoned press can be seen
    // to set none, while the full click after it does.
    Hud().controls.targeting.lockB = -1;
    PressMouse(foot);
    AbandonMouse(foot);
    EXPECT_EQ(Hud().controls.targeting.lockB, -1);
    ClickAt(foot);
    FightFor(2);
    EXPECT_GE(Hud().controls.targeting.lockB, 0);
    EXPECT_EQ(Hero().zarnIntentB, Hud().controls.targeting.lockB);
    ZARN_I18N::Set("en");
    RunFrames(2);
    Photograph("combat_lock_en");
    ZARN_I18N::Set("vi");

    Click(Hud().view.toggleRt);
    FightFor(300);
    EXPECT_FALSE(Hero().zarnManual);
    Answers::BattleEnd verdict;
    const Subscriber listener;
    // The listener is in place before the surrender, so the verdict cannot arrive unnoticed.
    Answers::battleEnded.Connect(&listener, [&](const Answers::BattleEnd& end) { verdict = end; });
    Raid().Surrender();
    PlayOut();
    EXPECT_FALSE(ZARN_CombatHud::Visible());
    // The shared pointer keeps the fought battle alive after the raid is closed, since its hash is
    // compared with the replay's at the end.
    const std::shared_ptr<Battle> fought = Raid().Sim();
    EXPECT_GT(verdict.serverPercentage, 0);
    EXPECT_EQ(verdict.serverPercentage, DestroyedPercent(*fought));
    EXPECT_EQ(verdict.frame, fought->frameCount);
    RunFor(3);
    Raid().Close();
    AwaitSync();
    EXPECT_LT(toastBottom(), 200);

    UI_BattleReports::instanse->Open();
    OpenLatestReplay();
    Press("PanelReport/ButtonPlay");
    const std::shared_ptr<Battle> replay = UI_Scout::instanse->field.battle;
    FightUntil([&] { return replay->frameCount == castFrame; });
    EXPECT_EQ(Samples::StateHash(*replay), afterCast);
    FightUntil([] { return !UI_Scout::instanse->isStarted; });
    EXPECT_EQ(Samples::StateHash(*replay), Samples::StateHash(*fought));
    EXPECT_EQ(replay->GetlootedResources().lootedGold, verdict.lootedGold);
    RunFor(0.5f);
    // The list is held by reference and counted twice: with ruins once the replay has run out, and
    // with none after it is started anew.
    const std::vector<Live>& models = ZARN_W3DCity::Current().lives;
    EXPECT_GT(std::ranges::count(models, DamageState::DESTROYED, &Live::state), 0);
    Press("PanelReport/ButtonReplay");
    RunFor(0.5f);
    EXPECT_EQ(std::ranges::count(models, DamageState::DESTROYED, &Live::state), 0);
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

// A push moves the view while the simulation stands where it was. Three kinds of click are tried
// during it: putting down a troop, sending the hero and choosing a target. Each position on screen
// comes from DrawnAt, so it is where the thing is drawn at that moment.
TEST_F(HeroControl, WhileASkillPushesTheViewAClickMeansWhatIsSeenThere) {
    constexpr Int2 kLandings[] = {{6, 5}, {9, 5}};
    TakeTheField({"-zarncine", "1"});
    const auto push = [] {
        ZARN_CinePunch::Punch({.focus = Stage::HeroNode()->Position(), .hold = 1});
    };
    const auto pushAnew = [&] {
        // After the pause the new push has 0.4 seconds to take hold, which is well within its hold
        // of 1, so the click that follows falls while the view is displaced.
        RunFor(4.1f);  // they keep apart
        push();
        RunFor(0.4f);
    };
    const auto middleOf = [](Int2 cell) { return Grid().GetCenterPosition(cell.x, cell.y, 1, 1); };

    std::vector<Int2> landed;
    const Subscriber listener;
    Stage::RaidEvents::unitSpawned.Connect(&listener, [&](Handle<Node> node) {
        // The cell is read from the unit that was really spawned, and rounded down: one at 6.4,
        // 5.7 counts as {6, 5}.
        const auto at = Raid().Sim()->_units.at(node->Get<BattleUnit>()->i).positionOnGrid();
        landed.emplace_back(FloorToInt(at.x), FloorToInt(at.y));
    });
    LookAt(kLanding, 6);
    Raid().UnitSelected(Data::UnitID::barbarian);
    pushAnew();
    ClickAt(DrawnAt(middleOf(kLandings[0])));
    RunFor(4.1f);
    // The point is worked out and pressed before the push, and released 0.1 seconds into it. The
    // troop must land in the cell that was under the pointer at the press, {9, 5}, and not in the
    // one that has slid beneath it since.
    const Vec2 pressed = DrawnAt(middleOf(kLandings[1]));
    PressMouse(pressed);
    push();
    RunFor(0.1f);
    ReleaseMouse(pressed);
    RunFor(0.5f);
    EXPECT_THAT(landed, testing::ElementsAreArray(kLandings))
        << "the view leapt as the second was put down";

    const Vec2 goal = Combat::ToVec(Hero().position) + Vec2(-1.5f, 1);
    pushAnew();
    Input::InjectClick(DrawnAt(Combat::BattleToWorld(goal)), MouseButton::Right);
    FightFor(2);
    // The goal is compared in the battle's own coordinates, so a click mapped through the view
    // without its push would miss by more than the tolerance of 0.1.
    EXPECT_LT(Distance(Vec2(Hero().zarnGoalX, Hero().zarnGoalY), goal), 0.1f);

    const auto& buildings = Raid().Sim()->_buildings;
    const auto hall = std::ranges::find(buildings, Data::BuildingID::townhall,
                                        [](const auto& placed) { return placed.building.id; });
    LookAt({hall->building.x, hall->building.y}, 8);
    pushAnew();
    ClickAt(DrawnAt(Stage::SimToWorld(hall->worldCenterPosition)));
    EXPECT_EQ(Hud().controls.targeting.lockB, hall - buildings.begin());
}

TEST_F(HeroControl, AGreatSkillPullsTheViewOnlyWhileTheHeroIsInIt) {
    constexpr int kGreatSkill = 2;
    route = "SECT_06_R1";
    TakeTheField({"-zarncine", "1"});
    // Looks at a place, reports a cast there and then, and returns how many pushes came of it. The
    // difference is needed because Punches is a static count.
    const auto pullsFrom = [](Int2 place) {
        LookAt(place, 3);
        const int before = ZARN_CinePunch::Punches;
        const Sim::BattleVector2 at = Hero().position;
        // The callback is called directly, so the view hears of an accepted cast without a command
        // being sent or a skill having to be ready.
        Raid().Sim()->callbacks.zarnCastCallback(kGreatSkill, Sim::CastPhase::kAccepted, 0, at,
                                                 {at.x + 2, at.y}, -1);
        FightFor(80);
        return ZARN_CinePunch::Punches - before;
    };
    // The hero stands near his landing at {6, 8}. A view centred on {35, 35} leaves him out of the
    // picture, and the one on the landing shows him.
    EXPECT_EQ(pullsFrom({35, 35}), 0);
    EXPECT_EQ(pullsFrom(kLanding), 1);
}

TEST_F(HeroControl, ARightClickOnAControlOrACardOrdersNothing) {
    TakeTheField();
    LookAt({20, 20}, 6);  // so that there is ground behind them all
    const Handle<Node> covers[] = {Hud().view.btns[0].rt, Raid().bar.units.at(1)->GetNode(),
                                   Showing("ButtonSurrender")};
    for (const Handle<Node>& cover : covers) {
        Input::InjectClick(CenterOf(cover), MouseButton::Right);
        FightFor(2);
        // Both kinds of order are ruled out: a goal to walk to, and a building to attack, whose
        // index would be 0 or more.
        EXPECT_FALSE(Hero().zarnHasGoal || Hero().zarnIntentB >= 0) << cover->Name();
    }
}

TEST_F(HeroControl, AClickCountsWhereItFellThoughThePointerHasGoneOn) {
    LandHero();
    ASSERT_FALSE(Hero().zarnManual);
    Input::InjectClick(CenterOf(Hud().view.toggleRt));
    // No frame runs between the click and this move, so both are handled together. Were the click
    // judged by where the pointer ended up, it would fall on the hero and the mode would stay
    // automatic.
    Input::Inject(MouseMoveEvent{.position = HeroOnScreen()});
    FightFor(3);
    EXPECT_TRUE(Hero().zarnManual);
}

// Press and release arrive before the same frame, the release away from the button. The toggle
// must look at both ends, or the hero would change to manual control.
TEST_F(HeroControl, WhoeverDragsOffAControlWithinAFramePressesNothing) {
    LandHero();
    Input::Inject(MouseButtonEvent{.down = true, .position = CenterOf(Hud().view.toggleRt)});
    Input::Inject(MouseButtonEvent{.down = false, .position = HeroOnScreen()});
    FightFor(3);
    EXPECT_FALSE(Hero().zarnManual);
}

// Guard and master are placed in turn before or behind the town hall, and the pick is made at the
// height of their heads. A guard behind the hall gives way to it, but a defending master is picked
// even there.
TEST_F(HeroControl, AMouseMeansTheGuardWhomItSeesAndTheHouseThatHidesOneButNoneHidesAHero) {
    TakeTheField();
    auto& buildings = Raid().Sim()->_buildings;
    const auto first = [&](const auto& isWanted) {
        return static_cast<int>(std::ranges::find_if(buildings, isWanted) - buildings.begin());
    };
    const auto isHero = [](const Sim::Building& each) {
        return each.building.zarnTag == Data::BuildingTag::kDefendingMaster;
    };
    const int hall = first(
        [](const Sim::Building& each) { return each.building.id == Data::BuildingID::townhall; });
    // Masters are told by their tag and guards by their id, so masters are left out here, lest
    // both indexes name the same building.
    const int guard = first([&](const Sim::Building& each) {
        return each.building.id == Data::BuildingID::guard && !isHero(each);
    });
    const int hero = first(isHero);
    // The search returns the size of the list when nothing fits, so all three are checked before
    // they are used as indexes.
    ASSERT_LT(std::max({hall, guard, hero}), Count(buildings));
    LookAt({buildings[hall].building.x, buildings[hall].building.y}, 6);
    const Sim::BattleVector2 middle = buildings[hall].worldCenterPosition;
    // A positive number moves the figure towards lower x and y, in front of the hall, and a
    // negative one behind it. With the middle at {20, 20}, 3 gives {17, 17} and -2 gives {22, 22}.
    const auto pickAtHead = [&](int figure, float ahead) {
        const auto home = std::exchange(buildings[figure].worldCenterPosition,
                                        {middle.x - ahead, middle.y - ahead});
        const Vec2 place = Combat::ToVec(buildings[figure].worldCenterPosition);
        const Handle<Node> body =
            Stage::BuildingNodeAt(figure)->Get<ZARN_GuardSkin>()->ds->GetNode();
        const Vec3 stood = body->Position();
        body->SetPosition(Combat::BattleToWorld(place));
        const Vec2 foot = Combat::BattleToScreen(place);
        const float cell = Distance(foot, Combat::BattleToScreen(place + Vec2(1, 0)));
        const int picked = Combat::ScreenPick(*Raid().Sim(), foot + Vec2(0, 1.5f * cell));
        // Centre and body go back at once, before any frame runs, so the battle never steps with a
        // displaced figure and the next pick starts from the same field.
        buildings[figure].worldCenterPosition = home;
        body->SetPosition(stood);
        return picked;
    };
    EXPECT_EQ(pickAtHead(guard, 3), guard);
    EXPECT_EQ(pickAtHead(guard, -2), hall);
    EXPECT_EQ(pickAtHead(hero, -2), hero);
}

TEST_F(HeroControl, AFallenHeroIsNotToBeSentAnywhere) {
    LandHero();
    // His health is set directly, and the two frames after it let the interface take note of his
    // fall.
    Raid().Sim()->_units.at(Raid().Sim()->ZarnHeroIndex()).health = 0;
    RunFrames(2);
    const auto told = [] { return ToastLine::instance->toastText->Text(); };
    const Vec2 ground = HeroOnScreen();
    ClickAt(ground);
    // No card is selected, so a plain click asks for a troop to be chosen. Only the right click,
    // which is an order to the hero, is answered with word of his wounds.
    EXPECT_EQ(told(), "Chọn lính ở góc dưới, rồi bấm xuống đất để thả quân.");
    Input::InjectClick(ground, MouseButton::Right);
    RunFrames(2);
    EXPECT_EQ(told(), "Nhân vật đã trọng thương");
}

TEST_F(HeroControl, AHeroWhoAwaitsOrdersIsToldOfOnceAndATapThatOrdersHimToo) {
    LandHero();
    FightFor(5);
    for (int slot = 0; slot < Sim::kHeroSlots; ++slot) {
        const bool isCrescent = Combat::SlotOf(Hero(), slot)->skillId == Sim::kCrescentSkill;
        EXPECT_EQ(Raid().Sim()->ZarnAutoFlag(slot), !isCrescent);
    }
    const int crescent = SlotWith(Data::ZarnTarget::LINE);
    // A target for the crescent is at hand, so the zero below means that it is held back and not
    // that there was nothing to strike.
    ASSERT_GE(Raid().Sim()->ZarnPeekTarget(crescent), 0);
    EXPECT_EQ(Raid().Sim()->stats.zarnAutoBySlot.at(crescent), 0) << "not even as he lands";
    EXPECT_EQ(ZARN_Agency::decisions.Sk24AutoOff, 1);
    const auto told = [] { return ToastLine::instance->toastText->Text(); };
    const std::string idle = "Nhân vật đang chờ lệnh. Bấm TỰ ĐIỀU KHIỂN để nhân vật tự đánh.";
    // Waits first for the goal to appear and then for it to go. Waiting only for its absence would
    // succeed at once, before the order had taken effect.
    const auto sendHero = [] {
        Input::InjectClick(HeroOnScreen() + Vec2(-30, 0), MouseButton::Right);
        FightUntil([] { return Hero().zarnHasGoal; });
        FightUntil([] { return !Hero().zarnHasGoal; });
    };
    sendHero();
    EXPECT_NE(told(), idle);
    RunFor(3.2f);
    EXPECT_EQ(told(), idle);
    sendHero();
    // The toast is emptied so that a second telling could be seen. Four seconds of waiting must
    // bring none, although the first came within 3.2.
    Toast("");
    RunFor(4);
    EXPECT_EQ(told(), "");
    Sim::Unit& hero = Raid().Sim()->_units.at(Raid().Sim()->ZarnHeroIndex());
    // A loss of a fifth of his full health, 200 of 1000 for instance, brings the hint back
    // although it has been given already.
    hero.health -= 0.2f * hero.MaxHealth();
    RunFor(0.1f);
    EXPECT_EQ(told(), idle) << "he does not die while he waits";

    Raid().UnitSelected(Data::UnitID::barbarian);
    const int troops = Raid().bar.Selected()->count();
    const auto& buildings = Raid().Sim()->_buildings;
    const auto hall = std::ranges::find(buildings, Data::BuildingID::townhall,
                                        [](const auto& placed) { return placed.building.id; });
    LookAt({hall->building.x, hall->building.y}, 6);
    ClickAt(Combat::BattleToScreen(Combat::ToVec(hall->worldCenterPosition)));
    // A short tap on a building with troops in hand becomes an order to the hero, and the message
    // says so. The count of the card must not drop.
    EXPECT_EQ(Hud().controls.link.message.text, "Quá gần địch: đây là lệnh cho nhân vật.");
    EXPECT_EQ(Raid().bar.Selected()->count(), troops);

    // A held press means the troops, though none can be put down there.
    const Vec2 door = Combat::BattleToScreen(Combat::ToVec(hall->worldCenterPosition));
    Hud().controls.link.Msg("");
    PressMouse(door);
    RunFor(1);
    ReleaseMouse(door);
    RunFor(0.1f);
    EXPECT_EQ(Hud().controls.link.message.text, "");

    Click(Hud().view.toggleRt);
    FightUntil([] { return !Hero().zarnManual; });
    // He is fighting by himself when this tap comes. It puts him under manual control only for a
    // time, which IsBorrowed tells apart from a mode chosen with the button.
    ClickAt(Combat::BattleToScreen(Combat::ToVec(hall->worldCenterPosition)));
    FightUntil([] { return Hero().zarnManual; });
    EXPECT_TRUE(Hud().controls.mode.IsBorrowed(Hero())) << "he fights by himself again later";
}

TEST_F(HeroControl, ATapAfterTheLastTroopIsNoOrderForTheHeroToAttackAWall) {
    LandHero();
    Raid().UnitSelected(Data::UnitID::barbarian);
    // Taking troops from the selected card ends with no selection at all, which is the state the
    // first tap must meet.
    while (Raid().bar.Selected()) {
        Raid().bar.TakeSelected();
    }
    const auto& buildings = Raid().Sim()->_buildings;
    const auto wall = std::ranges::find_if(buildings, &Sim::Building::IsStandingWall);
    ASSERT_NE(wall, buildings.end());
    const auto tapWall = [&] {
        LookAt({wall->building.x, wall->building.y}, 4);
        ClickAt(Combat::BattleToScreen(Combat::ToVec(wall->worldCenterPosition)));
        FightFor(2);
    };
    tapWall();
    EXPECT_FALSE(Hero().zarnManual);
    EXPECT_EQ(ToastLine::instance->toastText->Text(), "Loại quân này đã thả hết.");
    // Right after the last troop a tap is still taken as meant for troops, and only the toast
    // answers. Once this time has passed, the same tap on the same wall is an order to the hero.
    RunFor(2.1f);
    tapWall();
    EXPECT_TRUE(Hero().zarnManual);
}

TEST_F(HeroControl, ThePlatesKeepTheSkinsColoursAndTheModeItsOwn) {
    constexpr Color kAutomatic{0.1f, 0.08f, 0.07f, 0.85f};
    LandHero();
    RunFor(0.6f);  // the skin's next sweep
    RunFrames(2);
    // The skill's plate has the skin's near-white tint, while the plates that show a mode must
    // come through the sweep with their own colours. The toggle is in its automatic colour because
    // LandHero does not touch it.
    const std::pair<const char*, Color> plates[] = {{"Skill1/Bg", kWhite.WithAlpha(0.97f)},
                                                    {"Toggle/Bg", kAutomatic},
                                                    {"AutoBg", {0.2f, 0.4f, 0.28f, 0.95f}}};
    for (const auto& [plate, color] : plates) {
        EXPECT_EQ(Showing(plate)->Get<Image>()->color, color) << plate;
    }
    Photograph("combat_plates");
}

TEST_F(HeroControl, ASkillsEffectWaitsForItsClipAndDiesWithAnInterruptedOne) {
    route = "SECT_02_R1";
    TakeTheField(kOnlyProfiles);
    FightFor(40);
    // Hands the presenter a cast of slot 0 directly, so the phases can follow each other at will
    // without the simulation or the server taking part.
    const auto report = [&](int phase, int reason) {
        Hud().castPresenter.OnCast({.slot = 0,
                                    .phase = phase,
                                    .reason = reason,
                                    .point = Combat::ToVec(Hero().position) + Vec2(2, 0)});
    };
    const SkillRelease& clips = *ZARN_Char3D::Hero()->Layers().skills;
    const int effects = ZARN_Vfx::skillsPlayed;
    report(Sim::CastPhase::kAccepted, 0);
    EXPECT_TRUE(clips.PlaysSkillClip());
    // Acceptance starts the clip at once, but the effect may not be counted yet. It comes some
    // frames later, during the wait below.
    EXPECT_EQ(ZARN_Vfx::skillsPlayed, effects);
    FightUntil([&] { return ZARN_Vfx::skillsPlayed > effects; });
    FightFor(2);
    Photograph("combat_release");
    FightFor(40);

    report(Sim::CastPhase::kAccepted, 0);
    // The interruption comes before the clip has released its effect. After 40 more frames the
    // count is still one above the start, which is the first cast's alone.
    report(Sim::CastPhase::kRefused, Battle::ZARN_REJ_INTERRUPT);
    EXPECT_FALSE(clips.PlaysSkillClip());
    FightFor(40);
    EXPECT_EQ(ZARN_Vfx::skillsPlayed, effects + 1);
}

TEST_F(HeroControl, AnEarlyEffectStartsAheadOfItsClipsRelease) {
    const LogCapture log;
    route = "SECT_07_R1";
    TakeTheField({"-zarnbench", "0"});  // so that it plays its particle file
    FightFor(40);
    const int waits = log.Count("[SK1] SKILL_CB_131");
    const int effects = ZARN_EfkNC::counts.SectSkillPlays;
    Combat::ShowPlainCast({.skill = {.skillId = "SKILL_CB_131", .vfxProfile = "VFX_PALM_FIRE_01"},
                           .figure = Stage::HeroNode()});
    FightUntil([&] { return ZARN_EfkNC::counts.SectSkillPlays > effects; });
    // Checked as soon as the effect is counted, while the clip has yet to reach its release. The
    // count after 40 more frames shows that the release does not play it a second time.
    EXPECT_TRUE(ZARN_Char3D::Hero()->Layers().skills->PrevSkillBeforeRelease());
    FightFor(40);
    EXPECT_EQ(ZARN_EfkNC::counts.SectSkillPlays, effects + 1);
    EXPECT_EQ(log.Count("[SK1] SKILL_CB_131"), waits + 1);
}

TEST_F(HeroControl, FrequentEventsAreThinnedOutAndAFixedSkillShowsOneNumber) {
    TakeTheField({"-zarn3dskill", "1"});
    const auto shown = [](std::string_view text) {
        return std::ranges::count_if(FindAll<ZARN_FloatText>(), [&](const auto& word) {
            return word->Text()->Text().find(text) != std::string::npos;
        });
    };
    const auto raise = [](int kind, float value) {
        Hud().eventPresenter.OnEvent({kind, Raid().Sim()->ZarnHeroIndex(), value});
    };
    // The simulation tells of a heal twice: by the unit, and as an event.
    Sim::Unit& hero = Raid().Sim()->_units.at(Raid().Sim()->ZarnHeroIndex());
    // The health is lowered first so that there are 11 points to give back.
    hero.health -= 11;
    hero.Heal(11);
    raise(Sim::HeroEvent::kAuraRegen, 11);
    raise(Sim::HeroEvent::kCharge, 0);
    FightFor(8);
    // This charge comes only 8 frames after the first and must show no second word. The backstab
    // is of another kind and is shown although it follows at once.
    raise(Sim::HeroEvent::kCharge, 0);
    raise(Sim::HeroEvent::kBackstab, 0);
    EXPECT_EQ(shown("+11"), 1);
    EXPECT_EQ(shown("XUNG PHONG"), 1);
    EXPECT_EQ(shown("ÁM SÁT"), 1);

    FightFor(40);
    // The damage is added before the cast is reported as resolved, so the presenter finds it
    // there. The reason of 3 is what appears as ×3.
    Raid().Sim()->stats.zarnHeroSkillDamage += 90;
    Hud().castPresenter.OnCast({.slot = 0, .phase = Sim::CastPhase::kResolved, .reason = 3});
    EXPECT_EQ(shown("×3"), 1);
}

TEST_F(HeroControl, TheSkinNeverFlashesThroughTheModeButton) {
    constexpr Color kManual{0.22f, 0.36f, 0.55f, 0.92f};
    TakeTheField();
    RunFor(0.6f);  // the skin's next sweep
    const auto plate = Hud().view.toggleRt->GetNode()->Find<Image>("Bg");
    for (int step = 0; step < 25; ++step) {
        FightFor(1);
        // The colour is checked after every single frame, as a plate that was repainted and then
        // put right would pass a check made only at the end.
        ASSERT_EQ(plate->color, kManual);
    }
}

TEST_F(HeroControl, ALateALostAndARefusingVerdictNeverFireACastTwice) {
    TakeTheField();
    Combat::CastChannel& casts = Hud().controls.casts;
    std::vector<Answers::CommandAck> withheld;
    const Subscriber postman;
    // The interface no longer hears the verdicts itself. They gather in withheld, and the test
    // passes one on with OnServerAck when it wants it to arrive.
    Answers::commandAcknowledged.Disconnect(&Hud());
    Answers::commandAcknowledged.Connect(&postman,
                                         [&](const auto& ack) { withheld.push_back(ack); });
    const auto castAndWithhold = [&](int slot) {
        FightUntil([&] { return ZARN_CombatHud::TestState(slot) == BtnState::READY; });
        withheld.clear();
        Input::InjectKeyStroke(Key::Digit1 + slot);
        FightFor(3);
        Await([&] { return !withheld.empty(); });
        EXPECT_EQ(ZARN_CombatHud::TestState(slot), BtnState::DISABLED);
    };
    const int shown = Hud().castPresenter.castsShown;

    const int late = SlotWith(Data::ZarnTarget::CIRCLE);
    castAndWithhold(late);
    // A second press while the verdict is out must add nothing: castsSent stays at 1, and no cast
    // is shown until the verdict is handed over.
    Input::InjectKeyStroke(Key::Digit1 + late);
    FightFor(6);
    EXPECT_EQ(Hud().castPresenter.castsShown, shown);
    casts.OnServerAck(withheld.at(0));
    FightFor(30);
    EXPECT_EQ(casts.counters.castsSent, 1);
    EXPECT_EQ(Hud().castPresenter.castsShown, shown + 1);

    // The first verdict is lost, so the button comes free while the server's cooldown runs.
    const int lost = SlotWith(Data::ZarnTarget::LINE);
    castAndWithhold(lost);
    // This call first waits until the button is ready again, and then empties withheld. The
    // verdict at position 0 is therefore the one on the second command, which the server refuses.
    castAndWithhold(lost);
    EXPECT_TRUE(ShowsText("Máy chủ chưa trả lời."));
    casts.OnServerAck(withheld.at(0));
    FightFor(2);
    EXPECT_TRUE(ShowsText("Máy chủ từ chối: Chưa hồi chiêu xong"));
    EXPECT_EQ(ZARN_CombatHud::TestState(lost), BtnState::COOLDOWN);
    EXPECT_EQ(Hud().castPresenter.castsShown, shown + 1);
}

// While a verdict is out the battle does not step. An order given in that pause has to be kept and
// carried out once the verdict is in, which is tried with an attack by the hero and with the last
// troop.
TEST_F(HeroControl, WhatIsOrderedWhileTheFieldWaitsForAVerdictIsCarriedOut) {
    TakeTheField();
    Battle& sim = *Raid().Sim();
    Combat::CastChannel& casts = Hud().controls.casts;
    std::optional<Answers::CommandAck> withheld;
    const Subscriber postman;
    Answers::commandAcknowledged.Disconnect(&Hud());
    Answers::commandAcknowledged.Connect(&postman, [&](const auto& ack) { withheld = ack; });
    const auto orderAfterCast = [&](int slot, const std::function<void()>& order) {
        FightUntil([&] { return ZARN_CombatHud::TestState(slot) == BtnState::READY; });
        withheld.reset();
        Input::InjectKeyStroke(Key::Digit1 + slot);
        // The order must fall into the pause, so the frame number is taken only once the slot is
        // pending. It has to be unchanged when the verdict has come.
        FightUntil([&] { return casts.SlotPending(slot); });
        const int frame = sim.frameCount;
        order();
        FightFor(2);
        Await([&] { return withheld.has_value(); });
        EXPECT_EQ(sim.frameCount, frame) << "it waits";
        casts.OnServerAck(*withheld);
    };

    // He first has to walk there.
    const auto wall = std::ranges::min_element(sim._buildings, {}, [](const auto& building) {
        return building.IsStandingWall() ? building.worldCenterPosition.DistanceTo(Hero().position)
                                         : std::numeric_limits<float>::max();
    });
    const int index = static_cast<int>(wall - sim._buildings.begin());
    orderAfterCast(SlotWith(Data::ZarnTarget::CIRCLE), [&] { ZARN_Agency::Attack(index, 0); });
    FightUntil([&] { return Hero().zarnIntentB == index; });

    Raid().UnitSelected(Data::UnitID::barbarian);
    for (const Handle<UI_BattleUnit>& card : Raid().bar.units) {
        // Every card is emptied except for one barbarian, so the troop put down during the pause
        // is the last there is.
        while (card->count() > (card->id == Data::UnitID::barbarian ? 1 : 0)) {
            card->Get();
        }
    }
    orderAfterCast(SlotWith(Data::ZarnTarget::LINE), [&] {
        Raid().PlaceUnit(kLanding.x, kLanding.y);
        // The hero falls in the same pause. If the waiting barbarian were forgotten, nobody would
        // be left alive on the field, and the checks below would fail.
        sim._units.at(sim.ZarnHeroIndex()).health = 0;
    });
    FightFor(3);
    EXPECT_TRUE(Raid().IsRunning() && sim.IsAliveUnitsOnGrid());
}

TEST_F(HeroControl, AFallenHeroLiesOnTheFieldAndThenIsGone) {
    route = "SECT_03_R1";
    TakeTheField();
    View().ZarnSetZoom(4);
    // The place is noted while he still stands, so the view and the crop keep to the same spot
    // after his figure has gone.
    const Vec3 place = ZARN_Char3D::Hero()->Rig().Position();
    std::vector<Bitmap> frames;
    const auto watch = [&](float seconds) {
        View()._root->SetPosition(place);
        RunFor(seconds);
        const Int2 feet(Camera::Main()->WorldToScreen(place));
        // The crop is placed around his feet: with them at {400, 300} it starts at {240, 210} and
        // measures 320 each way.
        frames.push_back(Draw().Cropped({feet.x - 160, feet.y - 90, 320, 320}));
    };
    watch(0.1f);

    Battle& battle = *Stage::RunningBattle();
    battle._units.at(battle.ZarnHeroIndex()).TakeDamage(1e9f);
    FightUntil([] { return bool(FindFirst<HeroCorpse>()); });
    for (const float seconds : {0.3f, 0.3f, 0.8f}) {
        watch(seconds);
    }
    KeepPicture(Strip(frames, 4), "hero_death_in_raid");
    EXPECT_TRUE(RunUntil([] { return !FindFirst<HeroCorpse>(); }, 4));
}

}  // namespace
}  // namespace Orvessa::Keepwright
