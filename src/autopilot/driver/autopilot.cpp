/*
 * Drives one scripted phase of the game. `Boot` creates the driver when a phase is chosen, `Play`
 * signs in and runs the phase's routine through `Dispatch`, and `Linger` holds the program open
 * for a while. The remaining methods are tools for the routines: they wait for conditions, press
 * buttons and take pictures. A failed wait or click is recorded and the routine goes on, unless it
 * used `Require`, which throws `Stop`.
 */
#include "autopilot/driver/autopilot.hpp"

#include "autopilot/scenarios/families.hpp"
#include "autopilot/steps/login.hpp"
#include "base/home/ui_main.hpp"
#include "engine/audio/mixer.hpp"
#include "engine/input/input.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

/// How much longer the program runs after the phase.
constexpr NumberOption SecondsAfter{"-zarnfinishwait"};

/// Takes single pictures in place of films.
constexpr OnWhenOne TakesStills{"-zarngolden"};

/// How long the phase stays in the town before it begins.
constexpr NumberOption HomeSeconds{"-zarnhomewait"};

/// The sect that a new account joins.
constexpr TextOption FirstSect{"-zarngoldensect", "SECT_01"};

/// These phases may start on a new account, but need a hero.
bool NeedsSect(std::string_view phase) {
    return phase == "co_perf" || phase == "co_content" || phase == "mp_duel" ||
           (phase == "ct_home" && Autopilot::Golden());
}

Steps StayAtHome(Autopilot& run) {
    const float seconds = HomeSeconds();
    // With no time asked for, the phase begins wherever the login left the game, without waiting
    // for the town.
    if (seconds > 0) {
        co_await run.Wait(Autopilot::Home, 30, "ve thanh", /*fatal=*/true);
        run.L("o lang {} s truoc khi danh", Format::Number(seconds));
        co_await RealSeconds(seconds);
    }
}

/// Signs in, and plays the phase. False when its row leaves the verdict to the phase itself.
StepsOf<bool> Dispatch(Autopilot& run) {
    // A phase without a row still signs in, joins a sect if need be and stays at home. It then
    // returns true, which leaves the verdict to the driver.
    const PhaseRow* row = FindPhase(run.phase);
    if (row != nullptr && row->beforeLogin != nullptr) {
        // Runs ahead of the login, for what has to be in place before the session begins.
        row->beforeLogin(run);
    }
    co_await Login(run);
    if (run.failed) {
        co_return true;
    }
    // The shared pointer keeps this state alive while the lines below read it, even if the client
    // puts a newer one in its place.
    const auto state = Autopilot::S();
    run.L("STATE: chon phai={} {} cap {} | Nha Chinh {}", Format::Bool(state->sectChosen),
          state->sectId, state->sectLevel, state->townHallLevel);
    if (!state->sectChosen && NeedsSect(run.phase)) {
        co_await ChooseFirstSect(run, FirstSect());
    }
    co_await StayAtHome(run);

    if (row == nullptr) {
        co_return true;
    }
    co_await row->routine(run);
    co_return row->verdict == Verdict::ByDriver;
}

}  // namespace

void ZARN_SliceAutopilot::Boot() {
    const std::string name = ChosenPhase();
    // The search for an existing driver keeps a second call from creating another one. A name with
    // the account prefix creates none here.
    if (!name.empty() && !name.starts_with(kAccountPrefix) && !FindFirst<Autopilot>()) {
        CreatePersistent<Autopilot>("~ZARN_SliceAutopilot", name);
    }
}

bool ZARN_SliceAutopilot::Home() {
    // `InGame` is asked first, so `instanse` is not touched outside the game scene.
    return InGame() && UI_Main::instanse->isActive();
}

bool ZARN_SliceAutopilot::Golden() {
    return TakesStills();
}

std::shared_ptr<const ZarnState> ZARN_SliceAutopilot::S() {
    return ZARN_SliceClient::state;
}

StepsOf<bool> ZARN_SliceAutopilot::Play() {
    L("phase={} device={} time={}", phase, ZARN_Device::Id(),
      Clock::Now().Format("yyyy-MM-ddTHH:mm:ss"));
    if (TestRun::IsMuted()) {
        Mixer::Main().volume = 0;
        L("am thanh TAT (-zarnmute 1)");
    }
    co_return co_await Dispatch(*this);
}

std::string ZARN_SliceAutopilot::Echo(std::string_view text, std::string_view /*stamped*/) const {
    return fmt::format("[SLICETEST] {}", text);
}

Steps ZARN_SliceAutopilot::Linger() {
    // These 2.5 seconds are always waited; an option of 10 adds ten real seconds to them.
    co_await Seconds(2.5f);
    if (const float extra = SecondsAfter(); extra > 0) {
        L("doi {} s truoc khi thoat (chup lang sau tran)", Format::Number(extra));
        co_await RealSeconds(extra);
    }
}

void ZARN_SliceAutopilot::LateUpdate() {
    // Typed text is gathered only while `chatLegacy` is set, and each frame's text is added to
    // what is already there.
    if (chatLegacy) {
        *chatLegacy += Input::TypedText();
    }
}

// The condition is tested before the clock, so one that already holds succeeds without waiting a
// frame, and one that comes true during a slow frame still counts even past the limit. The limit
// is what `Patience` makes of `timeout`, so it can differ from the number passed in.
StepsOf<bool> ZARN_SliceAutopilot::Wait(Condition condition, float timeout, std::string what,
                                        bool fatal) {
    const float limit = Patience(timeout);
    // What the frames before this one took, a picture above all, is no part of the wait.
    const auto waited = [began = Time::Unscaled()] { return Time::Unscaled() - began; };
    while (!condition()) {
        if (waited() > limit) {
            // `fatal` decides only whether the timeout is recorded as a failure or just logged.
            // Either way the caller gets false and has to stop by itself.
            fatal ? Fail("TIMEOUT {}", what) : L("khong kip (bo qua) {}", what);
            co_return false;
        }
        co_await NextFrame();
    }
    L("ok: {} ({}s)", what, Format::Number(waited(), "0.0"));
    co_return true;
}

Steps ZARN_SliceAutopilot::Require(Condition condition, float timeout, std::string what) {
    co_await Wait(std::move(condition), timeout, std::move(what), /*fatal=*/true);
    // Tests the flag and not the result of `Wait`, so a failure recorded earlier also stops the
    // phase here, even when this condition was met.
    if (failed) {
        throw Stop();
    }
}

// Raises the button's signal directly, without a pointer, so whatever lies over the button does
// not hold the click back. A missing or disabled button is recorded as a failure.
void ZARN_SliceAutopilot::Click(Handle<Button> button, std::string_view what) {
    if (!button) {
        Fail("NO BUTTON {}", what);
    } else if (!button->interactable) {
        Fail("click {} (DISABLED)", what);
    } else {
        L("click {}", what);
        button->clicked.Raise();
    }
}

// Without a capture step the rest is measured in real time. With one it follows the engine's
// unscaled clock, so that it keeps to the time of the captured frames. The end is fixed when
// `Settle` is called.
Orvessa::Wait ZARN_SliceAutopilot::Settle(float seconds) {
    if (Time::CaptureStep() <= 0) {
        return RealSeconds(seconds);
    }
    return Until([end = Time::Unscaled() + seconds] { return Time::Unscaled() >= end; });
}

Steps ZARN_SliceAutopilot::Shot(std::string name, float rest) {
    // The picture is taken once the frame is finished, so that it shows all of it. The rest comes
    // afterwards and delays only what the phase does next.
    co_await EndOfFrame();
    Capture(PathFor(name + ".png"));
    L("SHOT {}", name);
    co_await Settle(rest);
}

}  // namespace Orvessa::Keepwright
