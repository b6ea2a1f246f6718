#include "game/models/FootballerAppearance.h"

#include "game/masterdata/equipment/MasterEquipmentDatabase.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/net/PlayerRecords.h"
#include "game/net/club/ItemDatabaseExtention.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserFootballerManager.h"

namespace game {
namespace {

BodyType SleevesOf(int column) {
    return column == static_cast<int>(BodyType::FPShort) ? BodyType::FPShort : BodyType::FPLong;
}

}  // namespace

BodyType FootballerAppearance::BodyFor(bool isGoalKeeper, bool isCaptain, BodyType fieldPlayer) {
    if (isGoalKeeper) return isCaptain ? BodyType::CaptainGK : BodyType::GK;
    if (!isCaptain) return fieldPlayer;
    return fieldPlayer == BodyType::FPShort ? BodyType::CaptainShort : BodyType::CaptainLong;
}

int FootballerAppearance::EquipmentTextureOf(const UserFootballer& footballer) {
    return footballer.equipment_id == 0 ? 0 : EquipmentTextureOfItem(footballer.equipment_id);
}

int FootballerAppearance::EquipmentTextureOfItem(int itemID) {
    return MasterEquipmentDatabase::Get(ItemDatabase::Get(itemID).ItemParam1).Texture;
}

FootballerAppearance FootballerAppearance::OfUser(const UserFootballer& footballer, bool isCaptain) {
    auto look = InUserKit(footballer.footballer_id,
                          footballer.GetBasePosition() == FootballerPositionType::Gk, isCaptain);
    look.equipmentID = EquipmentTextureOf(footballer);
    return look;
}

FootballerAppearance FootballerAppearance::InUserKit(int footballerID, bool isGoalKeeper, bool isCaptain) {
    const auto& club = *TeamManager::Instance();
    FootballerAppearance look;
    look.footballerID = footballerID;
    look.bodyType = BodyFor(isGoalKeeper, isCaptain, club.UserBodyType);
    look.uniformID = isGoalKeeper ? club.UserKeeperUniformID : club.UserFiledPlayerUniformID;
    look.logoID = isGoalKeeper ? club.UserKeeperLogoID : club.UserFiledPlayerLogoID;
    return look;
}

// If the club's kit is unknown, the first kit is used.
FootballerAppearance FootballerAppearance::OfOtherUser(const UserData& club, const UserFootballer& footballer,
                                                       bool isCaptain) {
    auto kit = ItemDatabaseExtention::GetUniformMaster(club);
    FootballerAppearance look =
        InKit(footballer.footballer_id, kit ? *kit : UniformDatabase::Get(1), isCaptain);
    look.equipmentID = EquipmentTextureOf(footballer);
    return look;
}

FootballerAppearance FootballerAppearance::InKit(int footballerID, const UniformMaster& kit, bool isCaptain) {
    const bool isKeeper = UserFootballerManager::IsGoalKeeper(footballerID);
    FootballerAppearance look;
    look.footballerID = footballerID;
    look.bodyType = BodyFor(isKeeper, isCaptain, SleevesOf(kit.Sleeve1));
    look.uniformID = isKeeper ? kit.GkTexture1 : kit.Texture1;
    look.logoID = isKeeper ? kit.GkChestLogo1 : kit.ChestLogo1;
    return look;
}

FootballerAppearance FootballerAppearance::InFieldKit(int footballerID, const UniformMaster& kit, Kit side,
                                                      bool isCaptain) {
    const bool isHome = side == Kit::Home;
    FootballerAppearance look;
    look.footballerID = footballerID;
    look.bodyType = BodyFor(false, isCaptain, SleevesOf(isHome ? kit.Sleeve1 : kit.Sleeve2));
    look.uniformID = isHome ? kit.Texture1 : kit.Texture2;
    look.logoID = isHome ? kit.ChestLogo1 : kit.ChestLogo2;
    return look;
}

}  // namespace game
