// A binary glTF file, read with care: it may be damaged, or made to do harm.
#pragma once

#include <span>
#include <string_view>

#include <tiny_gltf.h>

#include "core/numbers.hpp"
#include "engine/math/rotation.hpp"

namespace Orvessa::Gltf {

/// Throws `what` unless the file is as it should be.
void Require(bool condition, std::string_view what);

/// An element of one of the file's lists, by an index from the file.
template <class Element>
const Element& At(const std::vector<Element>& list, int index) {
    Require(InRange(index, list), "an index points outside its list");
    return list[index];
}

// glTF is right-handed: x is mirrored on the way in, so what looks along +z still does.
Vec3 LeftHanded(const Vec3& vector);
Quat LeftHandedRotation(const Vec4& xyzw);
Mat4 LeftHanded(const Mat4& matrix);

/// Every read is checked against its buffer, and throws when it does not fit.
class Document {
public:
    explicit Document(std::string_view bytes);

    const tinygltf::Model& File() const { return file_; }
    std::string_view ViewBytes(int view) const;

    /// An accessor of `float`, vectors or `Mat4`. Fewer components than asked for are filled up
    /// with 1, as a colour without alpha needs.
    template <class Value>
    std::vector<Value> Read(int accessor) {
        // NOLINTNEXTLINE(bugprone-sizeof-expression): a value may be one float
        constexpr int kComponents = sizeof(Value) / sizeof(float);
        const std::vector<double> numbers = ReadNumbers(accessor, kComponents);
        std::vector<Value> values(numbers.size() / kComponents);
        std::ranges::copy(numbers, reinterpret_cast<float*>(values.data()));
        return values;
    }
    std::vector<std::uint32_t> ReadIndices(int accessor);

private:
    std::vector<double> ReadNumbers(int accessor, int components);

    tinygltf::Model file_;
    std::size_t numbersRead_ = 0;
};

}  // namespace Orvessa::Gltf
