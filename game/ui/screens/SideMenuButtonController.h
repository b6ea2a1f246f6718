#pragma once
#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/ui/design/TextSetter.h"
#include "game/ui/screens/CommonHeaderController.h"

namespace game {

// A row of the side menu. The row that represents the current screen is highlighted and disabled.
class SideMenuButtonController : public engine::Component {
public:
    void Setup(const std::string& text, CommonHeaderController::IconImage iconImage, engine::Action<> action);
    void SetText(const std::string& text);
    void SetButtonActive(bool enable);  // false for the current screen

private:
    engine::Ptr<engine::Text> Text;
    engine::Ptr<engine::Image> Icon;
    engine::Ptr<engine::Button> Button;
    engine::Ptr<game::TextSetter> TextSetter;
    engine::Ptr<engine::Image> BaseImage;
    engine::SpriteRef DefaultBaseSprite, SelectedBaseSprite;
    CommonHeaderController::IconImage IconImage;

    BOOST_DESCRIBE_CLASS(SideMenuButtonController, (engine::Component), (), (),
                         (Text, Icon, Button, TextSetter, BaseImage, DefaultBaseSprite, SelectedBaseSprite,
                          IconImage))
};

}  // namespace game
