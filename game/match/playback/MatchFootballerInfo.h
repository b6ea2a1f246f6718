#pragma once
#include <memory>

#include "game/masterdata/footballer/FootballerPositionType.h"
#include "game/net/MatchRecords.h"

namespace game {

struct UserFootballer;

// A footballer in the line-up of a match. Panels can show this data before the footballer's 3D model has been
// loaded.
struct MatchFootballerInfo {
    std::shared_ptr<MatchApiReceiveData::MatchFootballer> MatchFootballerData;  // null outside a match
    std::shared_ptr<UserFootballer> UserFootballerData;                         // unused
    int ID = 0;                                                                 // card ID
    int GridID = 0;  // cell of the formation grid; 0: on the bench
    int BackNumber = 0;
    int UniformMasterID = 1;
    int UniformTextureID = 10;  // texture number of the kit that the footballer wears
    // Texture numbers of the team's kits for outfield players and for goalkeepers.
    int FieldTextureUniformID = 10, KeeperTextureUniformID = 10;
    bool isCaptain = false;
    bool IsGoalKeeper = false;
    bool IsMyTeam = false;

    MatchFootballerInfo() = default;
    explicit MatchFootballerInfo(int footballerID) : ID(footballerID) {}
    MatchFootballerInfo(std::shared_ptr<MatchApiReceiveData::MatchFootballer> footballer, int gridID,
                        int backNo)
        : MatchFootballerData(std::move(footballer)),
          ID(MatchFootballerData->footballer_id),
          GridID(gridID),
          BackNumber(backNo) {}

    // Returns the footballer's ID in the match data. Outside a match, returns his card ID.
    int MatchID() const { return MatchFootballerData ? MatchFootballerData->id : ID; }
    FootballerPositionType Position() const;  // Gk if he plays in goal, otherwise his regular position
    std::string ShortName() const;
    // Returns true if `id` is the match ID, card ID or person ID of this footballer.
    bool IsFootballerIDCheck(int id) const;
};

}  // namespace game
