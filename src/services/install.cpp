/*
 * Wires the services to the rest of the program in one call. It fills the launch code's text hook
 * with the resource loader, and connects set-up to the start signals and to a battle being shown,
 * and winding down to the end of a fight and to quitting. The connected functions do not run here,
 * but when their signals fire.
 */
#include "services/install.hpp"

#include "engine/assets/text_asset.hpp"
#include "engine/platform/application.hpp"
#include "launch/hooks.hpp"
#include "services/audio/audio_mix.hpp"
#include "services/audio/audio_rec.hpp"
#include "services/hooks.hpp"
#include "services/language/i18n_runner.hpp"
#include "services/quality/platform_hd.hpp"
#include "services/quality/quality_jump.hpp"
#include "services/quality/quality_settings.hpp"
#include "services/quality/web_quality.hpp"
#include "services/resources/fetch_ahead.hpp"
#include "services/resources/memory_trim.hpp"
#include "services/resources/res.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/fight_end.hpp"

namespace Orvessa::Keepwright {

void InstallServices() {
    Hooks::Declare({&ServicesHooks::heroSectCode, &ServicesHooks::civilianCount});
    LaunchHooks::loadText.Fill([](std::string_view path) {
        const Ref<TextAsset> asset = ZARN_Res::Load<TextAsset>(path);
        // A missing asset gives an empty string, so the caller cannot tell it from an empty one.
        return asset ? asset->text : std::string();
    });

    Application::starting.Connect([] { Quality::Set({}); });
    Application::starting.Connect(&ZARN_PlatformHD::Init);
    Application::starting.Connect(&ZARN_I18NRunner::Boot);
    Application::started.Connect(&ZARN_WebQuality::Init);
    Application::started.Connect(&ZARN_WebBattlePreload::Boot);
    Application::started.Connect(&ZARN_ResTrimmer::Boot);
    Application::started.Connect(&ZARN_QualityJump::Boot);
    Stage::battleShown.Connect(&ZARN_AudioRec::EnsureFromArgs);
    Stage::fightEnded.Connect(&ZARN_AudioMix::StopAll);
    Application::quitting.Connect(&ZARN_AudioMix::TraceFlush);
}

}  // namespace Orvessa::Keepwright
