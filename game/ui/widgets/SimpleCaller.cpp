/*
 * Supplies the placeholder's prefab: a direct reference wins, and the path is used only without
 * one.
 */
#include "game/ui/widgets/SimpleCaller.h"

#include "engine/core/Register.h"

namespace game {

void SimpleCaller::Clear() {
    PrefabAsset = nullptr;
    PrefabPath.clear();
}

SimpleCaller::ObjectPtr SimpleCaller::OnCreatePrefab() {
    return PrefabAsset ? CreatePrefab(PrefabAsset) : CreatePrefab(PrefabPath);
}

REGISTER_COMPONENT(SimpleCaller)

}  // namespace game
