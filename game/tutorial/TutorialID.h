#pragma once

namespace game {

enum class TutorialType { None, Main, Sub, SubDialog };

// The tutorials by the screens that ask for them.
enum class TutorialID {
    First = 1,
    PresentList = 105,
    SquadSelection = 121,
    Roster = 123,
    Training = 124,
    Challenge = 131,
    Championship = 132,
    Friends = 151,
    Mission = 160,
    Museum = 171,
    Items = 181,
    ClubProfile = 191,
    HK_FRIEND = 700,
    HK_MISSION = 701,
    HK_CHAMPION = 702,
    HK_CHALLENGE = 703,
    HK_TRAINING = 704,
    HK_ROSTER = 705,
    HK_PLAYERDETAIL = 706,
    HK_CLUBPROFILE = 707,
    HK_ITEM = 708,
    HK_MUSEUM = 709,
    HK_PRESENTLIST = 710,
    SquadSelect = 3001,
    Squad = 3002,
    ScoutResult = 4001,
    Scout = 4002,
    Home = 5001,
};

}  // namespace game
