/*
 * Encodes raw pixels as a PNG held in memory, by way of stb_image_write.
 */
#include "content/generator/kit/png.hpp"

#include <stdexcept>

#include <stb_image_write.h>

namespace Orvessa::Keepwright::Content {

Bytes PngOf(int width, int height, ByteView pixels) {
    constexpr int kChannels = 4;
    // The encoder calls this once with the whole file, so assigning is enough.
    const auto keep = [](void* file, void* data, int size) {
        const auto* first = static_cast<const std::uint8_t*>(data);
        static_cast<Bytes*>(file)->assign(first, first + size);
    };
    Bytes file;
    // The stride of 0 means rows packed without padding.
    if (stbi_write_png_to_func(keep, &file, width, height, kChannels, pixels.data(), 0) == 0) {
        throw std::runtime_error("cannot encode a picture");
    }
    return file;
}

}  // namespace Orvessa::Keepwright::Content
