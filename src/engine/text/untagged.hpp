#pragma once

#include <string>
#include <string_view>

namespace Orvessa {

/// Makes a sentence of the server open and close no tag of rich text. Unlike a `Literal`, it is
/// still translated, but for the names that the server put in it verbatim.
std::string Untagged(std::string_view sentence);

}  // namespace Orvessa
