#include "services/resources/path_log.hpp"

#include <fstream>

#include "launch/device.hpp"

namespace Orvessa::Keepwright {

void PathLog::Seen(const std::string& path) {
    if (!seenFile) {
        seenFile = ZARN_Device::Arg("-zarnresall");
    }
    if (!seenFile->empty() && !path.empty() && seenAll.insert(path).second) {
        std::ofstream(*seenFile, std::ios::app) << path << '\n';
    }
}

}  // namespace Orvessa::Keepwright
