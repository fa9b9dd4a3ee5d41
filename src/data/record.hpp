// The RECORD macro: a plain struct lists its fields once, and the XML and JSON codecs follow it.
#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <stdexcept>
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

namespace Orvessa::Keepwright::Data {

/// A record, text or payload could not be converted. No partial result exists.
class RecordError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// The most text that a payload may inflate to, and the most memory that its lists may take.
inline constexpr std::size_t kMaxPayloadBytes = 64 * 1024 * 1024;
/// The deepest nesting of elements; real records stay under ten.
inline constexpr int kMaxNestingDepth = 64;

}  // namespace Orvessa::Keepwright::Data
