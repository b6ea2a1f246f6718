#include "game/core/SoundLoadHelper.h"

#include <vector>

#include "game/core/SoundManager.h"

namespace game {
namespace {

using enum SoundGroupID;

struct Step {
    SoundGroupID group;
    SoundResourceID music = SoundResourceID::None;  // starts once the group is there
};

int latest = 0;  // area, by the order in which they were entered

// Who has gone on meanwhile hears the next area's music.
engine::Routine LoadOneAfterAnother(std::vector<Step> steps, int area) {
    auto sounds = SoundManager::Instance();
    for (const Step& step : steps) {
        co_await sounds->GroupLoadRoutine(step.group, nullptr);
        if (step.music != SoundResourceID::None && area == latest) sounds->PlayBgm(step.music);
    }
}

engine::RoutineHandle Load(std::vector<Step> steps) {
    return SoundManager::Instance()->StartRoutine(LoadOneAfterAnother(std::move(steps), ++latest));
}

void Delete(std::initializer_list<SoundGroupID> groups) {
    for (SoundGroupID group : groups) SoundManager::Instance()->DeleteSoundGroup(group);
}

}  // namespace

void SoundLoadHelper::DeleteMatchGroup() { Delete({InGame, Result}); }
void SoundLoadHelper::DeleteMenuGroup() { Delete({Gacha, Home, Present, Shop, Team, Training, Result}); }

void SoundLoadHelper::HomeSoundLoad() {
    DeleteMatchGroup();
    swap = Load({{Home, SoundResourceID::OXU_bgm_02}});
}
void SoundLoadHelper::MatchSoundLoad() {
    DeleteMenuGroup();
    swap = Load({{InGame}, {Result}});
}
void SoundLoadHelper::GachaSoundLoad() {
    DeleteMenuGroup();
    swap = Load({{Gacha}, {Shop, SoundResourceID::OXU_bgm_08}});
}
void SoundLoadHelper::ShopSoundLoad() {
    DeleteMenuGroup();
    swap = Load({{OutGame, SoundResourceID::OXU_bgm_09}, {Shop}});
}
void SoundLoadHelper::OutGameSoundLoad() {
    DeleteMenuGroup();
    swap = Load({{OutGame, SoundResourceID::OXU_bgm_09}});
}
void SoundLoadHelper::TrainigSoundLoad() {
    DeleteMenuGroup();
    swap = Load({{Training}});
}
// Nobody waits for these.
void SoundLoadHelper::TeamSoundLoad() { Load({{Team, SoundResourceID::OXU_bgm_07}}); }
void SoundLoadHelper::HeaderSoundLoad() {
    DeleteMenuGroup();
    swap = Load({{Common}});
}
void SoundLoadHelper::ChallnegeResultSoundLoad() {
    Delete({InGame});
    swap = Load({{Result, SoundResourceID::OXU_bgm_04}});
}

}  // namespace game
