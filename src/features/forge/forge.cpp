/*
 * Runs the forge's page between the player, the server and `staging`, which holds both the choice
 * and the server's last answer. A player's change edits `staging` and calls `Build`, which
 * discards the page and makes a new one from it. The main buttons check the choice and pass it to
 * `Send`, which takes the lock so that a second press does nothing. The answer replaces
 * `staging.st` and leaves a flash or a toast. Changes that arrive by themselves go through
 * `Refresh`, which waits for the pointer to be released.
 */
#include "features/forge/forge.hpp"

#include "engine/input/input.hpp"
#include "features/forge/forge_views.hpp"
#include "features/page_parts.hpp"
#include "screens/hooks.hpp"
#include "session/slice_client.hpp"
#include "stage/canvas_order.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kFlashSeconds = 5;

std::string_view Outcome(const ZarnForgeState& answer) {
    // Refusal is tested first, since `success` has a meaning only for an order that was accepted.
    if (!answer.ok) {
        return "TU CHOI";
    }
    return answer.success ? "THANH CONG" : "THAT BAI";
}

}  // namespace

void ZARN_Forge::Install() {
    channel.Listen(OnAnswer);
    HeroHooks::forge.Fill(
        [] { return HeroHooks::Feature{.icon = ForgeIcons::LoIcon(), .open = [] { Open(0); }}; });
    HeroHooks::openForge.Fill(Open);
    ZARN_SliceClient::StateChanged.Connect([] {
        staging.owned = ZARN_SliceClient::state;
        // The forge's answer carries its own count of silver, which would otherwise lag behind the
        // hero's.
        if (staging.st && staging.owned) {
            staging.st->silver = staging.owned->silver;
        }
        // While an order is waiting, the redraw is left to the step that `Build` starts for the
        // end of the lock.
        if (!lock.IsOn()) {
            Refresh();
        }
    });
    SessionEvents::accountChanged.Connect([] {
        Close();
        staging = {};
        flash.reset();
    });
}

void ZARN_Forge::Open(std::int64_t itemId) {
    Reset(itemId);
    Build();
}

void ZARN_Forge::OpenTay(std::int64_t itemId) {
    Reset(itemId);
    staging.tayMode = true;
    Build();
}

void ZARN_Forge::Reset(std::int64_t itemId) {
    // The last answer is moved into the new staging before the old one is overwritten, so the page
    // has something to show until the next answer. The rest of the choice starts afresh.
    staging = {.st = std::move(staging.st), .owned = ZARN_SliceClient::state, .sel = itemId};
    page = 0;
    // Sent through the channel directly, so that opening the forge works even while the lock is
    // on.
    channel.Send(ForgeOperation::State, std::int64_t{0}, "", 0);
}

void ZARN_Forge::Close() {
    FullPage::Discard(cv);
}

void ZARN_Forge::Put(std::int64_t itemId, int slot) {
    if (const ZarnItem* item = staging.Find(itemId)) {
        ShowChoice(staging.Put(*item, slot));
    }
}

void ZARN_Forge::ExplainStones() {
    Toast(staging.Selected() ? staging.HowToAddStones() : "Bỏ trang bị vào lò trước.");
}

void ZARN_Forge::PutCharm() {
    ShowChoice(staging.PutCharm());
}

void ZARN_Forge::AddStone(int slot) {
    ShowChoice(staging.AddStone(slot));
}

// An empty `refusal` means that the choice was accepted.
void ZARN_Forge::ShowChoice(const std::string& refusal) {
    if (!refusal.empty()) {
        Toast(refusal);
        return;
    }
    Build();
}

void ZARN_Forge::Change(const std::function<void(ForgeStaging&)>& change) {
    change(staging);
    Build();
}

void ZARN_Forge::ToggleMerge() {
    // The flash lies over the work area and would cover the mode that is being opened.
    flash.reset();
    Change(&ForgeStaging::ToggleMerge);
}

void ZARN_Forge::ToggleTay() {
    flash.reset();
    Change(&ForgeStaging::ToggleTay);
}

void ZARN_Forge::Enhance() {
    if (staging.Pts() < 1) {
        Toast(staging.HowToAddStones());
        return;
    }
    Send(ForgeOperation::Enhance, staging.sel, staging.StonesText(), staging.useHoPhu ? 1 : 0);
}

void ZARN_Forge::Merge() {
    if (staging.OwnedToMerge() < kStonesPerMerge) {
        Toast(fmt::format("Cần 4 viên {} {}.", staging.mergeTay ? "bậc" : "cấp", staging.mergeLv));
        return;
    }
    // A merge concerns no single item, so the count travels in the item's field: three merges of
    // level 5 go out as 3, "" and 5.
    Send(staging.mergeTay ? ForgeOperation::MergeWash : ForgeOperation::Merge, staging.mergeTimes,
         "", staging.mergeLv);
}

void ZARN_Forge::Wash() {
    if (staging.tayLine < 0) {
        Toast("Hãy chọn 1 dòng để tẩy.");
        return;
    }
    if (staging.HaveTay(staging.tayTier) < 1) {
        Toast(fmt::format("Đã hết Đá Tẩy Luyện bậc {}.", staging.tayTier));
        return;
    }
    // The chosen line travels as text in the field that holds the stones when enhancing.
    Send(ForgeOperation::Wash, staging.sel, std::to_string(staging.tayLine), staging.tayTier);
}

void ZARN_Forge::Send(ForgeOperation operation, std::int64_t item, std::string_view stones,
                      int arg) {
    if (lock.Take()) {
        channel.Send(operation, item, stones, arg);
        // Shows the page as locked, and starts the wait for the end of the lock.
        Build();
    }
}

void ZARN_Forge::OnAnswer(int operation, ZarnForgeState answer) {
    staging.st = std::move(answer);
    if (staging.st->hasResult) {
        Log::Info("[ZARN_FORGE] op {} -> {} | {}", operation, Outcome(*staging.st),
                  staging.st->message);
        // Must come before `Refresh`, so that the new page already has the flash.
        ShowOutcome();
    }
    Refresh();
}

/// A refusal leaves the choice as it is, so that the player can mend it. Whoever has closed the
/// forge since he pressed reads the outcome wherever he is.
void ZARN_Forge::ShowOutcome() {
    const ZarnForgeState& answer = *staging.st;
    if (!answer.ok || !IsOpen()) {
        Toast(answer.message);
        return;
    }
    flash = {.message = answer.message,
             .win = answer.success,
             .until = Time::Unscaled() + kFlashSeconds};
    // An accepted attempt ends the choice of stones and charm, whether it succeeded or failed; the
    // item stays selected.
    staging.ClearStones();
    staging.useHoPhu = false;
}

int ZARN_Forge::PagesOfBag() {
    // Rounds up, with one page at least: 0 and 24 tiles give 1 page, 25 give 2.
    return std::max(1, (Count(staging.Bag()) + kTilesOfPage - 1) / kTilesOfPage);
}

void ZARN_Forge::Refresh() {
    if (IsOpen()) {
        cv->Run([]() -> Steps {
            // Rebuilding replaces the nodes, and would take away the tile or button under a
            // pressed pointer.
            co_await Until([] { return !ghost && !Input::IsPointerDown(); });
            Build();
        });
    }
}

void ZARN_Forge::Build() {
    Close();
    staging.Settle();
    // The bag may have shrunk: with 30 tiles left there are 2 pages, so page 2 becomes page 1, the
    // last one counted from 0.
    page = Clamp(page, 0, PagesOfBag() - 1);
    cv = Kit::MakePage("~ZARN_Forge", CanvasOrder::kFeature, Close);
    ForgeViews::BuildScreen(cv->GetNode());
    if (lock.IsOn()) {
        // The lock runs out by time and tells nobody, so the page has to watch for it.
        cv->Run([]() -> Steps {
            co_await Until([] { return !lock.IsOn(); });
            Refresh();
        });
    }
    if (flash) {
        cv->Run([]() -> Steps {
            // Another action may clear the flash during the wait, so it is tested before its time
            // is read.
            co_await Until([] { return !flash || Time::Unscaled() >= flash->until; });
            flash.reset();
            Refresh();
        });
    }
}

}  // namespace Orvessa::Keepwright
