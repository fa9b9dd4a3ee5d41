#pragma once

#include <optional>
#include <string>
#include <unordered_set>

namespace Orvessa::Keepwright {

/// Lists every resource path that a run asks for, once each, in the file that a launch option
/// names.
class PathLog {
public:
    void Seen(const std::string& path);

private:
    std::optional<std::string> seenFile;  ///< read from the option at the first path
    std::unordered_set<std::string> seenAll;
};

}  // namespace Orvessa::Keepwright
