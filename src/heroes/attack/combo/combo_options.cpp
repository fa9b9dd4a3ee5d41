#include "heroes/attack/combo/combo_options.hpp"

#include <fmt/format.h>

#include "engine/scene/time.hpp"
#include "launch/device.hpp"

namespace Orvessa::Keepwright {
namespace {

bool Logs() {
    return ZARN_Device::Arg("-zarncombolog") == "1";
}

}  // namespace

bool ComboOptions::CHAIN() {
    return ZARN_Device::Arg("-zarncombo", "1") != "0";
}

ComboOptions ComboOptions::Read() {
    const ComboOptions usual;
    return {.SINGLECUT = ZARN_Device::Arg("-zarnsinglecut", "0") == "1",
            .COMBO_EXIT_F = ZARN_Device::ArgF("-zarncomboexit", usual.COMBO_EXIT_F),
            .COMBO_ENTRY_F = ZARN_Device::ArgF("-zarncomboentry", usual.COMBO_ENTRY_F),
            .COMBO_LEAD = ZARN_Device::ArgF("-zarncombolead", usual.COMBO_LEAD),
            .logs = Logs()};
}

void CbEv(std::string_view event) {
    if (Logs()) {
        CbLog.AppendLine(fmt::format("{:.3f},{}", Time::Now(), event));
    }
}

}  // namespace Orvessa::Keepwright
