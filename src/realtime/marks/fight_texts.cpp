/*
 * Turns room events into short texts over the entity that was struck. `Happened` finds the victim
 * and handles hits and dodges itself, while statuses go to `StPop`, which looks them up in a table
 * and logs them. The texts are handed to `MpPops`, whose pointer is used untested, so that layer
 * must be in the list of `InstallRealtime`.
 */
#include "realtime/marks/fight_texts.hpp"

#include "realtime/marks/pops.hpp"
#include "realtime/mp_lab.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color ST_CC{1.0f, 0.85f, 0.25f};
constexpr Color ST_ICE{0.55f, 0.85f, 1.0f};
constexpr Color ST_TOX{0.55f, 1.0f, 0.35f};
constexpr Color ST_FIRE{1.0f, 0.55f, 0.2f};
constexpr Color ST_GOOD{0.45f, 1.0f, 0.6f};
constexpr Color ST_GOLD{1.0f, 0.9f, 0.45f};
constexpr Color ST_DARK{0.8f, 0.55f, 1.0f};

struct StatusText {
    int kind = 0;
    std::string_view text;
    Color color = kWhite;
    bool hasAmount = false;  ///< how much, after the text
};
// A new status needs just a row here. Where `hasAmount` is set, the event's `b` follows the text
// directly: a heal of 30 reads "+30", which is why the sign is part of the text.
constexpr StatusText kStatusTexts[] = {
    {MpCodes::ST_SLOW, "CHẬM", ST_ICE},        {MpCodes::ST_ROOT, "TRÓI", ST_CC},
    {MpCodes::ST_STUN, "CHOÁNG", ST_CC},       {MpCodes::ST_FREEZE, "ĐÓNG BĂNG", ST_ICE},
    {MpCodes::ST_PARA, "TÊ LIỆT", ST_DARK},    {MpCodes::ST_PULL, "BỊ KÉO", ST_CC},
    {MpCodes::ST_KNOCK, "ĐẨY LÙI", ST_CC},     {MpCodes::ST_POISON, "TRÚNG ĐỘC", ST_TOX},
    {MpCodes::ST_BURN, "BỎNG", ST_FIRE},       {MpCodes::ST_REFLECT, "PHẢN ĐÒN -", ST_GOLD, true},
    {MpCodes::ST_HEAL, "+", ST_GOOD, true},    {MpCodes::ST_SHIELD, "HỘ THỂ", ST_GOLD},
    {MpCodes::ST_IMMORTAL, "BẤT TỬ", ST_GOLD}, {MpCodes::ST_CURSE, "NGUYỀN", ST_DARK},
    {MpCodes::ST_WEAK, "SUY YẾU", ST_DARK},
};

constexpr Color kDodged{0.6f, 1.0f, 0.8f};
constexpr Color kTeamHurt{1.0f, 0.45f, 0.4f};
constexpr Color kFoeHurt{1.0f, 0.92f, 0.55f};

}  // namespace

void MpFightTexts::Happened(const RoomEvent& event, int /*serverMs*/) {
    const Ent* victim = lab.entities.Find(event.target);
    // The target may be unknown to this client; then there is no place for a text, and a status is
    // not logged either.
    if (victim == nullptr) {
        return;
    }
    // A hit with an amount of 0 shows nothing. One of 25 shows "-25", in red on the player's own
    // team and in yellow on others.
    if (event.kind == MpCodes::EV_HIT && event.a > 0) {
        const bool isTeam = victim->team == lab.link.myTeam;
        lab.Find<MpPops>()->Pop(*victim, fmt::format("-{}", event.a),
                                isTeam ? kTeamHurt : kFoeHurt);
    } else if (event.kind == MpCodes::EV_DODGE) {
        lab.Find<MpPops>()->Pop(*victim, "NÉ", kDodged);
    } else if (event.kind == MpCodes::EV_ST) {
        StPop(event, *victim);
    }
}

void MpFightTexts::StPop(const RoomEvent& event, const Ent& victim) const {
    const auto* status = std::ranges::find(kStatusTexts, event.a, &StatusText::kind);
    // A kind without a row gets no text, but is still logged below.
    if (status != std::end(kStatusTexts)) {
        const std::string amount = status->hasAmount ? std::to_string(event.b) : "";
        lab.Find<MpPops>()->Pop(victim, std::string(status->text) + amount, status->color);
    }
    lab.log.L(fmt::format("ST,{},{},{},{},{}", F(lab.SrvNow()), event.source, event.target, event.a,
                          event.b));
}

}  // namespace Orvessa::Keepwright
