#include "game/tutorial/TutorialManager.h"

#include <algorithm>
#include <charconv>

#include "engine/core/Register.h"
#include "game/core/SaveDataUtility.h"
#include "game/net/AccountMessages.h"

namespace game {

void TutorialManager::Initialize() {
    CurrentTutorialIDs.clear();
    std::string text = SaveDataUtility::GetString(SaveDataUtility::KeyTutorialID);
    const char *at = text.data(), *end = at + text.size();
    while (at < end) {
        int id = 0;
        auto read = std::from_chars(at, end, id);
        if (read.ec == std::errc()) CurrentTutorialIDs.insert(id);
        at = std::find(read.ptr, end, ',');
        if (at < end) ++at;
    }
}

engine::Routine TutorialManager::PlayCoroutine(TutorialID, TutorialType) { co_return; }

engine::Answer<bool> TutorialManager::SetFinishInitTutorialApi() {
    auto message = MessageFinishUserInitTutorial::New();
    co_await message->Send();
    co_return message->IsSuccess;
}

REGISTER_COMPONENT(TutorialManager)

}  // namespace game
