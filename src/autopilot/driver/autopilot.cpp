#include "autopilot/driver/autopilot.hpp"

#include "autopilot/driver/dispatcher.hpp"
#include "base/home/ui_main.hpp"
#include "engine/audio/mixer.hpp"
#include "engine/input/input.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "launch/test_run.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

/// How much longer the program runs after the phase.
constexpr NumberOption SecondsAfter{"-zarnfinishwait"};

/// Takes single pictures in place of films.
constexpr OnWhenOne TakesStills{"-zarngolden"};

}  // namespace

void ZARN_SliceAutopilot::Boot() {
    const std::string name = ChosenPhase();
    if (!name.empty() && !name.starts_with(kAccountPrefix) && !FindFirst<Autopilot>()) {
        CreatePersistent<Autopilot>("~ZARN_SliceAutopilot", name);
    }
}

bool ZARN_SliceAutopilot::Home() {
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
    co_await Seconds(2.5f);
    if (const float extra = SecondsAfter(); extra > 0) {
        L("doi {} s truoc khi thoat (chup lang sau tran)", Format::Number(extra));
        co_await RealSeconds(extra);
    }
}

void ZARN_SliceAutopilot::LateUpdate() {
    if (chatLegacy) {
        *chatLegacy += Input::TypedText();
    }
}

StepsOf<bool> ZARN_SliceAutopilot::Wait(Condition condition, float timeout, std::string what,
                                        bool fatal) {
    const float limit = fatal ? Patience(timeout) : timeout;
    // What the frames before this one took, a picture above all, is no part of the wait.
    const auto waited = [began = Time::Unscaled()] { return Time::Unscaled() - began; };
    while (!condition()) {
        if (waited() > limit) {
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
    if (failed) {
        throw Stop();
    }
}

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

Orvessa::Wait ZARN_SliceAutopilot::Settle(float seconds) {
    if (Time::CaptureStep() <= 0) {
        return RealSeconds(seconds);
    }
    return Until([end = Time::Unscaled() + seconds] { return Time::Unscaled() >= end; });
}

Steps ZARN_SliceAutopilot::Shot(std::string name, float rest) {
    co_await EndOfFrame();
    Capture(PathFor(name + ".png"));
    L("SHOT {}", name);
    co_await Settle(rest);
}

}  // namespace Orvessa::Keepwright
