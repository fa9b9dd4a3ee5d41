/*
 * Dresses the panel that ends a battle, in three parts that work on their own. ZARN_ResultScreen
 * writes outcome, loot and summary into the labels it is handed. ZARN_ResultSeal puts a picture
 * behind a victory's title or on the loot card, then moves it at each update by the unscaled
 * clock. ZARN_Result needs only its Boot: on a timer it looks through the scene's images, picks
 * those on result panels by name and gives them plates and stars.
 */
#include "screens/hero/battle/result_screen.hpp"

#include <algorithm>
#include <cmath>

#include <strings.h>

#include "core/easing.hpp"
#include "core/log.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "screens/hero/hero_art.hpp"
#include "services/language/i18n.hpp"
#include "session/slice_client.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

// ---- The words

namespace {

constexpr Color kWonInk{0.97f, 0.9f, 0.74f, 1.0f};
constexpr Color kLostInk{0.9f, 0.66f, 0.58f, 1.0f};
constexpr Color kLostTitleInk{0.86f, 0.55f, 0.46f, 1.0f};
constexpr Vec2 kSummarySize{840, 56};

// A missing label is passed over. Wrapping is off and overflow allowed, so words longer than the
// label run past its edge and stay on one line.
void Set(Handle<Label> label, std::string_view text) {
    if (label) {
        label->SetText(text);
        label->SetWrap(false);
        label->SetOverflow(TextOverflow::Overflow);
    }
}

void Show(Handle<Node> root, std::initializer_list<const char*> children, bool on) {
    for (const char* name : children) {
        if (const Handle<Node> child = root->Find(name)) {
            child->SetActive(on);
        }
    }
}

// The line takes the title's anchors and pivot, so that both positions are measured from the same
// point. It is then lowered by half the title's height and 34 more: a title 80 high puts it 74
// below.
void PlaceUnder(LayoutRect& line, const LayoutRect& title) {
    line.SetAnchors(title.AnchorMin(), title.AnchorMax());
    line.SetPivot(title.Pivot());
    line.SetSize({std::max(title.Width(), kSummarySize.x), kSummarySize.y});
    line.SetAnchoredPosition(title.AnchoredPosition() - Vec2(0, title.Height() / 2 + 34));
}

}  // namespace

std::string ZARN_ResultScreen::Signed(int value) {
    if (value < 0) {
        // The value is widened before it is negated, because the lowest int has no positive
        // counterpart in an int.
        return fmt::format("−{}", -std::int64_t{value});
    }
    return value == 0 ? "0" : fmt::format("+{}", value);
}

void ZARN_ResultScreen::Apply(const Stage::RaidResult& result) {
    const Handle<Node> panel = result.endPanel;
    // Nothing below can do without the panel: its children are searched, and the summary is made
    // on it.
    if (!panel) {
        return;
    }
    if (result.title) {
        result.title->SetText(result.victory ? "THẮNG TRẬN" : "THUA TRẬN");
        result.title->color = result.victory ? kWonInk : kLostTitleInk;
    }
    Set(result.gold, "Vàng: " + WrittenNumber(result.lootGold));
    Set(result.elixir, "Lương: " + WrittenNumber(result.lootElixir));
    Set(result.dark, "Hắc Lương: " + WrittenNumber(result.lootDark));
    // This is set both ways, so a panel that is used again gets the row back when there is
    // something to show.
    Show(panel, {"dark", "DarkIcon"}, result.lootDark > 0);
    Set(result.trophies, "Uy Danh " + Signed(result.trophyDelta));
    Show(panel, {"Trophies", "Trophiescon"}, result.type != Data::BattleType::quest);
    Set(panel->Find<Label>("YouGit"), "Chiến lợi phẩm:");
    ShowSummary(result);
    // The usage events are taken from this line.
    Log::Info(
        "[ZARN_RESULT] {} | sao {} | pha huy {}% | Vang {} Luong {} HacLuong {} | cup {} | loai {}",
        result.victory ? "THANG" : "THUA", result.stars, result.percentage, result.lootGold,
        result.lootElixir, result.lootDark, Signed(result.trophyDelta),
        static_cast<int>(result.type));
}

void ZARN_ResultScreen::ShowSummary(const Stage::RaidResult& result) {
    // One summary is remembered for all panels. It is made anew when there is none or when the
    // last one hangs on a different panel. Without a title it keeps its place near the middle.
    if (!summary || summary->GetNode()->Parent() != result.endPanel) {
        summary = Kit::Text(result.endPanel, "~ZARN_ResultSummary", "", 34, kWonInk,
                            TextAlign::Center, Centered({kSummarySize.x, 60}, {0, -10}));
        summary->SetOutline(0.25f);  // it may stand on the seal
        if (result.title) {
            PlaceUnder(*summary->GetRect(), *result.title->GetRect());
        }
    }
    summary->SetText(fmt::format("{}/3 {}   ·   Phá huỷ {}%", result.stars, ZARN_I18N::T("sao"),
                                 result.percentage));
    summary->color = result.victory ? kWonInk : kLostInk;
    summary->GetNode()->SetActive(true);
}

// ---- The seal

namespace {

/// Stamps a battle's result with the seal of the player's sect.
constexpr OnWhenOne StampsResults{"-zarnefkseal"};

// Apply finds an earlier seal by this name. The name holds "result", so ZARN_Result claims the
// image too, but it holds none of the plate words nor "star", so Style leaves the seal as it is.
constexpr const char* kNodeName = "~ZARN_ResultSeal";
constexpr float kFadeSeconds = 0.6f;
constexpr float kDegreesASecond = -6;
/// A seal of this size or more hangs a little below its title.
constexpr float kLargeSize = 400;

Ref<Sprite> SealFor(bool victory) {
    // OwnPath is empty without a state, so `earned` also guards the use of `state` on the next
    // line.
    const bool earned = victory && !ZARN_ResultSeal::OwnPath().empty();
    return earned ? HeroArt::Seal(ZARN_SliceClient::state->sectId) : nullptr;
}

void PlaceBehind(LayoutRect& seal, Handle<LayoutRect> title, float size) {
    seal.Place(Placement::At({0.5f, 0.62f}, Vec2(0.0f), Vec2(size)));
    if (title) {
        seal.SetAnchors(title->AnchorMin(), title->AnchorMax());
        // At the default size of 560 the centre hangs 40 below the title's position; under 400 it
        // sits right on it.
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
    // There is no sprite after a defeat, with seals off or without a sect. A seal left from an
    // earlier victory on the same panel must then be hidden.
    const Ref<Sprite> sprite = SealFor(victory);
    Handle<Node> seal = endPanel->Find(kNodeName);
    if (!sprite) {
        if (seal) {
            seal->SetActive(false);
        }
        return;
    }
    if (!seal) {
        seal = Kit::Raw(endPanel, kNodeName, sprite, {});
    }
    seal->Get<Image>()->sprite = sprite;
    // The first sibling is drawn first, which puts the seal behind the panel's words.
    seal->SetAsFirstSibling();
    seal->SetActive(true);
    PlaceBehind(*Kit::Rect(seal), title, look.size);
    Init(seal, look.alphaMul);
    ++Shown;
    Log::Info("[ZARN_RESULT] an mon phai sau THANG TRAN: {}", OwnPath());
}

// A null card gives no sprite, so nothing is stamped. Unlike Apply it always makes a new picture,
// which suits a card that is built afresh each time.
void ZARN_ResultSeal::Card(Handle<Node> card, bool victory) {
    if (const Ref<Sprite> sprite = card ? SealFor(victory) : nullptr) {
        Init(Kit::Pic(card, kNodeName, sprite, {730, 55, 1190, 515}));
        ++Shown;
        Log::Info("[ZARN_RESULT] an mon phai sau CHIEN LOI PHAM: {}", OwnPath());
    }
}

// Setting `t` to zero starts the fade again on a seal that is reused. Posing at once keeps its
// first frame from showing the picture at full size and strength.
void ZARN_ResultSeal::Init(Handle<Node> picture, float alphaMul) {
    ZARN_NoTheme::Mark(picture);
    const Handle<ZARN_ResultSeal> seal = picture->GetOrAdd<ZARN_ResultSeal>();
    seal->im = picture->Get<Image>();
    seal->t = 0;
    seal->am = alphaMul;
    seal->Pose();
}

void ZARN_ResultSeal::Update() {
    t += Time::UnscaledDelta();
    Pose();
}

// The scale grows from 0.6 to 1 as `eased` goes from 0 to 1, while a full turn takes 60 seconds.
// Once faded in, the alpha swings between 0.4 and 0.6 times `am`.
void ZARN_ResultSeal::Pose() {
    const float eased = Easing::OutCubic(t / kFadeSeconds);
    GetNode()->SetLocalScale(0.6f + 0.4f * eased);
    GetNode()->SetLocalRotation(Euler(0, 0, kDegreesASecond * t));
    im->color = kWhite.WithAlpha(eased * am * (0.5f + 0.1f * std::sin(2.2f * t)));
}

// ---- The look of plates and stars

namespace {

constexpr float kSweepSeconds = 0.35f;
// Counts the image's own name and those of three parents.
constexpr int kDepth = 4;
constexpr std::string_view kPlateWords[] = {"banner", "background", "bg", "ribbon", "bar"};
constexpr Color kPlate{0.1f, 0.083f, 0.094f, 0.96f};
constexpr float kLargestStar = 0.72f;

/// In any case. It is asked of every widget at every sweep, so it makes no copy of the name.
bool Holds(const std::string& name, std::string_view word) {
    const std::size_t length = word.size();
    const char* letters = word.data();
    for (const char* rest = name.c_str(); *rest != '\0'; ++rest) {
        // The comparison stops at the name's end, so a word longer than what is left cannot match
        // or read past it.
        if (strncasecmp(rest, letters, length) == 0) {
            return true;
        }
    }
    return false;
}

void StylePlate(Image& image) {
    // Without the art the image keeps its own sprite and is only tinted.
    if (const Ref<Sprite> plate = ZARN_Art::S("zarn_plate_dark")) {
        image.sprite = plate;
        image.type = ImageType::Sliced;
    }
    image.color = kPlate;
}

void StyleStar(Image& image) {
    const Handle<Node> node = image.GetNode();
    // A star at scale 1 shrinks to 0.62 and moves up by 26, while one at 0.72 or less keeps its
    // size and place. Claim lets each image through once, so the shrinking does not add up.
    if (node->LocalScale().x > kLargestStar) {
        node->SetLocalScale(node->LocalScale() * 0.62f);
        image.GetRect()->SetAnchoredPosition(image.GetRect()->AnchoredPosition() + Vec2(0, 26));
    }
    if (auto star = ZARN_Art::S(Holds(node->Name(), "empty") ? "zarn_star_off" : "zarn_star_on")) {
        image.sprite = star;
        image.color = kWhite;
    }
}

void Style(Image& image) {
    // Plate words come first, so an image named "StarBar" becomes a plate.
    const auto named = [&](std::string_view word) { return Holds(image.GetNode()->Name(), word); };
    if (std::ranges::any_of(kPlateWords, named)) {
        StylePlate(image);
    } else if (named("star")) {
        StyleStar(image);
    }
}

}  // namespace

void ZARN_Result::Boot() {
    if (!_i) {
        _i = CreatePersistent<ZARN_Result>("~ZARN_Result");
    }
}

bool ZARN_Result::Chain(Handle<Node> node, std::string_view word, int depth) {
    for (; node && depth > 0; node = node->Parent(), --depth) {
        if (Holds(node->Name(), word)) {
            return true;
        }
    }
    return false;
}

void ZARN_Result::Update() {
    timer += Time::Delta();
    if (timer >= kSweepSeconds) {
        timer = 0;
        Sweep();
    }
}

// The id is stored only after a name has matched. An image that is not on such a panel now can
// still be claimed in a later sweep, if it is moved or renamed.
bool ZARN_Result::Claim(const Component& widget) {
    const Handle<Node> node = widget.GetNode();
    return (Chain(node, "end", kDepth) || Chain(node, "result", kDepth)) &&
           done.insert(widget.Id()).second;
}

void ZARN_Result::Sweep() {
    // Inactive images are included, so a panel that waits hidden can be styled before it appears.
    for (const Handle<Image>& image : FindAll<Image>(Inactive::Include)) {
        if (Claim(*image)) {
            Style(*image);
        }
    }
}

}  // namespace Orvessa::Keepwright
