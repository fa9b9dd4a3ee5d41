#pragma once

#include <string>
#include <string_view>

namespace Orvessa::Keepwright {

/// Gives the player's own male hero of the first sect its "ORIG_" sheets.
class ZARN_OrigChar {
public:
    static constexpr std::string_view SECT = "SECT_01";

    /// The key of the version of the sheets that is asked for.
    static std::string VISUAL();
    static bool On();
    /// The visual to load in place of this one: mostly, the same.
    static std::string Remap(std::string_view visual);
};

}  // namespace Orvessa::Keepwright
