// Records to XML text and back, and the gzip form in which that text travels. `T` is a RECORD or a
// `std::vector` of records or values. All of it may run on any thread, and fails with
// `RecordError`.
#pragma once

#include <chrono>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <future>
#include <span>
#include <string>
#include <string_view>
#include <utility>

#include "core/bytes.hpp"
#include "data/codec/shape.hpp"
#include "data/codec/xml.hpp"
#include "data/record.hpp"

namespace Orvessa::Keepwright::Data {

/// Fails when an enumeration field holds a value that has no name.
template <class T>
std::string Serialize(const T& record) {
    return WriteXml(ShapeOf<T>(), &record);
}

/// Elements may come in any order; unknown ones are skipped and missing ones keep their default.
template <class T>
T Desrialize(std::string_view text) {
    T record{};
    ReadXml(ShapeOf<T>(), text, &record);
    return record;
}

/// The record as a peer would receive it. For an exact copy, just copy the struct.
template <class T>
T CloneClass(const T& record) {
    return Desrialize<T>(Serialize(record));
}

Bytes Compress(std::string_view text);

/// Throws `RecordError` unless the bytes begin with a whole gzip stream that inflates to at most
/// `mostBytes`. Bytes that are not UTF-8 are replaced later, when a string field is read.
std::string Decompress(ByteView bytes, std::size_t mostBytes = kMaxPayloadBytes);

/// Fills the buffer as far as it can and returns the byte count; 0 is the end of the stream.
using ByteSource = std::function<std::size_t(std::span<std::uint8_t> buffer)>;
using ByteSink = std::function<void(ByteView bytes)>;

/// Copies a stream to its end, 4096 bytes at a time.
void CopyTo(const ByteSource& source, const ByteSink& target);

// ---- On a worker thread. Each takes its own copy of the input; the caller polls the future from
// its own thread, and a failure surfaces from `get()`.

template <class T>
std::future<std::string> SerializeAsync(T record) {
    return std::async(std::launch::async, &Serialize<T>, std::move(record));
}

template <class T>
std::future<T> DesrializeAsync(std::string text) {
    return std::async(std::launch::async, &Desrialize<T>, std::move(text));
}

std::future<Bytes> CompressAsync(std::string text);
std::future<std::string> DecompressAsync(Bytes bytes);

/// Whether `get()` would return at once.
template <class T>
bool IsReady(const std::future<T>& result) {
    return result.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

}  // namespace Orvessa::Keepwright::Data
