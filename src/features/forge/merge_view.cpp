// The forge while it merges four stones into one of the next level.
#include "features/forge/forge_views.hpp"
#include "features/page_parts.hpp"
#include "services/language/i18n.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright::ForgeViews {
namespace {

using FullPage::INK;
using enum TextAlign;

constexpr Color kNextLevel{1, 0.85f, 0.4f, 1};
constexpr Color kRate{0.6f, 0.95f, 0.5f, 1};
constexpr Color kOutputEdge{0.9f, 0.7f, 0.25f, 1};

// Draws the four input boxes and the output box below them. The inputs share the one number
// `kMergeInput` and one picture, since a merge takes four stones of a single kind and level. It
// makes no difference which of the four a tile lands on.
void AddStones(Handle<Node> root, const ForgeStaging& forge) {
    const bool chosen = forge.mergeLv > 0;
    const auto iconOf = [&](int level) {
        return forge.mergeTay ? ForgeIcons::TayIcon(level) : ForgeIcons::StoneIcon(level);
    };
    // Each box stands for one stone of every merge. With `mergeTimes` at 3, the four inputs show
    // ×3 each, so 12 stones go in, and the output shows ×3 as well.
    const std::string times = fmt::format("×{}", forge.mergeTimes);
    for (int i = 0; i < kStonesPerMerge; ++i) {
        const Handle<Image> box = SlotBox(root, {.name = fmt::format("MI{}", i),
                                                 .index = kMergeInput,
                                                 .left = 720 + 140 * static_cast<float>(i),
                                                 .top = 300,
                                                 .side = 120,
                                                 .icon = iconOf(forge.mergeLv),
                                                 .label = chosen ? times : "+"});
        // Only empty boxes get a tap here. It reads the staging when tapped, and tells the player
        // to pick a stone or that there are none to pick.
        if (!chosen) {
            Kit::Clickable(box, [] {
                const ForgeStaging& staging = ZARN_Forge::staging;
                const bool hasAny = staging.HasStones() || staging.HasWashStones();
                Toast(hasAny ? "Hãy chạm một loại đá trong hành trang." : ForgeStaging::kNoStones);
            });
        }
    }
    Kit::Txt(root, "MArrow", "▼", 50, Kit::GOLD, Center, {940, 440, 1060, 510}, Kit::kBold);
    // The test on `chosen` matters for the picture: with nothing chosen, level 0 + 1 would show a
    // level 1 stone as the result of an empty forge.
    SlotBox(root, {.name = "MO",
                   .index = kMergeOutput,
                   .left = 925,
                   .top = 520,
                   .side = 150,
                   .icon = chosen ? iconOf(forge.mergeLv + 1) : nullptr,
                   .label = chosen ? times : "",
                   .edge = kOutputEdge});
}

// The count is read when the action runs, not when the button is built, so repeated runs add up.
// No limit is checked here: "−" at a count of 1 asks `SetMergeTimes` for 0.
Action AddToTimes(int more) {
    return [=] {
        ZARN_Forge::Change([=](ForgeStaging& to) { to.SetMergeTimes(to.mergeTimes + more); });
    };
}

void AddTimes(Handle<Node> root, const ForgeStaging& forge) {
    const int times = forge.mergeTimes;
    const int most = forge.MostMergeTimes();
    Kit::Button4(root, "MM", "−", 30, {1440, 500, 1530, 570}, Kit::kNormal, AddToTimes(-1))
        ->repeats = true;
    Kit::Txt(root, "MC", fmt::format("{} lần", times), 30, INK, Center, {1530, 508, 1770, 562},
             Kit::kBold);
    Kit::Button4(root, "MA", "+", 30, {1770, 500, 1860, 570}, Kit::kPrimary, AddToTimes(1))
        ->repeats = true;
    // This adds the maximum to the present count instead of setting it. From 2 with a maximum of 5
    // it asks for 7, so it relies on `SetMergeTimes` to limit the sum.
    Kit::Button4(root, "MX", fmt::format("TỐI ĐA ({})", most), 22, {1440, 590, 1860, 650},
                 Kit::kNormal, AddToTimes(most));
}

// Needs a chosen level of at least 1, because the rate tables start at level 1: level 3 reads
// entry 2. `mergeTay` picks both the wording and the table, and the two must agree.
void AddOdds(Handle<Node> root, const ForgeStaging& forge) {
    const int level = forge.mergeLv;
    const int owned = forge.OwnedToMerge();
    const bool tay = forge.mergeTay;
    const std::string_view unit = tay ? "bậc" : "cấp";
    const std::string_view title = tay ? "Bậc" : "Cấp";
    AddLine(root, "MT", fmt::format("{0} {1} → {0} {2}", title, level, level + 1), 34, kNextLevel,
            {1420, 130, 1880, 180})
        ->SetBold(true);
    // The "4 viên" is written out, here and in the help of `BuildMerge`, while the button below
    // compares with `kStonesPerMerge`. A change of that constant must reach both texts.
    AddLine(root, "MH",
            fmt::format("Đang có {} viên {} {}\nMỗi lần: 4 viên · {} Bạc", owned, unit, level,
                        WrittenNumber(forge.MergeFee())),
            21, INK, {1420, 190, 1880, 260});
    AddRate(root,
            {.name = "MRate",
             .percent = ForgeEntry(tay ? forge.st->tayMergeRate : forge.st->mergeRate, level - 1),
             .color = kRate,
             .top = 300,
             .meaning = "tỉ lệ mỗi lần ghép"});
    AddTimes(root, forge);
    AddMainButton(root, "GHÉP", 50, owned >= kStonesPerMerge, ZARN_Forge::Merge);
}

}  // namespace

// A `mergeLv` of 0 means that nothing is chosen. The help then takes the place of the odds, which
// also keeps `AddOdds` from looking up entry -1.
void BuildMerge(Handle<Node> root) {
    const ForgeStaging& forge = ZARN_Forge::staging;
    AddStones(root, forge);
    AddCard(root);
    if (forge.mergeLv == 0) {
        AddHelp(
            root,
            "Kéo 1 loại TINH THIẾT hoặc ĐÁ TẨY LUYỆN từ hành trang vào lò.\n4 viên cùng cấp → 1 "
            "viên cấp trên.\nThất bại mất 2 viên.");
    } else {
        AddOdds(root, forge);
    }
}

}  // namespace Orvessa::Keepwright::ForgeViews
