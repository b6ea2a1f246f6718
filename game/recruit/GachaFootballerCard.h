#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {

// Displays a footballer's name, shirt number, position, stars and attribute, and up to four skills with their
// levels. The space for missing skills stays empty.
class GachaFootballerCard : public engine::Component {
public:
    void SetFooterballerInfo(int footballerID);
    int SkillNum = 0;  // number of skills displayed

private:
    void SetSkill(std::size_t slot, int skillID);

    using TextPtr = engine::Ptr<engine::Text>;
    using ImagePtr = engine::Ptr<engine::Image>;
    TextPtr FootballerName, UniformNumber, PositionText, AttributeText;
    ImagePtr RarityIcon, FootballerNamePlate;
    std::vector<engine::Ptr<engine::SceneObject>> SkillFrame;
    std::vector<TextPtr> SkillName, SkillLevel;
    std::vector<ImagePtr> SkillIcon;

    BOOST_DESCRIBE_CLASS(GachaFootballerCard, (engine::Component), (), (),
                         (FootballerName, UniformNumber, PositionText, AttributeText, RarityIcon,
                          FootballerNamePlate, SkillFrame, SkillName, SkillLevel, SkillIcon))
};

}  // namespace game
