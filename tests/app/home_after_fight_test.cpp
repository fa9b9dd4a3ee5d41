// What is still seen of a fight once the player is at home.
#include <set>

#include "base/camera/camera_controller.hpp"
#include "effects/flat/fx_pool.hpp"
#include "effects/numbers/float_text.hpp"
#include "effects/playback/pool.hpp"
#include "effects/weight/hit_stop.hpp"
#include "engine/render/renderer.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "tests/support/app/town_game_test.hpp"
#include "tests/support/sim/raid.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

// Signs in and notes what is drawn before there has been any fight. The tests compare with that
// set afterwards, so they must not change the town themselves.
class HomeAfterAFight : public Testing::TownGameTest {
protected:
    HomeAfterAFight() {
        SignIn({.seeds = {"sect"}, .login = "hero_99"});
        atHome = Drawn();
    }

    /// The roots of all that is drawn, but for the pools and batches that stay.
    static std::set<std::string> Drawn() {
        std::set<std::string> names;
        for (const Handle<Node>& root : Node::Roots()) {
            // Takes the active roots with a renderer anywhere in their tree. Names go into a set,
            // so two roots of the same name count as one.
            if (root->ActiveSelf() && !root->IsKeptAcrossScenes() && root->GetInTree<Renderer>()) {
                names.insert(root->Name());
            }
        }
        return names;
    }

    // The counters are needed beside the names: Drawn() passes over the roots that are kept across
    // scenes, so an effect still running in a pool would not show up there.
    void ExpectNothingOfTheFight() const {
        EXPECT_EQ(Drawn(), atHome);
        EXPECT_EQ(ZARN_VfxPool::ActiveCount(), 0);
        EXPECT_EQ(ZARN_FxPool::Total(), 0);
        EXPECT_EQ(ZARN_FloatText::Live, 0);
    }

    std::set<std::string> atHome;
};

TEST_F(HomeAfterAFight, ShowsNothingOfAReplayWheneverThatIsLeft) {
    // Leaves the replay at three different points. The rounds share one game, so anything left
    // behind by the first would still be there in the next.
    for (const int steps : {420, 1100, 1900}) {
        SCOPED_TRACE(steps);
        Receive(RequestsID::BATTLEREPORT, 1, Samples::Raid(/*seed=*/1), Data::Player{.name = "x"});
        RunFrames(2);
        Press("PanelReport/ButtonPlay");
        FightFor(steps);
        // Proves that the fight was on the screen at all, without which the check after leaving
        // would say nothing.
        EXPECT_NE(Drawn(), atHome);
        Press("ButtonBack");
        RunFrames(1);
        ExpectNothingOfTheFight();
    }
}

TEST_F(HomeAfterAFight, StandsThereAtOnceWhenARoomIsLeft) {
    const std::size_t houses = ZARN_W3DCity::Sites().size();
    ZARN_MpLab::Enter(/*bot=*/false, /*world=*/true);
    ZARN_MpLab& lab = *ZARN_MpLab::I;
    PlayUntil([&] { return ZARN_MpLab::ArenaReady() && lab.entities.ents.size() == 2; });
    // The arena has taken the city's place by now, so the equal count at the end means that the
    // city has been put back.
    EXPECT_NE(ZARN_W3DCity::Sites().size(), houses);
    // A hold of 5 far outlasts the 0.4 seconds played below, so a weight of 0 at the end comes
    // from leaving the room and not from the punch running out.
    ZARN_CinePunch::Punch({.focus = Vec3(100), .hold = 5});
    for (const auto& [number, entity] : lab.entities.ents) {
        // Both entities are reported dead to each layer directly, so that the effects of a death
        // are under way when the room is left.
        const RoomEvent death{.kind = MpCodes::EV_DEATH,
                              .target = static_cast<std::uint8_t>(number)};
        lab.EachLayer([&](MpLayer& layer) { layer.Happened(death, /*serverMs=*/0); });
    }
    RunFor(0.4f);

    ZARN_MpLab::Exit();
    // The lab is still used after Exit(), before any frame has run. The HUD has to say by then
    // that the player is on his way home.
    lab.EachLayer([](MpLayer& layer) { layer.RefreshHud(); });
    EXPECT_EQ(lab.Find<MpHud>()->objT->Text(), "ĐANG VỀ LÀNG…");
    RunFrames(2);
    ExpectNothingOfTheFight();
    EXPECT_EQ(ZARN_W3DCity::Sites().size(), houses);
    EXPECT_EQ(ZARN_CinePunch::Weight().weight, 0);
    const CameraController& view = *CameraController::instanse;
    // The camera must stand over its root again, to within 0.01 in x and y; the third coordinate
    // is left out.
    EXPECT_LT(Distance(Vec2(view._camera->GetNode()->Position()), Vec2(view._root->Position())),
              0.01f);
}

}  // namespace
}  // namespace Orvessa::Keepwright
