/*
 * Sends sounds through the audio services and judges them by what they leave behind: rows in two
 * CSV files, the volumes of sources, counts of voices and recorded samples. Most tests first
 * launch with options that send the CSV files to a temporary folder, then make sounds, let
 * simulated time pass and read the rows back. Reading also deletes the file, so an expectation
 * covers just what happened since the previous read, and an extra or missing read shifts the ones
 * after it. The fixture's camera decides which positions count as in view.
 */
#include <gmock/gmock.h>

#include "core/files.hpp"
#include "core/strings.hpp"
#include "engine/assets/resources.hpp"
#include "engine/audio/audio_source.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "services/audio/audio_bus.hpp"
#include "services/audio/audio_mix.hpp"
#include "services/audio/audio_rec.hpp"
#include "services/audio/battle_sfx.hpp"
#include "services/audio/music.hpp"
#include "services/audio/sfx.hpp"
#include "services/audio/skill_audio.hpp"
#include "services/audio/sound_manager.hpp"
#include "services/audio/voices.hpp"
#include "sim/battle.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/room.hpp"
#include "stage/stage.hpp"
#include "stage/world_camera.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/engine/content_files.hpp"
#include "tests/support/engine/scene_test.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Keepwright {
namespace {

using testing::ElementsAre;
using enum ZarnPrio;

/// A WAV file that holds one level, so that every gain can be read off the mix.
std::string SteadyClip(float level, float seconds) {
    // The clip goes through a real file because the writer works on a path; the bytes are
    // returned, so the folder may vanish at the end of the function.
    const Testing::TemporaryFolder folder;
    WavWriter file(folder / "clip.wav", -32767);
    // The cast cuts the number of frames down to a whole one before it is multiplied by the
    // channels, so the clip cannot end in the middle of a frame.
    file.Append(std::vector(static_cast<std::size_t>(seconds * kMixRate) * kMixChannels, level));
    // The file is read while the writer is still alive, so it has to be completed here and not
    // left to a destructor.
    file.Finish();
    return Files::ReadText(folder / "clip.wav").value();
}

// Holds the camera, the listener and the output folder that the tests share. The view is centred
// on the origin and reaches 10 units to each side, which gives the positions in the tests their
// meaning: x = 8 is inside, x = 12 is not.
class Audio : public Testing::SceneTest {
protected:
    Audio() {
        camera->isMain = true;
        camera->orthographic = true;
        camera->orthographicSize = 10;
        camera->fixedAspect = 1;
        camera->GetNode()->SetPosition({0, 0, -10});
        camera->GetNode()->Add<AudioListener>();
    }

    // Appends the logging options to the test's own words. Rows finds its files only after this
    // has pointed the output at the folder, so it comes before the first sound.
    void Launch(std::vector<std::string> words = {}) {
        words.insert(words.end(), {"-zarnaudiolog", "auto", "-zarnaudiotrace", "auto", "-zarnout",
                                   out.Path().string()});
        Testing::LaunchWith(words);
    }

    /// The chosen columns of the rows written since the last call.
    std::vector<std::string> Rows(const char* file, std::initializer_list<int> columns) {
        // Rows that are still held back have to reach the file before it is read and removed, or
        // they would turn up in the next call's result.
        ZARN_AudioMix::TraceFlush();
        std::vector<std::string> rows;
        for (const auto& line : Strings::Words(Files::ReadText(out / file).value_or(""), "\n")) {
            std::vector<std::string> cells;
            for (const int column : columns) {
                // Columns count from zero. The heading goes through here as well before it is
                // skipped, so it needs as many columns as are asked for.
                cells.push_back(Strings::Split(line, ',').at(column));
            }
            // The heading is told from the data by its first column, "t".
            if (!line.starts_with("t,")) {
                rows.push_back(Strings::Join(cells, " "));
            }
        }
        // Removal is what limits the next call to new rows. A file that does not exist is no error
        // here and gives an empty result above.
        std::filesystem::remove(out / file);
        return rows;
    }

    // Set, priority and outcome of the logged events, joined as in "bell Nearby PLAY". Calling it
    // and ignoring the result clears the log.
    std::vector<std::string> Events() { return Rows("audio_log.csv", {1, 3, 6}); }

    Testing::TemporaryFolder out;
    // Created by its initializer, so that it exists when the constructor's body sets it up.
    Handle<Camera> camera = Node::Create("Camera")->Add<Camera>();
};

TEST_F(Audio, BusesFollowNamesPreferencesAndMutes) {
    const std::pair<const char*, ZarnBus> sets[] = {
        {"sl_effort_light", ZarnBus::Voice}, {"ui_effort", ZarnBus::UI},
        {"rainfall", ZarnBus::Ambience},     {"kim_reflect", ZarnBus::Skills},
        {"wl_boar", ZarnBus::Wildlife},      {"@sfx_swing_light", ZarnBus::Combat}};
    for (const auto& [set, bus] : sets) {
        EXPECT_EQ(ZARN_AudioBus::OfSet(set), bus) << set;
    }

    Launch();
    // Reload finds music at 0 with an earlier level of 0.6, restores that level and drops the key.
    // With the master at 0.5 the bus then reads 0.6 * 0.5 = 0.3.
    Preferences::SetFloat("zarn_vol_music", 0);
    Preferences::SetFloat("zarn_mute_prev_1", 0.6f);
    ZARN_AudioBus::Set(ZarnBus::Master, 0.5f);
    // A temporary level does not outlast Reload: the source tracked below gets 0.4 * 0.5 = 0.2,
    // where a UI bus still at 0 would silence it.
    ZARN_AudioBus::SetTemp(ZarnBus::UI, 0);
    ZARN_AudioBus::Reload();
    EXPECT_FLOAT_EQ(ZARN_AudioBus::V(ZarnBus::Music), 0.3f);
    EXPECT_FALSE(Preferences::Has("zarn_mute_prev_1"));

    const auto source = Node::Create("Rain")->Add<AudioSource>();
    ZARN_AudioBus::Track(source, ZarnBus::UI, 0.4f);
    EXPECT_FLOAT_EQ(source->Volume(), 0.2f);
    // The mute is stored before the manager is created and reaches the tracked source as frames
    // run. Music keeps its 0.3, so this mute does not touch that bus.
    Preferences::SetInt("sound_mute", 1);
    SoundManager::Create();
    RunFrames();
    EXPECT_EQ(source->Volume(), 0);
    EXPECT_FLOAT_EQ(ZARN_AudioBus::V(ZarnBus::Music), 0.3f);
}

TEST_F(Audio, AClickThatComesTooSoonDoesNotPutOffTheNext) {
    Launch();
    SoundManager::Create();
    for (int frame = 0; frame < 3; ++frame) {
        // The interval is one and a half frames. The tap in frame 0 plays, the one in frame 1 is
        // too early, and the one in frame 2 plays because two frames have passed since the last
        // tap that was heard. If the refused tap restarted the wait, the third would be lost too.
        // The 0.700 in the result comes from Click.
        ZARN_Sfx::Ui("ui_tap", 1, 1.5f * kFrameSeconds);
        RunFrames();
    }
    RunFor(0.1f);
    SoundManager::Click();
    EXPECT_THAT(Rows("audio_trace.csv", {2}), ElementsAre("1.000", "1.000", "0.700"));
}

TEST_F(Audio, TheMixerThinsOutWhatIsDenseFarOrUnimportant) {
    Testing::FileSet files;
    // The numbering has a gap at 03, and the set ends there: bell_04 is not counted, which leaves
    // two clips.
    for (const char* name : {"ZARN_SFX3/bell_01", "ZARN_SFX3/bell_02", "ZARN_SFX3/bell_04"}) {
        files[name + std::string(".wav")] = SteadyClip(0.1f, 1);
    }
    // Sixteen clips of one second, more than the mixer will play at once. A name with "@"
    // addresses one of them directly, without a set.
    for (int index = 0; index < 16; ++index) {
        files[fmt::format("ZARN_SFX/{}.wav", index)] = SteadyClip(0.1f, 1);
    }
    const Testing::TemporaryContent content(files);
    Launch();
    EXPECT_EQ(ZARN_AudioMix::Set("bell").size(), 2u);

    // The numbers are the frames to run after each event. The second bell falls in the same frame
    // as the first and is too early, the third plays three frames later, and the fourth meets two
    // bells that are still sounding.
    for (const int frames : {0, 3, 3, 0}) {
        ZARN_AudioMix::Event("bell", {0, 0, 0}, Nearby, 1);
        RunFrames(frames);
    }
    ZARN_AudioMix::Event("absent", {0, 0, 0}, Nearby, 1);
    // At x = 12 the event is out of view, which drops it as Nearby but not as DangerEnemy. At y =
    // 8 it is in view but far out, so the mixer lowers it from Nearby to Distant.
    ZARN_AudioMix::Event("@0", {12, 0, 0}, Nearby, 1);
    ZARN_AudioMix::Event("@0", {12, 0, 0}, DangerEnemy, 1);
    ZARN_AudioMix::Event("@1", {0, 8, 0}, Nearby, 1);
    EXPECT_THAT(Events(),
                ElementsAre("bell Nearby PLAY", "bell Nearby DROP_INTERVAL", "bell Nearby PLAY",
                            "bell Nearby DROP_CONCURRENCY", "absent Nearby MISSING",
                            "@0 Nearby DROP_OFFSCREEN", "@0 DangerEnemy PLAY", "@1 Distant PLAY"));
    // The first two clips in the trace are the two bells that played; a set must not repeat the
    // same clip at once.
    const std::vector<std::string> clips = Rows("audio_trace.csv", {1});
    EXPECT_NE(clips.at(0), clips.at(1));

    // Ten more clips join the two bells, @0 and @1 and use up the budget. @12 then takes the voice
    // of @1, the one Distant sound, while @13 finds none that ranks below itself.
    for (int index = 2; index < 12; ++index) {
        ZARN_AudioMix::Event(fmt::format("@{}", index), {0, 0, 0}, Nearby, 1);
    }
    // Called to clear the log, so that the next expectation sees @12 and @13 alone.
    Events();
    ZARN_AudioMix::Event("@12", {0, 0, 0}, Nearby, 1);
    ZARN_AudioMix::Event("@13", {0, 0, 0}, Nearby, 1);
    EXPECT_THAT(Events(), ElementsAre("@12 Nearby STEAL", "@13 Nearby DROP_BUDGET"));
    EXPECT_EQ(FindFirst<VoicePool>()->CountOf("@1"), 0);

    // The last argument delays the event past StopAll, which ends what is sounding but not what is
    // still to come. The row says PLAY and not STEAL because the voices are free by the time @14
    // starts.
    ZARN_AudioMix::Event("@14", {0, 0, 0}, PlayerAction, 1, 0.3f);
    ZARN_AudioMix::StopAll();
    EXPECT_EQ(FindFirst<VoicePool>()->CountOf("@12"), 0);
    RunFor(0.5f);
    EXPECT_THAT(Events(), ElementsAre("@14 PlayerAction PLAY"));
}

TEST_F(Audio, ArrowsAreHeardFromReleaseToImpact) {
    Launch();
    Data::Unit archer;
    archer.rangedSpeed = 2;
    archer.zarnElement = 1;
    // The wall stands one unit from the point that is shot at, and the impact sounds of stone.
    const ZARN_BattleSfx::BuildingSpot wall[] = {{{3, 1, 0}, Data::BuildingID::wall}};
    const ZARN_BattleSfx::Field field{.buildings = wall, .metalTuning = true};
    ZARN_BattleSfx::UnitAttack(field, {.at = {0, 0, 0}, .data = &archer}, {3, 0, 0});
    // The flight is still under way after 1.3 seconds and over by 1.45, so the impact has to show
    // up in the second read and not in the first.
    RunFor(1.3f);
    EXPECT_THAT(Events(), ElementsAre("bow_release Nearby PLAY", "arrow_flight Distant PLAY",
                                      "bow_draw Distant PLAY"));
    RunFor(0.15f);
    EXPECT_THAT(Events(), ElementsAre("arrow_stone Nearby PLAY"));

    // A tower with the default id shoots a bow at the hero, heard as release, whiz and a hit on
    // armor at raised priorities. With the id of a cannon the same call gives one plain clip.
    Data::Building tower;
    const ZARN_BattleSfx::Troop hero{.at = {2, 0, 0}, .data = &archer, .isHero = true};
    ZARN_BattleSfx::BuildingAttack(field, {0, 0, 0}, &tower, hero);
    RunFor(1);
    tower.id = Data::BuildingID::cannon;
    ZARN_BattleSfx::BuildingAttack(field, {0, 0, 0}, &tower, hero);
    EXPECT_THAT(Events(), ElementsAre("bow_release DangerEnemy PLAY", "arrow_whiz DangerEnemy PLAY",
                                      "arrow_armor PlayerHitConfirm PLAY", "@sfx_bow Nearby PLAY"));
}

TEST_F(Audio, WithoutTheMixerClipsAreThrottled) {
    Launch({"-zarnaudio2", "0"});
    for (int frame = 0; frame < 10; ++frame) {
        // One call per frame at a place far outside the view. Three of the ten calls play, at
        // 0.180, and the other seven are counted as throttled.
        ZARN_BattleSfx::Play("sfx_bow", 1, {100, 0, 0});
        RunFrames();
    }
    EXPECT_THAT(Rows("audio_trace.csv", {2}), ElementsAre("0.180", "0.180", "0.180"));
    EXPECT_EQ(ZARN_BattleSfx::Throttled, 7);
}

TEST_F(Audio, SkillsRankByCasterAndTheWorldByWhatIsInView) {
    Launch();
    using Ev = ZARN_SkillAudio::Ev;
    // The caster decides the rank: the hero's own release is a PlayerAction, while a contact
    // without a caster is an ImportantImpact. An effect that is not known returns false and leaves
    // no row.
    Stage::SetHeroNode(Node::Create("Hero"));
    ZARN_SkillAudio::Fire("VFX_NM_PHIEUTUYET_01", Ev::Release, {}, Stage::HeroNode());
    ZARN_SkillAudio::Fire("VFX_NM_PHIEUTUYET_01", Ev::TargetContact, {}, {});
    EXPECT_FALSE(ZARN_SkillAudio::Fire("VFX_OTHER", Ev::Release, {}, {}));
    // Of these three calls a single one is heard, as elem_hoa.
    ZARN_SkillAudio::Elemental(6, 1, {}, true);
    ZARN_SkillAudio::Elemental(4, 0, {}, true);
    ZARN_SkillAudio::Elemental(4, 1, {}, false);
    // Without this camera At3D has no view to judge by. The first position lies behind the camera
    // at z = -10 and is refused even for a PlayerAction; at x = 15 only DangerEnemy gets through.
    // The refused calls leave no row at all, unlike events given straight to the mixer.
    Stage::worldCamera = camera;
    ZARN_Sfx::At3D("sl_foot", {0, 0, -20}, PlayerAction, 1);
    ZARN_Sfx::At3D("sl_foot", {15, 0, 0}, Nearby, 1);
    ZARN_Sfx::At3D("sl_foot", {15, 0, 0}, DangerEnemy, 1);
    // The interval belongs to the set and not to the place, so the second reflection is dropped
    // although it happens elsewhere.
    ZARN_AudioMix::OnReflect({2, 0, 0});
    ZARN_AudioMix::OnReflect({});
    RunFor(0.1f);
    EXPECT_THAT(Events(),
                ElementsAre("nm96_launch PlayerAction PLAY", "nm96_contact ImportantImpact PLAY",
                            "elem_hoa Nearby PLAY", "sl_foot DangerEnemy PLAY",
                            "kim_reflect ImportantImpact PLAY",
                            "kim_reflect ImportantImpact DROP_INTERVAL"));
}

// Answers yes to the question about the instance, so that the cases below differ just in the room
// and in which figure acts.
class Figure : public HeroFigure {
    bool IsSectInstance() const override { return true; }
};

TEST_F(Audio, OnlyAHeroWhomTheViewFollowsIsHeardFromAnywhere) {
    Launch();
    const Handle<Figure> own = Node::Create("Own")->Add<Figure>();
    const Handle<Figure> other = Node::Create("Other")->Add<Figure>();
    // All cases sound at x = 20, out of view. Outside the world any figure is heard as
    // PlayerAction; in the world only the own figure is, and in a war not even that one. The
    // others fall to ImportantImpact and are dropped.
    const struct {
        Stage::RoomState room;
        Handle<Figure> hero;
        const char* heard;
    } cases[] = {
        {{}, other, "sl_foot PlayerAction PLAY"},
        {{.inWorld = true, .ownFigure = own}, own, "sl_foot PlayerAction PLAY"},
        {{.inWorld = true, .ownFigure = own}, other, "sl_foot ImportantImpact DROP_OFFSCREEN"},
        {{.inWorld = true, .isWar = true, .ownFigure = own},
         own,
         "sl_foot ImportantImpact DROP_OFFSCREEN"}};
    for (const auto& c : cases) {
        Stage::room = c.room;
        ZARN_SkillAudio::OfHero(c.hero, "sl_foot", {.at = {20, 0, 0}});
        EXPECT_THAT(Events(), ElementsAre(c.heard));
        // Lets the step of one case end before the next, so that no limit on repeated sounds
        // decides the outcome.
        RunFor(1);
    }
    // The room is static and would carry over into later tests.
    Stage::room = {};
}

TEST_F(Audio, StemsFollowTheBattle) {
    Launch({"-zarnmusic", "auto"});
    const auto battle = std::make_shared<Battle>();
    Stage::ShowBattle({.battle = battle});
    Stage::SetShowing(Stage::View::Battle, true);
    ASSERT_TRUE(ZARN_Music::Intercept(true));
    // Waits out the fades, then gives the volumes as percentages of the full level, 1.05 * 0.34 *
    // 0.8 = 0.2856. The first source on the node is left out, as the five stems come after it.
    const auto levels = [] {
        RunFor(1.5f);
        std::vector<int> percents;
        for (const auto& source : ZARN_Music::Ensure()->GetNode()->GetAll<AudioSource>()) {
            percents.push_back(RoundToInt(100 * source->Volume() / (1.05f * 0.34f * 0.8f)));
        }
        return std::vector(percents.begin() + 1, percents.end());
    };
    EXPECT_THAT(levels(), ElementsAre(100, 55, 0, 25, 0));

    // Time, progress and a hero with 30 of 100 health change together, so this shows that all
    // stems can reach their full level, not which value drives which stem.
    battle->frameCount = 100;
    battle->percentage = 0.6;
    auto& hero = battle->_units.emplace_back();
    hero.unit.id = Data::UnitID::chuongmon;
    hero.unit.health = 100;
    hero.health = 30;
    EXPECT_THAT(levels(), ElementsAre(100, 100, 100, 100, 100));
}

TEST_F(Audio, OverlappingDucksKeepTheDeeperUntilTheLaterEnd) {
    Launch({"-zarnmusic", "current"});
    SoundManager::Create();
    const Handle<AudioSource> music = SoundManager::instanse->musicSource;
    // Taken before the music starts, as the reference for the undisturbed level.
    const float full = music->Volume() * 0.75f * 0.8f;
    SoundManager::instanse->PlayMusic(SoundManager::instanse->mainMusic);
    // The first duck is deeper but ends after 0.5 seconds, the second is weaker and lasts 2. At
    // 1.9 seconds the level is still 0.35 and not 0.7; once the second has ended it is back to
    // full.
    ZARN_MusicDuck::Duck(0.5f, 0.35f);
    ZARN_MusicDuck::Duck(2, 0.7f);
    RunFor(1.9f);
    EXPECT_TRUE(music->IsPlaying());
    EXPECT_NEAR(music->Volume(), full * 0.35f, 1e-4);
    RunFor(1);
    EXPECT_NEAR(music->Volume(), full, 1e-4);
}

TEST_F(Audio, RecordingsHoldMusicDuckingAndAPannedEvent) {
    const Testing::TemporaryContent content({{"ZARN_MUSIC/EL_WX_HOME.wav", SteadyClip(0.25f, 1)},
                                             {"ZARN_SFX/knock.wav", SteadyClip(0.25f, 1)}});
    const std::filesystem::path recording = content.folder / "content/recording.wav";
    Launch({"-zarnaudiorec", recording.string(), "-zarnaudiorecsec", "4"});
    ZARN_AudioMix::Init();
    // A second recorder on the listener's node runs beside the one from the launch options, and
    // both files must pass the same checks. It opens before the music starts, so that both share
    // one timeline.
    const auto tap = camera->GetNode()->Add<ZARN_RecAudioTap>();
    tap->Open(out / "tap.wav");
    tap->Listen();
    ZARN_Music::Intercept(false);
    RunFor(1.5f);
    // The duck covers 1.5 to 2.5 seconds and the knock begins at 3.0, so the samples below at 1.2,
    // 2.2 and 3.5 seconds meet music alone, ducked music and music with the knock.
    ZARN_MusicDuck::Duck(1, 0.5f);
    RunFor(1.5f);
    ZARN_AudioMix::Event("@knock", {-6, 0, 0}, Nearby, 1);
    RunFor(1.2f);
    tap->Close();

    for (const auto& path : {recording, out / "tap.wav"}) {
        const Ref<AudioClip> heard = AudioClip::FromFile({.path = "heard",
                                                          .extension = ".wav",
                                                          .bytes = Files::ReadText(path).value(),
                                                          .source = Resources::BuiltIn()});
        const auto level = [&](float seconds, int channel) {
            return heard->Sample(static_cast<std::size_t>(seconds * kMixRate), channel);
        };
        const float music = Mixer::kGain * 0.25f * 0.36f * 0.8f;
        // The recording stops at the 4 seconds asked for, while the tap runs until it is closed,
        // after 1.5 + 1.5 + 1.2 = 4.2.
        EXPECT_NEAR(heard->Length(), path == recording ? 4 : 4.2, 0.05);
        EXPECT_NEAR(level(1.2f, 0), music, 0.002);
        EXPECT_NEAR(level(2.2f, 0), music * 0.72f, 0.002);
        // Taking the music away leaves the knock in each channel. At x = -6 it sits to the left,
        // so the right channel has 0.55 of the left one's level.
        EXPECT_NEAR((level(3.5f, 1) - music) / (level(3.5f, 0) - music), 1 - 0.45f, 0.02);
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
