// Lines that the hero's layers write for the test tools.
#pragma once

#include <string>
#include <string_view>

namespace Orvessa::Keepwright {

/// In test mode it keeps everything; otherwise only its latest lines, as nobody empties it.
class TraceLog {
public:
    static constexpr std::size_t kMaxBytes = 64 * 1024;

    /// Adds the line break.
    void AppendLine(std::string_view line);
    void Clear() { text_.clear(); }
    const std::string& Text() const { return text_; }

private:
    std::string text_;
};

/// Of all figures: a row for each frame of a swing, and events that begin with "#".
inline TraceLog SliceCsv;
/// The columns of those rows.
inline constexpr std::string_view kSliceCsvHeader = "t,tip_speed,hold,lx,ly,lz,rx,ry,rz,w_n1";

/// Adds "#EV,<attack time>,<what>" to `SliceCsv`.
void LogSliceEvent(float attackTime, std::string_view what);

}  // namespace Orvessa::Keepwright
