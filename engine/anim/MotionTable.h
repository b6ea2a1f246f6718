#pragma once
#include "engine/core/FieldTraits.h"
#include "engine/models/Model.h"

namespace engine {

// Assigns motions to triggers, separately for each Animator::AnimationState. Read from a content file
// "NAME.motions":
//
//   { "model": "Match/footballer",   // model file that contains the motions
//     "root": "root",                // node whose motion moves the whole object; none by default
//     "feet": ["toes_l", "toes_r"],  // nodes that mustn't slide on the ground during cross-fades
//     "fade": 0.15,                  // default duration of a cross-fade in seconds
//     "triggers": {
//       "Shoot": ["shot", "volley"],  // one motion for each state, starting with state 1
//       "Gk": [{ "motion": "gk_dive_right", "fade": 0.08 },
//              { "motion": "gk_dive_right", "mirrored": true }],
//       "Reset": "idle" } }           // the same motion for all states
class MotionTable {
public:
    struct Entry {
        std::shared_ptr<const Motion> motion;  // null if the trigger has no motion in this state
        float fade = 0;                        // duration of the cross-fade in seconds
        bool isMirrored = false;
    };

    std::string name;
    ModelRef model;
    std::string root;
    std::vector<std::string> feet;
    float fade = 0.15f;

    // Returns null if the trigger has no motion in this state.
    const Entry* Find(std::string_view trigger, int state) const;

    // Throws ContentError if the content is invalid.
    static MotionTable Read(const ContentNode& from, std::string name);
    // Loads a built-in motion table, or returns it from the cache. If the table is missing or invalid, logs
    // an error and returns null.
    static std::shared_ptr<const MotionTable> Load(const std::string& path);

private:
    Entry ReadEntry(const ContentNode& from) const;

    std::map<std::string, std::vector<Entry>, std::less<>> triggers;
};

using MotionTableRef = std::shared_ptr<const MotionTable>;

template <>
struct FieldTraits<MotionTableRef> {
    static void Read(const ContentNode& from, MotionTableRef& field, ReferenceResolver& resolver);
};

}  // namespace engine
