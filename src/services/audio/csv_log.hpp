#pragma once

#include <filesystem>
#include <string>

namespace Orvessa::Keepwright {

/// A table that a launch option switches on, written to its file in chunks.
class CsvLog {
public:
    struct Options {
        std::string file;  ///< none when empty; "auto" is `autoName` in the run's output folder
        const char* autoName;
        const char* header;
        std::size_t mostBuffered;
    };

    explicit CsvLog(const Options& options);

    bool IsOn() const { return !path_.empty(); }
    void Add(std::string_view row);
    /// Rows that could not be written wait for the next time.
    void Flush();

private:
    std::filesystem::path path_;
    std::string buffer_;
    std::size_t mostBuffered_;
};

}  // namespace Orvessa::Keepwright
