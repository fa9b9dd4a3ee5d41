// The skin's rules: which widgets they pick out, and what they make of them.
#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/render/assets/sprite.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright::Skin {

/// Names parted by "|", each with at most one "*" for any run of characters: "UI_Shield|Star*".
/// Left empty, it matches everything.
class Pattern {
public:
    Pattern() = default;
    /// The text must outlive the pattern.
    Pattern(const char* text);

    bool Matches(std::string_view name) const;
    bool IsEmpty() const { return choices_.empty(); }
    std::string_view Text() const { return text_; }

private:
    struct Choice {
        std::string_view head;
        std::optional<std::string_view> tail;  ///< what follows the star, when there is one
    };

    std::string_view text_;
    std::vector<Choice> choices_;
};

/// A widget's place in its tree, and what it shows.
struct Place {
    explicit Place(Handle<Node> node, const Ref<Sprite>& shown = nullptr);

    Handle<Node> node;
    std::string_view name;
    std::string_view parent;
    std::string_view grandparent;
    std::optional<std::string_view> sprite;
};

/// Everything that is given must hold.
struct Selector {
    Pattern name;
    Pattern parent;
    Pattern grandparent;
    Pattern under;  ///< any ancestor
    Pattern sprite;
    bool bare = false;  ///< it shows no sprite
    bool (*when)(const Place&) = nullptr;

    bool Matches(const Place& place) const;
};

/// Of every rule, so that a test can tell whether each still finds a widget.
std::vector<Selector> ImageSelectors();
std::vector<Selector> LabelSelectors();

}  // namespace Orvessa::Keepwright::Skin
