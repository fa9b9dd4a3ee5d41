// The box for the name of a player to invite.
#pragma once

#include "engine/ui/input_field.hpp"
#include "ui/edges.hpp"

namespace Orvessa::Keepwright {

/// It outlives the panel's contents, so that nobody loses what he is typing.
class PartyNameField {
public:
    /// Puts it on top of `root`; it is made on first use.
    void Place(Handle<Node> root, const Edges& edges);
    /// Takes it out of contents that are about to go.
    void Rescue(Handle<Node> canvas);
    /// Lights it up while it has the focus. Call it in each frame.
    void ShowFocus() const;
    /// Without spaces around it.
    std::string Name() const;

private:
    void Build(Handle<Node> root);

    Handle<InputField> nameField;
};

}  // namespace Orvessa::Keepwright
