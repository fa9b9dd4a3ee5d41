/*
 * Opens the settings screen and audits the sound controls: muting must bring four buses to zero,
 * and moving a volume slider must reach the combat bus. RunAudioSettings drives the sequence and
 * hands one Tally to the checks, which is scored only after the screen has closed. Both checks
 * change live settings and put the earlier value back before they end.
 */
#include <array>

#include "autopilot/scenarios/audits/phases.hpp"
#include "autopilot/steps/tally.hpp"
#include "engine/ui/controls.hpp"
#include "screens/ui_settings.hpp"
#include "services/audio/audio_bus.hpp"
#include "services/audio/sound_manager.hpp"

namespace Orvessa::Keepwright {
namespace {

bool AreEffectsSilent() {
    constexpr std::array kBuses{ZarnBus::Combat, ZarnBus::Ambience, ZarnBus::Skills, ZarnBus::UI};
    // The comparison is exact, so a bus left at 0.01 already counts as audible.
    return std::ranges::all_of(kBuses, [](ZarnBus bus) { return ZARN_AudioBus::V(bus) == 0; });
}

void CheckMute(Tally& checks) {
    const float combat = ZARN_AudioBus::V(ZarnBus::Combat);
    const float ambience = ZARN_AudioBus::V(ZarnBus::Ambience);
    SoundManager& sounds = *SoundManager::instanse;
    // Read before muting, so that a game that was already muted stays muted afterwards.
    const bool wasMuted = sounds.soundMute();
    sounds.SetSoundMute(true);
    // Must be measured before the next line, which may bring the sound back.
    const bool silent = AreEffectsSilent();
    sounds.SetSoundMute(wasMuted);
    checks.FaRes("AUD_MUTE_ALL_SFX", silent,
                 fmt::format("tat am thanh -> tran/chieu/moi truong/UI = 0 (truoc {:.2f}/{:.2f})",
                             combat, ambience));
}

std::vector<Handle<Slider>> VolumeSliders() {
    const Handle<Node> panel = Node::FindActive("~ZARN_VolumePanel");
    return panel ? panel->GetAllInTree<Slider>(Inactive::Include) : std::vector<Handle<Slider>>();
}

/// The effects' slider changes the volume of combat at once.
Steps CheckLiveChange(Handle<Slider> effects, Tally& checks) {
    constexpr float kTried = 0.3f;
    const float before = effects->Value();
    effects->SetValue(kTried);
    // The bus is read a frame after the slider moves, which leaves time for a change applied on
    // the next update.
    co_await NextFrame();
    const float combat = ZARN_AudioBus::Raw(ZarnBus::Combat);
    checks.FaRes("AUD_SLIDER_LIVE", std::abs(combat - kTried) < 0.01f,
                 fmt::format("keo Hieu ung 0,3 -> kenh {:.2f}", combat));
    effects->SetValue(before);
}

}  // namespace

Steps RunAudioSettings(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 40, "ve thanh");
    co_await Seconds(3);
    UI_Settings::instanse->Open();
    co_await Seconds(1.5f);
    co_await run.Shot("AUD_settings_open");

    Tally checks(run);
    CheckMute(checks);
    const std::vector<Handle<Slider>> sliders = VolumeSliders();
    // At least three sliders are demanded, which also guarantees that index 1 exists for the live
    // check.
    const bool hasAll = sliders.size() > 2;
    checks.FaRes("AUD_SLIDERS", hasAll,
                 fmt::format("bang am luong co {} thanh truot", sliders.size()));
    if (hasAll) {
        co_await CheckLiveChange(sliders[1], checks);
    }
    co_await run.Shot("AUD_settings_sliders");
    UI_Settings::instanse->Close();
    co_await Seconds(0.5f);
    checks.Score("AUD_RESULT");
}

}  // namespace Orvessa::Keepwright
