#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/delivery/ResultType.h"
#include "game/masterdata/match/MatchHighlightDatabase.h"
#include "game/match/playback/MatchSceneData.h"
#include "game/match/session/MatchTurnConversion.h"

namespace game {

// Builds the highlights of a match. For each turn, selects the scenes and the footballers who appear in them.
// Turns must be passed in chronological order, because the builder also counts the footballers on the pitch
// and the remaining substitutions for the commentary.
class MatchHighlightBuilder {
public:
    using Highlight = std::shared_ptr<MatchSceneData::HighlightSetData>;
    using Scene = MatchSceneData::HighlightSceneData;

    // Types of highlights that show the start, the half-time break or the end of a match instead of play.
    enum class OtherHighlighType { None, StadiumView, Starting, FirstFinish, Half, Finish, Result };

    struct Side {
        std::string ClubName;
        int RemainChangeCount = 0;      // remaining substitutions
        int FieldFootballerCount = 11;  // footballers on the pitch
    };
    Side Home, Away;
    bool IsTutorial = false;

    std::vector<Highlight> CreateHighlightDataList(const MatchTurnConversion::Turns& turns);
    // Creates the highlight for one turn. Also updates `Home`, `Away` and the commentary data of the turn.
    Highlight GetHighlghtSceneData(const std::shared_ptr<MatchTurnData>& turn);
    // `result` selects the scene for Finish. The other types ignore it.
    static Highlight GetOtherHighlightData(OtherHighlighType type, ResultType result = ResultType::Win);

private:
    // A slot of a highlight: a scene, and the cell of the pitch grid where it takes place. A highlight has
    // seven slots.
    struct Slot {
        int sceneID, gridID;
    };
    static constexpr int ShootSlot = 5, GoalSlot = 6;
    // Returns a highlight's seven slots, each with a scene and a cell of the pitch grid. In empty slots,
    // sceneID is 0.
    static std::vector<Slot> SlotsOf(const MatchHighlightMaster& row);
    static Scene SceneOf(int sceneID, int gridID);

    void AddSpecialScene(MatchTurnData& turn, std::vector<Scene>& scenes) const;
    void AddKeyScenes(MatchTurnData& turn, std::vector<Scene>& scenes) const;
    void AddAccidentScenes(MatchTurnData& turn, std::vector<Scene>& scenes);
    static void AddFoulFootballers(MatchTurnData& turn, int sceneID, Scene& scene);
    void AddSendingOff(MatchTurnData& turn, std::vector<Scene>& scenes);
    void AddKeeperChange(MatchTurnData& turn, std::vector<Scene>& scenes);
    void AddFreekickScenes(MatchTurnData& turn, std::vector<Scene>& scenes) const;
    void AddTacticsChange(MatchTurnData& turn, std::vector<Scene>& scenes);
    void AddSubstitution(MatchTurnData& turn, std::vector<Scene>& scenes);
    void AddGoalPerformance(HighlightShootResultType result, int footballerID,
                            std::vector<Scene>& scenes) const;
    void SetCommentaryCounts(MatchTurnData& turn) const;
    Side& SideOf(bool isHome) { return isHome ? Home : Away; }
};

}  // namespace game
