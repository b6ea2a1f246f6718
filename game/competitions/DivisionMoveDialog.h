#pragma once
#include "engine/ui/Text.h"
#include "game/cards/ChampionshipBadgeImageHelper.h"
#include "game/cards/EmblemView.h"
#include "game/net/ChampionshipRecords.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Shown at the end of a season. Tells the player whether their club has been promoted or relegated.
class DivisionMoveDialog : public ButtonDialog {
public:
    enum class MoveDivType { Up, Remain, Down };

    static engine::Ptr<DivisionMoveDialog> Generate(const ChampionshipUser& entry);

    // Text keys for the club's final rank, its next division, and an encouraging message.
    struct TextKeys {
        const char *rank, *move, *cheer;
    };
    static MoveDivType MoveOf(const ChampionshipUser& entry);
    static TextKeys TextKeysFor(const ChampionshipUser& entry, int topDivision);

private:
    using TextPtr = engine::Ptr<engine::Text>;

    void SetItem(const ChampionshipUser& entry);  // shows the club's result
    void ShowMove(const ChampionshipUser& entry);
    void ShowRecord(const ChampionshipUser& entry);

    TextPtr SeasonText, RankText, DescriptionText, ClubNameText;
    TextPtr YellText;  // an encouraging message
    engine::Ptr<ChampionshipBadgeImageHelper> BadgeImage, BeforeBadge, AfterBadge;
    std::vector<ObjectPtr> RankBackObjects, ArrowObjects;  // indexed by MoveDivType
    ObjectPtr KiraObject;                                  // falling glitter, shown only on promotion
    engine::Ptr<EmblemView> EmblemImage;
    TextPtr WinPointText, MatchText, WinText, DrawText, LoseText, GoalPointText, GoalAgainsText, GoalDiffText;

    BOOST_DESCRIBE_CLASS(DivisionMoveDialog, (ButtonDialog), (), (),
                         (SeasonText, RankText, DescriptionText, ClubNameText, YellText, BadgeImage,
                          BeforeBadge, AfterBadge, RankBackObjects, ArrowObjects, KiraObject, EmblemImage,
                          WinPointText, MatchText, WinText, DrawText, LoseText, GoalPointText, GoalAgainsText,
                          GoalDiffText))
};

}  // namespace game
