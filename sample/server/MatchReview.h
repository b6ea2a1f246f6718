#pragma once
#include <random>
#include <string>
#include <vector>

#include "game/core/Text.h"
#include "game/masterdata/footballer/FootballerPositionType.h"
#include "game/net/DataBasis.h"

namespace sample {

// A short press review of a match from one club's point of view.
struct MatchReview {
    std::string result_text_key, good_text_key, bad_text_key;
    int good_footballer_id = 0, bad_footballer_id = 0;  // card ids of the best and the worst footballer
};

// What a footballer did in a match, as input for the review.
struct FootballerStats {
    // Each action in a match raises or lowers this rating.
    static constexpr float initialRating = 6;

    int cardId = 0;
    game::FootballerPositionType role = game::FootballerPositionType::Fw;
    float rating = initialRating;
    int goals = 0, lostDuels = 0, assists = 0, bookings = 0, conceded = 0;
    int missedChances = 0, missedPenalties = 0;  // `missedChances` only counts shots from open play
    bool isTired = false, isOutOfPosition = false;
};

// Writes a review of the result and of the footballers with the highest and the lowest rating. `possession`
// is in percent. `readLately` contains the text keys of the sentences that the player has read lately, oldest
// first. They are only repeated if no other sentence fits.
MatchReview WriteReview(int scored, int conceded, int possession, const std::vector<FootballerStats>& stats,
                        const game::List<game::Text>& readLately, std::mt19937& random);

}  // namespace sample
