// The pictures of a flying splinter and of a chunk of rock.
#pragma once

#include "engine/render/texture.hpp"

namespace Orvessa::Keepwright {

enum class ShardKind { Splinter, Chunk };

/// Square and grey, and the same on every run.
Ref<Texture> Shard(int side, ShardKind kind);

}  // namespace Orvessa::Keepwright
