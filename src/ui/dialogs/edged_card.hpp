// The plain card that dialogs and panels lie on.
#pragma once

#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// The children "Card" and "Edge": a colour, with a strip of dark gold along its top.
Handle<Image> AddEdgedCard(Handle<Node> parent, const Edges& edges, Color color);

}  // namespace Orvessa::Keepwright
