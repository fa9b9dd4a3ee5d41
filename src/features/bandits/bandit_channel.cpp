/*
 * Packs raid requests for the server, unpacks its answers, and writes decoded answers to the log.
 * It keeps no state of its own: what `Read` returns is the caller's to store, and `LogAnswer` can
 * print it.
 */
#include "features/bandits/bandit_channel.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "session/send.hpp"

namespace Orvessa::Keepwright::BanditChannel {
namespace {

void LogResult(const ZarnBanditResult& result) {
    std::string item = "-";
    if (result.item) {
        item = fmt::format("{} ({}){}", result.item->name, result.item->rarityName,
                           result.itemPending ? " HANG CHO" : "");
    }
    Log::Info("[ZARN_BANDIT] ket qua: {} | ha {}/{} | nhan vat {}% | Bac +{} | do {}",
              result.message, result.killed, result.total, result.heroDamagePct, result.silver,
              item);
}

}  // namespace

void Send(BanditOperation operation, std::string_view uid, int tactic) {
    SendRequest(RequestsID::BANDIT, operation, uid, tactic);
}

Answer Read(Packet& packet) {
    // The fields must be read in this order. The operation comes first because it decides whether
    // a result and a report follow the status.
    const auto operation = static_cast<BanditOperation>(packet.ReadInt());
    Answer answer{.status = ReadRecord<ZarnBanditStatus>(packet)};
    if (operation == BanditOperation::Fight) {
        answer.result = ReadRecord<ZarnBanditResult>(packet);
        // A refusal has none.
        if (const int bytes = packet.ReadInt(); bytes > 0) {
            // The byte count comes before the compressed report; a count of 0 leaves `report`
            // empty while `result` is still set.
            answer.report =
                Data::Desrialize<Data::BattleReport>(Data::Decompress(packet.ReadBytes(bytes)));
        }
    }
    return answer;
}

void LogAnswer(const Answer& answer) {
    const ZarnBanditStatus& status = answer.status;
    Log::Info(
        "[ZARN_BANDIT] trang thai: co dot {} | {} ten, ben {} | luot {}/{} | lan toi {}s | {}",
        Format::Bool(status.active), status.bandits, status.side, status.usedToday, status.perDay,
        status.nextInSeconds, status.message);
    // The status gets its line for each operation, the result only after a fight.
    if (answer.result) {
        LogResult(*answer.result);
    }
}

}  // namespace Orvessa::Keepwright::BanditChannel
