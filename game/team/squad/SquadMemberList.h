#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "game/cards/lists/MemberListBase.h"
#include "game/team/squad/InfoType.h"
#include "game/team/squad/SquadFootballer.h"

namespace game {

// The list beside the pitch: who goes out and who comes in for him, or who of the eleven leads.
class SquadMemberList : public MemberListBase {
public:
    using Piece = engine::Ptr<SquadFootballer>;

    struct Choice {
        int slot = -1;  // of who goes out, or leads; -1: cancelled
        Footballer incoming;
    };
    // Starts with the footballer who goes out when he is already chosen.
    engine::Answer<Choice> ChooseSubstitute(std::vector<Piece> squad, Piece outgoing);
    engine::Answer<Choice> ChooseCaptain(std::vector<Piece> squad);
    bool IsOpen() const { return Object()->ActiveSelf(); }

    // Somebody was picked: for the upper or the lower half of the comparison, on that place.
    engine::Action<InfoType, int, FootballerGridPositionType> ClickIconActionForSquad;
    engine::Action<int, FootballerGridPositionType> OpenFootballerDetailAction;  // a long press
    using MemberListBase::TeamType;

    void OnClickOKButton() { answer = Answered::OK; }
    void OnClickCancelButton() { answer = Answered::Cancel; }
    void OnQuickFilter(int group);

private:
    enum class Answered { None, OK, Cancel };

    void SetUpItem(GridListItem& cell, const GridListNodeData& entry) override;
    void OnListChanged() override;
    FootballerGridPositionType PlaceOf(const UserFootballer& footballer) const override;
    Piece Find(int footballerID) const;  // null: he isn't in the squad
    engine::Answer<Choice> Run(std::string question, std::vector<Piece> listed);
    void SwitchMemberListContentForReserve(const Piece& piece);
    void Pick(Footballer footballer);

    engine::Ptr<engine::Text> DiscriptionText;
    engine::Ptr<engine::Button> OKButton;
    std::vector<engine::Ptr<engine::Toggle>> QuickFilters;  // by the positions' groups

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
