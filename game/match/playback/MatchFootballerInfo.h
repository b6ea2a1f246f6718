#pragma once
#include <memory>

#include "game/masterdata/footballer/FootballerPositionType.h"
#include "game/net/MatchRecords.h"

namespace game {

struct UserFootballer;

// A footballer in a line-up. Available before his model is loaded, for panels and lookups.
struct MatchFootballerInfo {
    std::shared_ptr<MatchApiReceiveData::MatchFootballer> MatchFootballerData;  // null outside a match
    std::shared_ptr<UserFootballer> UserFootballerData;                         // unused
    int ID = 0;                                                                 // card ID
    int GridID = 0;  // cell in the formation; 0: on the bench
    int BackNumber = 0;
    int UniformMasterID = 1;
    int UniformTextureID = 10;  // texture of his current kit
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

    // Returns the match ID or, outside a match, the card ID.
    int MatchID() const { return MatchFootballerData ? MatchFootballerData->id : ID; }
    FootballerPositionType Position() const;  // regular position
    std::string ShortName() const;
    // Returns true if the ID is his match ID, card ID or person ID.
    bool IsFootballerIDCheck(int id) const;
};

}  // namespace game
