#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {

// A skill slot on cards and in dialogs. Shows the skill's icon and level, or an empty slot. A tap opens the
// description of the skill.
class FootballerSkillIcon : public engine::Component {
public:
    // `isOpenSkillDialog` must be true if a tap should open the description of the skill.
    void Setup(int skillID, bool isOpenSkillDialog);
    void SetupNon();  // shows an empty slot
    void OnClickIcon();

    // Shows an empty slot if no skill has been set yet.
    void OnCreated() override {
        if (SkillID <= 0) SetupNon();
    }

private:
    engine::Ptr<engine::SceneObject> NonSkill;
    engine::Ptr<engine::Image> Icon;
    engine::Ptr<engine::Text> Level;
    int SkillID = -1;

    BOOST_DESCRIBE_CLASS(FootballerSkillIcon, (engine::Component), (OnClickIcon), (), (NonSkill, Icon, Level))
};

}  // namespace game
