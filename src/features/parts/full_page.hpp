// The frame that the forge and the money house share: a page over the whole screen.
#pragma once

#include "ui/kit.hpp"
#include "ui/palette.hpp"

namespace Orvessa::Keepwright::FullPage {

inline constexpr Color INK = kPageInk;

struct Look {
    const char* artName = "";  ///< the node's
    Ref<Sprite> art;           ///< behind everything
    const char* iconName = "";
    Ref<Sprite> icon;
    const char* title = "";
    float titleSize = 38;
    Action close;
};

/// Gives the root, 1920 by 1080 in the middle of the screen. Nothing behind the page can be hit.
Handle<Node> Build(Handle<Node> canvas, const Look& look);

/// Ends a page, or whatever is on a canvas of its own. It is hidden at once.
void Discard(Handle<Canvas>& canvas);

}  // namespace Orvessa::Keepwright::FullPage
