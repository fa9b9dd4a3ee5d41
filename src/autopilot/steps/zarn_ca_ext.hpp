#pragma once

#include <string>
#include <vector>

namespace Orvessa::Keepwright {

struct ZarnCaExt {
    /// "sword x2", "bow x1": one text for each distinct word, in the order in which they come.
    static std::vector<std::string> GroupByCount(const std::vector<std::string>& words);
};

}  // namespace Orvessa::Keepwright
