// How many new accounts the server makes at full speed.
#pragma once

#include "server/frame/request.hpp"

namespace Orvessa::Keepwright::Server {

/// To be called before a request makes an account. Once 300 have come within an hour, each further
/// one waits for 6 seconds: a crowd that signs up by itself gets slow, and nobody is refused.
void AdmitNewcomer(const Request& request);

}  // namespace Orvessa::Keepwright::Server
