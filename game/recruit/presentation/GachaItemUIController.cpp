/*
 * Fetches item images ahead of time, then shows one item with its name, animation and sound. Load
 * fills a map of sprites by item ID, and ItemUIPlay takes the image from that map without loading
 * it, so Load must finish for an ID before that item is presented.
 */
#include "game/recruit/presentation/GachaItemUIController.h"

#include "engine/core/Register.h"
#include "game/assets/AssetBundleManager.h"
#include "game/cards/ItemIcon.h"
#include "game/core/SoundManager.h"
#include "game/core/TextManager.h"
#include "game/masterdata/item/ItemDatabase.h"

namespace game {

engine::Routine GachaItemUIController::Load(std::vector<int> itemIDs) {
    for (int id : itemIDs) {
        // The lookup adds an empty entry for a new ID. Once its image is loaded, duplicates are
        // skipped: 5, 5, 7 needs two loads.
        if (ItemIconDic[id]) continue;
        const ItemMaster item = ItemDatabase::Get(id);
        const bool isEmblem = item.ItemType == static_cast<int>(ItemDatabase::ItemType::Emblem);
        const std::string path =
            item.IconName + (isEmblem ? ItemIcon::AddNoSizeIconName : ItemIcon::AddLargeIconName);
        ItemIconDic[id] = co_await AssetBundleManager::Instance()->LoadAsset<engine::SpriteRef>(
            AssetBundleLoadType::COMMON, path, Object());
    }
}

void GachaItemUIController::ItemUIPlay(int itemID) {
    for (const auto& image : {Icon, IconShadow}) image->SetSprite(ItemIconDic[itemID]);
    Name->SetText(TextOf(ItemDatabase::Get(itemID).NameTk));
    GachaItemRoot->SetActive(true);
    ItemAnimation->Play("GachaItem");
    SoundManager::Instance()->PlaySound(SoundResourceID::OXU_SysSE_31);
}

REGISTER_COMPONENT(GachaItemUIController)

}  // namespace game
