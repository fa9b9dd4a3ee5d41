/*
 * Puts the sect's seal on a won battle's panels and animates it there. Apply and Card both ask
 * SealFor for a sprite and draw nothing when it gives none. Otherwise they hand their picture to
 * Init, which attaches the component and restarts its clock. From then on Update advances the
 * clock and Pose derives scale, angle and alpha from it alone.
 */
#include "screens/hero/results/result_seal.hpp"

#include <cmath>

#include "core/easing.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "screens/hero/parts/hero_art.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Stamps a battle's result with the seal of the player's sect.
constexpr OnWhenOne StampsResults{"-zarnefkseal"};

constexpr const char* kNodeName = "~ZARN_ResultSeal";
constexpr float kFadeSeconds = 0.6f;
constexpr float kDegreesASecond = -6;
/// A seal of this size or more hangs a little below its title.
constexpr float kLargeSize = 400;

Ref<Sprite> SealFor(bool victory) {
    // A path that is not empty also proves that the state exists, so the next line can read the
    // sect from it without a check.
    const bool earned = victory && !ZARN_ResultSeal::OwnPath().empty();
    return earned ? HeroArt::Seal(ZARN_SliceClient::state->sectId) : nullptr;
}

void PlaceBehind(LayoutRect& seal, Handle<LayoutRect> title, float size) {
    seal.Place(Placement::At({0.5f, 0.62f}, Vec2(0.0f), Vec2(size)));
    if (title) {
        // The title's anchors and position replace those just placed, but the size stays. At the
        // default size of 560 the seal ends 40 units lower than the title.
        seal.SetAnchors(title->AnchorMin(), title->AnchorMax());
        seal.SetAnchoredPosition(title->AnchoredPosition() - Vec2(0, size >= kLargeSize ? 40 : 0));
    }
}

}  // namespace

std::string ZARN_ResultSeal::OwnPath() {
    const auto& state = ZARN_SliceClient::state;
    return state && StampsResults() ? HeroArt::SealPath(state->sectId) : "";
}

void ZARN_ResultSeal::Apply(Handle<Node> endPanel, Handle<LayoutRect> title, bool victory,
                            const Look& look) {
    if (!endPanel) {
        return;
    }
    const Ref<Sprite> sprite = SealFor(victory);
    Handle<Node> seal = endPanel->Find(kNodeName);
    if (!sprite) {
        if (seal) {
            seal->SetActive(false);
        }
        return;
    }
    // The node is found again by its name, so a panel that is shown twice reuses one seal and only
    // changes its sprite.
    if (!seal) {
        seal = Kit::Raw(endPanel, kNodeName, sprite, {});
    }
    seal->Get<Image>()->sprite = sprite;
    seal->SetAsFirstSibling();
    seal->SetActive(true);
    PlaceBehind(*Kit::Rect(seal), title, look.size);
    Init(seal, look.alphaMul);
    ++Shown;
    Log::Info("[ZARN_RESULT] an mon phai sau THANG TRAN: {}", OwnPath());
}

void ZARN_ResultSeal::Card(Handle<Node> card, bool victory) {
    if (const Ref<Sprite> sprite = card ? SealFor(victory) : nullptr) {
        Init(Kit::Pic(card, kNodeName, sprite, {730, 55, 1190, 515}));
        ++Shown;
        Log::Info("[ZARN_RESULT] an mon phai sau CHIEN LOI PHAM: {}", OwnPath());
    }
}

void ZARN_ResultSeal::Init(Handle<Node> picture, float alphaMul) {
    ZARN_NoTheme::Mark(picture);
    const Handle<ZARN_ResultSeal> seal = picture->GetOrAdd<ZARN_ResultSeal>();
    seal->im = picture->Get<Image>();
    seal->t = 0;
    seal->am = alphaMul;
    // Posed at once, so the picture starts small and clear instead of waiting for the first
    // Update.
    seal->Pose();
}

void ZARN_ResultSeal::Update() {
    // Unscaled time keeps the seal moving while the game is slowed or paused.
    t += Time::UnscaledDelta();
    Pose();
}

void ZARN_ResultSeal::Pose() {
    const float eased = Easing::OutCubic(t / kFadeSeconds);
    GetNode()->SetLocalScale(0.6f + 0.4f * eased);
    GetNode()->SetLocalRotation(Euler(0, 0, kDegreesASecond * t));
    // Once eased reaches 1, alpha swings between 0.4 and 0.6 of `am`, about every 2.9 seconds.
    im->color = kWhite.WithAlpha(eased * am * (0.5f + 0.1f * std::sin(2.2f * t)));
}

}  // namespace Orvessa::Keepwright
