#include "content/generator/kit/paint/sprite.hpp"

#include <memory>
#include <stdexcept>

#include <fmt/format.h>
#include <stb_image.h>

#include "content/generator/kit/png.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

constexpr int kChannels = 4;

std::string Settings(const SpriteRecipe& recipe) {
    return fmt::format(R"({{"border": [{0}, {1}, {0}, {1}], "wrap": "{2}", "pixelsPerUnit": {3}}})",
                       recipe.border.sides, recipe.border.ends, recipe.tiles ? "repeat" : "clamp",
                       recipe.pixelsPerUnit);
}

}  // namespace

void WriteSprites(Output& output, const SpriteRecipes& recipes) {
    ForEachInParallel(recipes.size(), [&](std::size_t index) {
        const SpriteRecipe& recipe = recipes[index];
        output.Write(recipe.path + ".png", EncodePng(recipe.paint()));
        if (recipe.tiles || recipe.border != Border{} ||
            recipe.pixelsPerUnit != kUsualPixelsPerUnit) {
            output.WriteText(recipe.path + ".sprite.json", Settings(recipe) + "\n");
        }
    });
}

Bytes EncodePng(const Canvas& picture) {
    return PngOf(picture.Width(), picture.Height(), picture.Bytes());
}

Canvas DecodePng(ByteView file) {
    int width = 0;
    int height = 0;
    const std::unique_ptr<stbi_uc, void (*)(void*)> pixels{
        stbi_load_from_memory(file.data(), static_cast<int>(file.size()), &width, &height, nullptr,
                              kChannels),
        stbi_image_free};
    if (!pixels) {
        throw std::runtime_error("cannot decode a picture");
    }
    Canvas picture(width, height);
    picture.Cover(Brush([&](Point at, const Box&) {
        const int index = static_cast<int>(at.y) * width + static_cast<int>(at.x);
        const stbi_uc* pixel = pixels.get() + index * kChannels;
        return Colour{pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f, pixel[3] / 255.0f};
    }));
    return picture;
}

}  // namespace Orvessa::Keepwright::Content::Paint
