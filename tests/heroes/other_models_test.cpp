// The model families and motion sets that only launch options reach, on borrowed art.
#include <gmock/gmock.h>

#include "core/files.hpp"
#include "core/strings.hpp"
#include "heroes/attack/attack_chain.hpp"
#include "heroes/attack/skill_release.hpp"
#include "heroes/death.hpp"
#include "heroes/look/figure_reports.hpp"
#include "heroes/look/hero_look.hpp"
#include "stage/room.hpp"
#include "tests/heroes/attack_test.hpp"
#include "tests/support/heroes/borrowed_content.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

using testing::HasSubstr;

constexpr const char* kMonk = "ZARN_3D/SHAOLIN_MODULAR.glb";
constexpr const char* kSpearman = "ZARN_3D/SECT/SECT_TV_LOW.glb";
constexpr const char* kPicture = "ZARN_3D/SECT/SECT_TV_LOW_basecolor.png";

// Launches with options for models that are then copied into place under the paths those options
// lead to. The copies have to be there before Deploy or HeroClips::Load looks for them.
class OtherModels : public AttackTest {
protected:
    /// Options and values, between spaces. "none" is an empty value.
    static void LaunchWithLine(std::string_view line) {
        std::vector<std::string> words = Strings::Words(line, " ");
        // Splitting at spaces leaves no way to write an empty value, hence the word that is
        // swapped for one here.
        std::ranges::replace(words, std::string("none"), std::string());
        Launch(words);
    }

    /// The modular hero's model stands in for the one that the options ask for.
    void LendOlderModel() const {
        // The path depends on the options in force, so LaunchWithLine has to be called first. The
        // copy also renames the body, BASE_BODY, to QUORIL_BODY.
        content.CopyModel(kMonk, HeroModels::RES("") + ".glb", {{"BASE_BODY", "QUORIL_BODY"}});
    }

    /// The clips of so many attacks in a row, between spaces.
    static std::string Attacks(Hero hero, int count) {
        // The clip is read straight after its request. The second that follows puts the next
        // request late enough to take the next step of the chain instead of restarting this one.
        std::vector<std::string> clips;
        for (int i = 0; i < count; ++i) {
            Request(hero);
            clips.push_back(Playing(hero));
            RunFor(1);
        }
        return Strings::Join(clips, " ");
    }

    static Ref<Material> MaterialOf(Hero hero, std::string_view part) {
        // The part has to exist in the model and carry a renderer of its own.
        return hero->Rig().FindT(part)->Get<Renderer>()->GetMaterial();
    }

    BorrowedContent content;
};

TEST_F(OtherModels, TheOptionsSpellThePathOfAnOlderModel) {
    // Options add their pieces to the name in a fixed order. In the last case m2 gives M2, found
    // FB, wpn v2 WV2, skill and arm together SKAS, and combo 1 C. Without m2, found and lod leave
    // no trace: the second case is plain QUORIL_TL_3D.
    const std::pair<const char*, const char*> cases[] = {
        {"-zarn3draw quoril -zarn3dmotion m2", "QUORIL_RAW"},
        {"-zarn3dfound 1 -zarn3dlod", "QUORIL_TL_3D"},
        {"-zarn3dmotion m2 -zarn3dnight 1 -zarn3dlod", "QUORIL_TL_3D_M2_LOD100K"},
        {"-zarn3dmotion m2 -zarn3dfound 1 -zarn3dnight 3 -zarn3dskill 1 -zarn3dcombo 2",
         "QUORIL_TL_3D_M2_FB_WT_N9_C8"},
        {"-zarn3dmotion m2 -zarn3dfound 1 -zarn3dwpn v2 -zarn3dskill 1 -zarn3darm 1 -zarn3dcombo 1",
         "QUORIL_TL_3D_M2_FB_WV2_SKAS_C"},
    };
    for (const auto& [options, name] : cases) {
        LaunchWithLine(fmt::format("-zarn3dnative none {}", options));
        EXPECT_EQ(HeroModels::RES(""), fmt::format("ZARN_3D/{}", name));
    }
    // The options of the last case are still in force, and no model has been lent for them.
    EXPECT_FALSE(Deploy()) << "without its model, the sprite stays";
}

TEST_F(OtherModels, EachOlderFamilyIsSeenWalkingStrikingAndFalling) {
    LookAtMeadow(3);
    std::vector<Bitmap> pictures;
    for (const char* options : {"-zarn3dmodular 0", "-zarn3dnative none",
                                "-zarn3dnative none -zarn3dmotion m2 -zarn3dfound 1 -zarn3dfx 1"}) {
        SCOPED_TRACE(options);
        LaunchWithLine(options);
        // After the launch, since the options decide where the copy goes.
        LendOlderModel();
        const Hero hero = Deploy("", {-1, -1});
        ASSERT_TRUE(hero);
        const HeroRig& rig = hero->Rig();
        // Keeps a picture as well as giving an answer, so the two calls per family fill the strip
        // of six. The joint's position is one inside the hero's room and has to be converted
        // before the drawn scene can be asked about it.
        const auto isSeen = [&] {
            pictures.push_back(Portrait(hero));
            return ShowsFigure(Draw(), Vec2(rig.RoomToWorld(rig.FindT("Spine1")->Position())));
        };
        March(hero, {1.4f, 0}, 0.6f);
        EXPECT_EQ(rig.graph.Share(HeroSlot::WALK), 1);
        EXPECT_TRUE(isSeen());

        RunFor(0.5f);
        Request(hero);
        RunFor(0.68f);
        EXPECT_EQ(rig.graph.Share(HeroSlot::ATTACK), 1);
        EXPECT_TRUE(isSeen());
        // The swing has to be over before the head is measured, or the height of a lunge would
        // pass for that of a standing hero.
        EXPECT_TRUE(RunUntil([&] { return !rig.action.Plays(); }, 2));

        const Handle<Node> head = rig.FindT("Head");
        const float upright = head->Position().y;
        // The death is spawned while the hero is still there and takes the figure over: after the
        // removal the head still exists, sinks by more than 0.4 and disappears within 4 s more.
        ASSERT_TRUE(ZARN_Death3D::TrySpawn(rig.host));
        Remove(hero);
        RunFor(2);
        EXPECT_LT(head->Position().y, upright - 0.4f);
        EXPECT_TRUE(RunUntil([&] { return !head; }, 4));
    }
    KeepPicture(Strip(pictures, 6), "hero_older_families");
}

TEST_F(OtherModels, AnOlderBodyTakesItsStoredMaterialAndKeepsItWhenMadeTwoSided) {
    // The engine's lit shader under another name. It compiles like the known one, and the name in
    // the material report tells which of the two was chosen.
    const std::string lit = Files::ReadText(ContentFolder() / "Engine/Lit.glsl").value();
    content.Write("ZARN_Shaders/ZARN_Body2Side.glsl",
                  Strings::Replace(lit, "\"Engine/Lit\"", "\"ZARN/Body2Side\""));
    // The body's stored material comes from this model. The picture below becomes the weapon's
    // normal map, which is why the weapon reports _NORMALMAP.
    content.Copy(kSpearman, "ZARN_3D/TL3D_Body.glb");
    content.Copy(kPicture, "ZARN_3D/WPN_QUORIL_normal.png");
    LaunchWithLine("-zarn3dnative none -zarn3dmotion m2 -zarn3dfound 1 -zarn3ddebug nospec");
    LendOlderModel();

    const Hero hero = Deploy();
    const HeroLook& look = *hero->Layers().look;
    EXPECT_THAT(look.MatInfo, testing::StartsWith("shader=ZARN/Body2Side "));
    // The body ends with gloss 0 and _MATTE under nospec, while the weapon keeps its gloss of 0.4.
    EXPECT_THAT(look.MatInfo, HasSubstr(" gloss=0 glossScale=0 kw=_MATTE "));
    EXPECT_GT(look.Tris(), 100);
    EXPECT_THAT(DescribeMaterial(MaterialOf(hero, "WEAPON_DAI_DAO")),
                HasSubstr(" gloss=0.4 glossScale=1 kw=_NORMALMAP "));
}

TEST_F(OtherModels, TheOptionsDecideWhichClipIsTheNormalAttack) {
    // The copies replace the models at their own paths and rename a clip in each, since clips are
    // found by name.
    content.CopyModel(kMonk, kMonk, {{"CS_VAR", "RAWSLASH"}});
    content.CopyModel(kSpearman, kSpearman, {{"SK_TV_38", "ATTACKCOMBO"}});
    const struct {
        // The last member lists the clips of two requests in a row. The modular hero repeats a
        // single clip, whichever the options select; TV alternates between two, and its combo
        // option replaces the first of them.
        const char *code, *options, *attacks;
    } cases[] = {
        {"", "-zarncoreseq none", "ATTACK ATTACK"},
        {"", "-zarncoreseq none -zarn3dnative raw", "RAWSLASH RAWSLASH"},
        {"", "-zarncoreseq none -zarn3dcut b", "ATTACK_B ATTACK_B"},
        {"TV", "", "ATTACK ATTACK2"},
        {"TV", "-zarntvcombo 1", "ATTACKCOMBO ATTACK2"},
    };
    for (const auto& c : cases) {
        LaunchWithLine(c.options);
        const Hero hero = Deploy(c.code);
        EXPECT_EQ(Attacks(hero, 2), c.attacks) << c.options;
        Remove(hero);
    }
}

TEST_F(OtherModels, TheAdvancedSetPlaysItsAttacksAndPhrasesInTheOrderOfTheirNames) {
    const std::string model = "ZARN_3D/SECT/SECT_TY_LOW.glb";
    // The lower numbers get the later names, 111 becoming A2 and 114 A1, so an order taken from
    // the old names would be the wrong way round.
    content.CopyModel(model, model,
                      {{"SK_TY_111", "ADVX_A2"},
                       {"SK_TY_114", "ADVX_A1"},
                       {"SK_TY_117", "ADVX_S2"},
                       {"SK_TY_120", "ADVX_S1"}});
    EXPECT_EQ(Attacks(Deploy("TY"), 3), "ATTACK ATTACK2 ATTACK");

    Launch({"-zarnadvmotion", "1"});
    const Hero hero = Deploy("TY");
    // The advanced set makes a cycle of three and drops ATTACK2, so the fourth request is back at
    // ATTACK.
    EXPECT_EQ(Attacks(hero, 4), "ATTACK ADVX_A1 ADVX_A2 ATTACK");
    // One skill asked for three times: the phrases take turns and start again after the second.
    // The 3 s in between let each one end.
    for (const char* phrase : {"ADVX_S1", "ADVX_S2", "ADVX_S1"}) {
        hero->Layers().skills->SectPlaySkill("TY_123", {4, 0, 0});
        EXPECT_EQ(Playing(hero), phrase);
        RunFor(3);
    }
}

TEST_F(OtherModels, TheSpearSectTakesItsOtherModelAndItsAdvancedThrust) {
    // The third attack exists under this name in the _Q model alone, so seeing it proves that the
    // second model was loaded beside the first.
    content.CopyModel(kSpearman, "ZARN_3D/SECT/SECT_TV_LOW_Q.glb", {{"ATTACK3", "Q_ATTACK3"}});
    content.CopyModel(kSpearman, kSpearman, {{"SK_TV_38", "ADVX_THRUST"}});
    EXPECT_EQ(Attacks(Deploy("TV"), 3), "ATTACK ATTACK2 Q_ATTACK3");

    LaunchWithLine("-zarntvq 0 -zarnadvmotion 1");
    const Hero hero = Deploy("TV");
    // Without the _Q model the cycle has two steps, and the advanced thrust takes the place of the
    // first.
    EXPECT_EQ(Attacks(hero, 3), "ADVX_THRUST ATTACK2 ADVX_THRUST");
    // The third attack was the thrust again, so this is the contact time of that clip.
    EXPECT_EQ(hero->Layers().chain->SectContactS(), 0.7f);
}

TEST_F(OtherModels, APaletteColoursEveryWeaponThatHasNoTextureOfItsTier) {
    // The palette serves as the fallback. HIGH loses its own texture below and takes the palette,
    // while TOP is given one and keeps it.
    content.Copy(kPicture, "ZARN_3D/SECT/SECT_TV_SPEAR_palette.png");
    content.Copy(kPicture, "ZARN_3D/SECT/SECT_TV_SPEAR_TOP_basecolor.png");
    content.Remove("ZARN_3D/SECT/SECT_TV_SPEAR_HIGH_basecolor.png");
    const struct {
        const char *visual, *weapon;
        bool isPalette;
    } cases[] = {{"VYP:w10", "WEAPON_SPEAR_HIGH", true}, {"VYP:w11", "WEAPON_SPEAR_TOP", false}};
    for (const auto& c : cases) {
        const Hero hero = ZARN_Char3D::AttachCode(NodeAt({}), 1, "TV", c.visual);
        const Ref<Texture> texture = MaterialOf(hero, c.weapon)->MainTexture();
        EXPECT_EQ(texture->Name().ends_with("_palette"), c.isPalette) << texture->Name();
        // A palette holds flat colours side by side, and smooth filtering would mix neighbours at
        // their borders; hence point sampling for it and not for the other.
        EXPECT_EQ(texture->sampling.filter == TextureFilter::Point, c.isPalette);
    }
}

TEST_F(OtherModels, ASectMakesDoWithTheSharedClipsThatThereAre) {
    // With both shared files gone, the run falls back to another shared clip and the walk slot to
    // a walk that is not the sect's, with TV's standard stride.
    content.Remove("ZARN_3D/SECT/SECT_RUN2H.glb");
    content.Remove("ZARN_3D/SECT/SECT_WALK_M.glb");
    const HeroClips spear = HeroClips::Load("TV");
    EXPECT_TRUE(spear.sharedRunClip && !spear.run2h);
    EXPECT_TRUE(spear.slots[HeroSlot::WALK] && !spear.sectWalk);
    EXPECT_EQ(spear.WalkStride, HeroClips::WALK_STRIDE_M("TV"));

    content.CopyModel(kSpearman, "ZARN_BF/SECT_IDLE_F.glb", {{"IDLE", "SHARED_IDLE"}});
    Stage::room.inWorld = true;
    // In the world NMH_IDLE goes before the shared idle; once the option is set to 0, the shared
    // one is taken.
    EXPECT_EQ(ShortName(HeroClips::Load("NM").slots[HeroSlot::IDLE]), "NMH_IDLE");
    Launch({"-zarnnmmotion2", "0"});
    EXPECT_EQ(ShortName(HeroClips::Load("NM").slots[HeroSlot::IDLE]), "SHARED_IDLE");
    // The room is global, and later tests would otherwise start inside the world.
    Stage::room = {};
}

TEST_F(OtherModels, AHeroOnASkeletonOfItsOwnKeepsItsOwnClipsAndItsDeath) {
    // Shared clips address bones by name. With Hips renamed they no longer fit, so the hero has to
    // walk and die on the clips in its own file.
    content.CopyModel(kSpearman, kSpearman, {{"Hips", "Pelvis"}, {"SK_TV_38", "TV_DEATH"}});
    const Hero hero = Deploy("TV");
    const HeroClips& clips = hero->Rig().clips;
    EXPECT_FALSE(clips.sharedRunClip || clips.sectWalk);
    EXPECT_TRUE(clips.slots[HeroSlot::WALK]);
    ASSERT_TRUE(ZARN_Death3D::TrySpawn(hero->GetNode()));
    EXPECT_TRUE(logs.Has("dong tac chet TV_DEATH"));
}

}  // namespace
}  // namespace Orvessa::Testing
