/*
 * Switches off the enabled renderers in a node's tree, and switches them on again in the
 * destructor of a shared record, once the last copy of the object lets go.
 */
#include "skills/toolkit/hidden_target.hpp"

#include "engine/render/renderer.hpp"

namespace Orvessa::Keepwright::Skills {

struct HiddenTarget::Renderers {
    Renderers() = default;
    Renderers(const Renderers&) = delete;
    ~Renderers() {
        for (const Handle<Renderer>& renderer : hidden) {
            if (renderer) {
                renderer->SetEnabled(true);
            }
        }
    }

    std::vector<Handle<Renderer>> hidden;
};

HiddenTarget::HiddenTarget(Handle<Node> target) : hid_(std::make_shared<Renderers>()) {
    if (!target) {
        return;
    }
    for (const Handle<Renderer>& renderer : target->GetAllInTree<Renderer>()) {
        // Those already off are left out, or the end would show them.
        if (renderer->Enabled()) {
            renderer->SetEnabled(false);
            hid_->hidden.push_back(renderer);
        }
    }
}

}  // namespace Orvessa::Keepwright::Skills
