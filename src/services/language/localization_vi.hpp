// Turns the English texts of the town's own screens into Vietnamese.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace Orvessa::Keepwright {

/// Three fixed tables and two ways of looking into them.
class LocalizationVI {
public:
    struct Entry {
        std::string_view english;
        std::string_view vietnamese;
    };
    using Table = std::span<const Entry>;

    /// The line of a whole text: exactly, else trimmed, else whatever its case.
    static std::optional<std::string> Get(std::string_view key);

    /// What `Get` finds, or else the text with the longest known phrase at its beginning
    /// translated, or else the text as it is.
    static std::string Line(std::string_view text);

    /// Interface words and short status lines.
    static Table Functional();
    /// The names of resources and buildings.
    static Table TempContent();
    /// Messages, phrases and descriptions.
    static Table RuntimeText();

    static int FunctionalCount() { return static_cast<int>(Functional().size()); }
    static int TempContentCount() { return static_cast<int>(TempContent().size()); }
    static int RuntimeCount() { return static_cast<int>(RuntimeText().size()); }
};

}  // namespace Orvessa::Keepwright
