/*
 * Builds the run-time descriptions by which a codec walks values of unknown type. MakeRecordShape
 * pairs the field names from a RECORD's source text with offsets measured on a sample object,
 * while the ShapeOf specialisations describe the basic types. The names are views and are not
 * copied, so the text behind them must outlive the shape.
 */
#include "data/codec/shape.hpp"

#include <cstring>

#include "data/codec/value_text.hpp"

namespace Orvessa::Keepwright::Data {

Shape MakeRecordShape(std::string_view typeName, std::string_view fieldNames, const void* sample,
                      std::initializer_list<SampleField> fields) {
    // Drops the qualification: "Data::Clan" becomes "Clan".
    if (const std::size_t scope = typeName.rfind(':'); scope != std::string_view::npos) {
        typeName.remove_prefix(scope + 1);
    }
    Shape shape{.kind = Shape::Kind::Record, .name = typeName};
    const std::vector<std::string_view> names = SplitNameList(fieldNames);
    for (const SampleField& field : fields) {
        // The count of fields stored so far is the index of the next name, so names and fields
        // must come in the same order; at() throws if there are too few names.
        std::string_view name = names.at(shape.fields.size());
        // One trailing underscore is left out of the written name, so a member class_ is called
        // "class".
        if (name.ends_with('_')) {
            name.remove_suffix(1);
        }
        // The field must lie inside the sample itself, or the distance means nothing for other
        // records.
        const auto offset = static_cast<std::size_t>(static_cast<const char*>(field.address) -
                                                     static_cast<const char*>(sample));
        shape.fields.push_back({.name = name, .offset = offset, .shape = field.shape});
    }
    return shape;
}

// Copies exactly the size of an int, so the enumeration behind the pointer must have that size.
int LoadEnum(const void* value) {
    int number = 0;
    std::memcpy(&number, value, sizeof number);
    return number;
}

void StoreEnum(void* value, int number) {
    std::memcpy(value, &number, sizeof number);
}

template <>
const Shape& ShapeOf<int>() {
    static const Shape shape{.kind = Shape::Kind::Int, .name = "int"};
    return shape;
}

template <>
const Shape& ShapeOf<std::int64_t>() {
    static const Shape shape{.kind = Shape::Kind::Long, .name = "long"};
    return shape;
}

template <>
const Shape& ShapeOf<float>() {
    static const Shape shape{.kind = Shape::Kind::Float, .name = "float"};
    return shape;
}

template <>
const Shape& ShapeOf<double>() {
    static const Shape shape{.kind = Shape::Kind::Double, .name = "double"};
    return shape;
}

template <>
const Shape& ShapeOf<bool>() {
    static const Shape shape{.kind = Shape::Kind::Bool, .name = "boolean"};
    return shape;
}

template <>
const Shape& ShapeOf<std::string>() {
    static const Shape shape{.kind = Shape::Kind::String, .name = "string"};
    return shape;
}

template <>
const Shape& ShapeOf<DateTime>() {
    static const Shape shape{.kind = Shape::Kind::DateTime, .name = "dateTime"};
    return shape;
}

}  // namespace Orvessa::Keepwright::Data
