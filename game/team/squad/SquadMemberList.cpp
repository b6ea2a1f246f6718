#include "game/team/squad/SquadMemberList.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/net/club/GridHelper.h"
#include "game/net/club/UserFootballerManager.h"

namespace game {
namespace {

constexpr FootballerPositionTypeFlags groups[] = {
    FootballerPositionTypeFlags::Fw, FootballerPositionTypeFlags::Mf, FootballerPositionTypeFlags::Df,
    FootballerPositionTypeFlags::Gk};

}  // namespace

engine::Task<SquadMemberList::Choice> SquadMemberList::Run(std::string question, std::vector<Piece> listed) {
    Object()->SetActive(true);
    answer = Answer::None;
    OKButton->SetInteractable(false);
    DiscriptionText->SetText(question);
    if (!CurrentSelectedSquadFootballer) {
        std::vector<Footballer> members;
        for (const Piece& piece : listed) members.push_back(piece->UserFootballerData());
        StartRoutine(ShowMembers(std::move(members)));
    }
    co_await engine::Until([this] { return answer != Answer::None; });
    Choice choice;
    if (answer == Answer::OK && CurrentSelectedSquadFootballer)
        choice = {CurrentSelectedSquadFootballer->Slot(), CurrentSelectedReserve};
    Clear();
    squad.clear();
    CurrentSelectedSquadFootballer = nullptr;
    CurrentSelectedReserve = nullptr;
    Object()->SetActive(false);
    co_return choice;
}

engine::Task<SquadMemberList::Choice> SquadMemberList::ChooseSubstitute(std::vector<Piece> pieces,
                                                                        Piece outgoing) {
    Object()->SetActive(true);
    ListType = ListNodeType::SubstitudeFromReserveButton;
    squad = pieces;
    std::erase_if(squad, [](const Piece& piece) { return !piece; });
    std::string question = "SELECT_OPPNETN_FOOTBALLER";
    if (outgoing) {
        SwitchMemberListContentForReserve(outgoing);
        question = "SELECT_BASE_FOOTBALLER";
    }
    co_return co_await Run(TextOf(question), squad);
}

engine::Task<SquadMemberList::Choice> SquadMemberList::ChooseCaptain(std::vector<Piece> pieces) {
    ListType = ListNodeType::SubstitudeFromRoleChange;
    squad = pieces;
    std::erase_if(squad, [](const Piece& piece) { return !piece || GridHelper::IsOnBench(piece->GridID()); });
    co_return co_await Run(TextOf("SELECT_CAPTAIN_FOOTBALLER"), squad);
}

// Lists the footballers who can replace `piece`: only goalkeepers in goal, only outfield players elsewhere on
// the pitch, and anyone on the bench.
void SquadMemberList::SwitchMemberListContentForReserve(const Piece& piece) {
    CurrentSelectedSquadFootballer = piece;
    ClickIconActionForSquad(InfoType::Up, piece->Id(), GridFromDetailPosition(piece->GridID()));
    std::vector<Footballer> candidates;
    for (const Footballer& footballer : UserFootballerManager::Instance()->UserAllFootballerList) {
        if (footballer->trade_stat != UserFootballer::TradeFlag::Normal || Find(footballer->id)) continue;
        const bool isKeeper = footballer->GetBasePosition() == FootballerPositionType::Gk;
        if (!GridHelper::IsOnBench(piece->GridID()) && isKeeper != (piece->GridID() == SquadGKIndexFromGrid))
            continue;
        candidates.push_back(footballer);
    }
    StartRoutine(ShowMembers(std::move(candidates)));
}

void SquadMemberList::Pick(Footballer footballer) {
    if (ListType == ListNodeType::SubstitudeFromReserveButton && !CurrentSelectedSquadFootballer) {
        SwitchMemberListContentForReserve(Find(footballer->id));
        DiscriptionText->SetText(TextOf("SELECT_BASE_FOOTBALLER"));
        return;
    }
    CurrentSelectedReserve = footballer;
    if (ListType == ListNodeType::SubstitudeFromRoleChange)
        CurrentSelectedSquadFootballer = Find(footballer->id);
    ClickIconActionForSquad(InfoType::Down, footballer->id, DisplayPositionOf(*footballer));
    OKButton->SetInteractable(true);
    Grid->Rebind();
}

SquadMemberList::Piece SquadMemberList::Find(int footballerID) const {
    const auto found = std::ranges::find_if(squad, [=](const Piece& p) { return p->Id() == footballerID; });
    return found == squad.end() ? nullptr : *found;
}

// Returns the position for which a footballer's power is displayed: for a member of the squad, his position;
// for anyone else, the position of the member to be replaced.
FootballerGridPositionType SquadMemberList::DisplayPositionOf(const UserFootballer& footballer) const {
    const Piece member = Find(footballer.id), piece = member ? member : CurrentSelectedSquadFootballer;
    return piece ? GridFromDetailPosition(piece->GridID()) : FootballerGridPositionType::None;
}

void SquadMemberList::SetUpItem(GridListItem& cell, const GridListNodeData& entry) {
    const Footballer footballer = entry.UserFootballer;
    cell.GetGridItemTouch()->SetUp({this, [this, footballer] { Pick(footballer); }},
                                   {this, [this, id = footballer->id, position = entry.GridPositionType] {
                                        OpenFootballerDetailAction(id, position);
                                    }});
    cell.GetGridItemTouch()->SetActiveSelectFrame(CurrentSelectedReserve &&
                                                  CurrentSelectedReserve->id == footballer->id);
}

void SquadMemberList::OnListChanged() {
    for (std::size_t i = 0; i < QuickFilters.size(); ++i)
        QuickFilters[i]->SetSilently(Filter.positions == static_cast<int>(groups[i]));
}

void SquadMemberList::OnQuickFilter(int group) {
    SetFilter({static_cast<int>(groups[group]), Filter.rarities});
}

REGISTER_COMPONENT(SquadMemberList)

}  // namespace game
