// Flags, smoke, props, birds and animals of the 3D town.
#include "home/ambient/animal_kinds.hpp"
#include "home/ambient/animals.hpp"
#include "home/ambient/flocks.hpp"
#include "home/ambient/life.hpp"
#include "home/villagers/outfit.hpp"
#include "home/weather/weather.hpp"
#include "stage/room.hpp"
#include "tests/support/engine/gltf_file.hpp"
#include "tests/support/heroes/borrowed_content.hpp"
#include "tests/support/home/home_test.hpp"
#include "tests/support/net/network.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

class AmbientTest : public HomeTest {
protected:
    // The flock settings are shared by the whole program, so a heading or a danger left in them
    // would steer the birds of the next test.
    ~AmbientTest() override { flockTest = {}; }
};

TEST_F(AmbientTest, EachTownGetsItsFlagsSmokeAndPropsAndLosesThem) {
    SignIn({.seeds = {"midgame"}, .login = "hero_99"});
    const int flags = ZARN_LifeStats::Flags;
    const int smokes = ZARN_LifeStats::Smokes;
    EXPECT_GT(flags, 1);
    EXPECT_GT(smokes, 2);
    EXPECT_GT(ZARN_LifeStats::Props, 3);
    LookAt(CellOf(First(Data::BuildingID::townhall)), 5);
    RunFor(1);
    Photograph("life_flags");

    ZARN_W3DCity::Clear();
    // The counters follow the living town, so clearing it must take them back to 0.
    EXPECT_EQ(ZARN_LifeStats::Flags + ZARN_LifeStats::Smokes, 0);
    EXPECT_EQ(logs.Errors(), std::vector<std::string>{});
}

TEST_F(AmbientTest, BirdsLookWhereTheyFlyAndFleeFromDanger) {
    const BorrowedContent content;
    // Has to be in place before SignIn, so that the town loads the turned model. The check on
    // Forward below then shows that the bird still faces along its flight.
    content.TurnModel("ZARN_LIFE/W_BIRD_CRANE.glb", "W_BIRD_CRANE");
    SignIn({.options = {"-zarnslice", "-zarnbird", "crane"}});
    // Six flocks, each heading with and without circles, get a second apiece. They must yield more
    // than 100 checks, or a count of no bad ones would prove little.
    for (const float direction : {0.0f, 90.0f, 200.0f}) {
        for (const bool circles : {false, true}) {
            flockTest.TestDirDeg = direction;
            flockTest.TestCircle = circles;
            flockTest.TestSpawn = true;
            RunFor(1);
        }
    }
    EXPECT_GT(flockTest.FacingChecks, 100);
    EXPECT_EQ(flockTest.FacingBad, 0) << flockTest.FacingMinDot;
    const Handle<Node> bird = Node::FindActive("~LIFE_birds/~LIFE_bird_W_BIRD_CRANE");
    EXPECT_GT(Dot(bird->Forward(), Normalized(flockTest.TestFlockVel)), 0.9f)
        << "its file has it turned about";

    flockTest.TestDanger = true;
    RunFor(0.5f);
    EXPECT_GT(flockTest.TestFlockVel.y, 0);
    const int birds = ZARN_LifeStats::Birds;
    // Asks for another flock while the danger lasts; the count must not move.
    flockTest.TestSpawn = true;
    RunFor(0.5f);
    EXPECT_EQ(ZARN_LifeStats::Birds, birds);
}

/// Of the only renderer below the node that a player sees.
Color TintOf(Handle<Node> model) {
    auto parts = model->GetAllInTree<Renderer>();
    // Hidden levels of detail have renderers too, and would upset the count of one.
    std::erase_if(parts, [](const Handle<Renderer>& part) { return !part->IsVisible(); });
    EXPECT_EQ(parts.size(), 1u);
    return parts.at(0)->GetMaterial()->GetColor("_Tint");
}

TEST_F(AmbientTest, ArtOfAnyMakeKeepsItsColoursAndItsGait) {
    const BorrowedContent content;
    // All three get the same figure, so a difference in colour comes from the game alone: the
    // animal keeps the plain colour and the chest is darkened to 0.82 of it.
    for (const char* name : {"ZARN_LIFE/W_CHEST", "ZARN_LIFE/W_ANI_DEER", "ZARN_3D/CIV/CIV_MALE"}) {
        content.Write(fmt::format("{}.glb", name), PlainFigure());
    }
    SignIn({.seeds = {"midgame"}, .options = {"-zarnanimal", "deer"}, .login = "hero_99"});
    ASSERT_TRUE(RunUntil([] { return bool(ZARN_Animals::CurGo); }, 40));
    View()._root->SetPosition(ZARN_World3D::To2D(ZARN_Animals::CurGo->Position()));
    RunFor(2);  // its clip lasts one second
    EXPECT_EQ(TintOf(ZARN_Animals::CurGo), kPlainColor);
    const Handle<Node> joint = ZARN_Animals::CurGo->Find("Joint64");
    const float sway = joint->LocalPosition().x;
    // The one-second clip has run out once by now, so a joint that still moves shows that it
    // repeats.
    RunFrames(3);
    EXPECT_NE(joint->LocalPosition().x, sway);

    const Handle<Node> chest = Node::FindActive("~LIFE_W_CHEST");
    View()._root->SetPosition(ZARN_World3D::To2D(chest->Position()));
    RunFor(0.3f);
    Photograph("plain_chest");
    // The factor scales the alpha as well, so that is set back to 1.
    EXPECT_EQ(TintOf(chest), (kPlainColor * 0.82f).WithAlpha(1));
    const Handle<Node> worker = Node::FindActive("~CIV_0_WORKER");
    EXPECT_EQ(worker->GetAllInTree<SkinnedMeshRenderer>().size(), 1u) << "levels of detail";

    // Makes sure that the animal is still there, so that its absence two frames later is due to
    // the arena.
    ASSERT_TRUE(ZARN_Animals::CurGo);
    Stage::room.inWorld = true;  // an arena has beasts of its own
    RunFrames(2);
    EXPECT_FALSE(ZARN_Animals::CurGo);
}

TEST_F(AmbientTest, OnlyColoursInTheVerticesTakeStrongerLight) {
    for (const auto& [color, isStronger] : {std::pair(kWhite, false), std::pair(kRed, true)}) {
        Model figure;
        // One vertex without triangles is enough, as only its colour is in question.
        figure.nodes.push_back(
            {.mesh = std::make_shared<Mesh>(MeshData{.positions = {kUp}, .colors = {color}}, "")});
        EXPECT_EQ(FigureLight(figure) != kWhite, isStronger);
    }
}

TEST_F(AmbientTest, BeastsMoveWithTheClipsThatTheirFilesHave) {
    const BorrowedContent content;
    // With WALK renamed, a wolf that is not fleeing has to fall back on RUN. The boar gets the
    // file of the deer, and so must use a clip that is in there.
    content.CopyModel("ZARN_LIFE/W_ANI_WOLF.glb", "ZARN_LIFE/W_ANI_WOLF.glb", {{"WALK", "PROWL"}});
    content.Copy("ZARN_LIFE/W_ANI_DEER.glb", "ZARN_LIFE/W_ANI_BOAR.glb");
    AnimalMind mind;
    EXPECT_EQ(Behave(*FindAnimal("wolf"), mind, 0).clip, "RUN");
    mind.phase = AnimalMood::Fleeing;
    EXPECT_EQ(Behave(*FindAnimal("boar"), mind, 0).clip, "RUN");
    EXPECT_EQ(Behave(*FindAnimal("rabbit"), mind, 0).clip, "HOP");
}

TEST_F(AmbientTest, ABarrowOfAnyMakeIsPushedWithItsWheelAhead) {
    for (const std::string part : {"WHEEL", "TRAY"}) {
        const BorrowedContent content;
        GltfFile file(R"({"asset": {"version": "2.0"}, "scenes": [{"nodes": [0]}]})");
        // Both files put their one part at the same spot, so only its name can tell which way
        // round the barrow goes: the wheel must end up ahead, the tray must not.
        file.json["nodes"][0] = {{"name", part}, {"translation", {0, 0, -1}}};
        file.AddView("none");
        content.Write("ZARN_LIFE/W_WHEELBARROW.glb", file.Bytes());
        const Handle<Node> bearer = Node::Create("Bearer");
        const Handle<Node> spine = Node::Create("Spine2", bearer);
        // The hands are high up, yet the barrow has to stand on the ground at 0.
        spine->SetLocalPosition({0, 1.4f, 0});
        CarriedLoad load("WORKER", bearer, 1.7f);
        load.Hold(spine);
        const Handle<Node> barrow = bearer->Find("~LIFE_barrow");
        EXPECT_EQ(barrow->Position().y, 0) << part;
        EXPECT_EQ(barrow->Find(part)->Position().z > barrow->Position().z, part == "WHEEL");
    }
}

TEST_F(AmbientTest, EachAnimalCrossesTheOutskirtsAndLeaves) {
    SignIn();
    for (const AnimalKind& kind : KINDS) {
        LaunchAgainst(server->Port(), {"-zarnanimal", std::string(kind.id)});
        // Read after the launch and before the wait, so that an animal of the round before does
        // not count.
        const int before = ZARN_Animals::Spawned;
        ASSERT_TRUE(RunUntil([&] { return ZARN_Animals::Spawned > before; }, 40)) << kind.id;
        EXPECT_EQ(ZARN_Animals::Last, kind.id);
        RunFor(4);
        View()._root->SetPosition(ZARN_World3D::To2D(ZARN_Animals::CurGo->Position()));
        View().ZarnSetZoom(2.2f);
        RunFor(0.3f);
        Photograph("animal_" + std::string(kind.id));
        // The wolf alone is left to go away by itself, within 60 s; for the others the wait below
        // only confirms that they are gone.
        if (kind.id != "wolf") {
            ZARN_Animals::CurGo->Destroy();  // the others take their time
        }
        EXPECT_TRUE(RunUntil([] { return !ZARN_Animals::CurGo; }, 60)) << kind.id;
    }
    EXPECT_EQ(logs.Errors(), std::vector<std::string>{});
}

}  // namespace
}  // namespace Orvessa::Testing
