/*
 * Answers the client's forge requests: it reads an order, carries it out through Enhance, Wash or
 * Merge, and replies with the whole state of the forge. The state comes from a hero loaded after
 * the order, so its counts and silver show what the order left. A look skips the work and gets the
 * same state. InstallForge reads the rules before it registers the handler.
 */
#include "data/forge_state.hpp"
#include "server/forge/forge.hpp"
#include "server/topics.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// One column of a table, as the client gets it.
template <class Row, class Field>
std::vector<int> Column(const std::vector<Row>& rows, Field Row::* field) {
    std::vector<int> column;
    for (const Row& row : rows) {
        column.push_back(row.*field);
    }
    return column;
}

// Levels that the hero has none of are left out, so a row's position does not tell its level; lv
// does.
std::vector<ZarnForgeRow> CountStones(const Hero& hero, std::string_view prefix, int topLevel) {
    std::vector<ZarnForgeRow> rows;
    for (int level = 1; level <= topLevel; ++level) {
        if (const int count = hero.CountOf(fmt::format("{}{}", prefix, level)); count > 0) {
            rows.push_back({.lv = level, .count = count});
        }
    }
    return rows;
}

ZarnForgeState ForgeFor(Realm& realm, AccountId player) {
    const ForgeRules& rules = ForgeRulesOf(realm);
    // Loads the hero afresh, so this must run after the order whose outcome it should show.
    const Hero hero = LoadHero(realm, player);
    ZarnForgeState state{.stones = CountStones(hero, kForgeStonePrefix, kTopStoneLevel),
                         .hoPhu = hero.CountOf(kCharmKey),
                         .silver = hero.silver,
                         .needPts = Column(rules.enhance, &EnhanceStep::points),
                         .maxRate = Column(rules.enhance, &EnhanceStep::rate),
                         .minStone = Column(rules.enhance, &EnhanceStep::stone),
                         .fee = Column(rules.enhance, &EnhanceStep::silver),
                         .plusPct = ItemTablesOf(realm).plusPct,
                         .mergeRate = Column(rules.merge, &MergeStep::rate),
                         .mergeFee = Column(rules.merge, &MergeStep::silver),
                         .tay = CountStones(hero, kWashStonePrefix, kTopWashTier),
                         .tayRate = Column(rules.wash, &WashStep::rate),
                         .tayGood = Column(rules.wash, &WashStep::good),
                         .tayFee = Column(rules.wash, &WashStep::silver),
                         .tayMergeRate = Column(rules.washMerge, &MergeStep::rate),
                         .tayMergeFee = Column(rules.washMerge, &MergeStep::silver)};
    for (const Rarity& rarity : ItemTablesOf(realm).rarities) {
        state.rarityCap.push_back(fmt::format("{}:{}", rarity.id, HighestPlus(rarity.id)));
    }
    for (const OwnedItem& item : hero.items) {
        if (item.luck > 0) {
            // Gives the capped luck that Enhance reckons with, not the stored number, so the
            // client sees the bonus that really counts.
            state.luck.push_back({.id = item.id, .luck = LuckInNextStep(rules, item)});
        }
    }
    return state;
}

struct ForgeOrder {
    int operation = 0;
    std::int64_t item = 0;  ///< of a merge: how many times
    std::string text;
    int argument = 0;
};

/// Nothing for a look.
std::optional<ForgeResult> Act(Realm& realm, AccountId player, const ForgeOrder& order) {
    // Merges carry their number of times in the item field. It is clamped before the cast so that
    // a huge value cannot wrap around; a negative one becomes 0, which Merge refuses.
    const int times = static_cast<int>(std::clamp<std::int64_t>(order.item, 0, 1000));
    // The number comes straight from the client. One that matches no case falls out of the switch
    // to the refusal below.
    switch (static_cast<ForgeOperation>(order.operation)) {
        case ForgeOperation::State:
            return std::nullopt;
        case ForgeOperation::Enhance:
            return Enhance(realm, player, order.item, order.text, order.argument == 1);
        case ForgeOperation::Merge:
            return Merge(realm, player, StoneKind::Forge, order.argument, times);
        // For a wash the text holds the index of the line. Unreadable text becomes -1, which Wash
        // turns down as out of range.
        case ForgeOperation::Wash:
            return Wash(realm, player, order.item, Parse::Int(order.text).value_or(-1),
                        order.argument);
        case ForgeOperation::MergeWash:
            return Merge(realm, player, StoneKind::Wash, order.argument, times);
    }
    return ForgeResult{Refused("Yêu cầu không hợp lệ.")};
}

void AnswerForge(Request& request) {
    LimitTexts(request.packet);
    // Braces evaluate their values from left to right, so the order of these fields is the order
    // of reading from the packet. Moving one breaks the format.
    const ForgeOrder order{.operation = request.packet.ReadInt(),
                           .item = request.packet.ReadLong(),
                           .text = request.packet.ReadString(),
                           .argument = request.packet.ReadInt()};
    const std::optional<ForgeResult> result = Act(request.realm, request.account, order);
    ZarnForgeState state = ForgeFor(request.realm, request.account);
    Report(result, state);
    state.op = order.operation;
    // A look has no result, so these fields keep their defaults. After a merge, itemId holds the
    // number of times that the client asked for.
    if (result) {
        state.success = result->success;
        state.itemId = order.item;
        state.plusBefore = result->plusBefore;
        state.plusAfter = result->plusAfter;
    }
    request.Answer(order.operation, state);
}

}  // namespace

void InstallForge(Realm& realm) {
    ForgeRulesOf(realm);  // a damaged table stops the start
    realm.router.On(RequestsID::FORGE, Telling(AnswerForge));
}

}  // namespace Orvessa::Keepwright::Server
