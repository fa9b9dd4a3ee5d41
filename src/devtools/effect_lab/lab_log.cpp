/*
 * Sends each line to the program's log and, once a file is open, there too with the time in front.
 */
#include "devtools/effect_lab/lab_log.hpp"

#include "core/clock.hpp"
#include "core/log.hpp"

namespace Orvessa::Keepwright {

bool LabLog::Open(const std::filesystem::path& file) {
    // A folder that cannot be made shows up as a failed open below.
    std::error_code ignored;
    std::filesystem::create_directories(file.parent_path(), ignored);
    log.open(file);
    return log.is_open();
}

void LabLog::Write(std::string_view text) {
    Log::Info("[ZARN_VFXLAB] {}", text);
    if (log.is_open()) {
        log << Clock::Now().Format("HH:mm:ss.fff") << "  " << text << '\n' << std::flush;
    }
}

}  // namespace Orvessa::Keepwright
