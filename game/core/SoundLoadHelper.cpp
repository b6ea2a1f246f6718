#include "game/core/SoundLoadHelper.h"

#include <vector>

#include "game/core/SoundManager.h"

namespace game {
namespace {

using enum SoundGroupID;

struct Step {
    SoundGroupID group;
    SoundResourceID music = SoundResourceID::None;  // music to start when the group has been loaded
};

int latestChangeNumber = 0;  // incremented whenever the player enters another area of the game

// Loads sound groups one after another and starts their music, unless the player has entered another area in
// the meantime.
engine::Routine LoadInOrder(std::vector<Step> steps, int changeNumber) {
    auto sounds = SoundManager::Instance();
    for (const Step& step : steps) {
        co_await sounds->GroupLoadRoutine(step.group, nullptr);
        const bool isLatestChange = changeNumber == latestChangeNumber;
        if (step.music != SoundResourceID::None && isLatestChange) sounds->PlayBgm(step.music);
    }
}

engine::RoutineHandle Load(std::vector<Step> steps) {
    ++latestChangeNumber;
    return SoundManager::Instance()->StartRoutine(LoadInOrder(std::move(steps), latestChangeNumber));
}

void Delete(std::initializer_list<SoundGroupID> groups) {
    for (SoundGroupID group : groups) SoundManager::Instance()->DeleteSoundGroup(group);
}

}  // namespace

void SoundLoadHelper::DeleteMatchGroup() { Delete({InGame, Result}); }
void SoundLoadHelper::DeleteMenuGroup() { Delete({Gacha, Home, Present, Shop, Team, Training, Result}); }

void SoundLoadHelper::HomeSoundLoad() {
    DeleteMatchGroup();
    latestLoad = Load({{Home, SoundResourceID::OXU_bgm_02}});
}
void SoundLoadHelper::MatchSoundLoad() {
    DeleteMenuGroup();
    latestLoad = Load({{InGame}, {Result}});
}
void SoundLoadHelper::GachaSoundLoad() {
    DeleteMenuGroup();
    latestLoad = Load({{Gacha}, {Shop, SoundResourceID::OXU_bgm_08}});
}
void SoundLoadHelper::ShopSoundLoad() {
    DeleteMenuGroup();
    latestLoad = Load({{OutGame, SoundResourceID::OXU_bgm_09}, {Shop}});
}
void SoundLoadHelper::OutGameSoundLoad() {
    DeleteMenuGroup();
    latestLoad = Load({{OutGame, SoundResourceID::OXU_bgm_09}});
}
void SoundLoadHelper::TrainigSoundLoad() {
    DeleteMenuGroup();
    latestLoad = Load({{Training}});
}
// Doesn't set latestLoad, so that the squad screen opens without waiting for its sounds.
void SoundLoadHelper::TeamSoundLoad() { Load({{Team, SoundResourceID::OXU_bgm_07}}); }
void SoundLoadHelper::HeaderSoundLoad() {
    DeleteMenuGroup();
    latestLoad = Load({{Common}});
}
void SoundLoadHelper::ChallnegeResultSoundLoad() {
    Delete({InGame});
    latestLoad = Load({{Result, SoundResourceID::OXU_bgm_04}});
}

}  // namespace game
