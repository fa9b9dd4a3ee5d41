// The marker that keeps the theme away.
#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// The theme styles nothing on or below a node that has it. Texts are still translated.
class ZARN_NoTheme : public Component {
public:
    static void Mark(Handle<Node> node) { node->GetOrAdd<ZARN_NoTheme>(); }
    static bool Covers(Handle<Node> node) { return bool(node->GetInParents<ZARN_NoTheme>()); }

    std::unique_ptr<Component> Copy() const override {
        return std::make_unique<ZARN_NoTheme>(*this);
    }
};

}  // namespace Orvessa::Keepwright
