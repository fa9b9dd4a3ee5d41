// The effect lab's own log.
#pragma once

#include <filesystem>
#include <fstream>

#include <fmt/format.h>

namespace Orvessa::Keepwright {

/// Its lines go to the program's log too.
class LabLog {
public:
    /// Makes the folder, and replaces an older file. False when that fails.
    bool Open(const std::filesystem::path& file);

    template <class... Args>
    void L(fmt::format_string<Args...> pattern, Args&&... args) {
        Write(fmt::vformat(pattern, fmt::make_format_args(args...)));
    }

private:
    void Write(std::string_view text);

    std::ofstream log;
};

}  // namespace Orvessa::Keepwright
