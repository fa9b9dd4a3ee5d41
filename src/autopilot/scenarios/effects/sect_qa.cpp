/*
 * Films a sect's hero in a real battle and counts how its blows are presented. RunSectQa shows the
 * sect's panel, sets route and skills, starts stage 1 with a small escort and lets the chosen
 * slots cast by themselves. During the fight a ClipCensus reads the figure frame by frame, while a
 * Baseline taken just before allows the shared counters to be logged as differences. Both must be
 * ready before the battle is closed by EndBattle.
 */
#include <algorithm>

#include "autopilot/recording/perf_probe.hpp"
#include "autopilot/scenarios/effects/phases.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/hud.hpp"
#include "autopilot/steps/presentation_film.hpp"
#include "base/camera/camera_controller.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "effects/numbers/damage_feedback.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/attack_chain.hpp"
#include "heroes/attack/sect_contact.hpp"
#include "heroes/figure/char_3d.hpp"
#include "launch/option.hpp"
#include "screens/hero/slice_ui.hpp"
#include "session/slice_client.hpp"
#include "sprites/look.hpp"
#include "stage/battle_on_show.hpp"
#include "world3d/city/shadows.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The route to choose before the battle.
constexpr TextOption Route{"-zarnroute"};
/// Skills to equip, as "0:SKILL_A,1:SKILL_B".
constexpr TextOption Equipment{"-zarnqaequip"};
/// The slots that cast by themselves.
constexpr TextOption AutoSlots{"-zarnqaslots", "0123"};
/// Saves every frame, and goes on for a while after the battle.
constexpr OnUnlessZero SavesFrames{"-zarnqacap"};
constexpr OnWhenOne FilmsTheEnd{"-zarnqacapend"};
// Puts a probe around the fight. Its name ends in PerfTag, so runs can be told apart: a sect code
// of AB gives "qa_AB_x" by default.
constexpr OnWhenOne MeasuresSpeed{"-zarnqaperf"};
constexpr TextOption PerfTag{"-zarnperftag", "x"};
/// Counts the sprites that the 3D view has left visible.
constexpr OnWhenOne CountsSprites{"-zarnqacensus"};

Steps ShowSect(Autopilot& run) {
    const std::string code = ZARN_Char3D::SectCode();
    const auto state = Autopilot::S();
    run.L("QA phai {} | sect {} | {}", code, state ? state->sectId : "", ZARN_Look::Line());
    ZARN_SliceUI::I->OpenSect();
    co_await Seconds(2.5f);
    // Without a sect code the picture is filed under TL, so the name is complete either way.
    co_await run.Shot("cs_" + (code.empty() ? "TL" : code));
    ZARN_SliceUI::I->ClosePanel(/*restoreHome=*/true);
    co_await Seconds(0.8f);
}

// An empty option leaves the route alone. Otherwise the choice travels through ChooseSect with the
// prefix "ROUTE:", and the step waits for the state to carry the new route.
Steps ChooseRoute(Autopilot& run) {
    const std::string route = Route();
    if (route.empty()) {
        co_return;
    }
    ZARN_SliceClient::ChooseSect("ROUTE:" + route);
    // The condition holds route by reference, which is fine because the coroutine's local outlives
    // this wait.
    co_await AwaitAnswer([&] { return Autopilot::S() && Autopilot::S()->routeId == route; }, 10);
    co_await Seconds(2);
    // Fetched again after the wait. The log sets the wanted route beside the one in the state, so
    // a choice that was not taken up shows.
    const auto state = Autopilot::S();
    run.L("QA nhanh {} -> state route {}", route, state ? state->routeId : "");
}

// "0:SKILL_A,1:SKILL_B" makes two requests. An item without exactly one colon is skipped, which
// also covers an empty one, while a slot that is no number aborts the run.
Steps Equip(Autopilot& run) {
    for (const std::string_view item : Strings::Split(Equipment(), ',')) {
        const auto parts = Strings::Split(item, ':');
        if (parts.size() != 2) {
            continue;
        }
        const std::optional<int> slot = Parse::Int(parts[0]);
        if (!slot) {
            run.Abort("SAI -zarnqaequip: {}", item);
        }
        ZARN_SliceClient::Loadout("ACTIVE", ZARN_SliceClient::LOADOUT_SET, *slot, -1, parts[1]);
        run.L("QA gan o {} = {}", parts[0], parts[1]);
        // No answer is awaited here, so the pause is what spaces one request from the next.
        co_await Seconds(1.2f);
    }
}

// Gives what DeployRows reports as placed, not the eight that were asked for.
StepsOf<int> DeployEscort() {
    constexpr RowShape kRow{.length = 4};
    int placed = co_await DeployRows(Data::UnitID::barbarian, 4, {20, 12}, kRow);
    placed += co_await DeployRows(Data::UnitID::archer, 4, {20, 10}, kRow);
    co_return placed;
}

// Looks for the slot's digit anywhere in the option: "02" switches on slots 0 and 2. Characters
// other than 0 to 3 have no effect.
void LetCast() {
    const std::string slots = AutoSlots();
    for (int slot = 0; slot < 4; ++slot) {
        if (slots.find(static_cast<char>('0' + slot)) != std::string::npos) {
            TestPort::RawCmd({.type = Data::ZarnCmdType::kAutoCast, .slot = slot, .b = 1});
        }
    }
}

/// Which attacks of the hero's figure are seen, and for how many frames each.
class ClipCensus {
public:
    /// Reads a figure's `TvAtkDebug`.
    void Note(std::string_view attack) {
        // Counts a frame only if the text starts with "act3", names a clip and does not contain
        // "atkT=-1". Of "act3 clip=slash t=2" it keeps "slash", up to the next space or the end of
        // the text.
        constexpr std::string_view kClip = "clip=";
        const std::size_t at = attack.find(kClip);
        if (!attack.starts_with("act3") || attack.find("atkT=-1") != std::string_view::npos ||
            at == std::string_view::npos) {
            return;
        }
        std::string_view clip = attack.substr(at + kClip.size());
        clip = clip.substr(0, clip.find(' '));
        // The first clip counts as a change too: A, A, B, A gives 3 changes, with A at 3 frames
        // and B at 1. Frames that are passed over leave last_ alone, so the same clip after a gap
        // is no change.
        if (clip != last_) {
            last_ = clip;
            ++changes;
        }
        auto entry = std::ranges::find(frames_, clip, &std::pair<std::string, int>::first);
        if (entry == frames_.end()) {
            // insert can move the list in memory, so entry must be taken anew from its result.
            entry = frames_.insert(entry, {std::string(clip), 0});
        }
        ++entry->second;
    }

    std::string Text() const {
        std::vector<std::string> entries;
        for (const auto& [clip, count] : frames_) {
            entries.push_back(fmt::format("{}×{}", clip, count));
        }
        return fmt::format("{}", fmt::join(entries, ", "));
    }

    int changes = 0;

private:
    std::vector<std::pair<std::string, int>> frames_;  ///< in the order in which they were seen
    std::string last_;
};

/// What is counted since the program started.
struct Baseline {
    // The initialisers read the counters whenever a Baseline is made, so making one is taking a
    // snapshot. LogResult makes a second one and subtracts.
    int cut = SectStopFirst::SectCut;
    int dropped = SectStopFirst::SectDropped;
    int deferred = SectStopFirst::SectDeferred;
    float damage = ZARN_SliceBattle::tally.heroDamageShown;
};

// Ends when the time is up or the battle is over, whichever comes first. The camera is pointed
// anew in each frame because the hero moves; a frame without a hero or a 3D figure is not counted.
StepsOf<ClipCensus> Fight(float seconds, float zoom) {
    ClipCensus census;
    const float until = Time::Now() + seconds;
    while (Time::Now() < until && InBattle()) {
        if (const Handle<Node> hero = Stage::HeroNode()) {
            PointCamera(hero->Position() + kUp * 0.4f, zoom);
            if (const auto figure = hero->Get<ZARN_Char3D>()) {
                census.Note(figure->Layers().chain->TvAtkDebug());
            }
        }
        co_await NextFrame();
    }
    co_return census;
}

void LogResult(Autopilot& run, const ClipCensus& census, const Baseline& before) {
    using namespace SectNumbers;
    // The present counts: 12 cuts before and 15 now are logged as 3. The skill counts and the
    // SectNum values are printed as they stand, not as differences.
    const Baseline now;
    run.L(
        "QA KET QUA phai {} | clip danh: {} | doi clip {} | cat {} bo {} hoan {} | sat thuong hero "
        "{} | chieu {}/{} | so cham {} het han {} vua cham {} khong don {} (giu {})",
        ZARN_Char3D::SectCode(), census.Text(), census.changes, now.cut - before.cut,
        now.dropped - before.dropped, now.deferred - before.deferred,
        RoundToInt(now.damage - before.damage), ZARN_SliceBattle::tally.heroSkillShown,
        ZARN_SliceBattle::totals.heroSkill2Shown, SectNumOnContact, SectNumTimeout,
        SectNumJustAfter, SectNumNoClip, SectNumQueued);
    run.L("QA SO | {}", ZARN_DamageFeedback::Report());
}

}  // namespace

Steps RunSectQa(Autopilot& run) {
    const float seconds = run.NumberOption("-zarnqasec", 18);
    const float zoom = run.NumberOption("-zarnqazoom", 1.9f);
    co_await run.Require(Autopilot::Home, 60, "vao thanh");
    co_await Seconds(2);
    co_await ShowSect(run);
    co_await ChooseRoute(run);
    co_await Equip(run);

    co_await StartHeroBattle(run, /*stage=*/1, /*decoys=*/0);
    // Stays empty unless speed is measured, and the emptiness is what skips the PERF line later.
    Handle<ZARN_PerfProbe> probe;
    if (MeasuresSpeed()) {
        probe = ZARN_PerfProbe::Begin(fmt::format("qa_{}_{}", ZARN_Char3D::SectCode(), PerfTag()));
    }
    // Fight points the camera itself, so the run's own following is switched off first.
    run.camFollow = false;
    const int placed = co_await DeployEscort();
    LetCast();
    run.L("QA tha {} linh, bat tu ra chieu", placed);

    // Taken after the escort is down and the slots are casting, so what was counted before this
    // point is not charged to the fight.
    const Baseline before;
    // Shared, because DfCapture runs beside this phase and holds the grabber too.
    const auto film = std::make_shared<FrameGrabber>(run, "qa");
    if (SavesFrames()) {
        run.Run(DfCapture(film));
    }
    film->dfCap = true;
    film->DfMark("QA start");
    const ClipCensus census = co_await Fight(seconds, zoom);
    // When the end is filmed, the flag stays up through EndBattle and is lowered after the
    // settling below; otherwise filming stops here.
    film->dfCap = FilmsTheEnd();
    film->DfMark("QA end");

    if (probe) {
        // Ended before the census and the log, so their cost stays out of the measurement.
        run.L("PERF {}", probe->End(run.outDir));
    }
    if (CountsSprites()) {
        run.L("CENSUS2D {}", ZARN_W3DShadow::Census2D());
    }
    // Logged before EndBattle, so the differences cover the fight and not the way out of it.
    LogResult(run, census, before);
    co_await EndBattle(run, "qa");
    if (FilmsTheEnd()) {
        co_await Autopilot::Settle(10);
        film->dfCap = false;
    }
}

}  // namespace Orvessa::Keepwright
