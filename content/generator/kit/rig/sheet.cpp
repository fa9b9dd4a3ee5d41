#include "content/generator/kit/rig/sheet.hpp"

#include <nlohmann/json.hpp>

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

/// 61.6 pixels of art for each metre, and 1.7115 metres for each model unit.
constexpr float kArtPixelsPerModelUnit = 105.4f;
constexpr float kFullDetail = 100;
constexpr float kPitch = 30;
constexpr int kSheetWidth = 1024;
constexpr int kGap = 2;
/// The feet on the canvas, from its top left: where layered heroes must have them.
constexpr glm::ivec2 kAnchor{160, 218};

struct Frame {
    Bitmap picture;
    glm::ivec2 feet;      ///< from the picture's bottom left
    glm::ivec2 place{0};  ///< in the sheet, from its top left
};

/// A picture just large enough for the figure, and for its feet.
Frame Shoot(const Mesh& posed, float facing, float pixelsPerUnit) {
    const glm::mat3 view(Placement{.pitch = kPitch}.Matrix() * TowardViewer(facing));
    Extent seen;
    for (const SubMesh& subMesh : posed.subMeshes) {
        for (const Vertex& vertex : subMesh.vertices) {
            seen.Include(view * vertex.position * pixelsPerUnit);
        }
    }
    const glm::ivec2 feet = glm::ivec2(glm::ceil(-glm::vec2(seen.low))) + 1;
    const glm::ivec2 size = feet + glm::ivec2(glm::ceil(glm::vec2(seen.high))) + 1;
    const Window window{
        .size = size, .pixelsPerUnit = pixelsPerUnit, .pivot = glm::vec2(feet) / glm::vec2(size)};
    return {.picture = Photograph(posed, window, facing, kPitch), .feet = feet};
}

Bitmap Pack(std::vector<Frame>& frames) {
    glm::ivec2 cursor(kGap);
    int bottom = 0;
    for (Frame& frame : frames) {
        const glm::ivec2 size = frame.picture.Size() + kGap;
        if (cursor.x + size.x > kSheetWidth) {
            cursor = {kGap, bottom};
        }
        frame.place = cursor;
        cursor.x += size.x;
        bottom = std::max(bottom, cursor.y + size.y);
    }
    Bitmap sheet({kSheetWidth, bottom});
    for (const Frame& frame : frames) {
        const glm::ivec2 size = frame.picture.Size();
        for (int y = 0; y < size.y; ++y) {
            std::copy_n(&frame.picture.At(0, y), size.x,
                        &sheet.At(frame.place.x, bottom - frame.place.y - size.y + y));
        }
    }
    return sheet;
}

nlohmann::json Describe(const Frame& frame) {
    const glm::ivec2 size = frame.picture.Size();
    return {{"x", frame.place.x},
            {"y", frame.place.y},
            {"w", size.x},
            {"h", size.y},
            {"ox", kAnchor.x - frame.feet.x},
            {"oy", kAnchor.y - (size.y - frame.feet.y)}};
}

}  // namespace

std::vector<std::string> SheetAction::Names() const {
    if (name == "at01") {
        return {"at01", "at02", "mg01"};
    }
    return {name};
}

float SheetAction::Seconds(const Figure& figure, int pose) const {
    const Clip* played = figure.FindClip(clip);
    if (!played) {
        return 0;
    }
    const int steps = played->timing.loops ? poses : std::max(poses - 1, 1);
    return glm::mix(from, to, static_cast<float>(pose) / steps) * played->timing.length;
}

std::vector<SheetAction> SheetActions() {
    return {{.name = "st01", .clip = "IDLE", .poses = 2, .hold = 12, .from = 0.25f, .to = 1.25f},
            {.name = "wlk", .clip = "RUN", .poses = 8},
            {.name = "at01", .clip = "ATTACK", .poses = 8, .from = 0.15f, .to = 0.85f},
            {.name = "bat", .clip = "HIT", .poses = 2, .hold = 2, .from = 0.3f, .to = 0.6f},
            {.name = "die", .clip = "DEATH", .poses = 4, .hold = 2, .from = 0.2f, .to = 0.8f}};
}

void Sheet::Write(Output& output, const std::string& key) const {
    output.WriteText(key + ".json", description);
    output.Write(key + ".png", png);
}

void Sheet::WriteTiming(Output& output, const std::string& key) const {
    output.WriteText("ZARN_DRIVER/" + key + ".json", description);
}

float SheetFacing(int direction) {
    return -360.0f * static_cast<float>(direction) / kSheetDirections;
}

glm::mat4 TowardViewer(float facing) {
    return Placement{.yaw = facing, .stretch = {-1, 1, 1}}.Matrix();
}

Sheet RenderSheet(const SheetAction& action, int detail, const std::function<Mesh(int)>& posed) {
    std::vector<Mesh> poses;
    for (int pose = 0; pose < action.poses; ++pose) {
        poses.push_back(posed(pose));
    }
    const float pixelsPerUnit = kArtPixelsPerModelUnit * static_cast<float>(detail) / kFullDetail;
    std::vector<Frame> frames;
    for (int direction = 0; direction < kSheetDirections; ++direction) {
        for (const Mesh& pose : poses) {
            frames.push_back(Shoot(pose, SheetFacing(direction), pixelsPerUnit));
        }
    }
    const Bitmap sheet = Pack(frames);

    nlohmann::json description = {{"dirs", kSheetDirections},
                                  {"fpd", action.FramesPerDirection()},
                                  {"anchorX", kAnchor.x},
                                  {"anchorY", kAnchor.y},
                                  {"ppu", detail}};
    for (const Frame& frame : frames) {
        for (int held = 0; held < action.hold; ++held) {
            description["frames"].push_back(Describe(frame));
        }
    }
    return {.description = description.dump(), .png = sheet.ToPng()};
}

Sheet RenderSheet(const SheetAction& action, int detail, const Figure& figure) {
    return RenderSheet(action, detail, [&](int pose) {
        return figure.Posed(action.clip, action.Seconds(figure, pose));
    });
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
