// Named values for shaders: a material's own, a renderer's overrides, and the globals.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/assets/texture.hpp"

namespace Orvessa {

/// The name of a shader value, hashed. Any text converts to one.
struct PropertyId {
    constexpr PropertyId(std::string_view name) {
        constexpr std::uint64_t kPrime = 0x100000001b3;
        for (const char letter : name) {
            hash = (hash ^ static_cast<unsigned char>(letter)) * kPrime;
        }
    }
    constexpr PropertyId(const char* name) : PropertyId(std::string_view(name)) {}
    PropertyId(const std::string& name) : PropertyId(std::string_view(name)) {}
    auto operator<=>(const PropertyId&) const = default;

    std::uint64_t hash = 0xcbf29ce484222325;
};

inline constexpr PropertyId kMainTexture = "_MainTex";
inline constexpr PropertyId kMainColor = "_Color";

/// One value. Floats and colours are kept in `vector`; a matrix is an array of its four columns.
struct Property {
    PropertyId id;
    Vec4 vector{0};
    Ref<Texture> texture{};
    std::vector<Vec4> array{};

    bool operator==(const Property&) const = default;
};

/// A small set of values. Reading an absent one gives zero.
class Properties {
public:
    void SetFloat(PropertyId id, float value);
    void SetVector(PropertyId id, Vec4 value);
    void SetColor(PropertyId id, Color value);
    void SetTexture(PropertyId id, Ref<Texture> value);
    void SetVectorArray(PropertyId id, std::span<const Vec4> values);

    float GetFloat(PropertyId id) const { return GetVector(id).x; }
    Vec4 GetVector(PropertyId id) const;
    Color GetColor(PropertyId id) const;
    Ref<Texture> GetTexture(PropertyId id) const;

    /// Valid until the set next changes.
    const Property* Find(PropertyId id) const;
    bool Has(PropertyId id) const { return Find(id) != nullptr; }
    bool IsEmpty() const { return values_.empty(); }
    void Clear() { values_.clear(); }
    /// Takes every value of `other`, replacing those of the same name.
    void Merge(const Properties& other);

    bool operator==(const Properties&) const = default;

private:
    Property& FindOrAdd(PropertyId id);

    std::vector<Property> values_;  ///< sorted by id
};

/// The values that every shader sees, unless its material has one of the same name.
Properties& ShaderGlobals();

}  // namespace Orvessa
