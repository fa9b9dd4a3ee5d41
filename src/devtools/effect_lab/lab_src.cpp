/*
 * Ages, moves and redraws the frame-set effects once a frame and moves walkers on, both by the
 * time since the last frame.
 */
#include "devtools/effect_lab/lab_src.hpp"

#include "devtools/effect_lab/lab_stage.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {

void LabSrc::Update() {
    t += Time::Delta();
    if (travel > 0) {
        GetNode()->SetPosition(glm::mix(from, to, Clamp01(t / travel)));
    }
    const int frame = FloorToInt(t * LabStage::kSheetFrameRate);
    if (IsOver(frame)) {
        GetNode()->Destroy();
        return;
    }
    // Rows of fpd frames follow one another: with fpd 8 and dir 2, frame 11 shows picture 3 + 16 =
    // 19.
    if (const int index = frame % a->fpd + a->fpd * dir; InRange(index, a->frames)) {
        sr->sprite = a->frames[index];
    }
    sr->sortingOrder = ZARN_TempArt::Order(GetNode()->Position().y, bias);
}

bool LabSrc::IsOver(int frame) const {
    return travel > 0 ? t >= travel : !loop && frame >= a->fpd;
}

void LabWalker::Update() {
    GetNode()->SetPosition(GetNode()->Position() + vel * Time::Delta());
}

}  // namespace Orvessa::Keepwright
