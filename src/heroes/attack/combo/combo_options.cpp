/*
 * Reads the combo's launch options and writes its events to the log, each with the time in front.
 */
#include "heroes/attack/combo/combo_options.hpp"

#include <fmt/format.h>

#include "engine/scene/time.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// See `CbLog`.
constexpr OnWhenOne Logs{"-zarncombolog"};

// See the fields that they fill.
constexpr OnWhenOne SingleCut{"-zarnsinglecut"};
constexpr NumberOption ExitFrame{"-zarncomboexit"};
constexpr NumberOption EntryFrame{"-zarncomboentry"};
constexpr NumberOption Lead{"-zarncombolead"};

}  // namespace

ComboOptions ComboOptions::Read() {
    // A default-built object supplies the fallbacks, so the usual values stand only in the header.
    // Without the option for the lead, for example, COMBO_LEAD stays 0.55.
    const ComboOptions usual;
    return {.SINGLECUT = SingleCut(),
            .COMBO_EXIT_F = ExitFrame.Or(usual.COMBO_EXIT_F),
            .COMBO_ENTRY_F = EntryFrame.Or(usual.COMBO_ENTRY_F),
            .COMBO_LEAD = Lead.Or(usual.COMBO_LEAD),
            .logs = Logs()};
}

void CbEv(std::string_view event) {
    if (Logs()) {
        CbLog.AppendLine(fmt::format("{:.3f},{}", Time::Now(), event));
    }
}

}  // namespace Orvessa::Keepwright
