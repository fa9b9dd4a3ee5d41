#include "services/resources/path_log.hpp"

#include <fstream>

#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Appends every resource path that the run asks for to this file.
constexpr TextOption PathsFile{"-zarnresall"};

}  // namespace

void PathLog::Seen(const std::string& path) {
    if (!seenFile) {
        seenFile = PathsFile();
    }
    if (!seenFile->empty() && !path.empty() && seenAll.insert(path).second) {
        std::ofstream(*seenFile, std::ios::app) << path << '\n';
    }
}

}  // namespace Orvessa::Keepwright
