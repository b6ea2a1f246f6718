#pragma once
#include <string>
#include <vector>

#include "engine/core/Routine.h"
#include "engine/core/SceneObject.h"

namespace game {

struct MatchReviewData;

// The lines of a match's brief review: how it ended, who was good, who was bad.
struct ReviewText {
    // Five rows, which the caller places; none when their template is missing. An id of 0 is nobody.
    static std::vector<engine::Ptr<engine::SceneObject>> GenerateReviewTextArray(const std::string& resultKey,
                                                                                 const std::string& goodKey,
                                                                                 int goodFootballerID,
                                                                                 const std::string& badKey,
                                                                                 int badFootballerID);
    // The same in a dialog.
    static engine::Routine Show(MatchReviewData review);
};

}  // namespace game
