#pragma once
#include <string>

#include "engine/core/Color.h"
#include "game/masterdata/equipment/BodyType.h"

namespace game {

struct UniformMaster;
struct UserData;
struct UserFootballer;

// Who a figure is, and what he wears. Numbers are those of the pictures; 0 takes the usual one.
struct FootballerLook {
    int footballerID = 0;  // a card; whoever has none looks like the stand-in
    BodyType bodyType = BodyType::FPLong;
    int uniformID = 1;
    int logoID = 0;
    int equipmentID = 0;
    int backNumber = 0;
    std::string backName;              // only in a match
    bool isNameArched = false;         // over the number
    engine::Color backColor{1, 1, 1};  // of name and number
    bool isTransparentForNameAndNumber = false;
    bool isTransparentForLogo = false;

    static BodyType BodyFor(bool isGoalKeeper, bool isCaptain, BodyType fieldPlayer);

    // A footballer of the player's, in his club's kit and his own boots.
    static FootballerLook OfUser(const UserFootballer& footballer, bool isCaptain = false);
    // The same in a kit that needn't be that of his position, whoever he is.
    static FootballerLook InUserKit(int footballerID, bool isGoalKeeper, bool isCaptain);
    // A footballer of another player's, in that club's kit and his own boots.
    static FootballerLook OfOtherUser(const UserData& club, const UserFootballer& footballer,
                                      bool isCaptain = false);
    // One of another club, in the kit of that row.
    static FootballerLook InKit(int footballerID, const UniformMaster& kit, bool isCaptain = false);

    // Anyone as a field player, in one of a kit's two looks.
    enum class Kit { Home, Away };
    static FootballerLook InFieldKit(int footballerID, const UniformMaster& kit, Kit side,
                                     bool isCaptain = false);

    static int EquipmentOf(const UserFootballer& footballer);  // his own boots or gloves; 0 without any
    static int PictureOfEquipment(int itemID);
};

}  // namespace game
