/*
 * Reads a content manifest from JSON and refuses it as a whole if one bundle has a malformed hash,
 * a negative size or a repeated name. It also compares dotted version numbers, where text that is
 * no version is never older or newer than another.
 */
#include "services/patch/manifest.hpp"

#include <optional>
#include <set>

#include "core/parse.hpp"
#include "core/strings.hpp"
#include "data/json.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::size_t kHashDigits = 64;
constexpr std::size_t kFewestVersionParts = 2;
constexpr std::size_t kMostVersionParts = 4;

/// It becomes a file name, so nothing else may pass.
bool IsHash(std::string_view text) {
    return text.size() == kHashDigits && text.find_first_not_of("0123456789abcdef") == text.npos;
}

std::optional<std::vector<int>> ParseVersion(std::string_view text) {
    std::vector<int> numbers;
    for (const std::string& part : Strings::Split(text, '.')) {
        // -1 stands for a part that is no number, so one test refuses both that and a negative.
        if (numbers.emplace_back(Parse::Int(part).value_or(-1)) < 0) {
            return std::nullopt;
        }
    }
    const bool fits = numbers.size() >= kFewestVersionParts && numbers.size() <= kMostVersionParts;
    return fits ? std::optional(numbers) : std::nullopt;
}

}  // namespace

Manifest ParseManifest(std::string_view json) {
    Manifest manifest = Data::FromJson<Manifest>(json);
    std::set<std::string_view> names;
    for (const BundleInfo& bundle : manifest.bundles) {
        // `insert` reports false for a name already seen. Names must be unique because catalog
        // entries refer to bundles by them.
        if (!IsHash(bundle.sha256) || bundle.size < 0 || !names.insert(bundle.name).second) {
            throw std::runtime_error("bad hash, size or name of bundle " + bundle.name);
        }
    }
    return manifest;
}

bool VersionLess(std::string_view a, std::string_view b) {
    const auto first = ParseVersion(a);
    const auto second = ParseVersion(b);
    // Numeric order, part by part: 1.9.3 is older than 1.10.0.
    return first && second && *first < *second;
}

}  // namespace Orvessa::Keepwright
