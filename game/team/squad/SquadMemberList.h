#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "game/cards/lists/MemberListBase.h"
#include "game/team/squad/InfoType.h"
#include "game/team/squad/SquadFootballer.h"

namespace game {

// The list next to the pitch, for selecting a footballer and his substitute, or the captain.
class SquadMemberList : public MemberListBase {
public:
    using Piece = engine::Ptr<SquadFootballer>;

    struct Choice {
        int slot = -1;  // slot of the replaced footballer or the captain; -1 if cancelled
        Footballer incoming;
    };
    // If `outgoing` is null, the player selects the footballer to be replaced first.
    engine::Task<Choice> ChooseSubstitute(std::vector<Piece> squad, Piece outgoing);
    engine::Task<Choice> ChooseCaptain(std::vector<Piece> squad);
    bool IsOpen() const { return Object()->ActiveSelf(); }

    // Called when a footballer is selected. Parameters: the half of the comparison panel in which to display
    // him, his ID, and his position.
    engine::Action<InfoType, int, FootballerGridPositionType> ClickIconActionForSquad;
    engine::Action<int, FootballerGridPositionType> OpenFootballerDetailAction;  // called on a long press
    using MemberListBase::TeamType;

    void OnClickOKButton() { answer = Answered::OK; }
    void OnClickCancelButton() { answer = Answered::Cancel; }
    void OnQuickFilter(int group);

private:
    enum class Answered { None, OK, Cancel };

    void SetUpItem(GridListItem& cell, const GridListNodeData& entry) override;
    void OnListChanged() override;
    FootballerGridPositionType DisplayPositionOf(const UserFootballer& footballer) const override;
    Piece Find(int footballerID) const;  // null if he isn't in the squad
    engine::Task<Choice> Run(std::string question, std::vector<Piece> listed);
    void SwitchMemberListContentForReserve(const Piece& piece);
    void Pick(Footballer footballer);

    engine::Ptr<engine::Text> DiscriptionText;
    engine::Ptr<engine::Button> OKButton;
    std::vector<engine::Ptr<engine::Toggle>> QuickFilters;  // same indices as in `groups`

    std::vector<Piece> squad;
    Piece CurrentSelectedSquadFootballer;
    Footballer CurrentSelectedReserve;
    Answered answer = Answered::None;

    BOOST_DESCRIBE_CLASS(SquadMemberList, (MemberListBase),
                         (ClickIconActionForSquad, OpenFootballerDetailAction, OnClickOKButton,
                          OnClickCancelButton, OnQuickFilter),
                         (), (DiscriptionText, OKButton, QuickFilters, squad, CurrentSelectedSquadFootballer))
};

}  // namespace game
