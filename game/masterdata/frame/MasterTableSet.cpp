#include "game/masterdata/frame/MasterTableSet.h"

namespace game {

MasterTableSet::MasterTableSet(DatabaseManager::TableCopies copies) : copies(std::move(copies)) {
    LookupScope scope(*this);
    for (const auto& table : DatabaseManager::AllDatabaseData()) table.Action(DatabaseEnum::Server);
}

}  // namespace game
