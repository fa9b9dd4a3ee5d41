// How the room client draws and finds the heroes that the server moves.
#include <gtest/gtest.h>

#include "net/wire/rooms/codes.hpp"
#include "realtime/control/targeting.hpp"
#include "realtime/entities/samples.hpp"
#include "realtime/log/statistics.hpp"

namespace Orvessa::Keepwright {
namespace {

// Puts snapshots and entities in place by hand and checks what is read from them: a drawn position
// for a moment between snapshots, the enemies within reach of a point, and a percentile. Team,
// position and the fallen flag decide who can be a target.
TEST(MpSamples, GlideBetweenTwoSnapshotsAndJumpWhatNobodyWalks) {
    MpSamples samples(4);
    for (const Snap& snap : {Snap{.t = 0, .x = -9}, Snap{.t = 100}, Snap{.t = 200, .x = 1},
                             Snap{.t = 300, .x = 1.5f, .fl = MpCodes::FL_DOWN},
                             Snap{.t = 400, .x = 4.5f, .fl = MpCodes::FL_DOWN}}) {
        samples.Add(snap);
    }
    const struct {
        double t;
        float x;
        bool isKnown;
    } cases[] = {
        {50, 0, true},       // the first one is forgotten
        {150, 0.5f, true},   //
        {249, 1, true},      // it falls half-way
        {251, 1.5f, true},   //
        {349, 1.5f, true},   // too far to walk
        {351, 4.5f, true},   //
        {415, 4.5f, true},   //
        {425, 4.5f, false},  // nothing so recent has come
    };
    for (const auto& c : cases) {
        const MpSamples::Place place = samples.At(c.t);
        EXPECT_FLOAT_EQ(place.at.x, c.x) << c.t;
        EXPECT_EQ(place.isKnown, c.isKnown) << c.t;
    }
}

class Targeting : public testing::Test {
protected:
    Ent& Put(int ent, int team, Vec3 at) {
        // Asking for an unused number creates the entity, so a test can add and change by the same
        // call.
        Ent& entity = ents[ent];
        entity.ent = ent;
        entity.team = team;
        entity.vis = at;
        return entity;
    }

    MpTargeting::Ents ents;
};

TEST_F(Targeting, FindsTheNearestLivingEnemy) {
    Put(1, 0, {1, 0, 0});
    Put(2, 1, {5.9f, 0, 0});
    EXPECT_EQ(MpTargeting::NearestEnemy(ents, 0, {})->ent, 2);
    // The direction is the whole way to the enemy, not shortened to length 1.
    EXPECT_FLOAT_EQ(MpTargeting::NearestEnemyDir(ents, 0, {}).x, 5.9f);
    Ent& dead = Put(3, 1, {2, 0, 0});
    dead.fl = MpCodes::FL_DOWN;
    EXPECT_EQ(MpTargeting::NearestEnemy(ents, 0, {})->ent, 2);
    EXPECT_EQ(MpTargeting::NearestTo(ents, ents[1]), Vec3(1, 0, 0));
    ents[2].vis.x = 6.1f;
    // Nobody within reach gives zero. The limit lies between 5.9 and 6.1.
    EXPECT_EQ(MpTargeting::NearestEnemyDir(ents, 0, {}), Vec3(0.0f));
    EXPECT_EQ(MpTargeting::NearestEnemy(ents, 1, {})->ent, 1);
}

TEST_F(Targeting, AimsSkillsALittleBeyondTheirReach) {
    Put(1, 1, {9.9f, 0, 0});
    EXPECT_TRUE(MpTargeting::SkillTarget(ents, 0, 2, {}));
    EXPECT_FALSE(MpTargeting::SkillTarget(ents, 0, 1, {}));
    // Aiming at 9.9 is allowed, but the blow from there would not land yet.
    EXPECT_FALSE(MpTargeting::ViewHit(ents, 0, ZarnMpCore::Fired::Skill(2), {}, 90));
    // 90 degrees looks along +x, toward the foe 1.9 metres away.
    EXPECT_TRUE(MpTargeting::ViewHit(ents, 0, ZarnMpCore::Fired::kAttack, {8, 0, 0}, 90));
}

TEST(Percentile, IsTheValueThatMostStayBelow) {
    std::vector<float> values(100);
    // The values run from 100 down to 1, so the result has to come from sorting: 95 of them lie
    // below 96.
    std::ranges::generate(values, [next = 100.0f]() mutable { return next--; });
    EXPECT_EQ(Percentile(values, 0.95f), 96.0f);
    EXPECT_EQ(Percentile({3.0f}, 0.95f), 3.0f);
    EXPECT_EQ(Percentile({}, 0.95f), 0.0f);
}

}  // namespace
}  // namespace Orvessa::Keepwright
