#include "sprites/orig_char.hpp"

#include "launch/device.hpp"
#include "launch/profile.hpp"
#include "session/slice_client.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {

std::string ZARN_OrigChar::VISUAL() {
    const std::string version = ZARN_Device::Arg("-zarnorigver", "2");
    if (version == "1") {
        return "ORIG_TL_V1";
    }
    return version == "quoril" ? "ORIG_TL_QUORIL" : "ORIG_TL_V2";
}

bool ZARN_OrigChar::On() {
    return (ZARN_Device::TestMode() || ZARN_Device::Prod()) && ZARN_Profile::Has("-zarnorigtl");
}

std::string ZARN_OrigChar::Remap(std::string_view visual) {
    const auto& state = ZARN_SliceClient::state;
    const bool isOwnHero = visual.starts_with(ZARN_TempArt::VYP) && state &&
                           state->sectId == SECT && visual == state->heroVisual;
    return isOwnHero && On() ? VISUAL() : std::string(visual);
}

}  // namespace Orvessa::Keepwright
