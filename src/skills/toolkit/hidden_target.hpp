// Lets an effect swallow its target for a while.
#pragma once

#include <memory>

#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// All that was hidden shows again when this goes, and so with its effect, however that ends.
class HiddenTarget {
public:
    HiddenTarget() = default;
    explicit HiddenTarget(Handle<Node> target);

private:
    struct Renderers;
    std::shared_ptr<Renderers> hid_;  ///< shared, since effects can be copied
};

}  // namespace Orvessa::Keepwright::Skills
