#include "game/recruit/presentation/GachaFootballerUIController.h"

#include "engine/core/Register.h"
#include "game/core/SoundManager.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"

namespace game {
namespace {

constexpr const char* AnimationHeadName = "GachaFootballer0";
constexpr double lineSeconds = 0.13;   // delay between the animations of consecutive lines of the card
constexpr std::size_t firstSkill = 4;  // the lines of the card from this index on display skills

}  // namespace

void GachaFootballerUIController::FootballerUIPlay(int footballerID) {
    FinishPlay();
    Card->SetFooterballerInfo(footballerID);
    FootballerUI->SetAlpha(1);
    playing = StartRoutine(StartUIAnimations(
        FootballerRarityDatabase::Get(FootballerDatabase::Get(footballerID).RarityId).StarNum));
}

engine::Routine GachaFootballerUIController::StartUIAnimations(int stars) {
    auto sounds = SoundManager::Instance();
    for (std::size_t line = 0; line < FootballerAnimation.size(); ++line) {
        const bool isSkill = line >= firstSkill;
        if (isSkill && !FootballerAnimation[line]->Object()->ActiveSelf()) continue;  // no skill in this slot
        FootballerAnimation[line]->Play(AnimationHeadName +
                                        std::to_string(isSkill ? firstSkill + 1 : line + 1));
        sounds->PlaySound(SoundResourceID::OXU_SysSE_28);
        co_await engine::Seconds(lineSeconds);
    }
    sounds->PlaySound(SoundResourceID::OXU_SysSE_30);
    const int maxRarities[] = {ConfigDatabase::GetConfigKeyInt("GACHA_EFFECT_RARITY_LV1_MAX"),
                               ConfigDatabase::GetConfigKeyInt("GACHA_EFFECT_RARITY_LV2_MAX"),
                               ConfigDatabase::GetConfigKeyInt("GACHA_EFFECT_RARITY_LV3_MAX")};
    if (stars > maxRarities[0] && stars <= maxRarities[2]) RarityEffect[0]->SetActive(true);
    if (stars > maxRarities[1] && stars <= maxRarities[2]) RarityEffect[1]->SetActive(true);
}

void GachaFootballerUIController::FinishPlay() {
    playing.Stop();
    FootballerUI->SetAlpha(0);
    for (const auto& effect : RarityEffect) effect->SetActive(false);
    for (std::size_t line = 0; line < FootballerAnimation.size(); ++line) {
        FootballerAnimation[line]->Stop();
        FootballerAnimation[line]->Show(AnimationHeadName + std::to_string(std::min(line, firstSkill) + 1),
                                        0);
    }
}

REGISTER_COMPONENT(GachaFootballerUIController)

}  // namespace game
