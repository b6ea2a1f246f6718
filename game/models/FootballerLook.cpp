/*
 * Works out which body, uniform, logo and boots or gloves a footballer wears. The user's own
 * footballers take the kit IDs held by TeamManager, while others take them from a UniformMaster
 * row. The builders share BodyFor, which combines goalkeeper, captain and sleeve length, and those
 * that receive a UserFootballer add his equipment afterwards.
 */
#include "game/models/FootballerLook.h"

#include "game/masterdata/equipment/MasterEquipmentDatabase.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/net/PlayerRecords.h"
#include "game/net/club/ItemDatabaseExtention.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserFootballerManager.h"

namespace game {
namespace {

// A column value other than FPShort counts as long sleeves.
BodyType SleevesOf(int column) {
    return column == static_cast<int>(BodyType::FPShort) ? BodyType::FPShort : BodyType::FPLong;
}

}  // namespace

BodyType FootballerLook::BodyFor(bool isGoalKeeper, bool isCaptain, BodyType fieldPlayer) {
    // The goalkeeper case is decided first, so `fieldPlayer` has no effect for goalkeepers.
    if (isGoalKeeper) return isCaptain ? BodyType::CaptainGK : BodyType::GK;
    if (!isCaptain) return fieldPlayer;
    return fieldPlayer == BodyType::FPShort ? BodyType::CaptainShort : BodyType::CaptainLong;
}

int FootballerLook::EquipmentOf(const UserFootballer& footballer) {
    return footballer.equipment_id == 0 ? 0 : PictureOfEquipment(footballer.equipment_id);
}

int FootballerLook::PictureOfEquipment(int itemID) {
    // Takes two lookups: the item's ItemParam1 is the key of the equipment row, whose Texture is
    // the picture number.
    return MasterEquipmentDatabase::Get(ItemDatabase::Get(itemID).ItemParam1).Texture;
}

FootballerLook FootballerLook::OfUser(const UserFootballer& footballer, bool isCaptain) {
    auto look = InUserKit(footballer.footballer_id,
                          footballer.GetBasePosition() == FootballerPositionType::Gk, isCaptain);
    look.equipmentID = EquipmentOf(footballer);
    return look;
}

// `isGoalKeeper` alone picks the kit; the footballer's own position isn't consulted. `equipmentID`
// stays 0 here, which is why OfUser sets it afterwards.
FootballerLook FootballerLook::InUserKit(int footballerID, bool isGoalKeeper, bool isCaptain) {
    const auto& club = *TeamManager::Instance();
    FootballerLook look;
    look.footballerID = footballerID;
    look.bodyType = BodyFor(isGoalKeeper, isCaptain, club.UserBodyType);
    look.uniformID = isGoalKeeper ? club.UserKeeperUniformID : club.UserFiledPlayerUniformID;
    look.logoID = isGoalKeeper ? club.UserKeeperLogoID : club.UserFiledPlayerLogoID;
    return look;
}

// A club whose kit is unknown wears the first one.
FootballerLook FootballerLook::OfOtherUser(const UserData& club, const UserFootballer& footballer,
                                           bool isCaptain) {
    auto kit = ItemDatabaseExtention::GetUniformMaster(club);
    FootballerLook look = InKit(footballer.footballer_id, kit ? *kit : UniformDatabase::Get(1), isCaptain);
    look.equipmentID = EquipmentOf(footballer);
    return look;
}

FootballerLook FootballerLook::InKit(int footballerID, const UniformMaster& kit, bool isCaptain) {
    // Unlike in InUserKit, the position is looked up from the ID. Only the kit's first set of
    // columns is used.
    const bool isKeeper = UserFootballerManager::IsGoalKeeper(footballerID);
    FootballerLook look;
    look.footballerID = footballerID;
    look.bodyType = BodyFor(isKeeper, isCaptain, SleevesOf(kit.Sleeve1));
    look.uniformID = isKeeper ? kit.GkTexture1 : kit.Texture1;
    look.logoID = isKeeper ? kit.GkChestLogo1 : kit.ChestLogo1;
    return look;
}

FootballerLook FootballerLook::InFieldKit(int footballerID, const UniformMaster& kit, Kit side,
                                          bool isCaptain) {
    const bool isHome = side == Kit::Home;
    FootballerLook look;
    look.footballerID = footballerID;
    // Passing false gives even a goalkeeper a field player's body, matching the field player's
    // uniform and logo below.
    look.bodyType = BodyFor(false, isCaptain, SleevesOf(isHome ? kit.Sleeve1 : kit.Sleeve2));
    look.uniformID = isHome ? kit.Texture1 : kit.Texture2;
    look.logoID = isHome ? kit.ChestLogo1 : kit.ChestLogo2;
    return look;
}

}  // namespace game
