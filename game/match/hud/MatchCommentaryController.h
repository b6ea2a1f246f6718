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

// The commentator's line. Each scene has several of them; one that fits what happens is drawn, and names
// clubs, footballers and the score of the moment.
class MatchCommentaryController : public engine::Component {
public:
    static constexpr const char* GridTextKeyName = "MATCH_COMMENT_GRID_{0}";
    // Values by the names that stand in the table; the data's own go before the live ones.
    using Live = std::map<CommentaryVariableType, std::string>;

    void Initialize();  // reads the lines
    // One for the scene that begins, or the one at that place (partners of a combination have one each).
    void Play(int sceneID, int selectID);
    void Clear();  // and what was about to be said
    void SetCurrentVariable(CommentaryVariableType type, const std::string& data);

    // What the running part of the match can tell: none before there is a turn.
    static MatchCommentaryData* CurrentCommentaryData();
    static std::string Line(const std::string& text, std::string_view variables,
                            const MatchCommentaryData& data, const Live& live);

    engine::Action<Live&> AddLiveValues;  // the names of the clubs

private:
    const CommentaryTextMaster* Choose(int sceneID, int selectID, const MatchCommentaryData& data) const;
    engine::Routine Show(std::string line, float delay);

    engine::Ptr<engine::Text> CommentaryText;
    engine::Ptr<engine::ClipPlayer> TextAnimation;
    std::map<int, std::vector<CommentaryTextMaster>> CommentaryTextMasters;  // by scene
    std::set<std::string> said;                                              // in this match

    BOOST_DESCRIBE_CLASS(MatchCommentaryController, (engine::Component), (), (),
                         (CommentaryText, TextAnimation))
};

}  // namespace game
