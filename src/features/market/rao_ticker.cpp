/*
 * Moves one line of text from right to left across a strip, in the same time whatever its length.
 * `Boot` has to come first, since `Show` does nothing without the instance; the first `Show` also
 * builds the canvas. After that `Update` works out from the start time, frame by frame, whether
 * the line is seen and where it stands, so a new line only has to replace the text and the start
 * time.
 */
#include "features/market/rao_ticker.hpp"

#include <algorithm>

#include "core/log.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "engine/text/rich_text.hpp"
#include "engine/ui/scroll_view.hpp"
#include "engine/ui/widget_effects.hpp"
#include "features/market/market.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
#include "stage/canvas_order.hpp"
#include "stage/room.hpp"
#include "stage/stage.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float dur = 13;  ///< seconds in which a line crosses the strip
constexpr Edges kStrip{520, 112, 1400, 150};
constexpr float kTopOverMarket = 1042;
constexpr Color kGround{0.06f, 0.04f, 0.02f, 0.72f};
constexpr Color kInk{1, 0.88f, 0.55f, 1};
constexpr Color kTagGround{0.32f, 0.08f, 0.05f, 1};
constexpr Color kTagInk{0.95f, 0.45f, 0.3f, 1};
constexpr Edges kTag{0, 0, 56, 38};
constexpr float kLineEnd = 60;  ///< where a line has passed, just before the tag

// An open room hides the strip in any case. `GivesWay` counts only for the home screen, so the
// market shows the strip regardless of it.
bool MayShow() {
    const bool homeIsFree = Stage::IsShowing(Stage::View::Home) && !Stage::IsHomeCovered();
    return !Stage::room.isOpen &&
           ((homeIsFree && !ZARN_RaoTicker::GivesWay) || ZARN_Market::IsOpen());
}

/// Over the market, messages show at its place.
bool HasToWait() {
    return ZARN_Market::IsOpen() && ToastLine::instance && ToastLine::instance->IsShowing();
}

}  // namespace

void ZARN_RaoTicker::Boot() {
    if (!I) {
        CreatePersistent<ZARN_RaoTicker>("~ZARN_RaoTicker");
    }
}

void ZARN_RaoTicker::OnCreated() {
    I = this;
    // The language can change before anything is built; `Write` then finds no label and does
    // nothing.
    ZARN_I18N::changed.Connect(this, &ZARN_RaoTicker::Write);
}

void ZARN_RaoTicker::Build() {
    cv = Kit::MakeCanvas("~ZARN_RaoTickerCanvas", CanvasOrder::kMarketTicker);
    cv->catchesPointer = false;
    cv->GetNode()->SetParent(GetNode());
    const Handle<Node> page = AddRect(cv, "Page", Centered(kReferenceSize));
    const Handle<Image> ground = Kit::Box(page, "Strip", "zarn_white", kStrip, kGround);
    ZARN_NoTheme::Mark(ground);
    ground->GetNode()->Add<RectClip>();
    ground->GetNode()->Add<ScrollView>();  // onto a longer line, which `Update` moves
    strip = ground->GetRect();
    txt = Kit::Txt(ground, "T", "", 22, kInk, TextAlign::Left, {0, 0, 2400, kStrip.Height()},
                   Kit::kBold);
    txt->SetWrap(false);
    txt->GetNode()->Add<Untranslated>();  // `Write` does it, around the names
    Kit::Box(ground, "TagBg", "zarn_white", kTag, kTagGround);
    Kit::Txt(ground, "Tag", "RAO", 16, kTagInk, TextAlign::Center, {0, 0, 52, 38}, Kit::kBold);
}

void ZARN_RaoTicker::Show(std::string_view text, bool featured) {
    if (!I || text.empty()) {
        return;
    }
    if (!I->cv) {
        I->Build();
    }
    last = text;
    ++shown;
    // `Write` reads both `last` and `featured_`, so they are set before it is called.
    I->featured_ = featured;
    I->Write();
    I->t0 = Time::Unscaled();
    Log::Info("[RAO] dong rao chung: {}", text);
}

void ZARN_RaoTicker::Write() {
    if (txt) {
        // The colour tag is put around the line after `Untagged`, so that it is not handled as
        // part of the ad's own text.
        const std::string line = Untagged(ZARN_I18N::T(last));
        txt->SetText(featured_ ? "<color=#FFB040>" + line + "</color>" : line);
    }
}

void ZARN_RaoTicker::Update() {
    if (!cv) {
        return;
    }
    const bool waits = HasToWait();
    // Moving the start along with the clock freezes the progress. A line begun at 100 has run 4 of
    // its 13 seconds at 104; after a wait of 3 seconds the start is 103, and at 107 it is still at
    // 4. While the strip is hidden for another reason the start stays put, and the line goes on
    // unseen.
    t0 += waits ? Time::UnscaledDelta() : 0;  // nothing of the line is lost
    const float progress = (Time::Unscaled() - t0) / dur;
    const bool runs = progress <= 1 && MayShow() && !waits;
    // Only the canvas is switched off. It is a child of this component's node, which stays active
    // and can switch it on again.
    cv->GetNode()->SetActive(runs);
    if (runs) {
        PlaceText(progress);
    }
}

void ZARN_RaoTicker::PlaceText(float progress) {
    strip->Place(ZARN_Market::IsOpen() ? kStrip.Moved(0, kTopOverMarket - kStrip.t) : kStrip);
    // Measured each frame, as a change of language can alter the width midway.
    const float width = txt->PreferredSize(kHorizontal);
    const float start = kStrip.Width() - kLineEnd;
    const float left = std::max(start - progress * (start + width), -width) + kLineEnd;
    txt->GetRect()->Place(Edges::Sized(left, 0, std::max(width, 1.0f), kStrip.Height()));
}

}  // namespace Orvessa::Keepwright
