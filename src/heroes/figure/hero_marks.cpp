/*
 * Finds the weapon and foot nodes that effects follow, hangs a sabre mark found elsewhere under
 * the sabre, and can put the weapon pivot back to the rotation it had at construction.
 */
#include "heroes/figure/hero_marks.hpp"

#include "core/log.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A mark must move with the sabre, wherever the model has put it.
Handle<Node> MarkOnSabre(Handle<Node> model, std::string_view name) {
    const Handle<Node> mark = model->FindDeep(name);
    const Handle<Node> sabre = model->FindDeep("WEAPON_DAI_DAO");
    if (mark && sabre && mark->Parent() != sabre) {
        Log::Info("[ZARN3D] SLICE mark {} cha cu {} -> WEAPON_DAI_DAO", name,
                  mark->Parent()->Name());
        // The world pose is kept, so the mark stays where it was authored and only follows another
        // parent from now on.
        mark->SetParent(sabre, Keep::WorldPose);
    }
    return mark;
}

}  // namespace

// The rest rotation is read here, so this has to run before a layer turns the pivot.
HeroMarks::HeroMarks(Handle<Node> model, bool hasCore)
    : wPivot(model->FindDeep("WEAPON_PIVOT")),
      wPivotBase(wPivot ? wPivot->LocalRotation() : Quat()) {
    if (!hasCore) {
        return;
    }
    mTip = MarkOnSabre(model, "MARK_TIP");
    mMid = MarkOnSabre(model, "MARK_MID");
    mEdge = MarkOnSabre(model, "MARK_EDGE");
    mRoot = MarkOnSabre(model, "MARK_ROOT");
    footL = model->FindDeep("LeftFoot");
    footR = model->FindDeep("RightFoot");
}

void HeroMarks::ResetPivot() const {
    if (wPivot) {
        wPivot->SetLocalRotation(wPivotBase);
    }
}

}  // namespace Orvessa::Keepwright
