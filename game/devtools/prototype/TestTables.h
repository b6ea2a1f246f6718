#pragma once
#include <boost/describe/class.hpp>
#include <map>

#include "game/devtools/prototype/CsvLoader.h"

namespace game {

struct TestMatchLogicConstansData {
    int id = 0;
    std::string name;
    float value = 0;
    std::string description;

    BOOST_DESCRIBE_CLASS(TestMatchLogicConstansData, (), (id, name, value, description), (), ())
};

// Balancing constants for simulated matches.
class TestMatchLogicConstansDatas : public CsvLoader<TestMatchLogicConstansData> {
public:
    void Initialize();
    float GetValue(std::string_view nameKey) const;  // 0 if there is no constant with this name

    // Returns the number of turns per half in which the home team attacks. `dominationRate` is the strength
    // of the home team divided by that of the away team.
    int GetTurnNum(float dominationRate) const;

    // Values of constants with numbered names. For example, PossessionRatios contains the values of
    // "possession_ratio_1", "possession_ratio_2" and so on.
    std::vector<float> PossessionRatios, TurnNumByRatios, ShooterWeights, ShooterPositionWeights;

private:
    std::vector<float> ValuesOf(std::string_view namePart) const;
};

// A row of the line-up table, which contains the player's eleven footballers, followed by the opponent's.
struct TestFootballersData {
    int id = 0;  // card ID
    int person_id = 0;
    std::string name;  // contains "GK" for goalkeepers
    int club_id = 0;
    float pas = 0, dri = 0, sho = 0, cut = 0, tkl = 0, blk = 0, sav = 0, rsh = 0, fed = 0;
    int grid_position = 0;
    float ovr = 0, fp_ovr = 0;

    BOOST_DESCRIBE_CLASS(TestFootballersData, (),
                         (id, person_id, name, club_id, pas, dri, sho, cut, tkl, blk, sav, rsh, fed,
                          grid_position, ovr, fp_ovr),
                         (), ())
};

// A row of cells on the pitch. The first attacker of a turn is selected at random, and the weight of a cell
// determines how likely the attackers in this cell are to be selected.
struct TestStartGridRatioData {
    int id = 0;
    std::string type;
    int vertical_weight = 0;
    int weight1 = 0, weight2 = 0, weight3 = 0, weight4 = 0, weight5 = 0;

    BOOST_DESCRIBE_CLASS(TestStartGridRatioData, (),
                         (id, type, vertical_weight, weight1, weight2, weight3, weight4, weight5), (), ())
};

// The weights of all cells of the pitch, for the random selection of a turn's first attacker.
class TestStartGridRatioDatas : public CsvLoader<TestStartGridRatioData> {
public:
    void Initialize();
    std::map<int, int> WeightDatas;  // keyed by cell ID; a higher weight makes the cell more likely
};

}  // namespace game
