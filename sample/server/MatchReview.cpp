#include "sample/server/MatchReview.h"

#include <algorithm>
#include <cstdlib>

#include "game/masterdata/match/MasterBrifReviewWinDatabase.h"

namespace sample {

using namespace game;

namespace {

// Returns the text key of a sentence about a match with the goal difference `lead`. There are sentences for
// different percentages of ball possession; selects the one that is closest to `possession`.
std::string ResultTextKey(int lead, int possession, std::mt19937& random) {
    enum { Won = 1, Lost = 2, Drawn = 3 };
    int result = Drawn;
    if (lead > 0) result = Won;
    if (lead < 0) result = Lost;
    const int goalDifference = std::min(3, std::abs(lead));

    std::vector<MasterBrifReviewWinMaster> rows;
    for (const auto& row : MasterBrifReviewWinDatabase::GetAll())
        if (row.GameResult == result && row.Score == goalDifference) rows.push_back(row);
    if (rows.empty()) return "";

    const auto& row = rows[random() % rows.size()];
    const std::pair<int, const MasterText*> texts[] = {
        {row.ControlPower1, &row.TextKey1}, {row.ControlPower2, &row.TextKey2},
        {row.ControlPower3, &row.TextKey3}, {row.ControlPower4, &row.TextKey4},
        {row.ControlPower5, &row.TextKey5}, {row.ControlPower6, &row.TextKey6},
        {row.ControlPower7, &row.TextKey7}};
    auto distance = [&](const auto& text) { return std::abs(text.first - possession); };
    return std::string(*std::ranges::min_element(texts, {}, distance)->second);
}

// The numbers of several sentences in Review.json.
struct TextRange {
    int first, last;
};

// Returns the key of a random sentence about a footballer from Review.json. Sentences 1 to 4 suit any
// footballer. `specificTexts` is the range of sentences about his role or performance; it is {0, 0} if there
// are none.
std::string FootballerTextKey(const char* kind, TextRange specificTexts, std::mt19937& random) {
    constexpr TextRange generalTexts = {1, 4};
    const bool isSpecific = specificTexts.first && random() % 4;
    const TextRange texts = isSpecific ? specificTexts : generalTexts;
    const int number = texts.first + static_cast<int>(random() % (texts.last - texts.first + 1));
    return std::string("BRIEF_REVIEW_") + kind + "_" + std::to_string(number);
}

// Returns the sentences that praise a footballer for his role or performance, or {0, 0} if there are none. If
// his team has conceded many goals, defenders and goalkeepers are only praised for their effort.
TextRange PraiseTexts(const FootballerStats& footballer, int conceded) {
    const bool isBeaten = conceded > 2;
    if (footballer.goals) return {5, 7};
    if (footballer.role == FootballerStats::Keeper) return isBeaten ? TextRange{14, 14} : TextRange{14, 16};
    if (footballer.role == FootballerStats::Defender) return isBeaten ? TextRange{12, 12} : TextRange{11, 13};
    return footballer.assists ? TextRange{8, 10} : TextRange{};
}

// Returns the sentences that criticise a footballer for his performance, or {0, 0} if there are none.
TextRange CriticismTexts(const FootballerStats& footballer) {
    if (footballer.bookings) return {12, 12};
    if (footballer.role == FootballerStats::Keeper)
        return footballer.conceded > 1 ? TextRange{13, 14} : TextRange{};
    if (footballer.isOutOfPosition) return {11, 11};
    // Sentences 5 and 7 exaggerate if it happened only once.
    if (footballer.missedChances) return footballer.missedChances > 1 ? TextRange{5, 6} : TextRange{6, 6};
    if (footballer.lostDuels) return footballer.lostDuels > 1 ? TextRange{7, 8} : TextRange{8, 8};
    return footballer.isTired ? TextRange{9, 10} : TextRange{};
}

}  // namespace

MatchReview WriteReview(int scored, int conceded, int possession, const std::vector<FootballerStats>& stats,
                        std::mt19937& random) {
    MatchReview review;
    review.result_text_key = ResultTextKey(scored - conceded, possession, random);
    if (stats.empty()) return review;

    // If several footballers have the highest rating, the first one is also the star of the match.
    const auto best = std::ranges::max_element(stats, {}, &FootballerStats::rating);
    const auto worst = std::ranges::min_element(stats, {}, &FootballerStats::rating);
    review.good_text_key = FootballerTextKey("GOOD", PraiseTexts(*best, conceded), random);
    review.bad_text_key = FootballerTextKey("BAD", CriticismTexts(*worst), random);
    review.good_footballer_id = best->cardId;
    review.bad_footballer_id = worst->cardId;
    return review;
}

}  // namespace sample
