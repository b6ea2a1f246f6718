#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/footballers/FootballerFigure.h"
#include "game/net/club/UserFootballer.h"

namespace game {

struct FootballerMaster;

// A panel with a footballer's 3D model and his most important values: power, position, stars, level,
// condition and stamina.
class FootballerPlate : public engine::Component {
public:
    void Show(const UserFootballer& footballer, TeamType teamType = TeamType::None,
              FootballerGridPositionType position = FootballerGridPositionType::None);
    // Displays a card that the player doesn't own. The stamina gauge is full, and the condition is hidden.
    void ShowCard(const FootballerMaster& card, int level);
    void ShowPower(int power) { PowerText->SetText(std::to_string(power)); }
    void ShowLock(bool isLocked);
    void HideCondition();  // hides the condition and the stamina; used in club profiles

    const engine::Ptr<FootballerFigure>& GetFigure() const { return Figure; }

private:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using Images = std::vector<engine::Ptr<engine::Image>>;

    void ShowIdentity(const FootballerMaster& card);
    void ShowLevel(int level, int rarityID, int limitBreaks, int exp);

    engine::Ptr<FootballerFigure> Figure;
    engine::Ptr<engine::Text> PowerText, NamePlateText, BackNumberText, FootballerLvText, FootballerExpText;
    engine::Ptr<engine::Image> PositionImage, RarityImage, AttributeImage, TensionImage, ExpGaugeImage;
    Images StaminaGaugeImages;  // a gauge in a different colour for each stamina range
    std::vector<engine::SpriteRef> PositionSprites, RaritySprites, TensionSprites;
    std::vector<engine::SpriteRef> ExpGaugeSprites;  // [0]: below the maximum level, [1]: at this level
    ObjectPtr LevelMaxLabelObject;
    Images LockIconImages;  // [0]: unlocked, [1]: locked. Empty if the prefab has no lock icon.
    std::vector<ObjectPtr> StaminaArea;

    BOOST_DESCRIBE_CLASS(FootballerPlate, (engine::Component), (), (),
                         (Figure, PowerText, NamePlateText, BackNumberText, FootballerLvText,
                          FootballerExpText, PositionImage, RarityImage, AttributeImage, TensionImage,
                          ExpGaugeImage, StaminaGaugeImages, PositionSprites, RaritySprites, TensionSprites,
                          ExpGaugeSprites, LevelMaxLabelObject, LockIconImages, StaminaArea))
};

}  // namespace game
