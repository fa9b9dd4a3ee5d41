#pragma once

#include "engine/ui/input_field.hpp"

namespace Orvessa::Keepwright {

/// A dark box in which the name of another player is typed. Its name begins with "~Keep", so that a
/// panel that is built anew can keep it, with text and focus.
Handle<InputField> AddNameInput(Handle<Node> parent, std::string_view hint);

}  // namespace Orvessa::Keepwright
