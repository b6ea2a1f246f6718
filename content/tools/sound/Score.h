#pragma once
#include <boost/json/fwd.hpp>

#include "content/tools/sound/Mix.h"

namespace content {

// Renders a sound from its description. A sound effect:
//   "loud"      final loudness in decibels (default: -16)
//   "room"      size of the room for the reverberation, 0 to 1
//   "strokes"   [{ "play": "noise", "at": 0.1, "seconds": 0.2, "pitch": 900 or "A4", "loud": 0.8, … }]
// Music has these keys instead of "strokes":
//   "tempo"     beats per minute, four to a bar
//   "swing"     position of the second of two sixteenths (0.5: straight)
//   "bars"      length
//   "loop"      true: repeats without a seam
//   "tail"      seconds after the end for the last notes to fade
//   "parts"     [{ "play": "bass", "loud": 0.8, "pan": -0.2, "room": 0.3, "order": "aab",
//                  "a": "D2 . A2 - | …", "b": … }]
// A bar of a part is a sequence of equal steps: a note (D2), several notes (D2+A2), a chord (Dm9), x for a
// drum beat, - to hold the previous note, . for silence. "!" after a step makes it louder, "?" softer. Drum
// beats can be written without spaces ("x.x. X..o", where X is louder and o softer). A short part is
// repeated.
Mix PlayScore(const boost::json::object& score);

}  // namespace content
