/*
 * Turns values into raw bytes at the end of one growing buffer and reads them back through a
 * single position in it. Writers append a copy of the value's memory. Readers go through `Take`,
 * which checks the length, gives a view and moves the position, and then copy the value out of
 * that view. Values must therefore be read in the order and with the types in which they were
 * written.
 */
#include "net/wire/packet.hpp"

#include <algorithm>
#include <array>
#include <bit>
#include <cstring>

#include <fmt/format.h>

#include "core/unicode.hpp"

namespace Orvessa::Tidewire::Client {
namespace {

// `BytesOf` and `ValueOf` copy memory without swapping, so a big-endian build would put the bytes
// of each number on the wire in reverse.
static_assert(std::endian::native == std::endian::little, "values travel as they lie in memory");

constexpr std::int32_t kIntBytes = sizeof(std::int32_t);

template <class Value>
auto BytesOf(Value value) {
    return std::bit_cast<std::array<std::uint8_t, sizeof(Value)>>(value);
}

// Uses memcpy because a value can start at any offset in the buffer, where a cast pointer could be
// misaligned. `bytes` must hold at least `sizeof(Value)` bytes.
template <class Value>
Value ValueOf(ByteView bytes) {
    Value value;
    std::memcpy(&value, bytes.data(), sizeof(Value));
    return value;
}

[[noreturn]] void FailToRead(std::string_view type) {
    throw PacketError(fmt::format("Could not read value of type '{}'!", type));
}

}  // namespace

// The int inserted last comes first. With 4 bytes of content, `SetID` makes 8 and `WriteLength`
// then puts an 8 in front: length, id, content. The length does not count itself.
void Packet::InsertInt(std::int32_t value) {
    const auto bytes = BytesOf(value);
    buffer_.insert(buffer_.begin(), bytes.begin(), bytes.end());
}

void Packet::Write(std::uint8_t value) {
    buffer_.push_back(value);
}

void Packet::Write(std::int16_t value) {
    Write(BytesOf(value));
}

void Packet::Write(std::int32_t value) {
    Write(BytesOf(value));
}

void Packet::Write(std::int64_t value) {
    Write(BytesOf(value));
}

void Packet::Write(float value) {
    Write(BytesOf(value));
}

void Packet::Write(bool value) {
    buffer_.push_back(value ? 1 : 0);
}

void Packet::Write(ByteView bytes) {
    buffer_.insert(buffer_.end(), bytes.begin(), bytes.end());
}

void Packet::Write(std::string_view text) {
    Write(static_cast<std::int32_t>(text.size()));
    Write(AsBytes(text));
}

void Packet::Write(const glm::vec3& value) {
    Write(BytesOf(std::array{value.x, value.y, value.z}));
}

void Packet::Write(const glm::quat& value) {
    Write(BytesOf(std::array{value.x, value.y, value.z, value.w}));
}

std::uint8_t Packet::ReadByte(bool moveReadPos) {
    return Take(1, moveReadPos, "byte").front();
}

std::int16_t Packet::ReadShort(bool moveReadPos) {
    return ValueOf<std::int16_t>(Take(sizeof(std::int16_t), moveReadPos, "short"));
}

std::int32_t Packet::ReadInt(bool moveReadPos) {
    return ValueOf<std::int32_t>(Take(kIntBytes, moveReadPos, "int"));
}

std::int64_t Packet::ReadLong(bool moveReadPos) {
    return ValueOf<std::int64_t>(Take(sizeof(std::int64_t), moveReadPos, "long"));
}

float Packet::ReadFloat(bool moveReadPos) {
    return ValueOf<float>(Take(sizeof(float), moveReadPos, "float"));
}

bool Packet::ReadBool(bool moveReadPos) {
    return Take(1, moveReadPos, "bool").front() != 0;
}

Bytes Packet::ReadBytes(std::int32_t length, bool moveReadPos) {
    // `Take` accepts a length of 0 at the end of the packet, so that case needs its own test.
    if (UnreadLength() == 0) {
        FailToRead("byte[]");
    }
    const ByteView bytes = Take(length, moveReadPos, "byte[]");
    return {bytes.begin(), bytes.end()};
}

std::string Packet::ReadString(bool moveReadPos) {
    const auto count = ValueOf<std::int32_t>(Take(kIntBytes, false, "string"));
    // The count is only peeked at until it has passed, so a refused string leaves the position in
    // front of it. With 10 bytes unread, 4 are the count and at most 6 can be text.
    if (count < 0 || count > UnreadLength() - kIntBytes || count > longestText_) {
        FailToRead("string");
    }
    // `Take` starts at the position, so the count is skipped even for a peek; `Reset(false)` then
    // steps back to it.
    readPos_ += kIntBytes;
    return Unicode::Repair(AsText(Take(count, moveReadPos, "string")));
}

glm::vec3 Packet::ReadVector3(bool moveReadPos) {
    using Floats = std::array<float, 3>;
    const auto [x, y, z] = ValueOf<Floats>(Take(sizeof(Floats), moveReadPos, "float"));
    return {x, y, z};
}

glm::quat Packet::ReadQuaternion(bool moveReadPos) {
    using Floats = std::array<float, 4>;
    const auto [x, y, z, w] = ValueOf<Floats>(Take(sizeof(Floats), moveReadPos, "float"));
    // The wire has w last, but this constructor takes it first.
    return {w, x, y, z};
}

void Packet::Reset(bool shouldReset) {
    if (shouldReset) {
        buffer_.clear();
    }
    readPos_ = shouldReset ? 0 : std::max(0, readPos_ - kIntBytes);
}

// The view points into `buffer_`: copy from it before the next write, which may move the memory.
ByteView Packet::Take(std::int32_t count, bool moveReadPos, std::string_view type) {
    // Comparing with what is unread avoids adding a huge `count` to the position, which could
    // overflow.
    if (count < 0 || count > UnreadLength()) {
        FailToRead(type);
    }
    const ByteView bytes = ByteView(buffer_).subspan(readPos_, count);
    if (moveReadPos) {
        readPos_ += count;
    }
    return bytes;
}

}  // namespace Orvessa::Tidewire::Client
