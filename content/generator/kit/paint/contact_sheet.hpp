// Many pictures side by side with their names, for judging a set at a glance.
#pragma once

#include <filesystem>
#include <span>

#include "content/generator/kit/paint/canvas.hpp"

namespace Orvessa::Keepwright::Content::Paint {

/// A sheet of the given PNG files; large ones are shrunk. Throws when one cannot be read.
Canvas ContactSheet(std::span<const std::filesystem::path> files);

}  // namespace Orvessa::Keepwright::Content::Paint
