#include "game/net/club/TeamMembers.h"

#include "game/net/club/UserFootballerManager.h"

namespace game {
namespace {

using T = TeamMembers;
constexpr int T::*footballers[T::SlotCount] = {
    &T::user_footballer1_id,       &T::user_footballer2_id,       &T::user_footballer3_id,
    &T::user_footballer4_id,       &T::user_footballer5_id,       &T::user_footballer6_id,
    &T::user_footballer7_id,       &T::user_footballer8_id,       &T::user_footballer9_id,
    &T::user_footballer10_id,      &T::user_footballer_gk_id,     &T::user_footballer_bench1_id,
    &T::user_footballer_bench2_id, &T::user_footballer_bench3_id, &T::user_footballer_bench4_id,
    &T::user_footballer_bench5_id, &T::user_footballer_bench6_id, &T::user_footballer_bench7_id};
constexpr int T::*cells[T::FieldSlotCount] = {
    &T::user_footballer1_pos, &T::user_footballer2_pos, &T::user_footballer3_pos, &T::user_footballer4_pos,
    &T::user_footballer5_pos, &T::user_footballer6_pos, &T::user_footballer7_pos, &T::user_footballer8_pos,
    &T::user_footballer9_pos, &T::user_footballer10_pos};

T::Footballers FootballersInSlots(const T& team, int fromSlot, int toSlot, bool isMySelf) {
    const auto& manager = UserFootballerManager::Instance();
    T::Footballers members;
    for (int slot = fromSlot; slot < toSlot; ++slot)
        members.push_back(manager->GetUserFootbalerByKey(team.Footballer(slot), isMySelf));
    return members;
}

std::vector<int> CellsOfFirstSlots(const T& team, int slotCount) {
    std::vector<int> cellNumbers;
    for (int slot = 0; slot < slotCount; ++slot) cellNumbers.push_back(team.Position(slot));
    return cellNumbers;
}

}  // namespace

int& TeamMembers::Footballer(int slot) { return this->*footballers[slot]; }
int& TeamMembers::Position(int fieldSlot) { return this->*cells[fieldSlot]; }
int TeamMembers::Position(int slot) const {
    if (slot < FieldSlotCount) return this->*cells[slot];
    return slot == KeeperSlot ? SquadGKIndexFromGrid : SquadBenchIndexFromGrid[slot - StartSlotCount];
}

std::vector<int> TeamMembers::GetUserFootballerIDList() const {
    std::vector<int> ids;
    for (int slot = 0; slot < SlotCount; ++slot) ids.push_back(Footballer(slot));
    return ids;
}

T::Footballers TeamMembers::GetStartMemberUserFootballerList(bool isMySelf) const {
    return FootballersInSlots(*this, 0, StartSlotCount, isMySelf);
}
T::Footballers TeamMembers::GetBenchMemberUserFootballerList(bool isMySelf) const {
    return FootballersInSlots(*this, StartSlotCount, SlotCount, isMySelf);
}
T::Footballers TeamMembers::GetAllUserFootballerList(bool isMySelf) const {
    return FootballersInSlots(*this, 0, SlotCount, isMySelf);
}

std::vector<int> TeamMembers::GetStartMemberUserFootballerGridPositionList() const {
    return CellsOfFirstSlots(*this, StartSlotCount);
}
std::vector<int> TeamMembers::GetStartAndBenchUserFootballerGridPositionList() const {
    return CellsOfFirstSlots(*this, SlotCount);
}

}  // namespace game
