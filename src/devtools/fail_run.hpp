#pragma once

#include <string>

namespace Orvessa::Keepwright {

/// Ends the program with a failure. It throws, so that the steps of an unattended run end here too,
/// and the log tells why.
[[noreturn]] void FailRun(const std::string& why);

}  // namespace Orvessa::Keepwright
