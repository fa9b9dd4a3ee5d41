/*
 * Connects the social features: friends' packets go to ZARN_Friends, characters typed in the chat
 * pass through ZARN_UnicodeInput::Fix, and fonts and keyboard hook wait until the application has
 * started.
 */
#include "features/social/install.hpp"

#include "engine/platform/application.hpp"
#include "features/social/chat_fonts.hpp"
#include "features/social/friends.hpp"
#include "features/social/unicode_input.hpp"
#include "screens/ui_chat.hpp"
#include "session/router.hpp"

namespace Orvessa::Keepwright {

void InstallSocial() {
    AnswerRouter::Claim(ZARN_Friends::ID, ZARN_Friends::OnPacket);
    UI_Chat::fixTypedCharacter.Fill(ZARN_UnicodeInput::Fix);
    Application::started.Connect(ZARN_ChatFonts::Start);
    Application::started.Connect(ZARN_UnicodeInput::Start);
}

}  // namespace Orvessa::Keepwright
