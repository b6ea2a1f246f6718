#pragma once
#include <string>
#include <vector>

#include "game/core/EnumNames.h"
#include "game/core/SoundResourceID.h"

namespace game {

// clang-format off
DESCRIBE_LONG_ENUM(SoundResourceID,
    (None, OXU_bgm_08, OXU_bgm_02, OXU_bgm_03, OXU_bgm_04, OXU_bgm_05, OXU_bgm_06, OXU_bgm_07, OXU_bgm_01, OXU_bgm_09,
     OXU_bgm_10, OXU_jingle_01, OXU_jingle_02, OXU_jingle_03, OXU_jingle_06, OXU_jingle_07, OXU_jingle_08,
     OXU_jingle_09, OXU_jingle_04, OXU_jingle_05, Cancel_3c2, OXU_SysSE_03, OXU_SysSE_06, OXU_SysSE_07, OXU_SysSE_08,
     OK_3c2, OXU_SysSE_27, OXU_SysSE_28, OXU_SysSE_29, OXU_SysSE_30, OXU_SysSE_31),
    (OXU_inGameSE_01, OXU_inGameSE_02, OXU_inGameSE_03, OXU_inGameSE_04, OXU_inGameSE_05, OXU_inGameSE_06,
     OXU_inGameSE_07, OXU_inGameSE_08, OXU_inGameSE_09, OXU_inGameSE_10, OXU_inGameSE_11, OXU_inGameSE_12,
     OXU_inGameSE_13, OXU_inGameSE_14, OXU_inGameSE_15, OXU_inGameSE_16, OXU_inGameSE_17, OXU_inGameSE_18,
     OXU_inGameSE_19, OXU_inGameVoice_01, OXU_inGameVoice_02, OXU_SysSE_09, OXU_SysSE_10, OXU_SysSE_21, OXU_SysSE_22,
     OXU_SysSE_32, OXU_SysSE_33, OXU_SysSE_34, OXU_SysSE_17, OXU_SysSE_23, OXU_SysSE_11, OXU_SysSE_12, OXU_SysSE_13,
     OXU_SysSE_14, OXU_SysSE_15, OXU_SysSE_16, OXU_voice_01, OXU_SysSE_18, OXU_SysSE_19, OXU_SysSE_20, OXU_SysSE_35,
     Max))
// clang-format on

// A sound's file, and the group that it is loaded with.
struct SoundGroupData {
    std::string path;  // path of the resource, without the file extension
    SoundGroupID groupId;
    bool isAssetBundle = false;  // false if the file ships with the client
};

// The list of all sounds, indexed by SoundResourceID.
struct SoundResource {
    static constexpr int Count = static_cast<int>(SoundResourceID::Max);
    static const std::vector<SoundGroupData>& AllSounds();
    static const SoundGroupData* Find(SoundResourceID id);  // returns null if the ID is None or Max
};

}  // namespace game
