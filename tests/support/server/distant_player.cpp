/*
 * Plays a client against a room on one simulated clock, with a slow line each way. In each tick
 * the room takes the inputs that have arrived, advances and posts its snapshots; then the client
 * takes those that have reached it and presses its controls. The client applies its input at once,
 * and later compares the outcome with the one in the room's snapshot.
 */
#include "tests/support/server/distant_player.hpp"

#include "net/wire/rooms/requests.hpp"
#include "net/wire/rooms/snapshot.hpp"

namespace Orvessa::Testing {

using namespace Keepwright;

namespace {

constexpr int kDelayMs = 150;
constexpr int kJitterMs = 50;
constexpr int kStallMs = 500;
constexpr float kStallChance = 0.003f;
/// The client's ticks fall between the server's.
constexpr int kClientLagMs = 17;

}  // namespace

void SkipToTails(Packet& snapshot) {
    // The names carry no count of their own here, so the number of entities is kept for them. The
    // rest is read only to move on, and must be read in this order.
    const auto entities = ReadRoomList<RoomEntity>(snapshot);
    ReadLayout<RoomObjective>(snapshot);
    ReadRoomList<RoomEvent>(snapshot);
    if (snapshot.ReadBool()) {
        ReadLayouts<RoomName>(snapshot, static_cast<int>(entities.size()));
    }
}

void SlowLine::Send(int nowMs, Packet packet) {
    if (random_.Chance(kStallChance)) {
        stallEndsMs_ = nowMs + kStallMs;
    }
    const int delay = kDelayMs + random_.Range(-kJitterMs, kJitterMs + 1);
    // A stall that begins at 1000 ms lasts until 1500. A packet sent at 1100 with a delay of 150
    // would be due at 1250, but arrives at 1500.
    int arrives = std::max(nowMs + delay, stallEndsMs_);
    if (!packets_.empty()) {
        // No packet overtakes the one before it, so `Receive` need only look at the front.
        arrives = std::max(arrives, packets_.back().arrivesMs);
    }
    packets_.push_back({.arrivesMs = arrives, .packet = std::move(packet)});
}

std::optional<Packet> SlowLine::Receive(int nowMs) {
    if (packets_.empty() || packets_.front().arrivesMs > nowMs) {
        return std::nullopt;
    }
    Packet packet = std::move(packets_.front().packet);
    packets_.pop_front();
    return packet;
}

DistantPlayer::DistantPlayer(Server::Room& room, std::uint64_t seed)
    : grid(room.TheField().Grid()),
      room_(room),
      random_(seed),
      toServer_(seed + 1),
      toClient_(seed + 2) {
    Server::HeroIdentity who{.account = 1, .name = "Xa"};
    who.skills.fill({.id = "SKILL"});
    room_.Join(who, kPeer);
}

void DistantPlayer::Play(int ticks) {
    for (int i = 0; i < ticks; ++i) {
        ++tick_;
        // Counted anew from the tick, so the client's lag doesn't add up.
        nowMs = tick_ * ZarnMpCore::TICK_MS;
        RunServer();
        nowMs += kClientLagMs;
        while (std::optional<Packet> snapshot = toClient_.Receive(nowMs)) {
            Take(std::move(*snapshot));
        }
        PressControls();
    }
}

void DistantPlayer::RunServer() {
    while (std::optional<Packet> packet = toServer_.Receive(nowMs)) {
        room_.SeatOf(1)->inputs.Take(ReadLayout<RoomInput>(*packet));
    }
    room_.Advance();
    for (Server::Room::Letter& letter : room_.Snapshots({.number = tick_, .ms = nowMs})) {
        // Takes off the leading number, because `Take` expects the own state first.
        letter.message.ReadInt();
        if (!random_.Chance(snapshotLoss)) {
            toClient_.Send(nowMs, std::move(letter.message));
        }
    }
}

void DistantPlayer::PressControls() {
    // `controls` has no default and must be set before `Play`; calling an empty `std::function`
    // throws.
    const ZarnMpCore::Input input = controls(tick_);
    hero.Apply(++seq_, input, grid);
    // A lost input has already been applied and has used up its number, so the room sees a gap.
    if (inputsToLose > 0) {
        --inputsToLose;
        return;
    }
    Packet packet;
    WriteLayout(packet, RoomInput{.seq = seq_, .dx = input.dx, .dz = input.dz, .btn = input.btn});
    toServer_.Send(nowMs, std::move(packet));
}

void DistantPlayer::Take(Packet snapshot) {
    RoomOwnState own = ReadOwnState(snapshot);
    SkipToTails(snapshot);
    // Comes before the comparison, as the tails may still change the mover.
    readTails(snapshot, own.mover);
    const bool isFirst = hero.resyncNext;
    const float error = hero.Acknowledge(own.ack, own.mover.Place());
    // A negative error isn't counted. Errors of -1, 0 and 0.2 would add two to `acknowledged` and
    // one to `differences`.
    if (error >= 0.0f && !isFirst) {
        ++acknowledged;
        if (error > 0.0f) {
            ++differences;
            lastDifferenceMs = nowMs;
        }
    }
    hero.OwnApply({.ack = own.ack, .mover = own.mover, .dead = own.dead}, error, grid);
}

}  // namespace Orvessa::Testing
