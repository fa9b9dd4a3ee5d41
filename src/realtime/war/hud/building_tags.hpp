// The names, levels and health of the buildings in the villages at which the player looks.
#pragma once

#include <vector>

#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "realtime/layer.hpp"
#include "realtime/war/land/kv_village.hpp"

namespace Orvessa::Keepwright {

/// From afar only damaged buildings have one. The widgets are lent to whichever needs them.
class MpBuildingTags : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// The own building whose name is marked as that of a trainer of troops, and lies under a point
    /// of the screen. It may have gone since the last frame. Null is none.
    const ZARN_KvVillage::Bld* TrainerUnder(Vec2 screen) const;

private:
    struct KvTagUi {
        Handle<LayoutRect> root;
        Handle<Label> name;
        Handle<Image> fill;
        const ZARN_KvVillage::Bld* trainer = nullptr;  ///< whose name it shows
        std::string lastNm;                            ///< the name that the label shows
        int lastLv = 0;                                ///< the level beside that name
        bool lastProd = false;                         ///< it was marked as one that trains troops
    };
    /// What the tags of one village have in common.
    struct Manner {
        bool withNames = false;
        bool mine = false;
        bool ally = false;
    };

    void RefreshHud() override;

    void KvBldTags();
    void TagVillage(WarVillage& village, const Manner& manner);
    std::optional<Vec3> PlaceOn(ZARN_KvVillage::Bld& building) const;
    void KvTagFit(ZARN_KvVillage::Bld& building) const;
    KvTagUi& KvTag();
    static void WriteName(KvTagUi& tag, const ZARN_KvVillage::Bld& building, bool trains);

    std::vector<KvTagUi> kvTagUi;
    int used_ = 0;  ///< in this frame
};

}  // namespace Orvessa::Keepwright
