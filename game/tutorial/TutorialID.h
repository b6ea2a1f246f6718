#pragma once
#include <boost/describe/enum.hpp>

namespace game {

// Main: the first tutorial, in which the player creates a club. Sub: explains the controls of a screen one by
// one. SubDialog: explains a screen in a dialog.
enum class TutorialType { None, Main, Sub, SubDialog };

// All tutorials, named after their screens.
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
BOOST_DESCRIBE_ENUM(TutorialID, First, PresentList, SquadSelection, Roster, Training, Challenge, Championship,
                    Friends, Mission, Museum, Items, ClubProfile, HK_FRIEND, HK_MISSION, HK_CHAMPION,
                    HK_CHALLENGE, HK_TRAINING, HK_ROSTER, HK_PLAYERDETAIL, HK_CLUBPROFILE, HK_ITEM, HK_MUSEUM,
                    HK_PRESENTLIST, SquadSelect, Squad, ScoutResult, Scout, Home)

}  // namespace game
