#include "content/tools/sound/Instruments.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>
#include <stdexcept>
#include <vector>

namespace content {
namespace {

constexpr double Turn = 2 * std::numbers::pi;

// A random number generator that is seeded from the stroke, so that builds are reproducible.
class Random {
public:
    explicit Random(const Stroke& stroke)
        : state(std::uint64_t(stroke.at * 7919 + stroke.pitch * 104729 + stroke.pan * 1299709 + 1)) {
        for (int i = 0; i < 8; ++i) Next();
    }
    float Next() {  // -1 to 1
        state = state * 6364136223846793005u + 1442695040888963407u;
        return float(std::int32_t(state >> 32)) / 2147483648.0f;
    }

private:
    std::uint64_t state;
};

// A state-variable filter with low-pass, band-pass and high-pass output.
class Filter {
public:
    struct Bands {
        float low, band, high;
    };
    Bands Next(float in, double pitch, double narrow) {
        double f = 2 * std::sin(std::numbers::pi * std::min(pitch, SampleRate / 6.5) / SampleRate);
        double high = in - low - band / narrow;
        band += f * high;
        low += f * band;
        return {float(low), float(band), float(high)};
    }

private:
    double low = 0, band = 0;
};

double Slide(double from, double to, double fraction) {
    return from * std::pow(to / from, std::clamp(fraction, 0., 1.));
}

// Rises during the attack, then decays to a thousandth at the end.
double Envelope(double t, double attack, double seconds) {
    double up = attack > 0 ? std::min(1.0, t / attack) : 1;
    return up * std::exp(-6.9 * std::max(0.0, t - attack) / std::max(0.001, seconds - attack));
}

// Stays at full strength for `seconds`, then fades out during `release`.
double Held(double t, double attack, double seconds, double release) {
    double up = std::min(1.0, t / attack), down = std::clamp((seconds + release - t) / release, 0.0, 1.0);
    return up * up * (3 - 2 * up) * down * down;
}

template <class Sound>  // (seconds since the start) -> sample value
void Write(const Stroke& stroke, Mix& mix, double seconds, Sound sound) {
    float angle = (stroke.pan + 1) * float(std::numbers::pi) / 4;
    float left = std::cos(angle) * stroke.loud * 1.414f, right = std::sin(angle) * stroke.loud * 1.414f;
    auto start = std::size_t(std::max(0.0, stroke.at) * SampleRate);
    for (std::size_t i = 0; i < std::size_t(seconds * SampleRate); ++i) {
        float value = float(sound(double(i) / SampleRate));
        mix.Add(start + i, value * left, value * right);
    }
}

// Strings

struct StringKind {
    double ring;    // decay time in seconds, for the lowest strings
    double bright;  // 0 dull to 1 bright
    double pick;    // plucking position, as a fraction of the string's length
    double open;    // fraction of the overtones that the body of the instrument radiates
};

void PlayString(const Stroke& s, Mix& mix, const StringKind& kind) {
    Random random(s);
    // Compensates the delay of the low-pass filter.
    double period = SampleRate / s.pitch - (0.5 - kind.bright * 0.5);
    std::vector<float> line(std::size_t(period) + 2);
    float dull = 0;
    for (float& value : line) value = dull += (random.Next() - dull) * float(0.15 + 0.85 * kind.bright);
    std::size_t pick = std::max<std::size_t>(1, std::size_t(line.size() * kind.pick));
    std::vector<float> plucked = line;
    double power = 0;
    for (std::size_t i = 0; i < line.size(); ++i) {
        line[i] = plucked[i] - plucked[(i + pick) % line.size()];
        power += line[i] * line[i];
    }
    for (float& value : line) value *= float(0.3 / std::sqrt(power / line.size()));

    double keep = std::pow(0.001, 1 / (kind.ring * s.pitch)), fraction = period - std::floor(period);
    std::size_t length = std::size_t(period), at = 0;
    float before = 0, passed = 0;
    Write(s, mix, std::min(kind.ring, s.seconds + 0.12), [&](double t) {
        // A fractional delay keeps the string in tune. Averaging neighbouring samples damps high frequencies
        // with time.
        std::size_t a = (at + line.size() - length) % line.size(), b = (a + line.size() - 1) % line.size();
        float out = float(line[a] * (1 - fraction) + line[b] * fraction);
        float soft = float(kind.bright * 0.5 + 0.5) * out + float(0.5 - kind.bright * 0.5) * before;
        before = out;
        line[at] = soft * float(keep);
        at = (at + 1) % line.size();
        passed += (out - passed) * float(kind.open);
        double stop = t < s.seconds ? 1 : std::exp(-(t - s.seconds) * 45);
        return passed * stop;
    });
}

void Bass(const Stroke& s, Mix& mix) {
    PlayString(s, mix, {3.5, 0.12, 0.28, 0.13});
    double phase = 0;  // a sine wave adds the fundamental that the body of the instrument radiates
    Write(s, mix, s.seconds + 0.08, [&](double t) {
        phase += Turn * s.pitch / SampleRate;
        return 0.26 * (std::sin(phase) + 0.3 * std::sin(2 * phase)) * Held(t, 0.012, s.seconds, 0.08) *
               std::exp(-t * 1.6);
    });
    Random random(s);
    Filter thumb;
    Write(s, mix, 0.02,
          [&](double t) { return 0.25 * thumb.Next(random.Next(), 700, 1).band * Envelope(t, 0.001, 0.02); });
}

void Guitar(const Stroke& s, Mix& mix) { PlayString(s, mix, {1.6, 0.55, 0.13, 0.5}); }

// Muted strings: a short, percussive scratch through a filter that opens quickly (wah-wah).
void Scratch(const Stroke& s, Mix& mix) {
    Random random(s);
    Filter mouth;
    double phase = 0;
    Write(s, mix, 0.09, [&](double t) {
        phase += s.pitch / SampleRate;
        double string = (phase - std::floor(phase) - 0.5) * 0.7 + random.Next() * 0.5;
        return mouth.Next(float(string), Slide(700, 2400, t / 0.05), 3).band * Envelope(t, 0.003, 0.08) * 2.2;
    });
}

// Keys and bells

void Keys(const Stroke& s, Mix& mix) {  // an electric piano
    double phase = 0, tine = 0;
    Write(s, mix, std::min(4.0, s.seconds + 0.25), [&](double t) {
        phase += Turn * s.pitch / SampleRate, tine += Turn * s.pitch * 7.02 / SampleRate;
        double bite = (0.35 + 0.9 * s.loud) * std::exp(-t * 3.2) + 0.16;
        double body = std::sin(phase + bite * std::sin(phase)) + 0.25 * std::sin(phase * 2.003);
        double ping = 0.10 * std::sin(tine) * std::exp(-t * 14);
        double sway = 1 + 0.16 * std::sin(Turn * 4.7 * (t + s.at));
        return 0.5 * (body * std::exp(-t * 1.3) + ping) * sway * Held(t, 0.004, s.seconds, 0.22);
    });
}

void Vibes(const Stroke& s, Mix& mix) {
    double phase = 0;
    Write(s, mix, 2.6, [&](double t) {
        phase += Turn * s.pitch / SampleRate;
        double sway = 1 + 0.3 * std::sin(Turn * 5.2 * t);
        double stop = t < s.seconds ? 1 : std::exp(-(t - s.seconds) * 9);
        return 0.5 * stop * std::min(1.0, t / 0.002) *
               (std::sin(phase) * std::exp(-t * 1.9) * sway + 0.3 * std::sin(4 * phase) * std::exp(-t * 7) +
                0.12 * std::sin(9.8 * phase) * std::exp(-t * 28));
    });
}

void Bell(const Stroke& s, Mix& mix) {  // small and bright: coins, stars
    double phase = 0;
    Write(s, mix, std::max(0.3, s.seconds * 2), [&](double t) {
        phase += Turn * s.pitch / SampleRate;
        double fall = std::exp(-t * 5 / s.seconds);
        return 0.4 * std::min(1.0, t / 0.001) * fall *
               (std::sin(phase) + 0.5 * fall * std::sin(2.76 * phase) +
                0.3 * fall * fall * std::sin(5.4 * phase));
    });
}

// Winds, organ and voices

// A sum of overtones. `brightness` is the ratio between the strengths of successive ones.
double Overtones(double phase, double pitch, double brightness, int step = 1) {
    double sum = 0, strength = 1;
    int maxCount = std::min(24, int(9000 / pitch));
    for (int n = 1; n <= maxCount; n += step, strength *= std::pow(brightness, step))
        sum += strength * std::sin(n * phase);
    return sum;
}

void Wind(const Stroke& s, Mix& mix, double attack, double brightest, double vibrato, double mute) {
    double phase = 0;
    Filter mouth, hat;
    Random random(s);
    Write(s, mix, s.seconds + 0.12, [&](double t) {
        double late = std::clamp((t - 0.25) * 3, 0.0, 1.0);
        double bend = 1 - 0.03 * std::exp(-t * 40) + 0.006 * vibrato * late * std::sin(Turn * 5.3 * t);
        phase += Turn * s.pitch * bend / SampleRate;
        double open = std::min(1.0, t / attack) * (0.75 + 0.25 * std::exp(-t * 5));
        double tone = Overtones(phase, s.pitch, brightest * open) * 0.35 + random.Next() * 0.012;
        if (mute > 0) {
            auto bands = mouth.Next(float(tone), 1500, 2.2);
            tone = tone * (1 - mute) + bands.band * mute + hat.Next(float(tone), 2800, 2).band * mute * 0.4;
        }
        return tone * Held(t, attack, s.seconds, 0.1);
    });
}

void Brass(const Stroke& s, Mix& mix) { Wind(s, mix, 0.03, 0.78, 0.4, 0); }
void Trumpet(const Stroke& s, Mix& mix) { Wind(s, mix, 0.045, 0.8, 1, 0.85); }  // muted
void Flute(const Stroke& s, Mix& mix) { Wind(s, mix, 0.06, 0.3, 1, 0); }

void Organ(const Stroke& s, Mix& mix) {
    double phase = 0;
    Write(s, mix, s.seconds + 0.1, [&](double t) {
        phase += Turn * s.pitch * (1 + 0.0018 * std::sin(Turn * 6.1 * (t + s.at))) / SampleRate;
        double tone = std::sin(phase) + 0.6 * std::sin(0.5 * phase) + 0.45 * std::sin(2 * phase) +
                      0.2 * std::sin(3 * phase);
        return 0.22 * tone * Held(t, 0.012, s.seconds, 0.08);
    });
}

void Pad(const Stroke& s, Mix& mix) {  // slow strings, far away
    double a = 0, b = 1, c = 2;
    Write(s, mix, s.seconds + 1.2, [&](double t) {
        a += Turn * s.pitch * 0.9972 / SampleRate, b += Turn * s.pitch / SampleRate;
        c += Turn * s.pitch * 1.0031 / SampleRate;
        double tone = Overtones(a, s.pitch, 0.42) + Overtones(b, s.pitch, 0.35) + Overtones(c, s.pitch, 0.42);
        return 0.12 * tone * Held(t, 0.5, s.seconds, 1.2);
    });
}

struct Vowel {
    double open;  // 0 "oo", 1 "ah"
    double attack, release;
    double slide;      // change of pitch until the end, as a factor
    double front = 0;  // 0: vowels as above, 1: "ee" and "eh"
};

// A single voice that sings or shouts. Each voice has a vocal tract of a different size, because a crowd of
// identical ones would sound like a tube.
void Sing(const Stroke& s, Mix& mix, const Vowel& vowel, Random& random) {
    double sway = 4.5 + random.Next(), phase = random.Next() * 3, head = 1 + 0.16 * random.Next();
    double low = head * (380 + 380 * vowel.open), high = head * (800 + 450 * vowel.open + 950 * vowel.front);
    Filter first, second;
    Write(s, mix, s.seconds + vowel.release, [&](double t) {
        double bend = (1 - 0.05 * std::exp(-t * 14)) * Slide(1, vowel.slide, t / s.seconds);
        phase += s.pitch * bend * (1 + 0.008 * std::sin(Turn * sway * t)) / SampleRate;
        float throat = float((2 * (phase - std::floor(phase)) - 1) * 0.6 + random.Next() * 0.12);
        double sung = first.Next(throat, low, 5).band + 0.5 * second.Next(throat, high, 6).band;
        return 0.075 * sung * Held(t, vowel.attack, s.seconds, vowel.release);
    });
}

// Many voices that sing a vowel, slightly out of tune and time. With "talk": 1, each of them says something
// different.
void Choir(const Stroke& s, Mix& mix) {
    Random random(s);
    double open = s.Parameter("open", 0.5), talk = s.Parameter("talk", 0);
    for (int person = 0; person < 14; ++person) {
        Stroke one = s;
        one.pan = random.Next() * 0.8f;
        one.at = std::max(0.0, s.at + 0.035 * random.Next());
        one.pitch *= (person % 3 == 0 ? 0.5 : 1) * (1 + 0.011 * random.Next());
        double own = std::clamp(open + 0.5 * talk * random.Next(), 0.0, 1.0);
        Sing(one, mix, {own, 0.07, 0.22, 1, talk * (random.Next() + 1) / 2}, random);
    }
}

// Drums

struct Skin {
    double from, to, seconds, fall, click;
};

void PlaySkin(const Stroke& s, Mix& mix, const Skin& skin) {
    Random random(s);
    Filter slap;
    double phase = 0;
    Write(s, mix, skin.seconds, [&](double t) {
        phase += Turn * (skin.to + (skin.from - skin.to) * std::exp(-t * skin.fall)) / SampleRate;
        double hit = slap.Next(random.Next(), 2200, 1.2).band * std::exp(-t * 160) * skin.click;
        return std::sin(phase) * Envelope(t, 0.001, skin.seconds) + hit;
    });
}

void Kick(const Stroke& s, Mix& mix) { PlaySkin(s, mix, {130, 47, 0.32, 42, 0.35}); }
void Tom(const Stroke& s, Mix& mix) { PlaySkin(s, mix, {s.pitch * 1.5, s.pitch, 0.5, 22, 0.3}); }
void BigDrum(const Stroke& s, Mix& mix) { PlaySkin(s, mix, {120, 68, 0.6, 14, 0.5}); }

struct Dust {  // parameters of a noise burst
    double attack, seconds, from, to, narrow;
    double high = 0;  // amount of higher frequencies that is added
};

void PlayDust(const Stroke& s, Mix& mix, const Dust& dust) {
    Random random(s);
    Filter filter, second;
    double before = 0, soft = 0;  // softens the highest frequencies, as air does
    Write(s, mix, dust.seconds, [&](double t) {
        double pitch = Slide(dust.from, dust.to, t / dust.seconds);
        auto bands = filter.Next(random.Next(), pitch, dust.narrow);
        double tone =
            bands.band * (1 - dust.high) + second.Next(bands.high, pitch, 1).high * dust.high * 0.45;
        double mean = (tone + before) / 2, out = (mean + soft) / 2;
        before = tone, soft = mean;
        return out * Envelope(t, dust.attack, dust.seconds);
    });
}

void Hat(const Stroke& s, Mix& mix) { PlayDust(s, mix, {0.001, 0.07, 6500, 6500, 1, 0.8}); }
void OpenHat(const Stroke& s, Mix& mix) { PlayDust(s, mix, {0.002, 0.32, 6200, 6500, 1, 0.8}); }
void Shaker(const Stroke& s, Mix& mix) { PlayDust(s, mix, {0.025, 0.09, 5200, 6200, 1.2, 0.5}); }
void Swish(const Stroke& s, Mix& mix) {
    PlayDust(s, mix, {0.12, 0.36, 2600, 4600, 0.9, 0.3});
}  // a brush moved in a circle

void Brush(const Stroke& s, Mix& mix) {  // a brush on the snare drum
    PlayDust(s, mix, {0.006, 0.2, 3800, 2400, 0.7, 0.35});
    Stroke skin = s;
    skin.loud *= 0.45f;
    PlaySkin(skin, mix, {230, 185, 0.12, 30, 0.3});
}

void Snare(const Stroke& s, Mix& mix) {
    PlayDust(s, mix, {0.001, 0.17, 3400, 2600, 0.7, 0.3});
    Stroke skin = s;
    skin.loud *= 0.7f;
    PlaySkin(skin, mix, {260, 190, 0.14, 40, 0.8});
}

void Rim(const Stroke& s, Mix& mix) {
    double phase = 0;
    Write(s, mix, 0.05, [&](double t) {
        phase += Turn * 1720 / SampleRate;
        return 1.2 * (std::sin(phase) + 0.7 * std::sin(phase * 0.29)) * Envelope(t, 0.0005, 0.05);
    });
}

void Clap(const Stroke& s, Mix& mix) {
    Random random(s);
    for (int hand = 0; hand < 4; ++hand) {
        Stroke one = s;
        one.at += hand * 0.011 + 0.003 * random.Next();
        one.loud *= hand == 3 ? 3 : 2;
        PlayDust(one, mix, {0.001, hand == 3 ? 0.16 : 0.03, 1300, 1150, 1.8, 0.1});
    }
}

void Claps(const Stroke& s, Mix& mix) {  // of a whole stand
    Random random(s);
    int people = int(s.Parameter("people", 22));
    for (int person = 0; person < people; ++person) {
        Stroke one = s;
        one.at = std::max(0.0, s.at + 0.022 * (random.Next() + random.Next()));
        one.pan = random.Next() * 0.9f;
        one.loud = s.loud * (0.5f + 0.2f * random.Next());
        one.pitch = person;
        double tone = 1250 + 500 * random.Next();
        PlayDust(one, mix, {0.001, 0.07, tone, tone * 0.9, 2.5, 0.1});
    }
}

// Stadium

// The murmur of a full stand: noise filtered to the range of voices, which swells at random.
void Murmur(const Stroke& s, Mix& mix, double excited, double attack, double release, Random& random) {
    double vowel = 490 + 250 * s.pan + 350 * excited, swell = 1, aim = 1, far = 0;
    Filter throat, mouth;
    int wait = 0;
    Write(s, mix, s.seconds + release, [&](double t) {
        if (wait-- <= 0) wait = SampleRate / 7, aim = 1 + (0.55 - 0.3 * excited) * random.Next();
        swell += (aim - swell) * 0.0004;
        float air = random.Next();
        double voice = throat.Next(air, vowel * (0.9 + 0.2 * swell), 2.2).band +
                       0.35 * mouth.Next(air, vowel * 2.6, 2.5).band + 0.05 * excited * air;
        far += (voice - far) * (0.25 + 0.5 * excited);  // air absorbs high frequencies
        return 0.12 * far * swell * Held(t, attack, s.seconds, release);
    });
}

// People who talk, or shout if `excited` is higher (0 to 1): single voices above the murmur.
void Crowd(const Stroke& s, Mix& mix) {
    Random random(s);
    double excited = s.Parameter("excited", 0.2), attack = s.Parameter("attack", 0.4),
           release = s.Parameter("release", 0.8);
    Stroke one = s;
    for (int stand = 0; stand < 6; ++stand) {
        one.pan = -0.9f + 0.36f * stand;
        Murmur(one, mix, excited, attack, release, random);
    }
    double length = s.seconds + release * 0.5;
    for (int word = 0; word < int(length * (16 + 16 * excited)); ++word) {
        double when = (random.Next() + 1) / 2 * length;
        one.at = s.at + when;
        one.pan = random.Next();
        one.pitch = Slide(110, 290, (random.Next() + 1) / 2) * (1 + 0.5 * excited);
        one.seconds = 0.1 + 0.08 * (random.Next() + 1) + 0.25 * excited * (random.Next() + 1);
        double near = 0.35 + 0.65 * std::pow((random.Next() + 1) / 2, 3);
        one.loud = float(s.loud * near * 1.5 * Held(when, attack, s.seconds, release));
        double open = 0.5 + 0.5 * random.Next();
        Sing(one, mix, {open, 0.03, 0.09, 1 + 0.25 * random.Next(), (random.Next() + 1) / 2}, random);
    }
}

void Whistle(const Stroke& s, Mix& mix) {  // the referee's, with its pea
    Random random(s);
    double a = 0, b = 0;
    Write(s, mix, s.seconds + 0.04, [&](double t) {
        double pea = 0.5 + 0.5 * std::sin(Turn * 38 * t + 0.8 * std::sin(Turn * 7 * t));
        double press = 1 + 0.02 * std::min(1.0, t / 0.05);
        a += Turn * 2480 * press / SampleRate, b += Turn * (2770 + 60 * pea) * press / SampleRate;
        double tone =
            std::sin(a) * (0.55 + 0.45 * pea) + 0.7 * std::sin(b) * (1 - 0.6 * pea) + 0.1 * random.Next();
        return 0.4 * tone * Held(t, 0.012, s.seconds, 0.04);
    });
}

// Basic sounds for effects

void Tone(const Stroke& s, Mix& mix) {
    double to = s.Parameter("to", s.pitch), attack = s.Parameter("attack", 0.002),
           rich = s.Parameter("rich", 0), phase = 0;
    Write(s, mix, s.seconds, [&](double t) {
        phase += Turn * Slide(s.pitch, to, t / s.seconds) / SampleRate;
        double tone = rich > 0 ? Overtones(phase, s.pitch, rich) : std::sin(phase);
        return 0.7 * tone * Envelope(t, attack, s.seconds);
    });
}

void Noise(const Stroke& s, Mix& mix) {
    PlayDust(s, mix,
             {s.Parameter("attack", 0.001), s.seconds, s.pitch, s.Parameter("to", s.pitch),
              s.Parameter("narrow", 1), s.Parameter("high", 0)});
}

using Player = void (*)(const Stroke&, Mix&);
const std::map<std::string, Player> players = {
    {"bass", Bass},       {"guitar", Guitar},   {"scratch", Scratch}, {"keys", Keys},   {"vibes", Vibes},
    {"bell", Bell},       {"brass", Brass},     {"trumpet", Trumpet}, {"flute", Flute}, {"organ", Organ},
    {"pad", Pad},         {"choir", Choir},     {"kick", Kick},       {"tom", Tom},     {"bigdrum", BigDrum},
    {"hat", Hat},         {"openhat", OpenHat}, {"shaker", Shaker},   {"swish", Swish}, {"brush", Brush},
    {"snare", Snare},     {"rim", Rim},         {"clap", Clap},       {"claps", Claps}, {"crowd", Crowd},
    {"whistle", Whistle}, {"tone", Tone},       {"noise", Noise},
};

}  // namespace

void Play(const std::string& instrument, const Stroke& stroke, Mix& mix) {
    auto found = players.find(instrument);
    if (found == players.end()) throw std::runtime_error("unknown instrument " + instrument);
    found->second(stroke, mix);
}

}  // namespace content
