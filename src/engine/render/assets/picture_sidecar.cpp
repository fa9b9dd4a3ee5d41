/*
 * Reads the JSON beside a picture into sprite and sampling options, with a default for each absent
 * key.
 */
#include "engine/render/assets/picture_sidecar.hpp"

#include <nlohmann/json.hpp>

#include "engine/assets/resource_source.hpp"

namespace Orvessa {

PictureSidecar PictureSidecar::Of(const ResourceFile& picture) {
    PictureSidecar sidecar;
    const std::optional<std::string> text = picture.Sidecar(".sprite.json");
    if (!text) {
        return sidecar;
    }

    sidecar.exists = true;
    // Malformed text throws here, and a key of the wrong type throws where it is read below.
    const nlohmann::json json = nlohmann::json::parse(*text);
    const auto [pivotX, pivotY] = json.value("pivot", std::array{0.5f, 0.5f});
    // The order is left, bottom, right, top: [4, 8, 6, 2] gives a bottom of 8.
    const auto [left, bottom, right, top] = json.value("border", std::array<float, 4>{});
    sidecar.sprite.pivot = {pivotX, pivotY};
    sidecar.sprite.border = {.left = left, .bottom = bottom, .right = right, .top = top};
    sidecar.sprite.pixelsPerUnit = json.value("pixelsPerUnit", sidecar.sprite.pixelsPerUnit);
    // Any word but "point" leaves the filter as it was.
    if (json.value("filter", "linear") == "point") {
        sidecar.sampling.filter = TextureFilter::Point;
    }
    if (json.value("wrap", "clamp") == "repeat") {
        sidecar.sampling.wrap = TextureWrap::Repeat;
    }
    sidecar.sampling.mipmaps = json.value("mipmaps", false);
    return sidecar;
}

}  // namespace Orvessa
