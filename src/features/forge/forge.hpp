// The forge, where gear is enhanced and its lines are drawn anew, and stones are merged.
#pragma once

#include "features/channel.hpp"
#include "features/forge/forge_staging.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// Shows what is staged, sends it as one order, and shows the outcome for a while. Its screen is
/// built anew after every change.
class ZARN_Forge {
public:
    class Drag;
    class Slot;

    static inline OrderLock lock{/*afterAnswer=*/0, /*afterLateAnswer=*/0.6f};
    static inline FeatureChannel<ZarnForgeState> channel{RequestsID::FORGE, "", &lock};
    static inline ForgeStaging staging;
    static constexpr int kTilesOfPage = 24;
    static inline int page = 0;  ///< of the bag
    static int PagesOfBag();

    /// The last accepted outcome, over the work area.
    struct Flash {
        std::string message;
        bool win = false;
        float until = 0;  ///< in real seconds
    };
    static inline std::optional<Flash> flash;

    static void Install();

    /// Opens the forge to enhance an item, or none for 0.
    static void Open(std::int64_t itemId);
    /// Opens the forge to draw an item's lines anew.
    static void OpenTay(std::int64_t itemId);
    static void Close();
    static bool IsOpen() { return bool(cv); }

    /// Lays an item into the forge, or tells why not. `slot` is -1 for a tap.
    static void Put(std::int64_t itemId, int slot);
    /// Tells what goes into an empty slot for stones.
    static void ExplainStones();
    /// One stone more in a slot that is not empty, or tells why not.
    static void AddStone(int slot);
    /// Lays a charm beside the item, or tells why not.
    static void PutCharm();
    /// Changes the choice, and shows it.
    static void Change(const std::function<void(ForgeStaging&)>& change);
    static void ToggleMerge();
    static void ToggleTay();

    // The main button of each mode.
    static void Enhance();
    static void Merge();
    static void Wash();

    static void Build();

private:
    static void Reset(std::int64_t itemId);
    /// Shows the new choice, or tells why there is none.
    static void ShowChoice(const std::string& refusal);
    static void Send(ForgeOperation operation, std::int64_t item, std::string_view stones, int arg);
    static void OnAnswer(int operation, ZarnForgeState answer);
    static void ShowOutcome();
    /// Shows what has changed by itself, once no tile is being dragged.
    static void Refresh();

    static inline Handle<Canvas> cv;
    static inline Handle<Image> ghost;  ///< of the tile that is being dragged
};

}  // namespace Orvessa::Keepwright
