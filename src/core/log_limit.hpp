// For a program that logs what strangers do.
#pragma once

namespace Orvessa::Log {

/// Of information and warnings only so many lines are written in a minute. The next line after that
/// minute follows one that tells how many are missing. Errors always pass.
void LimitLines(int aMinute);

}  // namespace Orvessa::Log
