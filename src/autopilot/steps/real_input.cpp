/*
 * Passes input commands to an outside program through three text files and waits for its answers.
 * OfferRealInput empties the exchange and announces the window's size; after that RealInput
 * appends a numbered line and reads the answer file each frame until the same number turns up.
 * RealClick and RealText only build commands for it.
 */
#include "autopilot/steps/real_input.hpp"

#include "core/files.hpp"
#include "core/strings.hpp"
#include "data/player_text.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr const char* kReady = "chat_ready.txt";
constexpr const char* kRequests = "chat_input_req.txt";
constexpr const char* kAnswers = "chat_input_ack.txt";

// It is not reset when the files are emptied, so a number is never used twice in one run of the
// program.
int chatSeq = 0;  ///< the number of the last command

/// What follows the number on the first line that begins with it.
std::optional<std::string> AnswerTo(Autopilot& run, int number) {
    constexpr std::string_view kByteOrderMark = "\uFEFF";
    // A file that is missing or cannot be read counts as no answer yet. A byte order mark would
    // keep the first line from beginning with its number.
    const std::string text =
        Strings::Replace(Files::ReadText(run.PathFor(kAnswers)).value_or(""), kByteOrderMark, "");
    // The space belongs to the match: without it, command 1 would take the answer "12 OK".
    const std::string beginning = fmt::format("{} ", number);
    for (const std::string& line : Strings::Words(text, "\r\n")) {
        if (line.starts_with(beginning)) {
            return line.substr(beginning.size());
        }
    }
    return std::nullopt;
}

}  // namespace

void OfferRealInput(Autopilot& run) {
    run.Save(run.PathFor(kRequests), "");
    run.Save(run.PathFor(kAnswers), "");
    // Written last, so that whoever waits for this file finds the other two already emptied.
    run.Save(run.PathFor(kReady), fmt::format("{} {}", Screen::Width(), Screen::Height()));
}

Steps RealInput(Autopilot& run, std::string cmd, float timeout) {
    const int number = ++chatSeq;
    // The stream is a temporary, so the line is flushed and the file closed before the waiting
    // begins.
    std::ofstream(run.PathFor(kRequests), std::ios::app) << number << ' ' << cmd << '\n';

    std::optional<std::string> answer;
    // Unscaled time keeps the limit the same when the game is slowed or paused.
    for (float waited = 0; waited < timeout; waited += Time::UnscaledDelta()) {
        answer = AnswerTo(run, number);
        if (answer) {
            break;
        }
        co_await NextFrame();
    }
    if (!answer) {
        run.L("  input {}: {} -> KHONG CO ACK (tool ngoai khong chay?)", number, cmd);
        co_return;
    }
    run.L("  input {}: {} -> {}", number, cmd, *answer);
    co_await RealSeconds(0.35f);
}

Steps RealClick(Autopilot& run, Int2 pixel, std::string label, bool four) {
    co_await RealInput(
        run, fmt::format("{} {} {} {}", four ? "CLICK4" : "CLICK", pixel.x, pixel.y, label));
}

Steps RealText(Autopilot& run, std::string text) {
    // Encoding keeps spaces and line breaks in the text from breaking the one-line command.
    co_await RealInput(run, "TYPE " + Data::EncodeString(text));
}

}  // namespace Orvessa::Keepwright
