// The shapes that the training dummy is put together from.
#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

struct DummyBody {
    static DummyBody Build(Handle<Node> parent, int layer);

    /// Lifts `upper` that far above its usual height, and stretches the post to it.
    void Raise(float metres) const;

    Handle<Node> root;   ///< carries the foot and the post
    Handle<Node> upper;  ///< the straw man, which leans
    Handle<Node> post;
};

}  // namespace Orvessa::Keepwright
