#pragma once

namespace Orvessa::Keepwright {

/// Before every other module: its settings hold for what their starts log.
void InstallAppShell();

/// What the game does as the program starts and ends.
class ZARN_AppShell {
public:
    /// Before the first scene: only errors carry a stack trace, unless "-zarnlogstack" is "1".
    static void LogStack();

    /// After the first scene: listens for the quit, and logs the graphics settings.
    static void Init();

    /// Leaves the server and saves the preferences, unless "-zarnquitkill" is other than "1".
    static void OnQuit();
};

}  // namespace Orvessa::Keepwright
