/*
 * Switches the game from Vietnamese to English and back, and checks that the texts follow both
 * ways. LangToggle takes a snapshot of the translator's texts in each of the three states, with a
 * pause after each switch so that the texts can change. Translated reduces the first snapshot to
 * what really changed in English, and JudgeReturn looks up just those elements in the last one.
 * The snapshots are keyed by component, so an element is compared with itself and not with another
 * of the same wording.
 */
#include <algorithm>
#include <map>
#include <ranges>

#include "autopilot/scenarios/client/phases.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "engine/text/text_element.hpp"
#include "services/translation/i18n.hpp"
#include "services/translation/i18n_runner.hpp"

namespace Orvessa::Keepwright {
namespace {

using Snapshot = std::map<Handle<Component>, std::string>;

/// Every text that the translator looks after, shown or not.
Snapshot LtSnap() {
    Snapshot texts;
    for (const Handle<Component>& element : ZARN_I18NRunner::AllTexts(/*withHidden=*/true)) {
        // Elements that the translator skips would never change and are left out. The cast is to a
        // reference, so a component that is not a TextElement would throw here and not be missed
        // silently.
        if (!ZARN_I18NRunner::Skip(element)) {
            texts[element] = dynamic_cast<const TextElement&>(*element).Text();
        }
    }
    return texts;
}

/// The Vietnamese texts of `before` that read differently in `after`.
Snapshot Translated(Snapshot before, const Snapshot& after) {
    std::erase_if(before, [&](const auto& entry) {
        const auto later = after.find(entry.first);
        return !ZARN_I18N::HasVi(entry.second) || later == after.end() ||
               later->second == entry.second;
    });
    return before;
}

// Sorts each translated element by what it reads now. If "Đóng" became "Close", then "Đóng" again
// is restored, "Close" is stuck, and a third text is put down to the game. Only stuck texts fail
// the check.
void JudgeReturn(Autopilot& run, const Snapshot& translated, const Snapshot& english,
                 const Snapshot& back) {
    constexpr int kSamples = 15;
    int restored = 0;
    int changedByGame = 0;
    std::vector<std::string> stuck;
    for (const auto& [element, original] : translated) {
        const auto now = back.find(element);
        // An element that has since been destroyed is in none of the three counts, so they can add
        // up to less than the number translated.
        if (now == back.end()) {
            continue;
        }
        if (now->second == original) {
            // `at` finds its entry because Translated kept only elements that are present in the
            // English snapshot.
            ++restored;
        } else if (now->second != english.at(element)) {
            ++changedByGame;  // such as a countdown
        } else {
            stuck.push_back(fmt::format("'{}' -> '{}'", original, now->second));
        }
    }
    run.L("VI LAI: tra ve {} | KET tieng Anh {} | game tu doi {}", restored, stuck.size(),
          changedByGame);
    // At most 15 samples are logged, while the verdict gives the full number. Line breaks become
    // blanks to keep each sample on one line.
    for (const std::string& sample : std::views::take(stuck, kSamples)) {
        run.L("  KET {}", Strings::Replace(sample, "\n", " "));
    }
    if (stuck.empty()) {
        run.L("PASS doi Viet -> Anh -> Viet khong ket chu");
    } else {
        run.Fail("FAIL con {} o ket tieng Anh", stuck.size());
    }
}

}  // namespace

Steps LangToggle(Autopilot& run) {
    constexpr int kLeastTranslated = 10;
    co_await run.Require([] { return Autopilot::Home() && Autopilot::S(); }, 60, "vao thanh");
    // The first snapshot must be Vietnamese, as Translated looks for Vietnamese texts in it;
    // starting in English would leave it little to find.
    if (ZARN_I18N::EN()) {
        ZARN_I18N::Set("vi");
    }
    co_await Seconds(4);
    co_await run.Shot("lt_01_VI");
    const Snapshot vietnamese = LtSnap();
    run.L("VI ban dau: {} o chu, {} o co dau tieng Viet", vietnamese.size(),
          std::ranges::count_if(vietnamese, ZARN_I18N::HasVi, &Snapshot::value_type::second));

    ZARN_I18N::Set("en");
    co_await Seconds(3);
    co_await run.Shot("lt_02_EN");
    const Snapshot english = LtSnap();
    const Snapshot translated = Translated(vietnamese, english);
    run.L("EN: {} o chu tieng Viet da doi sang tieng Anh", translated.size());
    // Guards the check that follows: if hardly anything was translated, nothing could get stuck,
    // and a clean return would prove nothing. Nine texts fail, ten are enough.
    if (Count(translated) < kLeastTranslated) {
        run.Fail("FAIL lop dich khong chay (EN doi {} o)", translated.size());
    }

    ZARN_I18N::Set("vi");
    co_await Seconds(3);
    co_await run.Shot("lt_03_VI_LAI");
    JudgeReturn(run, translated, english, LtSnap());
}

}  // namespace Orvessa::Keepwright
