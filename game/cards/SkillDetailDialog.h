#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// The dialog that describes a skill.
class SkillDetailDialog : public ButtonDialog {
public:
    static void Open(int skillID);
    void SetItem(int skillID);  // displays a skill

private:
    engine::Ptr<engine::Text> NameText, LevelText, DescriptionText;
    engine::Ptr<engine::Image> IconImage;

    BOOST_DESCRIBE_CLASS(SkillDetailDialog, (ButtonDialog), (), (),
                         (NameText, LevelText, DescriptionText, IconImage))
};

}  // namespace game
