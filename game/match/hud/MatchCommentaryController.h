#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/anim/ClipPlayer.h"
#include "engine/core/Action.h"
#include "engine/ui/Text.h"
#include "game/masterdata/match/CommentaryTextDatabase.h"
#include "game/match/session/MatchCommentaryData.h"

namespace game {

// Shows the commentary of a match. For each scene, selects a suitable line at random and inserts the current
// names and scores.
class MatchCommentaryController : public engine::Component {
public:
    static constexpr const char* GridTextKeyName = "MATCH_COMMENT_GRID_{0}";
    // The current score and the club names. Commentary lines can mention them in addition to the values in
    // MatchCommentaryData.
    using LiveValues = std::map<CommentaryVariableType, std::string>;

    void Initialize();  // loads the lines from the master table
    // Shows a commentary line for a scene. `selectID` is the index of one of the scene's lines, or
    // MatchPanels::anyLine for a random suitable line.
    void Play(int sceneID, int selectID);
    void Clear();  // removes the displayed line and cancels a delayed one
    // Sets a value for the commentary on the current part of the match.
    void SetCurrentVariable(CommentaryVariableType type, const std::string& data);

    // Returns the values for the commentary on the current part of the match (kick-off, a turn, half-time or
    // full time), or null if there are none.
    static MatchCommentaryData* CurrentCommentaryData();
    // Inserts values into a line of commentary. `variables` names the variable for each placeholder,
    // separated by commas. `live` provides the values that `commentary` lacks, such as the current score.
    static std::string FormatLine(const std::string& text, std::string_view variables,
                                  const MatchCommentaryData& commentary, const LiveValues& live);

    // Called before each commentary line. Must add the names of both clubs to the values.
    engine::Action<LiveValues&> AddLiveValues;

private:
    const CommentaryTextMaster* ChooseLine(int sceneID, int selectID,
                                           const MatchCommentaryData& commentary) const;
    std::string TextOfLine(const CommentaryTextMaster& line, const MatchCommentaryData& commentary) const;
    engine::Routine Show(std::string line, float delay);

    engine::Ptr<engine::Text> CommentaryText;
    engine::Ptr<engine::ClipPlayer> TextAnimation;
    std::map<int, std::vector<CommentaryTextMaster>> CommentaryTextMasters;  // lines by scene ID

    BOOST_DESCRIBE_CLASS(MatchCommentaryController, (engine::Component), (), (),
                         (CommentaryText, TextAnimation))
};

}  // namespace game
