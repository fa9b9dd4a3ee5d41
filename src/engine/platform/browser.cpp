/*
 * Checks an address, then passes it to the replacement opener if one is set, or else to SDL, and
 * reports success as a bool.
 */
#include "engine/platform/browser.hpp"

#include <algorithm>
#include <cctype>

#include <SDL.h>

#include "core/log.hpp"

namespace Orvessa::Browser {
namespace {

std::function<bool(const std::string&)> replacement;

bool IsWebAddress(const std::string& url) {
    // Takes an unsigned char because `iscntrl` is undefined for negative values, which UTF-8 bytes
    // could give as plain char.
    const auto isControl = [](unsigned char letter) { return std::iscntrl(letter) != 0; };
    return (url.starts_with("http://") || url.starts_with("https://")) &&
           std::ranges::none_of(url, isControl);
}

}  // namespace

bool Open(const std::string& url) {
    // Checked before the replacement too, so it gets the same refusals.
    if (!IsWebAddress(url)) {
        Log::Warning("[URL] only http and https addresses are opened");
        return false;
    }
    if (replacement) {
        return replacement(url);
    }
    if (SDL_OpenURL(url.c_str()) != 0) {
        Log::Warning("[URL] cannot open {}: {}", url, SDL_GetError());
        return false;
    }
    return true;
}

void SetOpener(std::function<bool(const std::string&)> opener) {
    replacement = std::move(opener);
}

}  // namespace Orvessa::Browser
