/*
 * Cuts a frame down to what every peer knows, in two passes. First each compressed record in it is
 * unpacked, stripped of the XML elements behind its last known field, and packed again. Then, for
 * custom messages, the request id and direction choose a reader that walks over the known fields,
 * and the frame is cut off where that reader stops. The tables above the functions hold what is
 * known, so a new addition to the protocol may need an entry there.
 */
#include "tests/support/net/additions.hpp"

#include <algorithm>
#include <iterator>
#include <sstream>

#include <pugixml.hpp>

#include "data/serialize.hpp"
#include "net/wire/message.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using enum RequestsID;

/// The last field of a record that every peer knows. Whatever else follows it there is ours.
constexpr const char* kLastFields[] = {
    "Player/spells",
    "OpponentData/zarnElemProfile",
    "ZarnState/message",
    "ZarnItem/roll",
    "item/roll",
    "ZarnStage/defendingElement",
    "ZarnBattleResult/elemDeltaDef",
    "Unit/zarnBasicVfx",
    "hero/zarnBasicVfx",
    "ZarnDailyState/claimed",
    "ZarnTowerState/status",
    "ZarnTroopLabState/lab",
    "ZarnTreeState/closedAlpha",
    "ZarnMarketState/categoryNames",
    "ZarnCatalogEntry/rarity",
    "ZarnTradeState/gift",
    "ZarnRaoState/ticker",
    "ZarnRaoPost/statText",
    "ZarnPmState/notify",
    "ZarnForgeState/tayMergeFee",
    "ZarnPremiumState/monthDaily",
    "ZarnExchangeState/reqId",
    "ZarnRedeemState/replay",
    "ZarnGwarState/bossTop",
};

void ReadStartAnswer(Packet& answer) {
    const bool found = answer.ReadBool();
    // The second flag is read on the left of `&&`, so it is consumed even when the first was
    // false.
    if (answer.ReadBool() && found) {
        answer.ReadLong();  // the two stakes
        answer.ReadString();
        answer.ReadInt();
    }
}

/// Reads as much as every peer knows of a message. Whatever follows is ours.
constexpr struct {
    // Part of the key, since a request and its answer share an id but not their fields:
    // BATTLESTART has an entry for each.
    bool toServer;
    RequestsID id;
    // Called only to move the read position; the values are dropped.
    void (*read)(Packet& message);
} kMessages[] = {
    {true, BATTLESTART,
     [](Packet& start) {
         start.ReadString();
         start.ReadInt();
         start.ReadString();
     }},
    {false, BATTLESTART, ReadStartAnswer},
    {true, PROMOTEMEMBER, [](Packet& member) { member.ReadLong(); }},
    {true, DEMOTEMEMBER, [](Packet& member) { member.ReadLong(); }},
    {true, BANDIT,
     [](Packet& look) {
         look.ReadInt();
         look.ReadString();
         look.ReadInt();
     }},
};

/// Answers whose first int means something between our client and our server alone.
constexpr RequestsID kFreeFirstInts[] = {BAOCAC, MARKET, TRADE, PM, REDEEM, FORGE};

std::string WithoutAdditions(const std::string& record) {
    pugi::xml_document document;
    document.load_buffer(record.data(), record.size(), pugi::parse_default, pugi::encoding_utf8);
    for (const std::string field : kLastFields) {
        // "ZarnItem/roll" selects all elements that come after `roll` in the same parent, in any
        // ZarnItem of the document. The selection is complete before the first removal.
        for (const pugi::xpath_node& ours :
             document.select_nodes(("//" + field + "/following-sibling::*").c_str())) {
            ours.parent().remove_child(ours.node());
        }
    }
    std::ostringstream text;
    document.save(text, "", pugi::format_raw | pugi::format_no_declaration);
    return text.str();
}

/// A record travels as a count of bytes and a gzip stream.
void CutRecords(Bytes& frame) {
    constexpr std::uint8_t kGzip[] = {0x1f, 0x8b, 8};
    Packet cut;
    auto rest = frame.cbegin();
    const auto nextStream = [&] {
        return std::search(rest, frame.cend(), std::begin(kGzip), std::end(kGzip));
    };
    for (auto stream = nextStream(); stream != frame.cend(); stream = nextStream()) {
        // The count stands in the four bytes just before the stream.
        const auto count = stream - sizeof(std::int32_t);
        const int size = Packet(Bytes(count, stream)).ReadInt();
        // Copies what lies before the count. The old count is left out, because the new stream has
        // a length of its own.
        cut.Write(ByteView(rest, count));
        WritePayload(cut,
                     Data::Compress(WithoutAdditions(Data::Decompress({stream, stream + size}))));
        rest = stream + size;
    }
    // The rest behind the last record, or the whole frame when it has none. Until here `frame`
    // must not change, as the iterators point into it.
    cut.Write(ByteView(rest, frame.cend()));
    frame = cut.ToArray();
}

}  // namespace

void LeaveOutAdditions(Bytes& frame, bool toServer) {
    // Has to come first: it shifts what follows a record, and the positions below are taken in the
    // new frame.
    CutRecords(frame);
    Packet message(frame);
    // Other kinds of message have no request id to go by, so only their records are cut.
    if (message.ReadInt() != static_cast<int>(Packet::ID::CUSTOM)) {
        return;
    }
    const RequestsID id{message.ReadInt()};
    // The bytes read so far, which are the two ints: the first field of the request starts at 8.
    const int start = message.Length() - message.UnreadLength();
    if (!toServer && std::ranges::count(kFreeFirstInts, id) > 0) {
        // Clears the int in place, so that the fields behind it stay where they are. `message` has
        // its own read position, which this does not move.
        std::fill_n(frame.begin() + start, sizeof(std::int32_t), 0);
    }
    for (const auto& known : kMessages) {
        if (known.toServer == toServer && known.id == id) {
            known.read(message);
            frame.resize(message.Length() - message.UnreadLength());
        }
    }
}

}  // namespace Orvessa::Testing
