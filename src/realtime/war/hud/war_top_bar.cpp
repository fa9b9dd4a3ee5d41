/*
 * Writes the line at the top of a war's screen: the purse, how many halls stand on both sides, and
 * how much of each side is destroyed. During a war RefreshHud builds the label when it is missing,
 * forces the automatic attack on and hides the battlefield's own widgets. WriteTop then gathers a
 * Standing from KvScoreOf and Purse, compares it with the last one shown, and lets KvTopText word
 * it when something has changed.
 */
#include "realtime/war/hud/war_top_bar.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/control/auto_attack.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/hud/war_widgets.hpp"
#include "realtime/war/war.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
#include "services/language/wording.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Green while the own side has lost less, red while it has lost more.
std::string_view ColourOf(int own, int enemy) {
    if (own == enemy) {
        return "#FFFFFF";
    }
    return own < enemy ? "#8CFF8C" : "#FF8C8C";
}

std::string PurseText(const WarPurse& purse) {
    return Worded("Vàng {}   Bạc {}   Lương {}", WrittenNumber(purse.gold),
                  WrittenNumber(purse.silver), WrittenNumber(purse.elixir));
}

/// The widgets of a battlefield's HUD for which a war has no use.
constexpr std::string_view KV_HIDE[] = {"joy",   "atk",    "sk",     "sk0",       "sk1",    "sk2",
                                        "sk3",   "score",  "obj",    "dash",      "pot",    "mana",
                                        "scr",   "auto",   "ql",     "shop",      "kda",    "hallA",
                                        "hallB", "hallAt", "hallBt", "mouseHint", "topbar", "tgt"};

std::optional<WarPurse> Purse(int warGold) {
    const Handle<Player> player = Player::instanse;
    if (!player) {
        return std::nullopt;
    }
    const auto& state = ZARN_SliceClient::state;
    // A negative warGold falls back on the player's own gold, while 0 is shown as it is. Without a
    // client state the silver reads 0.
    return WarPurse{.gold = warGold >= 0 ? warGold : player->gold,
                    .silver = state ? state->silver : 0,
                    .elixir = player->elixir};
}

/// Percent of a side's halls.
int DestroyedHalls(const BfMatch& match, int team) {
    float halls = 0.0f;
    float destroyed = 0.0f;
    for (const auto& [id, structure] : match.bfB) {
        if (structure.kind == BfCodes::BB_HALL && structure.team == team) {
            halls += 1.0f;
            // A standing hall counts by its lost health. One dead hall and one at half health give
            // 1.5 of 2, so 75 percent.
            destroyed += structure.dead ? 1.0f : 1.0f - std::clamp(structure.Health(), 0.0f, 1.0f);
        }
    }
    return RoundToInt(destroyed / std::max(halls, 1.0f) * 100.0f);
}

}  // namespace

WarScore KvScoreOf(const BfMatch& match, int team) {
    // A side's points are what it has destroyed of the other.
    const bool isFirst = team == 0;
    // In a score, destroyed is what a side has lost, so it takes the points of the other. For team
    // 0 with bfS0 at 40 and bfS1 at 15, own gets 15 and enemy 40.
    WarScore score{.own = {.destroyed = isFirst ? match.state.bfS1 : match.state.bfS0},
                   .enemy = {.destroyed = isFirst ? match.state.bfS0 : match.state.bfS1}};
    for (const auto& [id, structure] : match.bfB) {
        if (structure.kind == BfCodes::BB_HALL) {
            WarScore::Side& side = structure.team == team ? score.own : score.enemy;
            ++side.halls;
            side.standing += structure.dead ? 0 : 1;
        }
    }
    if (!OrderLock::ServerNamesOrders()) {  // its points may be something else
        // Worked out from the halls instead; 1 - team relies on the sides being 0 and 1.
        score.own.destroyed = DestroyedHalls(match, team);
        score.enemy.destroyed = DestroyedHalls(match, 1 - team);
    }
    return score;
}

std::string KvTopText(const WarScore& score, const std::optional<WarPurse>& purse) {
    const int own = score.own.destroyed;
    const int enemy = score.enemy.destroyed;
    // The last part puts the enemy's losses first: with 20 lost and 35 destroyed it reads 35, then
    // 20, in green. No purse leaves neither text nor gap.
    return fmt::format(
        "{}<color=#7FD0FF>{}</color>   ·   <color=#FF8A70>{}</color>      <color={}>{}</color>",
        purse ? PurseText(*purse) + "      " : "",
        Worded("Phe ta {}/{} làng", score.own.standing, score.own.halls),
        Worded("Phe địch {}/{} làng", score.enemy.standing, score.enemy.halls),
        ColourOf(own, enemy), Worded("Phá địch {}% · Bị phá {}%", enemy, own));
}

void MpWarTopBar::RefreshHud() {
    if (!lab.Find<MpWar>()->kv) {
        return;
    }
    if (!kvTop) {
        Build();
    }
    // Set at each refresh, so switching it off elsewhere does not last.
    lab.Find<MpAutoAttack>()->bfAuto = true;  // the general fights by himself
    HideBattlefieldHud();
    WriteTop();
}

void MpWarTopBar::Build() {
    const Handle<LayoutRect> safe = lab.Find<MpHud>()->safe;
    kvTop = AddLine(safe, {.name = "kvTop",
                           .anchor = Anchor::kTop,
                           .min = {-760, -60},
                           .max = {760, -12},
                           .size = 26,
                           .color = {1, 0.95f, 0.85f},
                           .outline = 0.22f});
    kvTop->SetAutoSize(18, 26);
    kvTop->GetNode()->Add<Untranslated>();  // it is worded in the language on show
    AddTextStrip(kvTop);
    // A new label is empty, so the memory of what was shown is dropped; otherwise an unchanged
    // standing would leave it blank.
    shown_.reset();
}

void MpWarTopBar::HideBattlefieldHud() const {
    const MpHud& hud = *lab.Find<MpHud>();
    // Repeated at each refresh, as widgets may be shown again or built later. Direct children of
    // the two parts are searched, not deeper ones.
    for (const Handle<LayoutRect>& part : {hud.safe, hud.controls}) {
        for (const Handle<Node>& widget : part->GetNode()->Children()) {
            if (widget->ActiveSelf() && std::ranges::count(KV_HIDE, widget->Name()) > 0) {
                widget->SetActive(false);
            }
        }
    }
    hud.controls->GetNode()->SetAsLastSibling();  // over the tags of buildings and squads
}

void MpWarTopBar::WriteTop() {
    const BfMatch& match = lab.Find<MpBattlefield>()->match;
    const std::string_view whyAway =
        lab.link.joined ? "" : lab.Find<MpHud>()->WhyAway("ĐANG VÀO TRẬN…");
    // Holds everything that the text depends on. The language is part of it, as switching it
    // changes the words while the numbers stay.
    const Standing standing{.score = KvScoreOf(match, lab.link.myTeam),
                            .purse = Purse(lab.Find<MpWar>()->squads.kvGold),
                            .whyAway = whyAway,
                            .inEnglish = ZARN_I18N::EN()};
    if (shown_ != standing) {
        shown_ = standing;
        kvTop->SetText(whyAway.empty() ? KvTopText(standing.score, standing.purse)
                                       : ZARN_I18N::T(whyAway));
    }
}

}  // namespace Orvessa::Keepwright
