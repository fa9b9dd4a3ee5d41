// A picture in main memory, and its PNG and JPEG forms.
#pragma once

#include <filesystem>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/color.hpp"

namespace Orvessa {

/// A rectangle of whole pixels, counted from the bottom left.
struct PixelRect {
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;

    bool IsEmpty() const { return width <= 0 || height <= 0; }
    PixelRect Intersection(const PixelRect& other) const;
    /// The smallest rectangle that holds both.
    PixelRect Union(const PixelRect& other) const;
    bool operator==(const PixelRect&) const = default;
};

/// 8-bit RGBA pixels with straight alpha. Row 0 is the bottom one.
class Bitmap {
public:
    /// The longest side that is made or decoded.
    static constexpr int kMaxSide = 16384;

    Bitmap() = default;
    Bitmap(int width, int height, Color32 fill = {0, 0, 0, 0});

    /// Reads a PNG or JPEG file's bytes. Throws when they are damaged.
    static Bitmap Decode(std::string_view bytes);
    /// The size that such a file declares. Throws for any other file, and for too large a picture.
    static PixelRect AreaOfFile(std::string_view bytes);
    /// 24-bit if nothing in it is transparent, else 32-bit.
    std::string EncodePng() const;
    std::string EncodeJpeg(int quality = 90) const;
    /// Writes a JPEG if the name ends in .jpg or .jpeg, else a PNG. A failure is logged.
    bool Save(const std::filesystem::path& file, int jpegQuality = 90) const;

    int Width() const { return width_; }
    int Height() const { return height_; }
    PixelRect Area() const { return {.width = width_, .height = height_}; }
    bool IsEmpty() const { return pixels_.empty(); }

    /// Throws outside the picture.
    Color32& At(int x, int y) { return pixels_[IndexOf(x, y)]; }
    Color32 At(int x, int y) const { return pixels_[IndexOf(x, y)]; }
    std::span<Color32> Pixels() { return pixels_; }
    std::span<const Color32> Pixels() const { return pixels_; }

    /// Copies `source` in with its bottom left corner at (x, y); what sticks out is dropped.
    void Paste(const Bitmap& source, int x, int y);
    Bitmap Cropped(const PixelRect& area) const;

private:
    std::size_t IndexOf(int x, int y) const;

    int width_ = 0;
    int height_ = 0;
    std::vector<Color32> pixels_;
};

/// A picture as its file holds it, at a small share of the memory of its pixels.
class PackedBitmap {
public:
    /// Takes a PNG or JPEG file's bytes. Throws when they are damaged.
    explicit PackedBitmap(std::string bytes);

    int Width() const { return area_.width; }
    int Height() const { return area_.height; }

    /// Decodes it anew. A file that is whole and yet holds no picture is logged, and clear.
    Bitmap Unpack() const;

private:
    std::string bytes_;
    PixelRect area_;
};

}  // namespace Orvessa
