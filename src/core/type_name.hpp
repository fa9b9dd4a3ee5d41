#pragma once

#include <string>
#include <typeinfo>

namespace Orvessa {

/// A class's name without its namespaces, for logs.
std::string TypeName(const std::type_info& type);

}  // namespace Orvessa
