// Records to JSON text and back, over the same field lists as the XML form. Enumerations and
// date-times are strings. All of it may run on any thread, and fails with `RecordError`.
#pragma once

#include <string>
#include <string_view>

#include "data/codec/shape.hpp"
#include "data/record.hpp"

namespace Orvessa::Keepwright::Data {

enum class JsonLayout { Compact, Pretty };

std::string WriteJson(const Shape& shape, const void* value, JsonLayout layout);
void ReadJson(const Shape& shape, std::string_view text, void* value);

/// Members stand in field order; an empty optional field is left out.
template <class T>
std::string ToJson(const T& record, JsonLayout layout = JsonLayout::Compact) {
    return WriteJson(ShapeOf<T>(), &record, layout);
}

/// Unknown members are skipped and missing ones keep their default. So does a null, except that
/// it empties an optional. A member of the wrong type fails.
template <class T>
T FromJson(std::string_view text) {
    T record{};
    ReadJson(ShapeOf<T>(), text, &record);
    return record;
}

}  // namespace Orvessa::Keepwright::Data
