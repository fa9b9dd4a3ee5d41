// Turns a binary glTF file into a model.
#pragma once

#include "engine/render/assets/model.hpp"

namespace Orvessa::Gltf {

/// Throws, saying why, for a file that is damaged or asks for too much.
Ref<Model> Import(std::string_view bytes);

}  // namespace Orvessa::Gltf
