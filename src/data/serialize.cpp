/*
 * Packs text into gzip bytes and unpacks it again through one pull-style reader over zlib.
 * `Compress` and `Decompress` each wrap their input in a `GzipStream`, and `CopyTo` draws pieces
 * from it until it returns 0. The stream only points at the input, which must outlive it.
 */
#include "data/serialize.hpp"

#include <array>
#include <limits>

#define ZLIB_CONST
#include <zlib.h>

namespace Orvessa::Keepwright::Data {
namespace {

/// zlib's way to ask for the largest window and a gzip wrapper.
constexpr int kGzipWindowBits = MAX_WBITS + 16;
constexpr int kDefaultMemoryLevel = 8;
constexpr std::size_t kCopyBufferBytes = 4096;

/// The deflated or inflated form of some bytes, read piece by piece.
class GzipStream {
public:
    enum class Direction { Deflate, Inflate };

    GzipStream(Direction direction, ByteView input) : inflates_(direction == Direction::Inflate) {
        // zlib counts input in a `uInt`, so a larger size would be cut short by the cast below.
        if (input.size() > std::numeric_limits<uInt>::max()) {
            throw RecordError("payload is too large");
        }
        stream_.next_in = input.data();
        stream_.avail_in = static_cast<uInt>(input.size());
        const int status =
            inflates_ ? inflateInit2(&stream_, kGzipWindowBits)
                      : deflateInit2(&stream_, Z_DEFAULT_COMPRESSION, Z_DEFLATED, kGzipWindowBits,
                                     kDefaultMemoryLevel, Z_DEFAULT_STRATEGY);
        if (status != Z_OK) {
            throw RecordError("zlib could not start");
        }
    }
    // zlib's internal state points back at `stream_`, so the object must stay where it was built.
    GzipStream(const GzipStream&) = delete;
    GzipStream& operator=(const GzipStream&) = delete;
    ~GzipStream() { inflates_ ? inflateEnd(&stream_) : deflateEnd(&stream_); }

    // Fills the buffer unless the stream ends first, so for a buffer that is not empty, 0 can only
    // mean the end.
    std::size_t operator()(std::span<std::uint8_t> buffer) {
        stream_.next_out = buffer.data();
        stream_.avail_out = static_cast<uInt>(buffer.size());
        while (!ended_ && stream_.avail_out > 0) {
            const int status =
                inflates_ ? inflate(&stream_, Z_NO_FLUSH) : deflate(&stream_, Z_FINISH);
            // Input that stops early ends up here as well: inflate can make no more progress and
            // returns `Z_BUF_ERROR`.
            if (status != Z_OK && status != Z_STREAM_END) {
                throw RecordError("payload is not a whole gzip stream");
            }
            ended_ = status == Z_STREAM_END;
        }
        return buffer.size() - stream_.avail_out;
    }

private:
    // Zeroed because zlib reads the allocator fields at the start; null selects its own allocator.
    z_stream stream_{};
    bool inflates_;
    bool ended_ = false;
};

}  // namespace

Bytes Compress(std::string_view text) {
    GzipStream deflated(GzipStream::Direction::Deflate, AsBytes(text));
    Bytes bytes;
    // `std::function` copies what it is given, and a `GzipStream` cannot be copied, hence the
    // reference.
    CopyTo(std::ref(deflated),
           [&](ByteView piece) { bytes.insert(bytes.end(), piece.begin(), piece.end()); });
    return bytes;
}

std::string Decompress(ByteView bytes, std::size_t mostBytes) {
    GzipStream inflated(GzipStream::Direction::Inflate, bytes);
    std::string text;
    CopyTo(std::ref(inflated), [&](ByteView piece) {
        // Checked before the piece is added, so a small payload that inflates enormously is
        // stopped within one buffer of the limit. Exactly `mostBytes` still passes.
        if (text.size() + piece.size() > mostBytes) {
            throw RecordError("payload inflates beyond the limit");
        }
        text += AsText(piece);
    });
    return text;
}

void CopyTo(const ByteSource& source, const ByteSink& target) {
    std::array<std::uint8_t, kCopyBufferBytes> buffer;
    while (const std::size_t count = source(buffer)) {
        target(std::span(buffer).first(count));
    }
}

std::future<Bytes> CompressAsync(std::string text) {
    // The closure owns the text that `Compress` views. Destroying the future waits for the work to
    // finish.
    return std::async(std::launch::async, [text = std::move(text)] { return Compress(text); });
}

std::future<std::string> DecompressAsync(Bytes bytes) {
    return std::async(std::launch::async, [bytes = std::move(bytes)] { return Decompress(bytes); });
}

}  // namespace Orvessa::Keepwright::Data
