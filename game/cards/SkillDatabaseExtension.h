#pragma once
#include "engine/ui/Image.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/skill/SkillDatabase.h"

namespace game {

// Puts skills onto the icons of the footballer screens.
struct SkillDatabaseExtension {
    // Each slot of the card to the icon of the same place; a free slot leaves its icon without a skill.
    template <class Icons>
    static void SetAllIconSprites(const FootballerMaster& footballerMaster, const Icons& icons) {
        std::size_t slot = 0;
        for (int skill : {footballerMaster.SkillId1, footballerMaster.SkillId2, footballerMaster.SkillId3,
                          footballerMaster.SkillId4}) {
            const auto& icon = icons[slot++];
            if (skill < 1)
                icon->SetupNon();
            else
                SetIconSprite(skill, icon);
        }
    }
    template <class Icon>
    static void SetIconSprite(int skillID, const Icon& icon) {
        icon->Setup(skillID, true);
    }

    // The icon that stands for all levels of a skill.
    static engine::SpriteRef GetIconSprite(const SkillMaster& skillData);

    // A skill whose icon the client lacks has none, instead of a white square; it can be tapped all the same.
    static void ShowIcon(engine::Image& image, engine::SpriteRef icon);
};

}  // namespace game
