// Keeps a page in the middle of a screen that is taller or wider than the reference layout.
#pragma once

#include "engine/ui/layout_rect.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// For a root whose widgets are placed from its top left: moves that corner in by half of what the
/// screen has to spare. The root still fills the rest, and follows the safe area.
class MiddlePage : public Component {
public:
    static Handle<LayoutRect> AddRoot(Handle<Node> parent) {
        const Handle<LayoutRect> root = Kit::Root(parent);
        root->GetNode()->Add<MiddlePage>();
        return root;
    }

private:
    void OnCreated() override { Center(); }
    void Update() override { Center(); }

    void Center() {
        constexpr float kSlack = 0.5f;
        LayoutRect& root = *GetNode()->Get<LayoutRect>();
        const Vec2 room = root.Size() - root.SizeOffset();
        const Vec2 margin = glm::max((room - kReferenceSize) / 2.0f, Vec2(0.0f));
        const Vec2 corner{margin.x, -margin.y};
        const Vec2 now{root.OffsetMin().x, root.OffsetMax().y};
        if (glm::distance(corner, now) > kSlack) {
            root.SetOffsets({corner.x, 0}, {0, corner.y});
        }
    }
};

}  // namespace Orvessa::Keepwright
