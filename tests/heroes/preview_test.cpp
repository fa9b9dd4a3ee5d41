/*
 * Shows heroes in the preview image of a screen and checks the picture, its idle motion, the
 * weapon's glow and the choice of model. ShowIn returns an image whose texture is drawn by a room
 * apart from the scene; a later call keeps or replaces that room, so the tests ask for the current
 * one anew. The sect code, the gear panel switch, the client state and the launch options are read
 * from shared places and have to be set before Show. For the studio models, copies of other heroes
 * are first laid under the names of one sect.
 */
#include <gmock/gmock.h>

#include "core/files.hpp"
#include "engine/render/light.hpp"
#include "engine/render/render_counters.hpp"
#include "heroes/look/model_parts.hpp"
#include "heroes/preview/char_3d_preview.hpp"
#include "heroes/preview/preview_lab.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/heroes/borrowed_content.hpp"
#include "tests/support/heroes/hero_test.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;

using testing::HasSubstr;

class HeroPreview : public HeroTest {
protected:
    // In canvas units. The canvas is drawn at two thirds of its size here, so 450 by 540 units
    // cover 300 by 360 pixels.
    static constexpr Edges kStage{0, 0, 450, 540};
    /// Where that is on the screen.
    static constexpr PixelRect kOnScreen{0, 360, 300, 360};

    HeroPreview() { ZARN_Char3DPreview::gearPanelOpen = true; }
    // These switches are static, so each test has to hand them back.
    ~HeroPreview() override {
        ZARN_Char3DPreview::gearPanelOpen = false;
        ZARN_Char3DPreview::DevYawDeg = 0;
        PreviewWeapon::DevGlow = -1;
    }

    Handle<RawImage> Show(const std::string& code, const std::string& visual = "",
                          const Edges& edges = kStage) const {
        // ShowIn is not told the code, so it has to be set before the call.
        HeroModels::DevSectOverride = code;
        return ZARN_Char3DPreview::ShowIn(root, "Hero3D", visual, edges);
    }
    // There has to be a current room, as nothing is checked here. Don't hold on to the reference
    // across a Show with another model, which replaces the room.
    static PreviewRoom& Room() { return *ZARN_Char3DPreview::Current(); }
    static Bitmap Stage() { return Draw().Cropped(kOnScreen); }

    // The preview takes the rarity from the client state and not from the visual, so this belongs
    // before Show.
    static void Equip(const std::string& rarity) {
        ZarnState state;
        state.items = {{.slot = "vukhi", .equipped = true}};
        state.items[0].rarity = rarity;
        ZARN_SliceClient::state = std::make_shared<ZarnState>(state);
    }

    static int LitPixels(const Bitmap& picture) {
        // An empty stage has no pixel with this much red, so the count tells a figure from the
        // bare background.
        return std::ranges::count_if(picture.Pixels(), [](Color32 c) { return c.r > 96; });
    }

    const Handle<Node> root = Kit::Root(Kit::MakeCanvas("Screen", 0));
};

TEST_F(HeroPreview, MovesOnTheGearScreenAndIsAStillElsewhere) {
    ZARN_Char3DPreview::gearPanelOpen = false;
    Show("TV");
    RunFor(1);
    EXPECT_GT(LitPixels(Stage()), 1000);
    // The model is switched off once its picture is taken; the image goes on showing the texture.
    EXPECT_FALSE(Room().model->ActiveInHierarchy());
    EXPECT_EQ(Room().motion.IdleTime(), 0);

    // Opening the panel sets the same room in motion, without another Show.
    ZARN_Char3DPreview::gearPanelOpen = true;
    const Handle<Node> hand = Room().model->FindDeep("RightHand");
    Vec3 last = hand->Position();
    float path = 0;
    for (int frame = 0; frame < 450; ++frame) {  // twice round the idle
        RunFrames();
        // exchange hands out the old position and stores the new one in the same step. A jump
        // where the idle starts over would show as one long step, while the total path proves that
        // the hand moves at all.
        const float step = Distance(std::exchange(last, hand->Position()), hand->Position());
        EXPECT_LT(step, 0.01f) << "a seam";
        path += step;
    }
    EXPECT_GT(path, 0.02f);
}

TEST_F(HeroPreview, KeepsItsRoomUntilTheModelChangesAndOlderImagesThenDrawNothing) {
    const Handle<RawImage> first = Show("TV");
    const Handle<Node> model = Room().model;
    const Handle<RawImage> second = Show("TV", "VYP:w11");
    EXPECT_TRUE(first->Enabled() && first->texture == second->texture);

    // The shape asked for is 10 / 200 = 0.05 wide for its height, but the texture stops at 0.3:
    // 1536 x 0.3 = 460.8, rounded to 461. The new size needs a new texture, so both older images
    // go dark while the model stays.
    const Handle<RawImage> narrow = Show("TV", "", {0, 0, 10, 200});
    EXPECT_EQ(Int2(narrow->texture->Width(), narrow->texture->Height()), Int2(461, 1536));
    EXPECT_TRUE(model && !first->Enabled() && !second->Enabled());

    // A model that cannot be loaded still ends the room before it, so the last good image is
    // switched off as well.
    EXPECT_FALSE(Show("NONE")->Enabled());
    EXPECT_FALSE(model || narrow->Enabled());
    EXPECT_TRUE(logs.Has("PREVIEW thieu ZARN_3D/SECT/SECT_NONE_LOW"));
    EXPECT_EQ(PreviewLab::DevCapture("unwritten.png"), "NO_PREVIEW");
    EXPECT_EQ(LitPixels(Stage()), 0);
}

TEST_F(HeroPreview, TheModularHeroSettlesVariesAndShowsItsEnergyInsideThePicture) {
    Show("", "VYP:w7");
    // The first showing causes no event; SETTLE comes when the gear is changed in the next one.
    EXPECT_EQ(Room().motion.LastEvent, "");
    Show("", "VYP:a14:h14:w11")->SetEnabled(false);
    const Handle<Node> tip = Room().model->FindDeep("MARK_TIP");
    // Waits up to 19 s for an event with another name and returns it. The same event twice in a
    // row would go unnoticed. The check inside runs with each look, so the weapon's tip is held to
    // the picture during the whole motion and not just at the events.
    const auto next = [&] {
        const std::string before = Room().motion.LastEvent;
        const auto changed = [&] {
            EXPECT_TRUE(
                (Rect{0, 0, 1, 1}).Contains(Vec2(Room().cam->WorldToViewport(tip->Position()))));
            return Room().motion.LastEvent != before;
        };
        return RunUntil(changed, 19) ? Room().motion.LastEvent : "nothing";
    };
    EXPECT_EQ(Room().motion.LastEvent, "SETTLE");
    EXPECT_EQ(next(), "END");
    EXPECT_EQ(next(), "VAR");
    EXPECT_EQ(next(), "END");

    Room().DemoActivation();
    EXPECT_EQ(next(), "ENERGY_RELEASE");
    // The energy is near its peak at the release and has to be back in the idle state once it has
    // settled.
    EXPECT_GT(Room().Energy->Level(), 0.8f);
    EXPECT_EQ(next(), "ENERGY_SETTLED");
    EXPECT_EQ(Room().Energy->Cur(), ZARN_WeaponEnergy::State::IDLE);

    std::vector<Bitmap> frames;
    Room().motion.ForceVariation();
    Room().DemoActivation();
    for (int frame = 0; frame < 5; ++frame) {
        RunFor(0.45f);
        frames.push_back(Stage());
    }
    KeepPicture(Strip(frames, 5), "hero_preview_modular");
}

TEST_F(HeroPreview, ASectsWeaponShowsTheRarityOfTheOneEquipped) {
    const struct {
        // The material expected as the last one on the weapon. A plain weapon ends with its own, a
        // glowing one with the layer that was added.
        const char *code, *rarity, *material;
        bool sparkles;
    } cases[] = {{"TV", "tim", "Engine/Lit", false},
                 {"VD", "xanh", "WPN_GLOW_HALO", false},
                 {"TV", "vang", "WPN_GLOW_HALO", true},
                 {"NMK", "vang", "CS_WEAPON_2", true},
                 {"NM", "vang", "WPN_GLOW_HALO", true}};
    std::vector<Bitmap> pictures;
    for (const auto& c : cases) {
        Equip(c.rarity);
        ZARN_Char3DPreview::gearPanelOpen = false;
        Show(c.code, "VYP:a13:w10");
        PreviewLab::DevRefreshGlow();
        auto weapons = RigidMeshesOf(Room().model, "WEAPON_SPEAR_HIGH");
        EXPECT_EQ(weapons.front()->materials.back()->Name(), c.material) << c.code;
        // Showing and refreshing both apply the glow, and still there must be no more than one
        // layer over the base material.
        EXPECT_LE(weapons.front()->materials.size(), 2u);

        const Handle<Node> room = Room().model->Parent();
        // The closed panel leaves the room at rest, so the particles are moved on by hand.
        room->Find<ParticleSystem>("~PrevWpnSparks")->Step(1.5f);
        EXPECT_EQ(room->Find<ParticleSystem>("~PrevWpnSparks")->ParticleCount() > 0, c.sparkles);
        EXPECT_EQ(room->Find<Light>("~PrevWpnGlowLight")->Enabled(), c.sparkles);
        // Draws again so that the particles just stepped are in the picture.
        Room().Render();
        pictures.push_back(Stage());
        EXPECT_GT(LitPixels(pictures.back()), 1000) << c.code;
    }
    KeepPicture(Strip(pictures, 5), "hero_preview_rarity");
}

TEST_F(HeroPreview, TheStudioPutsBackWhatItBorrows) {
    // Taken before the room exists. The room's own lighting must be gone again after each frame,
    // or it would colour the scene outside.
    const Color sky = Ambient().sky;
    Show("NMK");
    // This texture is shared with heroes outside the preview. Its sharper sampling stays while the
    // room lives and is put back when the preview is destroyed.
    const Ref<Texture> skin = SkinsOf(Room().model).front()->GetMaterial()->MainTexture();
    RunFrames();
    EXPECT_EQ(skin->sampling.anisotropy, 8);
    EXPECT_EQ(skin->sampling.mipBias, -0.6f);
    EXPECT_EQ(Ambient().sky, sky);
    EXPECT_EQ(Room().Texture()->ReadBack().At(0, 0).a, 255) << "a graded ground";
    // At once and not at the end of the frame, so that the next line sees the result.
    ZARN_Char3DPreview::inst->GetNode()->DestroyNow();
    EXPECT_EQ(skin->sampling, (Sampling{.wrap = TextureWrap::Repeat, .mipmaps = true}));
}

TEST_F(HeroPreview, APictureWinsOverTheRoomButNotOneFromOutsideItsFolder) {
    // The pictures are written into a copy, which leaves the shared content folder as it was.
    const TemporaryFolder content;
    for (const char* folder : {"ZARN_3D", "Engine"}) {
        std::filesystem::copy(ContentFolder() / folder, content / folder,
                              std::filesystem::copy_options::recursive);
    }
    // The name "A/B_PORTRAIT" turns into CSR_A/B_PORTRAIT.png, so that folder is needed for the
    // file to exist at all.
    std::filesystem::create_directories(content.Path() / "ZARN_CS_RENDER/CSR_A");
    // The widths tell the pictures apart: whichever is shown can be named by its 2, 3, 4 or 5
    // pixels.
    for (const auto& [name, width] :
         {std::pair{"TV_LOW", 2}, {"TV_TOP", 3}, {"SECT_03_R1_PORTRAIT", 4}, {"A/B_PORTRAIT", 5}}) {
        Bitmap(width, 1).Save(content.Path() / fmt::format("ZARN_CS_RENDER/CSR_{}.png", name));
    }
    Resources::SetFolder(content.Path());

    const struct {
        // The route "A/B" has a matching file 5 pixels wide, but a route with a slash is not
        // followed, so the tier's picture of width 3 is shown.
        const char *route, *visual;
        int width;
    } cases[] = {{"", "VYP:w8", 2}, {"A/B", "VYP:w11", 3}, {"SECT_03_R1", "", 4}};
    for (const auto& c : cases) {
        Launch({"-zarncsroute", c.route});
        EXPECT_EQ(Show("TV", c.visual)->texture->Width(), c.width);
        RunFrames();
        EXPECT_FALSE(Room().model->ActiveInHierarchy());
    }
}

/// The sect "STU" has every kind of studio model, all borrowed.
class StudioModels : public HeroPreview {
protected:
    StudioModels() {
        const std::string sword = "ZARN_3D/SECT/SECT_NMK_LOW.glb";
        const std::string base = "ZARN_3D/SECT/SECT_STU_";
        content.Copy(sword, base + "LOW.glb");
        content.CopyModel("ZARN_3D/NPC/NPC_XUNGXA.glb", base + "CSSTATIC.glb",
                          {{"NPC_BODY", "CSSTATIC_BODY"}});
        // Old part names and new ones. The map serves for two models: CS takes it as it stands,
        // then the entry for the body is overwritten and clip names are added for CSPRES.
        BorrowedContent::Renames renames{{"SECT_NMK_LOW_MESH", "CSHEAD_A"},
                                         {"SECT_NMK_HIGH_MESH", "CSHAND_LOD1"},
                                         {"SECT_NMK_HIGH_MESH_LOD1", "SPARE_LOD1"},
                                         {"SECT_NMK_HIGH_MESH_LOD2", "SPARE_LOD2"}};
        content.CopyModel(sword, base + "CS.glb", renames);
        renames["SECT_NMK_LOW_MESH"] = "CSPRES_BODY";
        // The presentation model's idle is looked up by such names: rig|standing_relax is the one
        // that plays.
        renames.insert({{"IDLE", "rig|standing_relax"}, {"WALK", "rig|Idle"}, {"ATTACK", "wait"}});
        content.CopyModel(sword, base + "CSPRES.glb", renames);
        content.Copy("ZARN_3D/SHAOLIN_MODULAR.glb", base + "CSIDLE.glb");

        for (const char* map : {"CSPRES_basecolor", "CSPRES_ms", "CSHEAD_basecolor"}) {
            content.Copy("ZARN_3D/SECT/SECT_NMK_LOW_basecolor.png", base + map + ".png");
        }
        const TemporaryFolder folder;
        // 128, 128, 255 is a normal pointing straight out of the surface, so these maps leave the
        // shading unchanged.
        Bitmap(2, 2, {128, 128, 255, 255}).Save(folder / "flat.png");
        for (const char* map : {"CSPRES_normal.png", "CSHEAD_normal.png"}) {
            content.Write(base + map, *Files::ReadText(folder / "flat.png"));
        }
    }

    void ShowWith(std::vector<std::string> options) const {
        // The list is a copy, so the additions do not pile up in a caller that goes on extending
        // its own.
        options.insert(options.end(), {"-zarncsstudio", "1", "-zarncsrt", "1024"});
        Launch(options);
        Show("STU", "VYP:a11:w8");
    }
    static Ref<Material> MaterialOf(std::string_view part) {
        return Room().model->FindDeep(part)->Get<Renderer>()->GetMaterial();
    }

    BorrowedContent content;
};

TEST_F(StudioModels, TheBestOneAllowedIsShownWholeInItsMaterialsAndItsIdle) {
    const struct {
        // The option switched off in this turn. The first one has no effect, so that the best
        // model gets its turn too.
        const char *off, *model, *part, *material, *idle;
        bool shadows;
    } cases[] = {
        {"-zarnnothing", "CSSTATIC", "CSSTATIC_BODY", "CS_PRES", "-", false},
        {"-zarncsstatic", "CSPRES", "CSPRES_BODY", "CS_PRES", "rig|standing_relax", true},
        {"-zarncspres", "CS", "CSHEAD_A", "CS_HEAD", "CS_IDLE", true},
        {"-zarncsidle", "CS", "CSHAND_LOD1", "CS_SKIN", "IDLE", true},
        {"-zarncsmodel", "LOW", "SECT_NMK_LOW_MESH", "Engine/Lit", "IDLE", true},
    };
    std::vector<std::string> options;
    std::vector<Bitmap> pictures;
    for (const auto& c : cases) {
        SCOPED_TRACE(c.off);
        // Earlier options stay off, so each turn takes one more choice away: static, presentation,
        // the separate idle, and at last the studio model itself, which leaves LOW.
        options.insert(options.end(), {c.off, "0"});
        ShowWith(options);
        RunFor(0.5f);
        EXPECT_THAT(Room().source.SRC, testing::EndsWith(fmt::format("STU_{}", c.model)));
        EXPECT_EQ(MaterialOf(c.part)->Name(), c.material);
        EXPECT_THAT(DevProbe(Room()), testing::EndsWith(fmt::format("clip={}", c.idle)));
        EXPECT_EQ(GetRenderCounters().lastFrame.shadowCasters > 0, c.shadows);

        const Bounds body = Room().model->FindDeep(c.part)->Get<Renderer>()->WorldBounds();
        // The upper edge of the part, where 1 is the top of the picture. Between 0.6 and 1.05 the
        // figure fills the frame without being cut off.
        const float top = Room().cam->WorldToViewport(body.center + kUp * body.extents.y).y;
        EXPECT_THAT(top, testing::AllOf(testing::Gt(0.6f), testing::Lt(1.05f)));
        pictures.push_back(Stage());
        EXPECT_GT(LitPixels(pictures.back()), 1000);
        // Ends the preview, so that the next turn has to choose its model again instead of keeping
        // the room.
        ZARN_Char3DPreview::inst->GetNode()->DestroyNow();
    }
    EXPECT_TRUE(logs.Has("RGBA32 mips 1 nm 2 RGBA32"));
    KeepPicture(Strip(pictures, 5), "hero_preview_studio_models");
}

TEST_F(StudioModels, APresentationModelPlaysItsOwnVariationsUnlessItIsHeldStill) {
    // The panel is open, so it is the option alone that holds the model still. Its variations are
    // loaded all the same.
    ShowWith({"-zarncsstatic", "0", "-zarncsstill", "1", "-zarncsshadow", "0"});
    RunFor(1);
    EXPECT_EQ(Room().motion.IdleTime(), 0);
    EXPECT_EQ(GetRenderCounters().lastFrame.shadowCasters, 0);
    EXPECT_EQ(Room().motion.Clips().varClips.size(), 2u);

    ShowWith({"-zarncsstatic", "0"});
    EXPECT_TRUE(RunUntil([] { return Room().motion.LastEvent == "VAR"; }, 19));
}

TEST_F(HeroPreview, TheLabCapturesMeasuresAndHidesIt) {
    const TemporaryFolder folder;
    Show("TV");
    const std::string probe = PreviewLab::DevCapture(folder.Path() / "whole.png");
    EXPECT_THAT(probe, HasSubstr("WEAPON_SPEAR_LOW axisVsBoneY=0.0deg"));
    EXPECT_THAT(probe, testing::EndsWith("rootScale=1.712,1.712,1.712 boneScaleBad=0  clip=IDLE"));
    // /dev/null is not a folder, so nothing can be written below it and the failure has to reach
    // the caller.
    EXPECT_THROW(PreviewLab::DevCapture("/dev/null/whole.png"), std::runtime_error);

    // A zoomed capture moves the camera. It has to be back at this place afterwards, or the
    // preview itself would stay zoomed in.
    const Vec3 eye = Room().cam->GetNode()->LocalPosition();
    const auto face = folder.Path() / "face.png";
    EXPECT_EQ(PreviewLab::DevCaptureZoom(face, "Tail", 0.1f), "NO_BONE Tail");
    EXPECT_EQ(PreviewLab::DevCaptureZoom(face, "Head", 0.1f), "ok");
    EXPECT_EQ(Bitmap::Decode(*Files::ReadText(face)).At(384, 384).a, 255);
    EXPECT_EQ(Room().cam->GetNode()->LocalPosition(), eye);

    PreviewLab::EfkPreview("AURA_FOOT", 1, /*hideModel=*/true);
    // Hidden a second time on purpose: the call must not remember the hidden state as the one to
    // return to, as a single EfkShowModel has to bring the model back.
    PreviewLab::EfkPreview("AURA_FOOT", 1, /*hideModel=*/true);
    EXPECT_EQ(LitPixels(Stage()), 0);
    PreviewLab::EfkShowModel();
    EXPECT_GT(LitPixels(Stage()), 1000);

    Room().motes.RoomMote(Room().model->Parent(), Room().model->Position(), 0.1f, 1, kUp);
    // The mote is there after 0.5 s and gone after 1.3 s in all, so it removes itself.
    RunFor(0.5f);
    EXPECT_TRUE(Node::FindActive("~PrevMote"));
    RunFor(0.8f);
    EXPECT_FALSE(Node::FindActive("~PrevMote"));
}

}  // namespace
}  // namespace Orvessa::Keepwright
