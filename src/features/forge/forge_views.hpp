// What the forge's screen is made of. It holds nothing: all of it is drawn from `ZARN_Forge`.
#pragma once

#include "ui/kit.hpp"

namespace Orvessa::Keepwright::ForgeViews {

void BuildScreen(Handle<Node> canvas);

// Its parts: the bag at the left, and the work area and card of one mode.
void BuildBag(Handle<Node> root);
void BuildEnhance(Handle<Node> root);
void BuildMerge(Handle<Node> root);
void BuildTay(Handle<Node> root);

}  // namespace Orvessa::Keepwright::ForgeViews
