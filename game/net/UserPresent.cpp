/*
 * Looks up a present's display name in the master table that its type selects, so obj_id is either
 * an item ID or a card ID.
 */
#include "game/core/TextManager.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "game/net/PlayerRecords.h"

namespace game {

std::string UserPresent::GetName(bool isLong) const {
    switch (obj_type) {
        case ObjType::Item:
            return TextManager::Instance().GetString(ItemDatabase::Get(obj_id).NameTk);
        case ObjType::Footballer:
            return FootballerDatabaseExtension::GetVisibleName(FootballerDatabase::Get(obj_id), isLong);
    }
    // A type without a case above yields an empty name.
    Debug::LogWarning("wrong obj_type=", static_cast<int>(obj_type));
    return "";
}

}  // namespace game
