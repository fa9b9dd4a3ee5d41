// The box in which a player writes to the own team.
#pragma once

#include <string>

#include "engine/ui/input_field.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

struct ChatFieldLook {
    std::string name;
    std::string_view hint;  ///< while it is empty
    Placement placement;
    float size = 20;
};

/// `submit` is called by Enter.
Handle<InputField> AddChatField(Handle<Node> parent, const ChatFieldLook& look, Action submit);

}  // namespace Orvessa::Keepwright
