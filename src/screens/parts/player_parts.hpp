// The widgets by which lists show a player or a clan.
#pragma once

#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {

/// "Name": a label that is never translated, and is cut when even its smallest size overflows.
Handle<Label> AddName(Handle<Node> parent, const Placement& placement,
                      Template::LabelOptions options = {.size = 36, .align = TextAlign::Left});

/// What a player wrote, from Base64 and safe to show among tags.
std::string Written(std::string_view encoded);

/// "Image/Text": a number on a round medal.
Handle<Label> AddMedal(Handle<Node> parent, const Placement& placement);

/// "Trophie": a number beside the seal of renown.
Handle<Label> AddTrophies(Handle<Node> parent, const Placement& placement);

/// "Level": a number after its caption.
Handle<Label> AddLevel(Handle<Node> parent, const Placement& placement);

/// "Empty": what a list without rows says, in the middle of `parent`. It starts hidden.
Handle<Node> AddEmptyNote(Handle<Node> parent, std::string_view text);

void ShowNumber(Handle<Label> label, int number);

}  // namespace Orvessa::Keepwright
