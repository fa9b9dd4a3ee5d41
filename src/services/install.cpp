#include "services/install.hpp"

#include "engine/assets/text_asset.hpp"
#include "engine/platform/application.hpp"
#include "launch/hooks.hpp"
#include "services/audio/audio_mix.hpp"
#include "services/hooks.hpp"
#include "services/resources/res.hpp"
#include "services/translation/i18n_runner.hpp"

namespace Orvessa::Keepwright {

void InstallServices() {
    Hooks::Declare({&ServicesHooks::addedBuildingName, &ServicesHooks::activateLocalContent,
                    &ServicesHooks::showReflectGlint, &ServicesHooks::showReflectedDamage});
    LaunchHooks::loadText.Fill([](std::string_view path) {
        const Ref<TextAsset> asset = ZARN_Res::Load<TextAsset>(path);
        return asset ? asset->text : std::string();
    });
    Application::starting.Connect(&ZARN_I18NRunner::Boot);
    Application::quitting.Connect(&ZARN_AudioMix::TraceFlush);
}

}  // namespace Orvessa::Keepwright
