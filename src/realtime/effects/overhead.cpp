/*
 * Keeps names and bars over points of the room by projecting these points to the screen anew in
 * each frame. MpNameTags makes a plate in Appeared, moves it in Draw and destroys it in Left.
 * MpTagPool and MpOverheadBars lend widgets instead: callers ask again in each frame, `used_`
 * counts the loans, and what was not asked for is hidden at the end. Both FoeUnder methods test
 * against widgets as they were last placed.
 */
#include "realtime/effects/overhead.hpp"

#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "engine/text/rich_text.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/entities/entity.hpp"
#include "realtime/mp_lab.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
#include "stage/room.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kHeight = 2.15f;  // metres above the feet

constexpr Color kTeamHealth{0.35f, 0.85f, 0.4f};
constexpr Color kFoeHealth{0.95f, 0.3f, 0.25f};

/// So many units beside a bar still mean the bar.
constexpr float kBesideBar = 6;

constexpr std::string_view kOwnName = "#9CF29C";
constexpr std::string_view kTeamName = "#8FD3FF";
constexpr std::string_view kFoeName = "#FF8C7A";

// The own hero's health comes from the entity, another's from the newest entry of its buffer if
// there is one. A maximum of 0 counts as 1, so that nothing is divided by zero; 45 of 60 gives
// 0.75.
float HealthOf(const Ent& entity, bool isOwn) {
    const int hp = isOwn || entity.buf.IsEmpty() ? entity.hp : entity.buf.Newest().hp;
    return static_cast<float>(hp) / static_cast<float>(std::max(entity.maxHp, 1));
}

std::string NameOf(const Ent& entity) {
    const bool isBot = (entity.fl & MpCodes::FL_BOT) != 0;
    if (!entity.name.empty()) {
        return BfName(entity) + (entity.bfAi ? ZARN_I18N::T(" (máy giữ chỗ)") : "");
    }
    return BfName(entity) + (isBot ? ZARN_I18N::T(" (máy)") : "");
}

// ---- Small bars

/// By rank.
constexpr Vec2 kSizes[] = {{72, 9}, {96, 11}, {140, 14}};

constexpr Color kGoldEdge{1.0f, 0.82f, 0.3f, 0.95f};
constexpr Color kPlainEdge{0, 0, 0, 0.55f};
constexpr Color kAlly{0.35f, 0.9f, 0.4f};
constexpr Color kFoe{0.95f, 0.25f, 0.2f};
constexpr Color kWeakFoe{1.0f, 0.55f, 0.15f};
constexpr float kWeak = 0.3f;

Color FillOf(const MpOverheadBars::Bar& bar) {
    if (bar.ally) {
        return kAlly;
    }
    return bar.health < kWeak ? kWeakFoe : kFoe;
}

}  // namespace

bool LabelOverHud(Vec3 screen) {
    constexpr float kMargin = 40;  // pixels
    constexpr float kTopBar = 0.9f;
    const auto width = static_cast<float>(Screen::Width());
    const auto height = static_cast<float>(Screen::Height());
    // Pixels count from the bottom left. On a screen of 1280 by 720 the chat lies left of 262 and
    // above 274, and the top bar above 648.
    const bool isOverWarChat =
        Stage::room.isWar && screen.x < 0.205f * width && screen.y > 0.38f * height;
    return screen.x < kMargin || screen.x > width - kMargin || screen.y > kTopBar * height ||
           isOverWarChat;
}

void MpNameTags::Appeared(Ent& entity) {
    const auto plate =
        AddWidget<Image>(lab.scene.hud, "hp" + std::to_string(entity.ent),
                         Placement::At(Anchor::kCenter, {}, {110, 16}), Color{0, 0, 0, 0.6f});
    plate->catchesPointer = false;
    plate->GetNode()->SetAsFirstSibling();  // behind the controls
    const auto fill = AddWidget<Image>(plate, "f", Placement::Inset(2, 2), kTeamHealth);
    fill->SetFill({});
    fill->catchesPointer = false;
    const auto label =
        Kit::Text(plate, "tag", "", 20, kWhite, TextAlign::Bottom,
                  Placement::At(Anchor::kTop, {}, {240, 28}, Anchor::kBottom), Kit::kBold);
    label->SetWrap(false);
    label->SetOutline(0.2f);
    label->GetNode()->Add<Untranslated>();  // it may hold what a player wrote
    // Draw and FoeUnder look up the keys of `tags_` with at(), which throws for an entity that is
    // gone, so an entry may live only as long as its entity.
    tags_[entity.ent] = {
        .go = plate->GetNode(), .bar = plate->GetRect(), .barFill = fill, .tag = label};
}

void MpNameTags::Left(Ent& entity) {
    if (const auto tag = tags_.extract(entity.ent)) {
        Destroy(tag.mapped().go);
    }
}

bool MpNameTags::Tag::Covers(Vec2 screen) const {
    constexpr int kMostLines = 2;  // what he has just said is more
    const Vec2 point = bar->ToLocal(screen);
    const Vec2 room = tag->GetRect()->Size() * Vec2(1, kMostLines);
    const Vec2 text = glm::min(tag->PreferredSize(), room);
    const Vec2 half = glm::max(bar->Size(), Vec2(text.x, 0)) / 2.0f + kBesideBar;
    return go->ActiveInHierarchy() && std::abs(point.x) < half.x && point.y > -half.y &&
           point.y < half.y + text.y;
}

int MpNameTags::FoeUnder(Vec2 screen) const {
    // Where plates overlap, the lowest entity number wins, not the nearest foe, as the map is
    // walked in the order of its keys.
    for (const auto& [number, tag] : tags_) {
        const Ent& entity = lab.entities.ents.at(number);
        if (entity.team != lab.link.myTeam && !entity.IsDown() && tag.Covers(screen)) {
            return number;
        }
    }
    return MpTargetCode::kNone;
}

void MpNameTags::Draw(float /*dt*/) {
    for (const auto& [number, tag] : tags_) {
        UpdateBar(lab.entities.ents.at(number), tag);
    }
}

void MpNameTags::UpdateBar(const Ent& entity, const Tag& tag) const {
    // The push that Hit adds to `kb` is part of the place, so the plate moves with it.
    const Vec3 screen = lab.scene.ScreenOf(entity.vis + entity.kb, kHeight);
    const bool shows = Shows(entity, screen);
    tag.go->SetActive(shows);
    if (!shows) {
        return;
    }
    tag.bar->SetAnchoredPosition(lab.scene.OnHud(screen));
    tag.barFill->fillAmount = HealthOf(entity, entity.ent == lab.link.myEnt);
    tag.barFill->color = entity.team == lab.link.myTeam ? kTeamHealth : kFoeHealth;
    tag.tag->SetText(ZARN_MpLab::World ? WorldText(entity) : PlainText(entity));
}

bool MpNameTags::Shows(const Ent& entity, Vec3 screen) const {
    constexpr float kWarCards = 0.15f;  // of the screen's height
    const bool isOverCards =
        Stage::room.isWar && screen.y < kWarCards * static_cast<float>(Screen::Height());
    const bool isOwn = entity.ent == lab.link.myEnt;
    // The own plate may lie where the HUD is full, but the war's cards hide it too. A negative z
    // is behind the camera, where x and y are of no use.
    return screen.z >= 0.0f && !isOverCards && (isOwn || !LabelOverHud(screen));
}

std::string MpNameTags::PlainText(const Ent& entity) const {
    const std::string_view who = entity.ent == lab.link.myEnt     ? "BẠN"
                                 : entity.team == lab.link.myTeam ? "ĐỒNG ĐỘI"
                                                                  : "ĐỐI THỦ";
    const bool isBot = (entity.fl & MpCodes::FL_BOT) != 0;
    return ZARN_I18N::T(who) + (isBot ? " · " + ZARN_I18N::T("MÁY") : "");
}

std::string MpNameTags::WorldText(const Ent& entity) const {
    const std::string_view color = entity.ent == lab.link.myEnt     ? kOwnName
                                   : entity.team == lab.link.myTeam ? kTeamName
                                                                    : kFoeName;
    std::string text;
    // Compared with unscaled time, so a slowed game does not keep the words longer. They pass
    // through Literal because the label reads rich text, and tags typed by a player must not take
    // effect.
    if (Time::Unscaled() < entity.bubbleT) {
        text = "<color=#FFFFFF>« " + Literal(entity.bubble) + " »</color>\n";
    }
    text += fmt::format("<color={}>{}</color>", color, NameOf(entity));
    if ((entity.fl & MpCodes::FL_CARRIES) != 0) {
        const char* load = MpBattlefield::BfActive() ? "MANG BAO LƯƠNG" : "MANG RƯƠNG";
        text += "\n<color=#FFD45A>" + ZARN_I18N::T(load) + "</color>";
    }
    return text;
}

// ---- Tags

Handle<Label> MpTagPool::Next(Handle<LayoutRect> safe, Vec3 screen) {
    if (used_ == Count(tags_)) {
        const auto tag =
            Kit::Text(safe, style_.name + std::to_string(used_), "", style_.size, kWhite,
                      TextAlign::Center, Placement::At(Anchor::kCenter, {}, style_.box));
        tag->SetWrap(false);
        tag->SetOutline(style_.outline);
        tag->GetNode()->Add<Untranslated>();
        tag->GetNode()->SetAsFirstSibling();
        tags_.push_back(tag);
    }
    // Text and colour are still those of the loan before, so the caller has to set them.
    const Handle<Label> tag = tags_[used_++];
    tag->GetNode()->SetActive(true);
    tag->GetRect()->SetAnchoredPosition(safe->ToLocal(Vec2(screen)));
    return tag;
}

void MpTagPool::HideRest() {
    // With 5 labels made and 3 used, numbers 3 and 4 are hidden but kept for later frames. Without
    // this they would stay at their old places.
    for (int i = used_; i < Count(tags_); ++i) {
        tags_[i]->GetNode()->SetActive(false);
    }
}

// ---- Small bars

void MpOverheadBars::OBarAt(const Bar& bar) {
    const Vec3 screen = lab.scene.ScreenOf(bar.at, bar.up);
    if (screen.z < 0.0f || !AreOn()) {
        return;
    }
    // The reference holds only until the next call of NextWidget, which may move the elements of
    // the vector.
    Widget& widget = NextWidget();
    widget.foe = bar.ally ? MpTargetCode::kNone : bar.code;
    widget.root->GetNode()->SetActive(true);
    // The rank is the index, so Rank and kSizes must keep the same order: a boss gets 140 by 14.
    widget.root->SetSize(kSizes[static_cast<int>(bar.rank)]);
    widget.root->SetAnchoredPosition(lab.scene.OnHud(screen));
    widget.fill->color = FillOf(bar);
    widget.fill->fillAmount = bar.health;
    widget.edge->color = bar.rank == Rank::Boss ? kGoldEdge : kPlainEdge;
}

int MpOverheadBars::FoeUnder(Vec2 screen) const {
    const auto covers = [screen](const Widget& widget) {
        const Vec2 point = glm::abs(widget.root->ToLocal(screen));
        const Vec2 half = widget.root->Size() / 2.0f + kBesideBar;
        return widget.root->GetNode()->ActiveInHierarchy() && point.x < half.x && point.y < half.y;
    };
    for (const Widget& widget : obars_) {
        // A hidden widget still has the code of its last loan, so `covers` also asks whether it is
        // active. Where bars overlap, the one asked for first wins.
        if (widget.foe != MpTargetCode::kNone && covers(widget)) {
            return widget.foe;
        }
    }
    return MpTargetCode::kNone;
}

MpOverheadBars::Widget& MpOverheadBars::NextWidget() {
    if (used_ == Count(obars_)) {
        if (!holder_) {
            holder_ = AddRect(lab.scene.hud, "~OBars");
        }
        const auto root = AddRect(holder_, "~OBar", Placement::At(Anchor::kCenter, {}, {}));
        root->GetNode()->SetAsFirstSibling();
        // Edge, background and fill are made in this order because later children are drawn over
        // earlier ones. The edge reaches 2 units beyond the root and so shows as a rim.
        Widget widget{.root = root, .edge = Kit::Panel(root, "E", "", Placement::Inset(-2, -2))};
        Kit::Panel(root, "B", "", {}, {0, 0, 0, 0.7f});
        widget.fill = Kit::Panel(root, "F", "", Placement::Inset(1, 1));
        widget.fill->SetFill({});
        obars_.push_back(widget);
    }
    return obars_[used_++];
}

void MpOverheadBars::Draw(float /*dt*/) {
    // The bars asked for until now belong to this frame, and then the count starts again. A
    // request after this point would count for the next frame.
    for (int i = used_; i < Count(obars_); ++i) {
        obars_[i].root->GetNode()->SetActive(false);
    }
    used_ = 0;
    // New name plates also put themselves first on the HUD, which moves the holder back, so its
    // place is checked in each frame.
    if (holder_ && holder_->GetNode()->SiblingIndex() != 0) {
        holder_->GetNode()->SetAsFirstSibling();
    }
}

}  // namespace Orvessa::Keepwright
