/*
 * Holds pictures as RGBA rows from the bottom up and converts them to and from PNG and JPEG
 * through stb, whose rows run from the top down. `Decode` has `AreaOfFile` check the kind and size
 * before any pixel is unpacked, and `Save` picks an encoder by the file's name. `Paste` clips with
 * `PixelRect`, and `Cropped` is built on it. `PackedBitmap` keeps the file's bytes, checks them
 * once when made, and decodes on each `Unpack`.
 */
#include "engine/render/assets/bitmap.hpp"

#include <algorithm>
#include <array>
#include <climits>
#include <stdexcept>

#include <stb/stb_image.h>
#include <stb/stb_image_write.h>
#include <zlib.h>

#include "core/bytes.hpp"
#include "core/files.hpp"
#include "core/log.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"

namespace Orvessa {
namespace {

constexpr int kChannels = 4;
// Pixels are passed to and from stb as plain bytes, which works only while a `Color32` has no
// padding.
static_assert(sizeof(Color32) == kChannels);

/// Files hold the top row first.
void CopyUpsideDown(const Color32* from, Color32* to, std::size_t width, std::size_t height) {
    for (std::size_t row = 0; row < height; ++row) {
        // With a height of 3, row 0 goes to row 2 and row 1 stays. Doing it twice restores the
        // order, so reading and writing share it. The two buffers must not overlap.
        std::copy_n(from + row * width, width, to + (height - 1 - row) * width);
    }
}

std::vector<Color32> TopRowFirst(const Bitmap& bitmap) {
    std::vector<Color32> rows(bitmap.Pixels().size());
    CopyUpsideDown(bitmap.Pixels().data(), rows.data(), bitmap.Width(), bitmap.Height());
    return rows;
}

std::vector<std::array<std::uint8_t, 3>> WithoutAlpha(const std::vector<Color32>& pixels) {
    std::vector<std::array<std::uint8_t, 3>> colors;
    colors.reserve(pixels.size());
    for (const Color32& pixel : pixels) {
        colors.push_back({pixel.r, pixel.g, pixel.b});
    }
    return colors;
}

// The callback that stb writes through. It appends because a file can arrive in several pieces;
// `text` is the string given as context.
void AppendToString(void* text, void* bytes, int count) {
    static_cast<std::string*>(text)->append(static_cast<const char*>(bytes), count);
}

constexpr std::string_view kPngSignature = "\x89PNG\r\n\x1a\n";
constexpr std::size_t kWord = 4;

// The first byte weighs most: 00 00 01 02 gives 258. The caller makes sure that four bytes are
// left.
std::uint32_t BigEndianWord(std::string_view bytes) {
    std::uint32_t word = 0;
    for (const std::uint8_t byte : AsBytes(bytes.substr(0, kWord))) {
        word = word << 8 | byte;
    }
    return word;
}

/// Whether its chunks (length, type, data, checksum) are intact up to the last one.
bool IsWholePng(std::string_view bytes) {
    if (!bytes.starts_with(kPngSignature)) {
        return false;
    }
    bytes.remove_prefix(kPngSignature.size());
    // A chunk has three words besides its data. The size is tested first, since the subtraction
    // would otherwise wrap around on a short rest.
    while (bytes.size() >= 3 * kWord && BigEndianWord(bytes) <= bytes.size() - 3 * kWord) {
        // The checksum covers type and data but not the length. For 13 bytes of data, `chunk` is
        // 17 long, and 21 bytes are dropped to bring the checksum to the front.
        const std::string_view chunk = bytes.substr(kWord, kWord + BigEndianWord(bytes));
        bytes.remove_prefix(kWord + chunk.size());
        if (crc32_z(0, AsBytes(chunk).data(), chunk.size()) != BigEndianWord(bytes)) {
            return false;
        }
        if (chunk.starts_with("IEND")) {
            return true;
        }
        bytes.remove_prefix(kWord);
    }
    return false;
}

}  // namespace

// Rectangles that do not touch give a size of 0, never a negative one: x 0 to 4 against x 6 to 10
// has right - left = -2, which becomes 0.
PixelRect PixelRect::Intersection(const PixelRect& other) const {
    const int left = std::max(x, other.x);
    const int bottom = std::max(y, other.y);
    const int right = std::min(x + width, other.x + other.width);
    const int top = std::min(y + height, other.y + other.height);
    return {left, bottom, std::max(right - left, 0), std::max(top - bottom, 0)};
}

PixelRect PixelRect::Union(const PixelRect& other) const {
    // An empty rectangle adds nothing; otherwise its corner, often (0, 0), would stretch the
    // result.
    if (IsEmpty() || other.IsEmpty()) {
        return IsEmpty() ? other : *this;
    }
    const int left = std::min(x, other.x);
    const int bottom = std::min(y, other.y);
    const int right = std::max(x + width, other.x + other.width);
    const int top = std::max(y + height, other.y + other.height);
    return {left, bottom, right - left, top - bottom};
}

Bitmap::Bitmap(int width, int height, Color32 fill) : width_(width), height_(height) {
    if (width < 0 || height < 0 || width > kMaxSide || height > kMaxSide) {
        throw std::invalid_argument(fmt::format("no picture can be {}x{}", width, height));
    }
    // A side of 0 is allowed and makes an empty picture. The largest has 16384 x 16384 pixels, 1
    // GiB at four bytes each.
    pixels_.assign(static_cast<std::size_t>(width) * height, fill);
}

PixelRect Bitmap::AreaOfFile(std::string_view bytes) {
    // The decoder knows other formats too, which nothing here needs to trust.
    const bool known = bytes.starts_with("\x89PNG") || bytes.starts_with("\xff\xd8");
    int width = 0;
    int height = 0;
    // stb takes the length as an `int`, so a larger file is turned away before `Count` is reached.
    if (!known || bytes.size() > INT_MAX ||
        !stbi_info_from_memory(AsBytes(bytes).data(), Count(bytes), &width, &height, nullptr)) {
        throw std::runtime_error("not a PNG or JPEG picture");
    }
    if (width > kMaxSide || height > kMaxSide) {
        throw std::runtime_error(fmt::format("a picture of {}x{} is too large", width, height));
    }
    return {.width = width, .height = height};
}

Bitmap Bitmap::Decode(std::string_view bytes) {
    PixelRect area = AreaOfFile(bytes);
    int channels = 0;
    // The file's pixels come out as RGBA whatever it stores; `channels` receives its own count and
    // is not used. The pointer frees them even if making the `Bitmap` throws.
    const std::unique_ptr<stbi_uc, decltype(&stbi_image_free)> decoded(
        stbi_load_from_memory(AsBytes(bytes).data(), Count(bytes), &area.width, &area.height,
                              &channels, kChannels),
        stbi_image_free);
    if (!decoded) {
        throw std::runtime_error("the picture is damaged");
    }
    Bitmap bitmap(area.width, area.height);
    CopyUpsideDown(reinterpret_cast<const Color32*>(decoded.get()), bitmap.pixels_.data(),
                   area.width, area.height);
    return bitmap;
}

std::string Bitmap::EncodePng() const {
    std::string file;
    if (IsEmpty()) {
        return file;
    }
    const std::vector<Color32> rows = TopRowFirst(*this);
    // One pixel that is not fully opaque keeps the alpha channel for the whole picture.
    if (std::ranges::all_of(rows, [](Color32 pixel) { return pixel.a == 255; })) {
        stbi_write_png_to_func(AppendToString, &file, width_, height_, 3, WithoutAlpha(rows).data(),
                               0);
    } else {
        stbi_write_png_to_func(AppendToString, &file, width_, height_, kChannels, rows.data(), 0);
    }
    return file;
}

// JPEG has no transparency: stb skips the alpha, and a clear pixel shows its plain color.
std::string Bitmap::EncodeJpeg(int quality) const {
    std::string file;
    if (!IsEmpty()) {
        stbi_write_jpg_to_func(AppendToString, &file, width_, height_, kChannels,
                               TopRowFirst(*this).data(), quality);
    }
    return file;
}

bool Bitmap::Save(const std::filesystem::path& file, int jpegQuality) const {
    const std::string extension = file.extension().string();
    const bool jpeg = Strings::EqualsIgnoreCase(extension, ".jpg") ||
                      Strings::EqualsIgnoreCase(extension, ".jpeg");
    const std::string bytes = jpeg ? EncodeJpeg(jpegQuality) : EncodePng();
    // An empty picture encodes to no bytes, so saving one counts as a failure.
    if (bytes.empty() || !Files::Write(file, AsBytes(bytes))) {
        Log::Error("Cannot write the picture {}", file.string());
        return false;
    }
    return true;
}

void Bitmap::Paste(const Bitmap& source, int x, int y) {
    const PixelRect area = Area().Intersection({x, y, source.width_, source.height_});
    if (area.IsEmpty()) {
        return;
    }
    for (int row = area.y; row < area.y + area.height; ++row) {
        // Both pictures are addressed from the clipped area. A source 4 wide pasted at x = -1
        // gives an area from 0 with width 3, read from source column 1.
        const Color32* from = &source.pixels_[source.IndexOf(area.x - x, row - y)];
        std::copy_n(from, area.width, &At(area.x, row));
    }
}

// Pastes the whole picture shifted, so that the area's corner lands at (0, 0). Where the area
// reaches outside, the result stays clear. A negative size throws in the constructor.
Bitmap Bitmap::Cropped(const PixelRect& area) const {
    Bitmap part(area.width, area.height);
    part.Paste(*this, -area.x, -area.y);
    return part;
}

std::size_t Bitmap::IndexOf(int x, int y) const {
    if (x < 0 || y < 0 || x >= width_ || y >= height_) {
        throw std::out_of_range(fmt::format("no pixel ({}, {}) in {}x{}", x, y, width_, height_));
    }
    return static_cast<std::size_t>(y) * width_ + x;
}

PackedBitmap::PackedBitmap(std::string bytes)
    : bytes_(std::move(bytes)), area_(Bitmap::AreaOfFile(bytes_)) {
    // Of any other file, only the decoder can tell.
    if (!IsWholePng(bytes_)) {
        Bitmap::Decode(bytes_);
    }
}

Bitmap PackedBitmap::Unpack() const {
    try {
        return Bitmap::Decode(bytes_);
    } catch (const std::runtime_error& error) {
        Log::Warning("[ASSET] a picture of {}x{}: {}", Width(), Height(), error.what());
        // The clear picture keeps the declared size, so callers that rely on `Width` and `Height`
        // still fit.
        return {Width(), Height()};
    }
}

}  // namespace Orvessa
