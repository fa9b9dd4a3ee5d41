// The type-erased description of a value, which lets one compiled codec serve every record.
#pragma once

#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "core/date_time.hpp"
#include "data/enumeration.hpp"
#include "data/record.hpp"

namespace Orvessa::Keepwright::Data {

struct Shape;

/// Shapes refer to each other through functions, so that a record may hold a list of itself.
using ShapeGetter = const Shape& (*)();

/// Gives a value to each item that a list or an optional creates.
class ItemSource {
public:
    virtual void Fill(void* item) = 0;

protected:
    ~ItemSource() = default;
};

/// Access to a `std::vector` or to a `std::optional`, which counts as a list of at most one item.
struct ContainerAccess {
    ShapeGetter item = nullptr;
    std::size_t itemBytes = 0;
    std::size_t (*count)(const void* container) = nullptr;
    const void* (*at)(const void* container, std::size_t index) = nullptr;
    /// Replaces the contents by `count` new items, each handed to `source` in turn.
    void (*assign)(void* container, std::size_t count, ItemSource& source) = nullptr;
};

struct Field {
    std::string_view name;
    std::size_t offset = 0;
    ShapeGetter shape = nullptr;

    void* In(void* record) const { return static_cast<char*>(record) + offset; }
    const void* In(const void* record) const { return static_cast<const char*>(record) + offset; }
};

struct Shape {
    enum class Kind {
        Int,
        Long,
        Float,
        Double,
        Bool,
        String,
        DateTime,
        Enum,
        Record,
        List,
        Optional
    };

    Kind kind = Kind::Int;
    /// What an element of this type is called inside a list. Empty for containers.
    std::string_view name;
    const EnumeratorTable* enumerators = nullptr;
    std::vector<Field> fields;
    ContainerAccess container;
};

/// A field of a sample record, from which its offset is taken.
struct SampleField {
    const void* address = nullptr;
    ShapeGetter shape = nullptr;
};

/// `typeName` and `fieldNames` are the source text of a RECORD's arguments.
Shape MakeRecordShape(std::string_view typeName, std::string_view fieldNames, const void* sample,
                      std::initializer_list<SampleField> fields);

/// The number inside an enumeration of any type.
int LoadEnum(const void* value);
void StoreEnum(void* value, int number);

// ---- Deriving the shape of a C++ type: all the code that a codec instantiates for each

template <class T>
const Shape& ShapeOf();

/// What a RECORD hands its fields to.
struct RecordShapeBuilder {
    template <class... Fields>
    static Shape Build(const char* typeName, const char* fieldNames, const void* sample,
                       const Fields&... fields) {
        return MakeRecordShape(typeName, fieldNames, sample, {{&fields, &ShapeOf<Fields>}...});
    }
};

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

    static const void* At(const void* list, std::size_t index) {
        if constexpr (std::is_same_v<T, bool>) {
            // The bits of a vector<bool> have no address.
            static constexpr bool kFlags[] = {false, true};
            return &kFlags[(*static_cast<const List*>(list))[index]];
        } else {
            return static_cast<const List*>(list)->data() + index;
        }
    }

    static void Assign(void* list, std::size_t count, ItemSource& source) {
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

    static const void* At(const void* optional, std::size_t) {
        return &**static_cast<const Optional*>(optional);
    }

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
    static const Shape shape = ShapeMaker<T>::Make();
    return shape;
}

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

/// Fills the containers of one document. A few bytes of text stand for a whole record, so the
/// memory that they take is bounded here and not by the length of the text.
class ItemReader {
public:
    /// Gives `container` `count` new items and calls `readItem(itemShape, item)` on each in turn.
    template <class ReadItem>
    void Assign(const Shape& shape, void* container, std::size_t count, ReadItem readItem) {
        if (count > bytesLeft_ / shape.container.itemBytes) {
            throw RecordError("too many list items");
        }
        bytesLeft_ -= count * shape.container.itemBytes;
        Source<ReadItem> source(shape.container.item(), readItem);
        shape.container.assign(container, count, source);
    }

private:
    template <class ReadItem>
    class Source final : public ItemSource {
    public:
        Source(const Shape& shape, ReadItem& readItem) : shape_(shape), readItem_(readItem) {}
        void Fill(void* item) override { readItem_(shape_, item); }

    private:
        const Shape& shape_;
        ReadItem& readItem_;
    };

    std::size_t bytesLeft_ = kMaxPayloadBytes;
};

}  // namespace Orvessa::Keepwright::Data
