#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace Orvessa {

/// A font that comes with the system and not with the game.
struct SystemFont {
    std::string family;
    std::string style;
    std::filesystem::path file;
};

/// Those that a program may use. The list is filled on Windows alone: elsewhere the game brings its
/// own. A test sets it.
inline std::vector<SystemFont>& SystemFonts() {
    static std::vector<SystemFont> fonts;
    return fonts;
}

}  // namespace Orvessa
