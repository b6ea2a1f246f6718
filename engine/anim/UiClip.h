#pragma once
#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/anim/Ease.h"

namespace engine {

class ContentNode;

// A short movement of UI, laid out in a content file "NAME.clip" for ClipPlayer:
//
//   { "length": 0.3,      // seconds; the last key's time by default
//     "loop": true,       // false by default
//     "ease": "SineOut",  // of all its movements; Linear by default
//     "tracks": {
//       "": { "opacity": [[0, 0], [0.2, 1]] },            // the player's own object: [time, value…]
//       "Panel/Title": {                                  // a node below it
//         "position": [[0, -400, 0], [0.3, 0, 0, "QuadOut"]],  // the ease of the way to this key
//         "rotation": [[0, 0], [0.3, 360]],               // degrees, counter-clockwise
//         "scale": [[0, 0.8], [0.3, 1]],                  // one number, or one for each side
//         "active": [[0, false], [0.1, true]],            // switches change at their key
//         "Text.Size": [[0, 30], [0.3, 40]],              // described fields of components: numbers,
//         "Image.Color": [[0, "#FFFFFF00"], [0.3, "#FFFFFFFF"]],  // colours,
//         "Image.Color.a": [[0, 0], [0.3, 1]] } } }       // or one part of them (x y z w, r g b a)
struct UiClip {
    enum class Kind { Position, Rotation, Scale, Active, Opacity, Field };

    struct Key {
        double time = 0;
        std::array<float, 4> value{};
        int count = 0;
        bool isSwitch = false;
        Ease ease = Ease::Linear;
    };

    struct Track {
        std::string node;
        Kind kind = Kind::Field;
        std::string component, field;
        int part = -1;  // of the field; -1: all
        std::vector<Key> keys;
        std::string place;  // file and line, to report what can't be found

        std::array<float, 4> At(double time) const;
    };

    std::string name;
    double length = 0;
    bool isLooped = false;
    std::vector<Track> tracks;

    // Errors are thrown as ContentError.
    static UiClip Read(const ContentNode& from, std::string name);
    // The built-in resource, read once; nothing, with a line in the log, when it is missing or wrong.
    static std::shared_ptr<const UiClip> Load(const std::string& path);
};

}  // namespace engine
