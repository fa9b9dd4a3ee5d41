/*
 * Holds the shapes of the basic types, where the recursion through records and containers ends.
 * Each is a function-local static, built on the first call, so references and pointers to it stay
 * valid while the program runs.
 */
#include "data/codec/shape_of.hpp"

namespace Orvessa::Keepwright::Data {

template <>
const Shape& ShapeOf<int>() {
    static const Shape shape{.kind = Shape::Kind::Int, .name = "int"};
    return shape;
}

// The shape is called "long", as XML Schema names its 64-bit integer, whatever the C++ type is
// called.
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
