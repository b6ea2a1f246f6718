#include "game/recruit/presentation/GachaFootballerUIController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/SoundManager.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"

namespace game {
namespace {

constexpr const char* AnimationHeadName = "GachaFootballer0";
constexpr double lineSeconds = 0.1;     // delay of each line's sound and of the next line
constexpr double skillSeconds = 0.025;  // additional delay after the first line, for each skill
constexpr std::size_t firstSkill = 4;   // the lines of the card from this index on display skills

// Returns the name of the animation for a line of the card. All skills use the same animation.
std::string AnimationOf(std::size_t line) {
    return AnimationHeadName + std::to_string(std::min(line, firstSkill) + 1);
}

// Returns the number of lines that appear with a sound. It depends on the footballer's number of skills.
std::size_t SoundCountFor(int skillCount) { return static_cast<std::size_t>(std::max(skillCount, 1) + 1); }

}  // namespace

void GachaFootballerUIController::FootballerUIPlay(int footballerID) {
    FinishPlay();
    Card->SetFooterballerInfo(footballerID);
    FootballerUI->SetAlpha(1);
    const int rarity = FootballerDatabase::Get(footballerID).RarityId;
    playing = StartRoutine(StartUIAnimations(FootballerRarityDatabase::Get(rarity).StarNum));
}

engine::Routine GachaFootballerUIController::StartUIAnimations(int stars) {
    auto sounds = SoundManager::Instance();
    for (std::size_t line = 0; line < FootballerAnimation.size(); ++line) {
        const bool isEmptySkillSlot =
            line >= firstSkill && !FootballerAnimation[line]->Object()->ActiveSelf();
        if (isEmptySkillSlot) continue;
        FootballerAnimation[line]->Play(AnimationOf(line));
        co_await engine::Seconds(lineSeconds);
        if (line < SoundCountFor(Card->SkillNum)) sounds->PlaySound(SoundResourceID::OXU_SysSE_28);
        if (line == 0) co_await engine::Seconds(skillSeconds * Card->SkillNum);
    }
    auto isMoving = [](const auto& animation) { return animation->IsPlaying(); };
    co_await engine::Until([this, isMoving] { return std::ranges::none_of(FootballerAnimation, isMoving); });
    sounds->PlaySound(SoundResourceID::OXU_SysSE_30);
    ShowRarityEffects(stars);
}

// Shows additional light effects for footballers with a medium or high rarity.
void GachaFootballerUIController::ShowRarityEffects(int stars) {
    const int maxLowRarity = ConfigDatabase::GetConfigKeyInt("GACHA_EFFECT_RARITY_LV1_MAX");
    const int maxMediumRarity = ConfigDatabase::GetConfigKeyInt("GACHA_EFFECT_RARITY_LV2_MAX");
    const int maxHighRarity = ConfigDatabase::GetConfigKeyInt("GACHA_EFFECT_RARITY_LV3_MAX");
    if (stars > maxHighRarity) return;
    if (stars > maxLowRarity) RarityEffect[0]->SetActive(true);
    if (stars > maxMediumRarity) RarityEffect[1]->SetActive(true);
}

// Hides the overlay and resets its animations.
void GachaFootballerUIController::FinishPlay() {
    playing.Stop();
    FootballerUI->SetAlpha(0);
    for (const auto& effect : RarityEffect) effect->SetActive(false);
    for (std::size_t line = 0; line < FootballerAnimation.size(); ++line) {
        FootballerAnimation[line]->Stop();
        constexpr float start = 0;
        FootballerAnimation[line]->Show(AnimationOf(line), start);
    }
}

REGISTER_COMPONENT(GachaFootballerUIController)

}  // namespace game
