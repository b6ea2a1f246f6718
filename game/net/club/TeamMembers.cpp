/*
 * Gives access by slot number to squad data stored in separately named fields, and builds the
 * squad's lists of footballers, IDs and cells. Two tables of member pointers map a slot to its
 * field, and the accessors and list methods go through them, so the order of the tables decides
 * the order of the lists. Nothing is cached: a list reflects the fields at the time of the call.
 */
#include "game/net/club/TeamMembers.h"

#include "game/net/club/UserFootballerManager.h"

namespace game {
namespace {

using T = TeamMembers;

// The fields that contain the footballer IDs and the grid cells, in slot order.
constexpr int T::*footballerIdFields[T::SlotCount] = {
    &T::user_footballer1_id,       &T::user_footballer2_id,       &T::user_footballer3_id,
    &T::user_footballer4_id,       &T::user_footballer5_id,       &T::user_footballer6_id,
    &T::user_footballer7_id,       &T::user_footballer8_id,       &T::user_footballer9_id,
    &T::user_footballer10_id,      &T::user_footballer_gk_id,     &T::user_footballer_bench1_id,
    &T::user_footballer_bench2_id, &T::user_footballer_bench3_id, &T::user_footballer_bench4_id,
    &T::user_footballer_bench5_id, &T::user_footballer_bench6_id, &T::user_footballer_bench7_id};
// Only the outfield slots have a row here, because the const overload of Cell gives the other
// slots fixed cells.
constexpr int T::*cellFields[T::FieldSlotCount] = {
    &T::user_footballer1_pos, &T::user_footballer2_pos, &T::user_footballer3_pos, &T::user_footballer4_pos,
    &T::user_footballer5_pos, &T::user_footballer6_pos, &T::user_footballer7_pos, &T::user_footballer8_pos,
    &T::user_footballer9_pos, &T::user_footballer10_pos};

// The range excludes `toSlot`. Each slot adds one entry, so entry i belongs to slot `fromSlot` +
// i.
TeamMembers::Footballers FootballersInSlots(const TeamMembers& team, int fromSlot, int toSlot,
                                            bool isMySelf) {
    const auto& manager = UserFootballerManager::Instance();
    TeamMembers::Footballers members;
    for (int slot = fromSlot; slot < toSlot; ++slot)
        members.push_back(manager->GetUserFootbalerByKey(team.FootballerId(slot), isMySelf));
    return members;
}

// The const reference matters: it selects the overload of Cell that also accepts the keeper and
// bench slots.
std::vector<int> CellsOfFirstSlots(const TeamMembers& team, int slotCount) {
    std::vector<int> cellNumbers;
    for (int slot = 0; slot < slotCount; ++slot) cellNumbers.push_back(team.Cell(slot));
    return cellNumbers;
}

}  // namespace

int& TeamMembers::FootballerId(int slot) { return this->*footballerIdFields[slot]; }
int TeamMembers::FootballerId(int slot) const { return this->*footballerIdFields[slot]; }
// A non-const object selects this overload even for reading, so `fieldSlot` must be from 0 to 9.
int& TeamMembers::Cell(int fieldSlot) { return this->*cellFields[fieldSlot]; }
// Slot 10 gives 90. Bench slots are shifted to start at index 0, so slot 11 gives 101 and slot 17
// gives 107.
int TeamMembers::Cell(int slot) const {
    if (slot < FieldSlotCount) return this->*cellFields[slot];
    return slot == KeeperSlot ? SquadGKIndexFromGrid : SquadBenchIndexFromGrid[slot - StartSlotCount];
}

std::vector<int> TeamMembers::GetUserFootballerIDList() const {
    std::vector<int> ids;
    for (int slot = 0; slot < SlotCount; ++slot) ids.push_back(FootballerId(slot));
    return ids;
}

TeamMembers::Footballers TeamMembers::GetStartMemberUserFootballerList(bool isMySelf) const {
    return FootballersInSlots(*this, 0, StartSlotCount, isMySelf);
}
TeamMembers::Footballers TeamMembers::GetBenchMemberUserFootballerList(bool isMySelf) const {
    return FootballersInSlots(*this, StartSlotCount, SlotCount, isMySelf);
}
TeamMembers::Footballers TeamMembers::GetAllUserFootballerList(bool isMySelf) const {
    return FootballersInSlots(*this, 0, SlotCount, isMySelf);
}

std::vector<int> TeamMembers::GetStartMemberUserFootballerGridPositionList() const {
    return CellsOfFirstSlots(*this, StartSlotCount);
}
std::vector<int> TeamMembers::GetStartAndBenchUserFootballerGridPositionList() const {
    return CellsOfFirstSlots(*this, SlotCount);
}

}  // namespace game
