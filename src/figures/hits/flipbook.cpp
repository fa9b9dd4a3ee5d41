/*
 * Loads sheets of frames, cuts them into sprites and plays them on nodes of their own. Load keeps
 * each cut sheet by name, Spawn places a node and adds the component, and Update picks the frame
 * from the time since the start, so a slow game skips frames instead of lagging behind.
 */
#include "figures/hits/flipbook.hpp"

#include <map>

#include "core/log.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/time.hpp"
#include "services/resources/res.hpp"
#include "sprites/frame_set.hpp"
#include "sprites/temp_art.hpp"
#include "stage/fight_end.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kSortingOrder = 29400;

ZARN_Flipbook::Frames CutUp(const Ref<Texture>& sheet, const ZARN_Flipbook::Cut& cut) {
    auto frames = SheetFrames(sheet, {cut.columns, cut.rows});
    // Drops the unused cells at the end: a 4 by 4 sheet with a count of 14 loses its last two. A
    // count above the number of cells would add null sprites.
    frames.resize(cut.count);
    return std::make_shared<const std::vector<Ref<Sprite>>>(std::move(frames));
}

}  // namespace

ZARN_Flipbook::Frames ZARN_Flipbook::Load(const std::string& name, const Cut& cut) {
    // Keyed by name alone, so a later call with another cut gets the first one. A missing sheet is
    // not remembered, and each call looks for it and logs it again.
    static std::map<std::string, Frames> cache;
    if (const auto cached = cache.find(name); cached != cache.end()) {
        return cached->second;
    }
    const Ref<Texture> sheet = ZARN_Res::Load<Texture>("ZARN_VFX3D/" + name);
    if (!sheet) {
        Log::Info("[VFX3D] thieu {}", name);
        return nullptr;
    }
    const auto bytes = static_cast<std::int64_t>(sheet->Pixels().Pixels().size_bytes());
    TexBytes += bytes;
    Log::Info("[VFX3D] nap {} {}x{} RGBA32 mem {} KB", name, sheet->Width(), sheet->Height(),
              bytes / 1024);
    return cache[name] = CutUp(sheet, cut);
}

Handle<ZARN_Flipbook> ZARN_Flipbook::Spawn(Frames frames, const Placing& placing) {
    if (!frames || frames->empty()) {
        return {};
    }
    const Handle<Node> node = Stage::EndWithFight(Node::Create("~vfx3d"));
    node->SetLocalPose(placing.at, Euler(0, 0, placing.degrees),
                       {placing.width, placing.width * placing.squashY, 1});
    ++Plays;
    return node->Add<ZARN_Flipbook>(std::move(frames), placing.loop);
}

ZARN_Flipbook::ZARN_Flipbook(Frames frames, bool loop)
    : frames_(std::move(frames)), loop_(loop), fps_(Fps()), started_(Time::Now()) {}

void ZARN_Flipbook::OnCreated() {
    renderer_ = GetNode()->Add<SpriteRenderer>(frames_->front());
    renderer_->SetMaterial(ZARN_TempArt::Additive());
    renderer_->sortingOrder = kSortingOrder;
}

void ZARN_Flipbook::Update() {
    const int count = Count(*frames_);
    // At 20 frames a second, 0.33 s after the start gives frame 6.
    const int frame = FloorToInt((Time::Now() - started_) * fps_);
    if (!loop_ && frame >= count) {
        GetNode()->Destroy();
        return;
    }
    renderer_->sprite = frames_->at((frame % count + count) % count);
}

void ZARN_Flipbook::Fade(float seconds) {
    Run(FadeAway(seconds));
}

Steps ZARN_Flipbook::FadeAway(float seconds) {
    const float began = Time::Now();
    // With zero seconds the loop is skipped, so nothing is divided by zero and the node goes at
    // once.
    while (Time::Now() - began < seconds) {
        renderer_->color = kWhite.WithAlpha(1 - (Time::Now() - began) / seconds);
        co_await NextFrame();
    }
    GetNode()->Destroy();
}

}  // namespace Orvessa::Keepwright
