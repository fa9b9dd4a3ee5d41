// Derives the `Shape` of a C++ type. This is all the code that a codec instantiates per type.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

#include "core/date_time.hpp"
#include "data/codec/shape.hpp"

namespace Orvessa::Keepwright::Data {

// Declared ahead of its definition because the builder and the makers below take its address.
template <class T>
const Shape& ShapeOf();

/// What a RECORD hands its fields to.
struct RecordShapeBuilder {
    // Pairs each field's address with a pointer to its ShapeOf function. That function is not
    // called here, so a record that holds a list of itself does not ask for its own shape while it
    // is being built.
    template <class... Fields>
    static Shape Build(const char* typeName, const char* fieldNames, const void* sample,
                       const Fields&... fields) {
        return MakeRecordShape(typeName, fieldNames, sample, {{&fields, &ShapeOf<Fields>}...});
    }
};

// Handles enumerations and records; vectors and optionals have the partial specialisations below,
// and basic types bypass it through ShapeOf's own specialisations.
template <class T>
struct ShapeMaker {
    static Shape Make() {
        if constexpr (Enumeration<T>) {
            return {.kind = Shape::Kind::Enum,
                    .name = EnumerationNameOf(T{}),
                    .enumerators = &EnumeratorsOf<T>()};
        } else {
            // An error here means that T has no RECORD, or is no type that a field may have.
            return DescribeRecord(static_cast<const T*>(nullptr), RecordShapeBuilder{});
        }
    }
};

template <class T>
struct ShapeMaker<std::vector<T>> {
    using List = std::vector<T>;

    static std::size_t Count(const void* list) { return static_cast<const List*>(list)->size(); }

    // The index is not checked and must be below Count.
    static const void* At(const void* list, std::size_t index) {
        if constexpr (std::is_same_v<T, bool>) {
            // The bits of a vector<bool> have no address.
            static constexpr bool kFlags[] = {false, true};
            // The flags are static, so the address outlives the call, but it leads to a constant
            // and not to the list's own bit.
            return &kFlags[(*static_cast<const List*>(list))[index]];
        } else {
            return static_cast<const List*>(list)->data() + index;
        }
    }

    static void Assign(void* list, std::size_t count, ItemSource& source) {
        // Sized in full before the first Fill, so that no item moves while the source writes to
        // it.
        List items(count);
        for (std::size_t index = 0; index < count; ++index) {
            if constexpr (std::is_same_v<T, bool>) {
                bool flag = false;
                source.Fill(&flag);
                items[index] = flag;
            } else {
                source.Fill(items.data() + index);
            }
        }
        // Swapping comes last: if Fill throws, the old list is still whole.
        static_cast<List*>(list)->swap(items);
    }

    static Shape Make() {
        return {.kind = Shape::Kind::List,
                .container = {&ShapeOf<T>, sizeof(T), &Count, &At, &Assign}};
    }
};

template <class T>
struct ShapeMaker<std::optional<T>> {
    using Optional = std::optional<T>;

    static std::size_t Count(const void* optional) {
        return static_cast<const Optional*>(optional)->has_value() ? 1 : 0;
    }

    // Valid only while Count gives 1; the index is ignored, as there is just one item.
    static const void* At(const void* optional, std::size_t) {
        return &**static_cast<const Optional*>(optional);
    }

    // Unlike a list, the old value goes first, so if Fill throws, the optional holds a partly
    // filled item. A count above 1 still creates a single item.
    static void Assign(void* optional, std::size_t count, ItemSource& source) {
        static_cast<Optional*>(optional)->reset();
        if (count > 0) {
            source.Fill(&static_cast<Optional*>(optional)->emplace());
        }
    }

    static Shape Make() {
        return {.kind = Shape::Kind::Optional,
                .container = {&ShapeOf<T>, sizeof(T), &Count, &At, &Assign}};
    }
};

template <class T>
const Shape& ShapeOf() {
    // Make runs once per type, on the first call, and later calls share the result.
    static const Shape shape = ShapeMaker<T>::Make();
    return shape;
}

// These must be visible wherever ShapeOf is used with such a type, or the general template would
// be instantiated and look for a RECORD.
template <>
const Shape& ShapeOf<int>();
template <>
const Shape& ShapeOf<std::int64_t>();
template <>
const Shape& ShapeOf<float>();
template <>
const Shape& ShapeOf<double>();
template <>
const Shape& ShapeOf<bool>();
template <>
const Shape& ShapeOf<std::string>();
template <>
const Shape& ShapeOf<DateTime>();

}  // namespace Orvessa::Keepwright::Data
