/*
 * Fills the panel either from a footballer in the club, with his saved level, experience and lock
 * state, or from a master card with a level that the caller chooses. Both paths share
 * ShowIdentity, for what depends on the card alone, and ShowLevel, for the level text, the
 * experience and the gauge. They differ in the condition, the stamina and the lock, which ShowCard
 * sets itself because a card has no such data. Call HideCondition after Show, since Show can
 * enable the condition image again.
 */
#include "game/footballers/FootballerPlate.h"

#include "engine/core/Register.h"
#include "game/cards/CardName.h"
#include "game/cards/FootballerIcon.h"
#include "game/cards/IconManager.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerLevelDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"

namespace game {
namespace {

// Displays sprites[number - 1]. Hides the image if that sprite doesn't exist.
void ShowSpriteNumber(const engine::Ptr<engine::Image>& image, const std::vector<engine::SpriteRef>& sprites,
                      int number) {
    // With 5 sprites, the numbers 1 to 5 select the indexes 0 to 4, while 0 and 6 disable the
    // image. The size is cast to int so that a negative number isn't converted to a large unsigned
    // one in the comparison.
    const bool hasSprite = number >= 1 && number <= static_cast<int>(sprites.size());
    image->SetEnabled(hasSprite);
    if (hasSprite) image->SetSprite(sprites[static_cast<std::size_t>(number - 1)]);
}

}  // namespace

void FootballerPlate::Show(const UserFootballer& footballer, TeamType teamType,
                           FootballerGridPositionType position) {
    const FootballerMaster card = footballer.GetFootballerMaster();
    ShowIdentity(card);
    ShowPower(footballer.GetTotalPower(position));
    // A missing limit break count is treated as 0.
    ShowLevel(footballer.level, card.RarityId, footballer.limit_break_num.value_or(0), footballer.exp);
    ShowSpriteNumber(TensionImage, TensionSprites, FootballerIcon::ConditionOf(footballer));
    footballer.SetCurrentStaminaGaugeUI(StaminaGaugeImages, teamType);
    ShowLock(footballer.lock_flag == UserFootballer::LockFlag::On);
}

void FootballerPlate::ShowCard(const FootballerMaster& card, int level) {
    ShowIdentity(card);
    ShowPower(FootballerDatabaseExtension::GetTotalPower(card, level));
    constexpr int limitBreaks = 0;
    const int levelGroup = FootballerDatabaseExtension::GetLevelGroupID(card);
    // A card has no experience of its own, so the value that the level table has for this level is
    // used.
    const int exp = FootballerLevelDatabase::GetLevelExp(levelGroup, level);
    ShowLevel(level, card.RarityId, limitBreaks, exp);

    TensionImage->SetEnabled(false);
    for (const auto& image : StaminaGaugeImages) {
        // There is one image per stamina range, so just the first is enabled, and it is filled
        // completely.
        const bool isFullGauge = image == StaminaGaugeImages.front();
        image->SetEnabled(isFullGauge);
        image->SetFillAmount(1);
    }
    for (const auto& image : LockIconImages) image->SetEnabled(false);
}

void FootballerPlate::ShowIdentity(const FootballerMaster& card) {
    constexpr bool isLongName = true;
    CardName::Show(NamePlateText, FootballerDatabaseExtension::GetVisibleName(card, isLongName));
    BackNumberText->SetText(std::to_string(card.OrgBackNumber));
    const FootballerPositionType position = FootballerDatabaseExtension::GetBasePosition(card);
    ShowSpriteNumber(PositionImage, PositionSprites, static_cast<int>(position));
    const int stars = FootballerRarityDatabase::GetDisplayedStarCount(card.RarityId);
    ShowSpriteNumber(RarityImage, RaritySprites, stars);

    const FootballerAttributeType attribute = FootballerDatabaseExtension::GetAttributeType(card);
    // None has no icon, so the icon manager isn't asked for one.
    const bool hasAttribute = attribute != FootballerAttributeType::None;
    AttributeImage->SetEnabled(hasAttribute);
    if (hasAttribute) AttributeImage->SetSprite(IconManager::Instance()->GetAttributeSprite(attribute));
}

void FootballerPlate::ShowLevel(int level, int rarityID, int limitBreaks, int exp) {
    const LevelInfo levelInfo = FootballerLevelDatabase::GetLevelInfo(level, rarityID, limitBreaks, exp);
    levelInfo.Show(FootballerLvText, FootballerExpText, ExpGaugeImage);
    // The bool serves as an index: false selects sprite 0 and true sprite 1, so the list needs
    // both entries.
    ExpGaugeImage->SetSprite(ExpGaugeSprites[levelInfo.isMax]);
    LevelMaxLabelObject->SetActive(levelInfo.isMax);
}

void FootballerPlate::ShowLock(bool isLocked) {
    // A prefab without a lock icon is valid. If there are icons, both must be present, because the
    // next lines use the indexes 0 and 1.
    if (LockIconImages.empty()) return;
    LockIconImages[0]->SetEnabled(!isLocked);
    LockIconImages[1]->SetEnabled(isLocked);
}

void FootballerPlate::HideCondition() {
    TensionImage->SetEnabled(false);
    for (const ObjectPtr& object : StaminaArea) object->SetActive(false);
}

REGISTER_COMPONENT(FootballerPlate)

}  // namespace game
