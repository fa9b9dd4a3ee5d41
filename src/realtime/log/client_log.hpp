// The room client's own log: a record a line, sent to the server from time to time.
#pragma once

#include <string>
#include <string_view>

#include "net/wire/rooms/snapshot.hpp"

namespace Orvessa::Keepwright {

/// Numbers as the log has them: whole, and with three decimals.
std::string F(double value);
std::string F2(float value);

class MpLog {
public:
    /// The war map writes too much.
    static bool LogOff();
    /// Only plain characters, and no comma.
    static std::string Clean(std::string_view text);

    /// Adds a record, such as "CORR,1200,17,0.051".
    void L(std::string_view record);
    void Event(const RoomEvent& event, int serverMs, double srvNow);

    /// At most once a second, and only to a room, unless `force` is set.
    void FlushLog(bool force, bool joined);

private:
    std::string lb_;
    double lastLogMs_ = 0.0;
};

}  // namespace Orvessa::Keepwright
