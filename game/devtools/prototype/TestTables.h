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

// The numbers that the developers' match is tuned by.
class TestMatchLogicConstansDatas : public CsvLoader<TestMatchLogicConstansData> {
public:
    void Initialize();
    float GetValue(std::string_view nameKey) const;  // 0 for a name that isn't there

    // How many of a half's turns are the home side's, by how much stronger it is.
    int GetTurnNum(float dominationRate) const;

    // Those whose names hold the same text, in their order.
    std::vector<float> PossessionRatios, TurnNumByRatios, ShooterWeights, ShooterPositionWeights;

private:
    std::vector<float> ValuesOf(std::string_view namePart) const;
};

// A footballer of the line-ups: eleven of the player's side, then eleven of the other.
struct TestFootballersData {
    int id = 0;  // his card
    int person_id = 0;
    std::string name;  // with "GK" in it he keeps goal
    int club_id = 0;
    float pas = 0, dri = 0, sho = 0, cut = 0, tkl = 0, blk = 0, sav = 0, rsh = 0, fed = 0;
    int grid_position = 0;
    float ovr = 0, fp_ovr = 0;

    BOOST_DESCRIBE_CLASS(TestFootballersData, (),
                         (id, person_id, name, club_id, pas, dri, sho, cut, tkl, blk, sav, rsh, fed,
                          grid_position, ovr, fp_ovr),
                         (), ())
};

struct TestStartGridRatioData {
    int id = 0;
    std::string type;
    int vertical_weight = 0;
    int weight1 = 0, weight2 = 0, weight3 = 0, weight4 = 0, weight5 = 0;

    BOOST_DESCRIBE_CLASS(TestStartGridRatioData, (),
                         (id, type, vertical_weight, weight1, weight2, weight3, weight4, weight5), (), ())
};

// How often an attack begins in each cell.
class TestStartGridRatioDatas : public CsvLoader<TestStartGridRatioData> {
public:
    void Initialize();
    std::map<int, int> WeightDatas;  // by cell
};

}  // namespace game
