#include "services/audio/csv_log.hpp"

#include <fstream>

#include "launch/device.hpp"

namespace Orvessa::Keepwright {

CsvLog::CsvLog(const Options& options)
    : path_(ZARN_Device::Arg(options.option)), mostBuffered_(options.mostBuffered) {
    if (path_ == "auto") {
        path_ = std::filesystem::path(ZARN_Device::Arg("-zarnout", ".")) / options.autoName;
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
    if (IsOn() && std::ofstream(path_, std::ios::app) << buffer_ << std::flush) {
        buffer_.clear();
    }
}

}  // namespace Orvessa::Keepwright
