/*
 * Builds the description of a footballer's model from club, kit and footballer data. The functions
 * for the player's own club start from InUserKit, which reads the kit from TeamManager, while
 * OfOtherUser starts from InKit, which reads it from a kit record. Both leave equipmentID at 0, so
 * the callers that know the footballer's equipment add it afterwards. BodyFor makes the final
 * choice of body model for all of them.
 */
#include "game/models/FootballerAppearance.h"

#include "game/masterdata/equipment/MasterEquipmentDatabase.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/net/PlayerRecords.h"
#include "game/net/club/ItemDatabaseExtention.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserFootballerManager.h"

namespace game {
namespace {

BodyType SleevesOf(int sleeveType) {
    // Any value other than FPShort counts as long sleeves.
    return sleeveType == static_cast<int>(BodyType::FPShort) ? BodyType::FPShort : BodyType::FPLong;
}

}  // namespace

BodyType FootballerAppearance::BodyFor(bool isGoalKeeper, bool isCaptain, BodyType outfieldBody) {
    // Keepers are handled first, so `outfieldBody` has no effect on them.
    if (isGoalKeeper) return isCaptain ? BodyType::CaptainGK : BodyType::GK;
    if (!isCaptain) return outfieldBody;
    // Any body other than FPShort gives a captain the long-sleeved model.
    return outfieldBody == BodyType::FPShort ? BodyType::CaptainShort : BodyType::CaptainLong;
}

int FootballerAppearance::EquipmentTextureOf(const UserFootballer& footballer) {
    // An equipment_id of 0 means that he has none, so the item lookup is skipped.
    return footballer.equipment_id == 0 ? 0 : EquipmentTextureOfItem(footballer.equipment_id);
}

int FootballerAppearance::EquipmentTextureOfItem(int itemID) {
    // Takes two lookups: the item's ItemParam1 is the key of the equipment record, which holds the
    // texture number.
    return MasterEquipmentDatabase::Get(ItemDatabase::Get(itemID).ItemParam1).Texture;
}

FootballerAppearance FootballerAppearance::OfUser(const UserFootballer& footballer, bool isCaptain) {
    // The base position decides on the keeper kit here, whereas InKit asks UserFootballerManager.
    auto appearance = InUserKit(footballer.footballer_id,
                                footballer.GetBasePosition() == FootballerPositionType::Gk, isCaptain);
    appearance.equipmentID = EquipmentTextureOf(footballer);
    return appearance;
}

FootballerAppearance FootballerAppearance::InUserKit(int footballerID, bool isGoalKeeper, bool isCaptain) {
    const auto& teams = *TeamManager::Instance();
    FootballerAppearance appearance;
    appearance.footballerID = footballerID;
    appearance.bodyType = BodyFor(isGoalKeeper, isCaptain, teams.UserBodyType);
    appearance.uniformID = isGoalKeeper ? teams.UserKeeperUniformID : teams.UserFiledPlayerUniformID;
    appearance.logoID = isGoalKeeper ? teams.UserKeeperLogoID : teams.UserFiledPlayerLogoID;
    return appearance;
}

FootballerAppearance FootballerAppearance::OfCaptain(const UserFootballer& captain) {
    constexpr bool inGoalKeeperKit = false, isCaptain = true;
    // Passing false also gives a goalkeeper the captain's outfield body, with the sleeves of the
    // club's kit.
    FootballerAppearance appearance = InUserKit(captain.footballer_id, inGoalKeeperKit, isCaptain);
    appearance.equipmentID = EquipmentTextureOf(captain);
    return appearance;
}

// If the club's kit is unknown, the footballer wears the kit with ID 1.
FootballerAppearance FootballerAppearance::OfOtherUser(const UserData& club, const UserFootballer& footballer,
                                                       bool isCaptain) {
    auto kit = ItemDatabaseExtention::GetUniformMaster(club);
    // This kit record also determines the sleeves and the chest logo, not just the shirt texture.
    FootballerAppearance appearance =
        InKit(footballer.footballer_id, kit ? *kit : UniformDatabase::Get(1), isCaptain);
    appearance.equipmentID = EquipmentTextureOfItem(footballer.GetEquipmentId());
    return appearance;
}

FootballerAppearance FootballerAppearance::InKit(int footballerID, const UniformMaster& kit, bool isCaptain) {
    // Body, texture and logo must all follow this one flag, or a keeper's body would get an
    // outfield texture.
    const bool isKeeper = UserFootballerManager::IsGoalKeeper(footballerID);
    FootballerAppearance appearance;
    appearance.footballerID = footballerID;
    appearance.bodyType = BodyFor(isKeeper, isCaptain, SleevesOf(kit.Sleeve1));
    appearance.uniformID = isKeeper ? kit.GkTexture1 : kit.Texture1;
    appearance.logoID = isKeeper ? kit.GkChestLogo1 : kit.ChestLogo1;
    return appearance;
}

FootballerAppearance FootballerAppearance::InFieldKit(int footballerID, const UniformMaster& kit, Kit side,
                                                      bool isCaptain) {
    const bool isHome = side == Kit::Home;
    constexpr bool isGoalKeeper = false;  // even goalkeepers are shown as outfield players
    FootballerAppearance appearance;
    appearance.footballerID = footballerID;
    // Fields ending in 1 belong to the home kit and those ending in 2 to the away kit. An away kit
    // with short sleeves thus gives a captain CaptainShort, whatever Sleeve1 says.
    appearance.bodyType = BodyFor(isGoalKeeper, isCaptain, SleevesOf(isHome ? kit.Sleeve1 : kit.Sleeve2));
    appearance.uniformID = isHome ? kit.Texture1 : kit.Texture2;
    appearance.logoID = isHome ? kit.ChestLogo1 : kit.ChestLogo2;
    return appearance;
}

}  // namespace game
