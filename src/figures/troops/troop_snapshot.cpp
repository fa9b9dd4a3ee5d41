/*
 * Films a troop once into a picture of its own and trims such a picture to a square around the
 * figure. TakeSnapshot borrows the room's camera and the model's layer for the shot, then gives
 * both back. CropToFigure works on pixels alone, so it needs no room.
 */
#include "figures/troops/troop_snapshot.hpp"

#include <utility>

#include "figures/troops/troop_library.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kFaintestAlpha = 8;
constexpr float kMargin = 1.12f;

PixelRect BoxOfFigure(const Bitmap& picture) {
    PixelRect box;
    for (int y = 0; y < picture.Height(); ++y) {
        for (int x = 0; x < picture.Width(); ++x) {
            if (picture.At(x, y).a > kFaintestAlpha) {
                const PixelRect pixel{.x = x, .y = y, .width = 1, .height = 1};
                box = box.IsEmpty() ? pixel : box.Union(pixel);
            }
        }
    }
    return box;
}

}  // namespace

Bitmap TakeSnapshot(const TroopRoom& room, TroopBody& body, int side) {
    const Handle<Camera> camera = room.GetCamera();
    const int layer = body.Model()->Layer();
    body.Model()->SetLayerOfTree(TroopLibrary::LAYER);
    body.SetForcedOff(false);

    const auto film =
        std::make_shared<RenderTexture>(side, side, RenderTextureOptions{.samples = 4});
    // The camera keeps its usual target across the shot; without the exchange its later pictures
    // would land in this film.
    const Ref<RenderTexture> ownFilm = std::exchange(camera->target, film);
    camera->Render();
    camera->target = ownFilm;

    body.Model()->SetLayerOfTree(layer);
    return film->ReadBack();
}

Bitmap CropToFigure(const Bitmap& picture) {
    const PixelRect box = BoxOfFigure(picture);
    if (box.width <= 1 || box.height <= 1) {
        return picture;
    }
    const int whole = picture.Width();
    // A box 100 wide and 200 high in a picture of 512 gives a side of 224. Across, the start moves
    // 62 pixels left of the box, then is held within 0 to 288 so that the cut stays inside.
    const int side = std::min(RoundToInt(std::max(box.width, box.height) * kMargin), whole);
    const auto start = [&](int from, int length) {
        return Clamp(from + (length - side) / 2, 0, whole - side);
    };
    return picture.Cropped({.x = start(box.x, box.width),
                            .y = start(box.y, box.height),
                            .width = side,
                            .height = side});
}

}  // namespace Orvessa::Keepwright
