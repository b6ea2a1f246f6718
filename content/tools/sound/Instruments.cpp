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
        : state(std::uint64_t(stroke.start * 7919 + stroke.pitch * 104729 + stroke.pan * 1299709 + 1)) {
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
    Bands Process(float in, double frequency, double resonance) {
        // The filter is unstable above this frequency.
        const double limitedFrequency = std::min(frequency, SampleRate / 6.5);
        const double coefficient = 2 * std::sin(std::numbers::pi * limitedFrequency / SampleRate);
        const double high = in - low - band / resonance;
        band += coefficient * high;
        low += coefficient * band;
        return {float(low), float(band), float(high)};
    }

private:
    double low = 0, band = 0;
};

// Returns the frequency after a fraction of an even glide between two frequencies.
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
    const double rise = std::min(1.0, t / attack);
    const double fall = std::clamp((seconds + release - t) / release, 0.0, 1.0);
    return rise * rise * (3 - 2 * rise) * fall * fall;
}

// Adds a sound to the mix. `stroke` specifies its start, loudness and stereo position. `sound` returns the
// amplitude at a given time in seconds.
template <class Sound>
void AddSound(const Stroke& stroke, Mix& mix, double seconds, Sound sound) {
    const float angle = (stroke.pan + 1) * float(std::numbers::pi) / 4;
    const float left = std::cos(angle) * stroke.loudness * 1.414f;
    const float right = std::sin(angle) * stroke.loudness * 1.414f;
    const auto start = std::size_t(std::max(0.0, stroke.start) * SampleRate);
    for (std::size_t i = 0; i < std::size_t(seconds * SampleRate); ++i) {
        float amplitude = float(sound(double(i) / SampleRate));
        mix.Add(start + i, amplitude * left, amplitude * right);
    }
}

// String instruments

struct StringKind {
    double decay;         // decay time in seconds
    double brightness;    // from 0 (dull) to 1 (bright)
    double pickPosition;  // where the string is plucked, as a fraction of its length
    double openness;      // how strongly the instrument's body radiates high frequencies, from 0 to 1
};

// Returns the shape of a string at the moment when it is plucked: filtered noise with a fixed loudness.
std::vector<float> PluckedString(const Stroke& stroke, const StringKind& kind, std::size_t sampleCount) {
    Random random(stroke);
    std::vector<float> noise(sampleCount);
    float filtered = 0;
    for (float& value : noise) {
        filtered += (random.Next() - filtered) * float(0.15 + 0.85 * kind.brightness);
        value = filtered;
    }

    // Subtracting a shifted copy removes the frequencies that don't move the string where it is plucked.
    const std::size_t pickPosition = std::max<std::size_t>(1, std::size_t(sampleCount * kind.pickPosition));
    std::vector<float> shape(sampleCount);
    double power = 0;
    for (std::size_t i = 0; i < sampleCount; ++i) {
        shape[i] = noise[i] - noise[(i + pickPosition) % sampleCount];
        power += shape[i] * shape[i];
    }
    for (float& value : shape) value *= float(0.3 / std::sqrt(power / sampleCount));
    return shape;
}

void PlayString(const Stroke& stroke, Mix& mix, const StringKind& kind) {
    // The length of the string in samples. The low-pass filter below adds a delay, which is subtracted here.
    const double period = SampleRate / stroke.pitch - (0.5 - kind.brightness * 0.5);
    const auto length = std::size_t(period);
    const double fraction = period - std::floor(period);
    std::vector<float> delayLine = PluckedString(stroke, kind, length + 2);

    const double damping = std::pow(0.001, 1 / (kind.decay * stroke.pitch));
    std::size_t position = 0;
    float previous = 0, radiated = 0;
    AddSound(stroke, mix, std::min(kind.decay, stroke.seconds + 0.12), [&](double t) {
        // A fractional delay keeps the string in tune. Averaging neighbouring samples gradually damps the
        // high frequencies.
        const std::size_t newerSample = (position + delayLine.size() - length) % delayLine.size();
        const std::size_t olderSample = (newerSample + delayLine.size() - 1) % delayLine.size();
        const float out = float(delayLine[newerSample] * (1 - fraction) + delayLine[olderSample] * fraction);
        const float damped =
            float(kind.brightness * 0.5 + 0.5) * out + float(0.5 - kind.brightness * 0.5) * previous;
        previous = out;
        delayLine[position] = damped * float(damping);
        position = (position + 1) % delayLine.size();

        radiated += (out - radiated) * float(kind.openness);
        const double fade = t < stroke.seconds ? 1 : std::exp(-(t - stroke.seconds) * 45);
        return radiated * fade;
    });
}

void Bass(const Stroke& stroke, Mix& mix) {
    PlayString(stroke, mix, {.decay = 3.5, .brightness = 0.12, .pickPosition = 0.28, .openness = 0.13});

    // Adds a sine wave and its octave, to imitate how the body of the instrument amplifies low frequencies.
    double phase = 0;
    AddSound(stroke, mix, stroke.seconds + 0.08, [&](double t) {
        phase += TwoPi * stroke.pitch / SampleRate;
        return 0.26 * (std::sin(phase) + 0.3 * std::sin(2 * phase)) *
               SustainEnvelope(t, 0.012, stroke.seconds, 0.08) * std::exp(-t * 1.6);
    });

    // Adds the noise of the finger on the string.
    Random random(stroke);
    Filter pluckFilter;
    AddSound(stroke, mix, 0.02, [&](double t) {
        return 0.25 * pluckFilter.Process(random.Next(), 700, 1).band * DecayEnvelope(t, 0.001, 0.02);
    });
}

void Guitar(const Stroke& stroke, Mix& mix) {
    PlayString(stroke, mix, {.decay = 1.6, .brightness = 0.55, .pickPosition = 0.13, .openness = 0.5});
}

// Muted guitar strings: a short, percussive scratch with a wah-wah effect.
void Scratch(const Stroke& stroke, Mix& mix) {
    Random random(stroke);
    Filter wahFilter;
    double phase = 0;
    AddSound(stroke, mix, 0.09, [&](double t) {
        phase += stroke.pitch / SampleRate;
        double tone = (phase - std::floor(phase) - 0.5) * 0.7 + random.Next() * 0.5;
        return wahFilter.Process(float(tone), Glide(700, 2400, t / 0.05), 3).band *
               DecayEnvelope(t, 0.003, 0.08) * 2.2;
    });
}

// Keyboard instruments and bells

void Keys(const Stroke& stroke, Mix& mix) {  // an electric piano
    double phase = 0, tinePhase = 0;
    AddSound(stroke, mix, std::min(4.0, stroke.seconds + 0.25), [&](double t) {
        phase += TwoPi * stroke.pitch / SampleRate;
        tinePhase += TwoPi * stroke.pitch * 7.02 / SampleRate;
        double modulationIndex = (0.35 + 0.9 * stroke.loudness) * std::exp(-t * 3.2) + 0.16;
        double body = std::sin(phase + modulationIndex * std::sin(phase)) + 0.25 * std::sin(phase * 2.003);
        double tineTone = 0.10 * std::sin(tinePhase) * std::exp(-t * 14);
        double tremolo = 1 + 0.16 * std::sin(TwoPi * 4.7 * (t + stroke.start));
        return 0.5 * (body * std::exp(-t * 1.3) + tineTone) * tremolo *
               SustainEnvelope(t, 0.004, stroke.seconds, 0.22);
    });
}

void Vibes(const Stroke& stroke, Mix& mix) {
    double phase = 0;
    AddSound(stroke, mix, 2.6, [&](double t) {
        phase += TwoPi * stroke.pitch / SampleRate;
        const double tremolo = 1 + 0.3 * std::sin(TwoPi * 5.2 * t);
        const double fundamental = std::sin(phase) * std::exp(-t * 1.9) * tremolo;
        const double middleTone = 0.3 * std::sin(4 * phase) * std::exp(-t * 7);
        const double highTone = 0.12 * std::sin(9.8 * phase) * std::exp(-t * 28);

        const double fade = t < stroke.seconds ? 1 : std::exp(-(t - stroke.seconds) * 9);
        return 0.5 * fade * std::min(1.0, t / 0.002) * (fundamental + middleTone + highTone);
    });
}

void Bell(const Stroke& stroke, Mix& mix) {  // a small, bright bell
    double phase = 0;
    AddSound(stroke, mix, std::max(0.3, stroke.seconds * 2), [&](double t) {
        phase += TwoPi * stroke.pitch / SampleRate;
        const double decay = std::exp(-t * 5 / stroke.seconds);
        const double middleTone = 0.5 * decay * std::sin(2.76 * phase);
        const double highTone = 0.3 * decay * decay * std::sin(5.4 * phase);
        return 0.4 * std::min(1.0, t / 0.001) * decay * (std::sin(phase) + middleTone + highTone);
    });
}

// Wind instruments, organ and voices

// Returns the sum of a note's harmonics. `brightness` is the ratio between the amplitudes of successive
// harmonics.
double Harmonics(double phase, double pitch, double brightness) {
    const int highest = std::min(24, int(9000 / pitch));
    double sum = 0;
    double strength = 1;
    for (int n = 1; n <= highest; ++n) {
        sum += strength * std::sin(n * phase);
        strength *= brightness;
    }
    return sum;
}

struct WindKind {
    double attack;
    double maxBrightness;  // ratio between the amplitudes of successive harmonics when the note is loudest
    double vibrato;        // from 0 to 1
    double muteStrength = 0;
    double pulse = 0;  // how strongly the vibrato changes the loudness, as a fraction of it
};

void PlayWind(const Stroke& stroke, Mix& mix, const WindKind& kind) {
    double phase = 0;
    Filter lowFormant, highFormant;
    Random random(stroke);
    AddSound(stroke, mix, stroke.seconds + 0.12, [&](double t) {
        // The note begins slightly flat. The vibrato begins after a quarter of a second.
        const double vibrato = std::clamp((t - 0.25) * 3, 0.0, 1.0) * std::sin(TwoPi * 5.3 * t);
        const double pitchFactor = 1 - 0.03 * std::exp(-t * 40) + 0.006 * kind.vibrato * vibrato;
        phase += TwoPi * stroke.pitch * pitchFactor / SampleRate;

        const double pressure = 1 + kind.pulse * vibrato;
        const double openness = std::min(1.0, t / kind.attack) * (0.75 + 0.25 * std::exp(-t * 5)) * pressure;
        double tone =
            Harmonics(phase, stroke.pitch, kind.maxBrightness * openness) * 0.35 + random.Next() * 0.012;
        if (kind.muteStrength > 0) {
            const double low = lowFormant.Process(float(tone), 1500, 2.2).band;
            const double high = highFormant.Process(float(tone), 2800, 2).band;
            tone = tone * (1 - kind.muteStrength) + low * kind.muteStrength + high * kind.muteStrength * 0.4;
        }
        return tone * pressure * SustainEnvelope(t, kind.attack, stroke.seconds, 0.1);
    });
}

void Brass(const Stroke& stroke, Mix& mix) {
    PlayWind(stroke, mix, {.attack = 0.03, .maxBrightness = 0.78, .vibrato = 0.4});
}
void Trumpet(const Stroke& stroke, Mix& mix) {  // a muted trumpet
    PlayWind(stroke, mix, {.attack = 0.045, .maxBrightness = 0.8, .vibrato = 1, .muteStrength = 0.85});
}
void Flute(const Stroke& stroke, Mix& mix) {
    PlayWind(stroke, mix, {.attack = 0.06, .maxBrightness = 0.3, .vibrato = 0.6, .pulse = 0.15});
}

void Organ(const Stroke& stroke, Mix& mix) {
    double phase = 0;
    AddSound(stroke, mix, stroke.seconds + 0.1, [&](double t) {
        phase +=
            TwoPi * stroke.pitch * (1 + 0.0018 * std::sin(TwoPi * 6.1 * (t + stroke.start))) / SampleRate;
        double tone = std::sin(phase) + 0.6 * std::sin(0.5 * phase) + 0.45 * std::sin(2 * phase) +
                      0.2 * std::sin(3 * phase);
        return 0.22 * tone * SustainEnvelope(t, 0.012, stroke.seconds, 0.08);
    });
}

void Pad(const Stroke& stroke, Mix& mix) {  // a synthesizer pad: soft, sustained strings
    // The phases of three voices that are slightly out of tune.
    double phase1 = 0, phase2 = 1, phase3 = 2;
    AddSound(stroke, mix, stroke.seconds + 1.2, [&](double t) {
        phase1 += TwoPi * stroke.pitch * 0.9972 / SampleRate;
        phase2 += TwoPi * stroke.pitch / SampleRate;
        phase3 += TwoPi * stroke.pitch * 1.0031 / SampleRate;
        double tone = Harmonics(phase1, stroke.pitch, 0.42) + Harmonics(phase2, stroke.pitch, 0.35) +
                      Harmonics(phase3, stroke.pitch, 0.42);
        return 0.12 * tone * SustainEnvelope(t, 0.5, stroke.seconds, 1.2);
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
void SingVoice(const Stroke& stroke, Mix& mix, const Vowel& vowel, Random& random) {
    const double vibrato = 4.5 + random.Next();
    double phase = random.Next() * 3;
    const double tractFactor = 1 + 0.16 * random.Next();
    const double firstFormant = tractFactor * (380 + 380 * vowel.openness);
    const double secondFormant = tractFactor * (800 + 450 * vowel.openness + 950 * vowel.front);
    Filter firstFilter, secondFilter;
    AddSound(stroke, mix, stroke.seconds + vowel.release, [&](double t) {
        double pitchFactor = (1 - 0.05 * std::exp(-t * 14)) * Glide(1, vowel.slide, t / stroke.seconds);
        phase += stroke.pitch * pitchFactor * (1 + 0.008 * std::sin(TwoPi * vibrato * t)) / SampleRate;
        float glottis = float((2 * (phase - std::floor(phase)) - 1) * 0.6 + random.Next() * 0.12);
        double tone = firstFilter.Process(glottis, firstFormant, 5).band +
                      0.5 * secondFilter.Process(glottis, secondFormant, 6).band;
        return 0.075 * tone * SustainEnvelope(t, vowel.attack, stroke.seconds, vowel.release);
    });
}

// A choir or a crowd: many voices that sing the same vowel, slightly out of tune and out of time. The higher
// the parameter "talk" (0 to 1), the more their vowels differ.
void Choir(const Stroke& stroke, Mix& mix) {
    Random random(stroke);
    const double openness = stroke.Parameter("open", 0.5);
    const double talk = stroke.Parameter("talk", 0);
    for (int i = 0; i < 14; ++i) {
        Stroke voice = stroke;
        voice.pan = random.Next() * 0.8f;
        voice.start = std::max(0.0, stroke.start + 0.035 * random.Next());
        const bool singsOctaveLower = i % 3 == 0;
        voice.pitch *= (singsOctaveLower ? 0.5 : 1) * (1 + 0.011 * random.Next());

        const double voiceOpenness = std::clamp(openness + 0.5 * talk * random.Next(), 0.0, 1.0);
        const Vowel vowel{.openness = voiceOpenness,
                          .attack = 0.07,
                          .release = 0.22,
                          .slide = 1,
                          .front = talk * (random.Next() + 1) / 2};
        SingVoice(voice, mix, vowel, random);
    }
}

// Drums

// A drum beat. Its pitch falls from `from` to `to` (in hertz), faster if `fall` is higher. `click` is the
// loudness of the drumstick.
struct DrumHead {
    double from, to, seconds, fall, click;
};

void PlayDrum(const Stroke& stroke, Mix& mix, const DrumHead& drumHead) {
    Random random(stroke);
    Filter clickFilter;
    double phase = 0;
    AddSound(stroke, mix, drumHead.seconds, [&](double t) {
        const double fall = std::exp(-t * drumHead.fall);
        const double pitch = drumHead.to + (drumHead.from - drumHead.to) * fall;
        phase += TwoPi * pitch / SampleRate;
        const double click =
            clickFilter.Process(random.Next(), 2200, 1.2).band * std::exp(-t * 160) * drumHead.click;
        return std::sin(phase) * DecayEnvelope(t, 0.001, drumHead.seconds) + click;
    });
}

void Kick(const Stroke& stroke, Mix& mix) {
    PlayDrum(stroke, mix, {.from = 130, .to = 47, .seconds = 0.32, .fall = 42, .click = 0.35});
}
void Tom(const Stroke& stroke, Mix& mix) {
    PlayDrum(stroke, mix,
             {.from = stroke.pitch * 1.5, .to = stroke.pitch, .seconds = 0.5, .fall = 22, .click = 0.3});
}
void BigDrum(const Stroke& stroke, Mix& mix) {
    PlayDrum(stroke, mix, {.from = 120, .to = 68, .seconds = 0.6, .fall = 14, .click = 0.5});
}

struct NoiseBurst {  // filtered noise; the filter frequency glides from `from` to `to`, in hertz
    double attack, seconds, from, to, resonance;
    double high = 0;  // 0: band-pass filter, 1: high-pass filter; other values mix both
};

void PlayNoiseBurst(const Stroke& stroke, Mix& mix, const NoiseBurst& burst) {
    Random random(stroke);
    Filter filter, highPassFilter;
    double previousTone = 0, previousMean = 0;  // state of a low-pass filter that imitates air absorption
    AddSound(stroke, mix, burst.seconds, [&](double t) {
        const double frequency = Glide(burst.from, burst.to, t / burst.seconds);
        const auto bands = filter.Process(random.Next(), frequency, burst.resonance);
        const double tone = bands.band * (1 - burst.high) +
                            highPassFilter.Process(bands.high, frequency, 1).high * burst.high * 0.45;
        const double mean = (tone + previousTone) / 2;
        const double out = (mean + previousMean) / 2;
        previousTone = tone;
        previousMean = mean;
        return out * DecayEnvelope(t, burst.attack, burst.seconds);
    });
}

void Hat(const Stroke& stroke, Mix& mix) {
    PlayNoiseBurst(stroke, mix,
                   {.attack = 0.001, .seconds = 0.07, .from = 6500, .to = 6500, .resonance = 1, .high = 0.8});
}
void OpenHat(const Stroke& stroke, Mix& mix) {
    PlayNoiseBurst(stroke, mix,
                   {.attack = 0.002, .seconds = 0.32, .from = 6200, .to = 6500, .resonance = 1, .high = 0.8});
}
void Shaker(const Stroke& stroke, Mix& mix) {
    PlayNoiseBurst(
        stroke, mix,
        {.attack = 0.025, .seconds = 0.09, .from = 5200, .to = 6200, .resonance = 1.2, .high = 0.5});
}

// A brush that moves in a circle on the snare drum.
void Swish(const Stroke& stroke, Mix& mix) {
    PlayNoiseBurst(
        stroke, mix,
        {.attack = 0.12, .seconds = 0.36, .from = 2600, .to = 4600, .resonance = 0.9, .high = 0.3});
}

void Brush(const Stroke& stroke, Mix& mix) {  // a brush that hits the snare drum
    PlayNoiseBurst(
        stroke, mix,
        {.attack = 0.006, .seconds = 0.2, .from = 3800, .to = 2400, .resonance = 0.7, .high = 0.35});
    Stroke drumHead = stroke;
    drumHead.loudness *= 0.45f;
    PlayDrum(drumHead, mix, {.from = 230, .to = 185, .seconds = 0.12, .fall = 30, .click = 0.3});
}

void Snare(const Stroke& stroke, Mix& mix) {
    PlayNoiseBurst(
        stroke, mix,
        {.attack = 0.001, .seconds = 0.17, .from = 3400, .to = 2600, .resonance = 0.7, .high = 0.3});
    Stroke drumHead = stroke;
    drumHead.loudness *= 0.7f;
    PlayDrum(drumHead, mix, {.from = 260, .to = 190, .seconds = 0.14, .fall = 40, .click = 0.8});
}

void Rim(const Stroke& stroke, Mix& mix) {
    double phase = 0;
    AddSound(stroke, mix, 0.05, [&](double t) {
        phase += TwoPi * 1720 / SampleRate;
        return 1.2 * (std::sin(phase) + 0.7 * std::sin(phase * 0.29)) * DecayEnvelope(t, 0.0005, 0.05);
    });
}

void Clap(const Stroke& stroke, Mix& mix) {
    constexpr int handCount = 4;
    Random random(stroke);
    for (int hand = 0; hand < handCount; ++hand) {
        const bool isLast = hand == handCount - 1;  // the last hand is the loudest and sounds longest
        Stroke clap = stroke;
        clap.start += hand * 0.011 + 0.003 * random.Next();
        clap.loudness *= isLast ? 3 : 2;
        PlayNoiseBurst(clap, mix,
                       {.attack = 0.001,
                        .seconds = isLast ? 0.16 : 0.03,
                        .from = 1300,
                        .to = 1150,
                        .resonance = 1.8,
                        .high = 0.1});
    }
}

void Claps(const Stroke& stroke, Mix& mix) {  // a clapping crowd
    Random random(stroke);
    const int people = int(stroke.Parameter("people", 22));
    for (int person = 0; person < people; ++person) {
        Stroke clap = stroke;
        clap.start = std::max(0.0, stroke.start + 0.022 * (random.Next() + random.Next()));
        clap.pan = random.Next() * 0.9f;
        clap.loudness = stroke.loudness * (0.5f + 0.2f * random.Next());
        clap.pitch = person;  // only gives each person different noise

        const double tone = 1250 + 500 * random.Next();
        PlayNoiseBurst(clap, mix,
                       {.attack = 0.001,
                        .seconds = 0.07,
                        .from = tone,
                        .to = tone * 0.9,
                        .resonance = 2.5,
                        .high = 0.1});
    }
}

// Sounds of a football stadium: the crowd and the referee's whistle

// The murmur of a full stand: noise in the frequency range of voices, with random changes in loudness.
void PlayMurmur(const Stroke& stroke, Mix& mix, double excitement, double attack, double release,
                Random& random) {
    const double formant = 490 + 250 * stroke.pan + 350 * excitement;
    Filter firstFilter, secondFilter;
    double swell = 1, targetSwell = 1;  // current loudness, and the loudness that it approaches
    int samplesUntilChange = 0;         // time until the target changes
    double distantVoice = 0;
    AddSound(stroke, mix, stroke.seconds + release, [&](double t) {
        if (samplesUntilChange > 0) {
            --samplesUntilChange;
        } else {
            samplesUntilChange = SampleRate / 7;
            targetSwell = 1 + (0.55 - 0.3 * excitement) * random.Next();
        }
        swell += (targetSwell - swell) * 0.0004;

        const float noise = random.Next();
        const double voice = firstFilter.Process(noise, formant * (0.9 + 0.2 * swell), 2.2).band +
                             0.35 * secondFilter.Process(noise, formant * 2.6, 2.5).band +
                             0.05 * excitement * noise;
        // A low-pass filter that imitates air absorption.
        distantVoice += (voice - distantVoice) * (0.25 + 0.5 * excitement);
        return 0.12 * distantVoice * swell * SustainEnvelope(t, attack, stroke.seconds, release);
    });
}

// The noise of a crowd: individual voices and a murmur. The parameter "excited" ranges from 0 (people talk)
// to 1 (people shout).
void Crowd(const Stroke& stroke, Mix& mix) {
    Random random(stroke);
    const double excitement = stroke.Parameter("excited", 0.2);
    const double attack = stroke.Parameter("attack", 0.4);
    const double release = stroke.Parameter("release", 0.8);
    for (int stand = 0; stand < 6; ++stand) {
        Stroke murmur = stroke;
        murmur.pan = -0.9f + 0.36f * stand;
        PlayMurmur(murmur, mix, excitement, attack, release, random);
    }

    const double length = stroke.seconds + release * 0.5;
    const int wordCount = int(length * (16 + 16 * excitement));
    for (int word = 0; word < wordCount; ++word) {
        const double offset = (random.Next() + 1) / 2 * length;
        Stroke voice = stroke;
        voice.start = stroke.start + offset;
        voice.pan = random.Next();
        voice.pitch = Glide(110, 290, (random.Next() + 1) / 2) * (1 + 0.5 * excitement);
        voice.seconds = 0.1 + 0.08 * (random.Next() + 1) + 0.25 * excitement * (random.Next() + 1);
        const double proximity = 0.35 + 0.65 * std::pow((random.Next() + 1) / 2, 3);
        voice.loudness = float(stroke.loudness * proximity * 1.5 *
                               SustainEnvelope(offset, attack, stroke.seconds, release));

        const double openness = 0.5 + 0.5 * random.Next();
        const double slide = 1 + 0.25 * random.Next();
        const double front = (random.Next() + 1) / 2;
        const Vowel vowel{
            .openness = openness, .attack = 0.03, .release = 0.09, .slide = slide, .front = front};
        SingVoice(voice, mix, vowel, random);
    }
}

void Whistle(const Stroke& stroke, Mix& mix) {  // the referee's pea whistle
    Random random(stroke);
    double lowPhase = 0, highPhase = 0;
    AddSound(stroke, mix, stroke.seconds + 0.04, [&](double t) {
        // The position of the pea, from 0 to 1, and the pressure of the air.
        const double pea = 0.5 + 0.5 * std::sin(TwoPi * 38 * t + 0.8 * std::sin(TwoPi * 7 * t));
        const double pressure = 1 + 0.02 * std::min(1.0, t / 0.05);

        lowPhase += TwoPi * 2480 * pressure / SampleRate;
        highPhase += TwoPi * (2770 + 60 * pea) * pressure / SampleRate;
        const double lowTone = std::sin(lowPhase) * (0.55 + 0.45 * pea);
        const double highTone = 0.7 * std::sin(highPhase) * (1 - 0.6 * pea);
        const double tone = lowTone + highTone + 0.1 * random.Next();
        return 0.4 * tone * SustainEnvelope(t, 0.012, stroke.seconds, 0.04);
    });
}

// Plain tones and noise, the building blocks of sound effects

void Tone(const Stroke& stroke, Mix& mix) {
    const double endPitch = stroke.Parameter("to", stroke.pitch);
    const double attack = stroke.Parameter("attack", 0.002);
    const double brightness = stroke.Parameter("rich", 0);
    double phase = 0;
    AddSound(stroke, mix, stroke.seconds, [&](double t) {
        phase += TwoPi * Glide(stroke.pitch, endPitch, t / stroke.seconds) / SampleRate;
        double tone = brightness > 0 ? Harmonics(phase, stroke.pitch, brightness) : std::sin(phase);
        return 0.7 * tone * DecayEnvelope(t, attack, stroke.seconds);
    });
}

void Noise(const Stroke& stroke, Mix& mix) {
    PlayNoiseBurst(stroke, mix,
                   {.attack = stroke.Parameter("attack", 0.001),
                    .seconds = stroke.seconds,
                    .from = stroke.pitch,
                    .to = stroke.Parameter("to", stroke.pitch),
                    .resonance = stroke.Parameter("narrow", 1),
                    .high = stroke.Parameter("high", 0)});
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
