// What the XML and the JSON reader share: filling containers within a memory budget.
#pragma once

#include <cstddef>

#include "data/codec/shape.hpp"
#include "data/record_error.hpp"

namespace Orvessa::Keepwright::Data {

/// Fills the containers of one document. A few bytes of text stand for a whole record, so the
/// memory that they take is bounded here and not by the length of the text.
class ItemReader {
public:
    /// Gives `container` `count` new items and calls `readItem(itemShape, item)` on each in turn.
    template <class ReadItem>
    void Assign(const Shape& shape, void* container, std::size_t count, ReadItem readItem) {
        if (count > bytesLeft_ / shape.container.itemBytes) {
            throw RecordError("too many list items");
        }
        bytesLeft_ -= count * shape.container.itemBytes;
        Source<ReadItem> source(shape.container.item(), readItem);
        shape.container.assign(container, count, source);
    }

private:
    template <class ReadItem>
    class Source final : public ItemSource {
    public:
        Source(const Shape& shape, ReadItem& readItem) : shape_(shape), readItem_(readItem) {}
        void Fill(void* item) override { readItem_(shape_, item); }

    private:
        const Shape& shape_;
        ReadItem& readItem_;
    };

    std::size_t bytesLeft_ = kMaxPayloadBytes;
};

}  // namespace Orvessa::Keepwright::Data
