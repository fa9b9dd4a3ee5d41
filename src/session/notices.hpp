#pragma once

#include <functional>
#include <string>

/// The message boxes of signing in and of the session.
namespace Orvessa::Keepwright::Notices {

/// These two have one button, which quits.
void VersionExpired();
void Banned();

/// The sign-in was refused. The button restarts the game.
void SignInRefused();

/// The connection dialog, or for a Persian player a message box. The button runs `retry`.
void NoConnection(bool inGame, std::function<void()> retry);

enum class Dismiss { ByButton, AlsoByBackground };
/// A text and "OK".
void Tell(std::string text, Dismiss dismiss);

}  // namespace Orvessa::Keepwright::Notices
