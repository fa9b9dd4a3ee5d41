/*
 * Measures what is visible of a model by walking its nodes, and matches a site's type against
 * substrings.
 */
#include "home/ambient/town_models.hpp"

#include "core/strings.hpp"

namespace Orvessa::Keepwright {
namespace {

void Enclose(const Node& node, std::optional<Bounds>& box) {
    // An inactive node drops out with everything below it.
    if (!node.ActiveSelf()) {
        return;
    }
    for (const Handle<Renderer>& renderer : node.GetAll<Renderer>()) {
        const Bounds part = renderer->WorldBounds();
        // The first part seeds the box, which therefore never stretches to the origin. With no
        // renderer found it stays empty.
        box = box.value_or(part);
        box->Encapsulate(part);
    }
    for (const Handle<Node>& child : node.Children()) {
        if (!child->Name().starts_with("~")) {
            Enclose(*child, box);
        }
    }
}

}  // namespace

std::optional<Bounds> RendBounds(Handle<Node> model) {
    std::optional<Bounds> box;
    Enclose(*model, box);
    return box;
}

bool IsOfType(const Site& site, std::initializer_list<std::string_view> parts) {
    return std::ranges::any_of(
        parts, [&](std::string_view part) { return Strings::Contains(site.type, part); });
}

}  // namespace Orvessa::Keepwright
