// The widgets of the chat panel.
#pragma once

#include "screens/chat/ui_chat_item.hpp"
#include "screens/parts/rows.hpp"

namespace Orvessa::Keepwright {

struct ChatWidgets {
    Handle<Node> _elements;
    Handle<LayoutRect> _panel;    ///< a strip of paper on the left edge; give it a width
    Handle<Button> _buttonClose;  ///< the veil beside the panel
    Handle<Button> cornerClose;
    Handle<Button> _buttonSend;
    Handle<Button> _buttonClan, _buttonGlobal;  ///< the channels' tabs, which are hidden
    Handle<InputField> _inputMessage;
    Rows<UI_ChatItem> clanChats, globalChats;  ///< oldest first
    Handle<Label> _globalLockText, zarnHeader, zarnNotice;
    Handle<Label> emptyNotice;  ///< while nobody of the clan has written anything
};

/// `root` covers the whole canvas.
ChatWidgets BuildChatWidgets(Handle<Node> root);

}  // namespace Orvessa::Keepwright
