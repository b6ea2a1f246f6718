#include "game/core/SoundLoadHelper.h"

#include <vector>

#include "game/core/SoundManager.h"

namespace game {
namespace {

using enum SoundGroupID;

struct GroupToLoad {
    SoundGroupID group;
    SoundResourceID music = SoundResourceID::None;  // music to start when the group has been loaded
};

int enteredAreaCount = 0;  // how often the player has entered another area of the game

// Loads sound groups one after another and starts their music, unless the player has entered another area in
// the meantime. `areaNumber` is the value of enteredAreaCount for the area that needs the sounds.
engine::Routine LoadGroupsAndPlayMusic(std::vector<GroupToLoad> groups, int areaNumber) {
    auto sounds = SoundManager::Instance();
    for (const GroupToLoad& load : groups) {
        co_await sounds->GroupLoadRoutine(load.group, nullptr);
        const bool isInSameArea = areaNumber == enteredAreaCount;
        if (load.music != SoundResourceID::None && isInSameArea) sounds->PlayBgm(load.music);
    }
}

engine::RoutineHandle LoadForNewArea(std::vector<GroupToLoad> groups) {
    ++enteredAreaCount;
    return SoundManager::Instance()->StartRoutine(
        LoadGroupsAndPlayMusic(std::move(groups), enteredAreaCount));
}

void DeleteGroups(std::initializer_list<SoundGroupID> groups) {
    for (SoundGroupID group : groups) SoundManager::Instance()->DeleteSoundGroup(group);
}

}  // namespace

void SoundLoadHelper::DeleteMatchGroup() { DeleteGroups({InGame, Result}); }
void SoundLoadHelper::DeleteMenuGroup() {
    DeleteGroups({Gacha, Home, Present, Shop, Team, Training, Result});
}

void SoundLoadHelper::HomeSoundLoad() {
    DeleteMatchGroup();
    latestLoad = LoadForNewArea({{Home, SoundResourceID::OXU_bgm_02}});
}
void SoundLoadHelper::MatchSoundLoad() {
    DeleteMenuGroup();
    latestLoad = LoadForNewArea({{InGame}, {Result}});
}
void SoundLoadHelper::GachaSoundLoad() {
    DeleteMenuGroup();
    latestLoad = LoadForNewArea({{Gacha}, {Shop, SoundResourceID::OXU_bgm_08}});
}
void SoundLoadHelper::ShopSoundLoad() {
    DeleteMenuGroup();
    latestLoad = LoadForNewArea({{OutGame, SoundResourceID::OXU_bgm_09}, {Shop}});
}
void SoundLoadHelper::OutGameSoundLoad() {
    DeleteMenuGroup();
    latestLoad = LoadForNewArea({{OutGame, SoundResourceID::OXU_bgm_09}});
}
void SoundLoadHelper::TrainigSoundLoad() {
    DeleteMenuGroup();
    latestLoad = LoadForNewArea({{Training}});
}
// Doesn't set latestLoad, so that the squad screen opens without waiting for its sounds.
void SoundLoadHelper::TeamSoundLoad() { LoadForNewArea({{Team, SoundResourceID::OXU_bgm_07}}); }
void SoundLoadHelper::HeaderSoundLoad() {
    DeleteMenuGroup();
    latestLoad = LoadForNewArea({{Common}});
}
void SoundLoadHelper::ChallnegeResultSoundLoad() {
    DeleteGroups({InGame});
    latestLoad = LoadForNewArea({{Result, SoundResourceID::OXU_bgm_04}});
}

}  // namespace game
