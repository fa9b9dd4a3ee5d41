// Plays the skills, blows and seals that are drawn with particle files.
#include "core/files.hpp"
#include "engine/assets/resources.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/time.hpp"
#include "heroes/signals.hpp"
#include "skills/cast_routes.hpp"
#include "skills/nga_mi/palm_numbers.hpp"
#include "skills/particles/effect_shots.hpp"
#include "skills/particles/luc_mach_fx.hpp"
#include "skills/particles/particle_files.hpp"
#include "skills/particles/sect_seals.hpp"
#include "skills/particles/skill_particles.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/skills/skill_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

// Casts skills through ZARN_EfkNC, raises the events of blows by hand or plays files directly, and
// then checks by the number of live particles that something was shown and that it ended.
class ParticleSkills : public SkillTest {
protected:
    void Enter(std::vector<std::string> options) {
        // Put after the options of the test, so each test gets the bench at 0, unlike EveryEffect,
        // which sets it to 1.
        options.insert(options.end(), {"-zarnbench", "0"});
        SignIn({.options = options});
    }

    HeroCast CastOf(const std::string& skill) const {
        HeroCast cast{.figure = hero->GetNode(), .building = target, .point = targetAt};
        cast.skill.skillId = skill;
        cast.skill.castTime = 0.4f;
        return cast;
    }

    static Bitmap Middle(Int2 size = {400, 300}) {
        const Bitmap screen = Draw();
        return screen.Cropped(
            {(screen.Width() - size.x) / 2, (screen.Height() - size.y) / 2, size.x, size.y});
    }

    /// A strip of what follows.
    static void Film(const std::string& name, int pictures = 12) {
        // Draws before it runs a frame, so the first picture shows the state at the call.
        std::vector<Bitmap> moments;
        for (int i = 0; i < pictures; ++i) {
            moments.push_back(Middle());
            RunFrames(1);
        }
        KeepPicture(Strip(moments, 4), name);
    }
};

TEST_F(ParticleSkills, EveryFileIsSoundAndEnds) {
    Enter({});
    const FixedStep pace(0.05f);
    std::vector<Bitmap> pictures;
    int seals = 0;
    for (const std::string& file : Resources::BuiltIn().List("ZARN_EFK")) {
        if (!file.ends_with(".json") || file.find("sprite") != std::string::npos) {
            continue;
        }
        const bool isSkill = file.find("/NC/") != std::string::npos;
        // A file under NC is named by what follows its last slash, another by what follows the
        // last _01_, which it must therefore contain. The 5 taken off below are the length of
        // .json: ZARN_EFK/NC/ABC.json has 20 characters and its name starts at 12, which leaves 3,
        // ABC.
        const std::size_t start = file.rfind(isSkill ? "/" : "_01_") + (isSkill ? 1 : 4);
        const std::string name = file.substr(start, file.size() - start - 5);
        const Handle<ParticlePlayer> effect = ZARN_EfkLab::Play(
            (isSkill ? "NC/" : "") + name, {.at = targetAt - kForward,
                                            .scale = Vec3(1.5f * ZARN_EfkNC::ScaledCell()),
                                            .order = 29000});
        ASSERT_TRUE(effect) << file;
        // The most over three frames, because a file need not show a particle in its first one.
        int most = 0;
        for (int moment = 0; moment < 3; ++moment) {
            RunFrames(1);
            most = std::max(most, ZARN_EfkLab::Instances());
            pictures.push_back(Middle({170, 170}));
        }
        EXPECT_GT(most, 0) << name;
        // A short effect may have ended within the three frames, and its handle is then empty.
        if (effect) {
            effect->Stop();
        }
        // The handle empties itself when the player is gone, so nothing else has to report the
        // end.
        EXPECT_TRUE(RunUntil([&] { return !effect; }, 3)) << name;
        seals += name.ends_with("_SEAL") ? 1 : 0;
    }
    // Counted by the ending of the name. A new seal file has to raise this number.
    EXPECT_EQ(seals, 12);
    KeepPicture(Strip(pictures, 9), "skill_particle_files");
    EXPECT_EQ(ZARN_EfkLab::Instances(), 0);
}

TEST_F(ParticleSkills, DrawEverySkillThatTheOptionNamesAndLeaveNothing) {
    Enter({"-zarnefknc", "all", "-zarnnmmotion2", "1"});
    const FixedStep pace(0.05f);
    // Plays one skill and waits until its particles must be gone. With heroGoes the hero is
    // destroyed 0.2 s into the cast, and the effect has to end without him.
    const auto playOut = [this](const std::string& skill, bool heroGoes) {
        EXPECT_TRUE(ZARN_EfkNC::NmSkill(CastOf(skill))) << skill;
        if (heroGoes) {
            RunFrames(4);
            hero->GetNode()->Destroy();
        } else {
            Film("particles_" + skill, 14);
        }
        RunFor(3);
        EXPECT_EQ(ZARN_EfkLab::Instances(), 0) << skill;
    };
    // Played before the nodes are counted, so that what a first effect leaves for good is not held
    // against the skills below.
    playOut("SKILL_DM_72", false);
    const std::size_t nodes = Node::Roots().size();
    for (const char* skill :
         {"SKILL_DM_74", "SKILL_CB_128", "SKILL_CB_131", "SKILL_MG_194", "SKILL_MG_202",
          "SKILL_DT_223", "SKILL_NM_96", "SKILL_TV_41", "SKILL_TV_823"}) {
        playOut(skill, false);
        EXPECT_LE(Node::Roots().size(), nodes + 2) << skill;
    }
    EXPECT_EQ(ZARN_LucMachFx::Swords, 36);
    // The option at all does not make each skill draw particles: for this one NmSkill must refuse
    // the cast and return false.
    EXPECT_FALSE(ZARN_EfkNC::NmSkill(CastOf("SKILL_CL_175")));
    // Must stay last, since it destroys the hero whom CastOf needs.
    playOut("SKILL_DM_74", true);
}

TEST_F(ParticleSkills, ThePalmsNumberWaitsForItsContact) {
    Enter({"-zarnefknc", "all", "-zarnnmmotion2", "1"});
    const FixedStep pace(0.05f);
    const NumberHolder numbers = PalmNumbers::Holder();
    int shown = 0;
    const HeroNumber number{
        .show = [&shown] { ++shown; }, .isSkill = true, .skillId = "SKILL_NM_96"};
    // True means that the holder keeps the number and will show it later itself.
    EXPECT_TRUE(numbers.offer(number));
    RunFrames(2);
    ZARN_EfkNC::NmSkill(CastOf("SKILL_NM_96"));
    RunFrames(14);
    numbers.tick();
    // The palm is under way, so the number is still held 0.8 s after it was offered, even though
    // tick asks for it.
    EXPECT_EQ(shown, 0);
    RunFrames(6);
    EXPECT_EQ(shown, 1);

    EXPECT_TRUE(numbers.offer(number));
    // No cast follows this offer. Without a palm to wait for, the number must be let go within 0.5
    // s, or it would never be seen.
    RunFor(0.5f);
    numbers.tick();
    EXPECT_EQ(shown, 2) << "its palm did not come";
}

TEST_F(ParticleSkills, FollowTheBlowsOfTheirParts) {
    Enter({"-zarnefknc", "all"});
    const FixedStep pace(0.05f);
    HeroRig& rig = hero->Rig();
    // The events are raised directly, without a battle, so the check covers only what the
    // particles do on hearing them. The counts below must show one reaction for each event raised,
    // and 0 for edge and water.
    AttackEvents::swingStarted.Raise(rig);
    RunFor(0.3f);
    const int trail = ZARN_EfkLab::Instances();
    EXPECT_GT(trail, 0);
    AttackEvents::bladeLanded.Raise(rig, rig.RoomGround() + kUp, kRight);
    CrescentEvents::peeled.Raise(rig.Position(), {1, 0});
    CrescentEvents::struck.Raise(targetAt, true);
    AttackEvents::spearStruck.Raise({.tip = rig.Position(), .direction = kRight});
    EXPECT_TRUE(ZARN_EfkNC::Stats().starts_with("impact 1 edge 0 peel 1 sk24hit 1 water 0"));
    EXPECT_EQ(ZARN_EfkNC::counts.Trails, 1);
    EXPECT_EQ(ZARN_EfkNC::counts.TvTipFlashes, 1);
    RunFor(2);
    EXPECT_EQ(ZARN_EfkLab::Instances(), 0) << "the trail ends soon after the contact";

    SkillParticles::PreviewNm96Old(rig.host, targetAt);
    EXPECT_TRUE(SkillParticles::DmDart(rig.host, targetAt, 0.4f));
    Film("particles_dart");
    RunFor(1.5f);
    EXPECT_EQ(ZARN_EfkLab::Playing(), 0);
}

TEST_F(ParticleSkills, ASealShowsAtMostEveryFewSeconds) {
    // Needs no sign-in, so it comes before Enter. A number of three digits and an empty name both
    // give no seal.
    for (const auto& [sect, seal] : {std::pair{"SECT_01", "GOLD_SEAL"},
                                     {"SECT_02", "BLUE_SEAL"},
                                     {"SECT_12", "S12_SEAL"},
                                     {"SECT_123", ""},
                                     {"", ""}}) {
        EXPECT_EQ(SectSeals::SealFor(sect), seal);
    }
    Enter({"-zarnefkseal", "1"});
    RunFor(3);
    const FixedStep pace(0.1f);
    SectSeals::HeroSkillSeal(hero->GetNode(), "SECT_07");
    EXPECT_EQ(SectSeals::SealPlays, 1);
    Film("skill_seal_under_sprite", 8);
    SectSeals::HeroSkillSeal(hero->GetNode(), "SECT_07");
    // Only 0.8 s have passed since the first seal, so this one is counted as skipped and not
    // played.
    EXPECT_EQ(SectSeals::SealSkipped, 1);

    // Brings the time since the first seal to 3.3 s. The next seal is for a unit with a 3D figure
    // of its own, where the first was filmed with the hero.
    RunFor(2.5f);
    const Handle<Node> unit = Node::Create("own");
    unit->SetPosition(targetAt - kUp);
    ASSERT_TRUE(ZARN_Char3D::Attach(unit, ZARN_DirSprite::Attach(unit, "VYP:a0:h0:w0")));
    RunFrames(2);
    SectSeals::HeroSkillSeal(unit, "SECT_07");
    EXPECT_EQ(SectSeals::SealPlays, 2);
    Film("skill_seal", 8);
}

TEST_F(ParticleSkills, AreFilmedIntoAFolder) {
    const TemporaryFolder folder;
    Enter({"-zarnefkncshot", (folder / "shots").string()});
    EffectShots::ShotSeq({.name = "SERIES", .at = targetAt, .count = 3, .maxPer = 1});
    // The same series again adds no pictures, because maxPer allows it once. That leaves 3 of the
    // series and 4 of the moments, the 7 files expected below.
    EffectShots::ShotSeq({.name = "SERIES", .at = targetAt, .count = 3, .maxPer = 1});
    EffectShots::ShotAfter("MOMENTS", {12.4f, 7});
    RunFrames(20);
    std::set<std::string> names;
    for (const auto& entry : std::filesystem::directory_iterator(folder / "shots")) {
        names.insert(entry.path().filename().string());
    }
    EXPECT_EQ(names.size(), 3u + 4);
    // The name carries the point without its fraction: 12.4 becomes x12.
    EXPECT_TRUE(names.contains("MOMENTS_0_f14_x12_y7.jpg"));

    // A text file now stands where the folder was, so no picture can be written. The failure must
    // be logged once, not for each picture of the moments.
    std::filesystem::remove_all(folder / "shots");
    EXPECT_TRUE(Files::WriteText(folder / "shots", "in the way"));
    EffectShots::ShotAfter("MOMENTS", {0, 0});
    RunFrames(20);
    EXPECT_EQ(logs.Count("[ZARN_VFXSHOT] khong ghi duoc"), 1);
}

}  // namespace
}  // namespace Orvessa::Testing
