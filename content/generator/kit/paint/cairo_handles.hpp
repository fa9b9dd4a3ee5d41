// Owning handles of Cairo's objects, for the painter's own source files.
#pragma once

#include <memory>

// Cairo's own names for `cairo_t` and `cairo_surface_t`.
struct _cairo;
struct _cairo_surface;

namespace Orvessa::Keepwright::Content::Paint {

using Surface = std::unique_ptr<_cairo_surface, void (*)(_cairo_surface*)>;
using Context = std::unique_ptr<_cairo, void (*)(_cairo*)>;

/// A clear surface of premultiplied ARGB words.
Surface ColourSurface(int width, int height);
/// A clear surface of coverage bytes.
Surface CoverageSurface(int width, int height);
Context DrawOn(const Surface& surface);

}  // namespace Orvessa::Keepwright::Content::Paint
