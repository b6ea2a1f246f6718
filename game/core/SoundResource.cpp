/*
 * Builds the catalogue of sounds from a table of folders. On first use, each folder is expanded
 * into one entry per sound, with a path made from the folder's category, storage and group and the
 * sound's own name. The result is a flat list in which the numeric ID is the index, so lookups
 * need no search.
 */
#include "game/core/SoundResource.h"

#include <initializer_list>

namespace game {
namespace {

using enum SoundResourceID;

// One row of the table. The initializer_list refers to the IDs without owning them, so rows belong
// in the static table, where the IDs last as long as the program.
struct SoundFolder {
    SoundGroupID group;
    const char* category;  // "Bgm" (music), "Se" (sound effects) or "Jingle"
    bool isAssetBundle;
    std::initializer_list<SoundResourceID> sounds;
};

constexpr bool builtIn = false, bundle = true;

// Each sound must be listed exactly once. One that is left out keeps an empty path and group 0,
// which is Common. If a sound is listed twice, the later row wins.
const SoundFolder soundFolders[] = {
    {SoundGroupID::Common,
     "Se",
     builtIn,
     {Cancel_3c2, OXU_SysSE_03, OXU_SysSE_06, OXU_SysSE_07, OXU_SysSE_08, OK_3c2, OXU_SysSE_35}},
    {SoundGroupID::Title, "Bgm", builtIn, {OXU_bgm_01}},
    {SoundGroupID::InGame, "Bgm", builtIn, {OXU_bgm_03, OXU_bgm_10}},
    {SoundGroupID::InGame, "Se", bundle, {OXU_inGameSE_01, OXU_inGameSE_02,    OXU_inGameSE_03,
                                          OXU_inGameSE_04, OXU_inGameSE_05,    OXU_inGameSE_06,
                                          OXU_inGameSE_07, OXU_inGameSE_08,    OXU_inGameSE_09,
                                          OXU_inGameSE_10, OXU_inGameSE_11,    OXU_inGameSE_12,
                                          OXU_inGameSE_13, OXU_inGameSE_14,    OXU_inGameSE_15,
                                          OXU_inGameSE_16, OXU_inGameSE_17,    OXU_inGameSE_18,
                                          OXU_inGameSE_19, OXU_inGameVoice_01, OXU_inGameVoice_02}},
    {SoundGroupID::Home, "Bgm", builtIn, {OXU_bgm_02}},
    {SoundGroupID::Home, "Se", bundle, {OXU_voice_01}},
    {SoundGroupID::Shop, "Bgm", builtIn, {OXU_bgm_05}},
    {SoundGroupID::Shop, "Se", bundle, {OXU_SysSE_17, OXU_SysSE_23}},
    {SoundGroupID::Team, "Bgm", builtIn, {OXU_bgm_06, OXU_bgm_07}},
    {SoundGroupID::Team,
     "Se",
     bundle,
     {OXU_SysSE_11, OXU_SysSE_12, OXU_SysSE_13, OXU_SysSE_14, OXU_SysSE_15, OXU_SysSE_16}},
    {SoundGroupID::Gacha, "Bgm", builtIn, {OXU_bgm_08}},
    {SoundGroupID::Gacha,
     "Se",
     bundle,
     {OXU_SysSE_27, OXU_SysSE_28, OXU_SysSE_29, OXU_SysSE_30, OXU_SysSE_31}},
    {SoundGroupID::Present, "Se", bundle, {OXU_SysSE_09, OXU_SysSE_10}},
    {SoundGroupID::Training, "Jingle", bundle, {OXU_jingle_04, OXU_jingle_05}},
    {SoundGroupID::Training, "Se", bundle, {OXU_SysSE_18, OXU_SysSE_19, OXU_SysSE_20}},
    {SoundGroupID::Result, "Bgm", builtIn, {OXU_bgm_04}},
    {SoundGroupID::Result,
     "Jingle",
     bundle,
     {OXU_jingle_01, OXU_jingle_02, OXU_jingle_03, OXU_jingle_06, OXU_jingle_07, OXU_jingle_08,
      OXU_jingle_09}},
    {SoundGroupID::Result,
     "Se",
     bundle,
     {OXU_SysSE_21, OXU_SysSE_22, OXU_SysSE_32, OXU_SysSE_33, OXU_SysSE_34}},
    {SoundGroupID::OutGame, "Bgm", builtIn, {OXU_bgm_09}},
};

std::vector<SoundGroupData> MakeCatalogue() {
    std::vector<SoundGroupData> catalogue(SoundResource::Count);
    for (const SoundFolder& folder : soundFolders) {
        const std::string source = folder.isAssetBundle ? "AssetBundle_" : "Local_";
        // The jingle row of Training gives Sound/SoundDatas/Jingle/AssetBundle_Training/, to which
        // the name of the sound is added, such as OXU_jingle_04. Renaming an enumerator of a group
        // or sound therefore also changes the path of its file.
        const std::string path =
            std::string("Sound/SoundDatas/") + folder.category + "/" + source + EnumName(folder.group) + "/";
        for (SoundResourceID id : folder.sounds) {
            catalogue[static_cast<int>(id)] = {
                .path = path + EnumName(id),
                .groupId = folder.group,
                .isAssetBundle = folder.isAssetBundle,
            };
        }
    }
    return catalogue;
}

}  // namespace

// Built once, on the first call, and const afterwards, so the pointers returned by Find stay
// valid.
const std::vector<SoundGroupData>& SoundResource::AllSounds() {
    static const std::vector<SoundGroupData> catalogue = MakeCatalogue();
    return catalogue;
}

const SoundGroupData* SoundResource::Find(SoundResourceID id) {
    int index = static_cast<int>(id);
    // None is -1 and Max equals Count, so both fall outside the range.
    return index >= 0 && index < Count ? &AllSounds()[index] : nullptr;
}

}  // namespace game
