#include "content/tools/sound/Instruments.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>
#include <stdexcept>
#include <vector>

namespace content {
namespace {

constexpr double TwoPi = 2 * std::numbers::pi;

// A random number generator that is seeded with the properties of a note or drum beat, so each build produces
// the same sound.
class Random {
public:
    explicit Random(const Stroke& stroke)
        : state(std::uint64_t(stroke.at * 7919 + stroke.pitch * 104729 + stroke.pan * 1299709 + 1)) {
        for (int i = 0; i < 8; ++i) Next();
    }
    float Next() {  // returns a random number from -1 to 1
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
    Bands Process(float in, double pitch, double resonance) {
        double f = 2 * std::sin(std::numbers::pi * std::min(pitch, SampleRate / 6.5) / SampleRate);
        double high = in - low - band / resonance;
        band += f * high;
        low += f * band;
        return {float(low), float(band), float(high)};
    }

private:
    double low = 0, band = 0;
};

double Glide(double from, double to, double fraction) {
    return from * std::pow(to / from, std::clamp(fraction, 0., 1.));
}

// Returns the amplitude of a sound at the time `t`. It rises during the attack, then decays to a thousandth
// at the end.
double DecayEnvelope(double t, double attack, double seconds) {
    double rise = attack > 0 ? std::min(1.0, t / attack) : 1;
    return rise * std::exp(-6.9 * std::max(0.0, t - attack) / std::max(0.001, seconds - attack));
}

// Returns the amplitude of a sound at the time `t`. It rises during the attack, is held until `seconds`, then
// fades out during the release.
double SustainEnvelope(double t, double attack, double seconds, double release) {
    double rise = std::min(1.0, t / attack), fall = std::clamp((seconds + release - t) / release, 0.0, 1.0);
    return rise * rise * (3 - 2 * rise) * fall * fall;
}

// Adds a sound to the mix. `stroke` specifies its start, loudness and stereo position. `sound` returns the
// amplitude at a given time in seconds.
template <class Sound>
void AddSound(const Stroke& stroke, Mix& mix, double seconds, Sound sound) {
    float angle = (stroke.pan + 1) * float(std::numbers::pi) / 4;
    float left = std::cos(angle) * stroke.loudness * 1.414f,
          right = std::sin(angle) * stroke.loudness * 1.414f;
    auto start = std::size_t(std::max(0.0, stroke.at) * SampleRate);
    for (std::size_t i = 0; i < std::size_t(seconds * SampleRate); ++i) {
        float value = float(sound(double(i) / SampleRate));
        mix.Add(start + i, value * left, value * right);
    }
}

// String instruments

struct StringKind {
    double decay;         // decay time in seconds
    double brightness;    // from 0 (dull) to 1 (bright)
    double pickPosition;  // where the string is plucked, as a fraction of its length
    double openness;      // how strongly the instrument's body radiates high frequencies, from 0 to 1
};

void PlayString(const Stroke& s, Mix& mix, const StringKind& kind) {
    Random random(s);
    // The length of the string in samples. The low-pass filter below adds a delay, which is subtracted here.
    double period = SampleRate / s.pitch - (0.5 - kind.brightness * 0.5);
    std::vector<float> delayLine(std::size_t(period) + 2);
    float filtered = 0;
    for (float& value : delayLine)
        value = filtered += (random.Next() - filtered) * float(0.15 + 0.85 * kind.brightness);
    std::size_t pickPosition = std::max<std::size_t>(1, std::size_t(delayLine.size() * kind.pickPosition));
    std::vector<float> plucked = delayLine;
    double power = 0;
    for (std::size_t i = 0; i < delayLine.size(); ++i) {
        delayLine[i] = plucked[i] - plucked[(i + pickPosition) % delayLine.size()];
        power += delayLine[i] * delayLine[i];
    }
    for (float& value : delayLine) value *= float(0.3 / std::sqrt(power / delayLine.size()));

    double damping = std::pow(0.001, 1 / (kind.decay * s.pitch)), fraction = period - std::floor(period);
    std::size_t length = std::size_t(period), position = 0;
    float previous = 0, radiated = 0;
    AddSound(s, mix, std::min(kind.decay, s.seconds + 0.12), [&](double t) {
        // A fractional delay keeps the string in tune. Averaging neighbouring samples gradually damps the
        // high frequencies.
        std::size_t a = (position + delayLine.size() - length) % delayLine.size(),
                    b = (a + delayLine.size() - 1) % delayLine.size();
        float out = float(delayLine[a] * (1 - fraction) + delayLine[b] * fraction);
        float damped =
            float(kind.brightness * 0.5 + 0.5) * out + float(0.5 - kind.brightness * 0.5) * previous;
        previous = out;
        delayLine[position] = damped * float(damping);
        position = (position + 1) % delayLine.size();
        radiated += (out - radiated) * float(kind.openness);
        double fade = t < s.seconds ? 1 : std::exp(-(t - s.seconds) * 45);
        return radiated * fade;
    });
}

void Bass(const Stroke& s, Mix& mix) {
    PlayString(s, mix, {3.5, 0.12, 0.28, 0.13});
    // Adds a sine wave and its octave, to imitate how the body of the instrument amplifies low frequencies.
    double phase = 0;
    AddSound(s, mix, s.seconds + 0.08, [&](double t) {
        phase += TwoPi * s.pitch / SampleRate;
        return 0.26 * (std::sin(phase) + 0.3 * std::sin(2 * phase)) *
               SustainEnvelope(t, 0.012, s.seconds, 0.08) * std::exp(-t * 1.6);
    });
    Random random(s);
    Filter pluckFilter;
    AddSound(s, mix, 0.02, [&](double t) {
        return 0.25 * pluckFilter.Process(random.Next(), 700, 1).band * DecayEnvelope(t, 0.001, 0.02);
    });
}

void Guitar(const Stroke& s, Mix& mix) { PlayString(s, mix, {1.6, 0.55, 0.13, 0.5}); }

// Muted guitar strings: a short, percussive scratch with a wah-wah effect.
void Scratch(const Stroke& s, Mix& mix) {
    Random random(s);
    Filter wahFilter;
    double phase = 0;
    AddSound(s, mix, 0.09, [&](double t) {
        phase += s.pitch / SampleRate;
        double tone = (phase - std::floor(phase) - 0.5) * 0.7 + random.Next() * 0.5;
        return wahFilter.Process(float(tone), Glide(700, 2400, t / 0.05), 3).band *
               DecayEnvelope(t, 0.003, 0.08) * 2.2;
    });
}

// Keyboard instruments and bells

void Keys(const Stroke& s, Mix& mix) {  // an electric piano
    double phase = 0, tinePhase = 0;
    AddSound(s, mix, std::min(4.0, s.seconds + 0.25), [&](double t) {
        phase += TwoPi * s.pitch / SampleRate;
        tinePhase += TwoPi * s.pitch * 7.02 / SampleRate;
        double modulationIndex = (0.35 + 0.9 * s.loudness) * std::exp(-t * 3.2) + 0.16;
        double body = std::sin(phase + modulationIndex * std::sin(phase)) + 0.25 * std::sin(phase * 2.003);
        double tineTone = 0.10 * std::sin(tinePhase) * std::exp(-t * 14);
        double tremolo = 1 + 0.16 * std::sin(TwoPi * 4.7 * (t + s.at));
        return 0.5 * (body * std::exp(-t * 1.3) + tineTone) * tremolo *
               SustainEnvelope(t, 0.004, s.seconds, 0.22);
    });
}

void Vibes(const Stroke& s, Mix& mix) {
    double phase = 0;
    AddSound(s, mix, 2.6, [&](double t) {
        phase += TwoPi * s.pitch / SampleRate;
        double tremolo = 1 + 0.3 * std::sin(TwoPi * 5.2 * t);
        double fade = t < s.seconds ? 1 : std::exp(-(t - s.seconds) * 9);
        return 0.5 * fade * std::min(1.0, t / 0.002) *
               (std::sin(phase) * std::exp(-t * 1.9) * tremolo +
                0.3 * std::sin(4 * phase) * std::exp(-t * 7) +
                0.12 * std::sin(9.8 * phase) * std::exp(-t * 28));
    });
}

void Bell(const Stroke& s, Mix& mix) {  // a small, bright bell
    double phase = 0;
    AddSound(s, mix, std::max(0.3, s.seconds * 2), [&](double t) {
        phase += TwoPi * s.pitch / SampleRate;
        double decay = std::exp(-t * 5 / s.seconds);
        return 0.4 * std::min(1.0, t / 0.001) * decay *
               (std::sin(phase) + 0.5 * decay * std::sin(2.76 * phase) +
                0.3 * decay * decay * std::sin(5.4 * phase));
    });
}

// Wind instruments, organ and voices

// Returns the sum of a note's harmonics. `brightness` is the ratio between the amplitudes of successive
// harmonics.
double Harmonics(double phase, double pitch, double brightness, int step = 1) {
    double sum = 0, strength = 1;
    int maxCount = std::min(24, int(9000 / pitch));
    for (int n = 1; n <= maxCount; n += step, strength *= std::pow(brightness, step))
        sum += strength * std::sin(n * phase);
    return sum;
}

void PlayWind(const Stroke& s, Mix& mix, double attack, double maxBrightness, double vibrato,
              double muteStrength) {
    double phase = 0;
    Filter lowFormant, highFormant;
    Random random(s);
    AddSound(s, mix, s.seconds + 0.12, [&](double t) {
        double vibratoStrength = std::clamp((t - 0.25) * 3, 0.0, 1.0);
        double pitchFactor =
            1 - 0.03 * std::exp(-t * 40) + 0.006 * vibrato * vibratoStrength * std::sin(TwoPi * 5.3 * t);
        phase += TwoPi * s.pitch * pitchFactor / SampleRate;
        double openness = std::min(1.0, t / attack) * (0.75 + 0.25 * std::exp(-t * 5));
        double tone = Harmonics(phase, s.pitch, maxBrightness * openness) * 0.35 + random.Next() * 0.012;
        if (muteStrength > 0) {
            auto bands = lowFormant.Process(float(tone), 1500, 2.2);
            tone = tone * (1 - muteStrength) + bands.band * muteStrength +
                   highFormant.Process(float(tone), 2800, 2).band * muteStrength * 0.4;
        }
        return tone * SustainEnvelope(t, attack, s.seconds, 0.1);
    });
}

void Brass(const Stroke& s, Mix& mix) { PlayWind(s, mix, 0.03, 0.78, 0.4, 0); }
void Trumpet(const Stroke& s, Mix& mix) { PlayWind(s, mix, 0.045, 0.8, 1, 0.85); }  // a muted trumpet
void Flute(const Stroke& s, Mix& mix) { PlayWind(s, mix, 0.06, 0.3, 1, 0); }

void Organ(const Stroke& s, Mix& mix) {
    double phase = 0;
    AddSound(s, mix, s.seconds + 0.1, [&](double t) {
        phase += TwoPi * s.pitch * (1 + 0.0018 * std::sin(TwoPi * 6.1 * (t + s.at))) / SampleRate;
        double tone = std::sin(phase) + 0.6 * std::sin(0.5 * phase) + 0.45 * std::sin(2 * phase) +
                      0.2 * std::sin(3 * phase);
        return 0.22 * tone * SustainEnvelope(t, 0.012, s.seconds, 0.08);
    });
}

void Pad(const Stroke& s, Mix& mix) {  // a synthesizer pad: soft, sustained strings
    double a = 0, b = 1, c = 2;
    AddSound(s, mix, s.seconds + 1.2, [&](double t) {
        a += TwoPi * s.pitch * 0.9972 / SampleRate;
        b += TwoPi * s.pitch / SampleRate;
        c += TwoPi * s.pitch * 1.0031 / SampleRate;
        double tone = Harmonics(a, s.pitch, 0.42) + Harmonics(b, s.pitch, 0.35) + Harmonics(c, s.pitch, 0.42);
        return 0.12 * tone * SustainEnvelope(t, 0.5, s.seconds, 1.2);
    });
}

struct Vowel {
    double openness;  // how far the mouth is open, from 0 ("oo") to 1 ("ah")
    double attack, release;
    double slide;      // factor by which the pitch changes from start to end
    double front = 0;  // tongue position: 0 back ("oo", "ah"), 1 front ("ee", "eh")
};

// A single voice that sings or shouts. Each voice has a vocal tract of a different size, because many
// identical voices would sound unnatural.
void SingVoice(const Stroke& s, Mix& mix, const Vowel& vowel, Random& random) {
    double vibrato = 4.5 + random.Next(), phase = random.Next() * 3, tractFactor = 1 + 0.16 * random.Next();
    double firstFormant = tractFactor * (380 + 380 * vowel.openness),
           secondFormant = tractFactor * (800 + 450 * vowel.openness + 950 * vowel.front);
    Filter firstFilter, secondFilter;
    AddSound(s, mix, s.seconds + vowel.release, [&](double t) {
        double pitchFactor = (1 - 0.05 * std::exp(-t * 14)) * Glide(1, vowel.slide, t / s.seconds);
        phase += s.pitch * pitchFactor * (1 + 0.008 * std::sin(TwoPi * vibrato * t)) / SampleRate;
        float glottis = float((2 * (phase - std::floor(phase)) - 1) * 0.6 + random.Next() * 0.12);
        double tone = firstFilter.Process(glottis, firstFormant, 5).band +
                      0.5 * secondFilter.Process(glottis, secondFormant, 6).band;
        return 0.075 * tone * SustainEnvelope(t, vowel.attack, s.seconds, vowel.release);
    });
}

// A choir or a crowd: many voices that sing the same vowel, slightly out of tune and out of time. The higher
// the parameter "talk" (0 to 1), the more their vowels differ.
void Choir(const Stroke& s, Mix& mix) {
    Random random(s);
    double openness = s.Parameter("open", 0.5), talk = s.Parameter("talk", 0);
    for (int i = 0; i < 14; ++i) {
        Stroke voice = s;
        voice.pan = random.Next() * 0.8f;
        voice.at = std::max(0.0, s.at + 0.035 * random.Next());
        voice.pitch *= (i % 3 == 0 ? 0.5 : 1) * (1 + 0.011 * random.Next());
        double voiceOpenness = std::clamp(openness + 0.5 * talk * random.Next(), 0.0, 1.0);
        SingVoice(voice, mix, {voiceOpenness, 0.07, 0.22, 1, talk * (random.Next() + 1) / 2}, random);
    }
}

// Drums

// A drum beat. Its pitch falls from `from` to `to` (in hertz), faster if `fall` is higher. `click` is the
// loudness of the drumstick.
struct DrumHead {
    double from, to, seconds, fall, click;
};

void PlayDrum(const Stroke& s, Mix& mix, const DrumHead& drumHead) {
    Random random(s);
    Filter clickFilter;
    double phase = 0;
    AddSound(s, mix, drumHead.seconds, [&](double t) {
        phase +=
            TwoPi * (drumHead.to + (drumHead.from - drumHead.to) * std::exp(-t * drumHead.fall)) / SampleRate;
        double click =
            clickFilter.Process(random.Next(), 2200, 1.2).band * std::exp(-t * 160) * drumHead.click;
        return std::sin(phase) * DecayEnvelope(t, 0.001, drumHead.seconds) + click;
    });
}

void Kick(const Stroke& s, Mix& mix) { PlayDrum(s, mix, {130, 47, 0.32, 42, 0.35}); }
void Tom(const Stroke& s, Mix& mix) { PlayDrum(s, mix, {s.pitch * 1.5, s.pitch, 0.5, 22, 0.3}); }
void BigDrum(const Stroke& s, Mix& mix) { PlayDrum(s, mix, {120, 68, 0.6, 14, 0.5}); }

struct NoiseBurst {  // filtered noise; the filter frequency glides from `from` to `to`, in hertz
    double attack, seconds, from, to, resonance;
    double high = 0;  // 0: band-pass filter, 1: high-pass filter; other values mix both
};

void PlayNoiseBurst(const Stroke& s, Mix& mix, const NoiseBurst& burst) {
    Random random(s);
    Filter filter, highPassFilter;
    double previousTone = 0, previousMean = 0;  // state of a low-pass filter that imitates air absorption
    AddSound(s, mix, burst.seconds, [&](double t) {
        double pitch = Glide(burst.from, burst.to, t / burst.seconds);
        auto bands = filter.Process(random.Next(), pitch, burst.resonance);
        double tone = bands.band * (1 - burst.high) +
                      highPassFilter.Process(bands.high, pitch, 1).high * burst.high * 0.45;
        double mean = (tone + previousTone) / 2, out = (mean + previousMean) / 2;
        previousTone = tone;
        previousMean = mean;
        return out * DecayEnvelope(t, burst.attack, burst.seconds);
    });
}

void Hat(const Stroke& s, Mix& mix) { PlayNoiseBurst(s, mix, {0.001, 0.07, 6500, 6500, 1, 0.8}); }
void OpenHat(const Stroke& s, Mix& mix) { PlayNoiseBurst(s, mix, {0.002, 0.32, 6200, 6500, 1, 0.8}); }
void Shaker(const Stroke& s, Mix& mix) { PlayNoiseBurst(s, mix, {0.025, 0.09, 5200, 6200, 1.2, 0.5}); }

// A brush that moves in a circle on the snare drum.
void Swish(const Stroke& s, Mix& mix) { PlayNoiseBurst(s, mix, {0.12, 0.36, 2600, 4600, 0.9, 0.3}); }

void Brush(const Stroke& s, Mix& mix) {  // a brush that hits the snare drum
    PlayNoiseBurst(s, mix, {0.006, 0.2, 3800, 2400, 0.7, 0.35});
    Stroke drumHead = s;
    drumHead.loudness *= 0.45f;
    PlayDrum(drumHead, mix, {230, 185, 0.12, 30, 0.3});
}

void Snare(const Stroke& s, Mix& mix) {
    PlayNoiseBurst(s, mix, {0.001, 0.17, 3400, 2600, 0.7, 0.3});
    Stroke drumHead = s;
    drumHead.loudness *= 0.7f;
    PlayDrum(drumHead, mix, {260, 190, 0.14, 40, 0.8});
}

void Rim(const Stroke& s, Mix& mix) {
    double phase = 0;
    AddSound(s, mix, 0.05, [&](double t) {
        phase += TwoPi * 1720 / SampleRate;
        return 1.2 * (std::sin(phase) + 0.7 * std::sin(phase * 0.29)) * DecayEnvelope(t, 0.0005, 0.05);
    });
}

void Clap(const Stroke& s, Mix& mix) {
    Random random(s);
    for (int hand = 0; hand < 4; ++hand) {
        Stroke burst = s;
        burst.at += hand * 0.011 + 0.003 * random.Next();
        burst.loudness *= hand == 3 ? 3 : 2;
        PlayNoiseBurst(burst, mix, {0.001, hand == 3 ? 0.16 : 0.03, 1300, 1150, 1.8, 0.1});
    }
}

void Claps(const Stroke& s, Mix& mix) {  // a clapping crowd
    Random random(s);
    int people = int(s.Parameter("people", 22));
    for (int person = 0; person < people; ++person) {
        Stroke clap = s;
        clap.at = std::max(0.0, s.at + 0.022 * (random.Next() + random.Next()));
        clap.pan = random.Next() * 0.9f;
        clap.loudness = s.loudness * (0.5f + 0.2f * random.Next());
        clap.pitch = person;
        double tone = 1250 + 500 * random.Next();
        PlayNoiseBurst(clap, mix, {0.001, 0.07, tone, tone * 0.9, 2.5, 0.1});
    }
}

// Sounds of a football stadium: the crowd and the referee's whistle

// The murmur of a full stand: noise in the frequency range of voices, with random changes in loudness.
void PlayMurmur(const Stroke& s, Mix& mix, double excitement, double attack, double release, Random& random) {
    double formant = 490 + 250 * s.pan + 350 * excitement, swell = 1, targetSwell = 1, distantVoice = 0;
    Filter firstFilter, secondFilter;
    int samplesUntilChange = 0;
    AddSound(s, mix, s.seconds + release, [&](double t) {
        if (samplesUntilChange-- <= 0) {
            samplesUntilChange = SampleRate / 7;
            targetSwell = 1 + (0.55 - 0.3 * excitement) * random.Next();
        }
        swell += (targetSwell - swell) * 0.0004;
        float noise = random.Next();
        double voice = firstFilter.Process(noise, formant * (0.9 + 0.2 * swell), 2.2).band +
                       0.35 * secondFilter.Process(noise, formant * 2.6, 2.5).band +
                       0.05 * excitement * noise;
        // A low-pass filter that imitates air absorption.
        distantVoice += (voice - distantVoice) * (0.25 + 0.5 * excitement);
        return 0.12 * distantVoice * swell * SustainEnvelope(t, attack, s.seconds, release);
    });
}

// The noise of a crowd: individual voices and a murmur. The parameter "excited" ranges from 0 (people talk)
// to 1 (people shout).
void Crowd(const Stroke& s, Mix& mix) {
    Random random(s);
    double excitement = s.Parameter("excited", 0.2), attack = s.Parameter("attack", 0.4),
           release = s.Parameter("release", 0.8);
    Stroke voice = s;
    for (int stand = 0; stand < 6; ++stand) {
        voice.pan = -0.9f + 0.36f * stand;
        PlayMurmur(voice, mix, excitement, attack, release, random);
    }
    double length = s.seconds + release * 0.5;
    for (int word = 0; word < int(length * (16 + 16 * excitement)); ++word) {
        double offset = (random.Next() + 1) / 2 * length;
        voice.at = s.at + offset;
        voice.pan = random.Next();
        voice.pitch = Glide(110, 290, (random.Next() + 1) / 2) * (1 + 0.5 * excitement);
        voice.seconds = 0.1 + 0.08 * (random.Next() + 1) + 0.25 * excitement * (random.Next() + 1);
        double proximity = 0.35 + 0.65 * std::pow((random.Next() + 1) / 2, 3);
        voice.loudness =
            float(s.loudness * proximity * 1.5 * SustainEnvelope(offset, attack, s.seconds, release));
        double openness = 0.5 + 0.5 * random.Next();
        SingVoice(voice, mix, {openness, 0.03, 0.09, 1 + 0.25 * random.Next(), (random.Next() + 1) / 2},
                  random);
    }
}

void Whistle(const Stroke& s, Mix& mix) {  // the referee's pea whistle
    Random random(s);
    double a = 0, b = 0;
    AddSound(s, mix, s.seconds + 0.04, [&](double t) {
        double pea = 0.5 + 0.5 * std::sin(TwoPi * 38 * t + 0.8 * std::sin(TwoPi * 7 * t));
        double pressure = 1 + 0.02 * std::min(1.0, t / 0.05);
        a += TwoPi * 2480 * pressure / SampleRate;
        b += TwoPi * (2770 + 60 * pea) * pressure / SampleRate;
        double tone =
            std::sin(a) * (0.55 + 0.45 * pea) + 0.7 * std::sin(b) * (1 - 0.6 * pea) + 0.1 * random.Next();
        return 0.4 * tone * SustainEnvelope(t, 0.012, s.seconds, 0.04);
    });
}

// Plain tones and noise, the building blocks of sound effects

void Tone(const Stroke& s, Mix& mix) {
    double endPitch = s.Parameter("to", s.pitch), attack = s.Parameter("attack", 0.002),
           brightness = s.Parameter("rich", 0), phase = 0;
    AddSound(s, mix, s.seconds, [&](double t) {
        phase += TwoPi * Glide(s.pitch, endPitch, t / s.seconds) / SampleRate;
        double tone = brightness > 0 ? Harmonics(phase, s.pitch, brightness) : std::sin(phase);
        return 0.7 * tone * DecayEnvelope(t, attack, s.seconds);
    });
}

void Noise(const Stroke& s, Mix& mix) {
    PlayNoiseBurst(s, mix,
                   {s.Parameter("attack", 0.001), s.seconds, s.pitch, s.Parameter("to", s.pitch),
                    s.Parameter("narrow", 1), s.Parameter("high", 0)});
}

using InstrumentFunction = void (*)(const Stroke&, Mix&);
const std::map<std::string, InstrumentFunction> instruments = {
    {"bass", Bass},       {"guitar", Guitar},   {"scratch", Scratch}, {"keys", Keys},   {"vibes", Vibes},
    {"bell", Bell},       {"brass", Brass},     {"trumpet", Trumpet}, {"flute", Flute}, {"organ", Organ},
    {"pad", Pad},         {"choir", Choir},     {"kick", Kick},       {"tom", Tom},     {"bigdrum", BigDrum},
    {"hat", Hat},         {"openhat", OpenHat}, {"shaker", Shaker},   {"swish", Swish}, {"brush", Brush},
    {"snare", Snare},     {"rim", Rim},         {"clap", Clap},       {"claps", Claps}, {"crowd", Crowd},
    {"whistle", Whistle}, {"tone", Tone},       {"noise", Noise},
};

}  // namespace

void Play(const std::string& instrument, const Stroke& stroke, Mix& mix) {
    auto found = instruments.find(instrument);
    if (found == instruments.end()) throw std::runtime_error("unknown instrument " + instrument);
    found->second(stroke, mix);
}

}  // namespace content
