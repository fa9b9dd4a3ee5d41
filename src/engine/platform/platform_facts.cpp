/*
 * Keeps the one `PlatformFacts` of the process and fills part of it from `uname`, files under
 * `/sys` and `/proc`, and SDL's counts. `ReadLine` serves all these files and the kept device id;
 * a file that cannot be opened gives the fallback.
 */
#include "engine/platform/platform_facts.hpp"

#include <array>
#include <fstream>

#include <SDL.h>
#include <sys/utsname.h>

#include "core/digest.hpp"
#include "core/files.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"

namespace Orvessa {
namespace {

constexpr std::size_t kDeviceIdBytes = 16;

/// What follows `label` on the first line that begins with it.
std::string ReadLine(const std::filesystem::path& path, std::string_view label,
                     std::string_view fallback) {
    std::ifstream file(path);
    for (std::string line; std::getline(file, line);) {
        // An empty label fits the first line, whatever it holds. With "model name", the trim also
        // removes the tab and colon before the value.
        if (line.starts_with(label)) {
            return std::string(Strings::Trim(line.substr(label.size()), " \t\r:"));
        }
    }
    return std::string(fallback);
}

std::string KeptDeviceId(const std::filesystem::path& file) {
    std::string id = ReadLine(file, "", "");
    // Empty for a missing file and for a blank first line; both get a new id.
    if (id.empty()) {
        id = ToHex(Digest::SecureRandom(kDeviceIdBytes));
        if (!Files::WriteText(file, id + '\n', Files::Access::OwnerOnly)) {
            Log::Warning("[APP] cannot write {}; the next start is a new device", file.string());
        }
    }
    return id;
}

}  // namespace

std::string_view PlatformFacts::KindName() const {
    static constexpr std::array kNames{"Linux", "Windows", "MacOS", "Android", "IPhone", "Web"};
    // The names stand in the order of `PlatformKind`, whose value is the index; a kind past the
    // end makes `at` throw.
    return kNames.at(static_cast<std::size_t>(kind));
}

PlatformFacts& Platform() {
    static PlatformFacts facts;
    return facts;
}

void DescribeMachine(PlatformFacts& facts, const std::filesystem::path& dataFolder) {
    utsname system{};
    uname(&system);
    facts.operatingSystem = fmt::format("{} {}", system.sysname, system.release);
    facts.deviceId = KeptDeviceId(dataFolder / "device-id");
    facts.deviceModel = ReadLine("/sys/class/dmi/id/product_name", "", "PC");
    facts.processor = ReadLine("/proc/cpuinfo", "model name", system.machine);
    facts.processorCount = SDL_GetCPUCount();
    facts.memoryMb = SDL_GetSystemRAM();
}

}  // namespace Orvessa
