// Records to XML text and back. `T` is a RECORD or a `std::vector` of records or values.
// All of it may run on any thread, and fails with `RecordError`.
#pragma once

#include <string>
#include <string_view>

#include "data/codec/shape_of.hpp"
#include "data/codec/xml.hpp"
#include "data/record_error.hpp"

namespace Orvessa::Keepwright::Data {

/// Fails when an enumeration field holds a value that has no name.
template <class T>
std::string Serialize(const T& record) {
    return WriteXml(ShapeOf<T>(), &record);
}

/// Elements may come in any order; unknown ones are skipped and missing ones keep their default.
template <class T>
T Desrialize(std::string_view text) {
    T record{};
    ReadXml(ShapeOf<T>(), text, &record);
    return record;
}

/// The record as a peer would receive it. For an exact copy, just copy the struct.
template <class T>
T CloneClass(const T& record) {
    return Desrialize<T>(Serialize(record));
}

}  // namespace Orvessa::Keepwright::Data
