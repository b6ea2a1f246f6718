#pragma once
#include "engine/anim/ClipPlayer.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "game/cards/lists/MemberListBase.h"
#include "game/team/squad/InfoType.h"
#include "game/team/squad/SquadFootballer.h"

namespace game {

// The footballer list on the squad screen, for selecting a substitute or the captain.
class SquadMemberList : public MemberListBase {
public:
    using Piece = engine::Ptr<SquadFootballer>;

    struct Choice {
        int slot = -1;  // slot of the footballer to be replaced, or of the new captain; -1 if cancelled
        Footballer incoming;
    };
    engine::Routine Open();  // opens the panel, which stays empty until a List function is called
    // If `outgoing` is null, the player first selects the footballer to be replaced.
    void ListForSubstitution(std::vector<Piece> squad, Piece outgoing);
    void ListForCaptain(std::vector<Piece> squad);
    engine::Task<Choice> WaitForChoice();
    void Cancel() { answer = Answer::Cancel; }  // ends WaitForChoice without a choice
    engine::Routine Close();
    bool IsOpen() const { return Object()->ActiveSelf(); }

    // Called when a footballer is selected. Parameters: the half of the comparison panel that should display
    // him, his ID, and his position.
    engine::Action<InfoType, int, FootballerGridPositionType> ClickIconActionForSquad;
    // Called after a long press on a footballer. Parameters: his ID and his position.
    engine::Action<int, FootballerGridPositionType> OpenFootballerDetailAction;
    using MemberListBase::TeamType;

    void OnClickOKButton() { answer = Answer::OK; }
    void OnClickCancelButton() { Cancel(); }
    void OnQuickFilter(int filterIndex);

private:
    enum class Answer { None, OK, Cancel };

    void SetUpItem(GridListItem& cell, const GridListNodeData& entry) override;
    void OnListChanged() override;
    FootballerGridPositionType DisplayPositionOf(const UserFootballer& footballer) const override;
    Piece Find(int footballerID) const;  // returns null if the footballer isn't in the squad
    engine::Routine PlayClip(std::string clip);
    void ShowContents(bool isVisible);
    void ListSquad();
    bool CanReplace(const Piece& piece, const UserFootballer& footballer) const;
    void SwitchMemberListContentForReserve();
    void Pick(Footballer footballer);

    engine::Ptr<engine::ClipPlayer> Animation;
    std::vector<engine::Ptr<engine::SceneObject>> Contents;  // hidden while the panel opens or closes
    engine::Ptr<engine::Text> DiscriptionText;
    engine::Ptr<engine::Button> OKButton;
    std::vector<engine::Ptr<engine::Toggle>> QuickFilters;  // forwards, midfielders, defenders, goalkeepers

    std::vector<Piece> squad;
    Piece CurrentSelectedSquadFootballer;  // the footballer to be replaced, or the new captain
    Footballer CurrentSelectedReserve;     // the substitute, or the new captain
    Answer answer = Answer::None;

    BOOST_DESCRIBE_CLASS(SquadMemberList, (MemberListBase),
                         (ClickIconActionForSquad, OpenFootballerDetailAction, OnClickOKButton,
                          OnClickCancelButton, OnQuickFilter),
                         (),
                         (Animation, Contents, DiscriptionText, OKButton, QuickFilters, squad,
                          CurrentSelectedSquadFootballer))
};

}  // namespace game
