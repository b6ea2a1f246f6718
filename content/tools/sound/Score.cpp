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

double Number(const json::object& from, const char* key, double fallback) {
    auto* value = from.if_contains(key);
    return value ? value->to_number<double>() : fallback;
}

double PitchOfNote(double midiNote) { return 440 * std::pow(2, (midiNote - 69) / 12); }

// Parses the note name at the beginning of a string, for example "F#" in "F#3". Returns the number of
// semitones above C and the length of the note name.
std::pair<int, std::size_t> ParseNoteName(const std::string& name) {
    std::size_t tone = std::string("C.D.EF.G.A.B").find(name.empty() ? '?' : name[0]);
    if (tone == std::string::npos || name[0] == '.') throw std::runtime_error("unknown note " + name);
    if (name.size() > 1 && name[1] == '#') return {int(tone) + 1, 2};
    if (name.size() > 1 && name[1] == 'b') return {int(tone) - 1, 2};
    return {int(tone), 1};
}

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
    auto [root, end] = ParseNoteName(name);
    auto found = chords.find(name.substr(end));
    if (found == chords.end()) throw std::runtime_error("unknown chord " + name);
    std::vector<int> notes;
    for (int step : found->second) notes.push_back(55 + (root + step + 5) % 12);
    std::sort(notes.begin(), notes.end());
    if (notes.back() - notes.end()[-2] == 1)
        notes.back() -= 12;
    else if (notes[1] - notes[0] == 1)
        notes[0] += 12;
    std::sort(notes.begin(), notes.end());
    std::vector<double> pitches;
    for (int note : notes) pitches.push_back(PitchOfNote(note));
    return pitches;
}

std::vector<double> ParsePitches(const std::string& token) {
    std::vector<double> pitches;
    std::istringstream notes(token);
    for (std::string name; std::getline(notes, name, '+');) {
        auto [tone, end] = ParseNoteName(name);
        if (end + 1 != name.size() || !std::isdigit(static_cast<unsigned char>(name[end])))
            return ChordPitches(token);
        pitches.push_back(PitchOfNote(12 * (name[end] - '0' + 1) + tone));
    }
    return pitches;
}

std::vector<std::string> SplitIntoSteps(const std::string& bar) {
    std::vector<std::string> steps;
    std::istringstream words(bar);
    for (std::string word; words >> word;) {
        if (word.find_first_not_of("xXo.-") == std::string::npos)
            for (char c : word) steps.emplace_back(1, c);
        else
            steps.push_back(word);
    }
    return steps;
}

struct Event {
    double bar;          // start time in bars, from the beginning of the instrument's part
    double length;       // in bars
    std::string symbol;  // a note, a chord or a drum beat, as written in the score
};

// Returns the notes and drum beats of a part, and its length in bars.
std::pair<std::vector<Event>, int> ParseEvents(const json::object& part) {
    std::vector<Event> events;
    int bars = 0;
    for (char letter :
         json::value_to<std::string>(part.contains("order") ? part.at("order") : json::value("a"))) {
        std::istringstream pattern(json::value_to<std::string>(part.at(std::string(1, letter))));
        for (std::string bar; std::getline(pattern, bar, '|'); ++bars) {
            auto steps = SplitIntoSteps(bar);
            if (steps.empty() || (48 % steps.size() != 0 && 32 % steps.size() != 0))
                throw std::runtime_error("a bar can't have " + std::to_string(steps.size()) +
                                         " steps: " + bar);
            for (std::size_t i = 0; i < steps.size(); ++i) {
                double length = 1.0 / steps.size();
                if (steps[i] == "-" && !events.empty())
                    events.back().length += length;
                else if (steps[i] != "." && steps[i] != "-")
                    events.push_back({bars + i * length, length, steps[i]});
            }
        }
    }
    return {events, bars};
}

class Song {
public:
    explicit Song(const json::object& score)
        : tempo(Number(score, "tempo", 100)),
          swing(Number(score, "swing", 0.5)),
          looseness(Number(score, "loose", 1)) {}

    double Seconds(double bar) const {
        double position = bar * 8, pairIndex = std::floor(position + 1e-9),
               fraction = std::max(0.0, position - pairIndex);
        double swungFraction =
            fraction < 0.5 ? fraction * 2 * swing : swing + (fraction - 0.5) * 2 * (1 - swing);
        return (pairIndex + swungFraction) / 8 * 240 / tempo;
    }

    void PlayPart(const json::object& part, int bars, Mix& mix) const {
        auto [events, length] = ParseEvents(part);
        std::string instrument(part.at("play").as_string());
        for (int from = 0; from < bars; from += std::max(1, length))
            for (const Event& event : events)
                if (from + event.bar < bars) PlayEvent(part, instrument, event, from, mix);
    }

private:
    void PlayEvent(const json::object& part, const std::string& instrument, Event event, int from,
                   Mix& mix) const {
        Stroke stroke;
        for (auto& [key, value] : part)
            if (value.is_number()) stroke.parameters[key] = value.to_number<double>();
        stroke.loudness = float(Number(part, "loud", 0.8));
        stroke.pan = float(Number(part, "pan", 0));
        char mark = event.symbol.back();
        if (mark == '!' || mark == '?') event.symbol.pop_back();
        if (mark == '!' || mark == 'X') stroke.loudness *= 1.35f;
        if (mark == '?' || mark == 'o') stroke.loudness *= 0.45f;

        // Varies timing and loudness slightly, like a human player, but identically in every build.
        double bar = from + event.bar,
               variation = std::sin(bar * 131.7 + instrument.size() * 7.1 + instrument[0]) * 43758.5453;
        variation = variation - std::floor(variation) - 0.5;
        stroke.at = std::max(0.0, Seconds(bar) + (variation * 0.012 + Number(part, "late", 0)) * looseness);
        stroke.loudness *= float(1 + variation * 0.16 * looseness);
        stroke.seconds = Seconds(bar + event.length) - Seconds(bar);
        stroke.seconds *= Number(part, "hold", 0.95);

        bool isStroke =
            event.symbol.size() == 1 && std::string("xXo").find(event.symbol) != std::string::npos;
        std::vector<double> pitches =
            isStroke ? std::vector{Number(part, "pitch", 110)} : ParsePitches(event.symbol);
        double strumDelay = Number(part, "strum", 0);
        for (double pitch : pitches) {
            stroke.pitch = pitch;
            Play(instrument, stroke, mix);
            stroke.at += strumDelay;
        }
    }

    double tempo, swing, looseness;
};

Mix PlaySong(const json::object& score, Mix& reverbInput) {
    Song song(score);
    int bars = int(Number(score, "bars", 0));
    for (auto& part : score.at("parts").as_array())
        if (!score.contains("bars")) bars = std::max(bars, ParseEvents(part.as_object()).second);
    bool isLoop = score.contains("loop") && score.at("loop").as_bool();
    double seconds = song.Seconds(bars) + (isLoop ? 0 : Number(score, "tail", 1));

    Mix mix(seconds, isLoop);
    reverbInput = Mix(seconds, isLoop);
    for (auto& part : score.at("parts").as_array()) {
        Mix partMix(seconds, isLoop);
        song.PlayPart(part.as_object(), bars, partMix);
        mix.Add(partMix, 1);
        reverbInput.Add(partMix, float(Number(part.as_object(), "room", 0.15)));
    }
    return mix;
}

Mix PlayStrokes(const json::object& score) {
    std::vector<std::pair<std::string, Stroke>> strokes;
    double end = 0;
    for (auto& item : score.at("strokes").as_array()) {
        const json::object& from = item.as_object();
        Stroke stroke;
        for (auto& [key, value] : from)
            if (value.is_number()) stroke.parameters[key] = value.to_number<double>();
        stroke.at = Number(from, "at", 0);
        stroke.seconds = Number(from, "seconds", 0.2);
        stroke.loudness = float(Number(from, "loud", 0.8));
        stroke.pan = float(Number(from, "pan", 0));
        std::vector<double> pitches{440};
        if (auto* pitch = from.if_contains("pitch"))
            pitches = pitch->is_string() ? ParsePitches(std::string(pitch->as_string()))
                                         : std::vector{pitch->to_number<double>()};
        for (double pitch : pitches) {
            stroke.pitch = pitch;
            strokes.emplace_back(std::string(from.at("play").as_string()), stroke);
        }
        end = std::max(end, stroke.at + stroke.seconds);
    }
    bool isLoop = score.contains("loop") && score.at("loop").as_bool();
    Mix mix(isLoop ? Number(score, "seconds", end) : end + Number(score, "tail", 0.15), isLoop);
    for (auto& [instrument, stroke] : strokes) Play(instrument, stroke, mix);
    return mix;
}

}  // namespace

Mix PlayScore(const json::object& score) {
    Mix reverb(0, false);
    bool isSong = score.contains("parts");
    Mix mix = isSong ? PlaySong(score, reverb) : PlayStrokes(score);
    bool isLoop = score.contains("loop") && score.at("loop").as_bool();
    if (!isSong) reverb = mix;
    float size = float(Number(score, "room", isSong ? 0.5 : 0.1));
    if (size > 0) {
        reverb.Reverberate(size);
        mix.Add(reverb, isSong ? 1 : size);
    }
    mix.RemoveRumble();
    if (!isLoop) mix.FadeEnds(0, isSong ? 0.5 : 0.03);
    mix.Master(-1.5f, float(Number(score, "loud", -16)));
    return mix;
}

}  // namespace content
