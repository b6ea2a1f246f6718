#pragma once
#include <string>

#include "engine/core/Color.h"
#include "game/masterdata/equipment/BodyType.h"

namespace game {

struct UniformMaster;
struct UserData;
struct UserFootballer;

// Describes the appearance of a footballer's 3D model. `uniformID`, `logoID` and `equipmentID` are texture
// numbers; 0 means the default texture.
struct FootballerAppearance {
    int footballerID = 0;  // card ID; for unknown IDs, the model shows a default footballer
    BodyType bodyType = BodyType::FPLong;
    int uniformID = 1;
    int logoID = 0;
    int equipmentID = 0;
    int backNumber = 0;
    std::string backName;              // name on the shirt; empty outside a match
    bool isNameArched = false;         // the name forms an arch above the number
    engine::Color backColor{1, 1, 1};  // colour of the name and number on the back of the shirt
    bool isTransparentForNameAndNumber = false;
    bool isTransparentForLogo = false;

    // Returns the body model for a footballer. `outfieldBody` determines the sleeves of outfield players.
    static BodyType BodyFor(bool isGoalKeeper, bool isCaptain, BodyType outfieldBody);

    // Returns the appearance of one of the player's footballers, in the club's kit and his own boots.
    static FootballerAppearance OfUser(const UserFootballer& footballer, bool isCaptain = false);
    // Returns the appearance of any footballer in the kit of the player's club. `isGoalKeeper` selects the
    // goalkeeper version of the kit, regardless of the footballer's position.
    static FootballerAppearance InUserKit(int footballerID, bool isGoalKeeper, bool isCaptain);
    // Returns the appearance of the player's captain on the screens that present the club. He wears the
    // outfield players' kit, even if he is a goalkeeper.
    static FootballerAppearance OfCaptain(const UserFootballer& captain);
    // Returns the appearance of a footballer of another player's club, in the club's kit and his own boots.
    static FootballerAppearance OfOtherUser(const UserData& club, const UserFootballer& footballer,
                                            bool isCaptain = false);
    // Returns the appearance of a footballer in `kit`. Goalkeepers wear the goalkeeper version of the kit.
    static FootballerAppearance InKit(int footballerID, const UniformMaster& kit, bool isCaptain = false);

    enum class Kit { Home, Away };
    // Returns the appearance of a footballer in the outfield version of `kit`, even if he is a goalkeeper.
    static FootballerAppearance InFieldKit(int footballerID, const UniformMaster& kit, Kit side,
                                           bool isCaptain = false);

    // Texture number of the footballer's own boots or gloves; 0 if he has none.
    static int EquipmentTextureOf(const UserFootballer& footballer);
    static int EquipmentTextureOfItem(int itemID);
};

}  // namespace game
