/*
 * Shows short texts that rise over places of the room and fade, such as damage, dodges and
 * statuses. MpFightTexts turns room events into calls of MpPops, which keeps the living texts in
 * `pops_`, oldest first, and spare labels in `popFree_`. Show only fills in a label and adds an
 * entry. Draw then ages, places and fades the texts, and takes back the labels of those that are
 * over.
 */
#include "realtime/effects/rising_texts.hpp"

#include <algorithm>
#include <limits>
#include <ranges>

#include "engine/math/directions.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "services/quality/web_env.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Vec2 kBox(180, 50);

int MostAtOnce() {
    return ZARN_WebEnv::IOS() ? 14 : 28;
}

// ---- What statuses say

constexpr Color ST_CC{1.0f, 0.85f, 0.25f};
constexpr Color ST_ICE{0.55f, 0.85f, 1.0f};
constexpr Color ST_TOX{0.55f, 1.0f, 0.35f};
constexpr Color ST_FIRE{1.0f, 0.55f, 0.2f};
constexpr Color ST_GOOD{0.45f, 1.0f, 0.6f};
constexpr Color ST_GOLD{1.0f, 0.9f, 0.45f};
constexpr Color ST_DARK{0.8f, 0.55f, 1.0f};

struct StatusText {
    int kind = 0;
    std::string_view text;
    Color color = kWhite;
    bool hasAmount = false;  ///< how much, after the text
};
constexpr StatusText kStatusTexts[] = {
    {MpCodes::ST_SLOW, "CHẬM", ST_ICE},        {MpCodes::ST_ROOT, "TRÓI", ST_CC},
    {MpCodes::ST_STUN, "CHOÁNG", ST_CC},       {MpCodes::ST_FREEZE, "ĐÓNG BĂNG", ST_ICE},
    {MpCodes::ST_PARA, "TÊ LIỆT", ST_DARK},    {MpCodes::ST_PULL, "BỊ KÉO", ST_CC},
    {MpCodes::ST_KNOCK, "ĐẨY LÙI", ST_CC},     {MpCodes::ST_POISON, "TRÚNG ĐỘC", ST_TOX},
    {MpCodes::ST_BURN, "BỎNG", ST_FIRE},       {MpCodes::ST_REFLECT, "PHẢN ĐÒN -", ST_GOLD, true},
    {MpCodes::ST_HEAL, "+", ST_GOOD, true},    {MpCodes::ST_SHIELD, "HỘ THỂ", ST_GOLD},
    {MpCodes::ST_IMMORTAL, "BẤT TỬ", ST_GOLD}, {MpCodes::ST_CURSE, "NGUYỀN", ST_DARK},
    {MpCodes::ST_WEAK, "SUY YẾU", ST_DARK},
};

constexpr Color kDodged{0.6f, 1.0f, 0.8f};
constexpr Color kTeamHurt{1.0f, 0.45f, 0.4f};
constexpr Color kFoeHurt{1.0f, 0.92f, 0.55f};

}  // namespace

void MpPops::Pop(const Ent& entity, std::string text, Color color) {
    constexpr float kSize = 34;
    Show({.text = std::move(text), .at = entity.vis, .color = color, .size = kSize});
}

void MpPops::Show(const MpPop& pop) {
    const Handle<Label> label = PopGet();
    label->SetText(pop.text);
    label->SetFontSize(pop.size);
    label->SetOutline(pop.outline.width, pop.outline.color);
    label->color = pop.color;
    // Added at the end, which keeps the oldest in front: PopGet and the stacking in Draw rely on
    // that order.
    pops_.push_back({.tx = label,
                     .at = pop.at,
                     .life = pop.mustBeRead ? 1.8f : 0.9f,
                     .mustBeRead = pop.mustBeRead});
}

Handle<Label> MpPops::PopGet() {
    // At the limit of 28, or 14 on iOS, the oldest text gives up its label, even if it must be
    // read and its time is not over. Its entry goes too, or two entries would move the same label.
    if (Count(pops_) >= MostAtOnce()) {
        const Handle<Label> oldest = pops_.front().tx;
        pops_.erase(pops_.begin());
        return oldest;
    }
    if (popFree_.empty()) {
        const auto label = Kit::Text(lab.scene.hud, "pop", "", 0, kWhite, TextAlign::Center,
                                     Placement::At(Anchor::kCenter, {}, kBox), Kit::kBold);
        label->SetWrap(false);
        label->GetNode()->SetAsFirstSibling();  // behind the controls
        return label;
    }
    // It is still inactive since PopFree, until the next Draw switches it on.
    const Handle<Label> label = popFree_.back();
    popFree_.pop_back();
    return label;
}

void MpPops::PopFree(Handle<Label> label) {
    label->GetNode()->SetActive(false);
    popFree_.push_back(label);
}

Vec2 MpPops::InView(Vec2 place, float above) const {
    constexpr float kPlate = 275;      // from the top, with the calls below it
    constexpr Vec2 kMargin{560, 120};  // clear of a map at the left
    // The middle of the HUD is the origin. At 1280 by 720 a text stays within 80 to each side, no
    // lower than -240 and no higher than 85 less `above`. The HUD must be at least 1120 wide, or
    // the lower limit in x would pass the upper one.
    const Vec2 half = lab.scene.hud->Get<LayoutRect>()->Size() / 2.0f;
    return glm::clamp(place, kMargin - half, half - Vec2(kMargin.x, kPlate + above));
}

void MpPops::Draw(float dt) {
    constexpr float kFadesFor = 0.4f;                    // seconds
    constexpr float kHeight = 2.5f;                      // metres, at first
    constexpr float kRise = 1.2f;                        // metres a second
    constexpr float kOverName = 0.5f;                    // more, for what must be read
    constexpr float kLine = 40;                          // on the HUD
    constexpr int kMostLines = 6;                        // that must be read
    float above = std::numeric_limits<float>::lowest();  // newer texts that must be read
    // The older ones need room above the newer, or all would end up in one line at the top.
    int older = std::min(static_cast<int>(std::ranges::count(pops_, true, &Rising::mustBeRead)),
                         kMostLines);
    // Goes from the newest to the oldest, so that older texts stack upwards. Say two must be read,
    // both want a y of 100, and the HUD is 720 high. The newer is held one line under the limit of
    // 85, at 45, and `above` becomes 85; the older one then ends at 85.
    for (Rising& pop : std::views::reverse(pops_)) {
        pop.t += dt;
        const float height = kHeight + kRise * pop.t + (pop.mustBeRead ? kOverName : 0.0f);
        const Vec3 screen = lab.scene.ScreenOf(pop.at, height);
        pop.tx->GetNode()->SetActive(screen.z >= 0.0f && pop.t <= pop.life);
        Vec2 place = lab.scene.OnHud(screen);
        if (pop.mustBeRead) {
            older = std::max(older - 1, 0);
            place = InView({place.x, std::max(place.y, above)}, kLine * static_cast<float>(older));
            above = place.y + kLine;
        }
        pop.tx->GetRect()->SetAnchoredPosition(place);
        // Opaque until 0.4 seconds before the end: a text that lives 0.9 seconds begins to fade at
        // 0.5 and is half gone at 0.7.
        pop.tx->color.a = Clamp01((pop.life - pop.t) / kFadesFor);
    }
    const auto isOver = [](const Rising& pop) { return pop.t > pop.life; };
    // The labels go back first, as erasing the entries drops the handles by which they are found.
    for (const Rising& pop : pops_) {
        if (isOver(pop)) {
            PopFree(pop.tx);
        }
    }
    std::erase_if(pops_, isOver);
}

// ---- Of fights

void MpFightTexts::Happened(const RoomEvent& event, int /*serverMs*/) {
    const Ent* victim = lab.entities.Find(event.target);
    if (victim == nullptr) {
        return;
    }
    if (event.kind == MpCodes::EV_HIT && event.a > 0) {
        const bool isTeam = victim->team == lab.link.myTeam;
        lab.Find<MpPops>()->Pop(*victim, fmt::format("-{}", event.a),
                                isTeam ? kTeamHurt : kFoeHurt);
    } else if (event.kind == MpCodes::EV_DODGE) {
        lab.Find<MpPops>()->Pop(*victim, "NÉ", kDodged);
    } else if (event.kind == MpCodes::EV_ST) {
        StPop(event, *victim);
    }
}

void MpFightTexts::Say(int status, Vec3 at, int amount) const {
    constexpr float kSize = 34;
    const auto* text = std::ranges::find(kStatusTexts, status, &StatusText::kind);
    // A status without an entry shows nothing. With an amount of 12, ST_HEAL gives "+12", while
    // ST_STUN leaves the amount out.
    if (text != std::end(kStatusTexts)) {
        lab.Find<MpPops>()->Show(
            {.text = std::string(text->text) + (text->hasAmount ? std::to_string(amount) : ""),
             .at = at,
             .color = text->color,
             .size = kSize});
    }
}

void MpFightTexts::StPop(const RoomEvent& event, const Ent& victim) const {
    Say(event.a, victim.vis, event.b);
    // The log gets the status even if Say has no text for it.
    lab.log.L(fmt::format("ST,{},{},{},{},{}", F(lab.SrvNow()), event.source, event.target, event.a,
                          event.b));
}

}  // namespace Orvessa::Keepwright
