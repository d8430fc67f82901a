/*
 * Builds a Score from the lines of a sound file, whose first word decides how each is read: a
 * setting for the whole sound, or a chord whose notes share voice, start, length and level. Lines
 * may stand in any order; a later setting replaces an earlier one, while chords add up. After a
 * call to fail, the code relies on it not returning.
 */
#include "bake/sounds/Score.h"

#include <fmt/core.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <span>
#include <string>
#include <string_view>

namespace quellan::bake::sounds {

namespace {

constexpr double MAX_NUMBER = 600;
// In the order of Voice, because readChord casts the position found here to the enum.
constexpr std::array<std::string_view, 4> VOICE_NAMES{"bell", "blip", "pad", "wind"};
constexpr std::array<std::string_view, 12> NOTE_NAMES{"C", "C#", "D", "D#", "E", "F", "F#", "G", "G#", "A", "A#", "B"};
constexpr double CONCERT_PITCH = 440;
/// A4, in semitones above C0.
constexpr int CONCERT_NOTE = 57;
constexpr size_t FIRST_PITCH_WORD = 4;

double numberAt(const Source& source, const Source::Line& line, size_t index) {
    const std::string word = index < line.words.size() ? line.words[index] : "";
    double value = -1;
    const auto parsed = std::from_chars(word.data(), word.data() + word.size(), value);
    // A missing word counts as empty text, which leaves the value at -1 and so out of range. The
    // negated test also rejects "nan".
    if (parsed.ptr != word.data() + word.size() || !(value >= 0 && value <= MAX_NUMBER)) {
        source.fail(line.number, fmt::format("word {} must be a number from 0 to {}", index + 1, MAX_NUMBER));
    }
    return value;
}

double pitchOf(std::string_view word, const Source& source, const Source::Line& line) {
    const auto name = std::find(NOTE_NAMES.begin(), NOTE_NAMES.end(), word.substr(0, word.size() - 1));
    if (name == NOTE_NAMES.end() || word.back() < '0' || word.back() > '8') {
        source.fail(line.number, fmt::format("\"{}\" is not a note like F#4", word));
    }
    // F#4 gives 4 * 12 + 6 - 57 = -3 semitones, so 440 * 2^(-3/12), about 370 Hz.
    const auto semitones = static_cast<double>((word.back() - '0') * 12 + (name - NOTE_NAMES.begin()) - CONCERT_NOTE);
    return CONCERT_PITCH * std::exp2(semitones / 12);
}

void readChord(const Source& source, const Source::Line& line, std::vector<Note>& notes) {
    const auto voice = std::find(VOICE_NAMES.begin(), VOICE_NAMES.end(), line.words[0]);
    if (voice == VOICE_NAMES.end() || line.words.size() <= FIRST_PITCH_WORD) {
        source.fail(line.number, "expected: bell|blip|pad|wind start length level notes...");
    }
    for (const std::string_view word : std::span(line.words).subspan(FIRST_PITCH_WORD)) {
        // Without a ">", this is npos, and npos + 1 wraps to 0, so both pitches come from the
        // whole word.
        const size_t glide = word.find('>');
        notes.push_back({static_cast<Voice>(voice - VOICE_NAMES.begin()), numberAt(source, line, 1),
                         numberAt(source, line, 2), numberAt(source, line, 3),
                         pitchOf(word.substr(0, glide), source, line), pitchOf(word.substr(glide + 1), source, line)});
    }
}

} // namespace

Score Score::read(const Source& source) {
    Score score;
    for (const Source::Line& line : source.lines()) {
        if (line.words[0] == "once" || line.words[0] == "loop") {
            score.loop = line.words[0] == "loop";
            score.length = numberAt(source, line, 1);
        } else if (line.words[0] == "echo") {
            score.echoDelay = numberAt(source, line, 1);
            score.echoLevel = numberAt(source, line, 2);
        } else {
            readChord(source, line, score.notes);
        }
    }
    // Also catches a file that never sets a length.
    if (score.length < 0.01) {
        source.fail(1, "needs a length: \"once <seconds>\" or \"loop <seconds>\"");
    }
    return score;
}

} // namespace quellan::bake::sounds
