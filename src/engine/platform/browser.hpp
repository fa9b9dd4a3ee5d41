#pragma once

#include <functional>
#include <string>

/// The player's web browser.
namespace Orvessa::Browser {

/// Opens an http or https address. It reaches the system as one argument, never through a shell.
/// Anything else is logged and refused.
bool Open(const std::string& url);

/// Puts `opener` in the system's place, for tests and headless runs. Null restores the system's.
void SetOpener(std::function<bool(const std::string& url)> opener);

}  // namespace Orvessa::Browser
