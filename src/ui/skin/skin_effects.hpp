// What a skin rule can do to an image.
#pragma once

#include <functional>
#include <string>

#include "engine/ui/image.hpp"

namespace Orvessa::Keepwright::Skin {

using Effect = std::function<void(Image&)>;

// Nine-slice borders of the skin's art.
inline constexpr float kPlateBorder = 26;
inline constexpr float kSlotBorder = 20;
inline constexpr float kTrackBorder = 13;

/// One of the skin's pictures, in its own proportions.
Effect Icon(std::string sprite);
/// One of the skin's plates, sliced.
Effect Frame(std::string sprite, float border, Color color = kWhite);
/// A picture stretched over the image.
Effect Stretched(std::string sprite, Color color);
Effect Tint(Color color);
/// The white fill, tinted. The image stays a filled one.
Effect BarFill(Color color);
/// A bar's fill, or a tube's where there are tubes.
Effect TubeFill(Color color);

void Hide(Image& image);
void Disable(Image& image);

// The effects that belong to one screen each.
void BambooPlate(Image& image);
void LootTable(Image& image);
void UnitCard(Image& image);
void TrainBackdrop(Image& image);
void SearchBackdrop(Image& image);
void ReportsBackdrop(Image& image);
void UpgradeCostRow(Image& image);
void ShopButtonIcon(Image& image);
void SettingsMedal(Image& image);
void MedalIcon(Image& image);
void UpgradeArrow(Image& image);

/// The colour of a screen that hides the town.
inline constexpr Color kBackdrop{0.07f, 0.06f, 0.05f, 0.97f};

}  // namespace Orvessa::Keepwright::Skin
