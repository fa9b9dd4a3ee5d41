/*
 * Swaps the visual of the player's own hero for another set of sheets when the launch options ask
 * for it. `Remap` checks the hero, then `On`, and takes the new key from `VISUAL`.
 */
#include "sprites/orig_char.hpp"

#include "launch/device.hpp"
#include "launch/option.hpp"
#include "session/slice_client.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The version of the sheets: "1", "2" or "quoril".
constexpr TextOption SheetVersion{"-zarnorigver", "2"};

/// Gives the hero those sheets.
constexpr OnWhenGiven UsesSheets{"-zarnorigtl"};

}  // namespace

std::string ZARN_OrigChar::VISUAL() {
    const std::string version = SheetVersion();
    if (version == "1") {
        return "ORIG_TL_V1";
    }
    // An unknown version also ends up as "ORIG_TL_V2".
    return version == "quoril" ? "ORIG_TL_QUORIL" : "ORIG_TL_V2";
}

bool ZARN_OrigChar::On() {
    return (ZARN_Device::TestMode() || ZARN_Device::Prod()) && UsesSheets();
}

std::string ZARN_OrigChar::Remap(std::string_view visual) {
    const auto& state = ZARN_SliceClient::state;
    // The state may be null, so it is tested before its fields are read.
    const bool isOwnHero = visual.starts_with(ZARN_TempArt::VYP) && state &&
                           state->sectId == SECT && visual == state->heroVisual;
    return isOwnHero && On() ? VISUAL() : std::string(visual);
}

}  // namespace Orvessa::Keepwright
