// What the chat's phase logs about the lines of the chat.
#pragma once

#include <string>

#include "engine/ui/scroll_view.hpp"

namespace Orvessa::Keepwright {

/// The characters beyond ASCII, as hexadecimal codes with a blank after each.
std::string Hex(std::string_view s);

/// How many lines the list holds, shown or not.
int ChatItems(Handle<ScrollView> grid);
/// All texts of the newest line.
std::string LastChatText(Handle<ScrollView> grid);
/// Every line's longer texts, each with the count of characters that its font cannot draw.
std::string LastChatTexts(Handle<ScrollView> grid);

}  // namespace Orvessa::Keepwright
