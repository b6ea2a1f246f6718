#include "game/team/squad/SquadMemberList.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/net/club/GridHelper.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/ui/screens/Loading.h"

namespace game {
namespace {

constexpr FootballerPositionTypeFlags quickFilterPositions[] = {
    FootballerPositionTypeFlags::Fw, FootballerPositionTypeFlags::Mf, FootballerPositionTypeFlags::Df,
    FootballerPositionTypeFlags::Gk};

}  // namespace

engine::Routine SquadMemberList::Open() {
    Object()->SetActive(true);
    answer = Answer::None;
    OKButton->SetInteractable(false);
    co_await PlayClip("MemberListIn");
}

void SquadMemberList::ListForSubstitution(std::vector<Piece> pieces, Piece outgoing) {
    ListType = ListNodeType::SubstitudeFromReserveButton;
    squad = pieces;
    std::erase_if(squad, [](const Piece& piece) { return !piece; });
    DiscriptionText->SetText(TextOf(outgoing ? "SELECT_BASE_FOOTBALLER" : "SELECT_OPPNETN_FOOTBALLER"));
    ShowContents(true);
    CurrentSelectedSquadFootballer = outgoing;
    if (outgoing)
        SwitchMemberListContentForReserve();
    else
        ListSquad();
}

void SquadMemberList::ListForCaptain(std::vector<Piece> pieces) {
    ListType = ListNodeType::SubstitudeFromRoleChange;
    squad = pieces;
    // Only starters can be captain.
    std::erase_if(squad, [](const Piece& piece) { return !piece || GridHelper::IsOnBench(piece->GridID()); });
    DiscriptionText->SetText(TextOf("SELECT_CAPTAIN_FOOTBALLER"));
    ShowContents(true);
    ListSquad();
}

// Waits until the player has pressed OK or Cancel.
engine::Task<SquadMemberList::Choice> SquadMemberList::WaitForChoice() {
    co_await engine::Until([this] { return answer != Answer::None; });

    Choice choice;
    if (answer == Answer::OK && CurrentSelectedSquadFootballer)
        choice = {.slot = CurrentSelectedSquadFootballer->Slot(), .incoming = CurrentSelectedReserve};
    co_return choice;
}

engine::Routine SquadMemberList::Close() {
    co_await PlayClip("MemberListOut");
    Clear();
    squad.clear();
    CurrentSelectedSquadFootballer = nullptr;
    CurrentSelectedReserve = nullptr;
    Object()->SetActive(false);
}

// Plays an animation of the empty panel.
engine::Routine SquadMemberList::PlayClip(std::string clip) {
    // Blocks the back key, too. Otherwise, the player could leave before the squad contains the substitute.
    LoadingScope loading;
    ShowContents(false);
    Animation->Play(clip);
    co_await engine::Until([this] { return !Animation->IsPlaying(); });
}

void SquadMemberList::ShowContents(bool isVisible) {
    for (const auto& object : Contents) object->SetActive(isVisible);
}

void SquadMemberList::ListSquad() {
    std::vector<Footballer> members;
    for (const Piece& piece : squad) members.push_back(piece->UserFootballerData());
    StartRoutine(ShowMembers(std::move(members)));
}

// Lists the footballers who can replace the selected member of the squad.
void SquadMemberList::SwitchMemberListContentForReserve() {
    const Piece piece = CurrentSelectedSquadFootballer;
    ClickIconActionForSquad(InfoType::Up, piece->Id(), GridFromDetailPosition(piece->GridID()));
    std::vector<Footballer> candidates;
    for (const Footballer& footballer : UserFootballerManager::Instance()->UserAllFootballerList)
        if (CanReplace(piece, *footballer)) candidates.push_back(footballer);
    StartRoutine(ShowMembers(std::move(candidates)));
}

// Returns true if a footballer outside the squad can replace `piece`: only a goalkeeper in goal, only an
// outfield player elsewhere on the pitch, and anyone on the bench.
bool SquadMemberList::CanReplace(const Piece& piece, const UserFootballer& footballer) const {
    const bool isOnTransferList = footballer.trade_stat != UserFootballer::TradeFlag::Normal;
    if (isOnTransferList || Find(footballer.id)) return false;
    if (GridHelper::IsOnBench(piece->GridID())) return true;
    const bool isKeeper = footballer.GetBasePosition() == FootballerPositionType::Gk;
    const bool isGoal = piece->GridID() == SquadGKIndexFromGrid;
    return isKeeper == isGoal;
}

// Handles a tap on a footballer. When choosing a substitute, the first tap selects the footballer to be
// replaced, unless he was already selected on the pitch.
void SquadMemberList::Pick(Footballer footballer) {
    const bool isSubstitution = ListType == ListNodeType::SubstitudeFromReserveButton;
    if (isSubstitution && !CurrentSelectedSquadFootballer) {
        CurrentSelectedSquadFootballer = Find(footballer->id);
        Grid->Rebind();  // shows his frame until the list of substitutes appears
        SwitchMemberListContentForReserve();
        DiscriptionText->SetText(TextOf("SELECT_BASE_FOOTBALLER"));
        return;
    }
    CurrentSelectedReserve = footballer;
    if (!isSubstitution) CurrentSelectedSquadFootballer = Find(footballer->id);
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
    const Piece member = Find(footballer.id);
    const Piece piece = member ? member : CurrentSelectedSquadFootballer;
    return piece ? GridFromDetailPosition(piece->GridID()) : FootballerGridPositionType::None;
}

void SquadMemberList::SetUpItem(GridListItem& cell, const GridListNodeData& entry) {
    const Footballer footballer = entry.UserFootballer;
    engine::Action<> pick(this, [this, footballer] { Pick(footballer); });
    engine::Action<> openDetails(this, [this, id = footballer->id, position = entry.GridPositionType] {
        OpenFootballerDetailAction(id, position);
    });
    const bool isReplaced =
        CurrentSelectedSquadFootballer && CurrentSelectedSquadFootballer->Id() == footballer->id;
    const bool isReserve = CurrentSelectedReserve && CurrentSelectedReserve->id == footballer->id;
    cell.GetGridItemTouch()->SetUp(pick, openDetails);
    cell.GetGridItemTouch()->SetActiveSelectFrame(isReplaced || isReserve);
}

void SquadMemberList::OnListChanged() {
    for (std::size_t i = 0; i < QuickFilters.size(); ++i)
        QuickFilters[i]->SetSilently(Filter.positions == static_cast<int>(quickFilterPositions[i]));
}

void SquadMemberList::OnQuickFilter(int filterIndex) {
    const int positions = static_cast<int>(quickFilterPositions[filterIndex]);
    const bool isActive = Filter.positions == positions;
    if (isActive)
        QuickFilters[static_cast<std::size_t>(filterIndex)]->SetSilently(true);  // it can't be switched off
    else
        SetFilter({.positions = positions, .rarities = Filter.rarities});
}

REGISTER_COMPONENT(SquadMemberList)

}  // namespace game
