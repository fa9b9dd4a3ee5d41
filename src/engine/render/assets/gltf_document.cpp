/*
 * Loads a binary glTF file held in memory and hands out its accessors as plain numbers, along with
 * helpers that mirror vectors, rotations and matrices along x. The constructor checks the header
 * and the JSON's depth before tinygltf sees the bytes, and cuts the library off from files and
 * picture decoding. `ReadIndices` builds on `ReadNumbers`, which takes its bytes from `ViewBytes`.
 * Bad input ends in an exception, and `numbersRead_` adds up across reads to limit the whole
 * document.
 */
#include "engine/render/assets/gltf_document.hpp"

#include <cstring>

#include <nlohmann/json.hpp>

#include "core/bytes.hpp"
#include "core/strings.hpp"

namespace Orvessa::Gltf {
namespace {

// The file's header takes 12 bytes. The JSON chunk's length follows at 12, its type at 16 and its
// text at 20.
constexpr std::size_t kJsonLengthOffset = 12;
constexpr std::size_t kJsonOffset = 20;
constexpr std::size_t kChunkHeaderSize = 8;
constexpr std::size_t kMaxFileSize = 1 << 30;
constexpr int kMaxJsonDepth = 64;
/// Accessors can share their bytes, so a small file could otherwise fill the memory.
constexpr std::size_t kMaxNumbers = 64 << 20;

template <class Number>
Number NumberAt(const char* bytes) {
    Number number;
    // Copied rather than cast, because the file's offsets need not be aligned for the type.
    std::memcpy(&number, bytes, sizeof number);
    return number;
}

template <class Integer>
double IntegerAt(const char* bytes, bool normalized) {
    const double value = NumberAt<Integer>(bytes);
    // Maps the integer's range to 0 to 1, or -1 to 1 if signed. An unsigned byte of 51 gives 51 /
    // 255 = 0.2; a signed -128 gives -128 / 127, just below -1, and is raised to -1.
    return normalized ? std::max(value / std::numeric_limits<Integer>::max(), -1.0) : value;
}

double ComponentAt(const char* bytes, const tinygltf::Accessor& accessor) {
    switch (accessor.componentType) {
        case TINYGLTF_COMPONENT_TYPE_BYTE:
            return IntegerAt<std::int8_t>(bytes, accessor.normalized);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
            return IntegerAt<std::uint8_t>(bytes, accessor.normalized);
        case TINYGLTF_COMPONENT_TYPE_SHORT:
            return IntegerAt<std::int16_t>(bytes, accessor.normalized);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
            return IntegerAt<std::uint16_t>(bytes, accessor.normalized);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT:
            return IntegerAt<std::uint32_t>(bytes, accessor.normalized);
        case TINYGLTF_COMPONENT_TYPE_FLOAT:
            return NumberAt<float>(bytes);
        default:
            throw std::runtime_error("an accessor has an unknown component type");
    }
}

/// The library copies extras by recursion, so their depth must be known first.
void RequireShallowJson(std::string_view bytes) {
    using Json = nlohmann::json;
    // Reads up to byte 16, so the caller must have checked the size. A length beyond the end does
    // no harm here, as `substr` cuts it short.
    const auto length = NumberAt<std::uint32_t>(bytes.data() + kJsonLengthOffset);
    std::ignore =
        Json::parse(bytes.substr(kJsonOffset, length), [](int depth, Json::parse_event_t, Json&) {
            // Throwing from the callback stops the parse at the first level too deep. The parsed
            // value itself is thrown away.
            Require(depth < kMaxJsonDepth, "the JSON is nested too deeply");
            return true;
        });
}

/// A model names no file that is then opened, and its pictures are decoded later, by `Bitmap`.
/// Newer versions of the library have one callback more, and keep their own if one is missing.
template <class Callbacks = tinygltf::FsCallbacks>
void KeepToItsOwnBytes(tinygltf::TinyGLTF& loader) {
    Callbacks files{
        .FileExists = [](const std::string&, void*) { return false; },
        .ExpandFilePath = [](const std::string& path, void*) { return path; },
        .ReadWholeFile = [](auto*, auto*, const auto&, void*) { return false; },
        .WriteWholeFile = [](auto*, const auto&, const auto&, void*) { return false; },
    };
    // The branch not taken is dropped only because this is a template and `files` depends on its
    // parameter; in a plain function it would have to compile.
    if constexpr (requires { files.GetFileSizeInBytes; }) {
        files.GetFileSizeInBytes = [](auto*, auto*, const auto&, void*) { return false; };
    }
    // Tells a setter that returns a success flag from one that returns nothing.
    if constexpr (requires { bool(loader.SetFsCallbacks(files)); }) {
        Require(loader.SetFsCallbacks(files), "the glTF library would open files");
    } else {
        loader.SetFsCallbacks(files);
    }
    loader.SetImageLoader([](auto...) { return true; }, nullptr);
}

}  // namespace

void Require(bool condition, std::string_view what) {
    if (!condition) {
        throw std::runtime_error(std::string(what));
    }
}

Vec3 LeftHanded(const Vec3& vector) {
    return {-vector.x, vector.y, vector.z};
}

// Mirroring along x keeps a turn about x and reverses turns about y and z, so only those two parts
// change sign. `Quat` takes w first, while the argument has it last.
Quat LeftHandedRotation(const Vec4& xyzw) {
    return glm::normalize(Quat(xyzw.w, xyzw.x, -xyzw.y, -xyzw.z));
}

Mat4 LeftHanded(const Mat4& matrix) {
    Mat4 mirror(1);
    mirror[0][0] = -1;
    // The mirror is its own inverse, so converted matrices can still be multiplied and agree with
    // converted vectors. A move by (3, 0, 0) becomes one by (-3, 0, 0).
    return mirror * matrix * mirror;
}

Document::Document(std::string_view bytes) {
    // More than 20 bytes means that the JSON's length can be read, and the upper limit keeps the
    // size within `unsigned` below.
    Require(bytes.starts_with("glTF") && bytes.size() > kJsonOffset && bytes.size() < kMaxFileSize,
            "not a binary glTF file");
    RequireShallowJson(bytes);
    // The library lets the last chunk claim the size of its own header beyond the end.
    std::string padded(bytes);
    padded.append(kChunkHeaderSize, '\0');

    tinygltf::TinyGLTF loader;
    KeepToItsOwnBytes(loader);
    std::string error;
    std::string warning;
    // The size passed is the true one, without the padding, so the extra zeros never count as
    // content.
    const bool parsed = loader.LoadBinaryFromMemory(
        &file_, &error, &warning, AsBytes(padded).data(), static_cast<unsigned>(bytes.size()));
    Require(parsed, Strings::Trim(error));
}

std::string_view Document::ViewBytes(int view) const {
    const tinygltf::BufferView& part = At(file_.bufferViews, view);
    const std::string_view buffer = AsText(At(file_.buffers, part.buffer).data);
    // Compares with what is left instead of adding offset and length, since that sum could wrap
    // around. In a buffer of 100 bytes, offset 90 leaves 10, and a length of 20 is refused.
    Require(part.byteOffset <= buffer.size() && part.byteLength <= buffer.size() - part.byteOffset,
            "a buffer view runs past its buffer");
    return buffer.substr(part.byteOffset, part.byteLength);
}

std::vector<std::uint32_t> Document::ReadIndices(int accessor) {
    std::vector<std::uint32_t> indices;
    for (const double number : ReadNumbers(accessor, 1)) {
        // The limit is the general one for numbers; this method does not know how many vertices
        // the mesh has.
        Require(number >= 0 && number < kMaxNumbers, "an index points past the vertices");
        indices.push_back(static_cast<std::uint32_t>(number));
    }
    return indices;
}

// Gives `components` numbers for each element, one element after another. An accessor may store
// fewer, and the rest are 1: a color of three parts read as four gets an alpha of 1. One that
// stores more is refused.
std::vector<double> Document::ReadNumbers(int index, int components) {
    const tinygltf::Accessor& accessor = At(file_.accessors, index);
    Require(!accessor.sparse.isSparse, "sparse accessors are not supported");
    const std::string_view bytes = ViewBytes(accessor.bufferView);
    const int stored = tinygltf::GetNumComponentsInType(accessor.type);
    const int componentSize = tinygltf::GetComponentSizeInBytes(accessor.componentType);
    const int stride = accessor.ByteStride(file_.bufferViews[accessor.bufferView]);
    // The library answers -1 for a type or stride it cannot make sense of.
    Require(stored > 0 && stored <= components && componentSize > 0 && stride > 0,
            "an accessor has the wrong type");
    Require(
        accessor.count > 0 && accessor.count < kMaxNumbers && accessor.byteOffset < bytes.size(),
        "an accessor runs past its buffer");
    // The last element needs only its own bytes, not a full stride. Three elements of three floats
    // at a stride of 16 take 2 * 16 + 12 = 44 bytes.
    const std::size_t extent = (accessor.count - 1) * stride + stored * componentSize;
    Require(extent <= bytes.size() - accessor.byteOffset, "an accessor runs past its buffer");
    // Counted before the memory is taken, and with the filled-in components. Reading the same
    // accessor twice counts twice.
    numbersRead_ += accessor.count * components;
    Require(numbersRead_ < kMaxNumbers, "the model is too large");

    std::vector<double> numbers(accessor.count * components, 1);
    for (std::size_t element = 0; element < accessor.count; ++element) {
        const char* first = bytes.data() + accessor.byteOffset + element * stride;
        for (int component = 0; component < stored; ++component) {
            const double number = ComponentAt(first + component * componentSize, accessor);
            // Floats in the file can be infinite or not a number, which would spread through later
            // calculations.
            Require(std::isfinite(number), "a number is not finite");
            numbers[element * components + component] = number;
        }
    }
    return numbers;
}

}  // namespace Orvessa::Gltf
