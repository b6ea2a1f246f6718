#include "game/tutorial/TutorialManager.h"

#include <algorithm>
#include <charconv>
#include <sstream>

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "game/core/Debug.h"
#include "game/core/SaveDataUtility.h"
#include "game/masterdata/tutorial/TutorialDatabase.h"
#include "game/net/AccountMessages.h"
#include "game/tutorial/SubTutorialDialog.h"
#include "game/tutorial/SubTutorialHeavyView.h"
#include "game/tutorial/TutorialView.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {
namespace {

// Creates a tutorial that overlays the screen. The tutorial is destroyed when the screen changes.
template <class View>
engine::Ptr<View> OpenView(TutorialManager& manager) {
    auto view = engine::Instantiate<View>(View::PrefabPath, manager.TutorialParent);
    if (!view) return nullptr;
    manager.TutorialPrefabObject = view->Object();
    GameSceneManager::Instance()->PopUps.push_back(view->Object());
    return view;
}

bool IsVisible(const engine::Ptr<TutorialAttention>& target) { return target->Object()->ActiveInHierarchy(); }

}  // namespace

void TutorialManager::Initialize() {
    CurrentTutorialIDs.clear();
    // The setting contains IDs that are separated by commas, such as "1,105,121,".
    std::istringstream setting(SaveDataUtility::GetString(SaveDataUtility::KeyTutorialID));
    std::string entry;
    while (std::getline(setting, entry, ',')) {
        int id = 0;
        const auto parsed = std::from_chars(entry.data(), entry.data() + entry.size(), id);
        if (parsed.ec == std::errc()) CurrentTutorialIDs.insert(id);
    }
}

engine::Routine TutorialManager::PlayCoroutine(TutorialID tutorialID, TutorialType tutorialType) {
    if (!IsDue(tutorialID)) co_return;
    // Wait until the highlighted controls have reached their final positions.
    co_await engine::Until([] { return !GameSceneManager::Instance()->IsChangingScene(); });
    if (TutorialPrefabObject) co_return;

    Texts texts = TextsOf(tutorialID);
    // The first tutorial is needed even if it has no text, because it registers the club.
    if (texts.empty() && tutorialType != TutorialType::Main) co_return;
    const bool isCompleted = co_await StartTutorial(tutorialID, tutorialType, std::move(texts));
    if (!isCompleted) co_return;

    // Report the finished tutorial in a routine of TutorialManager. A routine of the screen would be stopped
    // if the player left the screen before the server replied.
    engine::RoutineHandle report = StartRoutine(Finish(tutorialID, tutorialType));
    co_await report;
}

bool TutorialManager::IsDue(TutorialID tutorialID) const {
    auto scenes = GameSceneManager::Instance();
    const GameSceneName scene = scenes->CurrentSceneName();
    const bool isOthersSquad =
        scene == GameSceneName::Squad && scenes->PrevSceneName() == GameSceneName::ClubProfile;
    const bool hasRecruited = (scene == GameSceneName::Scout || scene == GameSceneName::Result) &&
                              SaveDataUtility::GetInt(SaveDataUtility::KeyFirstScoutFinish) == 1;
    return !isOthersSquad && !hasRecruited && !CurrentTutorialIDs.contains(static_cast<int>(tutorialID));
}

TutorialManager::Texts TutorialManager::TextsOf(TutorialID tutorialID) {
    const int id = static_cast<int>(tutorialID);
    const auto tutorial = TutorialDatabase::TryGet(id);
    if (!tutorial) {
        Debug::LogError("tutorialID none ID = ", id);
        return {};
    }
    Texts texts = TutorialTextDatabase::GetGroup(tutorial->TextGroupId);
    if (texts.empty())
        Debug::LogError("tutorial master none. tutorial text group id = ", tutorial->TextGroupId);
    return texts;
}

// If the player leaves the screen, the tutorial is destroyed and this task never completes. Therefore, the
// tutorial doesn't count as finished.
engine::Task<bool> TutorialManager::StartTutorial(TutorialID tutorialID, TutorialType tutorialType,
                                                  Texts texts) {
    switch (tutorialType) {
        case TutorialType::SubDialog: {
            auto dialog = SubTutorialDialog::Generate(std::move(texts));
            co_return co_await dialog->Ask();
        }
        case TutorialType::Sub: {
            // If the screen currently shows none of the controls to explain, wait for a later visit.
            if (std::ranges::none_of(MaskRectTransforms, IsVisible)) co_return false;

            auto view = OpenView<SubTutorialHeavyView>(*this);
            if (!view) co_return false;
            engine::RoutineHandle tutorial =
                view->StartRoutine(view->StartTutorial(tutorialID, std::move(texts), MaskRectTransforms));
            co_await tutorial;
            engine::Destroy(TutorialPrefabObject);
            co_return true;
        }
        case TutorialType::Main: {
            auto view = OpenView<TutorialView>(*this);
            if (!view) co_return false;
            engine::RoutineHandle tutorial = view->StartRoutine(view->StartTutorilal(std::move(texts)));
            co_await tutorial;
            // Leave the tutorial open. TutorialSceneController fades it out when it has been reported.
            co_return true;
        }
        case TutorialType::None:
            break;
    }
    co_return false;
}

// Reports a finished tutorial to the server, and stores it in the settings. If the connection fails, the
// tutorial is shown again later. If the server refuses the request, the tutorial still counts as finished,
// because the server would refuse it again.
engine::Routine TutorialManager::Finish(TutorialID tutorialID, TutorialType tutorialType) {
    const int id = static_cast<int>(tutorialID);
    std::shared_ptr<Message> message;
    if (tutorialType == TutorialType::Main)
        message = MessageSetUserInitTutorial::New({.uuid = SaveDataUtility::GetUUID(), .tutorial_id = id});
    else
        message = MessageSetUserTutorial::New({.tutorial_id = id});

    message->IsRefusalExpected = true;
    co_await message->Send();
    if (message->IsSuccess || message->IsRefused()) MarkFinished(tutorialID);
}

void TutorialManager::MarkFinished(TutorialID tutorialID) {
    const int id = static_cast<int>(tutorialID);
    if (CurrentTutorialIDs.contains(id)) return;
    CurrentTutorialIDs.insert(id);

    const std::string savedIDs = SaveDataUtility::GetString(SaveDataUtility::KeyTutorialID);
    SaveDataUtility::Set(SaveDataUtility::KeyTutorialID, savedIDs + std::to_string(id) + ",");
    SaveDataUtility::SaveUserData();
}

// Reports to the server that the first tutorial is finished. A refusal counts as success, because the server
// would refuse the request again.
engine::Task<bool> TutorialManager::SetFinishInitTutorialApi() {
    auto message = MessageFinishUserInitTutorial::New();
    message->IsRefusalExpected = true;
    co_await message->Send();
    co_return message->IsSuccess || message->IsRefused();
}

REGISTER_COMPONENT(TutorialManager)

}  // namespace game
