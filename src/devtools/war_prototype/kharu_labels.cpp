/*
 * Floats a tag with a name and a health bar over each base, and over single buildings when the
 * camera is near and low. The constructor writes the owners into the bases and makes one tag per
 * base, so LabelsTick needs the same bases in the same order. Tags for buildings are a shared
 * pool: NameBuildings takes them from the front, base after base, and LabelsTick hides those left
 * over.
 */
#include "devtools/war_prototype/kharu_labels.hpp"

#include "data/player_text.hpp"
#include "engine/text/rich_text.hpp"
#include "services/language/language.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

std::string PlayersName() {
    const std::string name =
        Player::instanse ? Data::DecodeString(Player::instanse->data.name) : std::string();
    // Stands in both for a player who is not there and for one without a name.
    return name.empty() ? "Tôi" : name;
}

// Health is out of 100, and buildings weigh the same whatever their size: 100, 50 and 0 give 0.5.
// A base without buildings counts as whole, which also avoids dividing by zero.
float MeanHealth(std::span<const ZARN_KvVillage::Bld> buildings) {
    float sum = 0;
    for (const ZARN_KvVillage::Bld& building : buildings) {
        sum += static_cast<float>(building.hp) / 100;
    }
    return buildings.empty() ? 1 : sum / static_cast<float>(buildings.size());
}

}  // namespace

KharuLabels::KharuLabels(const KharuScene& scene, std::span<KharuBase> bases) : scene_(scene) {
    int allies = 1;  // the player is the first
    int enemies = 0;
    for (KharuBase& base : bases) {
        const bool isOwn = &base == &bases.front();
        if (isOwn) {
            base.owner = PlayersName();
        } else {
            // The numbers go up before use, so the first ally is number 2, after the player, and
            // the first enemy number 1.
            base.owner = base.team == 0 ? fmt::format("Đồng minh {}", ++allies)
                                        : fmt::format("Địch {}", ++enemies);
        }
        baseTags_.push_back(NewTag({.font = isOwn ? 30.0f : 24.0f, .bar = {170, 12}}));
    }
}

KharuLabels::Tag KharuLabels::NewTag(const TagSize& size) const {
    constexpr float kGap = 4;
    // The player's own tag, with a font of 30 and a bar of 170 by 12, becomes 230 by 50.
    const Vec2 whole{size.bar.x + 60, size.font + size.bar.y + 2 * kGap};
    Tag tag;
    tag.r = AddRect(scene_.ui, "TAG", Placement::At(Anchor::kBottomLeft, Vec2(0), whole));
    // First among its siblings, a tag is drawn beneath the other widgets, even when it is made in
    // the middle of play.
    tag.r->SetAsFirstSibling();
    tag.t = Txt(tag.r, "", size.font);
    tag.t->SetOutline(0.25f);
    tag.t->SetAlign(TextAlign::Bottom);
    tag.t->SetWrap(false);
    tag.t->GetRect()->SetOffsetMin({0, size.bar.y + kGap});
    tag.bar = ShareBar::Add(tag.r, "B", {0, 0, 0, 0.7f}, {0, 1, 0},
                            Placement::At(Anchor::kBottom, Vec2(0), size.bar, Anchor::kBottom));
    return tag;
}

bool KharuLabels::Place(const Tag& tag, Vec3 place, float lift) const {
    return PlaceOnScreen(tag.r, scene_.OnScreen(place + kUp * lift), {100, 65});
}

void KharuLabels::LabelsTick(std::span<const KharuBase> bases, float cameraHeight) {
    constexpr float kSeenFrom = 320;
    constexpr float kBuildingsFrom = 120;
    constexpr float kBuildingsBelow = 42;
    constexpr Color kOwn{1, 0.82f, 0.25f};
    constexpr Color kEnemies{1, 0.4f, 0.3f};
    constexpr Color kAllies{0.45f, 0.7f, 1};
    int used = 0;
    for (std::size_t i = 0; i < bases.size(); ++i) {
        const KharuBase& base = bases[i];
        const Tag& tag = baseTags_[i];
        const float distance = glm::distance(base.c, scene_.Eye());
        // Place is not called for a base too far off, so the tag is hidden here. Skipping the rest
        // also leaves the buildings of such a base unnamed.
        if (distance > kSeenFrom || !Place(tag, base.c, 13)) {
            tag.r->SetActive(false);
            continue;
        }
        const float health = MeanHealth(base.blds);
        const Color color = i == 0 ? kOwn : base.team == 1 ? kEnemies : kAllies;
        tag.t->color = color;
        // The owner may be a name that a player typed, so it is shown literally, while the size
        // tags around it are still read as markup.
        tag.t->SetText(fmt::format("{}{}  <size=70%>{}%</size>", i == 0 ? "★ " : "",
                                   Literal(base.owner), RoundToInt(health * 100)));
        tag.bar.Show(health, color);
        if (distance <= kBuildingsFrom && cameraHeight <= kBuildingsBelow) {
            NameBuildings(base, used);
        }
    }
    // Hides what earlier ticks showed and this one did not need.
    for (int i = used; i < Count(bldTags_); ++i) {
        bldTags_[i].r->SetActive(false);
    }
}

void KharuLabels::NameBuildings(const KharuBase& base, int& used) {
    constexpr float kSeenFrom = 97.5f;
    constexpr Color kAllies{0.35f, 0.9f, 0.35f};
    constexpr Color kEnemies{0.95f, 0.3f, 0.25f};
    for (const ZARN_KvVillage::Bld& building : base.blds) {
        // Taken back to the field's own coordinates, which the eye uses too. The zero merely fills
        // in for a building without a node, which is skipped next.
        const Vec3 place = building.t ? building.t->Position() - KharuScene::ORIGIN : Vec3(0);
        if (!building.t || glm::distance(place, scene_.Eye()) > kSeenFrom) {
            continue;
        }
        if (used == Count(bldTags_)) {
            bldTags_.push_back(NewTag({.font = 17, .bar = {70, 6}}));
            bldTags_.back().t->color = {1, 0.96f, 0.86f};
        }
        // Fetched after the pool has grown, since push_back may move the tags and leave an older
        // reference dangling.
        const Tag& tag = bldTags_[used];
        const bool isHall = building.id == Data::BuildingID::townhall;
        // A tag counts as used once it is in the picture; otherwise the next building tries the
        // same one.
        if (Place(tag, place, isHall ? 6.2f : 3.2f)) {
            ++used;
            tag.t->SetText(fmt::format("{} <size=80%>c{}</size>",
                                       Language::GetBuildingName(building.id, building.level),
                                       building.level));
            tag.bar.Show(static_cast<float>(building.hp) / 100,
                         base.team == 0 ? kAllies : kEnemies);
        }
    }
}

}  // namespace Orvessa::Keepwright
