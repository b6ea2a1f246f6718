#include "game/core/SoundLoadHelper.h"

#include <vector>

#include "game/core/SoundManager.h"

namespace game {

struct SwapMark {
    SwapMark() { ++SoundLoadHelper::running; }
    ~SwapMark() { --SoundLoadHelper::running; }
};

namespace {

using enum SoundGroupID;

struct Step {
    SoundGroupID group;
    SoundResourceID music = SoundResourceID::None;  // starts once the group is there
};

engine::Routine LoadOneAfterAnother(std::vector<Step> steps) {
    SwapMark mark;
    auto sounds = SoundManager::Instance();
    for (const Step& step : steps) {
        co_await sounds->GroupLoadRoutine(step.group, nullptr);
        if (step.music != SoundResourceID::None) sounds->PlayBgm(step.music);
    }
}

void Load(std::vector<Step> steps) {
    SoundManager::Instance()->StartRoutine(LoadOneAfterAnother(std::move(steps)));
}

void Delete(std::initializer_list<SoundGroupID> groups) {
    for (SoundGroupID group : groups) SoundManager::Instance()->DeleteSoundGroup(group);
}

}  // namespace

void SoundLoadHelper::DeleteMatchGroup() { Delete({InGame, Result}); }
void SoundLoadHelper::DeleteMenuGroup() { Delete({Gacha, Home, Present, Shop, Team, Training, Result}); }

void SoundLoadHelper::HomeSoundLoad() {
    DeleteMatchGroup();
    Load({{Home, SoundResourceID::OXU_bgm_02}});
}
void SoundLoadHelper::MatchSoundLoad() {
    DeleteMenuGroup();
    Load({{InGame}, {Result}});
}
void SoundLoadHelper::GachaSoundLoad() {
    DeleteMenuGroup();
    Load({{Gacha}, {Shop, SoundResourceID::OXU_bgm_08}});
}
void SoundLoadHelper::ShopSoundLoad() {
    DeleteMenuGroup();
    Load({{OutGame, SoundResourceID::OXU_bgm_09}, {Shop}});
}
void SoundLoadHelper::OutGameSoundLoad() {
    DeleteMenuGroup();
    Load({{OutGame, SoundResourceID::OXU_bgm_09}});
}
void SoundLoadHelper::TrainigSoundLoad() {
    DeleteMenuGroup();
    Load({{Training}});
}
void SoundLoadHelper::TeamSoundLoad() { Load({{Team, SoundResourceID::OXU_bgm_07}}); }
void SoundLoadHelper::HeaderSoundLoad() {
    DeleteMenuGroup();
    Load({{Common}});
}
void SoundLoadHelper::ChallnegeResultSoundLoad() {
    Delete({InGame});
    Load({{Result, SoundResourceID::OXU_bgm_04}});
}

}  // namespace game
