/*
 * Keeps a picture in memory and brings its GL copy up to date only when it is bound. `SetPixels`
 * and `Paste` merely widen `changed_`; `Bind` then uploads everything or just that rectangle, and
 * applies the sampling if it differs from what was last applied. A texture from a file unpacks the
 * file again for each full upload, so `TrimDevice` can release its GL object and the next `Bind`
 * rebuilds it. The first edit goes through `LeaveFile`, after which `pixels_` is the only source.
 */
#include "engine/render/assets/texture.hpp"

#include <unordered_set>

#include <epoxy/gl.h>

#include "core/numbers.hpp"
#include "engine/assets/resource_source.hpp"
#include "engine/render/assets/picture_sidecar.hpp"
#include "engine/render/gl/device.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa {
namespace {

/// Long enough that a panel which is opened again, or a pose that comes round, is still there.
constexpr float kSecondsKeptOnDevice = 10;

// The first factor is 64 bits wide, so the product is not computed as an int that could overflow.
// Mipmap levels are not counted.
std::int64_t BytesOf(const Texture& texture) {
    return std::int64_t{sizeof(Color32)} * texture.Width() * texture.Height();
}

bool AnyAlpha(const Bitmap& bitmap) {
    return std::ranges::any_of(bitmap.Pixels(), [](Color32 pixel) { return pixel.a < 255; });
}

/// The textures that the device holds and that can be made again from their files.
std::unordered_set<Texture*>& Reloadable() {
    // Never destroyed: textures held by statics end after it would have.
    static auto& textures = *new std::unordered_set<Texture*>;
    return textures;
}

// A mipmap filter on a texture that has only level 0 would leave it incomplete for GL, so the
// choice depends on `mipmaps` as well as on the filter.
GLint MinifyingFilter(const Sampling& sampling) {
    switch (sampling.filter) {
        case TextureFilter::Point:
            return sampling.mipmaps ? GL_NEAREST_MIPMAP_NEAREST : GL_NEAREST;
        case TextureFilter::Linear:
            return sampling.mipmaps ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR;
        case TextureFilter::Trilinear:
            return sampling.mipmaps ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR;
    }
    return GL_LINEAR;
}

/// As large as the device wants the next smaller level: an odd last row or column is left out.
Bitmap Halved(const Bitmap& whole) {
    // A picture of 5 by 1 becomes 2 by 1: column 4 is dropped, and the height stays at 1.
    Bitmap half(std::max(whole.Width() / 2, 1), std::max(whole.Height() / 2, 1));
    // In a picture one pixel wide or high the neighbour is the pixel itself, which keeps the reads
    // inside.
    const int right = whole.Width() > 1 ? 1 : 0;
    const int down = whole.Height() > 1 ? 1 : 0;
    for (int y = 0; y < half.Height(); ++y) {
        for (int x = 0; x < half.Width(); ++x) {
            const Color32 a = whole.At(2 * x, 2 * y);
            const Color32 b = whole.At(2 * x + right, 2 * y);
            const Color32 c = whole.At(2 * x, 2 * y + down);
            const Color32 d = whole.At(2 * x + right, 2 * y + down);
            const auto mean = [&](std::uint8_t Color32::* part) {
                // The + 2 rounds to the nearest value: 1, 1, 2 and 2 give 8 / 4 = 2. Four times
                // 255 still gives 255.
                return static_cast<std::uint8_t>((a.*part + b.*part + c.*part + d.*part + 2) / 4);
            };
            half.At(x, y) = {mean(&Color32::r), mean(&Color32::g), mean(&Color32::b),
                             mean(&Color32::a)};
        }
    }
    return half;
}

/// Replaces a level of the bound texture, and so its size.
void UploadLevel(const Bitmap& pixels, int level) {
    glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA8, pixels.Width(), pixels.Height(), 0, GL_RGBA,
                 GL_UNSIGNED_BYTE, pixels.Pixels().data());
}

/// `halvings` is by how many levels the device's largest picture is smaller than the texture.
void UploadWithMipmaps(const Bitmap& pixels, int halvings) {
    // The reduced picture goes up as level 0, so texture coordinates stay valid: with 2 halvings,
    // 1024 by 1024 is uploaded as 256 by 256.
    if (halvings > 0) {
        return UploadWithMipmaps(Halved(pixels), halvings - 1);
    }
    UploadLevel(pixels, 0);
    if (!Gl::DeviceFacts().software) {
        return glGenerateMipmap(GL_TEXTURE_2D);
    }
    // A software driver would draw them, in passes whose fences nobody holds: see `Gl::EndPass`.
    Bitmap smaller = pixels;
    // GL needs the chain down to a single pixel: 8 by 2 is followed by 4 by 1, 2 by 1 and 1 by 1.
    for (int level = 1; smaller.Width() > 1 || smaller.Height() > 1; ++level) {
        smaller = Halved(smaller);
        UploadLevel(smaller, level);
    }
}

}  // namespace

Ref<Texture> Texture::FromFile(const ResourceFile& file) {
    const PictureSidecar sidecar = PictureSidecar::Of(file);
    auto texture = std::make_shared<Texture>(PackedBitmap(file.bytes), sidecar.sampling);
    texture->lacksSidecar_ = !sidecar.exists;
    return texture;
}

// Changes the picture itself, so everyone who shares it sees the new sampling, from the next
// `Bind` on. Settings from a sidecar are left alone.
Ref<Texture> Texture::ForSurface(Ref<Texture> picture) {
    if (picture && picture->lacksSidecar_) {
        picture->sampling.wrap = TextureWrap::Repeat;
        picture->sampling.mipmaps = true;
    }
    return picture;
}

const Ref<Texture>& Texture::White() {
    static const auto white = std::make_shared<Texture>(Bitmap(1, 1, {255, 255, 255, 255}),
                                                        Sampling{.filter = TextureFilter::Point});
    return white;
}

// Entries leave the set together with their GL object; `UploadAll` puts them back when they are
// drawn again.
void Texture::TrimDevice() {
    std::erase_if(Reloadable(), [](Texture* texture) {
        const bool idle = Time::Unscaled() - texture->lastDrawn_ > kSecondsKeptOnDevice;
        if (idle) {
            texture->texture_.Release();
        }
        return idle;
    });
}

// Every constructor ends up here, so the bytes are counted once; the destructor subtracts them by
// the size at that time.
Texture::Texture(WithoutPixels, int width, int height) : width_(width), height_(height) {
    GetRenderCounters().textureBytes += BytesOf(*this);
}

Texture::Texture(PackedBitmap file, Sampling sampling)
    : Texture(WithoutPixels{}, file.Width(), file.Height()) {
    this->sampling = sampling;
    file_ = std::move(file);
}

// Starts at 0 by 0, which counts no bytes; `SetPixels` then adds the real size.
Texture::Texture(Bitmap pixels, Sampling sampling) : Texture(WithoutPixels{}, 0, 0) {
    this->sampling = sampling;
    SetPixels(std::move(pixels));
}

Texture::Texture(int width, int height, Sampling sampling)
    : Texture(Bitmap(width, height), sampling) {
    // Must come after the delegated constructor, whose `SetPixels` clears the flag through
    // `LeaveFile`.
    isBlank_ = true;
}

Texture::~Texture() {
    GetRenderCounters().textureBytes -= BytesOf(*this);
    // The set holds plain pointers, so a texture left in it would be touched by `TrimDevice` after
    // its end.
    Reloadable().erase(this);
}

const Bitmap& Texture::Pixels() const {
    if (file_ && pixels_.IsEmpty()) {
        pixels_ = file_->Unpack();
    }
    return pixels_;
}

void Texture::LeaveFile() {
    // Unpacks the pixels while the file is still there; after the reset they could not be
    // recovered, and `Paste` would have nothing to write on.
    Pixels();
    file_.reset();
    hasAlpha_.reset();
    isBlank_ = false;
    Reloadable().erase(this);
}

void Texture::SetPixels(Bitmap pixels) {
    LeaveFile();
    // A partial upload cannot resize a GL texture, so another size gives up the object and `Bind`
    // creates a new one. With the same size the object is kept and only overwritten.
    if (pixels.Area() != pixels_.Area()) {
        texture_.Release();
    }
    GetRenderCounters().textureBytes -= BytesOf(*this);
    pixels_ = std::move(pixels);
    width_ = pixels_.Width();
    height_ = pixels_.Height();
    changed_ = pixels_.Area();
    GetRenderCounters().textureBytes += BytesOf(*this);
}

void Texture::Paste(const Bitmap& patch, int x, int y) {
    LeaveFile();
    pixels_.Paste(patch, x, y);
    // One rectangle covers all pending patches, so two small ones in opposite corners upload the
    // whole picture. The intersection cuts off what lies beyond the edges.
    changed_ = changed_.Union(pixels_.Area().Intersection({x, y, patch.Width(), patch.Height()}));
}

// Blends the four nearest pixels, even when the filter is `Point`.
Color Texture::Sample(Vec2 uv) const {
    // This call also unpacks a file, which the direct reads of `pixels_` below rely on.
    if (Pixels().IsEmpty()) {
        return {0, 0, 0, 0};
    }
    const bool repeats = sampling.wrap == TextureWrap::Repeat;
    const auto place = [repeats](float at, int size) {
        return Clamp(ToInt(repeats ? Repeat(at, static_cast<float>(size)) : at), 0, size - 1);
    };
    // Pixel centres lie at halves, hence the - 0.5: in a picture 2 wide, u = 0.5 gives 0.5, midway
    // between pixels 0 and 1.
    const Vec2 position = uv * Vec2(width_, height_) - 0.5f;
    const Vec2 corner = glm::floor(position);
    const Vec2 share = position - corner;
    const auto row = [&](float y) {
        const Color left = pixels_.At(place(corner.x, width_), place(y, height_)).ToColor();
        const Color right = pixels_.At(place(corner.x + 1, width_), place(y, height_)).ToColor();
        return Lerp(left, right, share.x);
    };
    return Lerp(row(corner.y), row(corner.y + 1), share.y);
}

bool Texture::HasAlpha() const {
    if (!hasAlpha_) {
        // The unpacked file is thrown away again, so asking this does not keep the pixels in
        // memory. The answer is kept until `LeaveFile` clears it.
        hasAlpha_ = file_ ? AnyAlpha(file_->Unpack()) : AnyAlpha(pixels_);
    }
    return *hasAlpha_;
}

void Texture::Bind() {
    lastDrawn_ = Time::Unscaled();
    if (texture_) {
        glBindTexture(GL_TEXTURE_2D, texture_.Name());
    } else {
        glBindTexture(GL_TEXTURE_2D, texture_.Create(Gl::Kind::Texture));
        // A new GL object has neither levels nor parameters; forgetting the applied sampling
        // forces both a full upload and `ApplySampling`.
        appliedSampling_.reset();
    }
    // With mipmaps the device may hold a smaller picture, which takes no partial upload.
    const bool otherLevels = !appliedSampling_ || appliedSampling_->mipmaps != sampling.mipmaps;
    if (otherLevels || (sampling.mipmaps && !changed_.IsEmpty())) {
        UploadAll();
    }
    // Does nothing after `UploadAll`, which has emptied `changed_`.
    UploadChanged();
    ApplySampling();
}

void Texture::UploadAll() {
    const auto upload = [this](const Bitmap& pixels) {
        if (sampling.mipmaps) {
            UploadWithMipmaps(pixels, Graphics::Settings().textureMipLimit);
        } else {
            UploadLevel(pixels, 0);
        }
    };
    if (file_) {
        upload(file_->Unpack());
        // Only now is there a device copy that can be trimmed.
        Reloadable().insert(this);
    } else {
        upload(pixels_);
    }
    changed_ = {};
}

void Texture::UploadChanged() {
    if (changed_.IsEmpty()) {
        return;
    }
    // The rectangle's rows lie a full picture width apart in memory, so GL must be told to skip
    // the rest of each row.
    glPixelStorei(GL_UNPACK_ROW_LENGTH, width_);
    glTexSubImage2D(GL_TEXTURE_2D, 0, changed_.x, changed_.y, changed_.width, changed_.height,
                    GL_RGBA, GL_UNSIGNED_BYTE, &pixels_.At(changed_.x, changed_.y));
    // `UploadLevel` passes tightly packed pictures of other widths and would read wrong rows if
    // this stayed set.
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    changed_ = {};
}

// Sets parameters on the texture that is bound at the moment, so it must follow the bind. An empty
// `appliedSampling_` equals no sampling and lets everything through.
void Texture::ApplySampling() {
    if (appliedSampling_ == sampling) {
        return;
    }
    appliedSampling_ = sampling;
    const GLint wrap = sampling.wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    const GLint magnify = sampling.filter == TextureFilter::Point ? GL_NEAREST : GL_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, magnify);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, MinifyingFilter(sampling));
    // The parameter belongs to an extension, so it is set only where the device reports more than
    // 1.
    if (const int most = Gl::DeviceFacts().maxAnisotropy; most > 1) {
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_ANISOTROPY_EXT,
                        Clamp(sampling.anisotropy, 1, most));
    }
}

}  // namespace Orvessa
