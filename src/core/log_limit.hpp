// For a program that logs what strangers do.
#pragma once

#include <string>
#include <string_view>

namespace Orvessa::Log {

/// Of information and warnings only so many lines are written in a minute. The next line after that
/// minute follows one that tells how many are missing. Errors always pass.
void LimitLines(int aMinute);

/// The text with blanks for its control characters, so that it neither begins a line nor steers a
/// terminal. Every message is written like this.
std::string Printable(std::string_view text);

}  // namespace Orvessa::Log
