#pragma once

#include "content/generator/kit/mesh/model.hpp"
#include "core/bytes.hpp"

namespace Orvessa::Keepwright::Content::Models {

/// A model as an ordinary, right-handed binary glTF file: z is negated, the winding reversed and
/// v turned over, all of which the engine's loader undoes. Materials are white and hold only a
/// name.
Bytes ToGlb(const Model& model);
/// A model of a single node.
Bytes ToGlb(std::string name, Mesh mesh);

}  // namespace Orvessa::Keepwright::Content::Models
