// What a card says that cannot be bought.
#pragma once

#include "engine/scene/component.hpp"
#include "engine/ui/pointer_handlers.hpp"
#include "services/audio/sound_manager.hpp"
#include "ui/dialogs/message_box.hpp"

namespace Orvessa::Keepwright {

/// On a card's button: tells why it cannot be pressed.
class ClosedCard : public Component, public ClickHandler {
public:
    std::string reason;  ///< empty on an open card

private:
    void OnClick(const PointerEvent& /*event*/) override {
        if (!reason.empty()) {
            SoundManager::Click();
            MessageBox::Notice(reason);
        }
    }
};

}  // namespace Orvessa::Keepwright
