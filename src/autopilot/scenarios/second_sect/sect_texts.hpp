// How the phases of the second sect describe what the server says.
#pragma once

#include <string>

namespace Orvessa::Keepwright {

/// "SECT_02 Nga Mi | hinh ... | he ...".
std::string SectLine();
/// "True,False,...": which skills are cast by themselves.
std::string AutoList();

}  // namespace Orvessa::Keepwright
