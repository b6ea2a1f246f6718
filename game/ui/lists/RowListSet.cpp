/*
 * Rebuilds the whole list within one call. Show doesn't store setUp, so it may capture the
 * caller's locals by reference.
 */
#include "game/ui/lists/RowListSet.h"

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"

namespace game {

void RowListSet::Show(const std::string& rowPrefab, std::size_t count, const UpdateNode& setUp) {
    RemoveRows();
    for (std::size_t i = 0; i < count; ++i)
        setUp(static_cast<int>(i), engine::Instantiate(rowPrefab, GetContainer()));
    ScrollRect->SetVerticalPosition(1);
}

REGISTER_COMPONENT(RowListSet)

}  // namespace game
