/*
 * Tells the stage of play by comparing local "HH:mm" text, which sorts by time, so each stage
 * includes its first minute.
 */
#include "server/party/rules.hpp"

namespace Orvessa::Keepwright::Server {

PartyStatus::Window PartyRules::WindowAt(DateTime now) const {
    const std::string time = now.ToLocal().Format("HH:mm");
    if (time >= opens && time < closes) {
        return PartyStatus::PLAYING;
    }
    return time >= registers && time < opens ? PartyStatus::REGISTERING : PartyStatus::CLOSED;
}

}  // namespace Orvessa::Keepwright::Server
