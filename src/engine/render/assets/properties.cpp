/*
 * Keeps shader values in a vector sorted by id, so that reads and writes both find their place by
 * binary search. Setters go through `FindOrAdd`, getters through `Find`, which adds nothing.
 */
#include "engine/render/assets/properties.hpp"

#include <algorithm>

namespace Orvessa {

void Properties::SetFloat(PropertyId id, float value) {
    SetVector(id, {value, 0, 0, 0});
}

void Properties::SetVector(PropertyId id, Vec4 value) {
    // An entry holds a vector, a texture and an array side by side; setting one leaves the other
    // two alone.
    FindOrAdd(id).vector = value;
}

void Properties::SetColor(PropertyId id, Color value) {
    SetVector(id, {value.r, value.g, value.b, value.a});
}

void Properties::SetTexture(PropertyId id, Ref<Texture> value) {
    FindOrAdd(id).texture = std::move(value);
}

void Properties::SetVectorArray(PropertyId id, std::span<const Vec4> values) {
    FindOrAdd(id).array.assign(values.begin(), values.end());
}

Vec4 Properties::GetVector(PropertyId id) const {
    const Property* property = Find(id);
    return property ? property->vector : Vec4(0);
}

Color Properties::GetColor(PropertyId id) const {
    const Vec4 value = GetVector(id);
    return {value.x, value.y, value.z, value.w};
}

Ref<Texture> Properties::GetTexture(PropertyId id) const {
    const Property* property = Find(id);
    return property ? property->texture : nullptr;
}

const Property* Properties::Find(PropertyId id) const {
    const auto found = std::ranges::lower_bound(values_, id, {}, &Property::id);
    // The search stops at the first id that is not smaller, which may be another value's.
    return found != values_.end() && found->id == id ? &*found : nullptr;
}

void Properties::Merge(const Properties& other) {
    for (const Property& property : other.values_) {
        // Replaces the whole entry, so a texture or array that `other` lacks there is lost.
        FindOrAdd(property.id) = property;
    }
}

Property& Properties::FindOrAdd(PropertyId id) {
    const auto found = std::ranges::lower_bound(values_, id, {}, &Property::id);
    if (found != values_.end() && found->id == id) {
        return *found;
    }
    // Inserting at the found place keeps the order, but may move entries and so invalidates
    // earlier pointers to them.
    return *values_.insert(found, {.id = id});
}

Properties& ShaderGlobals() {
    static Properties globals;
    return globals;
}

}  // namespace Orvessa
