#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/footballers/FootballerFigure.h"
#include "game/net/club/UserFootballer.h"

namespace game {

struct FootballerMaster;

// A footballer with what matters most about him: his figure, power, place, stars, level, condition and
// stamina. Screens leave out what they don't show.
class FootballerPlate : public engine::Component {
public:
    void Show(const UserFootballer& footballer, TeamType teamType = TeamType::None,
              FootballerGridPositionType position = FootballerGridPositionType::None);
    void ShowCard(const FootballerMaster& card, int level);  // nobody's: fresh, without a condition
    void ShowPower(int power) { PowerText->SetText(std::to_string(power)); }
    void ShowLock(bool isLocked);
    void HideCondition();  // and stamina: they are his club's business

    const engine::Ptr<FootballerFigure>& GetFigure() const { return Figure; }

private:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using Images = std::vector<engine::Ptr<engine::Image>>;

    void ShowIdentity(const FootballerMaster& card);
    void ShowLevel(int level, int rarityID, int limitBreaks, int exp);

    engine::Ptr<FootballerFigure> Figure;
    engine::Ptr<engine::Text> PowerText, NamePlateText, BackNumberText, FootballerLvText, FootballerExpText;
    engine::Ptr<engine::Image> PositionImage, RarityImage, AttributeImage, TensionImage, ExpGaugeImage;
    Images StaminaGaugeImages;  // by band
    std::vector<engine::SpriteRef> PositionSprites, RaritySprites, TensionSprites, ExpGaugeSprites;
    ObjectPtr LevelMaxLabelObject;
    Images LockIconImages;  // open, locked
    std::vector<ObjectPtr> StaminaArea;

    BOOST_DESCRIBE_CLASS(FootballerPlate, (engine::Component), (), (),
                         (Figure, PowerText, NamePlateText, BackNumberText, FootballerLvText,
                          FootballerExpText, PositionImage, RarityImage, AttributeImage, TensionImage,
                          ExpGaugeImage, StaminaGaugeImages, PositionSprites, RaritySprites, TensionSprites,
                          ExpGaugeSprites, LevelMaxLabelObject, LockIconImages, StaminaArea))
};

}  // namespace game
