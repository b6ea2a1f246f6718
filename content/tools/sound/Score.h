#pragma once
#include <boost/json/fwd.hpp>

#include "content/tools/sound/Mix.h"

namespace content {

// Renders a sound from its description in JSON. Sound effects have these keys:
//   "loud"      loudness of the result in decibels (default: -16)
//   "room"      size of the room for the reverberation, from 0 to 1
//   "strokes"   the individual sounds, with instrument, start, duration, pitch and loudness:
//               [{ "play": "noise", "at": 0.1, "seconds": 0.2, "pitch": 900 or "A4", "loud": 0.8, … }]
// Music has these keys instead of "strokes":
//   "tempo"     beats per minute; a bar has four beats
//   "swing"     position of the second of two sixteenth notes, as a fraction of both (0.5: no swing)
//   "bars"      number of bars (default: that of the longest part)
//   "loop"      true: the music is played in a loop
//   "loose"     factor for small variations in timing and loudness (default: 1)
//   "tail"      seconds after the last bar in which the last notes fade out
//   "parts"     the instruments, each with patterns of bars and the order in which they are played:
//               [{ "play": "bass", "loud": 0.8, "pan": -0.2, "room": 0.3, "order": "aab",
//                  "a": "D2 . A2 - | …", "b": … }]
// A bar is a sequence of steps of equal length. A step is a note (D2), several notes (D2+A2), a chord (Dm9),
// x for a drum beat, - to hold the previous note, or . for silence. "!" after a note makes it louder, "?"
// softer. Drum beats can be written without spaces ("x.x. X..o", where X is louder and o softer). A part that
// is shorter than the music is repeated.
//
// A part can also contain "late" (delay in seconds), "hold" (fraction of a note's length for which it sounds)
// and "strum" (seconds between the notes of a chord). All other numbers in a part or stroke are parameters of
// the instrument.
Mix PlayScore(const boost::json::object& score);

}  // namespace content
