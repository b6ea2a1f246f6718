#pragma once
#include <memory>

#include "game/masterdata/footballer/FootballerPositionType.h"
#include "game/net/MatchRecords.h"

namespace game {

struct UserFootballer;

// One footballer of a line-up. Panels and look-ups use these: they are there before the models.
struct MatchFootballerInfo {
    std::shared_ptr<MatchApiReceiveData::MatchFootballer> MatchFootballerData;  // as the match names him
    std::shared_ptr<UserFootballer> UserFootballerData;                         // where one is recruited
    int ID = 0;                                                                 // his card
    int GridID = 0;  // his cell of the formation; 0 on the bench
    int BackNumber = 0;
    int UniformMasterID = 1;
    int UniformTextureID = 10;  // the kit that he wears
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

    // His id in the match, or that of his card where there is none.
    int MatchID() const { return MatchFootballerData ? MatchFootballerData->id : ID; }
    FootballerPositionType Position() const;  // where he plays at heart
    std::string ShortName() const;
    // Whether he is meant by an id: of the match, of a card or of a person.
    bool IsFootballerIDCheck(int id) const;
};

}  // namespace game
