// The unit of the wire protocol: typed values in a row of bytes.
#pragma once

#include <cstdint>
#include <limits>
#include <stdexcept>
#include <string>
#include <string_view>

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

#include "core/bytes.hpp"
#include "net/wire/request_ids.hpp"

namespace Orvessa::Tidewire::Client {

/// A read that the bytes left in a packet cannot satisfy.
class PacketError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// A growable buffer with a read position. Values are little-endian, with no gaps and no type tags.
/// A read that does not fit throws `PacketError` and leaves the position where it was.
/// Each read takes a flag: false looks at the value without moving past it.
class Packet {
public:
    /// The kind of a frame: the first int after its length.
    enum class ID : std::int32_t {
        INITIALIZATION = 1,
        NULL_ = 2,
        CUSTOM = 3,  ///< all game traffic
        STRING = 4,
        BOOLEAN = 5,
        FLOAT = 6,
        LONG = 7,
        SHORT = 8,
        VECTOR3 = 9,
        QUATERNION = 10,
        BYTE = 11,
        BYTES = 12,
        INTEGER = 13,
    };

    Packet() = default;
    /// These three start the packet with the id, as an int.
    explicit Packet(std::int32_t id) { Write(id); }
    explicit Packet(ID kind) : Packet(static_cast<std::int32_t>(kind)) {}
    explicit Packet(Keepwright::RequestsID request) : Packet(static_cast<std::int32_t>(request)) {}
    /// Received bytes, to be read from their start.
    explicit Packet(Bytes data) : buffer_(std::move(data)) {}

    /// These three put an int in front of the content.
    void InsertInt(std::int32_t value);
    void SetID(ID kind) { InsertInt(static_cast<std::int32_t>(kind)); }
    void WriteLength() { InsertInt(Length()); }

    void Write(std::uint8_t value);
    void Write(std::int16_t value);
    void Write(std::int32_t value);
    void Write(std::int64_t value);
    void Write(float value);
    void Write(bool value);
    /// The bare bytes: whoever needs a count writes it first.
    void Write(ByteView bytes);
    /// A count of UTF-8 bytes, then the bytes.
    void Write(std::string_view text);
    void Write(const char* text) { Write(std::string_view(text != nullptr ? text : "")); }
    void Write(const glm::vec3& value);
    void Write(const glm::quat& value);

    std::uint8_t ReadByte(bool moveReadPos = true);
    std::int16_t ReadShort(bool moveReadPos = true);
    std::int32_t ReadInt(bool moveReadPos = true);
    std::int64_t ReadLong(bool moveReadPos = true);
    float ReadFloat(bool moveReadPos = true);
    bool ReadBool(bool moveReadPos = true);
    /// Fails at the end of the packet even for a length of 0.
    Bytes ReadBytes(std::int32_t length, bool moveReadPos = true);
    /// Always moves past the count. Bytes that are not UTF-8 read as U+FFFD.
    std::string ReadString(bool moveReadPos = true);
    /// From now on a string of more bytes cannot be read.
    void LimitTexts(std::int32_t bytes) { longestText_ = bytes; }
    glm::vec3 ReadVector3(bool moveReadPos = true);
    glm::quat ReadQuaternion(bool moveReadPos = true);

    /// Appends received bytes; the read position keeps its place.
    void SetBytes(ByteView data) { Write(data); }
    const Bytes& ToArray() const { return buffer_; }
    std::int32_t Length() const { return static_cast<std::int32_t>(buffer_.size()); }
    std::int32_t UnreadLength() const { return Length() - readPos_; }

    /// True empties the packet; false un-reads the int that was just read.
    void Reset(bool shouldReset = true);
    /// Gives the memory back early.
    void Dispose() { *this = Packet(); }

private:
    /// The next `count` bytes. `type` names what is being read, for the failure.
    ByteView Take(std::int32_t count, bool moveReadPos, std::string_view type);

    Bytes buffer_;
    std::int32_t readPos_ = 0;
    std::int32_t longestText_ = std::numeric_limits<std::int32_t>::max();
};

}  // namespace Orvessa::Tidewire::Client

namespace Orvessa::Keepwright {
using Orvessa::Tidewire::Client::Packet;
using Orvessa::Tidewire::Client::PacketError;
}  // namespace Orvessa::Keepwright
