// The conversions on a worker thread. Each takes its own copy of the input; the caller polls the
// future from its own thread, and a failure surfaces from `get()`.
#pragma once

#include <future>
#include <utility>

#include "data/compress.hpp"
#include "data/serialize.hpp"

namespace Orvessa::Keepwright::Data {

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
