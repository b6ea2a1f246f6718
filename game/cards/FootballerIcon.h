#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/cards/lists/FootballerSortType.h"
#include "game/net/club/UserFootballer.h"
#include "game/ui/design/ColorType.h"

namespace game {

struct FootballerMaster;

// A footballer's card. Shows one of the player's footballers or a footballer from the master table. The back
// of the card is shown until the portrait has been loaded. Lists reuse cards: setting up a card again
// replaces the footballer, even while his portrait is still loading.
class FootballerIcon : public engine::Component {
public:
    enum class ViewType {
        PresentList = 0,
        LoginBonus = 1,
        Exchange = 2,
        SquadRoster = 3,
        Roster = 4,
        Training = 5,
        Recruit = 6,
        Result = 7,
        Museum_Released = 8,     // shows a footballer who is or was in the club, at the maximum level
        Museum_NotReleased = 9,  // shows a footballer whom the player has never owned, as a silhouette
        Favorite = 10,
        SellConfirm = 11,
        Friend = 12,
        MissionProgress = 13,
        MissionClear = 14,
    };
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using Sprites = std::vector<engine::SpriteRef>;

    void SetupWithUserData(ViewType viewType, int userFootballerID, FootballerSortType sortSelectType,
                           FootballerGridPositionType gridPostityonType, TeamType teamType);
    void SetupWithMasterData(ViewType viewType, int footballerID, FootballerSortType sortSelectType);
    void SetupWithMasterDataWithLoginBonusType(int footballerID, FootballerSortType sortSelectType);
    void Setup(ViewType viewType, std::optional<int> footballerID, std::optional<int> userFootballerID,
               FootballerSortType sortSelectType, FootballerGridPositionType gridPostityonType,
               TeamType teamType);

    bool InProcess() const { return portraitLoad.IsRunning() || flagLoad.IsRunning(); }
    // Replaces the displayed total power, for example with the total power at another position.
    void ShowTotal(int total) { Total->SetText(std::to_string(total)); }
    void SetColor(ColorType color);  // tints the portrait and the name
    void AbortProcess();
    void Reset();
    const ObjectPtr& GetWholeContainer() const { return WholeContainer; }
    void CopyFrom(const engine::Ptr<FootballerIcon>& source);

    // Returns the icon number for a footballer's current condition, from 1 (low) to 5.
    static int ConditionOf(const UserFootballer& footballer);
    static const engine::Color FootballerSilhouetteColor;
    glm::vec3 LoginBonusSize{0.8f, 0.8f, 1};

    std::optional<ViewType> View;
    std::optional<int> FootballerID, UserFootballerID;
    std::optional<FootballerSortType> SortSelectType;

    // A card that hasn't been set up yet shows its back.
    void OnCreated() override {
        if (!View) Reset();
    }

private:
    struct Content;  // the values displayed on the footballer's card
    Content CreateContent(const FootballerMaster& master, const UserFootballer* owned, ViewType viewType,
                          FootballerSortType sort, FootballerGridPositionType position) const;
    void Show(const Content& content);
    void ShowStamina(const UserFootballer* owned, TeamType teamType);
    void ShowSortValue(FootballerSortType sort, const Content& content);
    void ShowAbility(FootballerAbilityType ability, int value, int stars);
    void PlaceAbilityName(int stars);
    const ObjectPtr& AbilityNamePlate() const { return AbilityName->Object()->Parent(); }
    void ApplyView(ViewType viewType);
    void LoadFlag(int countryID);
    void LoadPortrait(const std::string& path);
    void CopyContent(const FootballerIcon& from);

    ObjectPtr Loading, WholeContainer, StaminaParent, AbilityParent;
    engine::Ptr<engine::Image> Icon, Shade, Back, RareMark, Star, Attribute, Position, New, Lock, Tension,
        Country;
    // Card backgrounds, rarity marks and rows of stars, indexed by the footballer's number of stars minus 1.
    // The last background is for footballers displayed as silhouettes.
    Sprites Backs, RareMarks, Stars;
    Sprites Attributes;  // icons for the attributes; the last one is for footballers displayed as silhouettes
    Sprites Positions;   // icons for forwards, midfielders, defenders and goalkeepers
    Sprites Locks;       // icons for unlocked and locked footballers
    Sprites Tensions;    // icons for a footballer's condition, from low to high
    std::vector<engine::Ptr<engine::Image>> StaminaGages;
    engine::Ptr<engine::Text> Name, Total, AbilityLv, AbilityValue, AbilityName;
    engine::RoutineHandle portraitLoad, flagLoad;

    BOOST_DESCRIBE_CLASS(FootballerIcon, (engine::Component), (LoginBonusSize), (),
                         (Loading, WholeContainer, StaminaParent, AbilityParent, Icon, Shade, Back, RareMark,
                          Star, Attribute, Position, New, Lock, Tension, Country, Backs, RareMarks, Stars,
                          Attributes, Positions, Locks, Tensions, StaminaGages, Name, Total, AbilityLv,
                          AbilityValue, AbilityName))
};

}  // namespace game
