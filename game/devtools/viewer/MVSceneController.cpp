#include "game/devtools/viewer/MVSceneController.h"

#include <algorithm>
#include <filesystem>
#include <set>

#include "engine/core/Register.h"
#include "game/assets/AssetBundleManager.h"
#include "game/core/Format.h"
#include "game/core/ParseNumber.h"
#include "game/core/SaveDataUtility.h"
#include "game/masterdata/equipment/MasterEquipmentDatabase.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/models/FootballerAssets.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/Loading.h"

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

// One card of each person, then the stand-in for those who have no head of their own: in the order of their
// heads' folders.
void MVSceneController::FillLists() {
    for (const auto& card : FootballerDatabase::GetAll())
        if (card.Id % 10 == 1 && card.Id < FootballerAssets::StandIn) AllHeadList.push_back(card.Id);
    AllHeadList.push_back(FootballerAssets::StandIn);

    std::set<int> uniforms{1}, logos{1}, equipments{1};
    for (const auto& kit : UniformDatabase::GetAll()) {
        uniforms.insert({kit.Texture1, kit.Texture2, kit.GkTexture1, kit.GkTexture2});
        logos.insert({kit.ChestLogo1, kit.ChestLogo2});
    }
    for (const auto& equipment : MasterEquipmentDatabase::GetAll()) equipments.insert(equipment.Texture);
    const std::set<int>* const ids[] = {&uniforms, &logos, &equipments};
    for (std::size_t i = 0; i < kits.size(); ++i) {
        kits[i] = {KitFields[i], {ids[i]->begin(), ids[i]->end()}};
        kits[i].Choose(0);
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
    Begin(StartLoadFootBaller());
}

void MVSceneController::LoadFootballer() {
    const auto number = ParseNumber<std::size_t>(FootballerNumber->GetValue());
    if (!number) return FootballerNumber->SetValue("");
    CurrentFootballerListID = *number - 1 < AllHeadList.size() ? *number - 1 : 0;
    Begin(StartLoadFootBaller());
}

void MVSceneController::LoadUniformDisplay(UniformTextureType type) {
    const Kit& kit = KitOf(type);
    const auto typed = ParseNumber<int>(kit.field->GetValue());
    LoadUniform(type, typed ? std::ranges::lower_bound(kit.ids, *typed) - kit.ids.begin() : kit.place);
}

void MVSceneController::LoadUniform(UniformTextureType type, std::ptrdiff_t place) {
    KitOf(type).Choose(place);
    LoadFootballer();
}

void MVSceneController::Kit::Choose(std::ptrdiff_t wanted) {
    place = static_cast<int>(std::clamp(wanted, std::ptrdiff_t{0}, std::ssize(ids) - 1));
    field->SetValue(std::to_string(Id()));
}

void MVSceneController::Begin(engine::Routine work) {
    loading.Stop();
    loading = StartRoutine(std::move(work));
}

FootballerLook MVSceneController::Look() {
    const BodyType body = StressTestModeController::Bodies[BodyTypeToggles->GetActive()];
    FootballerLook look;
    look.footballerID = AllHeadList[CurrentFootballerListID];
    look.bodyType = FootballerLook::BodyFor(body == BodyType::GK, CaptainToggle->IsOn, body);
    look.uniformID = KitOf(UniformTextureType::Uniform).Id();
    look.logoID = KitOf(UniformTextureType::Logo).Id();
    look.equipmentID = KitOf(UniformTextureType::Equipment).Id();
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
    const std::vector<int> heads = HeadsFrom(AllHeadList, StressTestMode->ModelGenerateNum());
    co_await ModelController->LoadForModelViewer(ModelViewerMode::StressTestMode, heads, look);
}

void MVSceneController::DeleteAllFootballertForTestMode() {
    if (!loading.IsRunning()) ModelController->AllDeleteIfExist();
}

std::vector<int> MVSceneController::HeadsFrom(const std::vector<int>& list, std::size_t count) {
    std::vector<int> heads;
    for (std::size_t i = 0; i < count; ++i) heads.push_back(list[i % list.size()]);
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
    Begin(SaveIcons(icons, true));
}

void MVSceneController::RangeCapture() {
    const auto from = ParseNumber<std::size_t>(RangeFrom->GetValue()),
               to = ParseNumber<std::size_t>(RangeTo->GetValue());
    if (!from || !to) return;
    Icons icons;
    for (std::size_t place = 0; place < AllHeadList.size(); ++place)
        if (place + 1 >= *from && place + 1 <= *to) icons.emplace(IconName(place), place);
    Begin(SaveIcons(icons, true));
}

std::string MVSceneController::IconName(std::size_t place) const {
    return "head_" + std::to_string(AllHeadList[place]);
}

// Of the figure as it stands, or of each by itself at the start of the motion.
engine::Routine MVSceneController::SaveIcons(Icons icons, bool loadsEach) {
    const std::string folder = SaveDataUtility::GetSaveBasePath() + "icons/";
    if (loadsEach) ViewerMode->Play(false);
    std::string told = Format("Icons saved: {0}\n{1}", icons.size(), folder);
    LoadingHold hold;
    for (const auto& [name, place] : icons) {
        if (loadsEach) {
            CurrentFootballerListID = place;
            co_await StartLoadFootBaller();
            co_await engine::Frames(2);  // its pictures' smaller copies come after the first
        }
        const std::string file = folder + name + ".png";
        if (CaptureController->Capture(*CameraManager->CurrentCamera(), file)) continue;
        told = "Can't write " + file;
        break;
    }
    hold.Release();
    co_await CommonDialog::Tell(told);
}

REGISTER_COMPONENT(MVSceneController)

}  // namespace game
