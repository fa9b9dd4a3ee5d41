/*
 * Makes Cairo surfaces and contexts, each held in a unique_ptr whose deleter is Cairo's own
 * destroy function for that kind of object.
 */
#include "content/generator/kit/paint/cairo_handles.hpp"

#include <cairo.h>

namespace Orvessa::Keepwright::Content::Paint {

Surface ColourSurface(int width, int height) {
    return {cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height), cairo_surface_destroy};
}

Surface CoverageSurface(int width, int height) {
    return {cairo_image_surface_create(CAIRO_FORMAT_A8, width, height), cairo_surface_destroy};
}

// The context keeps its own reference to the surface, so the surface's handle may go first.
Context DrawOn(const Surface& surface) {
    return {cairo_create(surface.get()), cairo_destroy};
}

}  // namespace Orvessa::Keepwright::Content::Paint
