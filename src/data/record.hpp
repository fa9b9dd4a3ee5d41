// The RECORD macro: a plain struct lists its fields once, and the XML and JSON codecs follow it.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

/// Lists the fields of `Type` that travel, in wire order. Write it after the struct, in the same
/// namespace. A field is an `int`, `std::int64_t`, `float`, `double`, `bool`, `std::string`,
/// `DateTime`, ENUMERATION or record, or a `std::vector` or `std::optional` (null) of one.
/// A trailing underscore is dropped from a name, so `class_` travels as "class".
///
/// The expansion is a template that only the codecs instantiate; deriving from the record is what
/// lets the bare field names be used as arguments.
#define RECORD(Type, ...)                                                                     \
    template <class FieldTableBuilder>                                                        \
    auto DescribeRecord(const Type*, FieldTableBuilder) {                                     \
        struct FieldProbe : Type {                                                            \
            auto ListFields() const {                                                         \
                return FieldTableBuilder::Build(#Type, #__VA_ARGS__,                          \
                                                static_cast<const Type*>(this), __VA_ARGS__); \
            }                                                                                 \
        };                                                                                    \
        return FieldProbe().ListFields();                                                     \
    }                                                                                         \
    static_assert(true)
