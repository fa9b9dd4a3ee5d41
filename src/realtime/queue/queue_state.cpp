/*
 * Keeps the last status of a queue and puts it into words. Read notes when a packet came, and
 * SecsLeft counts down from there, so the time runs on between packets.
 */
#include "realtime/queue/queue_state.hpp"

#include <fmt/args.h>

#include "core/numbers.hpp"
#include "core/strings.hpp"

namespace Orvessa::Keepwright {

void QueueState::Read(Packet& packet, double clockSeconds) {
    got = true;
    secsAt = clockSeconds;
    ReadFields(packet, BfQueueStatus::FirstFields(status));
    // The fields from here on are optional, and only unread bytes tell that they are there. If
    // practice is not mentioned, it is neither offered nor called full.
    const bool tellsOfPractice = packet.UnreadLength() > 0;
    status.practice = tellsOfPractice && packet.ReadBool();
    isPracticeFull = tellsOfPractice && !status.practice;
    if (packet.UnreadLength() > 0) {
        slots = packet.ReadString();
    }
}

int QueueState::SecsLeft(double clockSeconds) const {
    // If 90 seconds were told at clock 100, clock 115 gives 75, shown as "01:15". Past the end it
    // stays at 0.
    return std::max(status.secs - ToInt(clockSeconds - secsAt), 0);
}

std::string QueueState::Slots(std::string_view separator) const {
    return Strings::Replace(slots, ",", separator);
}

std::string QueueState::Say(std::string_view pattern, double clockSeconds) const {
    return fmt::format(fmt::runtime(pattern), fmt::arg("reg", status.reg),
                       fmt::arg("opn", status.opn), fmt::arg("cls", status.cls),
                       fmt::arg("count", status.count), fmt::arg("slots", Slots(" và ")),
                       fmt::arg("times", Slots(" · ")),
                       fmt::arg("left", Mmss(SecsLeft(clockSeconds))));
}

std::string QueueState::Mmss(int seconds) {
    return fmt::format("{:02}:{:02}", seconds / 60, seconds % 60);
}

}  // namespace Orvessa::Keepwright
