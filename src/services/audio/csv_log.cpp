/*
 * Gathers table rows in memory and appends them to a file when they outgrow the limit or on Flush;
 * an empty path turns it all off.
 */
#include "services/audio/csv_log.hpp"

#include <fstream>

#include "launch/test_run.hpp"

namespace Orvessa::Keepwright {

CsvLog::CsvLog(const Options& options) : path_(options.file), mostBuffered_(options.mostBuffered) {
    if (path_ == "auto") {
        path_ = std::filesystem::path(TestRun::OutputFolder.Or(".")) / options.autoName;
    }
    Add(options.header);
}

void CsvLog::Add(std::string_view row) {
    if (!IsOn()) {
        return;
    }
    buffer_.append(row).push_back('\n');
    if (buffer_.size() > mostBuffered_) {
        Flush();
    }
}

void CsvLog::Flush() {
    // Append mode puts this chunk after the earlier ones.
    if (IsOn() && std::ofstream(path_, std::ios::app) << buffer_ << std::flush) {
        buffer_.clear();
    }
}

}  // namespace Orvessa::Keepwright
