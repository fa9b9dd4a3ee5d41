/*
 * Checks what a figure wears and how its weapon glows. A visual string is parsed into gear levels,
 * and these choose either the tier of a sect's body and spear or the pieces of the modular hero.
 * The choice is made by switching mesh renderers on and off, so most tests compare the names of
 * the enabled ones. Launch options can override tier, variant, level of detail and energy, and are
 * set before the call that reads them. Further tests cover icons, materials, the energy states and
 * the reports.
 */
#include <gmock/gmock.h>

#include "heroes/look/figure_reports.hpp"
#include "heroes/look/hero_look.hpp"
#include "heroes/look/modular_def.hpp"
#include "heroes/look/modular_gear.hpp"
#include "heroes/look/sect_dressing.hpp"
#include "tests/support/core/log_capture.hpp"
#include "tests/support/heroes/borrowed_content.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;

using testing::ElementsAre;
using testing::HasSubstr;
using testing::UnorderedElementsAre;

using Names = std::vector<std::string>;

// Keeps the order of the tree, on which the ElementsAre check of the level-of-detail test depends.
Names Shown(Handle<Node> model) {
    Names names;
    for (const Handle<MeshRenderer>& mesh : model->GetAllInTree<MeshRenderer>()) {
        if (mesh->Enabled()) {
            names.push_back(NameOf(*mesh));
        }
    }
    return names;
}

// Builds a model of bare renderers without meshes, enough for code that goes by piece names.
Handle<Node> ModelOf(const Names& pieces) {
    const Handle<Node> model = Node::Create("Model");
    for (const std::string& name : pieces) {
        Node::Create(name, model)->Add<MeshRenderer>();
    }
    return model;
}

class Dressing : public HeroTest {
protected:
    // An empty code stands for the modular hero, which comes from SECT_01 without a route. Each
    // call makes a node of its own, so figures from earlier calls stay in the scene unless they
    // are destroyed.
    static Hero Wearing(const std::string& code, const std::string& visual) {
        return code.empty()
                   ? ZARN_Char3D::AttachRemote(NodeAt({0, 0}), {}, 1.1f, "SECT_01", visual, "")
                   : ZARN_Char3D::AttachCode(NodeAt({0, 0}), 1.1f, code, visual);
    }

    /// Close up, half turned to the camera. The figure is used up.
    static Bitmap Photograph(Hero hero) {
        hero->Rig().motion.forceYaw = true;
        hero->Rig().motion.forcedYawDeg = 160;
        RunFor(0.2f);
        const Bitmap whole = Portrait(hero);
        hero->GetNode()->DestroyNow();
        const int side = whole.Width();
        // Cuts to the figure in whole-number percentages of the side: for a side of 1000 it starts
        // at 270, 200 and measures 460 by 600.
        return whole.Cropped({side * 27 / 100, side / 5, side * 46 / 100, side * 6 / 10});
    }
};

TEST(HeroVisual, GivesLevelsAndSkipsWhatDoesNotParse) {
    // The later a4 replaces a3, x has no level, and h1z is not a number, so h stays at 0. Without
    // the VYP prefix nothing is read at all.
    EXPECT_EQ(ParseVyp("VYPF:a3:w12:x:h1z:a4"), (GearLevels{{"a", 4}, {"h", 0}, {"w", 12}}));
    EXPECT_EQ(ParseVyp("a3:w12"), ParseVyp("VYP:"));
    const Names table = {"5=A=B", "x=NO", "1=MID", "5=HIGH", "5=TOP"};
    // The malformed 5=A=B is passed over and the first good row for 5 wins, so HIGH comes before
    // TOP. Level 4 has no row and gets LOW; it does not borrow from level 1.
    EXPECT_EQ(SectTierOf(table, 5), "HIGH");
    EXPECT_EQ(SectTierOf(table, 4), "LOW");
}

TEST_F(Dressing, EverySectShowsOneBodyAndTheWeaponOfItsTier) {
    LookAtMeadow(5);
    for (const auto& [tier, visual] : {std::pair{"LOW", "VYP:a1:w1"},
                                       {"BRONZE", "VYP:a11:w8"},
                                       {"MID", "VYP:a12:w9"},
                                       {"HIGH", "VYP:a13:w10"},
                                       {"TOP", "VYP:a14:w11"}}) {
        std::vector<Bitmap> lineUp;
        for (const std::string code : kSectCodes) {
            const Hero hero = Wearing(code, visual);
            const Names shown = Shown(hero->Rig().model);
            EXPECT_THAT(shown, testing::Contains(fmt::format("SECT_{}_{}_MESH", code, tier)));
            // Exactly one body may show. Together with the check that each name contains the tier,
            // this catches a piece of another tier left switched on.
            EXPECT_THAT(shown, testing::Contains(HasSubstr("_MESH")).Times(1));
            EXPECT_THAT(shown, testing::Contains(HasSubstr("WEAPON_SPEAR_"))) << code;
            EXPECT_THAT(shown, testing::Each(HasSubstr(tier)));
            lineUp.push_back(Photograph(hero));
        }
        KeepPicture(Strip(lineUp, 12), fmt::format("hero_sects_{}", tier));
    }
}

TEST_F(Dressing, ASectCanBeDressedAgainAndFallsBackOnWhatItsModelHas) {
    const Handle<Node> model = Wearing("NM", "VYP:w11")->Rig().model;
    EXPECT_THAT(SectApply(model, "NM", "VYP:a16:w8"), HasSubstr("body ORANGE spear BRONZE LOD0"));
    // The model has been dressed twice by now, on attaching and above, and the second time must
    // not add the borrowed meshes again.
    EXPECT_EQ(RigidMeshesOf(model, kSectWeapon).size(), 10u) << "the gauntlets are lent once";

    const Handle<Node> spearman = Wearing("TV", "VYP:w11")->Rig().model;
    const auto spear = spearman->FindDeep("WEAPON_SPEAR_TOP")->Get<Renderer>();
    SectApply(spearman, "TV", "VYP:w11");
    // Dressing it again must not stack another aura on the spear: there is one material for the
    // blade and one for the aura.
    ASSERT_EQ(spear->materials.size(), 2u);
    EXPECT_EQ(spear->materials[1]->GetFloat("_Burst"), 1);

    // The unusable tier gives LOW, not the TOP that a14 would bring, whereas the spear's tier is
    // accepted in lower case.
    Launch({"-zarnsecttier", "../x", "-zarnsectspear", "high", "-zarnsectlod", "2"});
    SectApply(spearman, "TV", "VYP:a14:w11");
    EXPECT_THAT(Shown(spearman),
                UnorderedElementsAre("SECT_TV_LOW_MESH_LOD2", "WEAPON_SPEAR_HIGH"));
    // With the mesh for detail level 2 gone, the body falls back on its full mesh instead of
    // disappearing.
    spearman->FindDeep("SECT_TV_LOW_MESH_LOD2")->DestroyNow();
    SectApply(spearman, "TV", "VYP:a14:w11");
    EXPECT_THAT(Shown(spearman), UnorderedElementsAre("SECT_TV_LOW_MESH", "WEAPON_SPEAR_HIGH"));

    const Vec3 slim = spear->GetNode()->LocalScale();
    Launch({"-zarnspearthick", "2"});
    SectApply(spearman, "TV", "VYP:w11");
    // Only the thickness doubles; the spear's length runs along y and stays.
    EXPECT_EQ(spear->GetNode()->LocalScale(), slim * Vec3(2, 1, 2));
}

TEST_F(Dressing, TheModularHeroWearsThePiecesOfItsVisual) {
    LookAtMeadow(3);
    // Body, head and weapon are chosen independently. A level without a piece of its own falls
    // back: w9 shows the plain sabre, and a20 and h20 the pieces numbered 016.
    const std::pair<std::string, Names> cases[] = {
        {"VYP:a0:h0:w0", {"BASE_BODY", "WEAPON_DAI_DAO"}},
        {"VYP:a11:h11:w8",
         {"BASE_BODY", "EQ_BODY_011", "EQ_HEAD_011", "EQ_WPN_008", "WEAPON_DAI_DAO_008"}},
        {"VYP:a12:h12:w9", {"BASE_BODY", "EQ_BODY_012", "EQ_HEAD_012", "WEAPON_DAI_DAO"}},
        {"VYP:a14:w7", {"BASE_BODY", "EQ_BODY_014", "EQ_WPN_007", "WEAPON_DAI_DAO_007"}},
        {"VYP:h11:w7", {"BASE_BODY", "EQ_HEAD_011", "EQ_WPN_007", "WEAPON_DAI_DAO_007"}},
        {"VYP:a13:h13:w10",
         {"BASE_BODY", "EQ_BODY_013", "EQ_HEAD_013", "EQ_WPN_010", "WEAPON_DAI_DAO_010"}},
        {"VYP:h14", {"BASE_BODY", "EQ_HEAD_014", "WEAPON_DAI_DAO"}},
        {"VYP:a20:h20:w11",
         {"BASE_BODY", "EQ_BODY_016", "EQ_HEAD_016", "EQ_WPN_T01", "EQ_WPN_T01_AURA",
          "WEAPON_DAI_DAO_T01"}},
    };
    std::vector<Bitmap> lineUp;
    // The pair is copied so that the spear line, shown by every modular hero here, can be added
    // without changing the table.
    for (auto [visual, pieces] : cases) {
        pieces.emplace_back("WEAPON_SPEAR_LINE");
        const Hero hero = Wearing("", visual);
        EXPECT_THAT(Shown(hero->Rig().model), testing::UnorderedElementsAreArray(pieces));
        EXPECT_EQ(hero->Layers().look->WpnEnergy->E.idle > 0, visual.ends_with("w11"));
        lineUp.push_back(Photograph(hero));
    }
    KeepPicture(Strip(lineUp), "hero_modular_gear");

    // Turning the energy off removes the aura mesh but not the weapon it surrounds.
    Launch({"-zarnwpnenergy", "0"});
    EXPECT_THAT(
        Shown(Wearing("", "VYP:w11")->Rig().model),
        UnorderedElementsAre("BASE_BODY", "EQ_WPN_T01", "WEAPON_DAI_DAO_T01", "WEAPON_SPEAR_LINE"));
}

TEST_F(Dressing, ASlotTakesItsVariantThenItsRowThenItsRuleForUnbuiltLevels) {
    // Level 2 has a plain row and a red one, while level 5 has two plain rows, of which the later
    // wins. Level 3 has none, which brings the unbuilt rule into play.
    ModSlot slot{.slot = "s",
                 .baseShow = {"base"},
                 .unbuiltShow = {"x", "y"},
                 .rows = {{.row = 1, .asset = "ONE"},
                          {.row = 2, .asset = "TWO"},
                          {.row = 2, .asset = "RED", .variant = "red"},
                          {.row = 5, .asset = "OLD"},
                          {.row = 5, .asset = "FIVE"}}};
    const struct {
        const char *variant, *unbuilt;
        int level;
        // A variant without a row for the level falls back on the plain row, as red does at level
        // 5. In nearest_lower, level 3 takes TWO even though red is asked for. A rule it does not
        // know leaves the base.
        const char* description;
    } cases[] = {{"", "fixed", 0, "s=0->BASE"},
                 {"", "", 2, "s=2->TWO"},
                 {"red", "", 2, "s=2->RED[red]"},
                 {"red", "", 5, "s=5->FIVE"},
                 {"red", "nearest_lower", 3, "s=3->PLACEHOLDER(TWO)"},
                 {"", "fixed", 3, "s=3->PLACEHOLDER(x+y)"},
                 {"", "other", 3, "s=3->BASE(unbuilt)"}};
    for (const auto& c : cases) {
        Launch({"-zarnmodvariant", c.variant});
        slot.unbuilt = c.unbuilt;
        EXPECT_EQ(ResolveSlot(slot, c.level).description, c.description);
    }

    const ModDef icons{.itemIcons = {"A=first", "A=second", "A@red=red"}};
    // Among icons the first of two equal keys wins, the opposite of the slot rows above.
    EXPECT_EQ(ModIconName(icons, "A"), "first");
    Launch({"-zarnmodvariant", "red"});
    EXPECT_EQ(ModIconName(icons, "A"), "red");
}

TEST_F(Dressing, ItemIconsAreServedToTheModularHeroAndOnlyTheBootsToOthers) {
    const BorrowedContent content;
    content.Copy("Icons/unit_archer.png", "ZARN_3D/MODULAR/ICONS/ICON_LENT.png");
    // Two keys share one picture, BELT names one that does not exist, and RING tries to reach an
    // existing picture by climbing out of the icon folder.
    const ModDef icons{.itemIcons = {"HAT=LENT", "ITEM_BOOTS_T1=LENT", "BELT=NONE",
                                     "RING=/../../../../Icons/unit_archer"}};
    const Ref<Sprite> hat = ModItemIcon("HAT", icons);
    ASSERT_TRUE(hat);
    EXPECT_EQ(hat->Size(), Vec2(1.6f));
    EXPECT_FALSE(ModItemIcon("BELT", icons) || ModItemIcon("RING", icons));

    Launch({"-zarn3dmodular", "0"});
    EXPECT_FALSE(ModItemIcon("HAT", icons));
    // Both keys lead to LENT, so the boots get the sprite already made for the hat.
    EXPECT_EQ(ModItemIcon("ITEM_BOOTS_T1", icons), hat);
}

TEST_F(Dressing, EnergyDoesWithoutItsMaskAndAnAuraNotWithoutItsShader) {
    const BorrowedContent content;
    content.Remove("ZARN_Shaders/ZARN_WeaponAura.glsl");
    const ModEnergy energy{.part = "TEST_BLADE", .mask = "../mask"};
    // A missing mask is logged and the energy material is made without it. For the aura the
    // missing shader is decisive, and no material comes back.
    EXPECT_EQ(EnergyMaterial(energy, {})->Name(), "MODE_TEST_BLADE");
    EXPECT_TRUE(logs.Has("[ZARN3D] thieu mask ../mask"));
    EXPECT_FALSE(AuraMaterial(energy));
}

TEST_F(Dressing, APieceFollowsItsLongestPrefixAndItsLevelOfDetail) {
    const auto definition = std::make_shared<ModDef>(ModDef{
        .materials = {{.name = "TEST_WOOL"}, {.name = "TEST_SILK"}},
        .parts = {"HAT=TEST_WOOL", "HAT_TALL=TEST_WOOL", "BELT=TEST_WOOL"},
        .always = {"BELT"},
        .slots = {{.key = "h",
                   .rows = {{.row = 1, .show = {"HAT"}, .matOverride = {"HAT=TEST_SILK"}}}}}});
    const std::pair<int, const char*> levels[] = {{0, "HAT"}, {1, "HAT_L1"}, {2, "HAT"}};
    const Handle<Node> model = ModelOf({"HAT", "HAT_L1", "HAT_TALL", "BELT", "BELT_L12", "OTHER"});
    for (const auto& [level, hat] : levels) {
        ModApplyModel(model, "VYP:h1", definition);
        ModApplyLod(model, level);
        // Level 2 has no HAT_L2 and returns to HAT. BELT_L12 is shown at each level, so its ending
        // is not read as a level of detail. OTHER matches no part and is left as it was.
        EXPECT_THAT(Shown(model), ElementsAre(hat, "BELT", "BELT_L12", "OTHER"));
    }
    EXPECT_EQ(model->Find<Renderer>("HAT")->GetMaterial()->Name(), "MOD_TEST_SILK");
    EXPECT_EQ(ModApplyModel(model, "", nullptr).info, "NO_DEF");
}

TEST_F(Dressing, WeaponEnergyGathersFlaresAndSettles) {
    using State = ZARN_WeaponEnergy::State;
    const Handle<ZARN_WeaponEnergy> energy = Wearing("", "VYP:w11")->Layers().look->WpnEnergy;
    int motes = 0;
    // Counts motes in place of drawing them, so the idle rate can be checked: two in the first
    // second.
    energy->MoteSpawner = [&](Vec3, float, float, Vec3) { ++motes; };
    RunFor(1);
    EXPECT_FLOAT_EQ(energy->Level(), energy->E.ready);
    EXPECT_EQ(motes, 2);

    for (int frame = 0; frame < 10; ++frame) {
        // The charge is given anew in each frame, as a running swing would do it, for ten frames
        // or 0.2 s.
        energy->Charge(1, 0.45f);
        RunFrames();
    }
    EXPECT_EQ(energy->Cur(), State::CHARGING);
    EXPECT_FLOAT_EQ(energy->Level(), 0.3825f);
    energy->Release(1);
    RunFor(0.1f);
    EXPECT_EQ(energy->Cur(), State::RELEASE);
    EXPECT_GT(energy->Level(), 0.8f);
    RunFor(0.6f);
    EXPECT_EQ(energy->Cur(), State::COMBAT_READY);
    energy->Impact(0.8f);
    // A weaker hit right after a strong one must not cut the flare short.
    energy->Impact(0.1f);
    RunFrames(2);
    EXPECT_GT(energy->Level(), 0.5f);

    const Handle<Light> lamp = energy->GetNode()->Parent()->Find<Light>("~WpnEnergyLight");
    EXPECT_TRUE(lamp->IsActive());
    energy->Detach();
    EXPECT_FALSE(lamp->IsActive());
}

TEST_F(Dressing, ASwingChargesAndReleasesTheWeaponWhenAskedTo) {
    using State = ZARN_WeaponEnergy::State;
    Launch({"-zarnmodvis", "VYP:w11", "-zarnmxenergy", "1"});
    const Hero hero = Deploy();
    const Handle<ZARN_WeaponEnergy> energy = hero->Layers().look->WpnEnergy;
    hero->Rig().driver->PlayOnce("at01");
    // Each wait starts where the last one ended, so the states have to come in this order. The
    // ready state before the swing cannot satisfy the final wait.
    for (const State state : {State::CHARGING, State::RELEASE, State::COMBAT_READY}) {
        EXPECT_TRUE(RunUntil([&] { return energy->Cur() == state; }, 2));
    }
}

TEST_F(Dressing, AnAuraLightsOneFigureThoughTwoShareTheirMaterials) {
    LookAtMeadow(5);
    const Hero lit = Deploy("", {-3, 0});
    const Hero plain = Deploy("", {3, 0});
    // The glow must be kept for the one figure; written into the shared material, it would light
    // the plain one as well.
    lit->Layers().look->SetAuraGlow(kWhite, 2);
    RunFrames();
    EXPECT_GT(CountPixels(Portrait(lit), kWhite), 500);
    EXPECT_LT(CountPixels(Portrait(plain), kWhite), 50);
    lit->Layers().look->SetAuraGlow(kWhite, 0);
    EXPECT_LT(CountPixels(Portrait(lit), kWhite), 50);
}

TEST_F(Dressing, AFigureReportsItsMaterialAndDumpsItsPicture) {
    const Hero hero = Deploy("TV");
    FrameSeries pictures(std::filesystem::path(testing::TempDir()) / "hero_dump");
    // The first call has no result yet and returns an empty text; the values come with the call
    // after the next frame.
    EXPECT_EQ(DumpRT(hero->Rig(), pictures), "");
    RunFrames();
    EXPECT_THAT(DumpRT(hero->Rig(), pictures),
                testing::MatchesRegex(R"(0\.[3-6].*,0\.[3-6].*,.*)"));
    // Clears up and counts in one go: two entries removed are the folder and a single picture,
    // though DumpRT was called twice.
    EXPECT_EQ(std::filesystem::remove_all(pictures.Folder()), 2);
    EXPECT_THAT(DescribeNow(hero->Rig()), HasSubstr("LIGHT ~ZARN3D_Key Directional"));
    EXPECT_THAT(DescribeMaterial(hero->Rig().card.Quad()->GetMaterial()),
                testing::ContainsRegex(R"(512x512 fmt=\? lin=\? .* temp=.* ambGr=.* sky=none$)"));

    const Ref<Material> skin = SkinsOf(hero->Rig().model).front()->GetMaterial();
    EXPECT_EQ(DebugMat(skin), skin);
    Launch({"-zarn3ddebug", "flat"});
    // The flat look is given to another material, and the shared one keeps its gloss of 0.25 for
    // the other figures.
    EXPECT_THAT(DescribeMaterial(DebugMat(skin)), HasSubstr("gloss=0.05"));
    EXPECT_THAT(DescribeMaterial(skin), HasSubstr("gloss=0.25"));
}

TEST_F(HeroTest, TheFrameRateIsLoggedEveryThreeSecondsWhenAskedFor) {
    const LogCapture log;
    ZARN_FpsProbe::Ensure();
    EXPECT_FALSE(Node::FindActive("~ZARN_FpsProbe"));

    Launch({"-zarnslice", "-zarnfpslog"});
    ZARN_FpsProbe::Ensure();
    // Asking twice must not make a second probe, which would log each line twice and break the
    // counts of 1 below.
    ZARN_FpsProbe::Ensure();
    RunFor(3.1f);
    Deploy();
    // The probe has logged once after 3 s with no figure. This run passes the 6 s mark, where the
    // hero deployed in between is counted. A frame of 20 ms gives the 50 frames a second.
    RunFor(3.1f);
    EXPECT_EQ(log.Count("che_do=sprite | tb 50.0 fps | frame cham nhat 20.0 ms"), 1);
    EXPECT_EQ(log.Count("che_do=3D x1 | tb 50.0 fps"), 1);
}

}  // namespace
}  // namespace Orvessa::Keepwright
