#include "engine/platform/platform_facts.hpp"

#include <array>

namespace Orvessa {

std::string_view PlatformFacts::KindName() const {
    static constexpr std::array kNames{"Linux", "Windows", "MacOS", "Android", "IPhone", "Web"};
    return kNames.at(static_cast<std::size_t>(kind));
}

PlatformFacts& Platform() {
    static PlatformFacts facts;
    return facts;
}

}  // namespace Orvessa
