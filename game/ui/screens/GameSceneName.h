/*
 * Numbers the screens consecutively from 0 and describes them to Boost.Describe, so their names
 * are available at run time; inserting an entry shifts the numbers of all later ones.
 */
#pragma once
#include <boost/describe/enum.hpp>

namespace game {

// All screens. The names match those of the scene files. Except for Tutorial, the screens after Max are only
// used in development.
enum class GameSceneName {
    // Stands for no screen: GameSceneManager starts with it as current and previous screen and
    // returns it if a search of the history finds nothing.
    Non,
    Gacha,
    Title,
    Home,
    PresentList,
    Download,
    Mail,
    SquadSelection,
    Squad,
    Strategy,
    Roster,
    Training,
    Match,
    Challenge,
    ChallengeResult,
    Championship,
    ChampionshipStandings,
    ChampionshipFixtures,
    Events,
    FriendlyMatch,
    Scout,
    Result,
    Shop,
    Friends,
    Exchange,
    Mission,
    Museum,
    Items,
    ClubProfile,
    ClubProfileSetting,
    ClubProfileAchievement,
    ClubProfileSquad,
    Option,
    Help,
    Information,
    MatchTool,
    Max,
    ModelViewer,
    UITest,
    PluginTest,
    MatchTest,
    stadium_001,
    stadium00,
    Tutorial,
};
// Repeats the enumerators by hand. One that is added only above still compiles, but lookups
// through Boost.Describe don't find it.
BOOST_DESCRIBE_ENUM(GameSceneName, Non, Gacha, Title, Home, PresentList, Download, Mail, SquadSelection,
                    Squad, Strategy, Roster, Training, Match, Challenge, ChallengeResult, Championship,
                    ChampionshipStandings, ChampionshipFixtures, Events, FriendlyMatch, Scout, Result, Shop,
                    Friends, Exchange, Mission, Museum, Items, ClubProfile, ClubProfileSetting,
                    ClubProfileAchievement, ClubProfileSquad, Option, Help, Information, MatchTool, Max,
                    ModelViewer, UITest, PluginTest, MatchTest, stadium_001, stadium00, Tutorial)

}  // namespace game
