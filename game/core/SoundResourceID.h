#pragma once
#include <boost/describe/enum.hpp>

namespace game {

// All sounds of the game. Their values are fixed, so don't change the order.
// clang-format off
enum class SoundResourceID {
    None = -1,
    OXU_bgm_08, OXU_bgm_02, OXU_bgm_03, OXU_bgm_04, OXU_bgm_05, OXU_bgm_06, OXU_bgm_07, OXU_bgm_01, OXU_bgm_09,
    OXU_bgm_10,
    OXU_jingle_01, OXU_jingle_02, OXU_jingle_03, OXU_jingle_06, OXU_jingle_07, OXU_jingle_08, OXU_jingle_09,
    OXU_jingle_04, OXU_jingle_05,
    Cancel_3c2, OXU_SysSE_03, OXU_SysSE_06, OXU_SysSE_07, OXU_SysSE_08, OK_3c2,
    OXU_SysSE_27, OXU_SysSE_28, OXU_SysSE_29, OXU_SysSE_30, OXU_SysSE_31,
    OXU_inGameSE_01, OXU_inGameSE_02, OXU_inGameSE_03, OXU_inGameSE_04, OXU_inGameSE_05, OXU_inGameSE_06,
    OXU_inGameSE_07, OXU_inGameSE_08, OXU_inGameSE_09, OXU_inGameSE_10, OXU_inGameSE_11, OXU_inGameSE_12,
    OXU_inGameSE_13, OXU_inGameSE_14, OXU_inGameSE_15, OXU_inGameSE_16, OXU_inGameSE_17, OXU_inGameSE_18,
    OXU_inGameSE_19, OXU_inGameVoice_01, OXU_inGameVoice_02,
    OXU_SysSE_09, OXU_SysSE_10, OXU_SysSE_21, OXU_SysSE_22, OXU_SysSE_32, OXU_SysSE_33, OXU_SysSE_34,
    OXU_SysSE_17, OXU_SysSE_23, OXU_SysSE_11, OXU_SysSE_12, OXU_SysSE_13, OXU_SysSE_14, OXU_SysSE_15,
    OXU_SysSE_16, OXU_voice_01, OXU_SysSE_18, OXU_SysSE_19, OXU_SysSE_20, OXU_SysSE_35,
    Max,  // number of sounds; SoundManager also uses it for "no music"
};
// clang-format on

// The groups of sounds that are loaded and unloaded together.
enum class SoundGroupID {
    Common,
    Title,
    InGame,
    Home,
    Shop,
    Team,
    Gacha,
    Present,
    Training,
    Result,
    OutGame
};
BOOST_DESCRIBE_ENUM(SoundGroupID, Common, Title, InGame, Home, Shop, Team, Gacha, Present, Training, Result,
                    OutGame)

}  // namespace game
