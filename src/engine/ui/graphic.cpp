/*
 * Places, shades and clips a graphic's quads on their way to the batches, and ties a graphic to
 * its rectangle and the layout. AddRect builds one quad with QuadOf and hands it to AddQuads,
 * which changes a copy, passes it through PicturePage and only then adds it to the batches.
 */
#include "engine/ui/graphic.hpp"

#include "engine/ui/layout.hpp"
#include "engine/ui/quad_batches.hpp"

namespace Orvessa {

void Painter::AddQuads(const ScreenBrush& brush, std::span<const Vertex> vertices) {
    // Static, so that its memory is reused from call to call; the caller's vertices stay as they
    // were.
    static std::vector<Vertex> placed;
    placed.assign(vertices.begin(), vertices.end());
    const bool shaded = setting_.tint != kWhite || setting_.silhouette;
    for (Vertex& vertex : placed) {
        vertex.position = TransformPoint(setting_.matrix, vertex.position);
        if (shaded) {
            vertex.color = Shade(vertex.color);
        }
    }
    ScreenBrush clipped{
        .material = brush.material, .texture = brush.texture, .clip = setting_.clip};
    PicturePage::Shared().Redirect(clipped, placed);
    batches_.Add(clipped, placed);
}

void Painter::AddRect(const ScreenBrush& brush, const Rect& rect, Color color, const Rect& uv) {
    if (!rect.IsEmpty()) {
        AddQuads(brush, QuadOf(rect, uv, Color32::From(color)));
    }
}

Color32 Painter::Shade(Color32 color) const {
    Color shade = color.ToColor();
    if (setting_.silhouette) {
        // Only the vertex's alpha survives: a silhouette of alpha 0.5 over a vertex of alpha 0.5
        // gives 0.25, before the tint.
        shade = setting_.silhouette->WithAlpha(setting_.silhouette->a * shade.a);
    }
    return Color32::From(shade * setting_.tint);
}

std::array<Vertex, 4> QuadOf(const Rect& rect, const Rect& uv, Color32 color) {
    return {{{.position = {rect.Min(), 0}, .uv = uv.Min(), .color = color},
             {.position = {rect.x, rect.Top(), 0}, .uv = {uv.x, uv.Top()}, .color = color},
             {.position = {rect.Max(), 0}, .uv = uv.Max(), .color = color},
             {.position = {rect.Right(), rect.y, 0}, .uv = {uv.Right(), uv.y}, .color = color}}};
}

void Graphic::OnCreated() {
    Widget::OnCreated();
    GetRect()->Parts().graphic = this;
}

void Graphic::PreferredSizeChanged() {
    // Without a rectangle there is no layout to tell.
    if (GetRect()) {
        Layout::MarkChanged(*GetRect());
    }
}

}  // namespace Orvessa
