// What a replay shows of a hero's skills: as much as the raid did.
#include <gmock/gmock.h>

#include "battle/ui_scout.hpp"
#include "effects/weight/hit_stop.hpp"
#include "engine/render/camera.hpp"
#include "engine/text/world_text.hpp"
#include "heroes/crescent/crescent_log.hpp"
#include "server/hero/skills.hpp"
#include "skills/skill_bench.hpp"
#include "skills/spear/counts.hpp"
#include "tests/app/hero_control_test.hpp"
#include "tests/support/core/log_capture.hpp"
#include "tests/support/heroes/hero_test.hpp"
#include "tests/support/sim/raid.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;

// The parameters are made before any test runs, so `drawn` holds the address of a counter, and its
// value is read only after the replay has played.
struct Replayed {
    std::string skill;
    std::string route;
    /// It counts what only this skill draws.
    const int* drawn = nullptr;
};

// GoogleTest finds this by the argument's namespace and prints the skill's name instead of the raw
// bytes.
void PrintTo(const Replayed& replayed, std::ostream* out) {
    *out << replayed.skill;
}

class ReplayedHero : public HeroControl, public testing::WithParamInterface<Replayed> {
protected:
    static constexpr int kCastAt = 40;

    /// Plays a raid to which a hero came alone, and used his only skill on the nearest building.
    /// The viewer is of another sect.
    void Watch(const Replayed& replayed) {
        SignIn({.seeds = {"SECT_08_R1", "veteran"}, .login = "hero_99"});
        Await([] { return ZARN_SliceClient::PvpHero().has_value(); });
        // The viewer's own hero serves as the pattern for the raider, who then gets the sect,
        // route and skill of the case.
        Data::Unit raider = *ZARN_SliceClient::PvpHero();
        // The first seven characters of a route are its sect: "SECT_01_R1" gives "SECT_01".
        raider.zarnSect = replayed.route.substr(0, 7);
        raider.zarnRoute = replayed.route;
        // The skill is looked up in the realm, so the slot has to be filled on the server's side.
        server->Do([&](Server::Realm& realm) {
            raider.zarnSlots = {Server::CastAt(
                realm, *Server::FindSkill(realm, "SKILL_" + replayed.skill), /*level=*/1)};
        });
        Data::BattleReport report = Samples::Raid(1);
        report.totalFrames = 400;
        // Otherwise the skill could go off by itself, and the picture would not show the recorded
        // command.
        raider.zarnSlots.front().autoCast = false;
        Data::ZarnCmd cast{.type = Data::ZarnCmdType::kCast, .b = 0, .gx = 400, .gy = 400};
        cast.dx = 707;
        cast.dy = 707;
        // The hero has to stand on the field before he can be commanded: he comes in frame 1 and
        // casts in frame 40.
        report.frames = {
            {.frame = 1, .units = {{.id = raider.databaseID, .x = 0, .y = 0, .unit = raider}}},
            {.frame = kCastAt, .cmds = {cast}}};
        Receive(RequestsID::BATTLEREPORT, 1, report, Data::Player{.name = "x"});
        Press("PanelReport/ButtonPlay");
        LookAt({2, 2}, 4);
    }
    // There is a battle to ask only after Watch has pressed play.
    static int Frame() { return UI_Scout::instanse->field.battle->frameCount; }
};

TEST_P(ReplayedHero, UsesHisSkillsAsInTheRaid) {
    // Made before Watch, so that errors while the replay loads count as well.
    const LogCapture log;
    Watch(GetParam());
    FightUntil([] { return Frame() >= kCastAt; });
    const Vec3 eye = Camera::Main()->GetNode()->Position();
    std::vector<Bitmap> moments;
    for (int moment = 0; moment < 12; ++moment) {
        const Bitmap screen = Draw();
        // Exact equality is meant: the skill may not move the viewer's camera at all.
        EXPECT_EQ(Camera::Main()->GetNode()->Position(), eye);
        // Cuts 480x320 out of the middle. A screen of 1280x720 is cut from (400, 200).
        moments.push_back(
            screen.Cropped({screen.Width() / 2 - 240, screen.Height() / 2 - 160, 480, 320}));
        FightFor(4);
    }
    KeepPicture(Strip(moments, 4), "replay_" + GetParam().skill);
    EXPECT_GT(*GetParam().drawn, 0);
    // Neither counter may have moved, since a replay is only watched and must not halt or jolt.
    EXPECT_EQ(ZARN_HitStop::Stops + ZARN_CinePunch::Punches, 0);
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

// A reference, so that the addresses taken below are those of the live counters and not of a copy.
const Skills::SkillCounts& kCounts = ZARN_SkillBench::counts;

// The name of a case is its skill, which must therefore be unique and made of letters, digits and
// underscores.
INSTANTIATE_TEST_SUITE_P(
    Skills, ReplayedHero,
    testing::Values(Replayed{"SL_DAO_24", "SECT_01_R1", &CrescentStats::Sk24Impacts},
                    Replayed{"SL_DAO_26", "SECT_01_R1", &CrescentStats::Sk26Plays},
                    Replayed{"SL_CON_25", "SECT_01_R2", &kCounts.KimChungCasts},
                    Replayed{"DT_219", "SECT_12_R1", &kCounts.LbStarts},
                    Replayed{"NM_96", "SECT_02_R1", &kCounts.Contacts},
                    Replayed{"CL_178", "SECT_10_R1", &kCounts.SigCasts},
                    Replayed{"TV_38", "SECT_03_R1", &SpearSect::counts.Suppressed}),
    [](const auto& replayed) { return replayed.param.skill; });

}  // namespace
}  // namespace Orvessa::Keepwright
