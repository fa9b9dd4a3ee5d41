/*
 * Runs gzip packing and unpacking on separate threads, where each closure owns its input until the
 * work is done.
 */
#include "data/serialize_async.hpp"

namespace Orvessa::Keepwright::Data {

std::future<Bytes> CompressAsync(std::string text) {
    return std::async(std::launch::async, [text = std::move(text)] { return Compress(text); });
}

std::future<std::string> DecompressAsync(Bytes bytes) {
    return std::async(std::launch::async, [bytes = std::move(bytes)] { return Decompress(bytes); });
}

}  // namespace Orvessa::Keepwright::Data
