#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/anim/ClipPlayer.h"
#include "engine/core/Action.h"
#include "engine/ui/Text.h"
#include "game/masterdata/match/CommentaryTextDatabase.h"
#include "game/match/session/MatchCommentaryData.h"

namespace game {

// Shows the commentary. For each scene, selects a suitable line at random and inserts the current names and
// scores.
class MatchCommentaryController : public engine::Component {
public:
    static constexpr const char* GridTextKeyName = "MATCH_COMMENT_GRID_{0}";
    // Values of variables that MatchCommentaryData doesn't contain.
    using Live = std::map<CommentaryVariableType, std::string>;

    void Initialize();  // loads the lines from the master table
    // Shows line `selectID` of the scene, or any suitable line if it is -1. For combination skills, each
    // partner has his own line.
    void Play(int sceneID, int selectID);
    void Clear();  // also cancels a delayed line
    void SetCurrentVariable(CommentaryVariableType type, const std::string& data);

    // The data for the current phase or turn of the match. Null if the current highlight has no turn.
    static MatchCommentaryData* CurrentCommentaryData();
    static std::string Line(const std::string& text, std::string_view variables,
                            const MatchCommentaryData& data, const Live& live);

    engine::Action<Live&> AddLiveValues;  // adds the club names

private:
    const CommentaryTextMaster* Choose(int sceneID, int selectID, const MatchCommentaryData& data) const;
    engine::Routine Show(std::string line, float delay);

    engine::Ptr<engine::Text> CommentaryText;
    engine::Ptr<engine::ClipPlayer> TextAnimation;
    std::map<int, std::vector<CommentaryTextMaster>> CommentaryTextMasters;  // by scene ID
    std::set<std::string> shownKeys;  // text keys of the lines already shown in this match

    BOOST_DESCRIBE_CLASS(MatchCommentaryController, (engine::Component), (), (),
                         (CommentaryText, TextAnimation))
};

}  // namespace game
