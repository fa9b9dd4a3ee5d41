#pragma once

#include "core/format.hpp"

namespace Orvessa {

/// With the thousands grouped: "12,500".
inline std::string Grouped(std::int64_t number) {
    return Format::Number(number, "N0");
}

}  // namespace Orvessa
