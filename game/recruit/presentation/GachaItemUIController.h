#pragma once
#include <map>

#include "engine/anim/ClipPlayer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {

// An overlay of the gacha animation that shows an item the player has received.
class GachaItemUIController : public engine::Component {
public:
    engine::Routine Load(std::vector<int> itemIDs);  // preloads the images of the items
    void ItemUIPlay(int itemID);                     // presents an item
    void FinishPlay() { GachaItemRoot->SetActive(false); }

private:
    engine::Ptr<engine::SceneObject> GachaItemRoot;
    engine::Ptr<engine::Image> Icon, IconShadow;
    engine::Ptr<engine::Text> Name;
    engine::Ptr<engine::ClipPlayer> ItemAnimation;

    std::map<int, engine::SpriteRef> ItemIconDic;

    BOOST_DESCRIBE_CLASS(GachaItemUIController, (engine::Component), (), (),
                         (GachaItemRoot, Icon, IconShadow, Name, ItemAnimation))
};

}  // namespace game
