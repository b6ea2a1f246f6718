/*
 * Defines the placeholders of the commentary and attaches to each one, except Max, the string that
 * stands for it. The enum, its description for Boost.Describe and the table of strings list the
 * same names separately, and nothing here checks that they agree, so a new placeholder must be
 * added to all three. Code that has only the enum type gets the strings through GetAttachedValues.
 */
#pragma once
#include <span>

#include "game/core/EnumAttribute.h"

namespace game {

// Placeholders in lines of commentary. The commentary table refers to them by name.
enum class CommentaryVariableType {
    // The values count up from 0 in this order, so inserting a placeholder changes the numbers of
    // all that follow.
    HomeClubName,
    AwayClubName,
    HomeClubScore,
    AwayClubScore,
    ElapsedTime,
    RemainingTime,
    Grid,
    // The strings can't be derived from the enumerators' names. From here on, several differ in
    // wording: this one is "STR_OFFENSE_KEY_PLAYER_NAME", with PLAYER for Footballer.
    OffenseKeyFootballer,
    DefenseKeyFootballer,
    // The strings of the two substitution placeholders lack the word Change: "STR_OUT_PLAYER_NAME"
    // and "STR_IN_PLAYER_NAME".
    ChangeOutFootballer,
    ChangeInFootballer,
    InjuredFootballer,
    FouledFootballer,
    CardedFootballer,
    // Its string is "STR_PLAYER_ONLY_SKILL_NAME", without the word Special.
    SpecialSkillName,
    OffenseSkillName,
    DefenseSkillName,
    ShootedFootballer,
    // The strings of both strategies end in _NAME, which the enumerators leave out.
    HomeStrategy,
    AwayStrategy,
    HomeFieldFootballerCount,
    AwayFieldFootballerCount,
    HomeRemainChangeCount,
    AwayRemainChangeCount,
    HomeCurrentRank,
    AwayCurrentRank,
    WinClubName,
    LossClubName,
    ChangedStrategyClubName,
    // Must stay last: its value, 29, is then the number of placeholders before it. It has no entry
    // in the table of strings.
    Max
};
// An enumerator missing here would still compile, but code that uses the description wouldn't know
// its name. Max is described too, so a loop over the description also visits it.
BOOST_DESCRIBE_ENUM(CommentaryVariableType, HomeClubName, AwayClubName, HomeClubScore, AwayClubScore,
                    ElapsedTime, RemainingTime, Grid, OffenseKeyFootballer, DefenseKeyFootballer,
                    ChangeOutFootballer, ChangeInFootballer, InjuredFootballer, FouledFootballer,
                    CardedFootballer, SpecialSkillName, OffenseSkillName, DefenseSkillName, ShootedFootballer,
                    HomeStrategy, AwayStrategy, HomeFieldFootballerCount, AwayFieldFootballerCount,
                    HomeRemainChangeCount, AwayRemainChangeCount, HomeCurrentRank, AwayCurrentRank,
                    WinClubName, LossClubName, ChangedStrategyClubName, Max)

inline constexpr AttachedValues<CommentaryVariableType> commentaryVariableTypeValues[] = {
    {CommentaryVariableType::HomeClubName, StringValueAttribute("STR_HOME_CLUB_NAME")},
    {CommentaryVariableType::AwayClubName, StringValueAttribute("STR_AWAY_CLUB_NAME")},
    {CommentaryVariableType::HomeClubScore, StringValueAttribute("STR_HOME_CLUB_SCORE")},
    {CommentaryVariableType::AwayClubScore, StringValueAttribute("STR_AWAY_CLUB_SCORE")},
    {CommentaryVariableType::ElapsedTime, StringValueAttribute("STR_ELAPSED_TIME")},
    {CommentaryVariableType::RemainingTime, StringValueAttribute("STR_REMAINING_TIME")},
    {CommentaryVariableType::Grid, StringValueAttribute("STR_GRID")},
    {CommentaryVariableType::OffenseKeyFootballer, StringValueAttribute("STR_OFFENSE_KEY_PLAYER_NAME")},
    {CommentaryVariableType::DefenseKeyFootballer, StringValueAttribute("STR_DEFENSE_KEY_PLAYER_NAME")},
    {CommentaryVariableType::ChangeOutFootballer, StringValueAttribute("STR_OUT_PLAYER_NAME")},
    {CommentaryVariableType::ChangeInFootballer, StringValueAttribute("STR_IN_PLAYER_NAME")},
    {CommentaryVariableType::InjuredFootballer, StringValueAttribute("STR_INJURED_PLAYER_NAME")},
    {CommentaryVariableType::FouledFootballer, StringValueAttribute("STR_FOULED_PLAYER_NAME")},
    {CommentaryVariableType::CardedFootballer, StringValueAttribute("STR_CARDED_PLAYER_NAME")},
    {CommentaryVariableType::SpecialSkillName, StringValueAttribute("STR_PLAYER_ONLY_SKILL_NAME")},
    {CommentaryVariableType::OffenseSkillName, StringValueAttribute("STR_OFFENSE_SKILL_NAME")},
    {CommentaryVariableType::DefenseSkillName, StringValueAttribute("STR_DEFENSE_SKILL_NAME")},
    {CommentaryVariableType::ShootedFootballer, StringValueAttribute("STR_SHOOTED_PLAYER_NAME")},
    {CommentaryVariableType::HomeStrategy, StringValueAttribute("STR_HOME_STRATEGY_NAME")},
    {CommentaryVariableType::AwayStrategy, StringValueAttribute("STR_AWAY_STRATEGY_NAME")},
    {CommentaryVariableType::HomeFieldFootballerCount, StringValueAttribute("STR_HOME_FIELD_PLAYERS_COUNT")},
    {CommentaryVariableType::AwayFieldFootballerCount, StringValueAttribute("STR_AWAY_FIELD_PLAYERS_COUNT")},
    {CommentaryVariableType::HomeRemainChangeCount, StringValueAttribute("STR_HOME_REMAIN_CHANGE_COUNT")},
    {CommentaryVariableType::AwayRemainChangeCount, StringValueAttribute("STR_AWAY_REMAIN_CHANGE_COUNT")},
    {CommentaryVariableType::HomeCurrentRank, StringValueAttribute("STR_HOME_CURRENT_RANK")},
    {CommentaryVariableType::AwayCurrentRank, StringValueAttribute("STR_AWAY_CURRENT_RANK")},
    {CommentaryVariableType::WinClubName, StringValueAttribute("STR_WIN_CLUB_NAME")},
    {CommentaryVariableType::LossClubName, StringValueAttribute("STR_LOSS_CLUB_NAME")},
    {CommentaryVariableType::ChangedStrategyClubName, StringValueAttribute("STR_CHANGED_STRATEGY_CLUB_NAME")},
};
// The parameter has no name because only its type matters: it selects this overload, which
// argument-dependent lookup finds in the enum's namespace. The result is the whole table for any
// value, so the caller must search it for the entry it wants. The span stays valid, because the
// table exists for the whole run of the program.
constexpr std::span<const AttachedValues<CommentaryVariableType>> GetAttachedValues(CommentaryVariableType) {
    return commentaryVariableTypeValues;
}

}  // namespace game
