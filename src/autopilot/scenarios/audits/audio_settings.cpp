#include <array>

#include "autopilot/scenarios/audits/phases.hpp"
#include "engine/ui/slider.hpp"
#include "screens/settings/ui_settings.hpp"
#include "services/audio/audio_bus.hpp"
#include "services/audio/sound_manager.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Counts the checks that were made, and those that passed.
struct Checks {
    int run = 0;
    int passed = 0;

    std::string_view Count(bool good) {
        ++run;
        passed += good ? 1 : 0;
        return good ? "PASS" : "FAIL";
    }
};

bool AreEffectsSilent() {
    constexpr std::array kBuses{ZarnBus::Combat, ZarnBus::Ambience, ZarnBus::Skills, ZarnBus::UI};
    return std::ranges::all_of(kBuses, [](ZarnBus bus) { return ZARN_AudioBus::V(bus) == 0; });
}

void CheckMute(Autopilot& run, Checks& checks) {
    const float combat = ZARN_AudioBus::V(ZarnBus::Combat);
    const float ambience = ZARN_AudioBus::V(ZarnBus::Ambience);
    SoundManager& sounds = *SoundManager::instanse;
    const bool wasMuted = sounds.soundMute();
    sounds.SetSoundMute(true);
    const bool silent = AreEffectsSilent();
    sounds.SetSoundMute(wasMuted);
    run.L(
        "AUD_MUTE_ALL_SFX: tat am thanh -> tran/chieu/moi truong/UI = 0 (truoc {:.2f}/{:.2f}) => "
        "{}",
        combat, ambience, checks.Count(silent));
}

std::vector<Handle<Slider>> VolumeSliders() {
    const Handle<Node> panel = Node::FindActive("~ZARN_VolumePanel");
    return panel ? panel->GetAllInTree<Slider>(Inactive::Include) : std::vector<Handle<Slider>>();
}

/// The effects' slider changes the volume of combat at once.
Steps CheckLiveChange(Autopilot& run, Handle<Slider> effects, Checks& checks) {
    constexpr float kTried = 0.3f;
    const float before = effects->Value();
    effects->SetValue(kTried);
    co_await NextFrame();
    const float combat = ZARN_AudioBus::Raw(ZarnBus::Combat);
    run.L("AUD_SLIDER_LIVE: keo Hieu ung 0,3 -> kenh {:.2f} => {}", combat,
          checks.Count(std::abs(combat - kTried) < 0.01f));
    effects->SetValue(before);
}

}  // namespace

Steps RunAudioSettings(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 40, "ve thanh");
    co_await Seconds(3);
    UI_Settings::instanse->Open();
    co_await Seconds(1.5f);
    co_await run.Shot("AUD_settings_open");

    Checks checks;
    CheckMute(run, checks);
    const std::vector<Handle<Slider>> sliders = VolumeSliders();
    const bool hasAll = sliders.size() > 2;
    run.L("AUD_SLIDERS: bang am luong co {} thanh truot => {}", sliders.size(),
          checks.Count(hasAll));
    if (hasAll) {
        co_await CheckLiveChange(run, sliders[1], checks);
    }
    co_await run.Shot("AUD_settings_sliders");
    UI_Settings::instanse->Close();
    co_await Seconds(0.5f);

    run.L("AUD_RESULT {}/{}", checks.passed, checks.run);
    run.failed = run.failed || checks.passed < checks.run;
}

}  // namespace Orvessa::Keepwright
