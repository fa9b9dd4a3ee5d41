/*
 * Counts components, inactive ones included, and assets by their class. The first pass counts
 * under the raw type name, and the second turns each name into a readable one and adds up the
 * numbers.
 */
#include "autopilot/audits/census.hpp"

#include <cstdlib>
#include <memory>
#include <typeinfo>

#include <cxxabi.h>

#include "engine/assets/asset.hpp"
#include "engine/scene/registry.hpp"

namespace Orvessa::Keepwright {
namespace {

// `__cxa_demangle` returns a buffer from `malloc` that the caller must free, hence the `std::free`
// deleter. It returns null when it can't read the name, and the mangled name is then used as it
// is.
std::string Readable(const char* mangled) {
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(mangled, nullptr, nullptr, nullptr), std::free);
    return name ? name.get() : mangled;
}

}  // namespace

std::map<std::string, int> Census() {
    // The key is the pointer and not the text, which keeps the count cheap. Should one class come
    // with two pointers, the `+=` below joins their numbers under the readable name.
    std::map<const char*, int> counts;
    const auto count = [&](const auto& object) { ++counts[typeid(object).name()]; };
    for (const Handle<Component>& component : FindAll<Component>(Inactive::Include)) {
        count(*component);
    }
    for (const Ref<Asset>& asset : Asset::All<Asset>()) {
        count(*asset);
    }
    std::map<std::string, int> named;
    for (const auto& [type, number] : counts) {
        named[Readable(type)] += number;
    }
    return named;
}

}  // namespace Orvessa::Keepwright
