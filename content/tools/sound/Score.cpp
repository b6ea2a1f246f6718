#include "content/tools/sound/Score.h"

#include <algorithm>
#include <boost/json.hpp>
#include <cmath>
#include <sstream>
#include <stdexcept>
#include <string>

#include "content/tools/sound/Instruments.h"

namespace content {
namespace {

namespace json = boost::json;

double Number(const json::object& object, const char* key, double fallback) {
    auto* value = object.if_contains(key);
    return value ? value->to_number<double>() : fallback;
}

bool IsLoop(const json::object& score) { return score.contains("loop") && score.at("loop").as_bool(); }

double PitchOfNote(double midiNote) { return 440 * std::pow(2, (midiNote - 69) / 12); }

// Parses the note name at the beginning of a string, for example "F#" in "F#3". Returns the number of
// semitones above C and the length of the note name.
std::pair<int, std::size_t> ParseNoteName(const std::string& name) {
    const std::string semitones = "C.D.EF.G.A.B";  // the index of a note is its number of semitones above C
    const std::size_t tone = name.empty() || name[0] == '.' ? std::string::npos : semitones.find(name[0]);
    if (tone == std::string::npos) throw std::runtime_error("unknown note " + name);

    if (name.size() > 1 && name[1] == '#') return {int(tone) + 1, 2};
    if (name.size() > 1 && name[1] == 'b') return {int(tone) - 1, 2};
    return {int(tone), 1};
}

// The notes of each chord, in semitones above its root.
const std::map<std::string, std::vector<int>> chords = {
    {"", {0, 4, 7}},          {"m", {0, 3, 7}},         {"7", {4, 7, 10, 12}},  {"m7", {3, 7, 10, 12}},
    {"maj7", {4, 7, 11, 12}}, {"9", {4, 7, 10, 14}},    {"m9", {3, 7, 10, 14}}, {"maj9", {4, 7, 11, 14}},
    {"13", {4, 10, 14, 21}},  {"m11", {3, 10, 14, 17}}, {"69", {4, 7, 9, 14}},  {"sus", {5, 7, 10, 14}},
    {"7#9", {4, 10, 15}},     {"7b9", {4, 7, 10, 13}},  {"m6", {3, 7, 9, 14}},  {"dim", {0, 3, 6, 9}},
    {"m7b5", {3, 6, 10, 12}}, {"add9", {4, 7, 12, 14}}, {"5", {0, 7, 12}},
};

// Returns the pitches of a chord. All chords are voiced around middle C, which keeps successive chords close
// to each other. If the two lowest or highest notes are only a semitone apart, which sounds harsh, one of
// them is moved by an octave.
std::vector<double> ChordPitches(const std::string& name) {
    const auto [root, rootLength] = ParseNoteName(name);
    const auto chord = chords.find(name.substr(rootLength));
    if (chord == chords.end()) throw std::runtime_error("unknown chord " + name);

    // Move each note to the octave that begins with the G below middle C.
    constexpr int lowestNote = 55;
    constexpr int octave = 12;
    std::vector<int> notes;
    for (int semitones : chord->second) {
        const int semitonesAboveG = (root + semitones + 5) % octave;  // C is five semitones above G
        notes.push_back(lowestNote + semitonesAboveG);
    }
    std::sort(notes.begin(), notes.end());

    const bool isTopHarsh = notes[notes.size() - 1] - notes[notes.size() - 2] == 1;
    const bool isBottomHarsh = notes[1] - notes[0] == 1;
    if (isTopHarsh)
        notes.back() -= octave;
    else if (isBottomHarsh)
        notes.front() += octave;
    std::sort(notes.begin(), notes.end());

    std::vector<double> pitches;
    for (int note : notes) pitches.push_back(PitchOfNote(note));
    return pitches;
}

// Returns the pitches of a note ("D2"), several notes ("D2+A2") or a chord ("Dm9").
std::vector<double> ParsePitches(const std::string& token) {
    std::vector<double> pitches;
    std::istringstream notes(token);
    for (std::string name; std::getline(notes, name, '+');) {
        const auto [tone, toneLength] = ParseNoteName(name);
        const bool isNote =
            name.size() == toneLength + 1 && std::isdigit(static_cast<unsigned char>(name[toneLength]));
        if (!isNote) return ChordPitches(token);

        const int octave = name[toneLength] - '0';
        pitches.push_back(PitchOfNote(12 * (octave + 1) + tone));
    }
    return pitches;
}

std::vector<std::string> SplitIntoSteps(const std::string& bar) {
    std::vector<std::string> steps;
    std::istringstream words(bar);
    for (std::string word; words >> word;) {
        const bool isDrumPattern = word.find_first_not_of("xXo.-") == std::string::npos;
        if (isDrumPattern) {
            for (char symbol : word) steps.emplace_back(1, symbol);
        } else {
            steps.push_back(word);
        }
    }
    return steps;
}

struct Event {
    double start;        // in bars, from the beginning of the instrument's part
    double length;       // in bars
    std::string symbol;  // a note, a chord or a drum beat, as written in the score
};

// Adds the notes and drum beats of the bar with the given index to a part's events.
void AddEventsOfBar(const std::string& bar, int barIndex, std::vector<Event>& events) {
    const std::vector<std::string> steps = SplitIntoSteps(bar);
    // Steps can be as short as a 32nd note or, in triplets, a 48th of the bar.
    const bool isRegular = !steps.empty() && (48 % steps.size() == 0 || 32 % steps.size() == 0);
    if (!isRegular)
        throw std::runtime_error("a bar can't have " + std::to_string(steps.size()) + " steps: " + bar);

    const double length = 1.0 / steps.size();
    for (std::size_t i = 0; i < steps.size(); ++i) {
        const bool isHold = steps[i] == "-";
        const bool isSilence = steps[i] == ".";
        if (isHold && !events.empty())
            events.back().length += length;
        else if (!isHold && !isSilence)
            events.push_back({.start = barIndex + i * length, .length = length, .symbol = steps[i]});
    }
}

// Returns the notes and drum beats of a part, and its length in bars.
std::pair<std::vector<Event>, int> ParseEvents(const json::object& part) {
    const std::string order = part.contains("order") ? json::value_to<std::string>(part.at("order")) : "a";
    std::vector<Event> events;
    int barCount = 0;
    for (char patternName : order) {
        std::istringstream pattern(json::value_to<std::string>(part.at(std::string(1, patternName))));
        for (std::string bar; std::getline(pattern, bar, '|');) {
            AddEventsOfBar(bar, barCount, events);
            ++barCount;
        }
    }
    return {events, barCount};
}

// Reads the settings that the parts of a song and the individual sounds of an effect have in common.
Stroke ReadStroke(const json::object& description) {
    Stroke stroke;
    for (auto& [key, value] : description)
        if (value.is_number()) stroke.parameters[key] = value.to_number<double>();
    stroke.loudness = float(Number(description, "loud", 0.8));
    stroke.pan = float(Number(description, "pan", 0));
    return stroke;
}

class Song {
public:
    explicit Song(const json::object& score)
        : tempo(Number(score, "tempo", 100)),
          swing(Number(score, "swing", 0.5)),
          looseness(Number(score, "loose", 1)) {}

    // Converts a position in bars to a time in seconds. Swing lengthens the first of two sixteenth notes and
    // shortens the second one.
    double Seconds(double bar) const {
        constexpr int pairsPerBar = 8;
        const double position = bar * pairsPerBar;
        const double pairIndex = std::floor(position + 1e-9);
        const double fraction = std::max(0.0, position - pairIndex);
        const double swungFraction =
            fraction < 0.5 ? fraction * 2 * swing : swing + (fraction - 0.5) * 2 * (1 - swing);
        return (pairIndex + swungFraction) / pairsPerBar * 240 / tempo;  // a bar has four beats
    }

    // Plays a part and repeats it until the end of the song.
    void PlayPart(const json::object& part, int barCount, Mix& mix) const {
        const auto [events, partLength] = ParseEvents(part);
        for (int firstBar = 0; firstBar < barCount; firstBar += std::max(1, partLength))
            for (const Event& event : events)
                if (firstBar + event.start < barCount) PlayEvent(part, event, firstBar + event.start, mix);
    }

private:
    // Plays a note, a chord or a drum beat. `start` is in bars, from the beginning of the song.
    void PlayEvent(const json::object& part, const Event& event, double start, Mix& mix) const {
        const std::string instrument(part.at("play").as_string());
        Stroke stroke = ReadStroke(part);
        std::string symbol = event.symbol;
        const char accent = symbol.back();
        const bool isLouder = accent == '!' || accent == 'X';
        const bool isSofter = accent == '?' || accent == 'o';
        if (accent == '!' || accent == '?') symbol.pop_back();
        if (isLouder) stroke.loudness *= 1.35f;
        if (isSofter) stroke.loudness *= 0.45f;

        const double variation = VariationAt(start, instrument);
        const double delay = (variation * 0.012 + Number(part, "late", 0)) * looseness;
        stroke.start = std::max(0.0, Seconds(start) + delay);
        stroke.loudness *= float(1 + variation * 0.16 * looseness);
        stroke.seconds = Seconds(start + event.length) - Seconds(start);
        stroke.seconds *= Number(part, "hold", 0.95);

        const bool isDrumBeat = symbol == "x" || symbol == "X" || symbol == "o";
        const std::vector<double> pitches =
            isDrumBeat ? std::vector{Number(part, "pitch", 110)} : ParsePitches(symbol);
        const double strumDelay = Number(part, "strum", 0);
        for (double pitch : pitches) {
            stroke.pitch = pitch;
            Play(instrument, stroke, mix);
            stroke.start += strumDelay;
        }
    }

    // Returns a number from -0.5 to 0.5 that varies timing and loudness slightly, like a human player. It
    // looks random, but is identical in every build.
    static double VariationAt(double start, const std::string& instrument) {
        const double noise = std::sin(start * 131.7 + instrument.size() * 7.1 + instrument[0]) * 43758.5453;
        return noise - std::floor(noise) - 0.5;
    }

    double tempo, swing, looseness;
};

// Returns the number of bars of a song. By default, this is the length of its longest part.
int BarCountOf(const json::object& score) {
    if (score.contains("bars")) return int(Number(score, "bars", 0));

    int barCount = 0;
    for (auto& part : score.at("parts").as_array())
        barCount = std::max(barCount, ParseEvents(part.as_object()).second);
    return barCount;
}

// Returns the song without reverberation. `reverbInput` receives the sound to reverberate, in which each part
// is as loud as its key "room" specifies.
Mix PlaySong(const json::object& score, Mix& reverbInput) {
    const Song song(score);
    const int barCount = BarCountOf(score);
    const bool isLoop = IsLoop(score);
    const double seconds = song.Seconds(barCount) + (isLoop ? 0 : Number(score, "tail", 1));

    Mix mix(seconds, isLoop);
    reverbInput = Mix(seconds, isLoop);
    for (auto& part : score.at("parts").as_array()) {
        Mix partMix(seconds, isLoop);
        song.PlayPart(part.as_object(), barCount, partMix);
        mix.Add(partMix, 1);
        reverbInput.Add(partMix, float(Number(part.as_object(), "room", 0.15)));
    }
    return mix;
}

// Returns the pitches of an individual sound, whose key "pitch" contains a frequency in hertz or a note.
std::vector<double> PitchesOf(const json::object& description) {
    const json::value* pitch = description.if_contains("pitch");
    if (!pitch) return {440};
    if (pitch->is_string()) return ParsePitches(std::string(pitch->as_string()));
    return {pitch->to_number<double>()};
}

// Returns a sound effect without reverberation.
Mix PlayStrokes(const json::object& score) {
    std::vector<std::pair<std::string, Stroke>> strokes;
    double end = 0;
    for (auto& item : score.at("strokes").as_array()) {
        const json::object& description = item.as_object();
        Stroke stroke = ReadStroke(description);
        stroke.start = Number(description, "at", 0);
        stroke.seconds = Number(description, "seconds", 0.2);
        const std::string instrument(description.at("play").as_string());
        for (double pitch : PitchesOf(description)) {
            stroke.pitch = pitch;
            strokes.emplace_back(instrument, stroke);
        }
        end = std::max(end, stroke.start + stroke.seconds);
    }

    const bool isLoop = IsLoop(score);
    const double seconds = isLoop ? Number(score, "seconds", end) : end + Number(score, "tail", 0.15);
    Mix mix(seconds, isLoop);
    for (auto& [instrument, stroke] : strokes) Play(instrument, stroke, mix);
    return mix;
}

}  // namespace

Mix PlayScore(const json::object& score) {
    const bool isSong = score.contains("parts");
    Mix reverb(0, false);  // receives the sound to reverberate
    Mix mix = isSong ? PlaySong(score, reverb) : PlayStrokes(score);
    if (!isSong) reverb = mix;

    const float roomSize = float(Number(score, "room", isSong ? 0.5 : 0.1));
    if (roomSize > 0) {
        reverb.Reverberate(roomSize);
        mix.Add(reverb, isSong ? 1 : roomSize);
    }

    mix.RemoveRumble();
    if (!IsLoop(score)) mix.FadeEnds(0, isSong ? 0.5 : 0.03);
    mix.Master(-1.5f, float(Number(score, "loud", -16)));
    return mix;
}

}  // namespace content
