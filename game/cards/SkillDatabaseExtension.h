#pragma once
#include "engine/ui/Image.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/skill/SkillDatabase.h"

namespace game {

// Shows skill icons on the footballer screens.
struct SkillDatabaseExtension {
    // Shows the skills of a footballer on `icons`, one for each of his four skill slots. Unused slots are
    // shown empty.
    template <class Icons>
    static void SetAllIconSprites(const FootballerMaster& footballerMaster, const Icons& icons) {
        const int skills[] = {footballerMaster.SkillId1, footballerMaster.SkillId2, footballerMaster.SkillId3,
                              footballerMaster.SkillId4};
        for (std::size_t slot = 0; slot < std::size(skills); ++slot) {
            if (skills[slot] < 1)
                icons[slot]->SetupNon();
            else
                SetIconSprite(skills[slot], icons[slot]);
        }
    }
    // Shows a skill. A tap on the icon opens its description.
    template <class Icon>
    static void SetIconSprite(int skillID, const Icon& icon) {
        constexpr bool isOpenSkillDialog = true;
        icon->Setup(skillID, isOpenSkillDialog);
    }

    // Returns the icon of a skill, which is the same for all levels.
    static engine::SpriteRef GetIconSprite(const SkillMaster& skillData);

    // Shows a skill's icon. If the icon is missing, the image is transparent but can still be tapped.
    static void ShowIcon(engine::Image& image, engine::SpriteRef icon);
};

}  // namespace game
