/*
 * Turns armies into the figures and texts of their cards, and taps on those cards into a
 * selection. `KvCardOf` gathers an army's squads into a `WarCard`, from which `KvCardText` writes
 * the rich text; `KvArmyLine` counts with the same helper, but over all squads. `WarCardTaps`
 * changes the `sel` flags in the shared `WarArmies` and returns what the player is told.
 */
#include "realtime/war/command/army_cards.hpp"

#include <algorithm>

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "services/language/wording.hpp"

namespace Orvessa::Keepwright {
namespace {

void CountSquad(std::vector<WarCard::Kind>& kinds, const WarOwnSquad& squad) {
    // A kind not yet listed is inserted at the end, which keeps the order of the overview, and
    // `found` then points to the new entry.
    auto found = std::ranges::find(kinds, squad.kind, &WarCard::Kind::kind);
    if (found == kinds.end()) {
        found = kinds.insert(found, {.kind = squad.kind});
    }
    found->men += squad.men;
    found->level = std::max<int>(found->level, squad.state.level);
}

/// In Vietnamese. A kind that nobody knows has the name of the nearest.
std::string_view NameOf(int kind) {
    return KV_UNITS[Clamp(kind, 0, static_cast<int>(KV_UNITS.size()) - 1)].name;
}

/// "1 Catapult", but "2 Catapults".
std::string MenText(int men, int kind) {
    // For a single man, number and name are translated together as one phrase; otherwise only the
    // name is.
    return men == 1 ? ZARN_I18N::T(fmt::format("1 {}", NameOf(kind)))
                    : fmt::format("{} {}", men, KvNameOf(kind));
}

// Names the first two kinds, a line each, and only counts the rest: four kinds give two lines and
// a "+2". Level 0 is not shown.
std::string KindsText(const std::vector<WarCard::Kind>& kinds) {
    constexpr std::size_t kNamed = 2;
    std::string text;
    for (std::size_t i = 0; i < std::min(kinds.size(), kNamed); ++i) {
        const auto& [kind, men, level] = kinds[i];
        const std::string suffix = level > 0 ? " " + Worded("c{}", level) : "";
        text += fmt::format("{}{}{}", i > 0 ? "\n" : "", MenText(men, kind), suffix);
    }
    if (kinds.size() > kNamed) {
        text += "\n" + Worded("+{} loại", kinds.size() - kNamed);
    }
    return text;
}

}  // namespace

std::string KvNameOf(int kind) {
    return ZARN_I18N::T(NameOf(kind));
}

// The first of equals wins. A card without squads gives kind 0.
int WarCard::MainKind() const {
    const auto most = std::ranges::max_element(kinds, {}, &Kind::men);
    return most != kinds.end() ? most->kind : 0;
}

WarCard KvCardOf(const KvArmy& army, const WarSquads& squads) {
    WarCard card;
    int health = 0;  // percent, summed over all men
    for (const WarOwnSquad& squad : squads.kvSqMine) {
        if (!Includes(army.sids, squad.sid)) {
            continue;
        }
        CountSquad(card.kinds, squad);
        card.men += squad.men;
        // Weighted by men: 30 men at 100 and 10 at 60 sum to 3600, which is 0.9 of the full 4000.
        // Without men, the card keeps its health of 1.
        health += squad.men * squad.state.hp;
        card.fights |= (squad.state.state & WarSquadState::kFights) != 0;
        card.isHit |= (squad.state.state & WarSquadState::kIsHit) != 0;
    }
    if (card.men > 0) {
        card.health = Clamp01(static_cast<float>(health) / (static_cast<float>(card.men) * 100));
    }
    return card;
}

std::string KvCardText(const KvArmy& army, const WarCard& card) {
    const std::string title =
        army.role == WarRole::Reserve ? ZARN_I18N::T("DỰ BỊ") : Worded("ĐẠO {}", army.no);
    return fmt::format("{}  <color=#FFFFFF>{}</color>\n<size=15><color=#E8DCC0>{}</color></size>",
                       title, card.men, KindsText(card.kinds));
}

std::string KvArmyLine(const WarSquads& squads) {
    std::vector<WarCard::Kind> kinds;
    for (const WarOwnSquad& squad : squads.kvSqMine) {
        CountSquad(kinds, squad);
    }
    std::string line = Worded("QUÂN {}  ·  {} đội", squads.TroopsText(),
                              fmt::format("{}/{}", squads.kvSqMine.size(), squads.kvSqMax)) +
                       "   ";
    for (const WarCard::Kind& kind : kinds) {
        // A kind whose squads have no men left is passed over, though its squads still count in
        // the number above.
        if (kind.men > 0) {
            const std::string text = ZARN_I18N::EN()
                                         ? MenText(kind.men, kind.kind)
                                         : fmt::format("{} {}", KvNameOf(kind.kind), kind.men);
            line += fmt::format("  <color=#FFD660>{}</color>", text);
        }
    }
    return line;
}

WarCardTaps::Tapped WarCardTaps::Tap(int id, float now) {
    const KvArmy* army = armies_.Find(id);
    if (army == nullptr) {
        return {};
    }
    // Must be worked out before the two lines below overwrite the last tap. Each tap restarts the
    // time, so a third quick one looks at the army again.
    const bool isSecond = tapped_ == id && now - kvCardTapT_ < kDoubleTap;
    tapped_ = id;
    kvCardTapT_ = now;

    // When the army was already the only one selected, the first of two quick taps clears the
    // selection and the second selects it again below.
    if (!isSecond && army->sel && armies_.KvSelCount() == 1) {
        return {.told = None()};
    }
    armies_.SelectOnly(id);
    return {.told = Worded("Chọn {} — chạm đất để đi · chạm đúp thẻ = xem đạo", KvArmyName(*army)),
            .looks = isSecond};
}

std::string WarCardTaps::Hold(int id) {
    KvArmy* army = armies_.Find(id);
    if (army == nullptr) {
        return {};
    }
    army->sel = !army->sel;
    // Flag and count are read after the change, so the text tells the new state.
    return Worded(army->sel ? "Thêm {} — đang chọn {} đạo" : "Bỏ {} — đang chọn {} đạo",
                  KvArmyName(*army), armies_.KvSelCount());
}

std::string WarCardTaps::All() {
    // Without armies, 0 equals 0 and this too ends in `None`.
    if (armies_.KvSelCount() == std::ssize(armies_.kvArmies)) {
        return None();
    }
    armies_.SelectAll(true);
    return ZARN_I18N::T("Đã chọn TẤT CẢ — chạm đất để tiến");
}

std::string WarCardTaps::None() {
    armies_.SelectAll(false);
    return ZARN_I18N::T("Bỏ chọn");
}

}  // namespace Orvessa::Keepwright
