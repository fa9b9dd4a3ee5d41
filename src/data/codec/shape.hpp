// The type-erased description of a value, which lets one compiled codec serve every record.
#pragma once

#include <cstddef>
#include <initializer_list>
#include <string_view>
#include <vector>

#include "data/enumeration.hpp"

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

}  // namespace Orvessa::Keepwright::Data
