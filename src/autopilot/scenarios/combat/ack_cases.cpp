/*
 * Checks that the client plays a cast when the server accepts it, and plays none when the server
 * refuses. AckCases brings a hero into a battle, takes control of it and hands its skills to
 * PlayCases, which sends five commands in a fixed order. AckCase judges a command by differences:
 * it reads the HUD's answer counters and the traces of casts and effects before and after. The
 * order matters, as the valid cast sets up the cooldown case and the drain sets up the last one.
 */
#include <algorithm>

#include "autopilot/scenarios/combat/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/hud.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::ZarnCmdType::kCast;
using Format::Number;
using Slots = std::vector<Data::ZarnHeroSlot>;

struct Case {
    std::string name;
    Data::ZarnCmd command;
    bool isValid = false;
    std::string shot{};
};

/// What a cast leaves behind on this side.
struct Traces {
    int casts = 0;
    int effects = 0;
    int hits = 0;
    int applied = 0;
    int dropped = 0;
};

// Needs a running battle and its HUD. The slot selects the casts alone; the other four numbers are
// read without it.
Traces TracesOf(Autopilot& run, int slot) {
    const int hits = Probe::NeedSim(run).stats.zarnHeroHits;
    const Combat::CastChannel& channel = ZARN_CombatHud::I->controls.casts;
    return {.casts = Probe::C(slot),
            .effects = Probe::VfxPlays(),
            .hits = hits,
            .applied = channel.castsAppliedAfterAck,
            .dropped = channel.castsDroppedReject};
}

/// Gives 1 for a failed case, and otherwise 0.
StepsOf<int> AckCase(Autopilot& run, Case test) {
    // Both snapshots have to precede the command, since a quick answer could otherwise be counted
    // into them and leave no difference.
    const Combat::CommandCounters sent = HudCounters();
    const Traces before = TracesOf(run, test.command.slot);
    TestPort::RawCmd(test.command);
    co_await UntilAnswered(sent);
    const Combat::CommandCounters answered = HudCounters();
    const bool accepted = answered.acksOk > sent.acksOk;
    // lastReject may still hold an older refusal, so it is read only when the count of refusals
    // has risen.
    const std::string reason = answered.acksReject > sent.acksReject ? answered.lastReject : "";

    co_await Seconds(0.35f);
    if (!test.shot.empty()) {
        co_await run.Shot(test.shot);
    }
    co_await Seconds(0.9f);

    const Traces after = TracesOf(run, test.command.slot);
    const int casts = after.casts - before.casts;
    const int effects = after.effects - before.effects;
    // A valid case needs the acceptance, a cast and an effect. For the others a missing answer is
    // a failure too, as the reason then stays empty. Hits, applied and dropped are logged but
    // decide nothing.
    const bool passed = test.isValid ? accepted && casts > 0 && effects > 0
                                     : !accepted && casts == 0 && effects == 0 && !reason.empty();
    run.L(
        "ACK_VFX {} | {} | o{} | server {} | ra chieu client +{} | VFX +{} | trung +{} | ap sau "
        "ACK +{} | bo +{}",
        passed ? "PASS" : "FAIL", test.name, test.command.slot + 1,
        accepted ? "NHAN" : "TU CHOI " + reason, casts, effects, after.hits - before.hits,
        after.applied - before.applied, after.dropped - before.dropped);
    co_return passed ? 0 : 1;
}

/// -1 when there is none.
int FirstSlotOf(const Slots& slots, int targetMode) {
    const auto found = std::ranges::find(slots, targetMode, &Data::ZarnHeroSlot::targetMode);
    return found != slots.end() ? static_cast<int>(found - slots.begin()) : -1;
}

/// A skill on the hero itself that costs more than the first slot's, or else the first such skill.
int CostlySelfSlot(const Slots& slots) {
    using Data::ZarnTarget::SELF;
    // Slot 0 sets the cost to beat, whatever it targets. Costs of 20, 30 and 25, the last two on
    // the hero itself, give slot 1: 30 beats 20, and 25 does not beat 30.
    int choice = 0;
    for (int slot = 1; slot < Count(slots); ++slot) {
        if (slots[slot].targetMode == SELF && slots[slot].cost > slots[choice].cost) {
            choice = slot;
        }
    }
    return choice > 0 ? choice : FirstSlotOf(slots, SELF);
}

/// On the grid, but beyond any skill's range.
Vec2 FarPoint(Vec2 hero) {
    constexpr float kOffset = 12;
    constexpr float kFarEnough = 8;
    const auto onGrid = [](Vec2 point) {
        return glm::clamp(point, 1.0f, static_cast<float>(Sim::kBattleGridSize - 1));
    };
    const Vec2 ahead = onGrid(hero + kOffset);
    // Near the far edge the clamp eats up the offset, and the point is taken on the other side. On
    // a grid of 40, say, a hero at (35, 35) gets (39, 39), just 5.7 away, and so ends with (23,
    // 23).
    return Distance(hero, ahead) < kFarEnough ? onGrid(hero - kOffset) : ahead;
}

/// Gives the number of failed cases.
StepsOf<int> PlayCases(Autopilot& run, Slots slots) {
    const Vec2 far = FarPoint(Probe::HeroPos());
    const std::string cells = Number(Distance(Probe::HeroPos(), far), "0.0");
    int ackFails = co_await AckCase(
        run, {.name = fmt::format("NGOAI TAM (vung tron xa {} o)", cells),
              .command = GroundCast(FirstSlotOf(slots, Data::ZarnTarget::CIRCLE), far),
              .shot = "ACK_REJECT_OUT_OF_RANGE"});

    Data::ZarnCmd strike{
        .type = kCast, .slot = FirstSlotOf(slots, Data::ZarnTarget::TARGET_ENEMY), .b = 99'999};
    ackFails += co_await AckCase(run, {.name = "MUC TIEU KHONG HOP LE (b=99999)",
                                       .command = strike,
                                       .shot = "ACK_REJECT_INVALID_TARGET"});
    // The target is asked for just before the command, for one found earlier may be gone.
    strike.b = Probe::NeedSim(run).ZarnPeekTarget(strike.slot);
    ackFails += co_await AckCase(run, {.name = fmt::format("HOP LE (muc tieu {})", strike.b),
                                       .command = strike,
                                       .isValid = true,
                                       .shot = "ACK_ACCEPT_VALID"});
    // Asked again, so that the cooldown and not a lost target stands in the way.
    strike.b = Probe::NeedSim(run).ZarnPeekTarget(strike.slot);
    ackFails += co_await AckCase(run, {.name = "HOI CHIEU (gui lai ngay)", .command = strike});

    TestPort::DevStatus(kDevDrain, /*frames=*/0);
    co_await Seconds(0.6f);
    const std::string power = Number(Probe::NeedHero(run).zarnResource, "0");
    // A skill on the hero itself sits in another slot than the strike, so the strike's cooldown is
    // not what refuses it.
    ackFails +=
        co_await AckCase(run, {.name = fmt::format("THIEU NOI LUC (sau khi rut can, nl {})", power),
                               .command = {.type = kCast, .slot = CostlySelfSlot(slots)},
                               .shot = "ACK_REJECT_NO_RESOURCE"});
    co_return ackFails;
}

std::string DescribeSkill(const Data::ZarnHeroSlot& skill) {
    return fmt::format("{} tm={} cd={} tam={}", skill.skillId,
                       Combat::TargetModeName(skill.targetMode), Number(skill.cooldown),
                       Number(skill.castRange));
}

}  // namespace

Steps AckCases(Autopilot& run) {
    constexpr float kFirstCastPatience = 14;
    co_await EnterStronghold(run, 1);
    const Data::Unit hero = BattleHero(run);
    co_await Cam(run, Cell(22, 14), /*zoom=*/2, /*settle=*/0.4f);
    co_await DeployHero(run, {22, 11});
    StartFollowCam(run);
    // Its first cast shows that the hero has come within reach of something.
    co_await UntilOrAfter(kFirstCastPatience, [] { return !Probe::Sim() || Probe::C(kO1) > 0; });
    co_await TakeFullControl(run, hero);
    co_await Seconds(2.5f);

    run.L("O: {}", JoinEach(hero.zarnSlots, " | ", DescribeSkill));
    const int ackFails = co_await PlayCases(run, hero.zarnSlots);
    // Read before the surrender, as TracesOf needs the battle. The two totals logged below do not
    // depend on the slot.
    const Traces total = TracesOf(run, kO1);
    // The text 5/5 is fixed, and has to change with the number of cases in PlayCases.
    run.L("TD_ACK KET QUA: {} | tong ap sau ACK {} | tong bo {}",
          ackFails == 0 ? "5/5 PASS" : fmt::format("{} FAIL", ackFails), total.applied,
          total.dropped);

    SurrenderUnlessOver(run);
    co_await WaitForLoot(run);
    co_await TakeLoot(run, /*pause=*/0.8f);
}

}  // namespace Orvessa::Keepwright
