// The golden ring under what is selected, and the dashes of the way that it was sent.
#pragma once

#include <string>

#include "engine/render/material.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

struct KvSelMats {
    static const KvSelMats& Get();

    Ref<Material> kvRingM;
    Ref<Material> kvLineM;  ///< repeats once for each unit of length
};

/// Lies flat, and is one metre wide.
Handle<Node> KvRingGo(Handle<Node> root, std::string name);

}  // namespace Orvessa::Keepwright
