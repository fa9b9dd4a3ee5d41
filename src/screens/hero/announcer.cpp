/*
 * Compares each new hero state with the one before and tells the player what has changed. Tell
 * first looks for a higher level or more experience, then for a new skill, and last handles the
 * message that came with the state. The remembered level, experience and skills are updated on the
 * way, so states have to be passed in the order they arrive. Messages may begin with a code, which
 * decides how they are shown and is cut off before the text is displayed.
 */
#include "screens/hero/announcer.hpp"

#include <algorithm>
#include <utility>

#include "core/log.hpp"
#include "core/unicode.hpp"
#include "engine/text/rich_text.hpp"
#include "net/wire/hero_codes.hpp"
#include "net/wire/request_ids.hpp"
#include "screens/hero/daily.hpp"
#include "screens/hero/sect/skill_slots.hpp"
#include "services/language/i18n.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kLevelUp{1.0f, 0.82f, 0.40f, 1.0f};
constexpr Color kExperience{1.0f, 0.90f, 0.60f, 1.0f};
constexpr Color kLearned{1.0f, 0.86f, 0.50f, 1.0f};
constexpr Color kBag{0.85f, 0.92f, 1.0f, 1.0f};

constexpr std::string_view kBagCodes[] = {HeroCodes::SELL_OK, HeroCodes::QSELL_OK,
                                          HeroCodes::DISCARD_OK, HeroCodes::USE_OK};

/// What follows the code and its one separator.
std::string_view After(std::string_view code, std::string_view message) {
    // The limit covers a message that is the code alone: a code of 7 letters would start at 8,
    // beyond the end, where substr throws. It becomes 7 and the result is empty. The result points
    // into message and must not outlive it.
    return message.substr(std::min(code.size() + 1, message.size()));
}

std::string WhatToDoWith(std::string_view skill, const ZarnState& state) {
    // Without a loadout the skill counts as not in a slot, so the hint about placing it is added.
    const bool isInSlot = state.loadout && !SkillSlots::WhereIs(*state.loadout, skill).empty();
    return std::string(state.voDuongLevel > 0 ? "Xem ở Võ Đường › Môn Phái"
                                              : "Xem ở TRANG BỊ › VÕ CÔNG") +
           (isInSlot ? "" : " · gắn vào Ô VÕ CÔNG");
}

/// The player has been sent home from the raid that he began, and shall not miss why.
bool RefusesRaid(const ZarnState& state) {
    // The state names the request that it answers, and just these two belong to a raid.
    const auto request = static_cast<RequestsID>(state.answers);
    return request == RequestsID::BATTLESTART || request == RequestsID::BATTLEFRAME;
}

/// A plain sentence follows the news that the same state has brought: the line shows one at a time.
void TellResult(const ZarnState& state, const std::string& news) {
    // Taken and emptied before any return, so a quest line does not turn up later beside news it
    // does not belong to.
    const std::string quest = std::exchange(ZARN_Daily::told, "");
    const std::string& message = state.message;
    if (message.empty() && !news.empty() && !quest.empty()) {
        return Toast(news + "\n" + Untagged(quest));
    }
    const auto begins = [&](std::string_view code) { return message.starts_with(code); };
    if (message.empty() || message == HeroCodes::SHOP_OPEN || message == HeroCodes::SHOP_CLOSED) {
        return;
    }
    if (message == HeroCodes::SECTUP_OK) {
        Announce(fmt::format("MÔN PHÁI THĂNG CẤP {}!", state.sectLevel), kLevelUp);
    } else if (message == HeroCodes::SKILLUP_OK) {
        Announce("VÕ CÔNG LÊN CẤP!", kLevelUp);
    } else if (begins(HeroCodes::LEARN_OK)) {
        // The codes of success are tested before RefusesRaid, so they keep their own form even in
        // an answer to a raid request. What is left of such an answer goes into a message box
        // instead of a passing toast.
        Announce(Unicode::ToUpper(After(HeroCodes::LEARN_OK, message)), kLearned);
    } else if (RefusesRaid(state)) {
        MessageBox::Notice(Untagged(message));
    } else if (begins(HeroCodes::BUY_OK)) {
        Toast(After(HeroCodes::BUY_OK, message));
    } else if (std::ranges::any_of(kBagCodes, begins)) {
        Announce(Human(message), kBag);
    } else {
        // News was already announced, but this sentence would take its place on the line, so it is
        // repeated above the sentence.
        const std::string sentence = Untagged(begins("INV_") ? Human(message) : message);
        Toast(news.empty() ? sentence : news + "\n" + sentence);
    }
}

}  // namespace

std::string Human(std::string_view message) {
    constexpr std::size_t kShortestCode = 3;
    // A message without a space is taken whole as the first word. "ABC_DE some text" gives "some
    // text", "ABC_DE" alone gives an empty string, and "Hello there" has no underscore and stays
    // as it is.
    const std::string_view word = message.substr(0, message.find(' '));
    const bool isCode = word.size() >= kShortestCode && word.find('_') != word.npos &&
                        std::ranges::all_of(word, [](char letter) {
                            // Only plain capitals and underscores pass, so a first word with a
                            // digit, a small letter or an accented letter is not cut off.
                            return letter == '_' || (letter >= 'A' && letter <= 'Z');
                        });
    return std::string(isCode ? After(word, message) : message);
}

void Announcer::Tell(const ZarnState& state) {
    // Both calls run in any case because each also updates what is remembered. The skill comes
    // second and wins over progress when both have news.
    const std::string progress = TellProgress(state);
    const std::string learned = TellNewSkill(state);
    TellResult(state, learned.empty() ? progress : learned);
}

std::string Announcer::TellProgress(const ZarnState& state) {
    std::string news;
    // A remembered level below 1 means there is nothing to compare with, so the first state does
    // not count as a rise.
    if (lastHeroLv >= 1 && state.heroLevel > lastHeroLv) {
        news = fmt::format("NHÂN VẬT LÊN CẤP {}!", state.heroLevel);
        Announce(news, kLevelUp);
    } else if (state.heroLevel == lastHeroLv && state.heroXp > lastHeroXp) {
        // Experience is compared only within one level: going from 120 to 150 tells a gain of 30.
        const int gain = state.heroXp - lastHeroXp;
        Log::Info("[HERO] KN +{}", gain);
        news = fmt::format("Kinh nghiệm nhân vật +{}  ({} / {})", WrittenNumber(gain),
                           WrittenNumber(state.heroXp), WrittenNumber(state.heroXpNeed));
        Announce(news, kExperience);
    }
    lastHeroLv = state.heroLevel;
    lastHeroXp = state.heroXp;
    return news;
}

std::string Announcer::TellNewSkill(const ZarnState& state) {
    std::string news;
    // The first state only fills the memory, or all the skills already learned would be announced
    // as new. With LEARN_OK the skill is left to TellResult, which announces it from the message.
    bool told = !lastLearned || state.message.starts_with(HeroCodes::LEARN_OK);
    std::set<std::string> known = lastLearned.value_or(std::set<std::string>());
    for (const ZarnSkillState& skill : state.skills) {
        if (!skill.learned || !skill.def) {
            continue;
        }
        // The insertion stands first so that it also happens when nothing more is to be told. If
        // two skills are new, the first is announced and both are remembered.
        if (known.insert(skill.def->id).second && !told) {
            told = true;
            news = fmt::format("LĨNH HỘI VÕ CÔNG MỚI: {}\n{}", Unicode::ToUpper(skill.def->name),
                               WhatToDoWith(skill.def->id, state));
            Announce(news, kLearned);
        }
    }
    // The set grows from the former one, so a skill that is missing from one state and returns
    // later is not announced again.
    lastLearned = std::move(known);
    return news;
}

}  // namespace Orvessa::Keepwright
