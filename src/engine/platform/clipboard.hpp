#pragma once

#include <string>

namespace Orvessa {

/// The system's clipboard, in UTF-8. Without a window it is the process's own.
class Clipboard {
public:
    static std::string Text();
    static void SetText(const std::string& text);
};

}  // namespace Orvessa
