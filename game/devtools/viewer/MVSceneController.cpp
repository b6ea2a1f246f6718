#include "game/devtools/viewer/MVSceneController.h"

#include <algorithm>
#include <filesystem>
#include <optional>
#include <set>

#include "engine/core/Register.h"
#include "game/assets/AssetBundleManager.h"
#include "game/core/Format.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/flow/Loading.h"
#include "game/masterdata/equipment/MasterEquipmentDatabase.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/models/FootballerAssets.h"
#include "game/ui/CommonHeaderController.h"
#include "game/ui/dialog/CommonDialog.h"

namespace game {

engine::Routine MVSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderInvisibleAndBackground(false, nullptr, false);
    FillLists();
    CameraManager->InitCameras();
    std::vector<std::string> cameras;
    for (const auto& camera : CameraManager->CameraList()) cameras.push_back(camera->Object()->name);
    ViewerMode->UpdateCameraSelectionPanel(
        cameras, {this, [this](int place) { CameraManager->SetCurrentCamera(place); }});
    ViewerMode->UpdateAnimationSelectionPanel(AnimationList->FootballerAnimationList());
    co_await SceneBase::OnStart();
}

void MVSceneController::SetVisible(bool visible) {
    SceneBase::SetVisible(visible);
    if (!visible) return;
    for (const auto& camera : CameraManager->CameraList())
        camera->SetEnabled(camera == CameraManager->CurrentCamera());
}

// One card of each person, then the stand-in for those who have no head of their own: in the order of their
// heads' folders.
void MVSceneController::FillLists() {
    constexpr int standIn = 1000101;
    for (const auto& card : FootballerDatabase::GetAll())
        if (card.Id % 10 == 1 && card.Id < standIn) AllHeadList.push_back(card.Id);
    AllHeadList.push_back(standIn);

    std::set<int> uniforms{1}, logos{1}, equipments{1};
    for (const auto& kit : UniformDatabase::GetAll()) {
        uniforms.insert({kit.Texture1, kit.Texture2, kit.GkTexture1, kit.GkTexture2});
        logos.insert({kit.ChestLogo1, kit.ChestLogo2});
    }
    for (const auto& equipment : MasterEquipmentDatabase::GetAll()) equipments.insert(equipment.Texture);
    for (auto [type, ids] : {std::pair(UniformTextureType::Uniform, &uniforms),
                             {UniformTextureType::Logo, &logos},
                             {UniformTextureType::Equipment, &equipments}}) {
        KitOf(type).ids.assign(ids->begin(), ids->end());
        ShowUniform(type, 0);
    }
}

void MVSceneController::SwitchModelMode() {
    const bool isViewer = ModelModeToggles->GetActive() == 0;
    ViewerMode->Object()->SetActive(isViewer);
    StressTestMode->Object()->SetActive(!isViewer);
    loading.Stop();
    ModelController->AllDeleteIfExist();
    ViewerMode->Init();
    if (isViewer) return;
    CameraManager->SetCurrentCamera(0);
    if (BallController->IsShown()) BallController->ToggleBallDisplay();
    ViewerMode->Play(true);
}

// One figure: what was asked for last.

void MVSceneController::LoadPrevOrNextFootballer(bool isNext) {
    const std::size_t count = AllHeadList.size();
    if (FootballerNumber->GetValue().empty())
        CurrentFootballerListID = 0;
    else
        CurrentFootballerListID = (CurrentFootballerListID + (isNext ? 1 : count - 1)) % count;
    Load();
}

void MVSceneController::LoadFootballer() {
    const auto number = ViewerModeController::NumberIn<std::size_t>(FootballerNumber);
    if (!number) return FootballerNumber->SetValue("");
    CurrentFootballerListID = *number - 1 < AllHeadList.size() ? *number - 1 : 0;
    Load();
}

void MVSceneController::LoadUniform(UniformTextureType type, int way) {
    const Kit& kit = KitOf(type);
    const int last = static_cast<int>(kit.ids.size()) - 1;
    ShowUniform(type, static_cast<std::size_t>(std::clamp(static_cast<int>(kit.place) + way, 0, last)));
    LoadFootballer();
}

void MVSceneController::LoadUniformDisplay(UniformTextureType type) {
    const auto& ids = KitOf(type).ids;
    const auto typed = ViewerModeController::NumberIn<int>(KitFields[static_cast<std::size_t>(type) - 1]);
    const auto found = typed ? std::lower_bound(ids.begin(), ids.end() - 1, *typed) - ids.begin() : 0;
    ShowUniform(type, typed ? static_cast<std::size_t>(found) : KitOf(type).place);
    LoadFootballer();
}

void MVSceneController::ShowUniform(UniformTextureType type, std::size_t place) {
    Kit& kit = KitOf(type);
    kit.place = place;
    KitFields[static_cast<std::size_t>(type) - 1]->SetValue(std::to_string(kit.ids[place]));
}

void MVSceneController::Load() {
    loading.Stop();
    loading = StartRoutine(StartLoadFootBaller());
}

FootballerLook MVSceneController::Look() const {
    auto idOf = [this](UniformTextureType type) {
        const Kit& kit = kits[static_cast<std::size_t>(type) - 1];
        return kit.ids[kit.place];
    };
    const BodyType body = StressTestModeController::Bodies[BodyTypeToggles->GetActive()];
    FootballerLook look;
    look.footballerID = AllHeadList[CurrentFootballerListID];
    look.bodyType = FootballerLook::BodyFor(body == BodyType::GK, CaptainToggle->IsOn, body);
    look.uniformID = idOf(UniformTextureType::Uniform);
    look.logoID = idOf(UniformTextureType::Logo);
    look.equipmentID = idOf(UniformTextureType::Equipment);
    UniformTest->Print(look);
    return look;
}

engine::Routine MVSceneController::StartLoadFootBaller() {
    const FootballerLook look = Look();
    const std::vector<int> heads{look.footballerID};
    FootballerNumber->SetValue(std::to_string(CurrentFootballerListID + 1));
    ViewerMode->SetFootBallerInfos(look);
    ModelController->AllDeleteIfExist();
    co_await ModelController->LoadForModelViewer(ModelViewerMode::ViewerMode, heads, look);
    ViewerMode->ShowAnimation();
}

// The stress test.

void MVSceneController::LoadFootballerForGenerateButton() {
    if (!loading.IsRunning()) loading = StartRoutine(StartLoadForGenerate());
}

engine::Routine MVSceneController::StartLoadForGenerate() {
    FootballerLook look;
    look.bodyType = StressTestMode->GetBodyType();
    const std::vector<int> heads = HeadsFrom(AllHeadList, 0, StressTestMode->ModelGenerateNum());
    co_await ModelController->LoadForModelViewer(ModelViewerMode::StressTestMode, heads, look);
}

void MVSceneController::DeleteAllFootballertForTestMode() {
    if (!loading.IsRunning()) ModelController->AllDeleteIfExist();
}

std::vector<int> MVSceneController::HeadsFrom(const std::vector<int>& list, std::size_t place, int count) {
    std::vector<int> heads;
    for (int i = 0; i < count; ++i) heads.push_back(list[place++ % list.size()]);
    return heads;
}

// Icons: what the current camera sees.

void MVSceneController::Capture() {
    if (loading.IsRunning() || ModelController->ModelControllerList().empty()) return;
    loading = StartRoutine(SaveIcons({{IconName(CurrentFootballerListID), CurrentFootballerListID}}, false));
}

// Of all heads that are on the device, each named after its folder.
void MVSceneController::AllCapture() {
    Icons icons;
    const std::filesystem::path folder = AssetBundleManager::Instance()->LoadPath + "common";
    for (std::size_t place = 0; place < AllHeadList.size(); ++place) {
        FootballerLook look;
        look.footballerID = AllHeadList[place];
        const std::filesystem::path head = FootballerAssets::PathsOf(look)[0];
        if (std::filesystem::exists(folder / head.parent_path())) icons.emplace(head.stem(), place);
    }
    loading.Stop();
    loading = StartRoutine(SaveIcons(icons, true));
}

void MVSceneController::RangeCapture() {
    const auto from = ViewerModeController::NumberIn<std::size_t>(RangeFrom),
               to = ViewerModeController::NumberIn<std::size_t>(RangeTo);
    if (!from || !to) return;
    Icons icons;
    for (std::size_t place = 0; place < AllHeadList.size(); ++place)
        if (place + 1 >= *from && place + 1 <= *to) icons.emplace(IconName(place), place);
    loading.Stop();
    loading = StartRoutine(SaveIcons(icons, true));
}

std::string MVSceneController::IconName(std::size_t place) const {
    return "head_" + std::to_string(AllHeadList[place]);
}

// Of the figure as it stands, or of each by itself at the start of the motion.
engine::Routine MVSceneController::SaveIcons(Icons icons, bool loadsEach) {
    const std::string folder = SaveDataUtility::GetSaveBasePath() + "icons/";
    if (loadsEach) ViewerMode->Play(false);
    std::string told = Format("Icons saved: {0}\n{1}", icons.size(), folder);
    std::optional<LoadingHold> hold(std::in_place);
    for (const auto& [name, place] : icons) {
        if (loadsEach) {
            CurrentFootballerListID = place;
            co_await StartLoadFootBaller();
            co_await engine::Frames(2);  // its pictures' smaller copies come after the first
        }
        const std::string file = folder + name + ".png";
        if (CaptureController->Capture(*CameraManager->CurrentCamera(), file)) continue;
        told = "can't write " + file;
        break;
    }
    hold.reset();
    co_await CommonDialog::Tell(told);
}

REGISTER_COMPONENT(MVSceneController)

}  // namespace game
