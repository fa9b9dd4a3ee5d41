/*
 * Ties the program's start and end to the engine's application events. `InstallAppShell` connects
 * `LogStack` to `starting` and `Init` to `started`. `Init` in turn connects `OnQuit`, so a quit
 * raised before `started` runs none of the work here. Two launch options decide whether the stack
 * trace setting and the quit work take place.
 */
#include "app/app_shell.hpp"

#include <cstdlib>

#include "core/log.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/platform/screen.hpp"
#include "engine/platform/window.hpp"
#include "engine/render/assets/texture.hpp"
#include "engine/render/graphics.hpp"
#include "launch/option.hpp"
#include "net/client.hpp"
#include "services/quality/quality_settings.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Leaves stack traces as the engine has them.
constexpr OnWhenOne KeepsEngineTraces{"-zarnlogstack"};

/// Does what `OnQuit` says; otherwise the program just ends.
constexpr OnWhenOne QuitsByItself{"-zarnquitkill", true};

/// Without raising its disconnect event.
void DisconnectQuietly() {
    if (const Handle<Client> client = Client::Existing()) {
        client->Disconnect(false);
    }
}

}  // namespace

void InstallAppShell() {
    Application::starting.Connect(&ZARN_AppShell::LogStack);
    Application::started.Connect(&ZARN_AppShell::Init);
}

void ZARN_AppShell::LogStack() {
    using enum Log::Level;
    if (KeepsEngineTraces()) {
        return;
    }
    for (const Log::Level level : {Info, Warning, Error, Assert, Exception}) {
        // The comparison goes by the order of the values in `Log::Level`, so reordering that enum
        // changes which levels keep their traces.
        Log::SetStackTraces(level, level >= Error);
    }
}

void ZARN_AppShell::Init() {
    Application::quitting.Connect(&OnQuit);
    // Without the picture the window keeps the icon it has, and the rest of `Init` still runs.
    if (const auto drum = ZARN_Res::Load<Texture>("Clan/war_drum")) {
        Window::SetIcon(drum->Pixels());
    }
    const QualitySettings& quality = Quality::Get();
    const PlatformFacts& platform = Platform();
    Log::Info(
        "[APP] chat luong {} | texture mip gioi han {} | MSAA {} | aniso {} | man hinh {}x{} {}"
        " | goc {}x{} | mau Gamma",
        quality.levelName, quality.textureMipLimit, Graphics::Settings().screenSamples,
        quality.anisotropic ? "Enable" : "Disable", Screen::Width(), Screen::Height(),
        platform.fullScreen ? "FullScreen" : "Windowed", platform.displayWidth,
        platform.displayHeight);
}

void ZARN_AppShell::OnQuit() {
    if (!QuitsByItself()) {
        return;
    }
    Guarded(DisconnectQuietly);
    if (Preferences::Save()) {
        Log::Info("[APP] thoat: da luu cai dat, ket thuc tien trinh");
    }
    if (Platform().kind == PlatformKind::Windows) {
        // `std::_Exit` ends the process at once, without static destructors or `atexit` handlers,
        // so leaving the server and saving have to come first. On other platforms the handler
        // returns and the engine goes on with its own shutdown.
        std::_Exit(Application::ExitCode());
    }
}

}  // namespace Orvessa::Keepwright
