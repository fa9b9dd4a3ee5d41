/*
 * Takes the whole game onto a battlefield and lets a test act there as the server would.
 * EnterBattlefield has to come first, since the other helpers reach through the running lab to its
 * battlefield. Gather builds a tail of soldiers and passes it to Tell, which feeds it to the
 * match.
 */
#include "tests/support/app/battlefield_test.hpp"

#include "engine/scene/time.hpp"
#include "realtime/mp_lab.hpp"

namespace Orvessa::Testing {

using namespace Keepwright;

void BattlefieldTest::EnterBattlefield(std::vector<std::string> options) {
    SignIn({.seeds = {"sect"}, .options = std::move(options), .login = "hero_99"});
    ZARN_MpLab::KeyOverride = "lab@bf";
    ZARN_MpLab::Enter(/*bot=*/false, /*world=*/true);
    PlayUntil(&ZARN_MpLab::ArenaReady);
    RunFor(0.5f);  // the cover fades
}

BfMatch& BattlefieldTest::Match() {
    return ZARN_MpLab::I->Find<MpBattlefield>()->match;
}

void BattlefieldTest::LookAt(Vec3 place) {
    ZARN_MpLab::I->Find<MpBattlefield>()->KvView = place;
    RunFor(1.0f);  // the camera follows smoothly
}

void BattlefieldTest::Tell(BfTail tail) {
    MpBattlefield& battlefield = *ZARN_MpLab::I->Find<MpBattlefield>();
    // Keeps the match's present state, so a test's tail does not change it by accident.
    tail.state = Match().state;
    Match().BfReadTail(tail, static_cast<int>(ZARN_MpLab::I->SrvNow()), Time::Unscaled(), nullptr);
    for (const BfEvent& event : tail.events) {
        // The event is raised before its loss is taken, so listeners see the match as it was
        // before.
        battlefield.bfEvent.Raise(event);
        Match().TakeLoss(event, nullptr);
    }
}

void BattlefieldTest::Gather(int soldiers, Vec3 middle, float side) {
    constexpr int kFirstId = 20000;  // the server's are lower
    constexpr BfCodes::Npc kKinds[] = {BfCodes::BK_MELEE, BfCodes::BK_ARCHER, BfCodes::BK_SIEGE,
                                       BfCodes::BK_ELITE};
    // The smallest square grid that holds them all: 10 soldiers need rows of 4, and a side of 20
    // gives gaps of 5. Soldier 5 then stands 5 before the middle in both x and z. Ids have to fit
    // 16 bits, which limits a call to 12768 soldiers.
    const int row = CeilToInt(std::sqrt(static_cast<float>(soldiers)));
    const float gap = side / static_cast<float>(row);
    BfTail tail;
    tail.npcs.emplace();
    for (int i = 0; i < soldiers; ++i) {
        const int team = i % row < row / 2 ? 0 : BfNpcState::kTeamBit;
        const Vec3 at = middle + Vec3(i % row, 0, i / row) * gap - Vec3(1, 0, 1) * (side / 2);
        tail.npcs->push_back({.id = static_cast<std::int16_t>(kFirstId + i),
                              .kindAndTeam = static_cast<std::uint8_t>(kKinds[i % 4] | team),
                              .x = ToBfUnits(at.x),
                              .z = ToBfUnits(at.z),
                              .health = 200,
                              .act = 1,
                              .yaw = static_cast<std::uint8_t>(team == 0 ? 64 : 192)});
    }
    Tell(std::move(tail));
}

}  // namespace Orvessa::Testing
