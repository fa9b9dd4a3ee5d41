// What players wrote, such as their names, inside the game's own sentences.
#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace Orvessa {

/// `text` between two marks that nobody sees (U+2068 and U+2069). They keep it from being
/// translated with the sentence around it, and from turning that sentence's reading direction.
std::string Verbatim(std::string_view text);

/// Rewrites a sentence piece by piece, and leaves alone what stands in it verbatim.
std::string RewriteAroundVerbatim(std::string_view sentence,
                                  const std::function<std::string(std::string_view)>& rewrite);

}  // namespace Orvessa
