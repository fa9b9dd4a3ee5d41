// Taps on the war's map, the general's way over it, and the score above it.
#include "realtime/war/command/general.hpp"
#include "realtime/war/command/map_gestures.hpp"
#include "realtime/war/hud/war_top_bar.hpp"
#include "session/input_lock.hpp"
#include "tests/realtime/war/command/command_test.hpp"

namespace Orvessa::Keepwright {
namespace {

TEST(WarMapTap, TheNearestThingDecides) {
    // The general will stand at 10, squad 1 at 12.2 and squad 2 at 80, all on one line, so the x
    // of a tap alone sets the distances.
    const WarSquads squads{.kvSqMine = {{.sid = 1, .at = {12.2f, 0}}, {.sid = 2, .at = {80, 0}}}};
    WarArmies armies;
    armies.AddArmy(WarRole::Foot).sids = {1};
    armies.AddArmy(WarRole::Foot).sids = {2};
    const std::vector<WarTapGround::Building> village = {{.at = {50, 0}, .dead = true},
                                                         {.at = {53, 0}}};
    // What lies under the finger comes before what is merely near, and another army's squad comes
    // before the general. Without a hit, a selected army or general is sent. With nothing
    // selected, nearness decides: at 8 the general is 2 away and the squad 4.2, so he is chosen,
    // but at 11 his lead of 1 against 1.2 is too small and the army is. A squad is near at 4.8 but
    // not at 5.8, a building at 3 but not at 5.
    const struct {
        float x;
        bool generalSelected;
        bool armySelected;
        WarTap::Meaning meaning;
        int onSquad = 0;
        bool onGeneral = false;
    } cases[] = {
        {10, false, true, WarTap::SelectGeneral, 0, true},
        {10, false, true, WarTap::SendArmies},
        {8, false, false, WarTap::SelectGeneral},
        {8, true, false, WarTap::SendGeneral},
        {11, false, false, WarTap::SelectArmy},
        {14, true, false, WarTap::SelectArmy, 1},
        {14, true, false, WarTap::SendGeneral},
        {17, false, false, WarTap::SelectArmy},
        {18, false, false, WarTap::CloseShop},
        {50, false, false, WarTap::OpenShop},
        {48, false, false, WarTap::CloseShop},
        {14, false, true, WarTap::SendArmies, 1},
        {81, false, true, WarTap::SelectArmy, 2, true},
        {81, false, true, WarTap::SendArmies},
    };
    for (const auto& c : cases) {
        // Id 0 belongs to no army, so this clears the selection left by the case before.
        armies.SelectOnly(c.armySelected ? armies.kvArmies[0].id : 0);
        const WarTap tap = KvOnTap({c.x, 0}, armies, squads,
                                   {.general = {10, 0},
                                    .kvHeroSel = c.generalSelected,
                                    .onGeneral = c.onGeneral,
                                    .onSquad = c.onSquad,
                                    .buildings = village});
        EXPECT_EQ(tap.meaning, c.meaning) << c.x;
        EXPECT_EQ(tap.army,
                  tap.meaning == WarTap::SelectArmy ? armies.kvArmies[c.x > 80 ? 1 : 0].id : 0);
        // The index is into the village as given, dead buildings included. The dead one at 50 lies
        // right under the tap, and the living one 3 away is opened.
        EXPECT_EQ(tap.building, tap.meaning == WarTap::OpenShop ? 1 : 0) << "the other is dead";
    }
    armies.SelectAll(false);
    // A building that was hit is passed on as it is, though the one at index 1 stands exactly at
    // the tapped point.
    EXPECT_EQ(KvOnTap({53, 0}, armies, squads, {.buildings = village, .onBuilding = 7}).building, 7)
        << "which hides another";
    EXPECT_EQ(KvOnTap({14, 0}, armies, squads, {.onSquad = 1, .onName = 7}).meaning,
              WarTap::OpenShop)
        << "soldiers stand behind the name";
    armies.SelectAll(true);
    // In the table the same tap sends the army, as it is the only one selected. With two selected,
    // it narrows the selection to the one tapped.
    EXPECT_EQ(KvOnTap({14, 0}, armies, squads, {.onSquad = 1}).meaning, WarTap::SelectArmy)
        << "one of several that are selected";
}

TEST(WarViewPointTest, TheGroundStaysUnderTheFinger) {
    using enum WarViewPoint::Release;
    WarViewPoint view;
    view.KvView = Vec3(50, 0, 50);
    const auto dragTo = [&](float x, float y) {
        // A camera above the view, at 10 pixels a metre.
        const auto viewWith = [](Vec3 place, Vec2 screen) {
            // Gives the view that puts the place under that point of the screen: the further right
            // the finger, the further left the view.
            return std::optional(place - Vec3(screen.x, 0, screen.y) / 10.0f);
        };
        view.Drag({x, y}, 96, {100, 100}, viewWith);
        return MpPoint{view.KvView->x, view.KvView->z};
    };
    // The place held is the one under the finger at the press, and each drag is worked out from
    // it, not from the drag before. Steps therefore can't add up to an error.
    view.Press({0, 0}, 1.0f, view.KvView);
    EXPECT_EQ(dragTo(12, 0), (MpPoint{50, 50})) << "a finger trembles";
    EXPECT_EQ(dragTo(100, 0), (MpPoint{40, 50}));
    // Once a drag has begun, the 12 pixels that were too few at first no longer matter: 5 pixels
    // move the view by half a metre.
    EXPECT_EQ(dragTo(5, 0), (MpPoint{49.5f, 50}));
    // 900 pixels are 90 metres, which would lead to -40 and 140; each axis is held within the 100
    // metres of the map on its own.
    EXPECT_EQ(dragTo(900, -900), (MpPoint{0, 100}));
    // Lifted after 0.1 seconds, but a press that has dragged is never a tap.
    EXPECT_EQ(view.Lift(1.1f, true), Nothing);

    view.Press({0, 0}, 2.0f, Vec3(0.0f));
    EXPECT_EQ(view.Lift(2.4f, true), Tap);
    view.Press({0, 0}, 3.0f, Vec3(0.0f));
    // Half a second makes a long press, 0.4 is still a tap.
    EXPECT_EQ(view.Lift(3.5f, true), LongPress);
    view.Press({0, 0}, 3.0f, Vec3(0.0f));
    EXPECT_EQ(view.Lift(3.5f, false), Tap) << "nobody to send";
    view.Press({0, 0}, 4.0f, std::nullopt);
    // The view is still where the long drag above left it.
    EXPECT_EQ(dragTo(100, 0), (MpPoint{0, 100})) << "the press is a control's";
    EXPECT_EQ(view.Lift(4.1f, true), Nothing);
}

TEST(WarViewPointTest, ZoomsWithinItsLimits) {
    WarViewPoint view;
    view.Press({0, 0}, 1.0f, Vec3(0.0f));
    // The first call of a pinch only notes the distance between the fingers and leaves the zoom
    // alone.
    EXPECT_EQ(view.Pinch(8, 200), 8);
    // Fingers at half the distance double the zoom: 8 x 200 / 100 = 16. The next step would give
    // 32 and stops at the maximum.
    EXPECT_EQ(view.Pinch(8, 100), 16);
    EXPECT_EQ(view.Pinch(16, 50), WarViewPoint::KV_ZOOM_MAX);
    // The press before the pinch must not count as a tap when the fingers lift.
    EXPECT_EQ(view.Lift(1.1f, true), WarViewPoint::Release::Nothing);
    view.EndPinch();
    // Without EndPinch the 400 would be measured against the old distance and change the zoom at
    // once.
    EXPECT_EQ(view.Pinch(8, 400), 8) << "a new pinch";
    // One step takes off 12 percent. From 2.5 that would be 2.2, so the lower limit of 2.4 holds.
    EXPECT_FLOAT_EQ(WarViewPoint::Wheel(10, 1), 8.8f);
    EXPECT_FLOAT_EQ(WarViewPoint::Wheel(2.5f, 1), 2.4f);
}

TEST(WarGeneralTest, WalksHisWayUnlessThePlayerSteersHim) {
    WarGeneral general;
    general.kvHeroWay = {{10, 0}, {10, 10}};
    const MpPoint up{0, 1};
    EXPECT_EQ(general.KvHeroSteer({.at = {0, 0}}).joy, (MpPoint{1, 0}));
    const auto fighting = general.KvHeroSteer({.at = {0, 0}, .fights = true});
    // In a fight he stands still, but mvHas stays true because he still has a way to go.
    EXPECT_EQ(fighting.joy, MpPoint());
    EXPECT_TRUE(fighting.mvHas);
    // A point on the way is passed from 2 metres off, which lets him turn without stopping. The
    // last one is not reached at 1 metre, only at 0.5, and then becomes his post.
    EXPECT_EQ(general.KvHeroSteer({.at = {10, -2}}).joy, up) << "near enough to the first point";
    EXPECT_TRUE(general.KvHeroSteer({.at = {10, 9}}).mvHas) << "but not to the last";
    EXPECT_EQ(general.post, std::nullopt) << "he is not there yet";
    EXPECT_FALSE(general.KvHeroSteer({.at = {10, 9.5f}}).mvHas);
    EXPECT_EQ(general.post, (MpPoint{10, 10}));

    general.kvHeroWay = {{5, 5}};
    const auto steered = general.KvHeroSteer({.joy = up});
    EXPECT_EQ(steered.joy, up);
    EXPECT_TRUE(steered.mvHas) << "the way waits";
    // Steering by hand gives up the post he held, while the way is kept for when the stick is let
    // go.
    EXPECT_EQ(general.post, std::nullopt);
    EXPECT_GT(general.KvHeroSteer({}).joy.x, 0.5f);
    EXPECT_FALSE(general.KvHeroSteer({.joy = up, .alive = false}).mvHas);
    // Death ends the way, so he does not set off on an old order when he is back.
    EXPECT_TRUE(general.kvHeroWay.empty());
}

TEST(WarGeneralTest, FindsHisWayAnewWhereAFightHasLedHim) {
    // 100 metres in cells of 2 need 51 heights along each side, one more than there are cells.
    const WarMap map{.SizeX = 100, .SizeZ = 100, .Cell = 2, .H = WarGrid<float>(51, 51)};
    WarGeneral general;
    general.kvHeroWay = {{30, 30}, {30, 40}};
    general.KvHeroSteer({.at = {30, 20}, .fights = true, .map = &map});
    // He comes out of the fight 8 metres beyond the first point. The old way would send him back
    // to it; the new one leads straight to the end.
    general.KvHeroSteer({.at = {30, 38}, .map = &map});
    EXPECT_EQ(general.kvHeroWay, std::vector<MpPoint>({{30, 40}}));
}

TEST(WarGeneralTest, TurnsOnWhoeverHurtsHimButOnHisWayOnlyOnceForEachOrder) {
    const std::map<int, BfB> noStructures;
    const WarSurroundings field{.size = {100, 80}, .structures = noStructures};
    WarGeneral general;
    EXPECT_TRUE(general.KvCounter(10));
    EXPECT_FALSE(general.KvCounter(12)) << "he is angry already";
    EXPECT_TRUE(general.IsAngry(15.9f)) << "and stays so";
    // The second round shows that a new order gives him back his one answer.
    for (const float now : {20.0f, 40.0f}) {
        general.KvHeroCommand({}, {60, 40}, field, {});
        EXPECT_FALSE(general.IsAngry(now)) << "he obeys at once";
        EXPECT_TRUE(general.KvCounter(now));
        EXPECT_FALSE(general.KvCounter(now + 3));
        // On his way the anger is over within 4 seconds, while above, with nowhere to go, it
        // lasted at least 5.9.
        EXPECT_FALSE(general.IsAngry(now + 4));
        // He is calm again by now, so it is the order's one answer, already used, that holds him
        // back.
        EXPECT_FALSE(general.KvCounter(now + 5));
        // Turning on somebody does not cost him his way.
        EXPECT_EQ(general.kvHeroWay, std::vector<MpPoint>({{60, 40}}));
    }
}

class WarGeneralOrders : public WarCommandTest {};

TEST_F(WarGeneralOrders, GoToTheEnemyUnderTheTap) {
    const WarSquads squads{.kvSq = {{.at = {50, 0}, .team = 1}}};
    const std::map<int, BfB> noStructures;
    const WarSurroundings field{.size = {100, 80}, .structures = noStructures};
    WarGeneral general;
    // True when the order is an attack. The tap is 3 metres from the enemy, and the way ends at
    // the enemy, not at the tap.
    EXPECT_TRUE(general.KvHeroCommand({}, {53, 0}, field, squads));
    EXPECT_EQ(general.kvHeroWay, std::vector<MpPoint>({{50, 0}}));
    EXPECT_FALSE(general.KvHeroCommand({}, {60, 40}, field, squads));
    EXPECT_EQ(general.kvHeroWay, std::vector<MpPoint>({{60, 40}}));
    general.KvHeroCommand({}, {60, 300}, field, squads);
    // The point is held 2 metres inside the edge at 80.
    EXPECT_EQ(general.kvHeroWay, std::vector<MpPoint>({{60, 78}})) << "the map ends there";
}

TEST_F(WarGeneralOrders, FollowACart) {
    const std::map<int, BfB> noStructures;
    const std::vector<WarCart> carts = {{.at = {50, 0}, .team = 1}};
    const std::vector<WarCart> later = {{.at = {50, 30}, .team = 1}};
    WarGeneral general;
    general.KvHeroCommand({}, {53, 0},
                          {.size = {100, 80}, .structures = noStructures, .carts = carts}, {});
    general.KvHeroSteer({.kvCarts = later});
    // The end of his way moves along with the cart he was sent to.
    EXPECT_EQ(general.kvHeroWay, std::vector<MpPoint>({{50, 30}}));
    // One call without carts ends the following for good. He keeps the last place known, and a
    // cart that appears later does not draw him.
    general.KvHeroSteer({});
    general.KvHeroSteer({.kvCarts = carts});
    EXPECT_EQ(general.kvHeroWay, std::vector<MpPoint>({{50, 30}})) << "that is another";
}

TEST_F(WarGeneralOrders, AreNeverGivenToHimAndToAnArmy) {
    WarArmies armies;
    const int army = armies.AddArmy(WarRole::Foot).id;
    armies.SelectAll(true);
    WarGeneral general;
    general.KvSelectHero(true, armies);
    general.YieldTo(armies);
    // The last choice wins: he was selected after the armies, so they give way.
    EXPECT_TRUE(general.kvHeroSel);
    EXPECT_EQ(armies.KvSelCount(), 0);
    armies.SelectOnly(army);
    // SelectOnly acts on the armies alone, so this call has to follow it before he is let go.
    general.YieldTo(armies);
    EXPECT_FALSE(general.kvHeroSel);
}

class WarScoreTest : public WarCommandTest {};

TEST_F(WarScoreTest, CountsVillagesAndWhatIsDestroyed) {
    const auto hall = [](int team, bool dead = false) {
        BfB structure;
        structure.kind = BfCodes::BB_HALL;
        structure.team = static_cast<std::uint8_t>(team);
        structure.dead = dead;
        // A dead hall keeps its full hit points here, so only the dead flag can make it count as
        // destroyed.
        structure.hp = structure.maxHp = 100;
        return structure;
    };
    BfMatch match;
    match.state.bfS0 = 75;
    match.state.bfS1 = 4;
    match.bfB = {{1, hall(0)}, {2, hall(1, true)}, {3, hall(1)}};
    const WarScore score = KvScoreOf(match, 0);
    // The same match from the other side swaps the two halves of the score.
    EXPECT_EQ(KvScoreOf(match, 1).own, score.enemy);
    EXPECT_EQ(KvTopText(score, WarPurse{.gold = 1200, .silver = 3, .elixir = 40}),
              "Vàng 1.200   Bạc 3   Lương 40      <color=#7FD0FF>Phe ta 1/1 làng</color>   ·   "
              "<color=#FF8A70>Phe địch 1/2 làng</color>      <color=#8CFF8C>Phá địch 75% · Bị phá "
              "4%</color>");

    // Changes how every later score is read, so it has to come after the checks that use the
    // points. From here the share comes from the halls: one of the enemy's two is dead, which
    // makes 50, and none of ours.
    OrderLock::NoteState(/*namesOrder=*/false);  // whose points may be something else
    const WarScore byHalls = KvScoreOf(match, 0);
    EXPECT_EQ(std::pair(byHalls.enemy.destroyed, byHalls.own.destroyed), std::pair(50, 0));
}

}  // namespace
}  // namespace Orvessa::Keepwright
