/*
 * Reads the answers of the hero extension and keeps what they bring in the static members of
 * ZARN_SliceClient, called Held here. The state answer is the central one: it settles the order
 * locks, replaces the held state and only then raises its signals, so listeners find everything up
 * to date. A stronghold answer prepares and opens a battle, and a result answer stores its
 * outcome. Acknowledgements go out through the signal in battle.hpp.
 */
#include <algorithm>

#include "core/format.hpp"
#include "core/strings.hpp"
#include "data/building_limits.hpp"
#include "engine/text/rich_text.hpp"
#include "net/wire/hero.hpp"
#include "net/wire/hero_codes.hpp"
#include "session/answers/battle.hpp"
#include "session/answers/readers.hpp"
#include "session/hooks.hpp"
#include "session/player.hpp"
#include "session/revenge.hpp"
#include "session/router.hpp"
#include "session/slice_client.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright::Answers {
namespace {

using Held = ZARN_SliceClient;

constexpr std::string_view kCancelMessages[] = {CancelWords::DONE, CancelWords::IMPOSSIBLE,
                                                CancelWords::UNCONFIRMED, CancelWords::NO_WORK};
// Bounds the loop in ReadAcknowledgements whatever count the packet names: 200 is cut to 64, and a
// negative count gives no pass.
constexpr int kMaxAcknowledgements = 64;

void AnnounceCancellation(const std::string& message) {
    // Only texts that begin with one of the cancel phrases are shown here. Any other message is
    // just kept in lastMessage by ReadState.
    if (Strings::StartsWithAny(message, kCancelMessages)) {
        Toast(message);
        Player::RushSync();
    }
}

void AdoptWallCap(int wallCap) {
    // A rise is announced only against a known earlier cap: 5 to 6 gives a toast, 0 to 5 does not.
    // A fall from 6 to 5 is adopted silently, and a cap below 1 is ignored.
    if (Held::lastWallCap >= 1 && wallCap > Held::lastWallCap) {
        Toast(fmt::format("GIỚI HẠN TƯỜNG TĂNG  {} → {}", Held::lastWallCap, wallCap));
    }
    if (wallCap >= 1) {
        Held::lastWallCap = wallCap;
        Data::zarnWallCapFromServer = wallCap;
    }
}

void ReadState(Packet& packet) {
    // Each answer makes a new constant object, so code that still holds the previous state does
    // not see it change.
    const auto state = std::make_shared<const ZarnState>(ReadRecord<ZarnState>(packet));
    const auto request = static_cast<RequestsID>(state->answers);
    // The locks hear of the answer before the signals below are raised, so a listener that sends
    // the next order meets their new condition.
    OrderLock::NoteState(state->answers != 0);
    Held::lock.Answered({request});
    Held::lock.OutcomeArrived();
    Held::troopOrders.Answered(request);
    Held::state = state;
    ++Held::stateVersion;
    Held::lastMessage = state->message;

    AnnounceCancellation(state->message);
    AdoptWallCap(state->wallCap);
    Log::Info("[ZARN] state: mon phai {} cap {} | Cong {} Mau {} | hinh {} | do {} | msg {}",
              state->sectId, state->sectLevel,
              Format::Number(state->hero ? state->hero->damage : 0.0f),
              state->hero ? state->hero->health : 0, state->heroVisual, state->items.size(),
              state->message);
    Held::StateArrived.Raise(*state);
    Held::StateChanged.Raise();
    if (Held::syncAfterState && Player::instanse) {
        // Cleared before the sync, so one wish leads to one sync. Without a player the flag stays
        // set and a later state serves it.
        Held::syncAfterState = false;
        Player::RushSync();
    }
}

void ReadStronghold(Packet& packet) {
    // Comes before the packet is read, so a refusal or a read error cannot leave this request
    // waiting.
    Held::lock.Answered({RequestsID::PVEOPEN});
    const auto answer = ReadLayout<StrongholdAnswer>(packet);
    if (!answer.stronghold) {
        Toast(answer.refusal.empty() ? "Chưa mở được cứ điểm này." : answer.refusal);
        return;
    }
    const Data::OpponentData& stronghold = *answer.stronghold;
    const Data::Unit& hero = *answer.hero;
    // The rules must be in force before the hook below opens the battle.
    AdoptBattleRules(stronghold.zarnElemProfile, "pve");

    Held::battleHero = hero;
    Held::lastResult.reset();
    // The id is the negated stage number. Its low 32 bits are negated as unsigned, which cannot
    // overflow: -7 becomes 4294967289, and the negation of that is 7.
    Held::battleStage = static_cast<int>(-static_cast<std::uint32_t>(stronghold.id));
    // The battle screen reads it while it opens.
    Held::inPve = true;
    if (!SessionHooks::openStronghold(stronghold)) {
        // Nothing was opened, so the flag set in advance is withdrawn.
        Held::inPve = false;
    }
    Log::Info("[ZARN] mo cu diem {} | {} cong trinh | Chuong Mon HP {} Cong {}", Held::battleStage,
              stronghold.buildings ? stronghold.buildings->size() : 0, hero.health,
              Format::Number(hero.damage));
}

void ReadResult(Packet& packet) {
    const auto result = ReadRecord<ZarnBattleResult>(packet);
    // Stored before the signal, so lastResult is already the new one for its listeners. The list
    // of drops below serves only the log.
    Held::lastResult = result;

    std::vector<std::string> drops;
    for (const ZarnItem& item : result.items) {
        drops.push_back(item.key);
    }
    Log::Info(
        "[ZARN] ket qua cu diem {} thang={} do={} ST Chuong Mon={} (Cong {}, {} don, {} Trong "
        "Tram)",
        result.stage, Format::Bool(result.victory), drops.empty() ? "-" : Strings::Join(drops, ","),
        result.heroDamage, result.heroAttack, result.heroHits, result.heroSkillHits);
    Held::ResultReceived.Raise(result);
}

void ReadAcknowledgements(Packet& packet) {
    const int count = std::min(packet.ReadInt(), kMaxAcknowledgements);
    for (int i = 0; i < count; ++i) {
        // The braces fix the order of the five reads, so the members must stay in wire order.
        commandAcknowledged.Raise({.sequence = packet.ReadInt(),
                                   .slot = packet.ReadInt(),
                                   .reason = packet.ReadInt(),
                                   .cooldownMilliseconds = packet.ReadInt(),
                                   .serverFrame = packet.ReadInt()});
    }
}

void ReadRevenge(Packet& packet) {
    Revenge::lock.Answered();
    const bool isFound = packet.ReadInt() == 1;
    const std::string text = packet.ReadString();
    // The shield is asked about only when a target was found; an empty text adds no trailing space
    // to the toast.
    const std::string atStake = isFound ? Player::instanse->ShieldAtStake() : "";
    Toast(Untagged(text) + (atStake.empty() ? "" : " " + atStake));
    Log::Info("[REVENGE] {}", text);
}

/// Losing one of these answers is an error; losing any other is only a warning.
void OnVital(RequestsID id, void (*read)(Packet&)) {
    AnswerRouter::On(id, [=](Packet& packet) {
        // An exception ends here. The rest of the reader is skipped, but whatever it stored before
        // stays in place.
        try {
            read(packet);
        } catch (const std::exception& error) {
            Log::Error("[ZARN] packet {}: {}", static_cast<int>(id), error.what());
        }
    });
}

}  // namespace

void RouteHeroAnswers() {
    using enum RequestsID;
    using AnswerRouter::On;
    OnVital(STATE, ReadState);
    OnVital(PVEOPEN, ReadStronghold);
    OnVital(PVERESULT, ReadResult);
    On(CMDACK, ReadAcknowledgements);
    On(REVENGE, ReadRevenge);
    // These ids still get a reader, one that leaves the packet unread.
    for (const RequestsID id : {EQUIP, UNEQUIP, SECTUP}) {
        On(id, [](Packet&) {});  // the state tells all
    }
}

}  // namespace Orvessa::Keepwright::Answers
