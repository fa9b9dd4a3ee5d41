/*
 * Demangles a type's name and cuts off its scopes; when demangling fails, the raw name is used.
 */
#include "core/type_name.hpp"

#include <cstdlib>
#include <memory>

#include <cxxabi.h>

namespace Orvessa {

std::string TypeName(const std::type_info& type) {
    const std::unique_ptr<char, decltype(&std::free)> readable(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), &std::free);
    const std::string name = readable ? readable.get() : type.name();
    // Searches backwards from the first "<", so that scopes within template arguments do not
    // count: "a::B<c::D>" gives "B<c::D>".
    const std::size_t scope = name.rfind("::", name.find('<'));
    return scope == std::string::npos ? name : name.substr(scope + 2);
}

}  // namespace Orvessa
