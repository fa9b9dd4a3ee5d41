#include "engine/ui/interface_stages.hpp"

#include "engine/scene/registry.hpp"
#include "engine/ui/picture_page.hpp"
#include "engine/ui/selectable.hpp"
#include "engine/ui/shown_graphics.hpp"

namespace Orvessa::Interface {

void LayOut() {
    Guarded(Canvas::UpdateAll);
    for (const Handle<Selectable>& control : FindAll<Selectable>()) {
        control->ShowState();
    }
}

void Draw(ScreenBatch& overlay) {
    // Depth is dropped, so that a widget is seen wherever it stands in z.
    Mat4 flatten(1.0f);
    flatten[2].z = 0.0f;

    static QuadBatches batches;
    PaintGraphics(OverlayGraphics(), flatten, batches);
    for (const QuadBatches::Batch& batch : batches.Batches()) {
        overlay.AddQuads(batch.brush, batch.vertices);
    }
    batches.Clear();
    PicturePage::Shared().Renew();
}

}  // namespace Orvessa::Interface
