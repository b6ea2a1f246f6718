#pragma once
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "game/core/Utility.h"
#include "game/delivery/ResultType.h"
#include "game/masterdata/match/MatchHighlightDatabase.h"
#include "game/match/playback/MatchSceneData.h"
#include "game/match/session/MatchTurnConversion.h"

namespace game {

// Chooses the scenes that show a turn, and who plays in them. Goes through a match from its beginning, and
// counts on the way who is still on the pitch: the commentary tells of it.
class MatchHighlightChoice {
public:
    using Highlight = std::shared_ptr<MatchSceneData::HighlightSetData>;
    using Scene = MatchSceneData::HighlightSceneData;

    // What is shown around the turns.
    enum class OtherHighlighType { None, StadiumView, Starting, FirstFinish, Half, Finish, Result };

    struct Side {
        std::string ClubName;
        int RemainChangeCount = 0;
        int FieldFootballerCount = 11;
    };
    Side Home, Away;
    bool IsTutorial = false;

    std::vector<Highlight> CreateHighlightDataList(const MatchTurnConversion::Turns& turns);
    Highlight GetHighlghtSceneData(const std::shared_ptr<MatchTurnData>& turn);
    static Highlight GetOtherHighlightData(OtherHighlighType type, ResultType result = ResultType::Win);

private:
    struct Slot {
        int sceneID, gridID;
    };
    static constexpr int ShootSlot = 5, GoalSlot = 6;
    static std::vector<Slot> SlotsOf(const MatchHighlightMaster& row);  // seven, in their order
    static Scene SceneOf(int sceneID, int gridID);

    void AddSpecialScene(MatchTurnData& turn, std::vector<Scene>& scenes) const;
    void AddKeyScenes(MatchTurnData& turn, std::vector<Scene>& scenes) const;
    static bool AddMainFootballer(const std::vector<int>& mains, std::size_t slot, std::vector<int>& ids);
    void AddAccidentScenes(MatchTurnData& turn, std::vector<Scene>& scenes);
    void AddFreekickScenes(MatchTurnData& turn, std::vector<Scene>& scenes);
    static Scene NextOf(const MatchHighlightMaster& row, int sceneID, int& shown);
    void AddActionScenes(MatchTurnData& turn, std::vector<Scene>& scenes);
    void AddGoalPerformance(HighlightShootResultType result, int footballerID,
                            std::vector<Scene>& scenes) const;
    void StampCounts(MatchTurnData& turn) const;

    // Not every match begins with the same ones.
    int tacticsShown = Utility::RandomBelow(3), changesShown = Utility::RandomBelow(3);
    std::set<int> injured;
};

}  // namespace game
