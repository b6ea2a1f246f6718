#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {

// One place for a skill on cards and in dialogs: its picture and level, or free. A tap tells what it does.
class FootballerSkillIcon : public engine::Component {
public:
    void Setup(int skillID, bool isOpenSkillDialog);
    void SetupNon();
    void OnClickIcon();

    // A sleeping one may have been set up before it wakes.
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
