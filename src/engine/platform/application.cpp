/*
 * Holds the program's arguments, exit request, focus and pause state in variables of this file,
 * behind static methods. Quit only records a code, which others read through IsQuitting and
 * ExitCode.
 */
#include "engine/platform/application.hpp"

#include <optional>
#include <utility>

#include "engine/platform/preferences.hpp"

namespace Orvessa {
namespace {

std::vector<std::string> arguments;
std::optional<int> askedExitCode;
bool hasFocus = true;
bool isPaused = false;

}  // namespace

std::string_view Application::Version() {
    return "1.0.0";
}

const std::vector<std::string>& Application::Arguments() {
    return arguments;
}

void Application::SetArguments(std::vector<std::string> words) {
    arguments = std::move(words);
}

void Application::Quit(int exitCode) {
    // Zero stands for both no request and a successful one, so 3 replaces an earlier 0, but
    // nothing replaces the 3.
    if (ExitCode() == 0) {
        askedExitCode = exitCode;
    }
}

bool Application::IsQuitting() {
    return askedExitCode.has_value();
}

int Application::ExitCode() {
    return askedExitCode.value_or(0);
}

bool Application::HasFocus() {
    return hasFocus;
}

void Application::SetFocus(bool focused) {
    // The new value is stored before the signal, so listeners that ask HasFocus already see it.
    if (std::exchange(hasFocus, focused) != focused) {
        focusChanged.Raise(focused);
        Preferences::Save();
    }
}

bool Application::IsPaused() {
    return isPaused;
}

void Application::SetPaused(bool paused) {
    if (std::exchange(isPaused, paused) != paused) {
        pauseChanged.Raise(paused);
        // A phone may end a program in the background without another word.
        Preferences::Save();
    }
}

}  // namespace Orvessa
