/*
 * Shows the numbers and words that rise over a fight, on texts that are pooled and used again.
 * Both `Num` and `Spawn` go through `Acquire`, which takes an idle text or makes one, resets its
 * look and adds it to `live`. A number is placed anew from its age in each `Update`, along with
 * its target if it follows one, while a label drifts at a fixed velocity. At the end of its life
 * `Release` disables the node and pools or destroys it, and `OnDisabled` takes it out of `live`.
 */
#include "effects/numbers/float_text.hpp"

#include "core/random.hpp"
#include "engine/scene/time.hpp"
#include "sprites/beauty_raw.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

using Kind = FloatKinds::Kind;

constexpr int kSortingOrder = 30000;
constexpr std::size_t kMostIdle = 96;
// `Num` divides the font size by this and `Place` multiplies the node's scale by it, so the two
// cancel: 2.9 becomes about 6.9, shown at 0.42.
constexpr float kNumberScale = 0.42f;
constexpr FloatMotion kLabelMotion{.life = 1.1f, .fade = 0.5f};
constexpr float kRepeatSeconds = 0.9f;
constexpr float kCrowdSeconds = 0.35f;
/// Takes an element's number from its own point back to that of the main number.
constexpr Vec3 kToMainNumber{-0.55f, 0.4f, 0};

std::vector<Handle<ZARN_FloatText>> live;
std::vector<Handle<ZARN_FloatText>> pool;

struct Ink {
    Color color;
    float size = 0;
};

Color DotColor(int dotKind) {
    constexpr int kBurning = 2;
    constexpr int kWind = 3;
    if (dotKind == kBurning) {
        return FloatKinds::C_BURN;
    }
    return dotKind == kWind ? FloatKinds::C_WIND : FloatKinds::C_POISON;
}

Ink InkOf(const FloatNumber& number) {
    using Kinds = FloatKinds;
    switch (number.kind) {
        case Kind::Small:
            return {Kinds::C_NORMAL, Kinds::E_SMALL};
        case Kind::Skill:
            return {Kinds::C_SKILL, number.rel * Kinds::E_SKILL};
        case Kind::Heal:
            return {Kinds::C_HEAL, number.rel * Kinds::E_HEAL};
        case Kind::Element:
            // Here `rel` is already a font size: 3.15 from a skill hit gives 2.205 with the
            // advantage and 1.89 without.
            return {Kinds::ElemColor(number.element, number.advantage),
                    number.rel * (number.advantage ? Kinds::ELEM_ADV : Kinds::ELEM_DIS)};
        case Kind::Crit:
            return {kWhite, Kinds::E_CRIT};  // its gradient colours it
        case Kind::Dot:
            return {DotColor(number.dotKind), Kinds::E_DOT};
        case Kind::Reflect:
            return {Kinds::C_REFLECT, Kinds::E_REFLECT};
        default:
            return {Kinds::C_NORMAL, number.rel * Kinds::E_NORMAL};
    }
}

Vec2 StartOffset(Kind kind, Vec3 at, Handle<Node> follow) {
    switch (kind) {
        case Kind::Heal:
            return {-0.45f, 0.1f};
        case Kind::Reflect:
            return {0.45f, 0.1f};
        case Kind::Element:
            return FloatSlots::LastMainSlot(at, follow) + Vec2(0.52f, -0.2f);
        default:
            // Taking a slot uses it up and makes it the last main slot, so this must run just once
            // for a number.
            return FloatSlots::SLOT[FloatSlots::NextSlot(FloatSlots::KeyOf(at, follow))];
    }
}

bool IsNumeric(std::string_view text) {
    // Empty text counts as numeric, and so does "-5", so neither is dropped as a repeat.
    return text.empty() || text.find_first_of("0123456789+-") == 0;
}

/// To the right and left in turn, and ever higher.
Vec3 StackOffset(int crowd, float height) {
    // Crowds of 0, 1, 2, 3 and 4 give columns 0, 1, -1, 2 and -2, as the halving rounds down.
    const int column = (crowd + 1) / 2 * (crowd % 2 == 1 ? 1 : -1);
    return Vec3(1.6f * column, 1.1f * crowd, 0) * height;
}

}  // namespace

Color FloatKinds::ElemColor(int element, bool advantage) {
    constexpr Color kGrey{0.7f, 0.7f, 0.72f};
    const Color color = C_ELEM[Clamp(element, 0, Count(C_ELEM) - 1)];
    return advantage ? color : Lerp(color, kGrey, 0.4f);
}

const FloatMotion& FloatKinds::MotionOf(Kind kind) {
    static constexpr std::array<FloatMotion, kKindCount> kByKind{
        M_NORMAL, M_NORMAL, M_HEAVY, M_HEAL, M_ELEMENT, M_CRIT, M_DOT, M_REFLECT, M_SMALL};
    const int index = static_cast<int>(kind);
    return InRange(index, kByKind) ? kByKind[index] : M_NORMAL;
}

Handle<ZARN_FloatText> ZARN_FloatText::Num(const FloatNumber& number) {
    const Ink ink = InkOf(number);
    // Moved before anything else uses it, because a target without a node is known by the cell of
    // this point, which has to match the main number's.
    const Vec3 at = number.kind == Kind::Element ? number.at + kToMainNumber : number.at;
    const Handle<ZARN_FloatText> text = Acquire(
        {.at = at, .text = number.text, .color = ink.color, .size = ink.size / kNumberScale});
    text->profiled_ = true;
    text->kind_ = number.kind;
    text->m_ = MotionOf(number.kind);
    text->follow_ = number.follow;
    text->offset_ = number.follow ? at - number.follow->Position() : Vec3(0);
    text->v_ = Vec3(StartOffset(number.kind, at, number.follow), 0);
    text->v_.x += Random::Shared().Range(-text->m_.jitter, text->m_.jitter);
    if (number.kind == Kind::Heal) {
        text->StepAside();
    }
    text->Style();
    text->Place();
    ++KindCount.at(static_cast<std::size_t>(number.kind));
    return text;
}

Handle<ZARN_FloatText> ZARN_FloatText::Spawn(const FloatLabel& label) {
    if (ZARN_BeautyRaw::On() && !ZARN_BeautyRaw::Numbers()) {
        return {};
    }
    const float height = std::max(label.size * label.scale * 0.16f, 0.12f);
    // Has to come before `Acquire`, which puts the new label in `live` at age 0, where it would be
    // taken for a repeat of itself.
    const std::optional<int> crowd = Crowding(label, height);
    if (!crowd) {
        ++Deduped;
        return {};
    }
    Stacked += *crowd > 0 ? 1 : 0;
    const Handle<ZARN_FloatText> text = Acquire(label);
    // Only the node moves. `origin_` stays at the point asked for, so the next label there still
    // counts this one as crowding it.
    text->GetNode()->SetPosition(label.at + StackOffset(*crowd, height));
    const float largest = std::max(label.size, 14.0f);
    text->t_->SetAutoSize(std::max(largest / 2, 9.0f), largest);
    text->v_ = {Random::Shared().Range(-0.2f, 0.2f), 1.1f, 0};
    return text;
}

void ZARN_FloatText::Prewarm(int count) {
    std::vector<Handle<ZARN_FloatText>> texts;
    // All are taken before any goes back, or each turn would get the same text again.
    for (int i = 0; i < count; ++i) {
        texts.push_back(Acquire({.text = "0"}));
    }
    for (const Handle<ZARN_FloatText>& text : texts) {
        text->Release();
    }
}

void ZARN_FloatText::ReleaseAll() {
    // Goes through a copy, since `OnDisabled` erases from `live` as each text is put away.
    for (const Handle<ZARN_FloatText>& text : std::vector(live)) {
        text->Release();
    }
}

std::optional<int> ZARN_FloatText::Crowding(const FloatLabel& label, float height) {
    int crowd = 0;
    for (const Handle<ZARN_FloatText>& other : live) {
        if (other->profiled_) {
            continue;
        }
        // Measured in text heights: at a height of 0.2, a repeat is looked for within 1.8 units
        // each way, and a crowding label within 0.8 across and 1.2 up or down.
        const Vec3 gap = glm::abs(other->origin_ - label.at) / height;
        const bool isRecent = other->age_ < kRepeatSeconds && gap.x < 9 && gap.y < 9;
        if (isRecent && !IsNumeric(label.text) && other->given_ == label.text) {
            return std::nullopt;
        }
        crowd += other->age_ < kCrowdSeconds && gap.x < 4 && gap.y < 6 ? 1 : 0;
    }
    return crowd;
}

Handle<ZARN_FloatText> ZARN_FloatText::TakeIdle() {
    while (!pool.empty()) {
        const Handle<ZARN_FloatText> idle = pool.back();
        pool.pop_back();
        if (idle) {
            ++Reused;
            idle->GetNode()->SetActive(true);
            return idle;
        }
    }
    ++Created;
    const Handle<Node> node = Node::Create("~ZARN_Float");
    const Handle<ZARN_FloatText> made = node->Add<ZARN_FloatText>();
    made->t_ = node->Add<WorldText>();
    made->t_->SetFont(Kit::Font());
    made->t_->sortingOrder = kSortingOrder;
    made->t_->boxSize = {20, 3};
    return made;
}

// Undoes what the last use may have left on the text. `v_` is not reset, so the caller has to set
// it, and `offset_` matters only once `follow_` is set.
Handle<ZARN_FloatText> ZARN_FloatText::Acquire(const FloatLabel& look) {
    const Handle<ZARN_FloatText> text = TakeIdle();
    text->GetNode()->SetLocalPose(look.at, Quat(), Vec3(look.scale));
    WorldText& label = *text->t_;
    label.SetFormat(
        {.size = look.size, .align = TextAlign::Center, .bold = true, .characterSpacing = 1.5f});
    label.SetText(look.text);
    label.SetGradient(std::nullopt);
    label.SetOutline(0.25f);
    label.color = look.color;

    text->given_ = look.text;
    text->kind_ = Kind::Label;
    text->profiled_ = false;
    text->m_ = kLabelMotion;
    text->age_ = 0;
    text->origin_ = look.at;
    text->follow_ = nullptr;
    live.push_back(text);
    Live = Count(live);
    PeakLive = std::max(PeakLive, Live);
    return text;
}

// Tries its own place, then right, left, below, below right and below left, and stays put if all
// are taken. With another of its kind level with it and 0.28 to the right, its own place is taken
// (0.28 / 0.7 = 0.4) and so is the right one (0.42 / 0.7 = 0.6), but the left one is free (0.98 /
// 0.7 = 1.4), so it moves by -0.7.
void ZARN_FloatText::StepAside() {
    constexpr Vec2 kRoom{0.7f, 0.3f};
    constexpr Vec2 kPlaces[] = {{0, 0}, {1, 0}, {-1, 0}, {0, -1}, {1, -1}, {-1, -1}};
    const auto isFree = [this, kRoom](Vec2 place) {
        const Vec2 start = Vec2(origin_ + v_) + place * kRoom;
        return std::ranges::none_of(live, [&](const Handle<ZARN_FloatText>& other) {
            const Vec2 gap = glm::abs(Vec2(other->GetNode()->Position()) - start) / kRoom;
            // Less than a whole place, since each starts with some jitter.
            return other.Id() != Id() && other->kind_ == kind_ && std::max(gap.x, gap.y) < 0.7f;
        });
    };
    if (const Vec2* place = std::ranges::find_if(kPlaces, isFree); place != std::end(kPlaces)) {
        v_ += Vec3(*place * kRoom, 0);
    }
}

// Has to follow `Acquire`, which sets the plain outline and clears the gradient.
void ZARN_FloatText::Style() {
    if (kind_ == Kind::Reflect) {
        t_->SetItalic(true);
    } else if (kind_ == Kind::Dot) {
        t_->SetOutline(0.2f);
    } else if (kind_ == Kind::Crit) {
        t_->SetGradient(TextGradient{.top = C_CRIT_TOP, .bottom = C_CRIT_BOT});
        t_->SetOutline(0.32f, C_CRIT_OUT);
        t_->SetCharacterSpacing(3);
    }
}

void ZARN_FloatText::Place() {
    if (follow_) {
        // Kept, so that it stays in place when its target falls.
        origin_ = follow_->Position() + offset_;
    }
    const Vec3 at = origin_ + v_ + Vec3(m_.TravelAt(age_), 0);
    GetNode()->SetLocalPose(at, Quat(), Vec3(kNumberScale * m_.ScaleAt(age_)));
}

void ZARN_FloatText::Update() {
    age_ += Time::Delta();
    if (profiled_) {
        Place();
    } else {
        GetNode()->SetPosition(GetNode()->Position() + v_ * Time::Delta());
    }
    // Replaces any alpha in the caller's colour.
    t_->color.a = m_.AlphaAt(age_);
    if (age_ >= m_.life) {
        // Comes last, as it may destroy the node.
        Release();
    }
}

// Call it once for each showing: a second call would pool the same text twice, and two users would
// then share it.
void ZARN_FloatText::Release() {
    GetNode()->SetActive(false);
    if (pool.size() < kMostIdle) {
        pool.emplace_back(this);
    } else {
        GetNode()->Destroy();
    }
}

void ZARN_FloatText::OnDisabled() {
    std::erase_if(live, [this](const Handle<ZARN_FloatText>& text) { return text.Id() == Id(); });
    Live = Count(live);
}

}  // namespace Orvessa::Keepwright
