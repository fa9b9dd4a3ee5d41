// The server address of last resort: the resource "Settings".
#pragma once

#include <string>

#include "data/record.hpp"

namespace Orvessa::Tidewire::Client {

struct Settings {
    std::string ip = "127.0.0.1";
    int port = 5555;
};
RECORD(Settings, ip, port);

}  // namespace Orvessa::Tidewire::Client
