/*
 * Reveals the mission badges in two stages. Initialze immediately shows those earned in earlier
 * matches and stores what the animation needs. PlayAnimation, which must run after it, reveals the
 * newly earned ones one by one and then opens the bonus dialog.
 */
#include "game/competitions/challenge/ChallengeResultBonusBadgeView.h"

#include "engine/anim/Tween.h"
#include "engine/core/Register.h"
#include "game/competitions/challenge/ChallengeAchieveBonusDialog.h"
#include "game/core/SoundManager.h"

namespace game {

// A newly completed mission has both flags set and stays hidden for now. With clearFlags {true,
// true, false} and firstClearFlags {false, true, false}, only the first badge appears here.
void ChallengeResultBonusBadgeView::Initialze(Flags clearFlags, Flags firstClearFlags,
                                              std::vector<ChallengeLists::BonusData> bonusList) {
    FirstClearFlags = firstClearFlags;
    BonusList = std::move(bonusList);
    for (std::size_t i = 0; i < AchievementIconList.size(); ++i)
        AchievementIconList[i]->SetActive(clearFlags[i] && !firstClearFlags[i]);
}

engine::Routine ChallengeResultBonusBadgeView::PlayAnimation() {
    for (std::size_t i = 0; i < AchievementIconList.size(); ++i) {
        if (!FirstClearFlags[i]) continue;
        auto badge = AchievementIconList[i];
        badge->SetActive(true);

        // The badge starts enlarged, so display its slot in front of the others.
        const auto& slot = badge->Parent();
        const int slotCount = static_cast<int>(slot->Parent()->Children().size());
        slot->SetSiblingIndex(slotCount - 1);

        SoundManager::Instance()->PlaySound(SoundResourceID::OXU_SysSE_32);
        constexpr float initialScale = 3;
        engine::Action<float> shrink(badge, [badge](float scale) {
            badge->transform.SetLocalScale({scale, scale, 1});
        });
        engine::Tween::Value(badge, initialScale, 1, {.seconds = AnimationTime}, shrink);
        // The tween runs on its own, so wait for its duration. Otherwise the new badges would
        // shrink simultaneously.
        co_await engine::Seconds(AnimationTime);
    }

    if (!BonusList.empty()) co_await ChallengeAchieveBonusDialog::Open(BonusList);
}

REGISTER_COMPONENT(ChallengeResultBonusBadgeView)

}  // namespace game
