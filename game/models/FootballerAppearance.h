#pragma once
#include <string>

#include "engine/core/Color.h"
#include "game/masterdata/equipment/BodyType.h"

namespace game {

struct UniformMaster;
struct UserData;
struct UserFootballer;

// Describes the appearance of a footballer's 3D model. `uniformID`, `logoID` and `equipmentID` are texture
// numbers; 0 stands for the default texture.
struct FootballerAppearance {
    int footballerID = 0;  // card ID; for unknown IDs, the model shows a default footballer
    BodyType bodyType = BodyType::FPLong;
    int uniformID = 1;
    int logoID = 0;
    int equipmentID = 0;
    int backNumber = 0;
    std::string backName;              // name on the shirt; empty outside a match
    bool isNameArched = false;         // the name forms an arch above the number
    engine::Color backColor{1, 1, 1};  // colour of the name and number on the shirt
    bool isTransparentForNameAndNumber = false;
    bool isTransparentForLogo = false;

    static BodyType BodyFor(bool isGoalKeeper, bool isCaptain, BodyType fieldPlayer);

    // A footballer of the player's own club, wearing the club's kit and his own boots.
    static FootballerAppearance OfUser(const UserFootballer& footballer, bool isCaptain = false);
    // Any footballer in the kit of the player's club. `isGoalKeeper` selects the goalkeeper's kit, regardless
    // of the footballer's position.
    static FootballerAppearance InUserKit(int footballerID, bool isGoalKeeper, bool isCaptain);
    // A footballer of another player's club, wearing the club's kit and his own boots.
    static FootballerAppearance OfOtherUser(const UserData& club, const UserFootballer& footballer,
                                            bool isCaptain = false);
    // A footballer in the given kit. Goalkeepers wear the goalkeeper version of the kit.
    static FootballerAppearance InKit(int footballerID, const UniformMaster& kit, bool isCaptain = false);

    // Any footballer in the outfield version of a kit (home or away), even if he is a goalkeeper.
    enum class Kit { Home, Away };
    static FootballerAppearance InFieldKit(int footballerID, const UniformMaster& kit, Kit side,
                                           bool isCaptain = false);

    // Texture number of the footballer's own boots or gloves; 0 if he has none.
    static int EquipmentTextureOf(const UserFootballer& footballer);
    static int EquipmentTextureOfItem(int itemID);
};

}  // namespace game
