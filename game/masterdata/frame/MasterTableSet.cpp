#include "game/masterdata/frame/MasterTableSet.h"

namespace game {

MasterTableSet::MasterTableSet(DatabaseManager::TablesByName rowsByName) : rowsByName(std::move(rowsByName)) {
    LookupScope scope(*this);  // makes the accessor classes take their rows from this set
    for (const auto& table : DatabaseManager::AllDatabaseData()) table.Action(DatabaseEnum::Server);
}

}  // namespace game
