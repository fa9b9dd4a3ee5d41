/*
 * Finds gear that is new in the bag, queues what is worth a scene and plays the scenes one by one.
 * OnState compares each state with the ids in `known`, copies the chosen items into `queue` and
 * calls Wake, which creates the component if there is none. Update then takes the front item
 * through its scene: Build, Shake until the time is up, Reveal, and Shine until Next is called.
 * `known`, `awaitsReward` and `queue` are static and outlive the component, which destroys itself
 * when the queue is empty.
 */
#include "screens/hero/home/loot_chest.hpp"

#include <cmath>

#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "screens/hero/gear/item_icons.hpp"
#include "screens/hero/hero_words.hpp"
#include "screens/hero/panel_parts.hpp"
#include "screens/hooks.hpp"
#include "services/audio/sfx.hpp"
#include "session/slice_client.hpp"
#include "stage/canvas_order.hpp"
#include "ui/palette.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
using namespace HeroParts;
using namespace Items;
namespace {

/// New and valuable gear comes in a chest.
constexpr OnUnlessZero ShowsChests{"-zarnlootchest"};

constexpr float kShakeSeconds = 0.9f;
constexpr float kGrowSeconds = 0.35f;
constexpr int kLastHallOfBlue = 3;  ///< later, blue gear is nothing special
constexpr Vec2 kCardSize{680, 600};
constexpr Color kVeil{0.02f, 0.015f, 0.02f, 0.86f};
constexpr Color kCard{0.06f, 0.04f, 0.04f, 0.78f};

// Only the kind "equip" counts. A "xanh" piece passes at hall level 3 but not at 4, while "tim",
// "vang" and "cam" pass at any level.
bool IsValuable(const ZarnItem& item, int hallLevel) {
    const std::string& rarity = item.rarity;
    return item.kind == "equip" && (rarity == "tim" || rarity == "vang" || rarity == "cam" ||
                                    (rarity == "xanh" && hallLevel <= kLastHallOfBlue));
}

/// The newcomer's task is done, and pays with a chest at every town hall.
bool IsReward(const ZarnItem& item, const ZarnState& state) {
    return state.newbieTttDone && item.slot == kWeaponSlot && item.rarity == "xanh";
}

/// Empty when it can be.
std::string WhyNotWorn(const ZarnItem& item) {
    // Names one reason only, the most lasting first: a wrong sect, then the sect's level, then the
    // town hall.
    if (!item.compatible) {
        return "Môn phái của bạn không dùng được món này";
    }
    if (!item.levelOk) {
        return "Chưa đủ cấp để mặc món này";
    }
    const int hall = MissingHall(item);
    return hall == 0 ? "" : fmt::format("Cần Nhà Chính cấp {}", hall);
}

Handle<Image> AddCentred(Handle<Node> canvas, std::string name, Ref<Sprite> sprite, float side) {
    const Handle<Image> image = Kit::Raw(canvas, std::move(name), sprite, Centered(Vec2(side)));
    ZARN_NoTheme::Mark(image);
    return image;
}

Handle<Node> AddItemCard(Handle<Node> canvas, const ZarnItem& item) {
    const Color color = RarityColor(item.rarity);
    const Handle<Image> card = Kit::Panel(canvas, "Card", "zarn_white", Centered(kCardSize), kCard);
    card->catchesPointer = true;
    AddFrame(card, "Rim", "", {0, 0, kCardSize.x, kCardSize.y}, 4, color);
    AddIcon(card, "Icon", ItemIcon(item), {220, 30, 460, 270});
    AddLine(card, "Name", item.name, {20, 270, 660, 330},
            {.size = 40, .color = color, .align = TextAlign::Center, .bold = true})
        ->SetOutline(0.18f, kBlack.WithAlpha(0.86f));
    const ZarnItem* worn = ZARN_SliceClient::Equipped(item.slot);
    // Against another worn piece of the slot the changes are shown. With an empty slot, or when
    // the item itself is already worn, its plain bonuses are.
    const std::string bonuses = worn && worn->id != item.id ? StatChanges(*worn, item, "   ·   ")
                                                            : Bonuses(item, "   ·   ");
    AddLine(card, "Stats", "Phẩm " + RarityTag(item) + (bonuses.empty() ? "" : "   ·   ") + bonuses,
            {20, 340, 660, 390}, {.size = 26, .color = kPageInk, .align = TextAlign::Center});
    const int hall = MissingHall(item);
    if (!item.levelOk || hall > 0) {
        AddLine(card, "Needs",
                item.levelOk ? fmt::format("Cần Nhà Chính cấp {}", hall)
                             : fmt::format("Yêu cầu môn phái cấp {}", item.requiredSectLevel),
                {20, 410, 660, 450},
                {.size = 22, .color = Palette::NO, .align = TextAlign::Center});
    }
    return card;
}

}  // namespace

void ZARN_LootChest::OnState(const ZarnState& state) {
    if (!ShowsChests()) {
        return;
    }
    // An account's first state only fills `known`, and so does a state that comes while the market
    // is open. Those items are marked as seen and do not open a chest later.
    const bool announces = known && !HeroHooks::marketIsOpen();
    if (!known) {
        known.emplace();
    }
    // Once a state shows the task unfinished, this stays set until the reward turns up, even if
    // the task is reported done in an earlier state than the weapon.
    awaitsReward = awaitsReward || !state.newbieTttDone;
    for (const ZarnItem& item : state.items) {
        if (!known->insert(item.id).second || !announces) {
            continue;
        }
        const bool isReward = awaitsReward && IsReward(item, state);
        // The reward is granted once. If two matching weapons arrive together above hall level 3,
        // only the first gets a chest.
        awaitsReward = awaitsReward && !isReward;
        if (isReward || IsValuable(item, state.townHallLevel)) {
            queue.push_back(item);
        }
    }
    Wake();
}

void ZARN_LootChest::Forget() {
    known.reset();
    awaitsReward = false;
    // Emptied before Next, which therefore has nothing to pop and only takes the scene down.
    queue.clear();
    if (I) {
        I->Next();
    }
}

void ZARN_LootChest::TestShow(const ZarnItem& item) {
    queue.push_back(item);
    Wake();
}

void ZARN_LootChest::Wake() {
    if (!queue.empty() && !I) {
        I = Node::Create("~ZARN_LootChest")->Add<ZARN_LootChest>();
    }
}

/// Until it is closed a chest stays in the queue, and so outlives a lost connection.
void ZARN_LootChest::OnDestroyed() {
    Dismiss(cv);
}

void ZARN_LootChest::Next() {
    // New items join at the back, so the front is still the item on show. Without `cur` no scene
    // has begun, and popping would drop an item unseen.
    if (cur && !queue.empty()) {
        queue.pop_front();
    }
    Dismiss(cv);
    card = {};
    cur.reset();
}

void ZARN_LootChest::Update() {
    if (Stage::IsFighting()) {
        // A fight also stops the clock `t`, so a scene goes on afterwards where it stood.
        return;
    }
    if (!cur) {
        if (queue.empty()) {
            // Cleared by hand so that Wake, which tests `I`, can create a new component at once
            // for an item that arrives next.
            I = {};
            GetNode()->Destroy();
            return;
        }
        cur = queue.front();
        Build();
    }
    t += Time::UnscaledDelta();
    if (!card && t >= kShakeSeconds) {
        Reveal();
    }
    if (card) {
        Shine();
    } else {
        Shake();
    }
}

void ZARN_LootChest::Build() {
    t = 0;
    // Closing the page does nothing until the card is out, so the shaking cannot be skipped and no
    // item passes unseen.
    const auto close = [this] {
        if (card) {
            Next();
        }
    };
    cv = Kit::MakePage("~ZARN_LootChestUI", CanvasOrder::kLootChest, close, Stage::Panel::Notice);
    Kit::Veil(cv, "Dim", kVeil);
    glow = AddCentred(cv, "Glow", ZARN_Art::S("zarn_fx_glow"), 900);
    rays = AddCentred(cv, "Rays", ZARN_Art::S("zarn_rays"), 1700);
    rays->GetNode()->SetActive(false);
    const Ref<Sprite> picture = ZARN_Art::U("ui2_loot_chest");
    chest = AddCentred(cv, "Chest", picture ? picture : ZARN_Art::S("zarn_fx_ring"), 320);
    Kit::Text(cv, "Title", "RƯƠNG CHIẾN LỢI PHẨM", 46, Kit::GOLD, TextAlign::Center,
              {.anchorMin = Anchor::kTopLeft, .offsetMin = {0, -150}, .offsetMax = {0, -60}},
              Kit::kBold)
        ->SetOutline(0.2f, kBlack.WithAlpha(0.9f));
    ZARN_Sfx::Ui("ui_open", 0.8f, 0.05f);
}

void ZARN_LootChest::Shake() {
    // Grows from 0 to 1 over the 0.9 seconds and drives all the motion. At 0.45 seconds the swing
    // is up to 3, the chest's scale 1.06 and the glow's 1.3.
    const float strain = Clamp01(t / kShakeSeconds);
    chest->GetNode()->SetLocalRotation(Euler(0, 0, std::sin(38 * t) * 6 * strain));
    chest->GetNode()->SetLocalScale(1 + 0.12f * strain);
    glow->GetNode()->SetLocalScale(0.6f + 1.4f * strain);
    glow->color = RarityColor(cur->rarity).WithAlpha(0.25f + 0.6f * strain);
}

void ZARN_LootChest::Reveal() {
    ZARN_Sfx::Ui("eco_gift", 1, 0.05f);
    chest->GetNode()->SetActive(false);
    rays->GetNode()->SetActive(true);
    rays->color = Lerp(RarityColor(cur->rarity), kWhite, 0.35f).WithAlpha(0.8f);
    card = AddItemCard(cv, *cur);
    AddButton(card, "Equip", "TRANG BỊ NGAY", {41, 490, 367, 570},
              {.size = 28, .enabled = Fits(*cur), .whyNot = WhyNotWorn(*cur)}, [this] { Wear(); });
    AddButton(card, "Later", "ĐỂ SAU", {394, 490, 639, 570}, {.size = 26, .primary = false},
              [this] { Next(); });
    Log::Info("[LOOTCHEST] mo ruong: {} ({})", cur->key, cur->rarity);
}

void ZARN_LootChest::Shine() {
    // Falls from 1 to 0 in the 0.35 seconds after the reveal. Squaring it makes the card grow fast
    // and then settle: scale 0.3 at first, 0.825 at half time, 1 at the end.
    const float left = 1 - Clamp01((t - kShakeSeconds) / kGrowSeconds);
    rays->GetNode()->SetLocalRotation(Euler(0, 0, -25 * t));
    card->SetLocalScale(0.3f + 0.7f * (1 - left * left));
    glow->color = RarityColor(cur->rarity).WithAlpha(0.45f + 0.15f * std::sin(4 * t));
    glow->GetNode()->SetLocalScale(2.1f + 0.08f * std::sin(3 * t));
}

void ZARN_LootChest::Wear() {
    ZARN_SliceClient::Equip(cur->id, cur->slot);
    Toast("Đã trang bị " + cur->name);
    // Has to come last, as it resets `cur`, which the lines above still read.
    Next();
}

}  // namespace Orvessa::Keepwright
