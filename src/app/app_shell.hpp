#pragma once

namespace Orvessa::Keepwright {

/// Before every other module: its settings hold for what their starts log.
void InstallAppShell();

/// What the game does as the program starts and ends.
class ZARN_AppShell {
public:
    /// Before the first scene: only errors carry a stack trace.
    static void LogStack();

    /// After the first scene: gives the window its icon, listens for the quit, and logs the
    /// graphics settings.
    static void Init();

    /// Leaves the server and saves the preferences.
    static void OnQuit();
};

}  // namespace Orvessa::Keepwright
