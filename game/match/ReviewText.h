#pragma once
#include <string>
#include <vector>

#include "engine/core/Routine.h"
#include "engine/core/SceneObject.h"

namespace game {

struct MatchReviewData;

// The short review shown after a match: the result, and the best and worst footballer.
struct ReviewText {
    // Creates the five text rows of a review, without positioning them. Returns no rows if their prefab is
    // missing. A footballer ID of 0 means that no footballer stood out.
    static std::vector<engine::Ptr<engine::SceneObject>> GenerateReviewTextArray(const std::string& resultKey,
                                                                                 const std::string& goodKey,
                                                                                 int goodFootballerID,
                                                                                 const std::string& badKey,
                                                                                 int badFootballerID);
    // Shows the review in a dialog.
    static engine::Routine Show(MatchReviewData review);
};

}  // namespace game
