/*
 * Drives a figure by a clock: `Update` turns elapsed time into a frame number, and `Apply` adds
 * the direction to pick the sprite. `SetLoop` and `PlayOnce` merely change which action the clock
 * runs over, so a one-shot can end and fall back to the loop without its caller. Sets are fetched
 * on first use and kept per driver, failures included.
 */
#include "sprites/dir_sprite.hpp"

#include "engine/scene/time.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {

// Divides the parent's scale out: a size of 1 under a parent scaled (2, 4) gives (0.5, 0.25). The
// lower bound prevents a division by zero under a flattened parent, and the absolute value lets a
// mirrored parent still mirror its child.
Vec3 ScaleUnder(Handle<Node> parent, float size) {
    constexpr float kSmallestScale = 0.0001f;
    return {size / glm::max(glm::abs(Vec2(parent->WorldScale())), kSmallestScale), 1.0f};
}

Handle<ZARN_DirSprite> ZARN_DirSprite::Attach(Handle<Node> host, const std::string& visual,
                                              float scaleMul) {
    const Ref<FrameSet> standing = ZARN_TempArt::Load(visual, SpriteAction::kStand);
    if (!standing) {
        return {};
    }
    const Handle<Node> node = Node::Create("~ZARN_" + visual, host);
    // `kPixelsPerUnit` cancels the sprites' own 100 pixels per unit, so one sheet pixel ends up
    // `WorldPerPx() * CHAR_SCALE * scaleMul` wide in the world.
    const float size =
        ZARN_TempArt::WorldPerPx() * FrameSet::kPixelsPerUnit * ZARN_TempArt::CHAR_SCALE * scaleMul;
    node->SetLocalScale(ScaleUnder(host, size));

    const Handle<ZARN_DirSprite> driver = node->Add<ZARN_DirSprite>();
    // Must be set before the first lookup, because `sets_` is keyed by action alone and would keep
    // a set found under another name.
    driver->visual = visual;
    driver->renderer_ = node->Add<SpriteRenderer>();
    driver->Apply(*standing, 0);
    return driver;
}

float ZARN_DirSprite::OnceDuration(std::string_view action) {
    const FrameSet* set = Get(action);
    return set ? static_cast<float>(set->fpd) / FrameRate() : 0.0f;
}

void ZARN_DirSprite::FaceScreen(Vec2 direction) {
    if (const int sector = ZARN_TempArt::Dir8(direction); sector >= 0) {
        LastFaceVec = direction;
        dir = sector;
    }
}

void ZARN_DirSprite::SetLoop(std::string_view action) {
    if (!Has(action)) {
        return;
    }
    // Remembered even during a one-shot, which then hands over to the newest loop.
    loopAct_ = action;
    if (!once_ && current_ != action) {
        current_ = action;
        time_ = 0;
    }
}

void ZARN_DirSprite::PlayOnce(std::string_view action) {
    ++RequestCount;
    LastRequest = action;
    PlayOnceFrom(action, 0);
}

void ZARN_DirSprite::PlayOnceFrom(std::string_view action, int frame) {
    if (!Has(action)) {
        return;
    }
    current_ = action;
    once_ = true;
    // The start frame becomes elapsed time: frame 3 at 12 fps starts the clock at 0.25 s.
    time_ = static_cast<float>(std::max(frame, 0)) / FrameRate();
    ++OnceCount;
}

void ZARN_DirSprite::Update() {
    time_ += Time::Delta();
    const FrameSet* set = Get(current_);
    if (!set) {
        return;
    }
    const int frame = FloorToInt(time_ * fps);
    if (!once_ || frame < set->fpd) {
        Apply(*set, frame % set->fpd);
    } else if (destroyAfterOnce) {
        Apply(*set, set->fpd - 1);
        SetEnabled(false);
    } else {
        // The loop's first frame is applied at once, so the one-shot's last sprite does not linger
        // for another update.
        once_ = false;
        current_ = loopAct_;
        time_ = 0;
        if (const FrameSet* loop = Get(current_)) {
            Apply(*loop, 0);
        }
    }
}

// The map holds a reference to each set and never drops it, so the returned pointer stays valid as
// long as the driver lives.
const FrameSet* ZARN_DirSprite::Get(std::string_view action) {
    auto known = sets_.find(action);
    if (known == sets_.end()) {
        known = sets_.emplace(action, ZARN_TempArt::Load(visual, action)).first;
    }
    return known->second.get();
}

void ZARN_DirSprite::Apply(const FrameSet& set, int frame) {
    if (!renderer_) {
        return;
    }
    // A set with fewer directions shows its last one for higher sectors. With 6 frames per
    // direction, frame 2 of direction 3 is index 20; an index past the list leaves the old sprite
    // on show.
    const std::int64_t direction = Clamp(dir, 0, set.dirs - 1);
    if (const std::int64_t index = frame + direction * set.fpd; InRange(index, set.frames)) {
        renderer_->sprite = set.frames[index];
        frameIndex_ = static_cast<int>(index);
    }
    // Recomputed on each call, since the figure may have moved up or down the screen while its
    // frame stayed the same.
    renderer_->sortingOrder = ZARN_TempArt::Order(GetNode()->Position().y, orderBias);
}

}  // namespace Orvessa::Keepwright
