/*
 * Searches the scene at intervals for images on result panels and gives them the game's own plates
 * and stars. Update counts up to the interval and calls Sweep, which passes each image through
 * Claim and styles those it accepts. Claim looks at the names of the node and its nearest parents,
 * while Style goes by the image's own name. The set `done` is what keeps a star from being moved
 * twice.
 */
#include "screens/hero/results/result_sweeper.hpp"

#include <algorithm>

#include <strings.h>

#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kSweepSeconds = 0.35f;
constexpr int kDepth = 4;
constexpr std::string_view kPlateWords[] = {"banner", "background", "bg", "ribbon", "bar"};
constexpr Color kPlate{0.1f, 0.083f, 0.094f, 0.96f};
constexpr float kLargestStar = 0.72f;

/// In any case. It is asked of every widget at every sweep, so it makes no copy of the name.
bool Holds(const std::string& name, std::string_view word) {
    const std::size_t length = word.size();
    const char* letters = word.data();
    // Each position is tried as a start. Near the end the comparison stops at the terminator, so
    // it does not read past the name.
    for (const char* rest = name.c_str(); *rest != '\0'; ++rest) {
        if (strncasecmp(rest, letters, length) == 0) {
            return true;
        }
    }
    return false;
}

void StylePlate(Image& image) {
    if (const Ref<Sprite> plate = ZARN_Art::S("zarn_plate_dark")) {
        image.sprite = plate;
        image.type = ImageType::Sliced;
    }
    // The tint applies even when the plate sprite is missing; the image then keeps its own shape.
    image.color = kPlate;
}

void StyleStar(Image& image) {
    const Handle<Node> node = image.GetNode();
    // A star at scale 1 shrinks to 0.62 and moves by 26, while one at 0.7 keeps its size and
    // place.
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
    const auto named = [&](std::string_view word) { return Holds(image.GetNode()->Name(), word); };
    // Plate words are tried first, so a name with both "star" and "bar" gets a plate.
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

bool ZARN_Result::Claim(const Component& widget) {
    const Handle<Node> node = widget.GetNode();
    // The names are tested before the insert, so an image outside a result panel is not recorded
    // and can still be claimed after it moves into one.
    return (Chain(node, "end", kDepth) || Chain(node, "result", kDepth)) &&
           done.insert(widget.Id()).second;
}

void ZARN_Result::Sweep() {
    for (const Handle<Image>& image : FindAll<Image>(Inactive::Include)) {
        if (Claim(*image)) {
            Style(*image);
        }
    }
}

}  // namespace Orvessa::Keepwright
