// What the world's things are: the text resource that describes doors and materials.
#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace Orvessa::Keepwright {

/// One line: kind, key, type, material, affordances, passability, and parameters as "name=value",
/// parted by tabs. Only the first four are needed.
struct Def {
    /// A parameter as a number; `fallback` when it is missing or unreadable.
    float F(const std::string& name, float fallback) const;
    std::string S(const std::string& name, const std::string& fallback) const;

    std::string kind{};  ///< "ENTITY" or "MATERIAL"
    std::string key{};
    std::string type{};  ///< "DOOR"
    std::string material{};
    std::string nav = "FREE";
    std::set<std::string> afford{};
    std::map<std::string, std::string> p{};
};

using DefPtr = std::shared_ptr<const Def>;

class Definitions {
public:
    /// Those of the content, read once.
    static const Definitions& World();
    /// Of two lines with one key, the later wins and stays in the earlier one's place.
    explicit Definitions(std::string_view text);

    /// Null for an unknown key.
    DefPtr Get(std::string_view key) const;
    /// Of the first material whose key begins the asset's name; empty without one.
    std::string MaterialOf(std::string_view asset) const;
    const std::vector<DefPtr>& All() const { return defs; }

private:
    void LogKinds() const;

    std::vector<DefPtr> defs;
};

}  // namespace Orvessa::Keepwright
