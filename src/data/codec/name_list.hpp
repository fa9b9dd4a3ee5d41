// Splits the argument lists that RECORD and ENUMERATION keep as text.
#pragma once

#include <string_view>
#include <vector>

#include "data/codec/value_text.hpp"

namespace Orvessa::Keepwright::Data {

/// "a, b = 2," gives "a" and "b = 2".
inline std::vector<std::string_view> SplitNameList(std::string_view list) {
    std::vector<std::string_view> names;
    while (!list.empty()) {
        const std::size_t comma = list.find(',');
        names.push_back(TrimXmlSpace(list.substr(0, comma)));
        list.remove_prefix(comma == std::string_view::npos ? list.size() : comma + 1);
    }
    return names;
}

}  // namespace Orvessa::Keepwright::Data
