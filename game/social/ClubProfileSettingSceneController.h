#pragma once
#include "engine/ui/Text.h"
#include "game/cards/EmblemView.h"
#include "game/cards/ItemIcon.h"
#include "game/social/ClubProfileSettingFootballerController.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/widgets/ScrollMessageController.h"

namespace game {

// The settings screen of the player's club, for changing its emblem, kit and message.
class ClubProfileSettingSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;

    // `destination`: 0 returns to the profile. 1, 2 and 3 let the player change the emblem, the message or
    // the kit.
    void OnButton(int destination);

private:
    engine::Routine ApiChangeEmblem();
    engine::Routine ApiChangeUniform();
    engine::Routine ApiChangeMessage();
    void ShowEmblem();
    void ShowUniform();
    void ShowMessage(std::string message, bool hasBackground);

    engine::Ptr<engine::SceneObject> MessageBar;
    engine::Ptr<EmblemView> TeamEmblem;
    engine::Ptr<ItemIcon> KitIcon;
    engine::Ptr<ScrollMessageController> ScrollMessage;
    engine::Ptr<engine::Text> MessageText;
    engine::Ptr<ClubProfileSettingFootballerController> UniformFootballerImage;

    ClubProfileSettingFootballerController::FootballerPair footballers;
    std::string Message;

    BOOST_DESCRIBE_CLASS(ClubProfileSettingSceneController, (SceneBase), (OnButton), (),
                         (MessageBar, TeamEmblem, KitIcon, ScrollMessage, MessageText,
                          UniformFootballerImage))
};

}  // namespace game
