#pragma once
#include <boost/json/fwd.hpp>

#include "content/tools/sound/Mix.h"

namespace content {

// Plays a sound as it is written down:
//   "loud"      how loud it is in the end, in decibels (-16 by default)
//   "room"      size of the room it is heard in, 0 to 1
//   "strokes"   [{ "play": "noise", "at": 0.1, "seconds": 0.2, "pitch": 900 or "A4", "loud": 0.8, … }]:
//   single sounds
// or music:
//   "tempo"     beats a minute, four to a bar; "swing": where the second of two sixteenths falls (0.5 even)
//   "bars"      its length; "loop": true when it begins again without a seam; "tail": seconds to ring out
//   "parts"     [{ "play": "bass", "loud": 0.8, "pan": -0.2, "room": 0.3, "order": "aab", "a": "D2 . A2 - |
//   …", "b": … }]
// A bar of a part is a row of equal steps: a note (D2), notes (D2+A2), a chord (Dm9), x a stroke, - go on, .
// silence;
// "!" makes it louder, "?" softer. Strokes alone can stand without blanks: "x.x. X..o". A short part starts
// again.
Mix PlayScore(const boost::json::object& score);

}  // namespace content
