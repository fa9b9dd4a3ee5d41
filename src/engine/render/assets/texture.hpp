// A picture that shaders can sample.
#pragma once

#include <array>
#include <optional>

#include "engine/assets/asset.hpp"
#include "engine/render/assets/bitmap.hpp"
#include "engine/render/gl/object.hpp"

namespace Orvessa {

struct ResourceFile;

enum class TextureFilter { Point, Linear, Trilinear };
enum class TextureWrap { Clamp, Repeat };

/// How a texture is read between and beyond its pixels.
struct Sampling {
    TextureFilter filter = TextureFilter::Linear;
    TextureWrap wrap = TextureWrap::Clamp;
    bool mipmaps = false;
    int anisotropy = 1;
    float mipBias = 0;  ///< below 0 it is read from finer levels, by the shaders that ask for it

    bool operator==(const Sampling&) const = default;
};

/// Uploads what changed when it is next drawn, so making and reading one needs no graphics device.
/// One from a file keeps only the file's bytes, until its pixels are asked for.
class Texture : public Asset {
public:
    static constexpr std::array kExtensions{".png", ".jpg"};
    static Ref<Texture> FromFile(const ResourceFile& file);
    /// Gives the picture back, to cover a model or the ground. One from a file without a sidecar
    /// repeats from then on, and has mipmaps.
    static Ref<Texture> ForSurface(Ref<Texture> picture);
    /// One shared opaque white pixel.
    static const Ref<Texture>& White();
    /// Frees the device's copies of the pictures from files that have not been drawn for a while.
    static void TrimDevice();

    explicit Texture(PackedBitmap file, Sampling sampling = {});
    explicit Texture(Bitmap pixels, Sampling sampling = {});
    /// A texture of clear pixels.
    Texture(int width, int height, Sampling sampling = {});
    ~Texture() override;

    int Width() const { return width_; }
    int Height() const { return height_; }

    /// Empty for a render texture, which has `ReadBack`.
    const Bitmap& Pixels() const;
    /// Replaces the picture, possibly with one of another size.
    void SetPixels(Bitmap pixels);
    /// Overwrites a part and uploads only that.
    void Paste(const Bitmap& patch, int x, int y);

    /// The bilinear colour at texture coordinates `uv`, wrapped or clamped as a shader would.
    Color Sample(Vec2 uv) const;
    /// Its pixels are still those of the file that it was loaded from.
    bool IsFromFile() const { return file_.has_value(); }
    /// It was made of clear pixels and has not been written to, so there is nothing to draw.
    bool IsBlank() const { return isBlank_; }

    /// Whether any pixel is less than opaque.
    bool HasAlpha() const;

    /// For the device: brings the GL texture up to date and binds it to the active unit.
    virtual void Bind();

    Sampling sampling;

protected:
    struct WithoutPixels {};
    Texture(WithoutPixels, int width, int height);
    void ApplySampling();

    Gl::Object texture_;
    std::optional<Sampling> appliedSampling_;

private:
    /// Before the pixels change, and so no longer are those of the file.
    void LeaveFile();
    void UploadAll();
    void UploadChanged();

    int width_ = 0;
    int height_ = 0;
    std::optional<PackedBitmap> file_;
    bool lacksSidecar_ = false;
    mutable Bitmap pixels_;  ///< with a file, empty until asked for
    mutable std::optional<bool> hasAlpha_;
    bool isBlank_ = false;
    PixelRect changed_;
    float lastDrawn_ = 0;  ///< in unscaled time
};

}  // namespace Orvessa
