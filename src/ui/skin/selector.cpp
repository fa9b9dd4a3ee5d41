/*
 * Picks widgets by the names around them. A `Pattern` is parsed once into choices, a `Place`
 * gathers the names of a node and its surroundings, and `Selector::Matches` compares the two. A
 * pattern left empty accepts any name, so the patterns that a selector leaves out do not narrow
 * it.
 */
#include "ui/skin/selector.hpp"

namespace Orvessa::Keepwright::Skin {
namespace {

std::string_view NameOf(Handle<Node> node) {
    return node ? std::string_view(node->Name()) : std::string_view();
}

bool IsUnder(Handle<Node> node, const Pattern& ancestor) {
    const Handle<Node> parent = node->Parent();
    return parent && (ancestor.Matches(parent->Name()) || IsUnder(parent, ancestor));
}

}  // namespace

Pattern::Pattern(const char* text) : text_(text) {
    for (std::string_view rest = text; !rest.empty();) {
        const std::string_view choice = rest.substr(0, rest.find('|'));
        rest.remove_prefix(std::min(choice.size() + 1, rest.size()));
        // "BTN_*|Icon" becomes the head "BTN_" with an empty tail, which takes any name that
        // starts so, and "Icon" without a tail, which must match in full.
        const std::size_t star = choice.find('*');
        choices_.push_back({.head = choice.substr(0, star)});
        if (star != std::string_view::npos) {
            choices_.back().tail = choice.substr(star + 1);
        }
    }
}

bool Pattern::Matches(std::string_view name) const {
    for (const auto& [head, tail] : choices_) {
        if (tail ? name.starts_with(head) && name.ends_with(*tail) : name == head) {
            return true;
        }
    }
    return IsEmpty();
}

Place::Place(Handle<Node> node, const Ref<Sprite>& shown)
    : node(node), name(node->Name()), parent(NameOf(node->Parent())) {
    if (node->Parent()) {
        grandparent = NameOf(node->Parent()->Parent());
    }
    if (shown) {
        sprite = shown->Name();
    }
}

bool Selector::Matches(const Place& place) const {
    // A place without a sprite passes only if no sprite pattern is set. `when` comes last, so it
    // may rely on all the other conditions.
    return name.Matches(place.name) && parent.Matches(place.parent) &&
           grandparent.Matches(place.grandparent) &&
           (place.sprite ? !bare && sprite.Matches(*place.sprite) : sprite.IsEmpty()) &&
           (under.IsEmpty() || IsUnder(place.node, under)) && (when == nullptr || when(place));
}

}  // namespace Orvessa::Keepwright::Skin
